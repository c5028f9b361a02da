/*
 * Checks the way of local notifications from the server's schedule to the phone. The first test
 * gives the step scripted replies and compares what gets scheduled, with server times moved onto
 * the phone's clock. The second drives the real handler against a fake phone, for its channel,
 * permission, icons and repeats. The last reads the configuration that the installer binds.
 */
#include "startup/steps/NotificationSteps.h"
#include "tests/support/FakeLogger.h"

#include "engine/frames/FrameLoop.h"

#include <gtest/gtest.h>

namespace {
// Plays both ends of the step: it hands out the schedule and records what is scheduled from it.
struct Phone : INotificationScheduleApi, INotificationHandler
{
    Result<NotificationScheduleResponse> reply = Result<NotificationScheduleResponse>::Ok({});
    // Begins with an entry, so that a test can see whether the old notifications were cancelled.
    QStringList shown{"an old one"};
    Task<Result<NotificationScheduleResponse>> GetSchedule(QString platform, CancellationToken) override
    {
        EXPECT_EQ(platform, "android");
        return Done(reply);
    }
    void Initialize(const NotificationConfig&) override {}
    void CancelAllScheduled() override { shown.clear(); }
    void Schedule(int id, const QString&, const QString&, const QDateTime& fireAt, bool repeatDaily,
                  const QString& data) override
    {
        // Kept as a distance from the current wall time, so the expected texts do not depend on
        // the clock's value.
        const qint64 delay = fireAt.toMSecsSinceEpoch() - FrameLoop::Current().WallTimeMs();
        shown << QStringLiteral("%1 in %2%3 %4").arg(id).arg(delay).arg(repeatDaily ? " daily" : "", data);
    }
};
}

TEST(NotificationScheduleTest, OnlyWhatIsAheadOnTheServersClockIsScheduled)
{
    FrameLoop frames;
    // Far from the server's times below, so a fire time taken over without conversion would give a
    // wildly wrong delay.
    frames.SetWallTime(5'000'000'000);
    FakeLogger logger;
    Phone phone;
    Container container;
    container.Instance<INotificationScheduleApi>(phone);
    container.Instance<INotificationHandler>(phone);
    container.Instance<IRestLogger>(logger);
    const auto run = [&](const QByteArray& reply) {
        phone.reply = Result<NotificationScheduleResponse>::Ok(ParseJson(reply).get<NotificationScheduleResponse>());
        Forget(NotificationScheduleStartupStep(container).RunSelfAsync());
        return phone.shown;
    };
    phone.reply = Result<NotificationScheduleResponse>::Fail(GameServerError("x", "INTERNAL"));
    Forget(NotificationScheduleStartupStep(container).RunSelfAsync());
    // A failed fetch cancels nothing: the old schedule is better than none.
    EXPECT_EQ(phone.shown, QStringList{"an old one"});

    // The server's now is 1000. The first fires at 1000, which is no longer ahead, and is dropped.
    // The second is 1001 - 1000 = 1 ms away, the third 61000 - 1000 = 60000 ms. "Daily" with a
    // capital does not repeat, and missing data becomes an empty object. The old entry is gone.
    EXPECT_EQ(run(R"({"mode":"local","serverNowMs":1000,"notifications":[
                      {"id":1,"fireAtMs":1000},
                      {"id":2,"fireAtMs":1001,"repeat":"daily","data":{"tab":"play"}},
                      {"id":3,"fireAtMs":61000,"repeat":"Daily"}]})"),
              (QStringList{R"(2 in 1 daily {"tab":"play"})", "3 in 60000 {}"}));
    EXPECT_EQ(logger.Count("[Notification] scheduled 2 local notifications"), 1);
    // In push mode nothing is scheduled here, though the notification lies ahead, and those of the
    // run before are cancelled.
    EXPECT_TRUE(run(R"({"mode":"push","serverNowMs":1,"notifications":[{"id":1,"fireAtMs":9}]})").isEmpty());
}

TEST(NotificationScheduleTest, ThePhoneGetsChannelIconsRepeatsAndPayload)
{
    FrameLoop frames;
    FakeLogger logger;
    LocalPhoneNotifications phone;
    // A channel with the same id exists already; Initialize must replace its name and not add a
    // second channel.
    phone.RegisterChannel({.Id = "default", .Name = "an old name"});
    const auto handler = NotificationFactory(phone).GetNotify(logger);
    handler->Initialize({});
    ASSERT_EQ(phone.Channels().size(), 1u);
    const NotificationChannel& channel = phone.Channels().at("default");
    EXPECT_EQ(channel.Name, "Game Notifications");
    EXPECT_EQ(channel.Importance, NotificationChannel::Importance::High);
    const QString granted = "debug android.permission.POST_NOTIFICATIONS PermissionCallbacks_PermissionGranted";
    EXPECT_EQ(logger.lines.last(), granted);
    // The count below stays at one, so this second call does not ask for the permission again.
    handler->Initialize({});
    EXPECT_EQ(logger.Count(granted), 1) << "who has agreed is not asked again";

    const QDateTime noon(QDate(2026, 5, 1), QTime(12, 0));
    handler->Schedule(7, "t", "b", noon, true, R"({"tab":"play"})");
    handler->Schedule(8, "t", "b", noon, false, "{}");
    // Waiting notifications are found by the id given to Schedule, so 7 and 8 stand side by side.
    const PhoneNotification& daily = phone.Waiting().at(7).Notification;
    EXPECT_EQ(phone.Waiting().at(7).ChannelId, "default");
    EXPECT_EQ(daily.SmallIcon + ' ' + daily.LargeIcon, "app_icon_s app_icon_l");
    EXPECT_EQ(daily.RepeatInterval, std::chrono::hours(24));
    EXPECT_EQ(daily.IntentData, R"({"tab":"play"})");
    // Empty, not zero: a notification that does not repeat has no interval at all.
    EXPECT_FALSE(phone.Waiting().at(8).Notification.RepeatInterval);
    EXPECT_EQ(logger.Count("[Notification] scheduled id=7 't' at 2026-05-01 12:00:00, repeating daily"), 1);
    handler->CancelAllScheduled();
    EXPECT_TRUE(phone.Waiting().empty());
}

TEST(NotificationScheduleTest, ThePhonesSettingsListThemInPersian)
{
    Container container;
    NotificationInstaller::InstallBindings(container);
    // Taken from the container, since a default NotificationConfig carries the English name seen
    // in the test above. The id is the same in both.
    const NotificationConfig& config = container.Get<NotificationConfig>();
    EXPECT_EQ(config.channelName, "یادآوری‌های بازی");
    EXPECT_EQ(config.channelId, "default");
}
