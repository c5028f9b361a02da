/*
 * Drives the socket client without a network: the fixture hands it an adapter that records what is
 * sent, and the test plays the server by feeding texts and closures back in. Requests carry a
 * running id, and the reply with the same id ends the waiting task, while messages with a name and
 * no id become events. Tasks resume as the frames advance, so a test speaks first, then advances,
 * then looks at the result. The last test leaves the socket out and checks the mappers alone.
 */
#include "server/errors/GameServerExceptions.h"
#include "server/realtime/GameServerSocketImpl.h"
#include "server/realtime/RealtimeMappers.h"
#include "tests/support/ServerRoad.h"

#include <gtest/gtest.h>

#include <tuple>

namespace {
/// A line whose other end is the test.
struct FakeSocketAdapter : ISocketAdapter
{
    /// What the test still sees when the line itself has gone.
    struct Record
    {
        // Set by the adapter's constructor and not owned. It may be used only while the socket
        // still holds that adapter; the other fields outlive it.
        FakeSocketAdapter* line;
        QUrl address;
        QString authToken;
        QByteArrayList sent;
        bool isClosed = false;
    };
    explicit FakeSocketAdapter(Record& record) : record(record) { record.line = this; }
    void Connect(const QUrl& address, const QString& authToken) override
    {
        record.address = address;
        record.authToken = authToken;
    }
    void Send(const QByteArray& text) override { record.sent << text; }
    void Close() override { record.isClosed = true; }
    Record& record;
};

/// How a task ended, as one text: "done", "cancelled", or the error's code and key.
template <class T>
Task<> Note(Task<T> task, QString* end)
{
    // Turns three ways of ending into text; an exception of another type passes through and leaves
    // the text untouched. The task is held by value in this coroutine's frame, but the text
    // belongs to the caller and must live until the task ends.
    try
    {
        (void)co_await task;
        *end = "done";
    }
    catch (const Cancelled&)
    {
        *end = "cancelled";
    }
    catch (const GameServerException& e)
    {
        *end = e.Error->Code + ' ' + e.Error->Key;
    }
}

struct SocketTest : testing::Test
{
    SocketTest() { road.SignIn(); }
    // The newest line, so after a second connect the earlier ones are reached through lines by
    // index.
    FakeSocketAdapter::Record& Line() { return *lines.back(); }
    void Say(const QByteArray& message) { Line().line->Received(message); }
    void Connect()
    {
        // ConnectAsync has to create its line before it returns, because the next statement
        // already speaks through it. The connect is complete only when the welcome has come and a
        // frame has let the waiting task go on. The outcome goes to a member, as the forgotten
        // task may end after this method.
        Forget(Note(socket.ConnectAsync(road.store.Load(), {}), &connected));
        Say(R"({"name":"welcome","body":{}})");
        road.frames.Advance(0.1);
    }
    template <class T>
    QString EndOf(Task<T> task)
    {
        // Fits only tasks that end within the 0.1 s below, as Note writes into this local text.
        // The callers use it for calls that fail at once, are already cancelled or need no reply.
        QString end;
        Forget(Note(std::move(task), &end));
        road.frames.Advance(0.1);
        return end;
    }

    ServerRoad road;
    // Adapters keep a reference to their record, so the records sit behind pointers and do not
    // move when the vector grows. Declared before the socket, they are also destroyed after it.
    std::vector<std::unique_ptr<FakeSocketAdapter::Record>> lines;
    // Runs once for a connection attempt that gets as far as opening a line, so the size of lines
    // tells how many were opened.
    GameServerSocketImpl socket{road.endpoint, road.bundle, road.logger, [this] {
                                    lines.push_back(std::make_unique<FakeSocketAdapter::Record>());
                                    return std::make_unique<FakeSocketAdapter>(*lines.back());
                                }};
    QString connected;
};
}

TEST_F(SocketTest, ConnectsWithTheBuildNumberAndKeepsTheTokenOutOfTheAddress)
{
    EXPECT_FALSE(socket.IsConnected());
    Connect();
    EXPECT_EQ(connected, "done");
    EXPECT_TRUE(socket.IsConnected());
    // The token travels beside the address, not in it, so whoever writes the address down does not
    // write the token too.
    EXPECT_EQ(Line().address.toString(), "wss://game.test:443/realtime?lang=en&status=false&v=57");
    EXPECT_EQ(Line().authToken, road.store.Load()->AuthToken);
}

