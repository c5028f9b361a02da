/*
 * Plays league matches through the real screens against a server process of its own. The fixture
 * takes a new club to the pitch, then keeps the running goals and minute through subscriptions to
 * the orchestrator, while the state of the match is read from the HUD page. The tests build on
 * that: one goes through both halves with a substitution, one ends in a forfeit, one loses its
 * server and gets it back. KicksOff must run first, since the other helpers use the page and match
 * pointers it sets.
 */
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "services/league/LeagueApi.h"
#include "services/match/MatchService.h"
#include "simulation/match/MatchOrchestrator.h"
#include "tests/startup/journeys/Player.h"
#include "tests/support/CardsIn.h"
#include "ui/common/squad/SquadBoardView.h"
#include "ui/mainmenu/play/LeagueSections.h"
#include "ui/match/hud/HUDPageView.h"
#include "ui/match/intro/MatchIntroScreenPageView.h"
#include "ui/match/result/ResultPageView.h"
#include "ui/match/squad/MatchSquadPageView.h"
#include "ui/popups/connection/NoConnectionPopup.h"
#include "ui/prematch/nextmatch/NextMatchPageView.h"

namespace {
struct MatchJourneyTest : testing::Test
{
    /// From founding the club to the pitch.
    void KicksOff(int strictness = 0)
    {
        // The league is joined through the API and not by taps. The restart after it makes the
        // menu come up with an active league and its next-match button.
        player.JoinsAsGuest();
        player.SwitchServer("referee", {{"strictness", strictness}});
        EXPECT_TRUE(player.Awaits(player.Get<ILeagueApi>().JoinLeague("azadegan", {})).IsSuccess());
        player.Leave();
        player.Launch();
        EXPECT_TRUE(player.Sees<MainMenuPageView>(30));
        EXPECT_TRUE(player.SeesNo<SplashPageView>());
        player.Taps(player.Sees<ActiveLeagueSectionView>()->nextMatchButton);
        auto* ready = player.Sees<NextMatchPageView>();
        EXPECT_TRUE(player.Waits([&] { return ready->IsStartEnabled(); }));
        player.Taps(ready->startButton);
        // Fetched after the relaunch, so it belongs to the app now running. The subscriptions
        // start before the HUD is awaited, so goals and minutes are counted from the start.
        match = &player.Get<MatchOrchestrator>();
        scores = match->GoalScored.Subscribe([this](const MatchGoal&) { ++goals; });
        clock = match->ClockChanged.Subscribe([this](MatchTime time) { minute = int(ToMinutes(time)); });
        page = player.Sees<HUDPageView>(40);
        // Fatal, because the helpers dereference page. An ASSERT leaves just this function, which
        // is why the tests wrap the call in ASSERT_NO_FATAL_FAILURE.
        ASSERT_TRUE(page);
    }
    // The button fades in when play begins; a part-way opacity does not count yet.
    bool IsPlaying() const { return page->managePlayersButton->opacity() == 1; }
    // True at the end of a half as well as at full time, since the bottom bar shows its result
    // both times.
    bool IsOver() const { return page->bottomBar->resultRoot->isEnabled(); }
    void PlaysFast()
    {
        player.Taps(page->speedPopup->openButton);
        QTest::qWait(200);
        player.Taps(page->speedPopup->quadButton);
        EXPECT_EQ(match->SpeedMultiplier(), 4);
    }
    /// Every goal is a picture, for whoever scores. A man who is badly hurt plays on.
    void WatchesUntil(int end)
    {
        QElapsedTimer timer;
        timer.start();
        // Stops at the given minute or at the end of the half, whichever comes first. Goals scored
        // before the call are not pictured again, as seen starts from the present count.
        for (int seen = goals; !IsOver() && minute < end;)
        {
            // Ninety seconds of real time for one call, so a halted clock fails the test and does
            // not hang it.
            ASSERT_LT(timer.elapsed(), 90000) << "the match stands still at minute " << minute;
            QTest::qWait(50);
            // An injury opens the squad page by itself. Going back without a change keeps the man
            // on, and page is then taken anew from the HUD that returns.
            if (Player::Find<MatchSquadPageView>(player.window->Canvas()))
            {
                auto* squad = player.Sees<MatchSquadPageView>();
                player.TakesPicture("injured");
                player.Taps(squad->backButton);
                page = player.Sees<HUDPageView>();
            }
            if (goals == seen)
                continue;
            // Noted before the wait, so a goal that falls within these 900 ms still differs from
            // seen on the next round.
            seen = goals;
            QTest::qWait(900);
            player.TakesPicture(QStringLiteral("goal-%1").arg(seen));
        }
    }

