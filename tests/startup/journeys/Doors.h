/*
 * Pairs screen addresses with actions that bring a running game to those screens, for tests that
 * want to stand in front of one. GoesTo takes a pair, brings the player home, runs the action and
 * waits until the address is in sight. Plain screens are opened by handing a fresh data model to
 * the page or popup flow; others first need a state on the server or a few taps. The match screens
 * build on one another: OpensNextMatch, StartsMatch, KicksOff, then ManagesPlayers or SkipsMatch,
 * and LooksAtLevels after SkipsMatch, so a late one plays the whole way from the menu. The actions
 * hold a pointer to this object, which must outlive the list it gives out.
 */
#pragma once

#include "doors/ClubPages.h"
#include "doors/EconomyPopupModels.h"
#include "doors/LeaguePages.h"
#include "doors/LuckyBox.h"
#include "doors/NextMatch.h"
#include "doors/PackPages.h"
#include "doors/Popups.h"
#include "doors/RewardPopups.h"
#include "flows/paying/RewardedAdWatcher.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "services/formation/FormationService.h"
#include "services/league/LeagueService.h"
#include "services/shop/ShopService.h"
#include "tests/startup/journeys/Wanderer.h"
#include "ui/cards/detail/PlayerCardDetailPopupView.h"
#include "ui/cards/sell/SellPlayersPage.h"
#include "ui/club/appearance/EditTeamAccountPage.h"
#include "ui/club/rename/RenamePopup.h"
#include "ui/league/prize/LeaguePrizePopup.h"
#include "ui/match/hud/HUDPageView.h"
#include "ui/match/result/ResultPageView.h"
#include "ui/popups/update/UpdatePopups.h"
#include "ui/prematch/nextmatch/NextMatchPageView.h"
#include "ui/prematch/warning/OutOfPositionWarningPopup.h"
#include "ui/squad/SquadTabView.h"
#include "ui/squad/editor/SquadEditorPage.h"

/// The way to each screen from the menu, for somebody who plays a league. They also lead there when he has lost or
/// used up what a screen is about.
class Doors
{
public:
    struct Door
    {
        // GoesTo waits for exactly this text, so it must equal the address under which the opened
        // screen is seen; a slip here shows up as a timeout, not as an error on opening.
        QString address;
        std::function<void()> open;
        bool isPartOfMatch = false; // Leaving it means playing the match to its end.
    };
    /// Screens that no player opens from the menu, and why.
    static inline const std::map<QString, const char*> Elsewhere{
        {"Page/Splash", "before the menu"},          {"Page/AccountLogin", "before the menu"},
        {"Page/OtpVerification", "before the menu"}, {"Page/Contract", "before the menu"},
        {"Popup/HardUpdate", "is never left"},       {"Popup/Maintenance", "is left when the server says so"},
        {"Popup/Loading", "stands over others"},     {"Popup/Toast", "stands over others"},
        {"Popup/Assistant", "stands on others"},     {"Page/MatchIntroScreen", "between two halves"},
    };

    // The player is borrowed, and must live as long as this object and the actions taken from it.
    explicit Doors(Wanderer& player) : player(player) {}

    // Works from any state out of which GoesHome finds the menu. The last check is an EXPECT, so a
    // screen that never comes is reported without a fatal failure.
    void GoesTo(const Door& door)
    {
        // The helpers fail in their own lines; the trace adds which door they were on the way to.
        SCOPED_TRACE(door.address.toStdString());
        ASSERT_TRUE(player.GoesHome());
        // An ASSERT inside an action leaves only that helper. This check carries the stop up to
        // here, so that nobody waits for a screen whose way has already failed.
        ASSERT_NO_FATAL_FAILURE(door.open());
        EXPECT_TRUE(player.Waits([&] { return player.Sees(door.address); }));
    }

