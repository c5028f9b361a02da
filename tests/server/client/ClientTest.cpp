/*
 * Pins down what the game server client puts on the wire, how it reads answers, and which errors
 * its callers see. The fixture signs in, keeps that session and answers each request with the
 * current reply, so a test sets reply, makes a call and compares the result or Sent(). The last
 * test swaps the rule to bring about refusals, broken connections and a cancellation. Requests are
 * compared as exact bytes, so the order of fields and the choice between null and an empty string
 * are part of what is tested.
 */
#include "server/client/ClientMappers.h"
#include "server/errors/GameServerExceptions.h"
#include "tests/support/ServerRoad.h"

#include <gtest/gtest.h>

namespace {
struct ClientTest : testing::Test
{
    ClientTest()
    {
        road.SignIn();
        session = road.store.Load();
        // reply is read when a request comes in, so setting it before a call is enough.
        road.http.rule = [this](FakeHttp::Exchange& e) { e.Answer(reply); };
    }
    /// What the last call sent, as "operation {json}".
    QByteArray Sent()
    {
        const auto& last = road.http.Last();
        return last.Path().section('/', -1).toUtf8() + ' ' + last.request.body;
    }
    ServerRoad road;
    SessionPointer session;
    QByteArray reply = "{}";
};
}

TEST_F(ClientTest, EachOperationTellsTheServerExactlyWhatItNeeds)
{
    GameServerClientImpl& client = road.client;
    // The owner u-2 is left out when an object is deleted and sent along when one is read, as the
    // next test shows.
    const StorageObjectId id{"saves", "slot", "u-2"};
    // Account fields that aren't given go out as null, but a group's description as an empty
    // string. A storage object without further settings gets a null version and 1 for both
    // permissions. The subscore 1LL << 40 is 1099511627776: it doesn't fit 32 bits and must be
    // written out in full, without an exponent.
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[&] { Forget(client.LinkDeviceAsync(session, "d", {})); }, R"(link_device {"id":"d"})"},
        {[&] { Forget(client.UnlinkDeviceAsync(session, "d", {})); }, R"(unlink_device {"id":"d"})"},
        {[&] { Forget(client.LinkCustomAsync(session, "c", {})); }, R"(link_custom {"id":"c"})"},
        {[&] { Forget(client.UnlinkCustomAsync(session, "c", {})); }, R"(unlink_custom {"id":"c"})"},
        {[&] { Forget(client.UpdateAccountAsync(session, {.DisplayName = "آرش"}, {})); },
         R"(update_account {"username":null,"displayName":"آرش","avatarUrl":null,"langTag":null,"location":null,"timezone":null})"},
        {[&] {
             Forget(client.WriteStorageObjectsAsync(session, {{"saves", "slot", "{}"}}, {}));
         },
         R"(write_storage {"objects":[{"collection":"saves","key":"slot","value":"{}","version":null,"permissionRead":1,"permissionWrite":1}]})"},
        {[&] { Forget(client.DeleteStorageObjectsAsync(session, {id}, {})); },
         R"(delete_storage {"ids":[{"collection":"saves","key":"slot"}]})"},
        {[&] { Forget(client.AddFriendsAsync(session, {"u-2"}, {}, {})); },
         R"(add_friends {"ids":["u-2"],"usernames":[]})"},
        {[&] { Forget(client.DeleteFriendsAsync(session, {}, {"sara"}, {})); },
         R"(delete_friends {"ids":[],"usernames":["sara"]})"},
        {[&] { Forget(client.BlockFriendsAsync(session, {"u-2"}, {}, {})); },
         R"(block_friends {"ids":["u-2"],"usernames":[]})"},
        {[&] { Forget(client.DeleteNotificationsAsync(session, {"n"}, {})); }, R"(delete_notifications {"ids":["n"]})"},
        {[&] { Forget(client.JoinGroupAsync(session, "g", {})); }, R"(join_group {"groupId":"g"})"},
        {[&] { Forget(client.LeaveGroupAsync(session, "g", {})); }, R"(leave_group {"groupId":"g"})"},
        {[&] { Forget(client.CreateGroupAsync(session, "تیم", {}, 100, true, {})); },
         R"(create_group {"name":"تیم","description":"","open":true,"maxCount":100})"},
        {[&] { Forget(client.WriteLeaderboardRecordAsync(session, "b", -5, 1LL << 40, {})); },
         R"(write_leaderboard {"leaderboardId":"b","score":-5,"subscore":1099511627776})"},
    };
    for (const auto& [call, expected] : cases)
    {
        // Nobody waits for the answer, so the request has to be out by the time the call returns.
        call();
        EXPECT_EQ(Sent(), expected);
        EXPECT_EQ(road.http.Last().Header("Authorization"), "Bearer " + session->AuthToken.toUtf8());
    }
    // Signing in needs tokens in the answer; "{}" wouldn't open a session.
    reply = ServerRoad::Tokens("u-9");
    const SessionPointer opened = road.Get(client.AuthenticateEmailAsync("a@b.c", "pw", false, {}));
    EXPECT_EQ(opened->UserId, "u-9");
    EXPECT_EQ(Sent(), R"(email {"email":"a@b.c","password":"pw","username":null,"create":false})");
    Forget(client.AuthenticateAppleAsync("t", true, {}));
    EXPECT_EQ(Sent(), R"(apple {"token":"t","username":null,"create":true})");
    Forget(client.AuthenticateGoogleAsync("t", true, {}));
    EXPECT_EQ(Sent(), R"(google {"token":"t","username":null,"create":true})");
}

