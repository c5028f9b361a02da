/*
 * Checks that nothing is taken or paid twice when the line fails between the game and the server.
 * In the first three tests the server does what it is asked while its answers are lost, and
 * IsPaidOnce repeats each action and compares the server's own record after each try. The last
 * test puts a LateLine between the two, which holds requests back and lets them go after newer
 * ones. Each test begins with a player of its own name, and each paid step ends at home, so that
 * the next one can open its own screen.
 */
#include "doors/LeaguePages.h"
#include "doors/LuckyBox.h"
#include "doors/PackPages.h"
#include "doors/RewardPopups.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "services/experiments/Experiments.h"
#include "services/league/LeagueService.h"
#include "tests/startup/journeys/Customer.h"
#include "tests/support/CardsIn.h"
#include "tests/support/LateLine.h"
#include "ui/cards/detail/PlayerCardDetailPopupView.h"
#include "ui/cards/sell/SellPlayersPage.h"
#include "ui/club/rename/RenamePopup.h"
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
    // Sets the name before he settles in. Callers wrap this in ASSERT_NO_FATAL_FAILURE, since a
    // fatal failure in here would otherwise not end their test.
    void Begins(const char* name)
    {
        player.name = name;
        player.SettlesIn();
    }

    enum class Repeats
    {
        Never,    // It is gone for good once it was taken.
        IfWanted, // Whoever has seen that he paid may pay again.
    };
    /// `shows` says whether the screen tells what was paid for, as soon as the line is back.
    void IsPaidOnce(const char* what, Repeats repeats, const std::function<void()>& pays,
                    const std::function<bool()>& shows = {})
    {
        // Adds the name of the step to each failure below, including those inside pays and shows.
        SCOPED_TRACE(what);
        // Begins from agreement, so that a difference left by an earlier step is not blamed on
        // this one.
        player.ledger.AgreesWithServer();
        const Json before = player.ledger.Possessions();
        player.SwitchServer("line", {{"lost", 100}});
        pays();
        player.WaitsForAnswer();
        const Json after = player.ledger.Possessions();
        // Without this, a button that could not be tapped would leave the possessions as they
        // were, and the checks below would pass for nothing.
        EXPECT_NE(after, before) << "nothing happened";
        // The answers are still being lost. The game cannot know that the first try went through,
        // yet the second must change nothing.
        pays();
        player.WaitsForAnswer();
        EXPECT_EQ(player.ledger.Possessions(), after) << "for the second try";
        player.SwitchServer("line", Json::object());
        player.ledger.AgreesWithServer();
        // With the line back, a reward is tried a third time. A purchase is not, because a further
        // payment would then be a real one.
        if (repeats == Repeats::Never)
        {
            pays();
            player.WaitsForAnswer();
        }
        // Holds for purchases too: nothing that was still under way may be carried out a second
        // time once answers arrive again.
        EXPECT_EQ(player.ledger.Possessions(), after) << "when the line was back";
        EXPECT_TRUE(!shows || player.Waits(shows)) << "he would pay once more";
        player.ledger.AgreesWithServer();
        // HasFailure looks at the whole test, so after one failed step the later ones leave a
        // picture as well. "a new name" is saved as "a-new-name".
        if (HasFailure())
            player.TakesPicture(QString::fromUtf8(what).replace(' ', '-'));
        EXPECT_TRUE(player.GoesHome());
    }

    // Built before the player, who needs its address, and destroyed after him.
    ServerProcess server{TOLVAR_SERVER};
    Customer player{server.Url(), "lost-answers"};
};
}