    // Nothing is opened or asked of the server here: OwnPack, SomeCard and the like stand inside
    // the lambdas and run when their door is opened, with the state of that moment.
    std::vector<Door> All()
    {
        // This model and the one for the lost connection are made once and shared by the action
        // and its copies, unlike those from To, which are new at each opening.
        const auto money = std::make_shared<InsufficientBalancePopupDataModel>();
        money->Quote = {CurrencyKey::Money, 100, 10, 100, "money"};
        const auto retry = std::make_shared<NoConnectionPopupDataModel>();
        // Trying again closes the popup and answers true at once; no connection is looked for.
        retry->OnRetryAsync = [this] {
            player.Get<PopupFlow>().TryCloseActive();
            return Done(true);
        };
        // The main menu has an empty action because GoesTo has gone home before it runs. The
        // entries marked true leave a match under way, which whoever walks the list has to reckon
        // with.
        return {
            {"Tab/Play", Tab(MainMenuTab::Play)},
            {"Tab/Club", Tab(MainMenuTab::Club)},
            {"Tab/Squad", Tab(MainMenuTab::Squad)},
            {"Tab/Pack", Tab(MainMenuTab::Pack)},
            {"Tab/Store", Tab(MainMenuTab::Store)},
            {"Page/MainMenu", [] {}},
            {"Page/ClubManagement", To<ClubManagementPageDataModel>()},
            {"Page/EditTeamAccount", To<EditTeamAccountPageDataModel>()},
            {"Page/League", To<LeaguePageDataModel>()},
            {"Page/LeagueOverview", To<LeagueOverviewPageDataModel>()},
            {"Page/LeagueResult", To<LeagueResultPageDataModel>()},
            {"Page/SellPlayers", To<SellPlayersPageDataModel>()},
            {"Page/SquadEditor", [this] { OpensSquadEditor(); }},
            {"Page/PackPreview", [this] { Opens(std::make_shared<PackPreviewPageDataModel>(OwnPack())); }},
            {"Page/PackOpening",
             [this] { Opens(std::make_shared<PackOpeningPageDataModel>(SomeCard(), nullptr, "PKG_AD_1")); }},
            {"Page/PackWalkout",
             [this] { Opens(std::make_shared<PackWalkoutPageDataModel>(SomeCard(), nullptr, "PKG_AD_1", "")); }},
            {"Page/LuckyBoxOpen", [this] { OpensChest(); }},
            {"Page/NextMatch", [this] { OpensNextMatch(); }},
            {"Page/MatchMaking", [this] { StartsMatch(); }, true},
            {"Page/HUD", [this] { KicksOff(); }, true},
            {"Page/MatchSquad", [this] { ManagesPlayers(); }, true},
            {"Page/Result", [this] { SkipsMatch(); }, true},
            {"Page/PlayerLevels", [this] { LooksAtLevels(); }, true},
            {"Popup/Confirm", [this] { WantsToQuit(); }},
            {"Popup/DailyLogin", To<DailyLoginPopupDataModel>()},
            {"Popup/DailyReward", To<DailyRewardPopupDataModel>()},
            {"Popup/MonthlyQuests", To<MonthlyQuestsPopupDataModel>()},
            {"Popup/Onboarding", To<OnboardingPopupDataModel>()},
            {"Popup/Energy", To<EnergyPopupDataModel>()},
            {"Popup/InsufficientBalance", [this, money] { Opens(money); }},
            {"Popup/MiniShop", To<MiniShopPopupDataModel>()},
            {"Popup/Feedback", To<FeedbackPopupDataModel>()},
            {"Popup/Setting", To<SettingPopupDataModel>()},
            {"Popup/LogoSelection", To<LogoSelectionPopupDataModel>()},
            {"Popup/KitSelection", To<KitSelectionPopupDataModel>()},
            {"Popup/Rename", To<RenamePopupDataModel>()},
            {"Popup/LeaguePrize", To<LeaguePrizePopupDataModel>()},
            {"Popup/PackInfo", [this] { Opens(std::make_shared<PackInfoPopupDataModel>("PKG_PERM_1", "")); }},
            {"Popup/PlayerCardDetail", [this] { OpensCard(); }},
            {"Popup/OutOfPositionWarning", To<OutOfPositionWarningPopupDataModel>()},
            {"Popup/SoftUpdate", To<SoftUpdatePopupDataModel>()},
            {"Popup/NoConnection", [this, retry] { Opens(retry); }},
            {"Popup/TestAdvert", [this] { WatchesAdvert(); }},
        };
    }

