/*
 * Drives the page that sells cards outside the squad, against a fake club held in memory. The
 * fixture binds real services to that club and writes holds, gains and their sources into one
 * list, so that a test can check their order. A test sets the club's numbers or errors, works the
 * page, lets time pass, then compares what the club was asked with what the page shows. The last
 * test reaches the same page by way of the prompt for a full club.
 */
#include "flows/packs/CardCapPrompt.h"
#include "server/errors/ErrorCatalog.h"
#include "services/cards/OwnedCards.h"
#include "services/cards/PlayerCardService.h"
#include "tests/support/FakeClubServer.h"
#include "tests/support/FakeConfig.h"
#include "tests/support/FakePictures.h"
#include "tests/support/Payments.h"
#include "tests/support/ScreenStage.h"
#include "tests/support/SomeCards.h"
#include "ui/ScreensInstaller.h"
#include "ui/cards/sell/SellPlayersPage.h"

namespace {
/// A club with many cards outside its squad. It answers at once, or when the test says so.
struct Club : FakeClubServer, IOutOfSquadApi, IBannerAssetApi, IWalletApi
{
    // One request together with its open answer. The vector holds these by shared pointer, so an
    // Asked stays where it is when the vector grows, and a test can complete an early answer after
    // later requests have come.
    struct Asked
    {
        OutOfSquadFilter filter;
        CompletionSource<Result<PaginatedResult<OutOfSquadCardModel>>> answer;
    };
    int owned = 32;
    int outside = 26;
    bool isSlow = false;
    std::vector<std::shared_ptr<Asked>> asked;
    std::vector<std::vector<int>> sold;
    std::optional<GameServerError> saleError;
    bool isLost = false; // He is sold all the same.

