/*
 * Tests the next-match page against a server whose replies the tests write: which match it shows,
 * which verdict it believes, how checks are mended and what a start has to pass. Verdict, Hurt and
 * Refusal build the replies, and the stage's table serves them by procedure name. A test changes
 * that table, triggers a question through a tap, a service refresh or the passing of time, lets
 * time run and then reads the page. Request counts are part of the checks, since asking too often
 * is as wrong here as not asking.
 */
#include "tests/ui/prematch/PrematchStage.h"
#include "ui/prematch/warning/OutOfPositionWarningPopup.h"

#include <gtest/gtest.h>

namespace {
// The checks default to an empty array, which stands for a verdict with nothing to list.
Json Verdict(int readiness, bool canStart, const Json& checks = Json::array())
{
    return {{"readiness", readiness}, {"band", "good"}, {"canStart", canStart}, {"checks", checks}};
}
Json Hurt(int cost)
{
    return {{"code", "injured"},
            {"passed", false},
            {"text", "بعضی افراد ترکیب اصلی مصدومیت دارند."},
            {"severity", "blocking"},
            {"fix", {{"kind", "heal_severe"}, {"currency", "health_point"}, {"cost", cost}}}};
}
// A refusal travels as an ordinary reply body with an __error object; the key inside is what the
// page's reactions depend on in the tests below.
Json Refusal(const char* key)
{
    return {{"__error", {{"code", "CONFLICT"}, {"key", key}}}};
}

struct NextMatchPageTest : testing::Test, PrematchStage
{
    // Defaults that a test overrides before Open: the line-up may start, but the server refuses
    // the start itself, so no test goes on to a match by accident.
    NextMatchPageTest()
    {
        replies["league_get_prematch"] = Verdict(90, true);
        replies["league_play_next"] = Refusal("leagues.player_suspended");
    }
    // An empty string means that no toast is on screen. One from an earlier step is still found
    // until it has gone.
    QString Toast() const
    {
        const auto* toast = Find<ToastPopupView>();
        return toast ? toast->messageText->Text() : QString();
    }
    // Takes only visible rows, in the order of the container. Fetch them again after a new
    // verdict, because the rows may have been drawn anew.
    std::vector<PreMatchIssueElement*> Checks(const NextMatchPageView* page) const
    {
        std::vector<PreMatchIssueElement*> checks;
        for (QQuickItem* item : page->issueContainer->childItems())
            if (auto* check = qobject_cast<PreMatchIssueElement*>(item); check && check->isVisible())
                checks.push_back(check);
        return checks;
    }
};
}

TEST_F(NextMatchPageTest, ThePageFollowsTheLeague)
{
    NextMatchPageView* page = Open();
    ASSERT_TRUE(page);
    page->drawer->SetOpen(true, false);
    const QColor own = page->homePanel->ClubColor();
    // Writes the league's state and its next match, then refreshes the league service, which is
    // how the page hears of it. A verdict meant for the new match must be in the table before this
    // is called.
    const auto hearsOf = [&](const Json& next, int status = 0) {
        replies["league_get_active"] = Json(ActiveLeagueStatus());
        replies["league_get_active"]["status"] = status;
        replies["league_get_next_match"] = next;
        Forget(world.container.Get<LeagueService>().RefreshAsync({}));
        Pass(0.6);
    };
    // The match that was left has ended: another opponent, and men who are tired of it.
    NextMatch next{.Week = 4, .Home = {.Name = "سرخ", .PrimaryColorHex = "#C81E3A"}};
    replies["league_get_prematch"] = Verdict(20, false, Json::array({Hurt(3)}));
    hearsOf(Json(next));
    EXPECT_EQ(page->homePanel->ClubColor(), QColor("#C81E3A"));
    // The club was at home in week 3; now the opponent is, so the club's own colour has to move to
    // the away side.
    EXPECT_EQ(page->awayPanel->ClubColor(), own);
    EXPECT_EQ(Checks(page).size(), 1u);
    EXPECT_FALSE(page->IsStartEnabled());
    Save("next-match-moved-on");

    // The same match, which only costs nothing any more.
    const int judged = Asked("league_get_prematch");
    hearsOf(Json(next));
    // Hearing of the same match again must not cost another question.
    EXPECT_EQ(Asked("league_get_prematch"), judged);

    // The same week of another season.
    next.Home = {.Name = "سبز", .PrimaryColorHex = "#0A7D3C"};
    hearsOf(Json(next));
    EXPECT_EQ(page->homePanel->ClubColor(), QColor("#0A7D3C"));

    hearsOf(nullptr, int(LeagueStatus::Finished));
    EXPECT_EQ(opened["Page/MainMenu"], 1) << "there is no match to wait for";
}

