/*
 * Tests the way from a tapped or paid pack to its reveal page. PrepareAsync ends in a data model
 * or in nothing, while OpenAsync goes on to show the page. The tests script what the server draws
 * or refuses and how often a card fails to load, let time pass for the repeated attempts, and then
 * compare the calls, the toasts and the log. Calls and log lines add up within a test, so the
 * later counts include the earlier openings.
 */
#include "tests/ui/packs/PackStage.h"
#include "ui/packs/reveal/PackOpeningPage.h"

namespace {
struct PackOpeningLauncherTest : testing::Test, PackStage
{
    /// What opening one pack prepares, within a few frames.
    std::shared_ptr<PackRevealDataModel> Prepares(PackOpeningLauncher& with, double seconds = 0.3)
    {
        // The time given has to be enough for the preparation to end, because its result is
        // written into a local variable below.
        const Task<DataModelPointer> preparing = with.PrepareAsync("PKG", nullptr, {});
        Pass(seconds);
        std::shared_ptr<PackRevealDataModel> model;
        // The lambda is a coroutine and captures nothing: parameters are copied into its frame,
        // while captures would be gone with the temporary lambda at the end of the statement.
        Forget([](Task<DataModelPointer> task, std::shared_ptr<PackRevealDataModel>* model) -> Task<> {
            *model = std::dynamic_pointer_cast<PackRevealDataModel>(co_await task);
        }(preparing, &model));
        // Null if nothing could be prepared, and also if the model is of another kind.
        return model;
    }
    std::shared_ptr<PackRevealDataModel> Prepares() { return Prepares(launcher); }
    int Opened() const { return int(server.calls.count("open")); }
};
}

TEST_F(PackOpeningLauncherTest, TheFirstCardIsReadyWithItsPictures)
{
    // A second card in the draw. The page is still expected to show card 2, the first.
    server.drawn.Items.push_back({.PlayerCardId = 9});
    const auto classic = Prepares();
    ASSERT_TRUE(std::dynamic_pointer_cast<PackOpeningPageDataModel>(classic));
    EXPECT_EQ(classic->Card->Id, 2);
    EXPECT_EQ(classic->BannerAssetId, 1);
    EXPECT_FALSE(classic->Product);
    EXPECT_EQ(world.logger.Count("[AssetWarmup] 0/5 warmed"), 1);
    EXPECT_EQ(packs.GetCachedInventory().front().Quantity, 2) << "the list has come anew";

    const PackOpeningSettings settings(PackOpeningStyle::Walkout);
    // A launcher of its own with the walkout style, sharing packs, facts and warmup with the
    // classic one. Its model is of another type and has six pictures to warm instead of five.
    PackOpeningLauncher walkout(
        {world.With(witness, loading), packs, fresh.paid, fresh.facts, playerCards, warmup, capPrompt, settings});
    const auto model = std::dynamic_pointer_cast<PackWalkoutPageDataModel>(Prepares(walkout));
    ASSERT_TRUE(model);
    EXPECT_EQ(model->PackImageUrl, ":/prizes/pack.svg") << "known before the pack has left the list";
    EXPECT_EQ(world.logger.Count("[AssetWarmup] 0/6 warmed"), 1);
}

TEST_F(PackOpeningLauncherTest, WithoutACardItIsADuplicateWhateverTheServerCallsIt)
{
    // The missing card id decides, not the flag. The first case has no flag and is a duplicate;
    // the last has the flag but also card 2, so it is an ordinary card with an amount of 0.
    // "stamina" has to come out as Token.
    struct
    {
        DrawnCardModel item;
        std::optional<CurrencyKey> currency;
        int amount;
    } const cases[] = {
        {{.DupCurrency = "money", .DupAmount = 500}, CurrencyKey::Money, 500},
        {{.IsDuplicate = true, .DupCurrency = "stamina", .DupAmount = 3}, CurrencyKey::Token, 3},
        {{.IsDuplicate = true, .DupCurrency = "energy", .DupAmount = 1}, CurrencyKey::Energy, 1},
        {{.PlayerCardId = 2, .IsDuplicate = true}, {}, 0},
    };
    for (const auto& [item, currency, amount] : cases)
    {
        server.drawn.Items = {item};
        const auto model = Prepares();
        ASSERT_TRUE(model);
        EXPECT_EQ(model->IsDuplicate, currency.has_value());
        EXPECT_EQ(model->DupAmount, amount);
        if (currency)
            EXPECT_EQ(model->DupCurrencyKey, *currency);
    }
    // Four openings, one such line: it belongs to the last case, the one with a card.
    EXPECT_EQ(world.logger.Count("[AssetWarmup] 0/5 warmed"), 1) << "a classic duplicate waits for no picture";
}