TEST_F(LostAnswersTest, EachRewardComesOnce)
{
    using enum Repeats;
    ASSERT_NO_FATAL_FAILURE(Begins("lost-rewards"));
    auto* calendar = player.Opens<DailyLoginPopupView>(std::make_shared<DailyLoginPopupDataModel>());
    ASSERT_TRUE(calendar && !calendar->Rows().empty());
    IsPaidOnce("the day's present", Never,
               [&] { player.TapsIfThere(calendar->Rows().front()->freeCell->claimButton); });

    auto* steps = player.Opens<QuestsPopupView>(std::make_shared<OnboardingPopupDataModel>());
    ASSERT_TRUE(steps);
    // A copy of the list, so that the iterator found in it stays valid and can be compared with
    // its end.
    const auto rows = steps->Rows();
    const auto done = std::ranges::find_if(rows, &QuestElement::IsClaimable);
    ASSERT_NE(done, rows.end()) << "he has joined a league";
    // Kept by its code and not by its row, because the rows are searched again at each try and may
    // have been replaced by then.
    const QString quest = (*done)->Quest().QuestCode;
    IsPaidOnce("a quest", Never, [&] {
        // Once the quest can no longer be claimed, the loop ends without a tap. The cast relies on
        // the popup having been opened with the onboarding model, whose rows are
        // OnboardingMissionRow.
        for (QuestElement* row : steps->Rows())
            if (row->Quest().QuestCode == quest && row->IsClaimable())
                return player.TapsIfThere(static_cast<OnboardingMissionRow*>(row)->rewardButton);
    });

    auto* store = player.Chooses<StoreTabView>(MainMenuTab::Store);
    ASSERT_TRUE(store);
    const ShopElementView* gift = player.FindsProduct(store, "free_daily", 3);
    IsPaidOnce("the store's gift", Never, [&] { player.TapsIfThere(gift->free->button); });

    player.SwitchServer("chests", {{"level", 2}});
    const auto boxes = player.Awaits(player.Get<LuckyBoxService>().RefreshAsync({}));
    // The page may come up by itself after the refresh. It is opened by hand only if it does not.
    if (!player.Waits([this] { return player.Sees("Page/LuckyBoxOpen"); }, 2))
        player.Opens<LuckyBoxOpenPageView>(std::make_shared<LuckyBoxOpenPageDataModel>(boxes.Value().front()));
    auto* chest = player.Player::Sees<LuckyBoxOpenPageView>();
    ASSERT_TRUE(chest);
    QTest::qWait(1200); // It has landed.
    // One tap for each level of the box, and the next one collects it: with three levels, the
    // fourth tap is the one that is tried repeatedly. The first snapshot is taken after this loop,
    // so these taps do not count as the change it looks for.
    for (std::size_t tap = 0; tap < boxes.Value().front().TapLevels.size(); ++tap)
    {
        player.Taps(chest->tapArea);
        QTest::qWait(900);
    }
    IsPaidOnce("a chest", Never, [&] { player.TapsIfThere(chest->tapArea); });

    player.SwitchServer("lifetimes", {{"energyIntervalMs", 1}});
    LeagueService& league = player.Get<LeagueService>();
    // The season has to be over before its prize can be claimed. The refresh after each match is
    // what lets the state leave Active.
    while (league.State() == LeagueDisplayState::Active)
    {
        ASSERT_NO_FATAL_FAILURE(player.PlaysMatch());
        player.Awaits(league.RefreshAsync({}));
    }
    // Nobody watched these matches.
    player.Get<FreshFacts>().Outdate(
        {Fact::Wallet, Fact::Packs, Fact::LuckyBoxes, Fact::League, Fact::Squad, Fact::Conditions});
    ASSERT_TRUE(player.GoesHome());
    auto* result = player.Opens<LeagueResultPageView>(std::make_shared<LeagueResultPageDataModel>());
    ASSERT_TRUE(result);
    IsPaidOnce("the season's prize", Never, [&] { player.TapsIfThere(result->claimButton); });
}

