/*
 * Plays one whole match through the pages a player meets: the HUD, the half-time result, the
 * squad, the intro, the HUD again, the final result, the levels and the league table. Apart from
 * the intro, which ends by itself, a page is left by a click, and the next one is looked up with
 * Find once some time has passed. Replies have to be in place before the click that needs them.
 */
#include "tests/ui/match/MatchPagesStage.h"
#include "ui/league/overview/LeagueOverviewPage.h"
#include "ui/match/hud/HUDPage.h"
#include "ui/match/intro/MatchIntroScreenPageView.h"
#include "ui/match/levels/PlayerLevelsPageView.h"
#include "ui/match/result/ResultPageView.h"
#include "ui/match/squad/MatchSquadPageView.h"

#include <gtest/gtest.h>

namespace {
struct MatchRoadTest : testing::Test, MatchPagesStage
{
    MatchRoadTest()
    {
        world.registry.Replace<HUDPagePresenter>("Page/HUD");
        world.registry.Replace<LeagueOverviewPagePresenter>("Page/LeagueOverview");
    }
    /// Plays on without drawing until the page has something to continue.
    HUDPageView* WatchToTheEnd()
    {
        HUDPageView* const page = Find<HUDPageView>();
        // The bound ends a match that never finishes: 4000 frames of 1/30 s are about 133 seconds.
        // The result is then null, as it is without a HUD page, so callers assert it.
        for (int frame = 0; page && frame < 4000 && !page->bottomBar->resultRoot->isEnabled(); ++frame)
            world.frames.Update(1.0 / 30);
        Pass(0.6);
        return page && page->bottomBar->resultRoot->isEnabled() ? page : nullptr;
    }
    static Json Table(int userRank)
    {
        Json rows = Json::array();
        // With userRank 2 the ids run 1, 100, 3 to 10 and the points fall from 11 to 2. A rank
        // outside 1 to 10 leaves the user out.
        for (int rank = 1; rank <= 10; ++rank)
            rows.push_back({{"id", rank == userRank ? 100 : rank},
                            {"team_key", rank == userRank ? "USER" : "4"},
                            {"name", rank == userRank ? "یاران" : "حریف"},
                            {"played", 3},
                            {"points", 12 - rank},
                            {"rank", rank}});
        return {{"standings", rows}};
    }
};
}

/// All pages of a match, as a player sees them one after another.
TEST_F(MatchRoadTest, FromTheKickOffToTheTable)
{
    replies["league_get_table"] = Table(2);
    replies["progression_get"] = {{"xp", 80}, {"rank", 3}, {"maxRank", 5}, {"nextXpThreshold", 100}};
    // A goal with a card number counts for the user and one without for the opponent, so this half
    // ends 1:1.
    Begin({Happens(20, "goal", 10), Happens(31, "goal")});
    ASSERT_TRUE(Show<HUDPageView>(HUDPageBuilder().Build(), 0.2));
    HUDPageView* pitch = WatchToTheEnd();
    ASSERT_TRUE(pitch);
    pitch->bottomBar->continueButton->Click();
    Pass(1);
    ResultPageView* result = Find<ResultPageView>();
    ASSERT_TRUE(result);
    EXPECT_TRUE(result->IsHalfTime());
    result->continueButton->Click();
    Pass(1);

    MatchSquadPageView* squad = Find<MatchSquadPageView>();
    ASSERT_TRUE(squad);
    // Laid down before the confirm click that sets the second half going. Card 17 scores in it, so
    // he has to come on first.
    WriteSecondHalf({Happens(70, "goal", 17)}, {{"matchReward", {{"money", 1000}}}});
    squad->board->SwapRequested.Raise(17, 11);
    squad->confirmButton->Click();
    Pass(1);
    ASSERT_TRUE(Find<MatchIntroScreenPageView>());
    world.frames.Advance(8);
    EXPECT_FALSE(Find<MatchIntroScreenPageView>());

    pitch = WatchToTheEnd();
    ASSERT_TRUE(pitch);
    EXPECT_EQ(game->CurrentHalf(), 2);
    pitch->bottomBar->continueButton->Click();
    Pass(1);
    result = Find<ResultPageView>();
    ASSERT_TRUE(result);
    EXPECT_EQ(result->resultHeader->home->scoreText->Text(), "2") << "the man who came on has scored";
    // The first click turns to the rewards, the second leaves them for the levels.
    result->continueButton->Click();
    result->continueButton->Click();
    Pass(1);
    PlayerLevelsPageView* levels = Find<PlayerLevelsPageView>();
    ASSERT_TRUE(levels);
    // The bench holds those who came on, here just 17.
    EXPECT_EQ(levels->BenchCount(), 1);
    levels->continueButton->Click();
    Pass(0.7);
    ASSERT_TRUE(Find<LeagueOverviewPageView>());
    Save("match-road-table-before");
    Pass(1.5);
    Save("match-road-table");
    EXPECT_EQ(Reported("match_abandon"), 0);
}
