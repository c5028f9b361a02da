/*
 * Checks that a purchase is not paid twice when its answer goes missing. Buy sends a request and
 * leaves it open; the test then answers it, loses it or brings the line back, and compares the
 * X-Request-Id of the requests: the same id means the same payment, another id a new one. Balances
 * come only when a test completes a question kept by SlowWallet, which shows when a lost payment
 * counts as settled. The helpers act on the latest request, so an id has to be read before
 * anything else is sent.
 */
#include "server/payments/PaidCalls.h"
#include "tests/support/ServerRoad.h"

#include <gtest/gtest.h>

namespace {
struct Receipt
{
    int Left = 0;
    static constexpr auto Fields() { return FieldList(Field("left", &Receipt::Left)); }
};

/// Balances that come when the test says so.
struct SlowWallet
{
    // One entry for each question, in the order of asking; TellBalances picks one by its index.
    std::vector<CompletionSource<bool>> asked;
    Task<bool> RefreshAsync(CancellationToken) { return asked.emplace_back().Task(); }
};

struct PaidCallsTest : testing::Test
{
    PaidCallsTest()
    {
        road.SignIn();
        road.facts.Keep(Fact::Wallet, wallet, &SlowWallet::RefreshAsync);
    }
    /// Asks, and lets the transport give up on a line that breaks at once.
    Task<Result<Receipt>> Buy(const char* what, PaidCalls::Keeps keeps = PaidCalls::Keeps::UntilFactsCome)
    {
        // The turn is over when Buy returns, even if the call is still open, so a test can buy
        // again at once.
        const std::optional<PaymentTurn> turn = road.paid.TryBegin({Fact::Wallet});
        EXPECT_TRUE(turn);
        const Task<Result<Receipt>> call =
            road.paid.AskAsync<Receipt>(road.caller, "shop_buy", {{"code", what}}, {}, keeps);
        road.frames.Advance(0.1);
        return call;
    }
    void LoseAnswer()
    {
        // A time-out leaves open whether the server has carried the payment out, which is what
        // these tests turn on.
        road.http.Last().Break(HttpOutcome::TimedOut);
        road.frames.Advance(0.1);
    }
    void Answer(const char* body)
    {
        road.http.Last().Answer(body);
        road.frames.Advance(0.1);
    }
    void TellBalances(std::size_t question, bool hasCome = true)
    {
        // The index is checked, so answering a question that was never asked fails the test. False
        // means that the question ended without balances.
        wallet.asked.at(question).TryComplete(hasCome);
        road.frames.Advance(0.1);
    }
    QByteArray Id() { return road.http.Last().Header("X-Request-Id"); }
    /// Waits in silence for the line, which is there again.
    void LineComesBack()
    {
        // Use it only after a lost answer: it goes on until the health check is the latest
        // request.
        while (road.http.Last().Path() != "/healthcheck")
            road.frames.Advance(0.1);
        Answer("{}");
    }

    ServerRoad road;
    SlowWallet wallet;
};
}

TEST_F(PaidCallsTest, TwoTapsAreOnePayment)
{
    std::optional<PaymentTurn> turn = road.paid.TryBegin({Fact::Wallet});
    EXPECT_TRUE(turn);
    EXPECT_FALSE(road.paid.TryBegin({}));
    PaymentTurn handedOn = std::move(*turn);
    // The turn has been moved on, so destroying the emptied one must not set the next payment
    // free. Only the end of the last holder does.
    turn.reset();
    EXPECT_FALSE(road.paid.TryBegin({}));
    {
        const PaymentTurn last = std::move(handedOn);
    }
    EXPECT_TRUE(road.paid.TryBegin({}));
}

TEST_F(PaidCallsTest, TheSameWordsAfterALostAnswerAreTheSamePayment)
{
    const auto lost = Buy("gold");
    const QByteArray id = Id();
    LoseAnswer();
    EXPECT_TRUE(road.Get(lost).Error().IsNetwork());
    EXPECT_TRUE(wallet.asked.empty()) << "without a line, questions would only complain";

    // Repeating the same words sends the lost id again, so the second request is no second
    // purchase.
    const auto again = Buy("gold");
    EXPECT_EQ(Id(), id);
    Answer(R"({"left":70})");
    EXPECT_EQ(road.Get(again).Value().Left, 70);
    // Answered: the next wish is a new one.
    Forget(Buy("gold"));
    EXPECT_NE(Id(), id);
}

TEST_F(PaidCallsTest, AGatewaysRefusalSettlesNoPayment)
{
    Forget(Buy("gold"));
    const QByteArray id = Id();
    LoseAnswer();
    // Neither refusal carries an envelope of the game server, so neither counts as an answer. The
    // id survives both and is used once more after the loop.
    for (const int status : {403, 404})
    {
        const auto again = Buy("gold");
        EXPECT_EQ(Id(), id) << status;
        road.http.Last().Answer("a gateway", status);
        road.frames.Advance(0.1);
        EXPECT_EQ(road.Get(again).Error().Key, "client.server_unreachable") << status;
    }
    Forget(Buy("gold"));
    EXPECT_EQ(Id(), id);
}

