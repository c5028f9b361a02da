/*
 * Plays the league as a guest would, by tapping views of the running game against a server process
 * that the fixture starts. The first test chooses a league, plays match after match until the
 * season is no longer active, and claims the prize. The second joins through the service, restarts
 * the game and leaves again. Each step needs the screen that the step before it left behind, so
 * most lookups are asserted and end the test at once. Pictures are taken along the way, after
 * short waits for the animations.
 */
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "services/club/ClubService.h"
#include "tests/startup/journeys/Player.h"
#include "ui/mainmenu/club/ClubTab.h"
#include "ui/mainmenu/play/PlayTab.h"
#include "ui/currency/CurrencyHeader.h"
#include "ui/league/choice/LeaguePage.h"
#include "ui/league/overview/LeagueOverviewPage.h"
#include "ui/league/prize/LeaguePrizePopup.h"
#include "ui/league/result/LeagueResultPage.h"

namespace {
struct LeagueJourneyTest : testing::Test
{
    void FoundsClub()
    {
        player.JoinsAsGuest();
        player.SwitchServer("lifetimes", {{"energyIntervalMs", 1}}); // or he could not play a season in a minute
    }
    template <class T>
    T& Get()
    {
        return player.Get<T>();
    }
    template <class T>
    T Wait(Task<T> task)
    {
        return player.Awaits(std::move(task));
    }
    // Expects only that the refresh ends. What it brought is judged by the caller, through the
    // state of the service.
    void RefreshLeague()
    {
        const auto refresh = Get<LeagueService>().RefreshAsync({});
        EXPECT_TRUE(player.Waits([&] { return refresh.IsDone(); }));
    }
    /// The menu has no door to the league yet.
    template <class View>
    View* Opens(DataModelPointer page)
    {
        // Nobody waits for the task of showing the page; that the view turns up is the proof. The
        // caller must check the returned view for null before he uses it.
        Forget(Get<PageFlow>().ShowAsync(std::move(page)));
        View* view = player.Sees<View>();
        QTest::qWait(700); // Its pictures come.
        return view;
    }
    // Refreshes the league after the match, so that whoever reads State() next sees the week that
    // was just played.
    void PlaysMatch()
    {
        player.PlaysMatch();
        RefreshLeague();
    }
    // Must stand before the player: members are built in this order, and the player needs the
    // address of a server that exists. They are destroyed the other way round, so the server
    // outlives him.
    ServerProcess server{TOLVAR_SERVER};
    Player player{server.Url(), "league"};
};
}