TEST_F(PackOpeningLauncherTest, WhatCannotBeShownIsSaidOnce)
{
    const QString unexpected = ErrorCatalog::ToMessage(GameServerError::Client("client.unexpected_response"));
    const GameServerError refused("packs.none_owned", "NOT_FOUND");
    const GameServerError silent("common.network", GameServerError::CODE_NETWORK);
    // An empty draw and a duplicate without an amount are answers that can't be used, so both give
    // the general message. A refusal is told in its own words. A network error gives no toast
    // here, just a line in the log.
    struct
    {
        std::vector<DrawnCardModel> items;
        std::optional<GameServerError> refusal;
        QStringList toasts;
        const char* line;
    } const cases[] = {
        {{}, {}, {unexpected}, "packs_open returned no items (code=PKG)"},
        {{{.DupCurrency = "money"}}, {}, {unexpected}, "packs_open returned a duplicate item with no dup"},
        {{{.PlayerCardId = 2}}, refused, {ErrorCatalog::ToMessage(refused)}, "failed (code=PKG, key=packs.none_owned)"},
        {{{.PlayerCardId = 2}}, silent, {}, "packs_open failed (code=PKG, key=common.network)"},
    };
    for (const auto& [items, refusal, toasts, line] : cases)
    {
        server.drawn.Items = items;
        server.refusal = refusal;
        EXPECT_FALSE(Prepares(launcher, 2.3));
        // Takes the toasts out of the witness, so that each case sees its own and one said twice
        // would show.
        EXPECT_EQ(std::exchange(witness.toasts, {}), toasts) << line;
        EXPECT_GT(world.logger.Count(line), 0) << line;
    }
}

TEST_F(PackOpeningLauncherTest, AnOpeningWithoutAnAnswerIsAskedForAgain)
{
    server.refusal = GameServerError("common.network", GameServerError::CODE_NETWORK);
    Forget(launcher.OpenAsync(QStringLiteral("PKG"), {}));
    // Half a second is time for the first attempt but not for the second, which then finds the
    // refusal gone. Hence exactly two calls.
    Pass(0.5);
    server.refusal.reset();
    Pass(1);
    EXPECT_EQ(Opened(), 2);
    EXPECT_TRUE(Find<PackOpeningPageView>());
}

TEST_F(PackOpeningLauncherTest, WhoeverPaidForAPackHearsWhatBecameOfIt)
{
    const auto product = std::make_shared<ShopProduct>();
    product->Code = "PKG";
    const QString joined = PackOpeningLauncher::CARD_JOINED.arg(SomeCard(2)->DisplayName);
    // The pack's quantity, 2 at first, tells what happened. If 2 are left, the pack is still
    // waiting; if 1 is left, the server did open it and the card has joined the club.
    for (const auto& [left, told] : {std::pair(2, PackOpeningLauncher::PACK_WAITS), std::pair(1, joined)})
    {
        server.refusal = GameServerError("common.network", GameServerError::CODE_NETWORK);
        // The calls of the first round are still in the list, so each round counts from here.
        const int before = Opened();
        Forget(launcher.OpenAsync(product, {}));
        Pass(2.3);
        EXPECT_EQ(Opened() - before, PackOpeningLauncher::OPENING_ATTEMPTS);
        EXPECT_TRUE(witness.toasts.isEmpty()) << "nobody knows yet";
        server.refusal.reset();
        server.ownedPacks.front().Quantity = left;
        // The fresh list of packs settles the question; until it comes, the launcher keeps silent.
        Forget(fresh.facts.RefreshAsync({Fact::Packs}));
        Pass(1.2);
        EXPECT_EQ(std::exchange(witness.toasts, {}), QStringList(told));
        EXPECT_FALSE(Find<PackOpeningPageView>());
    }
}

