/*
 * Follows a session from storage through refresh to its loss. The store writes it to the
 * preferences, and the token provider loads it, refreshes it over HTTP when its end is near, and
 * saves what comes back. If the session is over and cannot be refreshed, a recovery may put a new
 * one into the store. Lifetimes are given in seconds from the road's start time, negative ones
 * being over already.
 */
#include "tests/support/ServerRoad.h"

#include "server/errors/GameServerExceptions.h"

#include <gtest/gtest.h>

namespace {
struct SessionTest : testing::Test
{
    ServerRoad road;
};
struct Recovery : ISessionRecovery
{
    ServerRoad& road;
    int calls = 0;
    bool succeeds = true;
    explicit Recovery(ServerRoad& road) : road(road) {}
    Task<bool> TryRecoverAsync(CancellationToken) override
    {
        ++calls;
        // The new session goes into the store; the returned flag only says that it is there, and
        // the provider takes the token from the store.
        if (succeeds)
            road.store.Save(GameServerTransport::RestoreSession(ServerRoad::Token("u-1", 7200), {}));
        return Done(bool(succeeds));
    }
};
}

TEST_F(SessionTest, ASessionComesBackAfterARestart)
{
    road.SignIn(600);
    // A second store over the same preferences has nothing in memory, just as after a restart.
    SessionStore reopened(road.preferences);
    const SessionPointer session = reopened.Load();
    ASSERT_TRUE(session);
    EXPECT_EQ(session->UserId, "u-1");
    EXPECT_EQ(session->ExpireTime.toMSecsSinceEpoch(), ServerRoad::start + 600000);
    EXPECT_TRUE(session->NeedsRefresh()) << "due from exactly 600 s before its end";
    EXPECT_FALSE(session->IsExpired());
    EXPECT_TRUE(road.preferences.GetString("gameserver_expire_time").endsWith("0000+00:00"));
    // An unreadable end of the refresh token is tolerated, but without a readable end of the
    // session itself nothing is loaded.
    road.preferences.SetString("gameserver_refresh_expire_time", "never");
    EXPECT_TRUE(SessionStore(road.preferences).Load()) << "the server knows when it ends";
    road.preferences.SetString("gameserver_expire_time", "never");
    EXPECT_FALSE(SessionStore(road.preferences).Load());
    reopened.Clear();
    EXPECT_FALSE(road.preferences.HasKey("gameserver_auth_token"));
    EXPECT_FALSE(reopened.Load());
}

TEST_F(SessionTest, TwoCallersShareOneRefresh)
{
    // With 300 s left, less than the 600 s limit, a refresh is due. The second caller must wait
    // for the one under way, so one answer serves both.
    road.SignIn(300);
    const Task<QString> first = road.tokens.GetAccessToken({});
    const Task<QString> second = road.tokens.GetAccessToken({});
    EXPECT_EQ(road.http.exchanges.size(), 1u);
    road.http.Last().Answer(ServerRoad::Tokens("u-1"));
    EXPECT_EQ(road.Get(first), ServerRoad::Token("u-1", 3600));
    EXPECT_EQ(road.Get(second), ServerRoad::Token("u-1", 3600));
    EXPECT_EQ(road.http.exchanges.size(), 1u);
}

TEST_F(SessionTest, AFailedEarlyRefreshGoesOnWithTheOldToken)
{
    road.SignIn(300);
    // Even a 401 does no harm here: the refresh was merely early, and the old token is good for
    // another 300 s.
    road.http.rule = [](FakeHttp::Exchange& e) { e.Answer("no", 401); };
    EXPECT_EQ(road.Get(road.tokens.GetAccessToken({})), ServerRoad::Token("u-1", 300));
    road.http.rule = [](FakeHttp::Exchange& e) { e.Break(HttpOutcome::TimedOut); };
    EXPECT_EQ(road.Get(road.tokens.GetAccessToken({})), ServerRoad::Token("u-1", 300));
    EXPECT_EQ(road.logger.Count("continuing with the still-valid token"), 1) << "the clock is asked once";
}

TEST_F(SessionTest, AnExpiredSessionIsRefreshedThenRecoveredThenLost)
{
    Recovery recovery(road);
    GameServerAuthTokenProvider tokens(road.client, road.store, road.logger, &recovery);
    // Saved without a refresh token, so the provider has to go straight to the recovery.
    road.store.Save(GameServerTransport::RestoreSession(ServerRoad::Token("u-1", -5), {}));
    EXPECT_EQ(road.Get(tokens.GetAccessToken({})), ServerRoad::Token("u-1", 7200));
    EXPECT_TRUE(road.http.exchanges.empty()) << "there is nothing to refresh it with";

    struct Case
    {
        HttpOutcome outcome;
        int status;
        const char* key;
    };
    recovery.succeeds = false;
    // Only the 401 means that the session is lost. A 502 or a broken line says nothing about it,
    // so they keep their own errors and the player is not sent to sign in.
    for (const Case& c : {Case{HttpOutcome::ProtocolError, 401, "client.no_session"},
                          Case{HttpOutcome::ProtocolError, 502, "common.internal"},
                          Case{HttpOutcome::ConnectionError, 0, "client.no_internet"}})
    {
        road.SignIn(-5);
        road.http.rule = [&](FakeHttp::Exchange& e) { c.status ? e.Answer("no", c.status) : e.Break(c.outcome); };
        const Task<> task = tokens.RefreshToken(road.store.Load()->AuthToken, {});
        // Gives the refresh time for its tries. The task is over afterwards, so the coroutine
        // below runs to its end at once and can read the error by awaiting it.
        road.frames.Advance(3);
        const Task<> check = [](Task<> task, const char* key) -> Task<> {
            try
            {
                co_await task;
                ADD_FAILURE();
            }
            catch (const GameServerException& e)
            {
                EXPECT_EQ(e.Error->Key, key);
            }
        }(task, c.key);
        EXPECT_TRUE(check.IsDone());
    }
}
