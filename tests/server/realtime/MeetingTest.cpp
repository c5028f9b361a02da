/*
 * Plays whole conversations between two socket clients and a server process over real connections.
 * A session comes from the HTTP transport first, then a socket connects with it, and only after
 * that can matches, chat and calls be used. Replies and events arrive while the frame loop runs,
 * so the tests wait for a condition instead of sleeping. What one player does is checked through
 * the events that the other player's socket raises.
 */
#include "engine/http/HttpClient.h"
#include "server/errors/GameServerExceptions.h"
#include "server/realtime/GameServerSocketImpl.h"
#include "tests/support/RealFrames.h"
#include "tests/support/ServerProcess.h"
#include "tests/support/ServerRoad.h"

#include <gtest/gtest.h>

namespace {
/// Players with real sockets, and the real server.
struct MeetingTest : testing::Test
{
    template <class T>
    T Wait(Task<T> task)
    {
        // The coroutine takes the task and the pointer as parameters, so they live in its frame;
        // captures would die with the temporary lambda. If the task fails or the wait runs out,
        // result stays empty and value() throws, which ends the test here.
        std::optional<T> result;
        Forget([](Task<T> task, std::optional<T>* result) -> Task<> { result->emplace(co_await task); }(task, &result));
        EXPECT_TRUE(RunUntil([&] { return result.has_value(); }));
        return std::move(result).value();
    }
    bool Ends(const Task<>& task)
    {
        // The order matters: whether a task failed is asked only once it is done.
        return RunUntil([&] { return task.IsDone(); }) && !task.HasFailed();
    }
    SessionPointer SignIn(const QString& name)
    {
        return Wait(transport.AuthenticateCustomAsync(name + "-install", true, name, {}, {}));
    }

    FrameLoop frames;
    // Must stay above endpoint, whose initializer asks the server for its address; transport and
    // both sockets are then built from endpoint.
    ServerProcess server{TOLVAR_SERVER};
    FakeLogger logger;
    FakeBundle bundle;
    SeededRandom random{1};
    HttpClient http{true};
    GameServerEndpoint endpoint = GameServerEndpoint::From(QUrl(server.Url()), "");
    GameServerTransport transport{http, endpoint, bundle, random};
    GameServerSocketImpl sara{endpoint, bundle, logger};
    GameServerSocketImpl arash{endpoint, bundle, logger};
};
}

TEST_F(MeetingTest, TwoPlayersMeetInAMatchAndTalk)
{
    const SessionPointer saras = SignIn("sara");
    ASSERT_TRUE(Ends(sara.ConnectAsync(saras, {})));
    ASSERT_TRUE(Ends(arash.ConnectAsync(SignIn("arash"), {})));

    QStringList heard; // by Sara
    Subscriptions all;
    all += sara.OnMatchPresence.Subscribe([&](const Realtime::MatchPresenceEvent& event) {
        for (const auto& one : event.Joins)
            heard << "joined " + one.UserId;
        for (const auto& one : event.Leaves)
            heard << "left " + one.UserId;
    });
    all += sara.OnMatchState.Subscribe([&](const Realtime::MatchState& state) { heard << state.State; });
    all += sara.OnChannelMessage.Subscribe([&](const Realtime::ChannelMessage& message) { heard << message.Content; });

    const Realtime::Match match = Wait(sara.CreateMatchAsync({}));
    const Realtime::Match joined = Wait(arash.JoinMatchAsync(match.MatchId, {}));
    ASSERT_EQ(joined.Presences.size(), 1u);
    EXPECT_EQ(joined.Presences[0].UserId, saras->UserId);
    const QString him = joined.Self->UserId;
    ASSERT_TRUE(Ends(arash.SendMatchStateAsync(match.MatchId, 7, "goal", {}, {})));

    const auto hall = Realtime::ChannelType::Room;
    Wait(sara.JoinChatAsync("hall", hall, false, false, {}));
    const QString channel = Wait(arash.JoinChatAsync("hall", hall, false, false, {})).ChannelId;
    Wait(arash.WriteChatMessageAsync(channel, "سلام", {}));
    const RpcResponse wallet = Wait(arash.RpcAsync("wallet_get", "{}", {}));
    EXPECT_TRUE(ParseJson(wallet.Payload).contains("coin")) << wallet.Payload.toStdString();

    ASSERT_TRUE(Ends(arash.DisconnectAsync({})));
    // Four entries are due: the join, the state, the chat message and the leave that Arash's
    // disconnect causes. The comparison below also fixes their order.
    EXPECT_TRUE(RunUntil([&] { return heard.size() == 4; }));
    EXPECT_EQ(heard, QStringList({"joined " + him, "goal", "سلام", "left " + him}));

    // A place that all have left is no more.
    ASSERT_TRUE(Ends(sara.LeaveMatchAsync(match.MatchId, {})));
    // Arash went by disconnecting and Sara by leaving, so the match is empty and its id no longer
    // admits anyone, not even its creator.
    Task<Realtime::Match> late = sara.JoinMatchAsync(match.MatchId, {});
    EXPECT_TRUE(RunUntil([&] { return late.IsDone(); }) && late.HasFailed());
}

TEST_F(MeetingTest, AStrangerHearsNothingAndWhoSendsTooMuchIsCutOff)
{
    // Copies the session, so that one added character spoils the token while the user and the
    // times stay those of a real sign-in.
    GameServerSession forged = *SignIn("sara");
    forged.AuthToken += 'x';
    bool wasOpen = false;
    const Subscription opened = sara.OnConnected.Subscribe([&] { wasOpen = true; });
    const Task<> refused = sara.ConnectAsync(std::make_shared<GameServerSession>(forged), {});
    EXPECT_TRUE(RunUntil([&] { return refused.IsDone(); }) && refused.HasFailed());
    EXPECT_FALSE(wasOpen);
    EXPECT_EQ(logger.Count("sign in first"), 1);

    ASSERT_TRUE(Ends(arash.ConnectAsync(SignIn("arash"), {})));
    const QString match = Wait(arash.CreateMatchAsync({})).MatchId;
    // 64 KiB of state still passes and the connection stays usable. The 200 KiB that follow make
    // the server cut the line, so that task's own end is not awaited, only the loss of the
    // connection.
    ASSERT_TRUE(Ends(arash.SendMatchStateAsync(match, 1, QByteArray(64 * 1024, 'a'), {}, {})));
    Forget(arash.SendMatchStateAsync(match, 1, QByteArray(200 * 1024, 'a'), {}, {}));
    EXPECT_TRUE(RunUntil([&] { return !arash.IsConnected(); }));
}