    // Reads `outside` at the moment of the call, so a late answer shows the club as it is then.
    // With 26 outside and 20 a page, page 1 holds cards 0 to 19 and page 2 holds 19 to 25; a page
    // past the end has no items.
    Result<PaginatedResult<OutOfSquadCardModel>> PageOf(const OutOfSquadFilter& filter) const
    {
        PaginatedResult<OutOfSquadCardModel> page{.Total = outside, .Page = filter.Page, .PageSize = filter.PageSize};
        // The second page repeats the last card of the first: one was sold from another phone meanwhile.
        const int first = (filter.Page - 1) * filter.PageSize - (filter.Page > 1);
        for (int i = first; i < std::min(first + filter.PageSize, outside); ++i)
        {
            const PlayerCardPointer card = SomeCard(i + 10 * int(filter.Category));
            OutOfSquadCardModel model;
            // Ids of two categories stay apart as long as `outside` is at most 100. Strikers begin
            // at 300, which is also where ListOwned starts.
            model.InstanceId = 100 * int(filter.Category) + i;
            model.DisplayName = card->DisplayName;
            model.PhotoUrl = card->PhotoUrl;
            model.BaseOverall = card->BaseOverall;
            model.Positions = card->Positions;
            model.BannerAssetId = 1 + int(CardTiers::Of(card->BaseOverall));
            model.IsNew = i % 5 == 1;
            model.AdditionalActiveScore = i % 3;
            if (i % 2)
                model.Progression = CardProgressionSummary{.Rank = 2};
            page.Items.push_back(model);
        }
        return Result<PaginatedResult<OutOfSquadCardModel>>::Ok(page);
    }
    Task<Result<PaginatedResult<OutOfSquadCardModel>>> ListOutOfSquad(OutOfSquadFilter filter,
                                                                      CancellationToken) override
    {
        // The request is noted before it is answered, so `asked` also counts those that still
        // wait. With isSlow the task stays open until the test completes `answer` itself.
        auto& question = asked.emplace_back(std::make_shared<Asked>());
        question->filter = filter;
        if (!isSlow)
            question->answer.TryComplete(PageOf(filter));
        return question->answer.Task();
    }
    Task<Result<UnseenByCategoryResponse>> GetUnseenByCategory(CancellationToken) override
    {
        return Done(Result<UnseenByCategoryResponse>::Ok({}));
    }
    Task<Result<std::vector<OwnedCardModel>>> ListOwned(CancellationToken) override
    {
        std::vector<OwnedCardModel> cards;
        // Counts upward from 300 and steps over sold ids until `owned` cards are found. After the
        // sale of 300 and 301, with 30 left, it gives 302 to 331.
        for (int id = 300; int(cards.size()) < owned; ++id)
            if (std::ranges::none_of(sold, [id](const auto& sale) { return std::ranges::count(sale, id) > 0; }))
                cards.push_back({.Id = id});
        return Done(Result<std::vector<OwnedCardModel>>::Ok(cards));
    }
    Task<Result<>> MarkSeen(std::vector<int>, CancellationToken) override { return Done(Result<>::Ok()); }
    Task<Result<SellCardsResponse>> SellCards(std::vector<int> instanceIds, CancellationToken) override
    {
        // There are three outcomes. An error alone refuses and leaves the club as it was; an error
        // with isLost takes the cards and still reports failure; without an error the answer
        // carries the number sold, a gain of 120 whatever was sold, and the number left.
        if (saleError && !isLost)
            return Done(Result<SellCardsResponse>::Fail(*saleError));
        sold.push_back(instanceIds);
        owned -= int(instanceIds.size());
        outside -= int(instanceIds.size());
        return Done(saleError ? Result<SellCardsResponse>::Fail(*saleError)
                              : Result<SellCardsResponse>::Ok({int(instanceIds.size()), 120, owned}));
    }
    Task<Result<std::vector<BannerAssetModel>>> GetBannerAssets(CancellationToken) override
    {
        std::vector<BannerAssetModel> banners;
        for (const char* tier : {"bronze", "silver", "gold"})
        {
            // The size before the push gives both id and slug: 1 is common-bronze-frame, 2 is
            // common-silver-frame, and 3 is gold-frame without the prefix.
            BannerAssetModel banner{.Id = int(banners.size()) + 1, .Slug = QString(tier) + "-frame"};
            if (banners.size() < 2)
                banner.Slug.prepend("common-");
            banner.SmallBannerUrl = QStringLiteral(":/cards/%1.svg").arg(tier);
            banner.SmallGemOutlineUrl = QStringLiteral(":/cards/%1-outline.svg").arg(tier);
            banner.SmallShadowUrl = ":/cards/shadow.svg";
            banners.push_back(banner);
        }
        return Done(Result<std::vector<BannerAssetModel>>::Ok(banners));
    }
    Task<Result<WalletResponse>> GetWallet(CancellationToken) override
    {
        return Done(Result<WalletResponse>::Ok({.Energy = EnergyState{1, 6}}));
    }
    Task<Result<WalletResponse>> Convert(ConvertRequest, CancellationToken token) override { return GetWallet(token); }
};

// Plays the gain effect, the event reporter and the money prompt itself, so that what the page
// tells them lands in `effects` in one order. ScreenStage is a base and so is built before the
// fields, several of which take world.logger while they are built.
struct SellPlayersTest : testing::Test,
                         ScreenStage,
                         ICurrencyGainEffect,
                         ICurrencyResourceEventReporter,
                         IInsufficientCurrencyPrompt
{
    SellPlayersTest()
    {
        Container& c = world.container;
        c.Instance(outOfSquad);
        c.Instance(ownedCards);
        c.Instance(pricing);
        c.Instance(config.service);
        c.Instance(cap);
        c.Instance(banners);
        c.Instance(affinity);
        // Tells the payments how to load the wallet and the squad anew. The sale without an answer
        // rests on this: its failed result names no count, so the new number has to come from a
        // fresh squad.
        payments.facts.Keep(Fact::Wallet, wallet, &WalletService::RefreshAsync);
        payments.facts.Keep(Fact::Squad, squad, &SquadSnapshotService::RefreshAsync,
                            &SquadSnapshotService::MarkOutdated);
        c.Instance(squad);
        c.Instance(payments.paid);
        c.Instance(payments.facts);
        c.Instance(currencies);
        c.Instance<ICurrencyVisibility>(world.currencies);
        c.Instance<ICurrencyGainEffect>(*this);
        c.Instance<ICurrencyResourceEventReporter>(*this);
        c.Instance<IInsufficientCurrencyPrompt>(*this);
        c.Instance(affordability);
        c.Instance<ILoadingService>(loading);
        c.Instance<IToastService>(toasts);
        c.Instance(world.pages);
        c.Instance(world.popups);
        c.Instance(backKey);
        c.Instance<IAudioService>(world.audio);
        c.Instance(world.sounds);
        c.Instance<IRestLogger>(world.logger);
        ScreensInstaller::InstallBindings(c);
        CardCapPromptInstaller::InstallBindings(c);
        Forget(banners.EnsureLoadedAsync({}));
        world.registry.Replace<PresenterBase>("Page/Splash");
    }
    BalanceHold BeginHold(const QString& key) override
    {
        effects << "hold " + key;
        // The pointer owns nothing: its deleter only notes the release when the last copy of the
        // hold goes. The place of that entry in the list thus shows how long the balance was held.
        // The key is copied because the reference may be gone by then.
        return BalanceHold(std::shared_ptr<void>(this, [this, key](void*) { effects << "release " + key; }));
    }
    void Play(const QString& key, qint64 amount, QQuickItem*) override
    {
        effects << QStringLiteral("play %1 %2").arg(key).arg(amount);
    }
    void ReportSource(CurrencyKey, qint64 amount, const QString& type, const QString& id) override
    {
        effects << QStringLiteral("source %1 %2 %3").arg(amount).arg(type, id);
    }
    void ReportSink(CurrencyKey, qint64, const QString&, const QString&) override {}
    // Who sells pays nothing.
    Task<bool> ResolveAsync(CurrencyKey, qint64, std::function<void()>) override { return Done(false); }
    Task<> ShowAsync(CurrencyKey, std::function<void()>) override { return Done(); }

    SellPlayersPageView* Open(std::function<Task<>()> onSold = {})
    {
        Forget(world.pages.ShowAsync(std::make_shared<SellPlayersPageDataModel>(std::move(onSold))));
        Pass(0.5);
        return Find<SellPlayersPageView>();
    }
    // Keeps the order of the grid's children and leaves out inactive cells, so an index means the
    // nth card shown. Call it again after a sale or a new filter, as the same index may then be
    // another card.
    static std::vector<SellPlayerCardElement*> Cells(const SellPlayersPageView* view)
    {
        std::vector<SellPlayerCardElement*> cells;
        for (QQuickItem* item : view->gridContainer->childItems())
            if (auto* cell = qobject_cast<SellPlayerCardElement*>(item); cell && cell->IsActive())
                cells.push_back(cell);
        return cells;
    }
    // Picking a card that is already picked takes it out again. The index must be below the number
    // of active cells.
    void Pick(const SellPlayersPageView* view, int index) { Cells(view)[std::size_t(index)]->button->Click(); }
    QString Toast() { return Find<ToastPopupView>() ? Find<ToastPopupView>()->messageText->Text() : QString(); }

    QStringList effects;
    // Fields are built from the top down and destroyed in reverse, so each service has to stand
    // below the club and the other services it is given.
    Club club;
    FakePictures pictures{true};
    FakeConfig config;
    MemoryPreferences preferences;
    OutOfSquadService outOfSquad{club};
    OwnedCardService ownedCards{club};
    ClubService clubs{club, world.logger};
    PlayerCardService playerCards{club, world.logger};
    SquadSnapshotService squad{clubs, ownedCards, playerCards, world.logger};
    CardSellPricing pricing{config.service};
    CardCapReader cap{config.service};
    BannerAssetService banners{club, preferences, world.logger};
    PositionAffinityCalculator affinity;
    WalletService wallet{club, world.logger};
    Payments payments;
    CurrencyCatalog currencies;
    CurrencySpendGuard guard{wallet, currencies};
    PurchaseAffordability affordability{guard, currencies};
    BackKey backKey;
};
}