TEST_F(SocketTest, EachOperationSaysExactlyWhatItMeans)
{
    Connect();
    // The empty status is a null string and must go out as null, as the text below shows, not as
    // "".
    const Realtime::UserPresence sara{"u-2", "s-2", "sara", true, {}};
    const QByteArray her = R"({"userId":"u-2","sessionId":"s-2","username":"sara","persistence":true,"status":null})";
    // Pairs a call with the message it must send, from the name onwards; the loop adds the id in
    // front and the closing brace. The texts are compared byte for byte, so the order of the
    // fields counts too. The op code 1LL << 40 shows that more than 32 bits survive, and the bytes
    // 00 FF, sent as "AP8=", show that binary state goes out as base64 without stopping at the
    // zero. An empty state stays present as "", while presences are left out when none are given.
    const std::pair<std::function<void()>, QByteArray> cases[] = {
        {[&] { Forget(socket.AddMatchmakerAsync("*", 2, 4, {})); },
         R"("matchmaker_add","body":{"query":"*","minCount":2,"maxCount":4})"},
        {[&] { Forget(socket.RemoveMatchmakerAsync("t", {})); }, R"("matchmaker_remove","body":{"ticket":"t"})"},
        {[&] { Forget(socket.CreateMatchAsync({})); }, R"("match_create","body":{})"},
        {[&] { Forget(socket.JoinMatchAsync("m", {})); }, R"("match_join","body":{"matchId":"m"})"},
        {[&] { Forget(socket.JoinMatchByTokenAsync("t", {})); }, R"("match_join","body":{"token":"t"})"},
        {[&] { Forget(socket.LeaveMatchAsync("m", {})); }, R"("match_leave","body":{"matchId":"m"})"},
        {[&] { Forget(socket.SendMatchStateAsync("m", 1LL << 40, QByteArray("\0\xff", 2), {}, {})); },
         R"("match_state_send","body":{"matchId":"m","opCode":1099511627776,"state":"AP8="})"},
        {[&] { Forget(socket.SendMatchStateAsync("m", 1, "", IGameServerSocket::Presences{sara}, {})); },
         R"("match_state_send","body":{"matchId":"m","opCode":1,"state":"","presences":[)" + her + "]}"},
        {[&] { Forget(socket.JoinChatAsync("hall", Realtime::ChannelType::Group, true, false, {})); },
         R"("channel_join","body":{"target":"hall","type":3,"persistence":true,"hidden":false})"},
        {[&] { Forget(socket.LeaveChatAsync("c", {})); }, R"("channel_leave","body":{"channelId":"c"})"},
        {[&] { Forget(socket.WriteChatMessageAsync("c", "سلام", {})); },
         R"("channel_message_send","body":{"channelId":"c","content":"سلام"})"},
        {[&] { Forget(socket.FollowUsersAsync({"u-2"}, {"sara"}, {})); },
         R"("status_follow","body":{"userIds":["u-2"],"usernames":["sara"]})"},
        {[&] { Forget(socket.UnfollowUsersAsync({"u-2"}, {})); }, R"("status_unfollow","body":{"userIds":["u-2"]})"},
        {[&] { Forget(socket.UpdateStatusAsync("here", {})); }, R"("status_update","body":{"status":"here"})"},
        {[&] { Forget(socket.CreatePartyAsync(true, 4, {})); },
         R"("party_create","body":{"open":true,"hidden":false,"maxSize":4,"label":""})"},
        {[&] { Forget(socket.JoinPartyAsync("p", {})); }, R"("party_join","body":{"partyId":"p"})"},
        {[&] { Forget(socket.LeavePartyAsync("p", {})); }, R"("party_leave","body":{"partyId":"p"})"},
        {[&] { Forget(socket.ClosePartyAsync("p", {})); }, R"("party_close","body":{"partyId":"p"})"},
        {[&] { Forget(socket.AcceptPartyMemberAsync("p", sara, {})); },
         R"("party_accept","body":{"partyId":"p","presence":)" + her + "}"},
        {[&] { Forget(socket.RemovePartyMemberAsync("p", sara, {})); },
         R"("party_remove","body":{"partyId":"p","presence":)" + her + "}"},
        {[&] { Forget(socket.PromotePartyMemberAsync("p", sara, {})); },
         R"("party_promote","body":{"partyId":"p","presence":)" + her + "}"},
        {[&] { Forget(socket.AddMatchmakerPartyAsync("p", "*", 2, 4, {})); },
         R"("party_matchmaker_add","body":{"partyId":"p","query":"*","minCount":2,"maxCount":4})"},
        {[&] { Forget(socket.SendPartyDataAsync("p", 7, "hi", {})); },
         R"("party_data_send","body":{"partyId":"p","opCode":7,"data":"aGk="})"},
        {[&] { Forget(socket.RpcAsync("wallet_get", R"({"a":1})", {})); },
         R"("rpc","body":{"id":"wallet_get","payload":"{\"a\":1}"})"},
    };
    // Connecting uses up no id, so the first operation has 1 and the numbers go on without gaps. A
    // new case may stand anywhere in the table, as long as it sends exactly one message.
    int id = 0;
    for (const auto& [call, expected] : cases)
    {
        call();
        EXPECT_EQ(Line().sent.last(), R"({"id":)" + QByteArray::number(++id) + R"(,"name":)" + expected + "}");
    }
}

