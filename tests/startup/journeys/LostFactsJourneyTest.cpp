/*
 * Breaks one server procedure at a time and checks that the screen living on its answer offers to
 * ask again. The gaps table pairs a screen with its procedure and with an item that appears once
 * the answer is there. The single test walks the table with one player and one server: it arms the
 * fault, restarts the app where the table says so, opens the screen through Doors, retries in
 * vain, lifts the fault and waits for the item. The fault must be armed before the screen opens,
 * or the answer would already have come.
 */
#include "tests/startup/journeys/Doors.h"
#include "ui/club/appearance/EditTeamAccountPage.h"
#include "ui/common/RetryOffer.h"
#include "ui/league/choice/LeagueElement.h"
#include "ui/league/overview/LeagueRows.h"
#include "ui/rewards/login/DailyLoginPopup.h"
#include "ui/rewards/quests/QuestsPopup.h"
#include "ui/shop/SectionElement.h"
#include "ui/shop/popups/EnergyPopup.h"

namespace {
template <class T>
bool Shows(QQuickItem* canvas)
{
    return Player::Find<T>(canvas) != nullptr;
}

/// What a screen cannot show without one procedure of the server.
struct Gap
{
    // Must match a Doors address letter for letter, since the door is looked up by it. The part
    // after the slash names the picture: "Page/League" gives "League".
    const char* Screen;
    const char* Procedure;
    bool (*IsFilled)(QQuickItem* canvas);
    // Such a fact is asked for before the screen opens, so the fault has to be in place during a
    // fresh launch.
    bool IsAskedAtLaunch = false; // and kept from then on
};
const Gap gaps[]{
    {"Page/League", "leagues_list", Shows<LeagueElement>},
    {"Page/SellPlayers", "cards_owned_list_out_of_squad", Shows<SellPlayerCardElement>},
    {"Page/SquadEditor", "cards_owned_list_out_of_squad", Shows<SquadEditorPlayerCardElement>},
    {"Popup/DailyReward", "quests_get_chain", Shows<QuestElement>},
    {"Popup/MonthlyQuests", "quests_get_chain", Shows<QuestElement>},
    {"Popup/Onboarding", "quests_get_chain", Shows<QuestElement>},
    {"Popup/PlayerCardDetail", "player_condition_get", Shows<PlayerCardDetailStatusTabView>},
    {"Popup/DailyLogin", "daily_login_get", Shows<DailyLoginDayRow>, true},
    {"Page/LeagueOverview", "league_get_table", Shows<RankElement>, true},
    {"Page/EditTeamAccount", "kits_list", Shows<EditTeamAccountGridItem>, true},
    {"Tab/Squad", "userclub_get", Shows<SquadPlayerElement>, true},
    {"Tab/Store", "shop_list", Shows<ShopCellPresenterBase>, true},
    {"Tab/Pack", "shop_list", Shows<ShopCellPresenterBase>, true},
    {"Popup/Energy", "shop_list", Shows<EnergyElementPresenter>, true},
    {"Popup/MiniShop", "shop_list", Shows<ShopCellPresenterBase>, true},
};

}

TEST(LostFactsTest, EveryScreenOffersToAskAgainForWhatDidNotCome)
{
    ServerProcess server{TOLVAR_SERVER};
    Wanderer player{server.Url(), "lost-facts"};
    Doors doors{player};
    player.BeginsInLeague();
    // Searches the canvas anew at each call, so no pointer is kept to an offer that has gone.
    const auto offer = [&] { return Player::Find<RetryOffer>(player.window->Canvas()); };
    const std::vector<Doors::Door> all = doors.All();
    // Holds one Screen of the table, such as Tab/Store, to run that row alone; when unset, all
    // rows run.
    const QString only = qEnvironmentVariable("TOLVAR_SCREEN");
    for (const Gap& gap : gaps)
    {
        if (!only.isEmpty() && only != gap.Screen)
            continue;
        SCOPED_TRACE(gap.Screen);
        // A thousand drops outlast the requests of the launch, the opening and the first retry.
        player.SwitchServer("next", {{"procedure", gap.Procedure}, {"drop", true}, {"times", 1000}});
        if (gap.IsAskedAtLaunch)
            ASSERT_NO_FATAL_FAILURE(player.ComesBack());
        ASSERT_TRUE(player.GoesHome());
        std::ranges::find(all, gap.Screen, &Doors::Door::address)->open();
        const bool isOffered = player.Waits(offer, 20);
        QTest::qWait(600); // The screen has come to rest.
        player.TakesPicture(QString::fromLatin1(gap.Screen).section('/', 1));
        EXPECT_TRUE(isOffered) << qPrintable(player.Screens().join('+'));
        // Without an offer there is nothing to tap, so the next screen gets its turn.
        if (!isOffered)
            continue;
        player.Taps(offer()->Button());
        // The retry is dropped too. The offer must return with a usable button, and no loading
        // popup may stay over it.
        EXPECT_TRUE(player.Waits([&] { return offer() && offer()->Button()->IsInteractable(); }, 20)) << "lost again";
        EXPECT_TRUE(player.SeesNo<LoadingPopupView>());
        // The same procedure without drop takes the place of the fault, so the next request is
        // answered.
        player.SwitchServer("next", {{"procedure", gap.Procedure}});
        if (offer()) // Some come by themselves.
            player.Taps(offer()->Button());
        // Both are needed: an offer that merely vanishes would leave an empty screen.
        EXPECT_TRUE(player.Waits([&] { return !offer() && gap.IsFilled(player.window->Canvas()); }, 5));
        if (HasFailure())
            player.TakesPicture(QString::fromLatin1(gap.Screen).section('/', 1) + "-after");
    }
}