TEST_F(LeagueJourneyTest, APlayerJoinsALeagueFollowsItAndTakesTheSeasonsPrize)
{
    FoundsClub();
    auto* tab = player.Sees<PlayTabView>();
    ASSERT_TRUE(tab);
    player.TakesPicture("no-league");
    player.Taps(tab->noLeagueSection->selectLeagueButton);
    auto* choice = player.Sees<LeaguePageView>();
    ASSERT_TRUE(choice);
    QTest::qWait(700); // Its pictures come.
    player.TakesPicture("choice");
    // Looks the card up at each use instead of keeping a pointer. The cast gives null if the child
    // at that place is no LeagueElement.
    const auto card = [&](int index) {
        return qobject_cast<LeagueElement*>(choice->listContent->childItems().at(index));
    };
    // The second card comes first because the server refuses it. The page must stay open with its
    // error, since the first card is then chosen on the same page.
    card(1)->Click();
    QTest::qWait(500);
    player.TakesPicture("choice-second");
    player.Taps(card(1)->selectButton); // The server does not let him.
    ASSERT_TRUE(player.Waits([&] { return choice->errorText->IsActive(); }));
    QTest::qWait(700); // The loading sign goes.
    player.TakesPicture("choice-refused");
    card(0)->Click();
    QTest::qWait(500);
    player.Taps(card(0)->selectButton);
    ASSERT_TRUE(player.SeesNo<LeaguePageView>());
    ASSERT_TRUE(player.Sees<MainMenuPageView>());
    QTest::qWait(1500); // The crest is stamped onto its plinth.
    player.TakesPicture("season");
    // The tab was found before he had a league and is used until the season is over, so the play
    // tab's view has to live on beneath the pages that are opened over it.
    EXPECT_TRUE(tab->activeSection->IsActive());
    player.Taps(tab->activeSection->view->tableButton);
    ASSERT_TRUE(player.Sees<LeagueOverviewPageView>());
    player.PressesBack();
    ASSERT_TRUE(player.SeesNo<LeagueOverviewPageView>());

    PlaysMatch();
    const LeagueService& league = Get<LeagueService>();
    auto* overview = Opens<LeagueOverviewPageView>(std::make_shared<LeagueOverviewPageDataModel>(6, false, true));
    ASSERT_TRUE(overview);
    QTest::qWait(1500); // His row goes to its new place.
    player.TakesPicture("standings");
    player.Taps(overview->fixturesTabButton);
    QTest::qWait(700);
    player.TakesPicture("fixtures");
    player.Taps(overview->prizeButton);
    auto* prizes = player.Sees<LeaguePrizePopupView>();
    ASSERT_TRUE(prizes);
    player.TakesPicture("prizes");
    player.PressesBack();
    ASSERT_TRUE(player.SeesNo<LeaguePrizePopupView>());
    player.PressesBack();
    ASSERT_TRUE(player.SeesNo<LeagueOverviewPageView>());
    // A fatal failure inside a called method only leaves that method. This macro makes it end the
    // test as well, here and in the loop below.
    ASSERT_NO_FATAL_FAILURE(player.OpensLuckyBoxes());

    // The reference is to the living service, and PlaysMatch refreshes it, so the condition is
    // read anew after each match. Without that refresh the loop would not see the season end.
    while (league.State() == LeagueDisplayState::Active)
        ASSERT_NO_FATAL_FAILURE(PlaysMatch());
    auto* menu = player.Sees<MainMenuPageView>();
    player.Taps(menu->clubTabButton);
    auto* club = player.Sees<ClubTabView>();
    ASSERT_TRUE(club);
    player.TakesPicture("club");
    player.Taps(menu->playTabButton);
    ASSERT_NO_FATAL_FAILURE(player.OpensLuckyBoxes());
    QTest::qWait(1500);
    player.TakesPicture("over");
    // From here to the claimed prize the pages are shown in a window of 9 to 16. The wait gives
    // them time to lay themselves out again.
    player.window->resize(900, 1600);
    QTest::qWait(300);
    player.Taps(tab->finishedSection->resultButton);
    overview = player.Sees<LeagueOverviewPageView>();
    ASSERT_TRUE(overview);
    player.TakesPicture("finished");
    player.Taps(overview->continueButton);
    auto* result = player.Sees<LeagueResultPageView>();
    ASSERT_TRUE(result);
    QTest::qWait(500);
    player.TakesPicture("result");
    // Read before the claim, because afterwards he is in no league. Rank 3 still expects the icon,
    // rank 4 expects it hidden.
    const int rank = league.Current()->UserRow->Rank;
    EXPECT_EQ(result->rankIcon->IsActive(), rank <= 3);
    player.Taps(result->claimButton);
    ASSERT_TRUE(player.Waits([&] { return league.State() == LeagueDisplayState::NoLeague; }));
    QTest::qWait(250);
    player.TakesPicture("claim");
    ASSERT_TRUE(player.SeesNo<LeagueResultPageView>());
    ASSERT_TRUE(player.Sees<MainMenuPageView>());
}

TEST_F(LeagueJourneyTest, AReturningPlayerLeavesHisLeague)
{
    FoundsClub();
    // Joins without the pages, as this test is about coming back and leaving.
    EXPECT_TRUE(Wait(Get<LeagueService>().JoinLeagueAsync(QStringLiteral("azadegan"), {})).IsSuccess());
    player.Leave();
    player.Launch();
    ASSERT_TRUE(player.Sees<MainMenuPageView>());
    ASSERT_TRUE(player.SeesNo<SplashPageView>());
    // Nobody has opened the overview since the launch, yet it must already lie in the cache once
    // the splash page is gone. The services are fetched anew with Get here, not kept from before
    // the restart.
    EXPECT_TRUE(Get<PageFlow>().TryGetCached(QString::fromLatin1(LeagueOverviewPageDataModel::ADDRESS)));
    auto* overview = Opens<LeagueOverviewPageView>(std::make_shared<LeagueOverviewPageDataModel>());
    ASSERT_TRUE(overview);
    player.Taps(overview->leaveButton);
    auto* question = player.Sees<ConfirmPopupView>();
    ASSERT_TRUE(question);
    player.TakesPicture("leave");
    // In this question it is noButton that leaves the league: after it the overview must close and
    // the state must be NoLeague.
    player.Taps(question->noButton);
    ASSERT_TRUE(player.SeesNo<LeagueOverviewPageView>());
    EXPECT_EQ(Get<LeagueService>().State(), LeagueDisplayState::NoLeague);
}