TEST_F(SocketTest, ARefusalKeepsItsOwnErrorAndOnlyALostLineIsANetworkError)
{
    const QString network = "NETWORK client.no_internet";
    EXPECT_EQ(EndOf(socket.CreateMatchAsync({})), network); // before there is a connection
    Connect();
    QString end;
    Forget(Note(socket.JoinMatchAsync("gone", {}), &end));
    // The id is 1 although a call was made before, since that one failed without a connection and
    // took no number. The status 404 decides the error; the server's message does not become the
    // key.
    Say(R"({"id":1,"status":404,"body":{"message":"no such match"}})");
    road.frames.Advance(0.1);
    EXPECT_EQ(end, "NOT_FOUND common.not_found");

    Forget(Note(socket.CreateMatchAsync({}), &end));
    // The first text breaks off inside its JSON, the second can be parsed but has no match in its
    // body. The caller gets a network error, not a half-filled match.
    Say(R"({"id":2,"status":"o)");
    Say(R"({"id":2,"status":"ok","body":{}})");
    road.frames.Advance(0.1);
    EXPECT_EQ(end, network) << "a damaged reply is none";

    Forget(Note(socket.CreateMatchAsync({}), &end));
    // Nothing answers this request, so just past the time limit it has to end by itself; otherwise
    // the caller would wait forever.
    road.frames.Advance(GameServerSocketImpl::SendTimeoutSec + 0.1);
    EXPECT_EQ(end, network);

    bool wasTold = false;
    const Subscription told = socket.OnDisconnected.Subscribe([&](bool flag) { wasTold = flag; });
    Forget(Note(socket.CreateMatchAsync({}), &end));
    // A request is still waiting when the line closes. It must end with the line, and the
    // listeners are told as well, since the player did not ask for this closure.
    Line().line->Closed(1001, "going away");
    road.frames.Advance(0.1);
    EXPECT_EQ(end, network);
    EXPECT_TRUE(wasTold);
    EXPECT_FALSE(socket.IsConnected());

    Forget(Note(socket.ConnectAsync(road.store.Load(), {}), &end));
    // Closed before any welcome, so it is the connect that fails. Code 4401 is kept apart from a
    // lost line: the player has to sign in again, and trying once more with the same session would
    // not help.
    Line().line->Closed(4401, "sign in first");
    road.frames.Advance(0.1);
    EXPECT_EQ(end, "UNAUTHENTICATED common.unauthenticated");
    EXPECT_EQ(EndOf(socket.ConnectAsync(nullptr, {})), network);
    // Counts the refused sign-in and the missing session. The first connect succeeded, and
    // operations that failed on an open line are not logged under this text.
    EXPECT_EQ(road.logger.Count("GameServer socket connect failed"), 2);
}

TEST_F(SocketTest, OnlyOneLineIsOpenAndLeavingItIsQuiet)
{
    // Subscribed before the first connect, so the flag covers all that follows: a line replaced by
    // a newer one, a disconnect on request and a disconnect with nothing open. None of them may
    // look like a lost connection to a listener.
    bool wasTold = false;
    const Subscription told = socket.OnDisconnected.Subscribe([&](bool) { wasTold = true; });
    Connect();
    Connect();
    ASSERT_EQ(lines.size(), 2u);
    // The second connect must close the first line itself; otherwise the server would go on seeing
    // two connections of one player.
    EXPECT_TRUE(lines[0]->isClosed);
    EXPECT_FALSE(lines[1]->isClosed);
    EXPECT_EQ(EndOf(socket.DisconnectAsync({})), "done");
    EXPECT_TRUE(lines[1]->isClosed);
    EXPECT_FALSE(socket.IsConnected());
    EXPECT_EQ(EndOf(socket.DisconnectAsync({})), "done");
    EXPECT_FALSE(wasTold);
}

