/*
 * Puts a league match into moments where a player could get stuck, and checks that a way on
 * remains. The fixture joins a league, restarts and opens the next match, while Spoils makes
 * chosen procedures fail, lag or lose their answers. The first test lets a half end under the skip
 * question and then has the second half refused until he leaves for the menu. The second loses the
 * answer to a start and waits for the league to tell that it is paid. Faults last for a number of
 * answers, so each test lifts them before the step that must succeed.
 */
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/popups/loading/LoadingPopup.h"
#include "services/economy/WalletService.h"
#include "services/match/MatchService.h"
#include "simulation/match/MatchOrchestrator.h"
#include "tests/startup/journeys/SeasonPlayer.h"
#include "ui/mainmenu/play/LeagueSections.h"
#include "ui/match/hud/HUDPageView.h"
#include "ui/match/intro/MatchIntroScreenPageView.h"
#include "ui/match/result/ResultPageView.h"
#include "ui/match/squad/MatchSquadPageView.h"
#include "ui/popups/connection/NoConnectionPopup.h"
#include "ui/prematch/matchmaking/MatchMakingPageView.h"
#include "ui/prematch/nextmatch/NextMatchPageView.h"

namespace {
/// Moments of a match at which the player must not be left without a way on.
struct MatchTroubleJourneyTest : testing::Test
{
    // Starts from the main menu with a league joined. The half second at the end lets the page
    // settle before it is pictured or tapped.
    NextMatchPageView* OpensNextMatch()
    {
        auto* section = player.Sees<ActiveLeagueSectionView>(30);
        EXPECT_TRUE(section && player.Waits([&] { return section->nextMatchButton->isVisible(); }));
        player.Taps(section->nextMatchButton);
        auto* page = player.Sees<NextMatchPageView>();
        EXPECT_TRUE(page && player.Waits([&] { return page->IsStartEnabled(); }));
        QTest::qWait(500);
        return page;
    }
    // Must come first in each test, wrapped in ASSERT_NO_FATAL_FAILURE. The restart lets the app
    // load the league and the lowered energy together.
    void JoinsLeague(const char* name)
    {
        player.name = name;
        player.JoinsAsGuest();
        EXPECT_TRUE(player.Awaits(player.Get<ILeagueApi>().JoinLeague("azadegan", {})).IsSuccess());
        player.SwitchServer("energy", {{"value", 3}}); // Not full, so there is a countdown.
        player.Leave();
        player.Launch();
        ASSERT_TRUE(player.Sees<MainMenuPageView>(30));
        ASSERT_TRUE(player.SeesNo<SplashPageView>());
    }
    /// What becomes of the next answers to one procedure.
    void Spoils(const char* procedure, Json how)
    {
        // The argument is a copy, so the caller's object stays as it was. A later call with times
        // 0 ends the fault for that procedure.
        how["procedure"] = procedure;
        player.SwitchServer("next", how);
    }
    qint64 Energy() { return player.Get<WalletService>().Current()->TryGet("energy")->Value; }
    static bool IsOver(const HUDPageView* page) { return page->bottomBar->resultRoot->isEnabled(); }

    ServerProcess server{TOLVAR_SERVER};
    SeasonPlayer player{server, "match-trouble"};
};
}