    // The address in the model chooses the flow: "Popup/Energy" would go to the popups, and
    // whatever lacks that prefix to the pages. It is read before the model is moved away. The task
    // is not awaited, so the screen need not be there when this returns.
    void Opens(DataModelPointer screen)
    {
        if (screen->AssetCatalogAddress.startsWith("Popup/"))
            Forget(player.Get<PopupFlow>().ShowAsync(std::move(screen)));
        else
            Forget(player.Get<PageFlow>().ShowAsync(std::move(screen)));
    }

private:
    // For models that can be made without arguments. The model is made when the action runs, so
    // opening a door twice gives two models.
    template <class Model>
    std::function<void()> To()
    {
        return [this] { Opens(std::make_shared<Model>()); };
    }
    // The tab is captured by value, since the action runs long after this call has returned.
    std::function<void()> Tab(MainMenuTab tab)
    {
        return [this, tab] { player.Get<MainMenuNavigator>().RequestTab(tab); };
    }
    // Looks for a view by its type, whereas the player's own Sees is asked here by address. The
    // qualified name is needed to reach the one in Player.
    template <class View>
    View* Finds(double seconds = 20)
    {
        return player.Player::Sees<View>(seconds);
    }

    void WantsToQuit()
    {
        player.Get<MainMenuNavigator>().RequestTab(MainMenuTab::Play);
        ASSERT_TRUE(player.Waits([this] { return player.Sees("Tab/Play"); }));
        // Looks before each press, so a question that has come is not met with another press of
        // the key. After the third press nothing more is awaited here; GoesTo does that.
        for (int tries = 0; tries < 3 && !player.Waits([this] { return player.Sees("Popup/Confirm"); }, 1); ++tries)
            player.PressesBack();
    }
    PackInventoryEntry OwnPack()
    {
        // The server must have the pack before the inventory is refreshed, because front() needs
        // at least one entry.
        player.SwitchServer("packs", {{"code", "PKG_AD_1"}, {"count", 1}});
        return player.Awaits(player.Get<PacksService>().RefreshInventoryAsync({})).Value().front();
    }
    PlayerCardPointer SomeCard()
    {
        // Takes whichever card the map holds first. The snapshot must have at least one player, or
        // there is nothing to dereference.
        return player.Get<SquadSnapshotService>().GetSnapshot()->PlayersByInstanceId().begin()->second;
    }
    void OpensSquadEditor()
    {
        const SquadSnapshotPointer squad = player.Get<SquadSnapshotService>().GetSnapshot();
        // Awaited for its effect alone: its result is dropped, and the plain lookup in the next
        // line is what yields the pointer, tested before use.
        player.Awaits(player.Get<FormationService>().FindFormationAsync(*squad->Club().Club.FormationId, {}));
        const FormationModel* formation = player.Get<FormationService>().FindFormation(*squad->Club().Club.FormationId);
        ASSERT_TRUE(formation);
        Opens(std::make_shared<SquadEditorPageDataModel>(*squad, *formation));
    }
    void OpensChest()
    {
        player.SwitchServer("chests", {{"level", 2}});
        // The boxes are kept because the page, if it has to be opened by hand, is built from the
        // first of them.
        const auto boxes = player.Awaits(player.Get<LuckyBoxService>().RefreshAsync({}));
        // The menu may be quicker and open it by itself.
        if (!player.Waits([this] { return player.Sees("Page/LuckyBoxOpen"); }, 2))
            Opens(std::make_shared<LuckyBoxOpenPageDataModel>(boxes.Value().front()));
    }
    void OpensCard()
    {
        player.Get<MainMenuNavigator>().RequestTab(MainMenuTab::Squad);
        auto* squad = Finds<SquadTabView>();
        ASSERT_TRUE(squad);
        // Searches the field anew at each call, so the card that is tapped is the one standing
        // there after the waits, not one remembered from before.
        const auto card = [squad] { return Player::Find<SquadPlayerElement>(squad->board->fieldContainer); };
        // An element can be there before it has a card, so its id is awaited too.
        ASSERT_TRUE(player.Waits([&] { return card() && card()->CardId(); }));
        QTest::qWait(900); // The cards come in.
        player.Taps(card());
    }

