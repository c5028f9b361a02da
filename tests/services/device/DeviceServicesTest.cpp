/*
 * Checks what the device report and the push registration do against a running server process, and
 * what they leave in the logs. The fixture binds a fake device and fake analytics, installs both
 * services and signs in as a guest before a test begins. Tests make single procedures fail, tell
 * the outcome by the log lines and stored preferences, and search the joined logs for the device
 * id and the push token, which must not turn up there.
 */
#include "services/device/DeviceFingerprint.h"
#include "services/push/PushService.h"
#include "tests/support/FakeAnalyticsClients.h"
#include "tests/support/LogCapture.h"
#include "tests/support/RealRoad.h"

namespace {
struct SomeDevice : IDeviceInformationSource
{
    // The id "n/a" counts as no id, so reports from this device carry the one from
    // DeviceIdProvider instead.
    DeviceInformation found{"n/a", "Model 7", "Linux 6.8", 15872, "llvmpipe", "x86_64", "1.4.0"};
    DeviceInformation Read() const override { return found; }
};

/// The phone's message service as the test wants it.
struct SomeMessaging : IPushMessagingClient
{
    Event<QString> token;
    Event<PushMessage> message;
    bool isBroken = false;
    Task<> RequestPermissionAsync() override
    {
        // This is no coroutine, so the exception leaves the call itself and not a failed task; the
        // push setup has to cope with that too.
        if (isBroken)
            throw std::runtime_error("no such service");
        return Done();
    }
    Subscription OnTokenReceived(std::function<void(QString)> handler) override { return token.Subscribe(handler); }
    Subscription OnMessageReceived(std::function<void(PushMessage)> handler) override
    {
        return message.Subscribe(handler);
    }
};

struct DeviceServicesTest : testing::Test
{
    DeviceServicesTest()
    {
        road.container.Instance<IDeviceInformationSource>(device);
        road.container.Instance<IAppCloudClient>(analytics);
        DeviceFingerprintInstaller::InstallBindings(road.container);
        PushInstaller::InstallBindings(road.container);
        EXPECT_TRUE(road.Wait(road.Get<RegistrationService>().GuestLoginAsync()).IsSuccess());
    }
    /// All that anybody can read: of the game, of its engine and of the server.
    QString Logs()
    {
        // The wait gives the last output of the server process time to arrive before it is read.
        server.WaitFor("nothing", 100);
        return road.logger.lines.join('\n') + log.lines.join('\n') + server.output;
    }

    FrameLoop frames;
    LogCapture log;
    ServerProcess server{TOLVAR_SERVER};
    SomeDevice device;
    FakeAnalyticsClients analytics;
    // Needs the server's address, so it comes after the server. It is also destroyed before the
    // device and the analytics that its container was given.
    RealRoad road{server.Url()};
    const QString registeredKey = PushService::LastRegisteredTokenPrefsKey;
};
}

TEST_F(DeviceServicesTest, TheServerLearnsTheDeviceAndNoLogItsId)
{
    DeviceFingerprintService& service = road.Get<DeviceFingerprintService>();
    const auto report = [&] {
        // The report must finish in both cases; a refusal by the server shows up as a warning and
        // not as a task that hangs.
        const Task<> reporting = service.ReportAsync({});
        EXPECT_TRUE(RunUntil([&] { return reporting.IsDone(); }));
    };
    report();
    EXPECT_EQ(road.logger.Count("debug [DeviceFingerprint] Report accepted."), 1);
    road.Switch("next",
                {{"procedure", "analytics_report_device"}, {"error", {{"code", "X"}, {"key", "common.internal"}}}});
    report();
    EXPECT_EQ(road.logger.Count("warn [DeviceFingerprint] Report failed: common.internal"), 1);
    const QString id = road.preferences.GetString("tolvar.device.id");
    ASSERT_FALSE(id.isEmpty());
    EXPECT_FALSE(Logs().contains(id));
}

