/*
 * Checks the wallet's balances, what they allow a player to buy and how coins are converted. The
 * wallet tests run against an interface that leaves each request open until the test completes it
 * by its number, so replies can arrive in another order than the calls. After a reply a frame has
 * to pass before its effect is read. The remaining tests cover quotes, number and countdown texts,
 * and the dummy wallet, which answers by itself.
 */
#include "services/economy/Affordability.h"
#include "services/economy/WalletApiDummy.h"
#include "tests/support/FakeConfig.h"
#include "tests/support/FakeLogger.h"
#include "tests/support/Payments.h"

#include "engine/tasks/CompletionSource.h"

#include <gtest/gtest.h>

namespace {
/// Answers when the test says so.
struct SlowWallet : IWalletApi
{
    using Reply = Result<WalletResponse>;
    // Refreshes and conversions share this list, so an index counts both kinds in the order they
    // were made.
    std::vector<CompletionSource<Reply>> calls;
    std::vector<ConvertRequest> conversions;
    Task<Reply> GetWallet(CancellationToken) override { return calls.emplace_back().Task(); }
    Task<Reply> Convert(ConvertRequest request, CancellationToken) override
    {
        conversions.push_back(std::move(request));
        return calls.emplace_back().Task();
    }
};
WalletResponse Holding(qint64 coins)
{
    WalletResponse reply;
    reply.Coin = coins;
    // The wallet caps tokens at 900, so this leaves room for exactly 50 more.
    reply.Token = 850;
    reply.Energy = EnergyState{5, 6, 1000};
    return reply;
}

struct WalletTest : testing::Test
{
    void Answer(std::size_t call, SlowWallet::Reply reply)
    {
        // The call must have been made already, otherwise at() throws. The frame afterwards lets
        // the code that waits for the reply run on.
        api.calls.at(call).TryComplete(std::move(reply));
        frames.Advance(0.02);
    }
    /// What a refresh answered; nothing while it runs.
    template <class Reply>
    static std::optional<bool> Answer(const Task<Reply>& refresh)
    {
        std::optional<bool> answer;
        // Awaiting a finished task does not suspend, so the coroutine has written the local answer
        // before this function returns. Task and pointer are passed as parameters because captures
        // would live in the temporary lambda and not in the coroutine.
        if (refresh.IsDone())
            Forget([](Task<Reply> refresh, std::optional<bool>* answer) -> Task<> {
                const Reply reply = co_await refresh;
                if constexpr (std::is_same_v<Reply, bool>)
                    *answer = reply;
                else
                    *answer = reply.IsSuccess();
            }(refresh, &answer));
        return answer;
    }
    // Gives -1 while no coin balance is known, which keeps that apart from an empty wallet.
    qint64 Coins() { return wallet.Current()->TryGet("coin") ? wallet.Current()->TryGet("coin")->Value : -1; }
    FrameLoop frames;
    FakeLogger logger;
    SlowWallet api;
    // The members from here on are built from those above them, so their order matters.
    WalletService wallet{api, logger};
    CurrencyCatalog catalog;
    CurrencySpendGuard guard{wallet, catalog};
    PurchaseAffordability affordability{guard, catalog};
};
}

TEST_F(WalletTest, AnOlderReplyNeverReplacesANewerOne)
{
    const Task<bool> older = wallet.RefreshAsync({});
    const Task<Result<>> newer = wallet.ConvertAsync({CurrencyKey::Money, 10, 3, 60, "money"}, {});
    // The conversion was call 1 and is answered first; its reply carries balances too, so it
    // counts as newer than the refresh.
    Answer(1, SlowWallet::Reply::Ok(Holding(97)));
    EXPECT_EQ(Coins(), 97);
    Answer(0, SlowWallet::Reply::Ok(Holding(100)));
    EXPECT_EQ(Coins(), 97);
    // The older refresh reports success although its balances were dropped, because the wallet
    // already holds newer ones.
    EXPECT_EQ(Answer(older), true);
    EXPECT_EQ(logger.Count("WalletService refresh #1 arrived after #2; discarding the older balances."), 1);
    // Only the target and the coin cost of 3 are sent. The grant of 60 in the quote stays with the
    // game, and the source is coin.
    EXPECT_EQ(WriteJson(Json(api.conversions.at(0))), R"({"from":"coin","to":"money","amount":3})");
}

TEST_F(WalletTest, AReplyWithoutEnergyKeepsTheBalances)
{
    Forget(wallet.RefreshAsync({}));
    Answer(0, SlowWallet::Reply::Ok(Holding(5)));
    const Task<bool> refresh = wallet.RefreshAsync({});
    WalletResponse broken = Holding(9);
    // A reply that lacks energy is turned down as a whole, so its 9 coins are not taken over
    // either and the 5 from before stay.
    broken.Energy.reset();
    Answer(1, SlowWallet::Reply::Ok(broken));
    EXPECT_EQ(Answer(refresh), false);
    EXPECT_EQ(Coins(), 5);
    EXPECT_EQ(wallet.Current()->TryGet("token")->Max, 900);
    EXPECT_EQ(*wallet.Current()->TryGet("energy"), (CurrencyAmount{5, 6, 1000}));
}

