#include "foundation/popups/confirm/ConfirmPopup.h"
#include "services/experiments/Experiments.h"
#include "services/league/LeagueService.h"
#include "tests/startup/journeys/Wanderer.h"
#include "tests/support/CardsIn.h"
#include "ui/cards/detail/PlayerCardDetailPopupView.h"
#include "ui/cards/sell/SellPlayersPage.h"
#include "ui/club/rename/RenamePopup.h"
#include "ui/doors/LeaguePages.h"
#include "ui/doors/LuckyBox.h"
#include "ui/doors/PackPages.h"
#include "ui/doors/RewardPopups.h"
#include "ui/league/result/LeagueResultPage.h"
#include "ui/packs/preview/PackPreviewPageView.h"
#include "ui/packs/reveal/PackRevealPage.h"
#include "ui/prematch/nextmatch/NextMatchPageView.h"
#include "ui/rewards/quests/OnboardingMissionRow.h"
#include "ui/shop/PackTab.h"
#include "ui/shop/StoreTab.h"
#include "ui/shop/popups/EnergyPopup.h"
#include "ui/squad/SquadTabView.h"

namespace {
/// The server does what it is asked for, and its answers are lost: the player does it again, as anybody would.
struct LostAnswersTest : testing::Test
{
    /// He can afford all that there is.
    void Begins(const char* name)
    {
        player.name = name;
        player.Launch(); // He reaches the server only from within the game.
        player.SwitchServer("newcomers", {{"wallet", {{"coin", 2000}, {"money", 20000}, {"token", 500}}}});
        player.Leave();
        player.JoinsAsGuest();
        EXPECT_TRUE(player.Awaits(player.Get<ILeagueApi>().JoinLeague("azadegan", {})).IsSuccess());
        player.ComesBack();
    }
    template <class View>
    View* Opens(DataModelPointer screen)
    {
        if (screen->AssetCatalogAddress.startsWith("Popup/"))
            Forget(player.Get<PopupFlow>().ShowAsync(std::move(screen)));
        else
            Forget(player.Get<PageFlow>().ShowAsync(std::move(screen)));
        return Finds<View>();
    }
    template <class View>
    View* Finds()
    {
        View* view = player.Player::Sees<View>();
        EXPECT_TRUE(player.SeesNo<LoadingPopupView>());
        QTest::qWait(500); // What it shows has come.
        return view;
    }
    template <class View>
    View* Chooses(MainMenuTab tab)
    {
        player.Get<MainMenuNavigator>().RequestTab(tab);
        return Finds<View>();
    }
    /// The cell of a product, in the middle of the screen.
    template <class Tab>
    ShopElementView* Finds(Tab* tab, const char* shelf, int at)
    {
        tab->ScrollToSection(shelf, false);
        QTest::qWait(900);
        QList<ShopElementView*> cells;
        for (QQuickItem* cell : tab->TryGetBoundSection(shelf)->contentRoot->childItems())
            if (cell->isVisible())
                cells << cell->findChild<ShopElementView*>();
        return cells.value(at);
    }
    /// What is not there any more is not tapped.
    void Taps(const QQuickItem* item)
    {
        if (!item || !item->isVisible())
            return;
        const QPointF middle = item->mapToScene({item->width() / 2, item->height() / 2});
        const QQuickItem* touched = Wanderer::TouchedAt(player.window->contentItem(), middle);
        if (touched && (touched == item || item->isAncestorOf(touched) || touched->isAncestorOf(item)))
            player.Taps(item);
        QTest::qWait(350);
    }
    void SaysYes()
    {
        if (player.Waits([this] { return Player::Find<ConfirmPopupView>(player.window->Canvas()); }, 1))
            player.Taps(player.Player::Sees<ConfirmPopupView>()->yesButton);
    }
    void WaitsForAnswer()
    {
        QTest::qWait(300);
        EXPECT_TRUE(player.Waits([this] { return !player.Get<LoadingService>().IsShown(); }, 40));
        player.Waits([this] { return player.Get<PaidCalls>().TryBegin({}).has_value(); }, 40);
    }

    enum class Repeats
    {
        Never,    // It is gone for good once it was taken.
        IfWanted, // Whoever has seen that he paid may pay again.
    };
    void IsPaidOnce(const char* what, Repeats repeats, const std::function<void()>& pays)
    {
        SCOPED_TRACE(what);
        player.ledger.AgreesWithServer();
        const Json before = player.ledger.Possessions();
        player.SwitchServer("line", {{"lost", 100}});
        pays();
        WaitsForAnswer();
        const Json after = player.ledger.Possessions();
        EXPECT_NE(after, before) << "nothing happened";
        pays();
        WaitsForAnswer();
        EXPECT_EQ(player.ledger.Possessions(), after) << "for the second try";
        player.SwitchServer("line", Json::object());
        player.ledger.AgreesWithServer();
        if (repeats == Repeats::Never)
        {
            pays();
            WaitsForAnswer();
        }
        EXPECT_EQ(player.ledger.Possessions(), after) << "when the line was back";
        player.ledger.AgreesWithServer();
        if (HasFailure())
            player.TakesPicture(QString::fromUtf8(what).replace(' ', '-'));
        EXPECT_TRUE(player.GoesHome());
    }