TEST_F(DeviceServicesTest, WhatTheDeviceDoesNotSayIsLeftOut)
{
    const auto report = [&] { return WriteJson(Json(road.Get<DeviceFingerprintService>().BuildReport())); };
    const QByteArray id = road.Get<DeviceIdProvider>().GetOrCreate().toUtf8();
    EXPECT_EQ(report(),
              "{\"deviceId\":\"" + id +
                  "\",\"deviceModel\":\"Model 7\",\"os\":\"Linux 6.8\",\"memoryMb\":15872,\"gpu\":\"llvmpipe\","
                  "\"cpu\":\"x86_64\",\"appVersion\":\"1.4.0\"}");
    // Empty texts, a memory of 0 and "n/a" are left out, but the comparison is exact: "N/A" in
    // capitals is sent as it stands. The device's own id "d-7" takes precedence over the stored
    // one.
    device.found = {"d-7", "", "n/a", 0, "N/A", "", ""};
    EXPECT_EQ(report(), R"({"deviceId":"d-7","gpu":"N/A"})");
    device.found = {};
    EXPECT_EQ(report(), "{\"deviceId\":\"" + id + "\"}");
}

TEST_F(DeviceServicesTest, ATokenIsRegisteredOnceAndNoLogHoldsIt)
{
    road.Switch("next", {{"procedure", "fcm_register_token"}, {"error", {{"code", "X"}, {"key", "common.internal"}}}});
    // One start of the game after the other.
    const auto start = [&](const char* line, int count = 1) {
        // Each start builds a new service, so what it knows of earlier registrations has to come
        // from the preferences.
        PushService push(road.Get<IPushApi>(), analytics, road.Get<IPushMessagingClient>(), road.Get<ISessionStore>(),
                         road.preferences, road.logger);
        Forget(push.InitializeAsync({}));
        EXPECT_TRUE(RunUntil([&] { return road.logger.Count(line) == count; })) << line;
        // The key is written after a success only. A failed start leaves it unset, which makes the
        // next start try again.
        EXPECT_EQ(road.preferences.HasKey(registeredKey), !QString(line).startsWith("warn"));
    };
    start("warn [Push] Token registration failed: common.internal");
    start("info [Push] Token registration succeeded.");
    start("debug [Push] Token unchanged since last successful registration; skipping RPC.");
    // Three starts make two calls: the refused one and the successful one. The third finds the
    // token unchanged.
    EXPECT_EQ(road.logger.Count("[GameServer] fcm_register_token → platform=android"), 2);
    // Somebody else signs in on this phone: the messages are his from now on.
    road.preferences.SetString("tolvar.device.id", "another-phone");
    road.Get<ISessionStore>().Clear();
    EXPECT_TRUE(road.Wait(road.Get<RegistrationService>().GuestLoginAsync()).IsSuccess());
    // The log keeps the lines of earlier starts, so the second success is a count of 2.
    start("info [Push] Token registration succeeded.", 2);
    const QString token = road.preferences.GetString(registeredKey);
    ASSERT_FALSE(token.isEmpty());
    EXPECT_FALSE(Logs().contains(token));
}

TEST_F(DeviceServicesTest, APhoneWithoutMessagesIsLeftAlone)
{
    SomeMessaging messaging;
    // Without the cloud service the setup stops before it subscribes to tokens.
    analytics.appCloudStatus = "Missing";
    PushService push(road.Get<IPushApi>(), analytics, messaging, road.Get<ISessionStore>(), road.preferences,
                     road.logger);
    Forget(push.InitializeAsync({}));
    EXPECT_FALSE(messaging.token.HasSubscribers());
    EXPECT_EQ(road.logger.Count("warn [Push] AppCloud dependencies unavailable (Missing); skipping push setup."), 1);
    analytics.appCloudStatus = IAppCloudClient::Available;
    messaging.isBroken = true;
    const Task<> broken = push.InitializeAsync({});
    EXPECT_TRUE(broken.IsDone() && !broken.HasFailed()) << "the game starts all the same";
    messaging.isBroken = false;
    Forget(push.InitializeAsync({}));
    // Joined before the check, so the message has certainly been raised by then. It is logged only
    // once the frame loop has advanced.
    std::thread([&] { messaging.message.Raise({"m-1", "club"}); }).join();
    EXPECT_EQ(road.logger.Count("Message received"), 0) << "another thread is not ours";
    frames.Advance(0.1);
    EXPECT_EQ(road.logger.lines.last(), "info [Push] Message received (id=m-1, from=club).");
}