TEST_F(SellPlayersTest, SeveralCardsAreSoldAtOnceAfterAQuestion)
{
    SellPlayersPageView* view = Open();
    ASSERT_TRUE(view);
    EXPECT_EQ(world.currencies.EnabledKeys(), std::set<QString>{"money"});
    ASSERT_EQ(club.asked.size(), 1u);
    EXPECT_EQ(club.asked[0]->filter.Category, PositionCategory::Striker);
    EXPECT_FALSE(view->sellButton->IsActive());
    ASSERT_EQ(Cells(view).size(), 20u);
    Tap(Cells(view)[0]);
    Tap(Cells(view)[1]);
    // Two taps on the same card pick it and drop it again, which leaves cards 0 and 1 for the
    // sale.
    Tap(Cells(view)[2]);
    Tap(Cells(view)[2]);
    Pass(0.3);
    EXPECT_TRUE(Cells(view)[1]->checkBox->IsActive());
    EXPECT_FALSE(Cells(view)[2]->checkBox->IsActive());
    Save("sell");
    SaveShortAndLong("sell");
    Tap(view->sellButton);
    Pass(0.2);
    Save("sell-question");
    Tap(Cells(view)[3]); // A change of mind takes the question back.
    EXPECT_FALSE(view->confirmBar->IsActive());
    Tap(Cells(view)[3]);
    Tap(view->sellButton);
    Tap(view->confirmButton);
    Pass(0.5);
    EXPECT_EQ(club.sold, (std::vector<std::vector<int>>{{300, 301}}));
    // The order counts: the gain is reported and played while the balance is still held, and the
    // release comes last.
    EXPECT_EQ(effects, (QStringList{"hold money", "source 120 card_sell bulk", "play money 120", "release money"}));
    EXPECT_TRUE(view->capCounterText->Text().contains("30/32")) << view->capCounterText->Text().toStdString();
    EXPECT_FALSE(view->sellButton->IsActive());
    EXPECT_EQ(club.asked.back()->filter.Page, 1);
}