    ServerProcess server{TOLVAR_SERVER};
    Wanderer player{server.Url(), "lost-answers"};
};
}

TEST_F(LostAnswersTest, EachRewardComesOnce)
{
    using enum Repeats;
    ASSERT_NO_FATAL_FAILURE(Begins("lost-rewards"));
    auto* calendar = Opens<DailyLoginPopupView>(std::make_shared<DailyLoginPopupDataModel>());
    ASSERT_TRUE(calendar && !calendar->Rows().empty());
    IsPaidOnce("the day's present", Never, [&] { Taps(calendar->Rows().front()->freeCell->claimButton); });

    auto* steps = Opens<QuestsPopupView>(std::make_shared<OnboardingPopupDataModel>());
    ASSERT_TRUE(steps);
    const auto rows = steps->Rows();
    const auto done = std::ranges::find_if(rows, &QuestElement::IsClaimable);
    ASSERT_NE(done, rows.end()) << "he has joined a league";
    const QString quest = (*done)->Quest().QuestCode;
    IsPaidOnce("a quest", Never, [&] {
        for (QuestElement* row : steps->Rows())
            if (row->Quest().QuestCode == quest && row->IsClaimable())
                return Taps(static_cast<OnboardingMissionRow*>(row)->rewardButton);
    });

    auto* store = Chooses<StoreTabView>(MainMenuTab::Store);
    ASSERT_TRUE(store);
    const ShopElementView* gift = Finds(store, "free_daily", 3);
    IsPaidOnce("the store's gift", Never, [&] { Taps(gift->free->button); });

    player.SwitchServer("chests", {{"level", 2}});
    const auto boxes = player.Awaits(player.Get<LuckyBoxService>().RefreshAsync({}));
    if (!player.Waits([this] { return player.Sees("Page/LuckyBoxOpen"); }, 2))
        Opens<LuckyBoxOpenPageView>(std::make_shared<LuckyBoxOpenPageDataModel>(boxes.Value().front()));
    auto* chest = player.Player::Sees<LuckyBoxOpenPageView>();
    ASSERT_TRUE(chest);
    QTest::qWait(1200); // It has landed.
    for (std::size_t tap = 0; tap < boxes.Value().front().TapLevels.size(); ++tap)
    {
        player.Taps(chest->tapArea);
        QTest::qWait(900);
    }
    IsPaidOnce("a chest", Never, [&] { Taps(chest->tapArea); });

    player.SwitchServer("lifetimes", {{"energyIntervalMs", 1}});
    LeagueService& league = player.Get<LeagueService>();
    while (league.State() == LeagueDisplayState::Active)
    {
        ASSERT_NO_FATAL_FAILURE(player.PlaysMatch());
        player.Awaits(league.RefreshAsync({}));
    }
    // Nobody watched these matches.
    player.Awaits(player.Get<LuckyBoxService>().RefreshAsync({}));
    player.Awaits(player.Get<PacksService>().RefreshInventoryAsync({}));
    player.Awaits(player.Get<ICurrencySource>().RefreshAsync({}));
    ASSERT_TRUE(player.GoesHome());
    auto* result = Opens<LeagueResultPageView>(std::make_shared<LeagueResultPageDataModel>());
    ASSERT_TRUE(result);
    IsPaidOnce("the season's prize", Never, [&] { Taps(result->claimButton); });
}