TEST_F(PackOpeningLauncherTest, AnOpeningThatAloneHasNoAnswerIsAskedForLessAndLess)
{
    // Answers every refresh at once with success, so that the opening is the one thing without an
    // answer.
    struct
    {
        Task<bool> RefreshAsync(CancellationToken) { return Done(true); }
    } others;
    for (const Fact fact : {Fact::Wallet, Fact::Shop, Fact::Packs})
        fresh.facts.Keep(fact, others, &decltype(others)::RefreshAsync);
    server.ownedPacks.clear();
    Forget(packs.RefreshInventoryAsync({}));
    const auto product = std::make_shared<ShopProduct>();
    product->Code = "PKG";
    server.refusal = GameServerError("client.unexpected_response", GameServerError::CODE_CLIENT);
    Forget(launcher.OpenAsync(product, {}));
    Pass(60);
    // Both bounds are exclusive: after the first attempts, four to nine more calls in a minute.
    // Asking every second would make far more, giving up would make none.
    EXPECT_GT(Opened(), PackOpeningLauncher::OPENING_ATTEMPTS + 3);
    EXPECT_LT(Opened(), PackOpeningLauncher::OPENING_ATTEMPTS + 10);
}

TEST_F(PackOpeningLauncherTest, AFullClubSellsAndThenTheWholeOpeningRunsAgain)
{
    server.refusal = GameServerError("owned_cards.cap_reached", "CONFLICT");
    Forget(launcher.OpenAsync(QStringLiteral("PKG"), {}));
    Pass(0.7);
    EXPECT_EQ(capPrompt.shown, 1);
    EXPECT_FALSE(capPrompt.isCovered);
    EXPECT_EQ(Opened(), 1) << "he kept his players";

    // Called while the prompt is up. Returning true means that there is room now, and the opening
    // is asked for again.
    capPrompt.answer = [this] {
        server.refusal.reset();
        EXPECT_TRUE(fresh.paid.TryBegin({})) << "he has to be able to sell meanwhile";
        return true;
    };
    Forget(launcher.OpenAsync(QStringLiteral("PKG"), {}));
    Pass(1.1);
    // One from the player who kept his men, one refused before the sale and one after it.
    EXPECT_EQ(Opened(), 3);
    EXPECT_TRUE(Find<PackOpeningPageView>());
    EXPECT_TRUE(witness.toasts.isEmpty());
}

TEST_F(PackOpeningLauncherTest, WhoeverLeavesMeanwhileSeesNothingAndHasThePackOpened)
{
    // Keeps the opening unanswered until the page has been cancelled.
    server.busy.emplace();
    CancellationSource page;
    Forget(launcher.OpenAsync(QStringLiteral("PKG"), page.Token()));
    Forget(launcher.OpenAsync(QStringLiteral("PKG"), {})); // Two taps are one.
    Pass(0.1);
    page.Cancel();
    // Emptied before it is completed, so that the calls that follow the answer aren't held up too.
    std::exchange(server.busy, {})->TryComplete();
    Pass(0.3);
    // Cancelling doesn't take the opening back: it is sent once, and packs and wallet are still
    // fetched anew. Just the toast and the page are left out.
    EXPECT_EQ(Opened(), 1);
    EXPECT_EQ(server.calls.count("packs"), 1);
    EXPECT_EQ(server.calls.count("wallet"), 1);
    EXPECT_TRUE(witness.toasts.isEmpty());
    EXPECT_FALSE(Find<PackOpeningPageView>());
    EXPECT_FALSE(loading.IsShown());
}

TEST_F(PackOpeningLauncherTest, ACardThatWasDrawnIsAskedForAgain)
{
    // Two failures and a success make three requests, without a word to the player.
    cards.failures = 2;
    EXPECT_TRUE(Prepares(launcher, 2.3));
    EXPECT_EQ(cards.asked, 3);
    server.drawn.Items = {{.PlayerCardId = 3}};
    cards.failures = 100;
    cards.failure = GameServerError("cards.not_found", "NOT_FOUND");
    EXPECT_FALSE(Prepares(launcher, 3.3));
    // Even "not found" is asked for again until the attempts are used up. The one toast at the end
    // is the only one of the whole test.
    EXPECT_EQ(cards.asked, 3 + PackOpeningLauncher::CARD_ATTEMPTS);
    EXPECT_EQ(witness.toasts, QStringList(ErrorCatalog::ToMessage(cards.failure)));
}