TEST_F(SellPlayersTest, EachPositionHasTheRoomOfAThumb)
{
    const SellPlayersPageView* view = Open();
    Tap(view->positionFilters->showButton);
    Pass(0.3);
    // Presses land two units inside the edge of the least touch area, measured from the chip's
    // middle. Where a chip is drawn smaller than that, they fall outside its own bounds, and it
    // must still take them before a neighbour does.
    constexpr double reach = ButtonElement::leastTouch / 2 - 2;
    for (const PositionFilterChip* chip : view->positionFilters->Chips())
        for (const QPointF way : {QPointF(-reach, 0), {reach, 0}, {0, -reach}, {0, reach}})
        {
            const QPointF middle(chip->width() / 2, chip->height() / 2);
            QTest::mousePress(&stage.window, Qt::LeftButton, {}, chip->mapToScene(middle + way).toPoint());
            EXPECT_TRUE(chip->IsPressed()) << chip->label->Text().toStdString() << " " << way.x() << " " << way.y();
            // Moves off the chip before letting go, so that the release is no click and the chips
            // stay the same for the next press.
            QTest::mouseMove(&stage.window, {1, 1});
            QTest::mouseRelease(&stage.window, Qt::LeftButton, {}, {1, 1});
        }
}

TEST_F(SellPlayersTest, ItsFirstCellsAreThereBeforeItOpens)
{
    Forget(world.pages.PrewarmAsync(SellPlayersPageDataModel::ADDRESS, {}));
    Pass(0.2);
    EXPECT_EQ(world.logger.Count("[Prewarm] 'Page/SellPlayers' ready (1 prewarmable views)."), 1);
    EXPECT_TRUE(club.asked.empty());
    const SellPlayersPageView* view = Open();
    EXPECT_EQ(Cells(view).size(), 20u);
    // Counts inactive children too. Cells built in advance with a second set beside them would
    // make more than the 20 shown.
    EXPECT_EQ(view->gridContainer->childItems().size(), 20);
    EXPECT_EQ(view->positionFilters->Chips().size(), 7u);
}