TEST_F(SocketTest, WhoGivesUpHasAskedAllTheSame)
{
    Connect();
    CancellationSource gaveUp;
    // Cancelled before the call is even made, and yet one message goes out. Cancelling ends the
    // waiting, not the request, so the server may still carry it out.
    gaveUp.Cancel();
    EXPECT_EQ(EndOf(socket.CreateMatchAsync(gaveUp.Token())), "cancelled");
    EXPECT_EQ(Line().sent.size(), 1);
    // The reply finds nobody waiting for id 1. It is dropped without a log line, because a late
    // answer after a cancellation is nothing unusual.
    Say(R"({"id":1,"status":500,"body":{"message":"too late"}})");
    EXPECT_EQ(road.logger.Count("GameServer socket"), 0);
}

TEST_F(SocketTest, WhatTheServerSaysUnaskedBecomesAnEvent)
{
    Connect();
    QStringList heard;
    Subscriptions all;
    // The state arrives already decoded: "aGk=" in the message is "hi" here.
    all += socket.OnMatchState.Subscribe([&](const Realtime::MatchState& state) {
        heard << state.MatchId + ' ' + state.State + ' ' + state.UserPresence->Username;
    });
    // A message without a stream has a null subject, which is told apart from an empty one. With a
    // stream, the message's "descriptor" is what fills Subcontext, hence "ab" below.
    all += socket.OnStreamPresence.Subscribe([&](const Realtime::StreamPresenceEvent& event) {
        heard << (event.Subject.isNull() ? "no stream" : event.Subject + event.Subcontext) + ' ' +
                     QString::number(event.Joins.size());
    });
    // Throws after it has noted the subject. The exception must stay inside the event's delivery,
    // or one bad listener would stop the messages that follow.
    all += socket.OnNotification.Subscribe([&](const GameServerNotification& notification) {
        heard << notification.Subject;
        throw std::runtime_error("a listener that fails");
    });
    Say(R"({"name":"match_state","body":{"matchId":"m","opCode":1,"state":"aGk=","presence":{"username":"sara"}}})");
    Say(R"({"name":"stream_presence","body":{"joins":[{},{}],"leaves":[]}})");
    Say(R"({"name":"stream_presence","body":{"stream":{"subject":"a","descriptor":"b"},"joins":[],"leaves":[]}})");
    Say(R"({"name":"notification","body":{"subject":"news"}})");
    // Neither an unreadable text nor an unknown name may close the line or raise an event, so a
    // newer server can add messages without breaking this client.
    Say("no JSON");
    Say(R"({"name":"of a later version","body":{}})");
    EXPECT_EQ(heard, QStringList({"m hi sara", "no stream 2", "ab 0", "news"}));
    EXPECT_TRUE(socket.IsConnected());
}

TEST_F(SocketTest, RecordsKeepWhatIsAbsentAbsent)
{
    // The first user has an empty map of string properties and no numeric ones at all. The mapper
    // must keep these apart: an empty map is present, a missing one is not. Likewise a missing
    // match id becomes a null string and a missing self no presence.
    const auto matched = MatchMapper::ToMatchmakerMatched(ParseJson(QByteArray(
        R"({"ticket":"t","users":[{"presence":{"userId":"u"},"stringProperties":{}},{"numericProperties":{"a":0.5}}]})")));
    EXPECT_TRUE(matched.MatchId.isNull());
    EXPECT_FALSE(matched.Self);
    ASSERT_EQ(matched.Users.size(), 2u);
    EXPECT_TRUE(matched.Users[0].StringProperties->empty());
    EXPECT_FALSE(matched.Users[0].NumericProperties);
    EXPECT_EQ(matched.Users[1].NumericProperties->at("a"), 0.5);

    const auto state = StreamMapper::ToStreamState({{"state", "s"}});
    EXPECT_FALSE(state.Sender);
    EXPECT_TRUE(state.Label.isNull());
    EXPECT_EQ(state.State, "s");

    // Filled in every field, with persistence on and a status, so that a field forgotten in either
    // direction of the mapping shows up as a difference.
    const Realtime::UserPresence sara{"u-2", "s-2", "sara", true, "here"};
    const auto back = MatchMapper::ToPresence(MatchMapper::ToSdkPresence(sara));
    EXPECT_EQ(std::tie(back.UserId, back.SessionId, back.Username, back.Persistence, back.Status),
              std::tie(sara.UserId, sara.SessionId, sara.Username, sara.Persistence, sara.Status));
    // An event that names only its match is refused with an exception; read as an event with no
    // joins and no leaves it would hide a damaged message.
    EXPECT_THROW(MatchMapper::ToMatchPresenceEvent({{"matchId", "m"}}), std::exception);
}