TEST_F(LostAnswersTest, EachPurchaseIsPaidOnce)
{
    using enum Repeats;
    ASSERT_NO_FATAL_FAILURE(Begins("lost-purchases"));
    auto* store = player.Chooses<StoreTabView>(MainMenuTab::Store);
    ASSERT_TRUE(store);
    const ShopElementView* money = player.FindsProduct(store, "convert_money", 1);
    // Each try includes the answer to the question, so the whole purchase is repeated and not just
    // its first tap.
    IsPaidOnce("money for coins", IfWanted, [&] {
        player.TapsIfThere(money->coin->button);
        player.SaysYes();
    });

    auto* shelf = player.Chooses<PackTabView>(MainMenuTab::Pack);
    ASSERT_TRUE(shelf);
    const ShopElementView* pack = player.FindsProduct(shelf, "pack_permanent", 0);
    IsPaidOnce("a pack", IfWanted, [&] {
        player.TapsIfThere(pack->coin->button);
        player.SaysYes();
    });

    // The server puts the pack into his inventory, so this step does not depend on what the one
    // before has bought. The refresh is needed for the game to know of it.
    player.SwitchServer("packs", {{"code", "PKG_AD_1"}, {"count", 1}});
    const auto owned = player.Awaits(player.Get<PacksService>().RefreshInventoryAsync({})).Value();
    const auto gift = std::ranges::find(owned, "PKG_AD_1", &PackInventoryEntry::PackCode);
    ASSERT_NE(gift, owned.end());
    auto* preview = player.Opens<PackPreviewPageView>(std::make_shared<PackPreviewPageDataModel>(*gift));
    ASSERT_TRUE(preview);
    // Never, though it stands among the purchases: the pack is already his and is gone once it has
    // been opened.
    IsPaidOnce("an own pack", Never, [&] { player.TapsIfThere(preview->tearAnimator); });

    auto* sale = player.Opens<SellPlayersPageView>(std::make_shared<SellPlayersPageDataModel>());
    ASSERT_TRUE(sale);
    const auto first = [&] { return player.Find<SellPlayerCardElement>(sale->gridContainer); };
    // Goes through the categories until one has a man for sale, and leaves that filter set. If
    // none has, the assertion below ends the test.
    for (const PositionCategory line : CategoryFilters::All)
    {
        player.TapsIfThere(sale->categoryFilters->Button(line));
        player.WaitsForAnswer();
        if (first())
            break;
    }
    ASSERT_TRUE(first());
    // He is picked once, outside the repeated part. The second try presses only the buttons, as
    // somebody would who still sees his choice on the screen.
    player.TapsIfThere(first());
    IsPaidOnce(
        "a man who is sold", IfWanted,
        [&] {
            player.TapsIfThere(sale->sellButton);
            // Reached in each try, whether or not the sell button could be tapped, so an open
            // question from the try before is answered too.
            player.TapsIfThere(sale->confirmButton);
        },
        [&] { return !sale->sellButton->IsActive(); });

    auto* rename = player.Opens<RenamePopupView>(std::make_shared<RenamePopupDataModel>());
    ASSERT_TRUE(rename);
    // The field has to be tapped first to take what is typed.
    player.Taps(rename->newNameInput);
    player.Types(QStringLiteral("ستاره شمال"));
    IsPaidOnce(
        "a new name", IfWanted, [&] { player.TapsIfThere(rename->confirmButton); },
        [&] { return !rename->IsActive(); });
}

TEST_F(LostAnswersTest, EachCareIsPaidOnce)
{
    using enum Repeats;
    using Tab = PlayerCardDetailTab;
    ASSERT_NO_FATAL_FAILURE(Begins("lost-care"));
    // Set before he comes back, so that the returning game begins with this variant.
    player.SwitchServer("variant", {{"variant", ExperimentVariants::TREATMENT_A}}); // Players tire.
    player.ComesBack();
    // 0 until a card is known. The first call of opens stores the id of the card it gets, and the
    // later calls look for that one, so that the care goes to the same man.
    int id = 0;
    const auto opens = [&](Tab tab) -> PlayerCardDetailPopupView* {
        const auto* squad = player.Chooses<SquadTabView>(MainMenuTab::Squad);
        const auto card = [&] { return CardIn(squad->board->fieldContainer, id); };
        // Gives null when the squad or the card does not come up. The callers assert on the
        // result.
        if (!squad || !player.Waits(card))
            return nullptr;
        QTest::qWait(900); // The cards come in.
        id = card()->CardId();
        // Gives him a short contract and low stamina each time, so that there is something to
        // renew and to rest from. The fact is outdated before the tap, or the popup could open
        // with the old condition.
        player.SwitchServer("condition", {{"card", id}, {"contract", 8}, {"stamina", 35}});
        player.Get<FreshFacts>().Outdate({Fact::Conditions});
        player.Taps(card());
        auto* popup = player.Finds<PlayerCardDetailPopupView>();
        for (const PlayerCardDetailTabEntry* entry : popup->tabBar->Entries())
            if (entry->Tab() == tab)
                player.Taps(entry);
        EXPECT_TRUE(player.SeesNo<LoadingPopupView>());
        QTest::qWait(500);
        return popup;
    };
    // Both tabs say once more what it costs.
    const auto paysOnce = [&](const char* what, const auto& tab, const QQuickItem* offer) {
        IsPaidOnce(
            what, IfWanted,
            [&] {
                // After a lost answer the question may still be open. Then the offer is not tapped
                // again, and the try goes on with the spend button that is visible.
                if (!tab->confirmRoot->IsActive())
                    player.TapsIfThere(offer);
                player.TapsIfThere(tab->bigSpendButton->isVisible() ? tab->bigSpendButton : tab->spendButton);
            },
            [&] { return !tab->confirmRoot->IsActive(); });
    };
    PlayerCardDetailPopupView* popup = opens(Tab::Contract);
    ASSERT_TRUE(popup);
    paysOnce("a contract", popup->contractTab, popup->contractTab->renewButton);
    // IsPaidOnce has gone home and left the old popup behind, so the card is opened anew before
    // each kind of care.
    popup = opens(Tab::Status);
    ASSERT_TRUE(popup);
    paysOnce("a rest", popup->statusTab, popup->statusTab->staminaActionButton);
    popup = opens(Tab::Level);
    ASSERT_TRUE(popup);
    // No sign is asked for here: the button may well stay, since he can train again.
    IsPaidOnce("a training", IfWanted, [&] { player.TapsIfThere(popup->upgradeTab->addXpLargeButton); });
    popup = opens(Tab::Level);
    ASSERT_TRUE(popup);
    // Trains until the rise is offered, five times at most, so that a bar that does not fill ends
    // in the assertion below and not in an endless loop.
    for (int i = 0; i < 5 && !popup->upgradeTab->readyToUpgradeStateObj->IsActive(); ++i)
    {
        player.TapsIfThere(popup->upgradeTab->addXpLargeButton);
        player.WaitsForAnswer();
        QTest::qWait(900); // The bar fills.
    }
    ASSERT_TRUE(popup->upgradeTab->readyToUpgradeStateObj->IsActive());
    IsPaidOnce(
        "a rise", IfWanted, [&] { player.TapsIfThere(popup->upgradeTab->rankUpButton); },
        [&] { return !popup->upgradeTab->readyToUpgradeStateObj->IsActive(); });

    // Energy must be low for there to be something to buy. The balance is refreshed before the
    // popup opens, so that the popup builds on it.
    player.SwitchServer("energy", {{"value", 0}});
    player.Awaits(player.Get<ICurrencySource>().RefreshAsync({}));
    auto* energy = player.Opens<EnergyPopupView>(std::make_shared<EnergyPopupDataModel>());
    ASSERT_TRUE(energy);
    IsPaidOnce("energy", IfWanted, [&] {
        // Takes the first offer that can be paid with coins; the return ends the loop, so one try
        // buys one offer at most.
        for (const EnergyElementPresenter* one : energy->Elements())
            if (one->view->coin->isVisible())
                return player.TapsIfThere(one->view->coin->button), player.SaysYes();
    });
}