TEST_F(NextMatchPageTest, OnlyTheLatestVerdictCounts)
{
    // Leaves the questions unanswered, so that two can be open at once and be answered in the
    // wrong order.
    waiting = {"league_get_prematch"};
    NextMatchPageView* page = Open();
    ASSERT_TRUE(page);
    EXPECT_FALSE(page->IsStartEnabled());
    page->teamManagementButton->Click();
    Pass(0.1);
    page->startTabButton->Click();
    Pass(0.1);
    EXPECT_EQ(Asked("league_get_prematch"), 2) << "the line-up may be another now";
    // Index 1 is the second open question, the newer one. The older is answered afterwards with a
    // readiness of 10 and must change nothing: the bar stays at 80 / 100 = 0.8.
    Answer("league_get_prematch", Verdict(80, true), 1);
    Pass(0.1);
    EXPECT_TRUE(page->IsStartEnabled());
    Answer("league_get_prematch", Verdict(10, false, Json::array({Hurt(3)})));
    Pass(0.5);
    EXPECT_TRUE(page->IsStartEnabled());
    EXPECT_NEAR(page->readinessBar->Fill(), 0.8, 0.001);
}

TEST_F(NextMatchPageTest, WithoutAVerdictTheServerDecidesAtTheStart)
{
    // When the verdict itself cannot be had, the start stays open and the player is told by a
    // toast.
    replies["league_get_prematch"] = Refusal("common.internal");
    NextMatchPageView* page = Open();
    EXPECT_TRUE(page->IsStartEnabled());
    EXPECT_TRUE(Checks(page).empty());
    EXPECT_NE(Toast(), "");
}

TEST_F(NextMatchPageTest, ASquadThatDidNotComeIsAskedForAgain)
{
    replies["userclub_get"] = Refusal("common.internal");
    NextMatchPageView* page = Open();
    ASSERT_TRUE(page);
    Save("next-match-not-loaded");
    ASSERT_TRUE(page->retry->IsActive());
    // Without an entry in the table the call falls through to the stage's usual server, which has
    // a squad to give.
    replies.erase("userclub_get");
    Tap(page->retry->Button());
    Pass(0.3);
    EXPECT_FALSE(page->retry->IsActive());
    EXPECT_EQ(page->playerContainer->childItems().size(), 11);
}