    void WatchesAdvert()
    {
        const AdUnitType& unit = DefaultAdUnitType::PlayerStats;
        // A game that has just started is still fetching its films.
        EXPECT_TRUE(player.Waits([&] { return player.Get<IVideoAdSystem>().IsReadyToShow(unit); }));
        // The watching goes on for as long as the advert does. Awaiting it here would hold up a
        // door that has merely to open.
        Forget(player.Get<RewardedAdWatcher>().WatchAsync(unit, {}));
    }
    void OpensNextMatch()
    {
        LeagueService& league = player.Get<LeagueService>();
        player.Awaits(league.RefreshAsync({}));
        if (!league.NextMatch())
        { // He has left his league, or it is over.
            // These calls go to the server's interface and not through LeagueService, which is
            // therefore refreshed once more before it is asked for the next match. Their own
            // results are not looked at; the ASSERT below catches a league that did not come
            // about.
            player.Awaits(player.Get<ILeagueApi>().ClaimReward({}));
            player.Awaits(player.Get<ILeagueApi>().JoinLeague("azadegan", {}));
            player.Awaits(league.RefreshAsync({}));
        }
        ASSERT_TRUE(league.NextMatch());
        player.ChoosesBestEleven();
        Opens(NextMatchPageBuilder().SetMatch(*league.NextMatch()).Build());
    }
    // Returns after the last tap without waiting for the match. The warning is given one short
    // wait, as it comes only for some line-ups.
    void StartsMatch()
    {
        ASSERT_NO_FATAL_FAILURE(OpensNextMatch());
        auto* page = Finds<NextMatchPageView>();
        ASSERT_TRUE(page && player.Waits([page] { return page->IsStartEnabled(); }));
        player.Taps(page->startButton);
        if (auto* warning = player.Waits([this] { return player.Sees("Popup/OutOfPositionWarning"); }, 1)
                                ? Finds<OutOfPositionWarningPopupView>()
                                : nullptr)
            player.Taps(warning->startMatchButton);
    }
    void KicksOff()
    {
        ASSERT_NO_FATAL_FAILURE(StartsMatch());
        // Twice the usual 20 seconds, since finding an opponent comes before the pitch.
        ASSERT_TRUE(Finds<HUDPageView>(40));
    }
    void ManagesPlayers()
    {
        ASSERT_NO_FATAL_FAILURE(KicksOff());
        auto* pitch = Finds<HUDPageView>();
        // Full opacity is the sign that the button has come in; before that the match is not ready
        // for the tap.
        ASSERT_TRUE(player.Waits([pitch] { return pitch->managePlayersButton->opacity() == 1; }, 30));
        player.Taps(pitch->managePlayersButton);
    }
    void SkipsMatch()
    {
        ASSERT_NO_FATAL_FAILURE(KicksOff());
        auto* pitch = Finds<HUDPageView>();
        ASSERT_TRUE(player.Waits([pitch] { return pitch->managePlayersButton->opacity() == 1; }, 30));
        player.Taps(pitch->skipProgress->skipButton);
        auto* question = Finds<ConfirmPopupView>();
        ASSERT_TRUE(question);
        player.Taps(question->yesButton);
        // Skipping brings the end nearer but not at once: the bar with the result has to be
        // enabled before its button is tapped.
        ASSERT_TRUE(player.Waits([pitch] { return pitch->bottomBar->resultRoot->isEnabled(); }, 60));
        QTest::qWait(500);
        player.Taps(pitch->bottomBar->continueButton);
    }
    void LooksAtLevels()
    {
        ASSERT_NO_FATAL_FAILURE(SkipsMatch());
        auto* result = Finds<ResultPageView>();
        ASSERT_TRUE(result);
        // One tap may not be enough while prizes are still coming in, so it is repeated up to ten
        // times, a second apart. Running out of tries is no failure here; GoesTo notices the
        // missing page.
        for (int tries = 0; tries < 10 && !player.Sees("Page/PlayerLevels"); ++tries)
        {
            QTest::qWait(1000); // The prizes come in.
            player.Taps(result->continueButton);
        }
    }

    Wanderer& player;
};