TEST_F(ClientTest, AnswersBecomeTheGamesOwnRecords)
{
    GameServerClientImpl& client = road.client;
    reply = R"({"email":"a@b.c","user":{"id":"u-1","username":"sara","timezone":"Asia/Tehran"}})";
    EXPECT_EQ(road.Get(client.GetAccountAsync(session, {})).Timezone, "Asia/Tehran");
    // An account without a user is still a result, with a null id.
    reply = R"({"email":"a@b.c"})";
    const AccountData nobody = road.Get(client.GetAccountAsync(session, {}));
    EXPECT_TRUE(nobody.UserId.isNull() && nobody.Email == "a@b.c");
    reply = R"({"users":[{"id":"1"},{"id":"2","username":"sara"}]})";
    EXPECT_EQ(road.Get(client.GetUsersAsync(session, {"1", "2"}, {}, {})).at(1).Username, "sara");

    reply = R"({"objects":[{"collection":"saves","value":"{}","permissionRead":2}],"cursor":"next"})";
    EXPECT_EQ(road.Get(client.ReadStorageObjectsAsync(session, {{"saves", "slot", "u-2"}}, {})).at(0).PermissionRead,
              2);
    EXPECT_EQ(Sent(), R"(read_storage {"ids":[{"collection":"saves","key":"slot","userId":"u-2"}]})");
    EXPECT_EQ(road.Get(client.ListStorageObjectsAsync(session, "saves", 5, {}, {})).Cursor, "next");
    EXPECT_EQ(Sent(), R"(list_storage {"collection":"saves","limit":5,"cursor":null})");

    // Large numbers come as text. Spaces around -42 are ignored, and "many" or null gives 0. The
    // rank is the largest qint64, 9223372036854775807; a double on the way would round it.
    reply =
        R"({"records":[{"score":" -42 ","subscore":"many","rank":"9223372036854775807","numScore":3},{"score":null}],
                "ownerRecords":[],"nextCursor":"n","prevCursor":null})";
    const LeaderboardRecordList board = road.Get(client.ListLeaderboardRecordsAsync(session, "b", 10, "c", {}));
    EXPECT_EQ(board.Records.at(0).Score, -42);
    EXPECT_EQ(board.Records.at(0).Subscore, 0);
    EXPECT_EQ(board.Records.at(0).Rank, std::numeric_limits<qint64>::max());
    EXPECT_EQ(board.Records.at(1).Score, 0);
    EXPECT_TRUE(board.NextCursor == "n" && board.PrevCursor.isNull());

    // The second friend has no state and is still accepted; one without a user isn't, as the test
    // of failures shows.
    reply = R"({"friends":[{"user":{"id":"1"},"state":2},{"user":{"id":"2"}}],"cursor":"f"})";
    // The limit comes before the state here, but after it in the request.
    const FriendList friends = road.Get(client.ListFriendsAsync(session, 5, 2, {}, {}));
    EXPECT_TRUE(friends.Friends.at(0).State == 2 && friends.Friends.at(1).User.Id == "2" && friends.Cursor == "f");
    EXPECT_EQ(Sent(), R"(list_friends {"state":2,"limit":5,"cursor":null})");
    // Of the two cursors, cacheableCursor is the one that is kept, and it goes back to the server
    // under the same name.
    reply = R"({"notifications":[{"id":"n","code":7,"persistent":true}],"cacheableCursor":"c","cursor":"other"})";
    const NotificationList notifications = road.Get(client.ListNotificationsAsync(session, 5, "b", {}));
    EXPECT_TRUE(notifications.Notifications.at(0).Code == 7 && notifications.Cursor == "c");
    EXPECT_EQ(Sent(), R"(list_notifications {"limit":5,"cacheableCursor":"b"})");

    reply = R"({"groups":[{"id":"g","maxCount":9}],"userGroups":[{"group":{"id":"g","open":true},"state":1}]})";
    EXPECT_EQ(road.Get(client.ListGroupsAsync(session, {}, 20, {}, {})).Groups.at(0).MaxCount, 9);
    EXPECT_EQ(Sent(), R"(list_groups {"name":"","limit":20,"cursor":null})");
    EXPECT_TRUE(road.Get(client.ListUserGroupsAsync(session, {}, 20, {})).UserGroups.at(0).Group.Open);

    reply = R"({"validatedPurchases":[{"productId":"p","transactionId":"t","seenBefore":true}]})";
    EXPECT_TRUE(road.Get(client.ValidatePurchaseGoogleAsync(session, "x", {})).ValidatedPurchases.at(0).SeenBefore);
    // The client adds persist by itself.
    EXPECT_EQ(Sent(), R"(validate_google {"receipt":"x","persist":true})");
    EXPECT_EQ(road.Get(client.ValidatePurchaseAppleAsync(session, "x", {})).ValidatedPurchases.size(), 1U);

    // The presences in this answer are not taken over: a listed match has its size, but neither
    // presences nor a token.
    reply = R"({"matches":[{"matchId":"m","label":"final","size":2,"presences":[{"userId":"u"}]}]})";
    const Realtime::Match match = road.Get(client.ListMatchesAsync(session, 3, {}, {}, {})).Matches.at(0);
    EXPECT_TRUE(match.Size == 2 && match.Label == "final" && match.Presences.empty() && match.Token.isNull());
    // Filters that aren't given go out as 0, false or an empty string, not as null.
    EXPECT_EQ(Sent(), "list_matches "
                      R"({"minSize":0,"maxSize":0,"limit":3,"authoritative":false,"label":"","query":""})");
}

