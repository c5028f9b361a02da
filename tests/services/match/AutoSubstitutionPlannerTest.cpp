/*
 * Checks which changes the planner proposes at a break or after an injury, and that it proposes
 * none when the players' condition is unknown. Each test sets the condition reply of a staged
 * server, starts a match and compares the plan with the current eleven and bench. A plan is
 * optional: empty means that nobody is to be changed.
 */
#include "tests/support/MatchStage.h"

#include <gtest/gtest.h>

namespace {
/// The bench sits in the order 18 to 12, and card 100 + n of the catalogue stands behind n.
struct AutoSubstitutionPlannerTest : testing::Test
{
    MatchStage stage;
    MatchService& match = *stage.match;
    AutoSubstitutionPlanner& planner = stage.container.Get<AutoSubstitutionPlanner>();

    /// By card: {injury, matches of a ban}.
    void Start(const std::map<int, std::pair<int, int>>& conditions)
    {
        stage.condition = Json::array();
        for (const auto& [card, condition] : conditions)
            stage.condition.push_back({{"instanceId", card},
                                       {"stamina", 10},
                                       {"maxStamina", 100},
                                       {"injuryLevel", condition.first},
                                       {"contractMatchesRemaining", 9},
                                       {"suspensionMatchesRemaining", condition.second}});
        ASSERT_TRUE(stage.Start().IsSuccess());
    }
    static bool PlaysThere(int card, PositionCode position)
    {
        const auto preferred = SomeCard(100 + card)->PreferredPositions();
        return std::ranges::find(preferred, position) != preferred.end();
    }
};
}

TEST_F(AutoSubstitutionPlannerTest, TheHurtComeOffAndOthersOnlyForMenWhoPlayThere)
{
    for (int seed = 0; seed < 40; ++seed)
    {
        // Starters 2 and 5 are hurt, so at least two changes are due. Of the bench, 18 is banned
        // and 17 hurt, so neither may come on.
        Start({{2, {2, 0}}, {5, {1, 0}}, {18, {0, 1}}, {17, {1, 0}}});
        const auto plan = stage.Get(planner.PlanAsync({}));
        ASSERT_TRUE(plan);
        EXPECT_GE(plan->Count, 2);
        EXPECT_LE(plan->Count, 5);
        EXPECT_EQ(plan->FinalBench.size(), match.CurrentBench().size());
        for (std::size_t slot = 0; slot < 11; ++slot)
        {
            const int before = match.CurrentXi()[slot];
            const int now = plan->FinalXi[slot];
            // A hurt man has to go whoever replaces him; a change by choice needs a newcomer who
            // prefers that position.
            if (before == 2 || before == 5)
                EXPECT_NE(now, before);
            else if (now != before)
                EXPECT_TRUE(PlaysThere(now, match.CurrentFormation()->Slots[slot].Code)) << now;
            EXPECT_TRUE(now != 18 && now != 17) << "banned, or hurt himself";
            if (now == before)
                continue;
            // The final bench keeps its seats: if the newcomer sat in seat 2, the man he replaces
            // is found in seat 2.
            const auto seat = std::ranges::find(match.CurrentBench(), now) - match.CurrentBench().begin();
            EXPECT_EQ(plan->FinalBench[std::size_t(seat)], before) << "who leaves takes the newcomer's place";
        }
    }
}

TEST_F(AutoSubstitutionPlannerTest, AHurtManIsReplacedWhileHeStillPlays)
{
    Start({});
    const auto plan = stage.Get(planner.PlanInjuryReplacementAsync(4, {}));
    ASSERT_TRUE(plan);
    EXPECT_EQ(plan->Count, 1);
    EXPECT_NE(plan->FinalXi[3], 4);
    // Card 14 is not on the pitch, so there is nobody to replace; the planner logs it and gives no
    // plan.
    EXPECT_FALSE(stage.Get(planner.PlanInjuryReplacementAsync(14, {})));
    EXPECT_FALSE(stage.Get(planner.PlanMinorInjuryRemovalsAsync({}))) << "nobody is hurt";
    EXPECT_EQ(stage.logger.Count("injured card 14 is no longer in the XI"), 1);
}

TEST_F(AutoSubstitutionPlannerTest, NobodyIsChangedWhileNothingIsKnownOfTheMen)
{
    stage.broken = {"player_condition_get_squad"};
    ASSERT_TRUE(stage.Start().IsSuccess());
    EXPECT_FALSE(stage.Get(planner.PlanAsync({})));
    EXPECT_EQ(stage.logger.Count("kickoff condition unavailable"), 1);

    stage.broken.clear();
    // This start succeeds in full, so that the failing one after it has an earlier condition to
    // fall back on.
    ASSERT_TRUE(stage.Start().IsSuccess());
    stage.broken = {"player_condition_get_squad"};
    ASSERT_TRUE(stage.Start().IsSuccess());
    EXPECT_TRUE(match.HasKickoffCondition()) << "what was known last serves on";
}