    // Tapping skip merely asks; the match is skipped after the yes.
    void Skips()
    {
        player.Taps(page->skipProgress->skipButton);
        auto* question = player.Sees<ConfirmPopupView>();
        ASSERT_TRUE(question);
        player.TakesPicture("skip-prompt");
        player.Taps(question->yesButton);
    }
    // Needs the half to be over, as it goes on from the bottom bar. Gives null if the result page
    // does not come, so callers check it.
    ResultPageView* LooksAtResult(const QString& picture)
    {
        player.Taps(page->bottomBar->continueButton);
        auto* result = player.Sees<ResultPageView>();
        QTest::qWait(1500);
        player.TakesPicture(picture);
        return result;
    }

    // The order matters: the player is built from the server's address, and members are destroyed
    // in reverse, so the subscriptions go before the player and the player before the server.
    ServerProcess server{TOLVAR_SERVER};
    Player player{server.Url(), "match"};
    HUDPageView* page = nullptr;
    MatchOrchestrator* match = nullptr;
    Subscription scores, clock;
    int goals = 0;
    int minute = 0;
};
}

TEST_F(MatchJourneyTest, AMatchWithASubstituteSkippedFromItsSecondHalf)
{
    ASSERT_NO_FATAL_FAILURE(KicksOff());
    player.TakesPicture("walk-on");
    ASSERT_TRUE(player.Waits([&] { return IsPlaying(); }, 30));
    QTest::qWait(3000);
    player.TakesPicture("play");
    player.Taps(page->tabBar->statsButton);
    QTest::qWait(400);
    player.TakesPicture("statistics");
    player.Taps(page->tabBar->playersButton);
    player.Taps(page->speedPopup->openButton);
    QTest::qWait(200);
    player.TakesPicture("speeds");
    PlaysFast();
    // Returns at minute 12, early enough to leave most of the first half for the substitution.
    WatchesUntil(12);

    // Somebody fresh for the last man of the eleven.
    MatchService& service = player.Get<MatchService>();
    // The watch may end just after a goal, and its overlay must be gone before the button is
    // tapped.
    ASSERT_TRUE(player.Waits([&] { return !page->goalOverlay->root->IsActive(); }));
    player.Taps(page->managePlayersButton);
    auto* squad = player.Sees<MatchSquadPageView>();
    ASSERT_TRUE(squad);
    // Kept to show that the clock rests while he chooses. Three minutes of slack are allowed:
    // paused at 12, it may read 15 at most.
    const int paused = minute;
    // Counted from zero, so this is the eleventh man on the field, and the one below is the second
    // on the bench.
    SquadPlayerElement* out = CardsIn(squad->board->fieldContainer).at(10);
    SquadPlayerElement* in = CardsIn(squad->board->benchContainer).at(1);
    ASSERT_TRUE(out && in);
    // Read before the drag, while the element still stands for the man on the bench.
    const int card = in->CardId();
    player.Drags(in, out);
    player.TakesPicture("squad");
    player.Taps(squad->confirmButton);
    ASSERT_TRUE(player.Waits([&] { return service.UsedSubstitutions() == 1; }));
    EXPECT_LE(minute, paused + 3) << "the match has waited";
    // After confirming, the page may close by itself or stay with its back button; the tap is for
    // the second case.
    if (player.Waits([&] { return squad->backButton->isVisible() && squad->isVisible(); }, 2))
        player.Taps(squad->backButton);
    page = player.Sees<HUDPageView>();
    ASSERT_TRUE(page);
    // Exactly one: zero would mean the change was lost, two that he stands in the eleven twice.
    EXPECT_EQ(std::ranges::count(service.CurrentXi(), card), 1);
    QTest::qWait(500);
    player.TakesPicture("substituted");
    // A first half does not get to minute 100, so this watches until the half is over, as the next
    // line demands.
    WatchesUntil(100);
    ASSERT_TRUE(IsOver());
    QTest::qWait(500);
    player.TakesPicture("half-time");

    const ResultPageView* result = LooksAtResult("half-time-result");
    ASSERT_TRUE(result);
    player.Taps(result->continueButton);
    squad = player.Sees<MatchSquadPageView>();
    ASSERT_TRUE(squad);
    player.Taps(squad->startHalfButton);
    ASSERT_TRUE(player.Sees<MatchIntroScreenPageView>());
    // The intro plays again before the second half and must leave by itself; only then is the HUD
    // taken anew.
    ASSERT_TRUE(player.SeesNo<MatchIntroScreenPageView>(20));
    page = player.Sees<HUDPageView>();
    ASSERT_TRUE(player.Waits([&] { return IsPlaying(); }, 30));
    WatchesUntil(55);
    ASSERT_TRUE(player.Waits([&] { return !page->goalOverlay->root->IsActive(); }));
    player.TakesPicture("second-half");
    ASSERT_NO_FATAL_FAILURE(Skips());
    QTest::qWait(300);
    player.TakesPicture("skipping");
    ASSERT_TRUE(player.Waits([&] { return IsOver(); }, 30));
    QTest::qWait(500);
    player.TakesPicture("full-time");
    EXPECT_EQ(page->bottomBar->resultTitle->Text(), QStringLiteral("پایان بازی"));
    EXPECT_TRUE(service.IsLocked());
    ASSERT_TRUE(LooksAtResult("result"));
    // Two halves and a skip still make one match: it starts once, ends once, and skipping does not
    // count as abandoning.
    EXPECT_EQ(player.Told(R"("appStats":"event","name":"match_start")").size(), 1);
    EXPECT_EQ(player.Told(R"("appStats":"event","name":"match_end")").size(), 1);
    EXPECT_EQ(player.Told(R"("appStats":"event","name":"match_abandon")").size(), 0);
}

