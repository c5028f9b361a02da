#include "foundation/popups/confirm/ConfirmPopup.h"
#include "services/league/LeagueApi.h"
#include "services/match/MatchService.h"
#include "simulation/match/MatchOrchestrator.h"
#include "tests/startup/journeys/Player.h"
#include "ui/mainmenu/play/LeagueSections.h"
#include "ui/match/hud/HUDPageView.h"
#include "ui/prematch/nextmatch/NextMatchPageView.h"
#include "ui/prematch/warning/OutOfPositionWarningPopup.h"

namespace {
struct MatchJourneyTest : testing::Test
{
    /// From founding the club to the pitch.
    HUDPageView* KicksOff()
    {
        player.JoinsAsGuest();
        EXPECT_TRUE(player.Awaits(player.Get<ILeagueApi>().JoinLeague("azadegan", {})).IsSuccess());
        player.Leave();
        player.Launch();
        EXPECT_TRUE(player.Sees<MainMenuPageView>(30));
        EXPECT_TRUE(player.SeesNo<SplashPageView>());
        player.Taps(player.Sees<ActiveLeagueSectionView>()->nextMatchButton);
        auto* page = player.Sees<NextMatchPageView>();
        EXPECT_TRUE(player.Waits([&] { return page->IsStartEnabled(); }));
        player.Taps(page->startButton);
        match = &player.Get<MatchOrchestrator>();
        scores = match->GoalScored.Subscribe([this](const MatchGoal&) { ++goals; });
        return player.Sees<HUDPageView>(40);
    }
    bool IsPlaying(const HUDPageView* page) { return page->managePlayersButton->opacity() == 1; }

    ServerProcess server{TOLVAR_SERVER};
    Player player{server.Url(), "match"};
    MatchOrchestrator* match = nullptr;
    Subscription scores;
    int goals = 0;
};
}

TEST_F(MatchJourneyTest, AHalfWatched)
{
    HUDPageView* page = KicksOff();
    ASSERT_TRUE(page);
    player.TakesPicture("walk-on");
    ASSERT_TRUE(player.Waits([&] { return IsPlaying(page); }, 30));
    QTest::qWait(3000);
    player.TakesPicture("play");
    player.Taps(page->tabBar->statsButton);
    QTest::qWait(400);
    player.TakesPicture("statistics");
    player.Taps(page->tabBar->playersButton);
    player.Taps(page->speedPopup->openButton);
    QTest::qWait(200);
    player.TakesPicture("speeds");
    player.Taps(page->speedPopup->quadButton);
    EXPECT_EQ(match->SpeedMultiplier(), 4);
    for (int seen = 0; !page->bottomBar->resultRoot->isEnabled();)
    {
        QTest::qWait(50);
        if (goals > seen)
        {
            QTest::qWait(900);
            player.TakesPicture(QStringLiteral("goal-%1").arg(seen = goals));
        }
    }
    QTest::qWait(500);
    player.TakesPicture("half-time");
}