TEST_F(ClientTest, EveryFailureIsARefusalANetworkErrorOrACancellation)
{
    // Makes one call under the given rule and puts its end into words, such as "NOT_FOUND 404". An
    // empty string would mean that the call hasn't ended.
    const auto outcome = [this](std::function<void(FakeHttp::Exchange&)> rule, CancellationToken token = {}) {
        road.http.rule = std::move(rule);
        std::string seen;
        // The coroutine gets what it needs as parameters because its frame keeps those; captures
        // would die with the lambda at the end of this statement. It writes to seen by reference,
        // so it has to end before outcome returns.
        Forget([](ServerRoad& road, SessionPointer session, CancellationToken token, std::string& seen) -> Task<> {
            try
            {
                co_await road.client.ListFriendsAsync(session, 1, {}, {}, token);
                seen = "friends";
            }
            catch (const Cancelled&)
            {
                seen = "cancelled";
            }
            catch (const GameServerException& e)
            {
                seen = e.Error->Code.toStdString() + " " + std::to_string(e.StatusCode);
            }
        }(road, session, std::move(token), seen));
        road.frames.Advance(3);
        return seen;
    };
    const auto answer = [](const QByteArray& body, int status = 200) {
        return [=](FakeHttp::Exchange& e) { e.Answer(body, status); };
    };
    EXPECT_EQ(outcome(answer("no", 404)), "NOT_FOUND 404");
    // The code tells a refusal apart, not the number: 403 arrives with status 401, and 500 with 0.
    EXPECT_EQ(outcome(answer("no", 403)), "PERMISSION_DENIED 401");
    EXPECT_EQ(outcome(answer("no", 409)), "CONFLICT 409");
    EXPECT_EQ(outcome(answer("no", 500)), "INTERNAL 0");
    EXPECT_EQ(road.logger.Count("GameServer API error 500"), 1);
    EXPECT_EQ(outcome(answer("{}")), "NETWORK 0") << "a list that is missing is no empty list";
    // An entry without its user spoils the whole list.
    EXPECT_EQ(outcome(answer(R"({"friends":[{"state":1}]})")), "NETWORK 0");
    // Puts arrays inside each other in a field that nobody asked for: a depth of 2 gives "x":[[]].
    // Fifty levels are read and skipped; 100000 must be refused before they use up the stack.
    const auto nested = [&](int depth) {
        const QByteArray reply = R"({"friends":[],"x":)" + QByteArray(depth, '[') + QByteArray(depth, ']') + '}';
        return outcome(answer(reply));
    };
    EXPECT_EQ(nested(50), "friends");
    EXPECT_EQ(nested(100000), "NETWORK 0") << "whoever read it would stand still";
    EXPECT_EQ(outcome([](FakeHttp::Exchange& e) { e.Break(); }), "NETWORK 0");
    // The failures above have left lines in the log; a cancellation must add none.
    road.logger.lines.clear();
    CancellationSource source;
    const CancellationToken token = source.Token();
    // The token fires while the request is on its way and no answer follows, so only the
    // cancellation can end the call.
    EXPECT_EQ(outcome([&source](FakeHttp::Exchange&) { source.Cancel(); }, token), "cancelled");
    EXPECT_TRUE(road.logger.lines.isEmpty());
}
