/*
 * Pins down how the client and the socket behave when there is no server: sign-ins succeed with
 * invented sessions, calls give back what they were sent, and created groups are forgotten. The
 * answers take a short while on the game's clock, so each test makes a ServerRoad first and moves
 * its frames before it looks at a task. A paused game holds these waits up, and a cancelled token
 * ends them as failures.
 */
#include "server/offline/GameServerClientDummy.h"
#include "server/offline/GameServerSocketDummy.h"
#include "tests/support/ServerRoad.h"

#include <gtest/gtest.h>

TEST(Offline, AClientWithoutAServerLetsEverybodyInAndKeepsNothing)
{
    ServerRoad road; // for its clock
    GameServerClientDummy client;
    const SessionPointer guest = road.Get(client.AuthenticateDeviceAsync("d"), 0.2);
    // A name that is given wins, even an empty one. Otherwise the custom id serves, or the part of
    // the address before its first @, so "a@b@c" gives "a"; an address without @ is taken whole.
    const std::pair<Task<SessionPointer>, const char*> cases[] = {
        {client.AuthenticateDeviceAsync("d", true, ""), ""},
        {client.AuthenticateCustomAsync("c"), "c"},
        {client.AuthenticateCustomAsync("c", true, "sara"), "sara"},
        {client.AuthenticateEmailAsync("a@b@c", "pw"), "a"},
        {client.AuthenticateEmailAsync("a", "pw"), "a"},
        {client.AuthenticateAppleAsync("t"), "apple_user"},
        {client.AuthenticateGoogleAsync("t"), "google_user"},
        {client.RefreshSessionAsync(guest), "guest"},
    };
    for (const auto& [task, name] : cases)
    {
        const SessionPointer session = road.Get(task, 0.2);
        EXPECT_EQ(session->Username, name);
        // Even the same device "d" is somebody new at its second sign-in, since no account is
        // remembered.
        EXPECT_NE(session->UserId, guest->UserId);
        EXPECT_NE(session->AuthToken, guest->AuthToken);
    }
    EXPECT_EQ(guest->AuthToken.size(), 43);
    EXPECT_EQ(guest->RefreshToken.size(), 46);
    EXPECT_EQ(client.SessionFromToken("a", "r")->Username, "restored_user");

    // No payload is answered with an empty object, but an empty payload stays empty; anything else
    // comes back as it was sent.
    EXPECT_EQ(road.Get(client.RpcAsync(guest, "x"), 0.2).Payload, "{}");
    EXPECT_EQ(road.Get(client.RpcAsync(guest, "x", ""), 0.2).Payload, "");
    EXPECT_EQ(road.Get(client.RpcAsync(guest, "x", R"({"a":1})"), 0.2).Payload, R"({"a":1})");
    // 2 to the power of 40 does not fit into 32 bits, so it would come back changed if the score
    // were narrowed on its way.
    EXPECT_EQ(road.Get(client.WriteLeaderboardRecordAsync(guest, "b", -5, 1LL << 40), 0.2).Subscore, 1LL << 40);
    Forget(client.CreateGroupAsync(guest, "g"));
    EXPECT_TRUE(road.Get(client.ListGroupsAsync(guest), 0.2).Groups.empty());

    // A session lasts 24 hours. The ten seconds held back cover the short waits above, which have
    // already aged the guest.
    road.frames.Advance(24 * 3600 - 10);
    EXPECT_FALSE(client.IsSessionExpired(*guest));
    road.frames.Advance(10);
    EXPECT_TRUE(client.IsSessionExpired(*guest));
}

TEST(Offline, EveryWaitFollowsTheGamesTimeAndEndsWithItsToken)
{
    ServerRoad road;
    GameServerClientDummy client;
    GameServerSocketDummy socket;
    CancellationSource stop;
    const Task<SessionPointer> session = client.AuthenticateDeviceAsync("d", true, {}, stop.Token());
    const Task<> connecting = socket.ConnectAsync(nullptr, stop.Token());
    road.frames.SetTimeScale(0);
    // A whole second passes, but at scale 0 it does not count for the game.
    road.frames.Advance(1);
    EXPECT_FALSE(session.IsDone() || connecting.IsDone());
    road.frames.SetTimeScale(1);
    // Shorter than either wait, so the cancellation meets both tasks halfway.
    road.frames.Advance(0.05);
    stop.Cancel();
    road.frames.Advance(0.2);
    EXPECT_TRUE(session.HasFailed() && connecting.HasFailed());
    EXPECT_FALSE(socket.IsConnected());
}

TEST(Offline, ASocketWithoutAServerConnectsAndSaysWhatATestWants)
{
    ServerRoad road;
    GameServerSocketDummy socket;
    QStringList told;
    // Declared after the socket and the list, so the handlers are dropped before the things they
    // use.
    Subscriptions all;
    all += socket.OnConnected.Subscribe([&] { told << "connected"; });
    all += socket.OnDisconnected.Subscribe([&](bool flag) { told << (flag ? "disconnected" : "?"); });
    all += socket.OnMatchState.Subscribe([&](const Realtime::MatchState& state) { told << state.MatchId; });
    Forget(socket.ConnectAsync(nullptr));
    road.frames.Advance(0.2);
    EXPECT_TRUE(socket.IsConnected());
    socket.SimulateMatchState({.MatchId = "m"});
    // What is sent is not echoed: "m" appears once in the list below, from the simulated state.
    Forget(socket.SendMatchStateAsync("m", 1, "x"));
    Forget(socket.DisconnectAsync());
    road.frames.Advance(0.2);
    EXPECT_FALSE(socket.IsConnected());
    EXPECT_EQ(told, QStringList({"connected", "m", "disconnected"}));

    EXPECT_NE(road.Get(socket.CreateMatchAsync(), 0.2).MatchId, road.Get(socket.CreateMatchAsync(), 0.2).MatchId);
    EXPECT_EQ(road.Get(socket.JoinMatchAsync("m"), 0.2).MatchId, "m");
    EXPECT_TRUE(road.Get(socket.JoinMatchByTokenAsync("t"), 0.2).Authoritative);
    EXPECT_EQ(road.Get(socket.RpcAsync("x", {}), 0.2).Payload, "{}");
}