TEST_F(PaidCallsTest, OnceTheBalancesHaveComeTheSameWordsAreANewWish)
{
    Forget(Buy("gold"));
    const QByteArray id = Id();
    LoseAnswer();
    LineComesBack();
    ASSERT_EQ(wallet.asked.size(), 1u);
    // Fresh balances show the player what became of the lost payment, so wanting gold again is a
    // new purchase.
    TellBalances(0);
    EXPECT_TRUE(road.facts.AreFresh({Fact::Wallet}));
    Forget(Buy("gold"));
    EXPECT_NE(Id(), id);
    EXPECT_EQ(road.notifier.told.size(), 1) << "the player heard once that there was no line";
}

TEST_F(PaidCallsTest, BalancesThatComeWhileThePlayerChoosesMakeNoNewWish)
{
    Forget(Buy("gold"));
    const QByteArray id = Id();
    LoseAnswer();
    {
        // The choice lasts as long as this pointer is held. Balances that come meanwhile do not
        // settle the payment, for the player began choosing before he could see them.
        const std::shared_ptr<const void> choice = road.paid.BeginChoice();
        LineComesBack();
        TellBalances(0);
        const auto again = Buy("gold");
        EXPECT_EQ(Id(), id);
        LoseAnswer();
        LineComesBack();
        // Question 1 belongs to the second loss; question 0 was answered above.
        TellBalances(1);
    }
    const std::shared_ptr<const void> next = road.paid.BeginChoice();
    Forget(Buy("gold"));
    EXPECT_NE(Id(), id) << "he has seen them before he chose";
}

TEST_F(PaidCallsTest, OtherWordsWaitUntilTheLostPaymentIsSettled)
{
    Forget(Buy("gold"));
    LoseAnswer();
    const std::size_t before = road.http.exchanges.size();
    const auto other = Buy("silver");
    // The wallet of this test does not use the HTTP line, so an unchanged count means that silver
    // has not been sent.
    EXPECT_EQ(road.http.exchanges.size(), before);
    ASSERT_EQ(wallet.asked.size(), 1u) << "asked at once, not after a pause";
    TellBalances(0);
    // Once the balances are there, the waiting purchase goes out by itself, without another tap.
    EXPECT_EQ(road.http.Last().request.body, R"({"code":"silver"})");
    Answer("{}");
    EXPECT_TRUE(road.Get(other).IsSuccess());
    // Silver has outdated the wallet again; this answer clears the way for the second half.
    TellBalances(1);

    Forget(Buy("gold"));
    LoseAnswer();
    const auto refused = Buy("silver");
    // The latest question ends without balances, so gold stays unsettled and silver is given up
    // with a network error.
    TellBalances(wallet.asked.size() - 1, false);
    EXPECT_TRUE(road.Get(refused).Error().IsNetwork()) << "nobody pays blindly";
}

TEST_F(PaidCallsTest, ARefusalIsAnAnswerAndOutdatesTheBalances)
{
    const auto refused = Buy("gold");
    const QByteArray id = Id();
    // The reply arrives as a good one with an error inside. That settles the payment, although its
    // code is one of those worth a retry, and the next gold gets a new id.
    Answer(R"({"__error":{"code":"RESOURCE_EXHAUSTED","key":"economy.insufficient_funds"}})");
    EXPECT_EQ(road.Get(refused).Error().Key, "economy.insufficient_funds");
    EXPECT_EQ(wallet.asked.size(), 1u);
    Forget(Buy("gold"));
    EXPECT_NE(Id(), id);
}

TEST_F(PaidCallsTest, WhatAPackHeldIsToldByItsOwnAnswerAlone)
{
    // With UntilAnswered, balances do not settle a payment. Neither does the answer to another
    // pack, which goes out under its own id without waiting: the first pack keeps its id to the
    // end.
    Forget(Buy("pack", PaidCalls::Keeps::UntilAnswered));
    const QByteArray id = Id();
    LoseAnswer();
    LineComesBack();
    TellBalances(0);
    Forget(Buy("other pack", PaidCalls::Keeps::UntilAnswered));
    EXPECT_NE(Id(), id);
    Answer("{}");
    Forget(Buy("pack", PaidCalls::Keeps::UntilAnswered));
    EXPECT_EQ(Id(), id);
}

TEST_F(PaidCallsTest, BalancesThatWereAskedForBeforeAPaymentDoNotCount)
{
    Forget(road.facts.RefreshAsync({Fact::Wallet}));
    road.frames.Advance(0.1);
    ASSERT_EQ(wallet.asked.size(), 1u);
    Forget(Buy("gold"));
    Answer("{}");
    const Task<> fresh = road.facts.RefreshAsync({Fact::Wallet});
    // This question is older than the payment, so its balances may lack the purchase. They are not
    // accepted, a second question follows, and the waiting refresh ends only with that one.
    TellBalances(0);
    EXPECT_FALSE(road.facts.AreFresh({Fact::Wallet}));
    EXPECT_FALSE(fresh.IsDone());
    ASSERT_EQ(wallet.asked.size(), 2u);
    TellBalances(1);
    EXPECT_TRUE(road.facts.AreFresh({Fact::Wallet}));
    EXPECT_TRUE(fresh.IsDone());
}