TEST_F(MatchJourneyTest, AMatchWithTooFewMenIsLostBeforeItsTime)
{
    player.name = "match-forfeit";
    // The referee is set to strictness 5 before the match is made; the other tests leave it at 0.
    // The forfeit expected below rests on this.
    ASSERT_NO_FATAL_FAILURE(KicksOff(5));
    ASSERT_TRUE(player.Waits([&] { return IsPlaying(); }, 30));
    ASSERT_NO_FATAL_FAILURE(Skips());
    ASSERT_TRUE(player.Waits([&] { return IsOver(); }, 60));
    QTest::qWait(500);
    player.TakesPicture("full-time");
    const ResultPageView* result = LooksAtResult("result");
    ASSERT_TRUE(result);
    EXPECT_TRUE(result->resultHeader->forfeitNotice->IsActive());
    // The header shows the minute at which the match broke off, not full time: a forfeit in minute
    // 37 reads 37:00.
    EXPECT_EQ(result->resultHeader->timeText->Text(), QStringLiteral("%1:00").arg(match->ForfeitMinute()));
}

TEST_F(MatchJourneyTest, TheServerDiesInTheMiddleAndComesBack)
{
    player.name = "match-offline";
    ASSERT_NO_FATAL_FAILURE(KicksOff());
    ASSERT_TRUE(player.Waits([&] { return IsPlaying(); }, 30));
    // The player holds the address he was built with, so the server must come back on the same
    // port.
    const quint16 port = server.port;
    server.Kill();
    ASSERT_NO_FATAL_FAILURE(Skips());
    auto* popup = player.Sees<NoConnectionPopupView>(60);
    ASSERT_TRUE(popup);
    player.TakesPicture("asks");
    player.Taps(popup->retryButton);
    // The button locks while a try is under way. Being usable again means that the try has failed,
    // and the match must still not count as over.
    ASSERT_TRUE(player.Waits([&] { return popup->retryButton->IsInteractable(); }, 30));
    EXPECT_FALSE(IsOver());
    server.Start(TOLVAR_SERVER, port);
    // The question goes with each tap, and comes again while the line is still down.
    for (int tries = 0; tries < 60 && !IsOver(); ++tries)
    {
        if (popup->isVisible() && popup->retryButton->IsInteractable())
            player.Taps(popup->retryButton);
        player.Waits([&] { return IsOver(); }, 1);
    }
    ASSERT_TRUE(IsOver());
    QTest::qWait(500);
    player.TakesPicture("full-time");
    EXPECT_TRUE(player.Get<MatchService>().IsLocked());
}