TEST_F(LostAnswersTest, WhatWasSaidInATunnelIsNotDoneLater)
{
    LateLine line(server.port);
    // Must be set before he begins, so that his calls go through the line. The ledger uses the
    // same address, so its questions pass through the line as well and are asked only while
    // nothing is delayed.
    player.server = line.Url();
    ASSERT_NO_FATAL_FAILURE(Begins("tunnel"));
    auto* store = player.Chooses<StoreTabView>(MainMenuTab::Store);
    ASSERT_TRUE(store);
    const ShopElementView* money = player.FindsProduct(store, "convert_money", 1);
    const auto pays = [&] {
        player.TapsIfThere(money->coin->button);
        player.SaysYes();
    };
    const auto wears = [&](int kit) { return player.Get<IClubApi>().SetAppearance(1, kit, {}); };
    const Json before = player.ledger.Possessions();
    // From here on, requests are held back. Two are sent into the tunnel: the purchase and a
    // change to kit 2.
    line.Delays(100, 600'000);
    pays();
    const auto older = wears(2);
    // Waits until the game has finished with both, though neither has reached the server, as the
    // unchanged possessions show below.
    EXPECT_TRUE(player.Waits([&] { return older.IsDone() && !player.Get<LoadingService>().IsShown(); }, 20));
    line.Delays(0, 0); // Only what he asks from now on gets through.
    player.TakesPicture("tells");
    player.WaitsForAnswer();
    EXPECT_EQ(player.ledger.Possessions(), before);

    ASSERT_TRUE(player.GoesHome());
    // The shop is looked up again, because he has been home since and the old views may no longer
    // stand.
    store = player.Chooses<StoreTabView>(MainMenuTab::Store);
    money = player.FindsProduct(store, "convert_money", 1);
    pays();
    player.WaitsForAnswer();
    // The newer wish has to succeed before the older one is let go, otherwise the last check would
    // not tell which of them won.
    EXPECT_TRUE(player.Awaits(wears(3)).IsSuccess());
    const Json after = player.ledger.Possessions();
    EXPECT_NE(after, before);
    line.Clears();
    // Both old requests must have met their end, whichever of the two counters they went to. The
    // short wait after it gives the server time to act on them if it were going to.
    EXPECT_TRUE(player.Waits([&] { return line.dropped + line.unwanted >= 2; }));
    QTest::qWait(300);
    EXPECT_EQ(player.ledger.Possessions(), after) << "he has paid twice";
    // Kit 2 was asked for first but let go last. It must not replace kit 3.
    EXPECT_EQ(player.ledger.AsksServer("player_get_club_profile").get<ClubProfileResponse>().KitId, 3);
}
