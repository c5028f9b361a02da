/*
 * Runs the client's services against a real server process and has that server refuse, drop, delay
 * or shift its clock through road.Switch. Each test begins with a guest already logged in, then
 * compares what a call returns with the toasts it left. A refusal with a key goes back to the
 * caller without a toast, while a server that can't be reached is told of in one.
 */
#include "tests/support/RealRoad.h"

#include <gtest/gtest.h>

namespace {
struct RoadTest : testing::Test
{
    RoadTest() { EXPECT_TRUE(road.Wait(road.Get<RegistrationService>().GuestLoginAsync()).IsSuccess()); }

    // The order matters: road is built from the URL of the running server, and goes away before
    // the server does.
    FrameLoop frames;
    ServerProcess server{TOLVAR_SERVER};
    RealRoad road{server.Url()};
    // A list of exactly one message, so comparing with it also proves that the player was told
    // once.
    const QStringList unreachable{"ارتباط با سرور برقرار نشد. کمی بعد دوباره تلاش کنید."};
};
}

TEST_F(RoadTest, ARefusalIsTheCallersToShow)
{
    road.Switch(
        "next",
        {{"procedure", "config_get_public"},
         {"error", {{"code", "RESOURCE_EXHAUSTED"}, {"key", "auth.otp_cooldown"}, {"params", {{"seconds", 42}}}}}});
    const auto refused = road.Ask();
    EXPECT_EQ(ErrorCatalog::ToMessage(refused.Error()), "لطفا 42 ثانیه صبر کنید.");
    EXPECT_TRUE(road.toasts.shown.isEmpty());
    // The ordered refusal is used up by the first Ask, so the second goes through.
    EXPECT_TRUE(road.Ask().IsSuccess());
}

TEST_F(RoadTest, ALostReplyIsFetchedAgainAndTheCallHappensOnce)
{
    // A second code within a minute would be refused: the answer comes only from the first try.
    road.Switch("next", {{"procedure", "auth_request_otp"}, {"drop", true}});
    const PhoneNumber phone = road.Get<PhoneNumberParser>().Parse("09121234567").Value();
    const auto sent = road.Wait(road.Get<RegistrationService>().RequestOtpAsync(phone));
    EXPECT_TRUE(sent.IsSuccess()) << sent.Error().Key.toStdString();
    EXPECT_EQ(sent.Value().CooldownSeconds, 60);
    EXPECT_TRUE(road.toasts.shown.isEmpty());

    // Qt repeats each of our three tries by itself when a line it used before breaks.
    road.Switch("next", {{"procedure", "config_get_public"}, {"drop", true}, {"times", 12}});
    // Twelve drops give four to each of the three tries, so none of them can get through.
    EXPECT_FALSE(road.Ask().IsSuccess());
    EXPECT_EQ(road.toasts.shown, unreachable);
}

TEST_F(RoadTest, ASlowReplyIsGivenUpAfterTenSecondsAndToldOnce)
{
    road.Switch("next", {{"procedure", "config_get_public"}, {"delayMs", 3000}});
    EXPECT_FALSE(road.Ask(20).IsSuccess());
    EXPECT_EQ(road.toasts.shown, unreachable);
    EXPECT_TRUE(road.Ask().IsSuccess());
}

TEST_F(RoadTest, TheGameGoesOnWhenADeadServerIsBack)
{
    const QString player = road.Get<ISessionStore>().Load()->UserId;
    // The road keeps the URL it was built with, so the new process must listen on the same port.
    const quint16 port = server.port;
    server.Kill();
    EXPECT_FALSE(road.Ask().IsSuccess());
    EXPECT_EQ(road.toasts.shown, unreachable);
    EXPECT_FALSE(road.Wait(road.Get<IConnectivityService>().ProbeAsync({})));
    server.Start(TOLVAR_SERVER, port);
    EXPECT_TRUE(road.Wait(road.Get<IConnectivityService>().ProbeAsync({})));
    EXPECT_TRUE(road.Ask().IsSuccess());
    // Still one toast: the failed probe and the calls after the return added none.
    EXPECT_EQ(road.toasts.shown, unreachable);
    EXPECT_EQ(road.Get<ISessionStore>().Load()->UserId, player);
}

TEST_F(RoadTest, AnAgedSessionIsRenewedOnTheWay)
{
    const QString before = road.Get<ISessionStore>().Load()->AuthToken;
    road.Switch("clock", {{"offsetMs", 3300000}});
    // Both clocks move by the same 55 minutes, so client and server agree on how old the session
    // is.
    frames.SetWallTime(frames.WallTimeMs() + 3300000);
    EXPECT_TRUE(road.Ask().IsSuccess());
    EXPECT_NE(road.Get<ISessionStore>().Load()->AuthToken, before);
    // Long after both tokens are over, the install still opens its account.
    const QString player = road.Get<ISessionStore>().Load()->UserId;
    // Ninety days are 7,776,000,000 ms, too much for 32 bits, so the product starts as a long
    // long.
    const qint64 months = 90LL * 24 * 3600 * 1000;
    road.Switch("clock", {{"offsetMs", months}});
    frames.SetWallTime(frames.WallTimeMs() + months);
    EXPECT_TRUE(road.Ask().IsSuccess());
    EXPECT_EQ(road.Get<ISessionStore>().Load()->UserId, player);
    // The device id must not turn up in the log, not even after the renewals above.
    EXPECT_EQ(road.logger.Count(road.Get<DeviceIdProvider>().Find()), 0);
}
