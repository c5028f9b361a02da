/*
 * Follows the result page at half-time and at full time. At full time it shows the score, then the
 * rewards, then leads to the levels; at half-time it leads to the squad page and from there to the
 * second half. The tests play the halves on the shared stage first and then open the page in the
 * matching mode. They check texts, panels and the reports sent, and often click twice to prove
 * that a step is taken once.
 */
#include "ui/match/result/ResultPage.h"
#include "tests/ui/match/MatchPagesStage.h"
#include "ui/match/levels/PlayerLevelsPageView.h"
#include "ui/match/squad/MatchSquadPageView.h"

#include <gtest/gtest.h>

namespace {
const Json prizes{{"matchReward", {{"coin", 25}, {"money", 1000}}},
                  {"dailyReward", {{"money", 250}, {"luckyBoxes", {{{"level", 2}, {"count", 1}}}}}}};

struct ResultPageTest : testing::Test, MatchPagesStage
{
    // Three seconds let the page come to rest. Tests that look at the reports alone pass 0.1.
    ResultPageView* Open(ResultPageMode mode, double seconds = 3)
    {
        return Show<ResultPageView>(std::make_shared<ResultPageDataModel>(mode), seconds);
    }
    // Reads the visible scorers as "name minute" in the order of the children. The invisible marks
    // U+2066 and U+2069, which isolate left-to-right text, are taken out so that plain strings can
    // be compared.
    static QStringList Rows(const QQuickItem* column)
    {
        QStringList rows;
        for (const QQuickItem* item : column->childItems())
            if (const auto* row = qobject_cast<const GoalScorerElement*>(item); row && row->IsActive())
                rows << row->nameText->Text() + ' ' + row->timeText->Text().remove(QChar(0x2066)).remove(QChar(0x2069));
        return rows;
    }
};
}

TEST_F(ResultPageTest, AWonMatchIsCelebratedThenPaidThenLeadsToTheLevels)
{
    PlayFirstHalf({Happens(20, "goal", 10), Happens(31, "goal")});
    PlaySecondHalf({Happens(62, "goal", 9), Happens(81, "goal", 10)}, prizes);
    ResultPageView* page = Open(ResultPageMode::FullTime);
    ASSERT_TRUE(page);
    EXPECT_EQ(page->titleText->Text(), "نیمه دوم");
    EXPECT_EQ(page->resultHeader->timeText->Text(), "90:00");
    EXPECT_EQ(page->resultHeader->home->scoreText->Text(), "3");
    EXPECT_EQ(page->leagueNameText->Text(), "لیگ سیمرغ");
    EXPECT_TRUE(page->winCelebration->IsActive());
    EXPECT_EQ(Rows(page->awayScorersParent), QStringList{"رامین نوروزی 31'"});
    // One row for each goal, not for each scorer: card 10 scored in minutes 20 and 81 and stands
    // there twice.
    EXPECT_EQ(Rows(page->homeScorersParent).size(), 3);
    Save("result-win");
    SaveShortAndLong("result-win");

    page->continueButton->Click();
    // Caught while the rewards are still moving; the checks wait until they have settled.
    Pass(0.85);
    Save("result-rewards-landing");
    Pass(2.5);
    EXPECT_TRUE(page->rewardPanel->IsActive());
    EXPECT_FALSE(page->resultPanel->IsActive());
    Save("result-rewards");
    SaveShortAndLong("result-rewards");
    page->continueButton->Click();
    // The second click on the rewards must not add a page or a report, which the count of 3 below
    // proves.
    page->continueButton->Click();
    Pass(1);
    EXPECT_TRUE(Find<PlayerLevelsPageView>());
    EXPECT_EQ(Reported("result_panel"), 3) << "result, reward, levels";
}

TEST_F(ResultPageTest, EachPrizeIsReportedOnceForItsMatch)
{
    // Counts the recorded calls that mention the reward. The number depends on the prizes, so the
    // test compares it with itself and asks just that it is above zero.
    const auto reports = [this] { return analyticsClients.calls.filter("match_reward").size(); };
    PlayFirstHalf();
    PlaySecondHalf({}, prizes);
    Open(ResultPageMode::FullTime, 0.1);
    const auto once = reports();
    EXPECT_GT(once, 0);
    // Another page in between makes the result page open anew for the same match. What was
    // reported must therefore be remembered outside the page.
    Show<MatchSquadPageView>(MatchSquadPageBuilder().Build(), 0.1);
    Open(ResultPageMode::FullTime, 0.1);
    EXPECT_EQ(reports(), once);
}