TEST_F(NextMatchPageTest, AFixTakesTwoTapsAndItsVerdictBeatsAnOlderQuestion)
{
    replies["league_get_prematch"] = Verdict(20, false, Json::array({Hurt(3)}));
    NextMatchPageView* page = Open();
    page->drawer->SetOpen(true, false);
    Pass(0.1);
    Save("next-match-hurt");
    ASSERT_EQ(Checks(page).size(), 1u);
    // The first tap only arms the button, since this fix costs points; nothing is sent yet.
    Checks(page)[0]->fixButton->Click();
    Pass(0.1);
    EXPECT_TRUE(Checks(page)[0]->IsArmed());
    EXPECT_EQ(Asked("league_prematch_fix"), 0);

    // Somebody asks again meanwhile.
    waiting = {"league_get_prematch"};
    page->teamManagementButton->Click();
    page->startTabButton->Click();
    Pass(0.1);
    Answer("league_get_prematch", Verdict(20, false, Json::array({Hurt(3)})));
    Pass(0.1);
    EXPECT_FALSE(Checks(page)[0]->IsArmed()) << "what is drawn anew is to be looked at anew";
    Checks(page)[0]->fixButton->Click();
    // Questions for a verdict are still left waiting here, so only the verdict in the fix's own
    // reply can enable the start and clear the checks.
    replies["league_prematch_fix"] = Verdict(90, true);
    Checks(page)[0]->fixButton->Click();
    Pass(0.3);
    EXPECT_EQ(Asked("league_prematch_fix"), 1);
    EXPECT_TRUE(page->IsStartEnabled());
    EXPECT_TRUE(Checks(page).empty());
}

TEST_F(NextMatchPageTest, ALineupThatWasMendedWithoutAnAnswerIsJudgedAnew)
{
    Json fault = Hurt(100);
    // Turns the injury into a fault that is mended by optimizing the line-up for money.
    fault["fix"] = {{"kind", "optimize"}, {"currency", "money"}, {"cost", 100}};
    replies["league_get_prematch"] = Verdict(20, false, Json::array({fault}));
    NextMatchPageView* page = Open();
    page->drawer->SetOpen(true, false);
    Pass(0.1);
    ASSERT_EQ(Checks(page).size(), 1u);
    // The call is answered, but with a bare string where an object would be expected. The page
    // cannot tell from it what became of the line-up and has to ask for a new verdict, which is
    // set to a good one before the tap.
    replies["userclub_optimize_lineup"] = "damaged";
    replies["league_get_prematch"] = Verdict(90, true);
    // A single tap sends this one; unlike the healing above, optimizing is not armed first.
    Checks(page)[0]->fixButton->Click();
    Pass(5);
    EXPECT_EQ(Asked("userclub_optimize_lineup"), 1);
    EXPECT_TRUE(Checks(page).empty());
    EXPECT_TRUE(page->IsStartEnabled());
}

TEST_F(NextMatchPageTest, TheStartPassesItsGatesInOrder)
{
    // A verdict that forbids it: nothing is asked, and nobody is told in words.
    replies["league_get_prematch"] = Verdict(20, false, Json::array({Hurt(3)}));
    NextMatchPageView* page = Open();
    page->startButton->Click();
    Pass(0.2);
    EXPECT_EQ(Asked("league_play_next"), 0);
    EXPECT_EQ(Toast(), "");

    // Then men out of position, then energy, then the server.
    replies["league_get_prematch"] = Verdict(90, true);
    // Changing the table alone does nothing until the wallet is refreshed. The trip to the team
    // tab and back then makes the page ask for the new verdict.
    replies["wallet_get"]["energy"]["value"] = 0;
    Forget(world.container.Get<WalletService>().RefreshAsync({}));
    page->teamManagementButton->Click();
    page->startTabButton->Click();
    Pass(0.2);
    // Presses start and, where the warning about men out of position comes up, confirms it, so the
    // attempt reaches the gates behind it.
    const auto goOn = [&] {
        page->startButton->Click();
        Pass(0.6);
        if (const auto* warning = Find<OutOfPositionWarningPopupView>())
            warning->startMatchButton->Click();
        Pass(0.6);
    };
    goOn();
    EXPECT_EQ(opened["Popup/Energy"], 1);
    EXPECT_EQ(Asked("league_play_next"), 0);
    // Closes popup after popup until none is left, so the next attempt starts from the bare page.
    while (world.popups.TryCloseActive())
        Pass(0.4);

    replies["wallet_get"]["energy"]["value"] = 5;
    Forget(world.container.Get<WalletService>().RefreshAsync({}));
    Pass(0.1);
    // What each refusal leads to: lacking funds open the energy popup without a toast, a
    // suspension is only told, and a severe injury is told and also makes the page ask for a new
    // verdict.
    const struct
    {
        const char* refusal;
        bool opensEnergy;
        bool isTold;
        bool asksAgain;
    } cases[] = {{"economy.insufficient_funds", true, false, false},
                 {"leagues.player_suspended", false, true, false},
                 {"leagues.xi_has_severe_injury", false, true, true}};
    for (const auto& one : cases)
    {
        SCOPED_TRACE(one.refusal);
        replies["league_play_next"] = Refusal(one.refusal);
        // The counters run on through the whole test, so each case compares with their state just
        // before its attempt.
        const int verdicts = Asked("league_get_prematch");
        const int energies = opened["Popup/Energy"];
        goOn();
        EXPECT_EQ(opened["Popup/Energy"] - energies, int(one.opensEnergy));
        EXPECT_EQ(Toast() != "", one.isTold);
        EXPECT_EQ(Asked("league_get_prematch") - verdicts, int(one.asksAgain));
        while (world.popups.TryCloseActive())
            Pass(0.4);
        Pass(5); // The toast goes.
    }
}

