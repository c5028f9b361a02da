/*
 * Checks how outdated facts are fetched again and when a dead line is worth a notice. Three
 * keepers answer for wallet, shop and quests; their questions go through the caller to the fake
 * HTTP line, whose rule breaks, stalls or answers them. A payment turn waits only for the facts it
 * names, and questions nobody waits for are repeated in silence.
 */
#include "tests/support/ServerRoad.h"

#include <gtest/gtest.h>

namespace {
struct News
{
    static constexpr auto Fields() { return FieldList(); }
};

/// Keeps what one procedure says.
struct Keeper
{
    GameServerRpcCaller& caller;
    QString procedure;
    Task<Result<News>> RefreshAsync(CancellationToken token) { return caller.CallAsync<News>(procedure, token); }
};

struct FreshFactsTest : testing::Test
{
    FreshFactsTest()
    {
        road.SignIn();
        for (Keeper* keeper : {&wallet, &shop, &quests})
            road.facts.Keep(keeper == &wallet ? Fact::Wallet
                            : keeper == &shop ? Fact::Shop
                                              : Fact::Quests,
                            *keeper, &Keeper::RefreshAsync);
        // The rule looks at the fixture's fields at each request, so a test can change them
        // midway. A broken line comes before a hanging path.
        road.http.rule = [this](FakeHttp::Exchange& exchange) {
            if (isLineBroken)
                exchange.Break();
            else if (exchange.Path() == hanging)
                Forget(GiveUpAsync(&road.frames, &exchange));
            else
                exchange.Answer("{}");
        };
    }
    // The coroutine copies both pointers, so it may outlive the call of the rule that started it.
    // The exchange itself has to stay in place for the 16 seconds.
    static Task<> GiveUpAsync(FrameLoop* frames, FakeHttp::Exchange* exchange)
    {
        co_await frames->Delay(16);
        exchange->Break(HttpOutcome::TimedOut);
    }

    // Declared before the keepers, which take its caller when they are built.
    ServerRoad road;
    Keeper wallet{road.caller, "wallet_get"};
    Keeper shop{road.caller, "shop_list"};
    Keeper quests{road.caller, "quests_get_chain"};
    const Facts all{Fact::Wallet, Fact::Shop, Fact::Quests};
    QString hanging;
    bool isLineBroken = false;
};
}

TEST_F(FreshFactsTest, OneQuestionWithoutAnAnswerHoldsUpNoPurchase)
{
    hanging = "/rpc/quests_get_chain";
    road.facts.Outdate(all);
    road.frames.Advance(0.1);
    const std::optional<PaymentTurn> turn = road.paid.TryBegin({Fact::Wallet, Fact::Shop});
    EXPECT_TRUE(road.Get(road.paid.AskAsync<News>(road.caller, "shop_buy", Json::object())).IsSuccess());
    const Task<> refresh = turn->RefreshAsync();
    road.frames.Advance(0.2);
    EXPECT_TRUE(refresh.IsDone());
    EXPECT_TRUE(road.facts.AreFresh({Fact::Wallet, Fact::Shop}));
    // The quests question is still hanging; had the turn waited for all three facts, its refresh
    // would not be done.
    EXPECT_FALSE(road.facts.AreFresh({Fact::Quests}));
}

TEST_F(FreshFactsTest, WhatNobodyWaitsForTellsNobody)
{
    hanging = "/rpc/quests_get_chain";
    road.facts.Outdate(all);
    // At 16 seconds a try, 120 seconds without any pause would hold 8 requests, the last one
    // starting at 112.
    road.frames.Advance(120);
    EXPECT_GT(road.http.Count(hanging), 2);
    EXPECT_LT(road.http.Count(hanging), 8) << "its pauses grow";
    EXPECT_EQ(road.notifier.told, QStringList());
    hanging.clear();
    // A request that already hangs still runs to its time-out, and a pause may follow, so the
    // recovery gets 40 seconds.
    road.frames.Advance(40);
    EXPECT_TRUE(road.facts.AreFresh(all));
}

TEST_F(FreshFactsTest, WhoeverWaitsIsToldOnceThatTheLineIsLost)
{
    isLineBroken = true;
    const Task<> refresh = road.facts.RefreshAsync(all);
    road.frames.Advance(60);
    // Done does not mean fresh: the wait ends although the facts are still missing, and three
    // failed questions make one notice.
    EXPECT_TRUE(refresh.IsDone());
    EXPECT_EQ(road.notifier.told.size(), 1);
    const Task<> tap = road.facts.CatchUpAsync(all);
    road.frames.Advance(60);
    EXPECT_TRUE(tap.IsDone());
    EXPECT_EQ(road.notifier.told.size(), 2) << "he has asked once more";
    isLineBroken = false;
    road.frames.Advance(40);
    EXPECT_TRUE(road.facts.AreFresh(all));
    EXPECT_EQ(road.notifier.told.size(), 2);
}

TEST_F(FreshFactsTest, OneTapIsToldOnceHoweverMuchIsAskedForIt)
{
    // Stands for one tap: a sale and the refresh after it, both of which may fail. The turn ends
    // with the call, so the next tap can begin.
    const auto sell = [this](const char* card) {
        const std::optional<PaymentTurn> turn = road.paid.TryBegin({Fact::Wallet, Fact::Shop});
        const auto sold = road.paid.AskAsync<News>(road.caller, "cards_owned_sell", Json{{"card", card}});
        road.frames.Advance(60);
        EXPECT_TRUE(sold.IsDone());
        const Task<> refresh = turn->RefreshAsync();
        road.frames.Advance(60);
        EXPECT_TRUE(refresh.IsDone());
        // Empties the list while counting, so each tap is charged with its own notices only.
        return std::exchange(road.notifier.told, {}).size();
    };
    isLineBroken = true;
    EXPECT_EQ(sell("a"), 1);
    EXPECT_EQ(sell("b"), 1) << "nobody knows yet what became of the other one";
    isLineBroken = false;
    EXPECT_EQ(sell("b"), 0);
}
