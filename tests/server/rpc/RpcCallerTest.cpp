/*
 * Checks how a call to the server becomes one value or one error, with HTTP, clock, log and
 * notifier all under the test's control. A rule set on the fake HTTP plays the server and answers
 * or breaks each exchange; the call then refreshes the token, retries or gives up. Request ids,
 * notifications and log lines are read afterwards from the shared road. Tests that loop over cases
 * clear what the earlier round left there, since the counts would otherwise add up. The two long
 * tests feed randomly damaged replies through the same path.
 */
#include "server/errors/GameServerExceptions.h"
#include "tests/support/ServerRoad.h"

#include <gtest/gtest.h>

namespace {
struct Reply
{
    // The default is neither 0 nor the 3 that the replies use, so a field that was missing can be
    // told from one that was read.
    int value = 7;
    static constexpr auto Fields() { return FieldList(Field("value", &Reply::value)); }
};
struct RpcCallerTest : testing::Test
{
    RpcCallerTest() { road.SignIn(); }
    Result<Reply> Call(std::function<void(FakeHttp::Exchange&)> rule, double seconds = 3)
    {
        // The rule must be in place before the call, because the request goes out while CallAsync
        // is still running.
        road.http.rule = std::move(rule);
        return road.Get(road.caller.CallAsync<Reply>("wallet_get", "{}", "wallet_get"), seconds);
    }
    ServerRoad road;
};
}

TEST_F(RpcCallerTest, ACallCarriesTheTokenTheBuildAndOneIdThroughAllItsTries)
{
    int tries = 0;
    // Tries 1 and 2 break and the third answers, so three exchanges are left behind. They must
    // share one request id, by which the server can see that they are the same call.
    const auto result = Call([&](FakeHttp::Exchange& e) { ++tries < 3 ? e.Break() : e.Answer(R"({"value":3})"); });
    EXPECT_TRUE(result.IsSuccess());
    EXPECT_EQ(result.Value().value, 3);
    ASSERT_EQ(road.http.exchanges.size(), 3u);
    const auto& first = *road.http.exchanges[0];
    EXPECT_EQ(first.request.url, QUrl("https://game.test:443/rpc/wallet_get?v=57"));
    EXPECT_EQ(first.Header("Authorization"), "Bearer " + ServerRoad::Token("u-1", 3600).toUtf8());
    EXPECT_FALSE(first.Header("X-Request-Id").isEmpty());
    EXPECT_EQ(first.Header("X-Request-Id"), road.http.Last().Header("X-Request-Id"));
    // A break that a later try made good is not shown to the player.
    EXPECT_TRUE(road.notifier.told.isEmpty());
}

TEST_F(RpcCallerTest, EveryOutcomeIsOneErrorAndANetworkErrorIsToldOnce)
{
    struct Case
    {
        std::function<void(FakeHttp::Exchange&)> rule;
        const char *key, *code;
        // Zero unless the case says otherwise: only errors of the network are told, and once even
        // though the call was tried several times.
        int told = 0;
        bool hasRoute = true;
    };
    const auto answer = [](const char* body, int status = 200) {
        return [=](FakeHttp::Exchange& e) { e.Answer(body, status); };
    };
    const auto breaks = [](HttpOutcome outcome) { return [=](FakeHttp::Exchange& e) { e.Break(outcome); }; };
    // The first case has the server's own error inside a reply with status 200, and its code and
    // key pass through unchanged. Then come bodies that cannot be read as the record, which are
    // the client's error, and plain HTTP failures, where the status alone picks the key. The last
    // three differ in the route: with one the server is to blame, without one the player's
    // connection.
    for (const Case& c : {
             Case{answer(R"({"__error":{"code":"VALIDATION_ERROR","key":"auth.otp_incorrect"}})"), "auth.otp_incorrect",
                  "VALIDATION_ERROR"},
             Case{answer("null"), "client.unexpected_response", "CLIENT"},
             Case{answer(""), "client.unexpected_response", "CLIENT"},
             Case{answer("{\"value\":\"x\"}"), "client.unexpected_response", "CLIENT"},
             Case{answer("<html>"), "client.unexpected_response", "CLIENT"},
             Case{answer("no", 404), "common.not_found", "NOT_FOUND"},
             Case{answer("no", 500), "common.internal", "INTERNAL"},
             Case{breaks(HttpOutcome::ConnectionError), "client.server_unreachable", "NETWORK", 1},
             Case{breaks(HttpOutcome::TimedOut), "client.server_unreachable", "NETWORK", 1},
             Case{breaks(HttpOutcome::ConnectionError), "client.no_internet", "NETWORK", 1, false},
         })
    {
        road.notifier.told.clear();
        road.http.hasRoute = c.hasRoute;
        const auto result = Call(c.rule);
        EXPECT_FALSE(result.IsSuccess());
        EXPECT_EQ(result.Error().Key, c.key);
        EXPECT_EQ(result.Error().Code, c.code);
        EXPECT_EQ(road.notifier.told.size(), c.told) << c.key;
    }
    EXPECT_EQ(Call(answer("{}")).Value().value, 7) << "an empty record has its defaults";
}