TEST_F(NextMatchPageTest, EachMomentThatPassesIsAskedAboutOnce)
{
    // The recovery time is given in seconds and the energy's in milliseconds, hence the division
    // here and the factor of 1000 below.
    const qint64 now = ServerRoad::start / 1000;
    Json verdict = Verdict(20, false, Json::array({Hurt(3)}));
    verdict["naturalRecoveryAt"] = now + 3;
    replies["league_get_prematch"] = verdict;
    replies["wallet_get"]["energy"] = {{"value", 5}, {"cap", 6}, {"nextRegenAt", (now + 3) * 1000}};
    Forget(world.container.Get<WalletService>().RefreshAsync({}));
    NextMatchPageView* page = Open();
    EXPECT_NE(page->drawer->Countdown(), "");
    // Three seconds less the 0.8 that Open lets pass leave 2.2, shown as 00:02.
    EXPECT_EQ(page->energyTimerTxt->Text(), "00:02");
    EXPECT_EQ(Asked("league_get_prematch"), 1);
    const int wallets = Asked("wallet_get");
    Pass(6);
    // The replies still name the same moments, now past. One more question each is right; asking
    // whenever a past moment is seen would never stop.
    EXPECT_EQ(Asked("league_get_prematch"), 2);
    EXPECT_EQ(Asked("wallet_get"), wallets + 1);
    EXPECT_EQ(page->drawer->Countdown(), "");
    page->backButton->Click();
    Pass(0.6);
    EXPECT_EQ(opened["Page/MainMenu"], 1);
    Open();
    Pass(3);
    // The new opening accounts for the third question. The moment that has already been asked
    // about does not add a fourth.
    EXPECT_EQ(Asked("league_get_prematch"), 3) << "the page remembers it over its openings";
}

TEST_F(NextMatchPageTest, WhoHealsLaterThanThePhoneThinksIsAskedAboutAgain)
{
    Json verdict = Verdict(20, false, Json::array({Hurt(3)}));
    verdict["naturalRecoveryAt"] = ServerRoad::start / 1000 + 3;
    replies["league_get_prematch"] = verdict;
    NextMatchPageView* page = Open();
    Pass(4);
    // The recovery moment has passed on the phone, but the repeated answer still forbids the
    // start, and the page must believe that answer.
    EXPECT_FALSE(page->IsStartEnabled()) << "by the server's clock he is still hurt";
    replies["league_get_prematch"] = Verdict(90, true);
    // Nothing is tapped or refreshed, so the good verdict can only arrive because the page asks
    // once more by itself after a while.
    world.frames.Advance(30);
    Pass(0.3);
    EXPECT_TRUE(page->IsStartEnabled());
}