TEST_F(MatchTroubleJourneyTest, AHalfEndsUnderAQuestionAndTheNextOneCannotBegin)
{
    ASSERT_NO_FATAL_FAILURE(JoinsLeague("half-time-trouble"));
    NextMatchPageView* ready = OpensNextMatch();
    ASSERT_TRUE(ready);
    player.Taps(ready->startButton);
    auto* page = player.Sees<HUDPageView>(40);
    ASSERT_TRUE(page);
    ASSERT_TRUE(player.Waits([&] { return page->managePlayersButton->opacity() == 1; }, 40));
    auto& match = player.Get<MatchOrchestrator>();
    match.SetSpeedMultiplier(4);
    int minute = 0;
    // Declared after minute and so destroyed before it, which keeps the captured reference valid
    // as long as the subscription lasts.
    const Subscription clock =
        match.ClockChanged.Subscribe([&minute](MatchTime time) { minute = int(ToMinutes(time)); });
    // He asks for the result and looks away.
    ASSERT_TRUE(player.Waits(
        [&] {
            if (auto* squad = player.InSight<MatchSquadPageView>())
                player.TapsIfThere(squad->backButton); // Somebody is hurt and plays on.
            // Both must hold, since the minute can pass 40 while the squad page still covers the
            // HUD.
            return minute >= 40 && player.InSight<HUDPageView>();
        },
        90));
    page = player.InSight<HUDPageView>();
    // Slowed down so that the half does not run out before the question is open; the check below
    // makes sure of it. Then it is sped up again to end underneath.
    match.SetSpeedMultiplier(1);
    player.Taps(page->skipProgress->skipButton);
    ASSERT_TRUE(player.Sees<ConfirmPopupView>());
    ASSERT_FALSE(IsOver(page));
    player.TakesPicture("question");
    match.SetSpeedMultiplier(4);
    ASSERT_TRUE(player.Waits([&] { return IsOver(page); }, 60));
    // The question must go by itself, for nobody answers it here.
    EXPECT_TRUE(player.SeesNo<ConfirmPopupView>(5)) << "there is nothing left to skip";
    QTest::qWait(500);
    player.TakesPicture("half-is-over");
    player.Taps(page->bottomBar->continueButton);

    // The thousand refusals cover both rounds below and the retry after them.
    Spoils("league_play_second_half", {{"status", 502}, {"times", 1000}});
    // After the first refusal he has to be back at the result, because the second round begins
    // there. The second refusal must end in the connection question, or he would go round without
    // end.
    for (const char* picture : {"refused", "refused-again"})
    {
        auto* result = player.Sees<ResultPageView>(40);
        ASSERT_TRUE(result);
        player.Taps(result->continueButton);
        auto* squad = player.Sees<MatchSquadPageView>();
        ASSERT_TRUE(squad);
        player.Taps(squad->startHalfButton);
        ASSERT_TRUE(player.Waits(
            [&] { return player.InSight<NoConnectionPopupView>() || player.InSight<ResultPageView>(); }, 40));
        QTest::qWait(700);
        player.TakesPicture(picture);
    }
    auto* question = player.Sees<NoConnectionPopupView>();
    ASSERT_TRUE(question) << "he would be led in a circle";
    player.Taps(question->retryButton);
    // The retry is refused too, and the question has to stay usable so that its exit can be
    // tapped.
    EXPECT_TRUE(player.Waits([&] { return question->retryButton->IsInteractable(); }, 30));
    player.TakesPicture("still-refused");
    player.Taps(question->exitButton);
    ASSERT_TRUE(player.Sees<MainMenuPageView>());
    EXPECT_TRUE(player.SeesNo<NoConnectionPopupView>());
    QTest::qWait(1000);
    player.TakesPicture("menu");

    // It is played from its beginning, and paid for.
    Spoils("league_play_second_half", {{"times", 0}});
    // Taken after the failed half and before the new start, so the last check concerns the new
    // start alone. Energy may refill meanwhile, hence at least as much and not equal.
    const qint64 energy = Energy();
    ready = OpensNextMatch();
    ASSERT_TRUE(ready);
    player.TakesPicture("paid-already");
    player.Taps(ready->startButton);
    // Matchmaking shows that the match begins anew and does not resume at half-time.
    EXPECT_TRUE(player.Sees<MatchMakingPageView>());
    EXPECT_TRUE(player.Sees<HUDPageView>(40));
    EXPECT_GE(Energy(), energy);
}

TEST_F(MatchTroubleJourneyTest, TheStartCostsNothingMoreOnceTheLeagueTellsThatItIsPaid)
{
    ASSERT_NO_FATAL_FAILURE(JoinsLeague("price"));
    NextMatchPageView* page = OpensNextMatch();
    ASSERT_TRUE(page);
    // Asked of the page each time, so it follows the change from 1 to 0 without the page being
    // opened again.
    const auto price = [&] { return page->StartCost(); };
    EXPECT_EQ(price(), 1);
    EXPECT_TRUE(page->energyPill->IsActive());
    EXPECT_TRUE(page->energyTimerRoot->IsActive());
    player.TakesPicture("before");

    // The start is sent, but its answer is lost, so the page cannot know yet whether he has paid.
    Spoils("league_play_next", {{"drop", true}, {"times", 100}});
    // The league's own answer comes 2.5 seconds late, which leaves time to picture the page before
    // the price changes.
    Spoils("league_get_active", {{"delayMs", 2500}, {"times", 10}});
    player.Taps(page->startButton);
    ASSERT_TRUE(player.SeesNo<LoadingPopupView>(30));
    // Lifted now so that the second tap on start gets its answer.
    Spoils("league_play_next", {{"times", 0}});
    player.TakesPicture("unanswered");
    EXPECT_TRUE(player.Waits([&] { return price() == 0; }, 30));
    EXPECT_FALSE(page->energyPill->IsActive());
    EXPECT_FALSE(page->energyTimerRoot->IsActive()) << "its countdown goes with the pill";
    // Long enough for at least two redraws, none of which may bring the timer back.
    QTest::qWait(2500); // The countdown is drawn anew each second.
    EXPECT_FALSE(page->energyTimerRoot->isVisible());
    player.TakesPicture("paid");
    // The page was never left, so the same button must now start the match at no cost.
    player.Taps(page->startButton);
    EXPECT_TRUE(player.Sees<MatchMakingPageView>());
}