TEST_F(WalletTest, AnAnswerThatNobodyWaitsForChangesNothing)
{
    CancellationSource screen;
    const Task<bool> refresh = wallet.RefreshAsync(screen.Token());
    // Cancelled before the answer arrives: the refresh ends with false, and no balance is stored
    // even though the reply was good.
    screen.Cancel();
    Answer(0, SlowWallet::Reply::Ok(Holding(9)));
    EXPECT_EQ(Answer(refresh), false);
    EXPECT_EQ(Coins(), -1);
}

TEST_F(WalletTest, ARetryingRefreshCallsThreeTimesWithGrowingPauses)
{
    const Task<Result<>> refresh = wallet.RefreshWithRetryAsync({});
    const auto fail = [&](std::size_t call) {
        Answer(call, SlowWallet::Reply::Fail(GameServerError("x", "INTERNAL")));
    };
    fail(0);
    // Answer has already advanced 0.02 seconds, so the second call is still missing 0.66 seconds
    // after the failure and is there after 0.76.
    frames.Advance(0.64);
    EXPECT_EQ(api.calls.size(), 1u);
    frames.Advance(0.1);
    EXPECT_EQ(api.calls.size(), 2u);
    fail(1);
    // The second pause is about twice the first: nothing yet after 1.36 seconds, but a call by
    // 1.46. Failing call 2 below would throw if it had not been made.
    frames.Advance(1.34);
    EXPECT_EQ(api.calls.size(), 2u);
    frames.Advance(0.1);
    fail(2);
    EXPECT_EQ(Answer(refresh), false);
    // After the third failure the refresh gives up, and no fourth call follows however long the
    // wait.
    frames.Advance(5);
    EXPECT_EQ(api.calls.size(), 3u);
}

TEST_F(WalletTest, BalancesThatDidNotComeAreAskedForUntilTheyDo)
{
    Payments payments;
    WalletService kept{api, logger, &payments.facts};
    // Tells the facts which method brings the wallet when a refresh has failed. Here the next call
    // comes within about 1.1 seconds without the test asking.
    payments.facts.Keep(Fact::Wallet, kept, &WalletService::RefreshWithRetryAsync);
    Forget(kept.RefreshAsync({}));
    Answer(0, SlowWallet::Reply::Fail(GameServerError("x", GameServerError::CODE_NETWORK)));
    frames.Advance(1.1);
    ASSERT_EQ(api.calls.size(), 2u);
    Answer(1, SlowWallet::Reply::Ok(Holding(7)));
    EXPECT_EQ(kept.Current()->TryGet("coin")->Value, 7);
    // A reply that succeeded ends the asking, so the count of calls stays at 2.
    frames.Advance(20);
    EXPECT_EQ(api.calls.size(), 2u);
}

TEST_F(WalletTest, WhatIsNotKnownIsAllowedAndACapMayBeReached)
{
    // No balance has arrived yet, and an unknown one must not block a purchase; the server still
    // has the last word.
    EXPECT_TRUE(affordability.CanAfford(CurrencyKey::Coin, 1'000'000));
    std::vector<bool> told;
    AffordabilityBinder binder(affordability, wallet);
    binder.Bind(CurrencyKey::Coin, 10, [&](bool can) { told.push_back(can); });
    Forget(wallet.RefreshAsync({}));
    Answer(0, SlowWallet::Reply::Ok(Holding(9)));
    // Binding reports true at once because nothing is known; the reply with 9 coins against a
    // price of 10 then turns it to false.
    EXPECT_EQ(told, (std::vector<bool>{true, false}));
    EXPECT_TRUE(affordability.CanAfford(CurrencyKey::Coin, 9));
    // 850 + 50 reaches the cap of 900, which is allowed, and 51 would pass it. Coins have no cap,
    // so the same 51 is fine for them.
    EXPECT_FALSE(affordability.WouldExceedCap(CurrencyKey::Token, 50));
    EXPECT_TRUE(affordability.WouldExceedCap(CurrencyKey::Token, 51));
    EXPECT_FALSE(affordability.WouldExceedCap(CurrencyKey::Coin, 51));
    EXPECT_EQ(affordability.InsufficientError(CurrencyKey::Coin).Params.at("currency"), QStringLiteral("سکه"));
    binder.Dispose();
    Forget(wallet.RefreshAsync({}));
    // With 50 coins the price of 10 is affordable again, so a binder still listening would report
    // a third time.
    Answer(1, SlowWallet::Reply::Ok(Holding(50)));
    EXPECT_EQ(told.size(), 2u);
}