TEST_F(SellPlayersTest, TheClubKeepsItsLeastNumberOfCards)
{
    club.owned = 20; // 17 must stay.
    SellPlayersPageView* view = Open();
    // Cards 0 to 2 bring the club from 20 down to 17. Card 3 would leave 16, so it stays unpicked
    // and a message says why.
    for (const int card : {0, 1, 2, 3})
        Pick(view, card);
    Pass(0.3);
    EXPECT_FALSE(Cells(view)[3]->checkBox->IsActive());
    EXPECT_EQ(Toast(), ErrorCatalog::ToMessage(GameServerError::Client("owned_cards.min_reached")));
    // Another filter keeps what was picked, and its cards count as well.
    Tap(view->categoryFilters->defenderButton);
    Pass(0.3);
    // The three strikers still count here, so even the first defender would leave 16.
    Pick(view, 0);
    EXPECT_FALSE(Cells(view)[0]->checkBox->IsActive());
}

TEST_F(SellPlayersTest, ALateAnswerToAnOldFilterIsNotShown)
{
    SellPlayersPageView* view = Open();
    club.isSlow = true;
    view->gridScroll->SetPosition({0, 1e6});
    ASSERT_EQ(club.asked.size(), 2u);
    EXPECT_EQ(club.asked[1]->filter.Page, 2);
    view->gridScroll->SetPosition({0, 1e6 - 1});
    EXPECT_EQ(club.asked.size(), 2u) << "one page at a time";
    Tap(view->categoryFilters->midfielderButton);
    Pass(0.2);
    ASSERT_EQ(club.asked.size(), 3u);
    // Answers the strikers' second page after the midfielders were asked for. The page has to drop
    // it, or strikers would stand under the midfielder filter.
    club.asked[1]->answer.TryComplete(club.PageOf(club.asked[1]->filter));
    Pass(0.1);
    EXPECT_TRUE(Cells(view).empty());
    club.asked[2]->answer.TryComplete(club.PageOf(club.asked[2]->filter));
    Pass(0.3);
    EXPECT_EQ(Cells(view).size(), 20u);
    club.isSlow = false;
    view->gridScroll->SetPosition({0, 1e6});
    Pass(0.1);
    // Page 2 brings seven cards, 19 to 25, and 19 is there already, so 20 + 6 = 26. That is the
    // whole total, so the next scroll asks nothing. The four requests are two pages of strikers
    // and two of midfielders.
    EXPECT_EQ(Cells(view).size(), 26u) << "a card that comes twice stands there once";
    view->gridScroll->SetPosition({0, 1e6});
    EXPECT_EQ(club.asked.size(), 4u) << "there are no more pages";
}

TEST_F(SellPlayersTest, PositionsNarrowTheCategoryUntilTheyAreTappedAgain)
{
    club.outside = 0;
    SellPlayersPageView* view = Open();
    QTest::qWait(1000);
    Save("sell-nobody");
    Tap(view->positionFilters->showButton);
    Pass(0.1);
    const QQuickItem* striker = view->positionFilters->Chips().back();
    Tap(striker);
    Pass(0.2);
    EXPECT_EQ(club.asked.back()->filter.Position, PositionCode::ST);
    Save("sell-positions");
    Tap(striker);
    Pass(0.2);
    // The position lies on top of the category: a second tap empties it and leaves Striker as it
    // was.
    EXPECT_EQ(club.asked.back()->filter.Position, std::nullopt);
    EXPECT_EQ(club.asked.back()->filter.Category, PositionCategory::Striker);
}