TEST_F(ResultPageTest, AnEarlyEndSaysSoAndCallsNoHalf)
{
    PlayFirstHalf({Happens(19, "goal"), Happens(41, "goal")});
    // The two goals of the first half would make 0:2. The page has to take the 0:3 and minute 60
    // from this reply.
    PlaySecondHalf({}, {{"forfeit", true}, {"forfeitMinute", 60}, {"result", {{"userGoals", 0}, {"oppGoals", 3}}}});
    ResultPageView* page = Open(ResultPageMode::FullTime);
    ASSERT_TRUE(page);
    EXPECT_EQ(page->titleText->Text(), "پایان بازی");
    // Both panels have a header of their own, and each must tell of the early end.
    for (const ResultHeaderElement* header : {page->resultHeader, page->rewardHeader})
    {
        EXPECT_EQ(header->timeText->Text(), "60:00");
        EXPECT_EQ(header->away->scoreText->Text(), "3");
        EXPECT_FALSE(header->legText->IsActive());
        EXPECT_FALSE(header->timeDivider->IsActive());
        EXPECT_TRUE(header->forfeitNotice->IsActive());
    }
    Save("result-forfeit");
    page->continueButton->Click();
    Pass(0.5);
    EXPECT_TRUE(page->rewardPanel->IsActive()) << "it comes also when nothing was won";
    EXPECT_FALSE(page->matchRewardBox->IsActive());
    Save("result-forfeit-rewards");
}

TEST_F(ResultPageTest, AtHalfTimeItLeadsOverTheLineUpToTheSecondHalf)
{
    // Set before the match is played. It puts the user's club on the away side, where the new name
    // and the emblem are looked for.
    isHome = false;
    world.container.Get<GameStateMain>().GetClubProfile().SetClubName("نام تازه");
    PlayFirstHalf({Happens(12, "goal"), Happens(30, "goal", 10), Happens(44, "goal", 11)});
    ResultPageView* page = Open(ResultPageMode::HalfTime);
    ASSERT_TRUE(page);
    EXPECT_EQ(page->resultHeader->timeText->Text(), "45:00");
    EXPECT_EQ(page->resultHeader->away->nameText->Text(), "نام تازه");
    EXPECT_EQ(page->resultHeader->away->logoImage->Source(), ":/club/logos/2.svg");
    // The half-time page sends no such report; the full-time steps do.
    EXPECT_EQ(Reported("result_panel"), 0);
    Save("half-time");

    page->continueButton->Click();
    // Two clicks, but the squad page may open just once.
    page->continueButton->Click();
    Pass(1);
    EXPECT_EQ(Reported("hud_switch_open"), 1);
    MatchSquadPageView* squad = Find<MatchSquadPageView>();
    ASSERT_TRUE(squad);
    Save("match-squad-half-time");
    squad->board->SwapRequested.Raise(17, 11);
    // The refusal reaches the player as a toast, and his swap stays open, so he can confirm it
    // again without choosing anew.
    replies["league_play_second_half"] = {{"__error", {{"code", "CONFLICT"}, {"key", "leagues.invalid_substitution"}}}};
    squad->confirmButton->Click();
    Pass(0.5);
    EXPECT_TRUE(Toast().contains("تعویض نامعتبر"));
    EXPECT_TRUE(squad->confirmCancelContainer->IsActive()) << "his wish is still there";
    // Replaced before the second try, which then goes through. The two tries leave one failure and
    // one success in the reports, one used substitution and one HUD page.
    replies["league_play_second_half"] = {{"secondHalf", Json::object()}};
    squad->confirmButton->Click();
    Pass(1);
    EXPECT_TRUE(match->IsSecondHalfReady());
    EXPECT_EQ(match->UsedSubstitutions(), 1);
    EXPECT_EQ(made["Page/HUD"], 1);
    EXPECT_EQ(Reported("hud_switch_fail"), 1);
    EXPECT_EQ(Reported("hud_switch_apply"), 1);
}

TEST_F(ResultPageTest, ADrawAndADefeatLookLikeOnes)
{
    PlayFirstHalf({Happens(20, "goal", 10), Happens(31, "goal")});
    Open(ResultPageMode::HalfTime);
    Save("half-time-level");
    PlaySecondHalf();
    Open(ResultPageMode::FullTime);
    Save("result-draw");

    // Another fixture begins a second match within the same test. Its six goals have no card
    // number, so it stands at 0:6.
    fixture = 8;
    PlayFirstHalf({Happens(12, "goal"), Happens(13, "goal"), Happens(24, "goal"), Happens(31, "goal"),
                   Happens(38, "goal"), Happens(43, "goal")});
    ResultPageView* page = Open(ResultPageMode::HalfTime);
    ASSERT_TRUE(page);
    EXPECT_EQ(page->GoalLines(), 6);
    EXPECT_FALSE(page->winCelebration->IsActive());
    Save("half-time-behind");
    PlaySecondHalf();
    Open(ResultPageMode::FullTime);
    Save("result-loss");
    SaveShortAndLong("result-loss");
}