TEST_F(LostAnswersTest, EachPurchaseIsPaidOnce)
{
    using enum Repeats;
    ASSERT_NO_FATAL_FAILURE(Begins("lost-purchases"));
    auto* store = Chooses<StoreTabView>(MainMenuTab::Store);
    ASSERT_TRUE(store);
    const ShopElementView* money = Finds(store, "convert_money", 1);
    IsPaidOnce("money for coins", IfWanted, [&] {
        Taps(money->coin->button);
        SaysYes();
    });

    auto* shelf = Chooses<PackTabView>(MainMenuTab::Pack);
    ASSERT_TRUE(shelf);
    const ShopElementView* pack = Finds(shelf, "pack_permanent", 0);
    IsPaidOnce("a pack", IfWanted, [&] {
        Taps(pack->coin->button);
        SaysYes();
    });

    player.SwitchServer("packs", {{"code", "PKG_AD_1"}, {"count", 1}});
    const auto owned = player.Awaits(player.Get<PacksService>().RefreshInventoryAsync({})).Value();
    const auto gift = std::ranges::find(owned, "PKG_AD_1", &PackInventoryEntry::PackCode);
    ASSERT_NE(gift, owned.end());
    auto* preview = Opens<PackPreviewPageView>(std::make_shared<PackPreviewPageDataModel>(*gift));
    ASSERT_TRUE(preview);
    IsPaidOnce("an own pack", Never, [&] { Taps(preview->tearAnimator); });

    auto* sale = Opens<SellPlayersPageView>(std::make_shared<SellPlayersPageDataModel>());
    ASSERT_TRUE(sale);
    const auto first = [&] { return player.Find<SellPlayerCardElement>(sale->gridContainer); };
    for (const PositionCategory line : CategoryFilters::All)
    {
        Taps(sale->categoryFilters->Button(line));
        WaitsForAnswer();
        if (first())
            break;
    }
    ASSERT_TRUE(first());
    Taps(first());
    IsPaidOnce("a man who is sold", IfWanted, [&] {
        Taps(sale->sellButton);
        Taps(sale->confirmButton);
    });

    auto* rename = Opens<RenamePopupView>(std::make_shared<RenamePopupDataModel>());
    ASSERT_TRUE(rename);
    player.Taps(rename->newNameInput);
    player.Types(QStringLiteral("ستاره شمال"));
    IsPaidOnce("a new name", IfWanted, [&] { Taps(rename->confirmButton); });
}

TEST_F(LostAnswersTest, EachCareIsPaidOnce)
{
    using enum Repeats;
    using Tab = PlayerCardDetailTab;
    ASSERT_NO_FATAL_FAILURE(Begins("lost-care"));
    player.SwitchServer("variant", {{"variant", ExperimentVariants::TREATMENT_A}}); // Players tire.
    player.ComesBack();
    int id = 0;
    const auto opens = [&](Tab tab) -> PlayerCardDetailPopupView* {
        const auto* squad = Chooses<SquadTabView>(MainMenuTab::Squad);
        const auto card = [&] { return CardIn(squad->board->fieldContainer, id); };
        if (!squad || !player.Waits(card))
            return nullptr;
        QTest::qWait(900); // The cards come in.
        id = card()->CardId();
        player.SwitchServer("condition", {{"card", id}, {"contract", 8}, {"stamina", 35}});
        player.Taps(card());
        auto* popup = Finds<PlayerCardDetailPopupView>();
        for (const PlayerCardDetailTabEntry* entry : popup->tabBar->Entries())
            if (entry->Tab() == tab)
                player.Taps(entry);
        EXPECT_TRUE(player.SeesNo<LoadingPopupView>());
        QTest::qWait(500);
        return popup;
    };
    PlayerCardDetailPopupView* popup = opens(Tab::Contract);
    ASSERT_TRUE(popup);
    IsPaidOnce("a contract", IfWanted, [&] {
        if (!popup->contractTab->confirmRoot->IsActive())
            Taps(popup->contractTab->renewButton);
        Taps(popup->contractTab->bigSpendButton->isVisible() ? popup->contractTab->bigSpendButton
                                                             : popup->contractTab->spendButton);
    });
    popup = opens(Tab::Status);
    ASSERT_TRUE(popup);
    IsPaidOnce("a rest", IfWanted, [&] {
        if (!popup->statusTab->confirmRoot->IsActive())
            Taps(popup->statusTab->staminaActionButton);
        Taps(popup->statusTab->bigSpendButton->isVisible() ? popup->statusTab->bigSpendButton
                                                           : popup->statusTab->spendButton);
    });
    popup = opens(Tab::Level);
    ASSERT_TRUE(popup);
    IsPaidOnce("a training", IfWanted, [&] { Taps(popup->upgradeTab->addXpLargeButton); });
    popup = opens(Tab::Level);
    ASSERT_TRUE(popup);
    for (int i = 0; i < 5 && !popup->upgradeTab->readyToUpgradeStateObj->IsActive(); ++i)
    {
        Taps(popup->upgradeTab->addXpLargeButton);
        WaitsForAnswer();
        QTest::qWait(900); // The bar fills.
    }
    ASSERT_TRUE(popup->upgradeTab->readyToUpgradeStateObj->IsActive());
    IsPaidOnce("a rise", IfWanted, [&] { Taps(popup->upgradeTab->rankUpButton); });

    player.SwitchServer("energy", {{"value", 0}});
    player.Awaits(player.Get<ICurrencySource>().RefreshAsync({}));
    auto* energy = Opens<EnergyPopupView>(std::make_shared<EnergyPopupDataModel>());
    ASSERT_TRUE(energy);
    IsPaidOnce("energy", IfWanted, [&] {
        for (const EnergyElementPresenter* one : energy->Elements())
            if (one->view->coin->isVisible())
                return Taps(one->view->coin->button), SaysYes();
    });
}