TEST_F(RpcCallerTest, WhatMayNotHappenTwiceKeepsItsIdUntilAnAnswerCouldBeRead)
{
    struct Case
    {
        const char* body;
        int status = 200;
    };
    const auto ask = [&](const Case& c) {
        // Holds the case by reference, which is enough because Get returns before the case goes
        // away.
        road.http.rule = [&](FakeHttp::Exchange& e) { e.Answer(c.body, c.status); };
        return road.Get(road.caller.CallOnceAsync<Reply>("feedback_submit", R"({"a":1})", "-", {}), 3).Error();
    };
    const auto id = [&] { return road.http.Last().Header("X-Request-Id"); };
    // An unreadable answer leaves open whether the server has acted, so this id has to be used
    // again by the asks that follow.
    ask({"<html>"});
    const QByteArray first = id();
    // Bodies that cannot be read and statuses that come without the server's own error text. Even
    // 400 or 404 may come from something in between, so they do not prove that the server has seen
    // the request, and the id stays.
    for (const Case& c :
         {Case{"null"}, Case{R"({"value":)"}, Case{R"({"value":"x"})"}, Case{"no", 502}, Case{"a gateway", 400},
          Case{"a gateway", 403}, Case{"a gateway", 404}, Case{"a gateway", 409}, Case{"a gateway", 429}})
    {
        road.notifier.told.clear();
        EXPECT_EQ(ask(c).Key, "client.server_unreachable") << c.body;
        EXPECT_EQ(road.notifier.told.size(), 1) << c.body;
        EXPECT_EQ(id(), first) << c.body;
    }
    // The server has read it and failed: it would only say so again.
    const Case refused{R"({"__error":{"code":"INTERNAL","key":"common.internal"}})"};
    // This ask still goes out with the old id. Its answer carries a readable error, which settles
    // the matter, so the id is dropped afterwards and the next ask gets a new one.
    EXPECT_EQ(ask(refused).Key, "common.internal");
    EXPECT_EQ(id(), first);
    ask({"{}"});
    EXPECT_NE(id(), first);
}

TEST_F(RpcCallerTest, TheServerDecidesWhichTokenIsGoodWhateverThePhonesClockSays)
{
    struct Case
    {
        const char* name;
        // Both are seconds. The clock's error is measured from the start time, and a negative
        // lifetime means a token that the server already counts as over.
        qint64 clockIsFastBy, firstTokenLasts;
        int refusals;
    };
    const qint64 month = 31 * 86400;
    for (const Case& c : {Case{"fast", 2 * 3600, 3600, 0}, Case{"slow", -2 * 3600, -60, 1},
                          Case{"a month ahead", month, 3600, 0}, Case{"a month behind", -month, -60, 1}})
    {
        // The wall time is in milliseconds, hence the factor.
        road.frames.SetWallTime(ServerRoad::start + c.clockIsFastBy * 1000);
        road.SignIn(c.firstTokenLasts);
        road.http.exchanges.clear();
        int refusals = 0;
        road.http.rule = [&](FakeHttp::Exchange& e) {
            // The new token lasts 3500 s, so its text differs from that of the first token in
            // every case and the rule below can tell them apart.
            if (e.Path() == "/session/refresh")
                return e.Answer(ServerRoad::Tokens("u-1", 3500));
            const bool isOver = e.Header("Authorization") == "Bearer " + ServerRoad::Token("u-1", -60).toUtf8();
            refusals += isOver;
            isOver ? e.Answer("sign in first", 401) : e.Answer("{}");
        };
        for (int call = 0; call < 5; ++call)
            EXPECT_TRUE(road.Get(road.caller.CallAsync<Reply>("wallet_get", CancellationToken())).IsSuccess())
                << c.name;
        // With a clock 2 h fast, a token of 3600 s looks over and is refreshed before it is used,
        // so nothing is refused. With a clock 2 h slow, the token that ended 60 s ago seems to
        // have 7140 s left, so the server refuses it once. Either way one refresh serves all five
        // calls: the new token, too, looks over to the fast clock, but must not be refreshed again
        // and again.
        EXPECT_EQ(road.http.Count("/session/refresh"), 1) << c.name;
        EXPECT_EQ(refusals, c.refusals) << c.name;
        const auto& exchanges = road.http.exchanges;
        // Exchange 0 was refused, 1 is the refresh and 2 repeats the call, still under its first
        // id.
        if (c.refusals)
            EXPECT_EQ(exchanges[0]->Header("X-Request-Id"), exchanges[2]->Header("X-Request-Id"));
    }
}