TEST_F(SellPlayersTest, ARefusedSaleChangesNothing)
{
    for (const bool isNetwork : {false, true})
    {
        SellPlayersPageView* view = Open();
        effects.clear();
        club.saleError = isNetwork ? GameServerError("network.unreachable", GameServerError::CODE_NETWORK)
                                   : GameServerError("owned_cards.cannot_sell_squadded", "CONFLICT");
        Pick(view, 0);
        Tap(view->sellButton);
        Tap(view->confirmButton);
        Pass(0.4);
        // A hold and a release with nothing between them: on failure the balance is let go and no
        // gain is reported or played.
        EXPECT_EQ(effects, (QStringList{"hold money", "release money"}));
        EXPECT_EQ(Toast().isEmpty(), isNetwork) << "the road has told it already";
        EXPECT_TRUE(Cells(view)[0]->checkBox->IsActive());
        // Gives the first round's message time to go, since the second round expects none.
        Pass(4);
    }
}

TEST_F(SellPlayersTest, ASaleWithoutAnAnswerShowsOnceTheSquadHasCome)
{
    int told = 0;
    club.outside = 3;
    SellPlayersPageView* view = Open([&told] {
        ++told;
        return Done();
    });
    Save("sell-few");
    SaveShortAndLong("sell-few");
    Pick(view, 0);
    club.saleError = GameServerError("network.unreachable", GameServerError::CODE_NETWORK);
    // Now the club takes the card and still answers with the error, so the result alone can't tell
    // the page of the sale.
    club.isLost = true;
    Tap(view->sellButton);
    Tap(view->confirmButton);
    Pass(0.6);
    EXPECT_FALSE(view->sellButton->IsActive());
    EXPECT_TRUE(view->capCounterText->Text().contains("31/32")) << view->capCounterText->Text().toStdString();
    EXPECT_EQ(told, 1) << "there is room now";
}

TEST_F(SellPlayersTest, AFullClubMayTryItsPackAgainOnlyAfterASale)
{
    Forget(world.pages.ShowAsync(std::make_shared<DataModelBase>("Page/Splash"))); // something to come back to
    auto& prompt = world.container.Get<CardCapPrompt>();
    // The order matters: from SellsNothing on, the player says yes and gets to the sale page.
    // SellsTwice comes last, so the others meet a club that still has its 32 cards.
    enum Player
    {
        DoesNotMind,
        ClosesTheQuestion,
        SellsNothing,
        SellsTwice
    };
    for (const Player player : {DoesNotMind, ClosesTheQuestion, SellsNothing, SellsTwice})
    {
        std::optional<bool> answer;
        // The task and the pointer are parameters because a coroutine copies those into its frame,
        // while captures would die with this temporary lambda at the end of the statement. The
        // local `answer` lives for one round, so the prompt has to finish within it.
        Forget([](Task<bool> asking, std::optional<bool>* answer) -> Task<> {
            *answer = co_await asking;
        }(prompt.ShowAsync(), &answer));
        Pass(0.6);
        auto* question = Find<ConfirmPopupView>();
        ASSERT_TRUE(question);
        if (player == SellsTwice)
            Save("card-cap");
        if (player == ClosesTheQuestion)
            world.popups.TryCloseActive();
        else
            Tap(player == DoesNotMind ? question->noButton : question->yesButton);
        Pass(0.8);
        if (player >= SellsNothing)
        {
            auto* view = Find<SellPlayersPageView>();
            ASSERT_TRUE(view);
            EXPECT_EQ(answer, std::nullopt);
            // The test of the player inside the condition keeps SellsNothing at zero sales, so it
            // goes straight to the back button.
            for (int sales = 0; player == SellsTwice && sales < 2; ++sales)
            {
                Pick(view, 0);
                Tap(view->sellButton);
                Tap(view->confirmButton);
                Pass(0.4);
            }
            Tap(view->backButton);
            Pass(0.6);
        }
        // An empty optional equals neither true nor false, so this also demands that each way out
        // gives an answer at all: false for the first three, true for SellsTwice.
        EXPECT_EQ(answer, player == SellsTwice) << int(player);
    }
}