TEST(ConversionQuoteTest, CoinsBuyAtLeastWhatIsMissing)
{
    // One coin gives 1000 money. A rate or kit price of 0 means that there is no offer, which is
    // why tokens and health get no quote below.
    const ConversionQuoteCalculator::Rates rates = EconomyRatesConfig{1000, 0};
    const ConversionQuoteCalculator::Kits kits = KitConversionConfig{KitBundle{50, 2}, KitBundle{0, 7}};
    struct Case
    {
        CurrencyKey key;
        qint64 shortfall;
        std::optional<std::pair<qint64, qint64>> costAndGrant;
    };
    // The cost is rounded up to whole coins or kits: 2500 money needs 3 coins and grants 3000, and
    // 3 stamina needs two kits of 2, so 100 coins for 4. No shortfall means no quote, and neither
    // coins nor energy can be bought with coins.
    for (const Case& c : std::initializer_list<Case>{{CurrencyKey::Money, 2500, {{3, 3000}}},
                                                     {CurrencyKey::Money, 2000, {{2, 2000}}},
                                                     {CurrencyKey::Money, 1, {{1, 1000}}},
                                                     {CurrencyKey::Money, 0, {}},
                                                     {CurrencyKey::Token, 5, {}},
                                                     {CurrencyKey::Stamina, 3, {{100, 4}}},
                                                     {CurrencyKey::Health, 3, {}},
                                                     {CurrencyKey::Coin, 3, {}},
                                                     {CurrencyKey::Energy, 3, {}}})
    {
        const auto quote = ConversionQuoteCalculator().TryQuote(c.key, c.shortfall, rates, kits);
        ASSERT_EQ(quote.has_value(), c.costAndGrant.has_value()) << int(c.key) << " " << c.shortfall;
        if (quote)
            EXPECT_EQ(std::pair(quote->CoinCost, quote->Granted), *c.costAndGrant);
    }
    // Kits are not split: 120 coins is no multiple of 50 and grants nothing, while 100 pays for
    // two kits.
    EXPECT_FALSE(ConversionQuoteCalculator().TryGrantFor("stamina_point", 120, rates, kits));
    EXPECT_EQ(ConversionQuoteCalculator().TryGrantFor("stamina_point", 100, rates, kits), 4);
}

TEST(CurrencyFormatTest, NumbersAndCountdownsAreWrittenInLatinDigits)
{
    EXPECT_EQ(CurrencyFormatter::Format(1234567, CurrencyFormatStyle::Grouped), "1,234,567");
    EXPECT_EQ(CurrencyFormatter::Format(-1500, CurrencyFormatStyle::Grouped), "-1,500");
    EXPECT_EQ(CurrencyFormatter::Format(1234567, CurrencyFormatStyle::Plain), "1234567");
    // Negative times show as zero, and hours appear from 3600 seconds on. They are not turned into
    // days: 90061 is 25 hours, 1 minute and 1 second.
    for (const auto& [seconds, text] : std::initializer_list<std::pair<qint64, const char*>>{{-5, "00:00"},
                                                                                             {75, "01:15"},
                                                                                             {3599, "59:59"},
                                                                                             {3600, "1:00:00"},
                                                                                             {86400, "24:00:00"},
                                                                                             {90061, "25:01:01"}})
        EXPECT_EQ(CountdownFormatter::Format(seconds), text);
    // The times are in milliseconds and the result is in whole seconds, rounded down. A moment
    // already past gives 0, and an unknown one gives no value.
    EXPECT_EQ(RegenClock::SecondsToNext(1999, 0), 1);
    EXPECT_EQ(RegenClock::SecondsToNext(5, 999), 0);
    EXPECT_FALSE(RegenClock::SecondsToNext({}, 0));
}

TEST(WalletApiDummyTest, ConvertsByTheConfiguredRates)
{
    FrameLoop frames;
    FakeConfig config;
    config.Set(R"({"economy":{"rates":{"coin_money":20}}})");
    CurrencyConversionRates rates(config.service, config.logger);
    WalletApiDummy api(rates);
    WalletService wallet(api, config.logger);
    const auto convert = [&](const char* target, qint64 coins) {
        QString error;
        // The dummy answers without needing a frame, so the error is filled in before it is
        // returned. It stays empty when the conversion succeeds.
        Forget([](WalletService& wallet, ConversionQuote quote, QString* error) -> Task<> {
            *error = (co_await wallet.ConvertAsync(quote, {})).Error().Key;
        }(wallet, {CurrencyKey::Money, 0, coins, 0, target}, &error));
        return error;
    };
    EXPECT_EQ(convert("money", 3), "");
    // Three coins at 20 each add 60 money to the 500000 the dummy starts with, and leave 997 of
    // 1000 coins.
    EXPECT_EQ(wallet.Current()->TryGet("money")->Value, 500060);
    EXPECT_EQ(wallet.Current()->TryGet("coin")->Value, 997);
    // One coin more than the 997 left is refused for lack of funds. The token conversion fails
    // differently, because no rate is configured for it.
    EXPECT_EQ(convert("money", 998), "economy.insufficient_funds");
    EXPECT_EQ(convert("token", 1), "economy.invalid_amount");
}