TEST_F(RpcCallerTest, ACallersOwnCancellationShowsNothing)
{
    CancellationSource source;
    const auto task = road.caller.CallAsync<Reply>("a", "{}", "a", source.Token());
    // The request is under way and unanswered at this point. The caller still gets an error result
    // rather than an exception, but with an empty debug message and no notification, as the player
    // wanted it so.
    source.Cancel();
    const auto result = road.Get(task);
    EXPECT_EQ(result.Error().Key, "client.unexpected_response");
    EXPECT_EQ(result.Error().DebugMessage, "");
    EXPECT_TRUE(road.notifier.told.isEmpty());
}

TEST_F(RpcCallerTest, WithoutASessionNothingIsSentUnlessOneCanBeMade)
{
    road.store.Clear();
    EXPECT_EQ(road.Get(road.caller.CallAsync<Reply>("a", "{}", "a")).Error().Key, "client.no_session");
    EXPECT_TRUE(road.http.exchanges.empty());
    // This caller is given a function that can make a session when none is stored. It signs in and
    // returns an empty optional, which means no error, and the call then goes on.
    GameServerRpcCaller making(road.services, [this](CancellationToken) {
        road.SignIn();
        return Done(std::optional<GameServerError>());
    });
    road.http.rule = [](FakeHttp::Exchange& e) { e.Answer("{}"); };
    EXPECT_TRUE(road.Get(making.CallAsync<Reply>("a", "{}", "a")).IsSuccess());
}

TEST_F(RpcCallerTest, NoSecretReachesTheLog)
{
    Call([](FakeHttp::Exchange& e) {
        // The secrets are written in different ways: with a space before the colon, with an
        // escaped quote inside, and as a phone number. A filter that stopped at the escaped quote
        // would let the rest of the value through. The harmless value must still be logged.
        e.Answer(R"({"token":"secret1","verificationToken" : "secret\"2","phone":"+98912secret","value":1})");
    });
    EXPECT_EQ(road.logger.Count("secret"), 0) << road.logger.lines.join('\n').toStdString();
    EXPECT_EQ(road.logger.Count("\"value\":1"), 1);
    EXPECT_EQ(road.logger.Count(ServerRoad::Token("u-1", 3600)), 0);
}

TEST_F(RpcCallerTest, ACallMayOutliveItsCaller)
{
    auto caller = std::make_unique<GameServerRpcCaller>(road.services);
    const auto task = caller->CallAsync<Reply>("a", "{}", "a");
    // The request is in flight when its caller goes. The answer that comes later must end the task
    // as failed instead of reaching into the destroyed object.
    caller.reset();
    road.http.Last().Answer("{}");
    road.frames.Advance(0.1);
    EXPECT_TRUE(task.HasFailed());
}

TEST_F(RpcCallerTest, AnyHttpAnswerCountsAsReachable)
{
    struct Case
    {
        int status;
        bool reachable;
    };
    for (const Case& c : {Case{200, true}, Case{404, true}, Case{503, true}, Case{0, false}})
    {
        // Status 0 marks the case in which the connection breaks. Any real status proves that the
        // server was reached, even 503.
        road.http.rule = [&](FakeHttp::Exchange& e) { c.status ? e.Answer("", c.status) : e.Break(); };
        EXPECT_EQ(road.Get(road.connectivity.ProbeAsync({})), c.reachable) << c.status;
    }
    EXPECT_EQ(road.http.Last().request.url, QUrl("https://game.test:443/healthcheck"));
    const auto sent = road.http.exchanges.size();
    // Without a route the probe says no by itself and sends nothing, as the unchanged number of
    // exchanges shows.
    road.http.hasRoute = false;
    EXPECT_FALSE(road.Get(road.connectivity.ProbeAsync({})));
    EXPECT_EQ(road.http.exchanges.size(), sent);
}

namespace {
QByteArray Mutated(QByteArray text, IRandom& chance)
{
    // Damages the text several times in a row and stops early once nothing is left, as there would
    // be no position to choose. Because the chances are asked one after another, a step cuts off
    // the end in 20 % of cases, removes a piece in 24 % (0.8 × 0.3), and overwrites a byte or
    // repeats a piece in 28 % each.
    for (int i = chance.Range(1, 6); i > 0 && !text.isEmpty(); --i)
    {
        const int at = chance.Range(0, int(text.size()));
        if (chance.Chance(0.2))
            text.truncate(at);
        else if (chance.Chance(0.3))
            text.remove(at, chance.Range(1, 9));
        else if (chance.Chance(0.5))
            text[at] = char(chance.Range(0, 256));
        else
            text.insert(at, text.mid(chance.Range(0, int(text.size())), 8));
    }
    return text;
}
}

TEST_F(RpcCallerTest, ADamagedReplyEndsInAValueOrAnErrorAndTellsTheLogNoSecret)
{
    const QByteArray seeds[] = {R"({"value":3,"a":[1,2,{"b":null}],"c":"سلام"})",
                                R"({"__error":{"code":"X","key":"k","message":"m","params":{"seconds":42}}})",
                                R"({"phone":"+989121234567","token":")" + ServerRoad::Token("u-1", 60).toUtf8() +
                                    "\"}"};
    // A fixed seed repeats the same damage in every run, so a failing round can be found again.
    SeededRandom chance(5);
    QByteArray reply;
    road.http.rule = [&](FakeHttp::Exchange& e) { e.Answer(reply); };
    // The first 30 characters stand for the whole token, so a log line with a token cut off
    // further on is caught as well.
    const QString usable = ServerRoad::Token("u-1", 60).left(30);
    int values = 0, errors = 0;
    for (int round = 0; round < 100000; ++round)
    {
        reply = Mutated(seeds[round % 3], chance);
        // No time is given, since the rule answers at once.
        const Result<Reply> result = road.Get(road.caller.CallAsync<Reply>("a", "{}", "a"), 0);
        ++(result.IsSuccess() ? values : errors);
        for (const QString& line : road.logger.lines)
            ASSERT_FALSE(line.contains(usable) || line.contains("9121234567")) << line.toStdString();
        // Cleared every round, so that a line is checked once and 100000 rounds do not pile up in
        // memory.
        road.logger.lines.clear();
        road.http.exchanges.clear();
    }
    // Guards the test itself: if the damage were too strong or too weak, one of the two outcomes
    // would hardly occur and the loop would prove little.
    EXPECT_GT(values, 1000);
    EXPECT_GT(errors, 1000);
}

TEST_F(RpcCallerTest, ADamagedTokenIsRefusedOrReadButNeverMore)
{
    const QByteArray replies = ServerRoad::Tokens("u-1");
    SeededRandom chance(6);
    QByteArray reply;
    road.http.rule = [&](FakeHttp::Exchange& e) { e.Answer(reply); };
    const QString usable = ServerRoad::Token("u-1", 3600).left(30);
    int opened = 0, refused = 0;
    for (int round = 0; round < 100000; ++round)
    {
        reply = Mutated(replies, chance);
        // Everything is passed as a parameter because the lambda is gone after this statement. A
        // session must name its user and an exception must carry an error; anything else that is
        // thrown raises neither count.
        Forget([](ServerRoad& road, int& opened, int& refused) -> Task<> {
            try
            {
                const SessionPointer session = co_await road.client.AuthenticateCustomAsync("id", true, {}, {}, {});
                EXPECT_FALSE(session->UserId.isEmpty());
                ++opened;
            }
            catch (const GameServerException& e)
            {
                EXPECT_TRUE(e.Error);
                ++refused;
            }
        }(road, opened, refused));
        for (const QString& line : road.logger.lines)
            ASSERT_FALSE(line.contains(usable)) << line.toStdString();
        road.logger.lines.clear();
        road.http.exchanges.clear();
    }
    // The sum shows that every round ended one way or the other: no task was left hanging and no
    // other kind of exception came out.
    EXPECT_EQ(opened + refused, 100000);
    EXPECT_GT(opened, 1000);
}
