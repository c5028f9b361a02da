/*
 * Plays whole halves through a chain builder and checks the steps that come out: where the
 * highlights land, what leads up to them, how time runs and what the final statistics say. The
 * fixture builds the state graph once per test from the home kick-off, and Build runs a new
 * builder over it with a seed of the caller's choice, so a test can repeat a half or vary it.
 * Steps that carry a highlight are found again by its id. Tests that tune the config change it
 * before calling Build, which hands it to the new builder.
 */
#include "simulation/chain/ChainBuilder.h"

#include "simulation/events/FoulEvents.h"
#include "simulation/events/ShotEvents.h"
#include "tests/simulation/support/HalfSurvey.h"
#include "tests/support/FakeLogger.h"

#include <gtest/gtest.h>

using enum MatchHighlight::HighlightType;

class ChainBuilderTest : public testing::Test
{
protected:
    // A new generator is started from the seed on each call, so draws made in an earlier build do
    // not shift this one. The half runs from zero to minute 47.
    SimulationOutput Build(std::vector<MatchHighlight> highlights, int seed = 1)
    {
        SeededRandom random{quint64(seed)};
        ChainBuilder builder(graph, config, random, &logger);
        return builder.Simulate(kickOff, MatchTime::zero(), MatchMinutes(47), std::move(highlights));
    }
    // Returns null when no step carries the id, as for a dropped highlight. The pointer leads into
    // output.Steps, so the output has to be kept in a variable for as long as the result is used.
    static const SimulationStep* Find(const SimulationOutput& output, int highlightId)
    {
        const auto step = std::ranges::find(output.Steps, highlightId, &SimulationStep::HighlightId);
        return step == output.Steps.end() ? nullptr : &*step;
    }
    static int Count(const SimulationOutput& output, auto isWanted)
    {
        return int(std::ranges::count_if(output.Steps, isWanted));
    }

    FakeLogger logger;
    SimulationPhysicsConfig config;
    // Members are initialised in the order they are declared: the registry takes this generator,
    // and the graph takes the kick-off, the registry and the config.
    SeededRandom sideways{1};
    MatchEventRegistry registry{sideways};
    MatchState kickOff = MatchState::HomeKickOff(FieldSide::Left);
    MatchStateGraph graph{kickOff, registry, config};
};

TEST_F(ChainBuilderTest, TenThousandHalvesInSmall)
{
    const HalfSurvey survey = HalfSurvey::Of(400);
    EXPECT_EQ(survey.placed, survey.highlights);
    EXPECT_EQ(survey.offTheirMinute, 0);
    EXPECT_EQ(survey.failed, 0);
    EXPECT_EQ(survey.repeated, 0);
    // The limits are set on the 5% and 95% quantiles, so a few lopsided halves may fall outside
    // 0.25 to 0.75 without failing the test.
    EXPECT_GT(Quantile(survey.homePossession, 0.05), 0.25);
    EXPECT_LT(Quantile(survey.homePossession, 0.95), 0.75);
    EXPECT_GT(survey.correctPasses / survey.passes, 0.75);
}

TEST_F(ChainBuilderTest, WithoutHighlightsPlayRunsFreelyToTheEnd)
{
    const SimulationOutput output = Build({});
    EXPECT_EQ(output.Steps.front().matchState, kickOff);
    EXPECT_EQ(output.Steps[1].Time, MatchTime::zero()); // The kick-off is taken at once.
    EXPECT_LT(output.Steps.back().Time, MatchMinutes(47));
    EXPECT_GT(output.Steps.back().Time, MatchMinutes(44));
    EXPECT_EQ(output.Steps.back().Statistics, output.MatchFinalStatistics);
    EXPECT_TRUE(std::ranges::is_sorted(output.Steps, {}, &SimulationStep::Time));
    // Every step can follow from the one before.
    for (std::size_t i = 1; i < output.Steps.size(); ++i)
        EXPECT_TRUE(output.Steps[i].LastEvent()->IsValid(output.Steps[i - 1].matchState));
}

TEST_F(ChainBuilderTest, TheSameSeedPlaysTheSameMatch)
{
    const std::vector<MatchHighlight> highlights{{MatchMinutes(20), Possession::Away, Goal, 1},
                                                 {MatchMinutes(30), Possession::Home, Injury, 2}};
    const auto times = [&](int seed) {
        std::vector<MatchTime> all;
        // Steps belongs to the temporary that Build returns; binding it in the loop keeps the
        // whole output alive until the loop ends.
        for (const SimulationStep& step : Build(highlights, seed).Steps)
            all.push_back(step.Time);
        return all;
    };
    EXPECT_EQ(times(5), times(5));
    EXPECT_NE(times(5), times(6));
}

TEST_F(ChainBuilderTest, TheLastMomentStillCounts)
{
    // The end of the half is inclusive: a goal at exactly 47 minutes is placed, while one a second
    // later is dropped with a warning and is missing from the final score.
    const SimulationOutput output = Build({{MatchMinutes(47), Possession::Home, Goal, 1},
                                           {MatchMinutes(47) + MatchSeconds(1), Possession::Home, Goal, 2}});
    EXPECT_TRUE(Find(output, 1));
    EXPECT_FALSE(Find(output, 2));
    // One second past the end is about 47.017 minutes, which the message shows as 47.0.
    EXPECT_EQ(logger.Count("warn [SimEngine] DROPPED highlight id=2 Home at 47.0'"), 1);
    EXPECT_EQ(output.MatchFinalStatistics.Goals.HomeValue, 1);
}

TEST_F(ChainBuilderTest, TwoGoalsOfOneSideInOneMinuteBothCount)
{
    const SimulationOutput output =
        Build({{MatchMinutes(20), Possession::Home, Goal, 1}, {MatchMinutes(20), Possession::Home, Goal, 2}});
    ASSERT_TRUE(Find(output, 1) && Find(output, 2));
    EXPECT_NEAR(ToMinutes(Find(output, 1)->Time), 20, 0.5);
    // A goal hands the ball to the other side for a kick-off, so the scorers must win it back
    // before they can score again. The second goal therefore comes more than a minute late instead
    // of being lost.
    EXPECT_GT(Find(output, 2)->Time, Find(output, 1)->Time + MatchMinutes(1));
    EXPECT_EQ(output.MatchFinalStatistics.Goals, (StatisticProperty<int>{2, 0}));
    EXPECT_EQ(logger.Count("MISMATCH"), 0);
}

TEST_F(ChainBuilderTest, SomeGoalsComeFromThePenaltySpot)
{
    const auto isPenalty = [](const SimulationStep& step) { return Is<PenaltyKickEvent>(step.LastEvent()); };
    // With a share of 1, a goal that has time for it comes from a penalty whatever the seed draws.
    config.PenaltyGoalShare = 1;
    for (int seed = 1; seed <= 20; ++seed)
    {
        const SimulationOutput output = Build({{MatchMinutes(30), Possession::Away, Goal, 1}}, seed);
        const auto goal = std::ranges::find(output.Steps, 1, &SimulationStep::HighlightId);
        ASSERT_NE(goal, output.Steps.end());
        // The penalty takes up the two steps right before the goal: the foul at goal - 2, then the
        // kick at goal - 1.
        EXPECT_TRUE(isPenalty(*(goal - 1)));
        EXPECT_TRUE(Is<PenaltyFoulEvent>((goal - 2)->LastEvent()));
    }
    // In the first two minutes there is no time for one.
    EXPECT_EQ(Count(Build({{MatchMinutes(2), Possession::Away, Goal, 1}}),
                    [&](const SimulationStep& step) { return isPenalty(step) && step.Time < MatchMinutes(3); }),
              0);
}

TEST_F(ChainBuilderTest, TheBookedSideHasFouled)
{
    // An injury names the side that is hurt, which may or may not have the ball. Both cases have
    // to turn up somewhere in the 30 seeds.
    bool wasHurtWithBall = false;
    bool wasHurtWithout = false;
    for (int seed = 1; seed <= 30; ++seed)
    {
        const SimulationOutput output = Build(
            {{MatchMinutes(10), Possession::Home, YellowCard, 1}, {MatchMinutes(30), Possession::Home, Injury, 2}},
            seed);
        // The highlight names the booked side, while the step's possession belongs to the side
        // that was fouled, so a card for Home leaves the ball with Away.
        EXPECT_EQ(Find(output, 1)->matchState.possession, Possession::Away);
        (Find(output, 2)->matchState.possession == Possession::Home ? wasHurtWithBall : wasHurtWithout) = true;
    }
    EXPECT_TRUE(wasHurtWithBall && wasHurtWithout);
}

TEST_F(ChainBuilderTest, ACardInTheFirstMinutesFallsNearTheBall)
{
    for (int seed = 1; seed <= 30; ++seed)
    {
        const SimulationOutput output = Build({{MatchMinutes(2), Possession::Away, RedCard, 1}}, seed);
        EXPECT_NEAR(ToMinutes(Find(output, 1)->Time), 2, 1) << seed;
    }
}

TEST_F(ChainBuilderTest, APathThatTakesNoDetourStaysShortAndSaysSo)
{
    config.PlayerRunSpeed = 0.1f; // Every way round takes minutes.
    config.InteractionDuration = config.ContestDuration = 200;
    // The fixture's graph was built before the config was slowed down, so the test needs a second
    // graph built from the new values.
    const MatchStateGraph slow(kickOff, registry, config);
    SeededRandom random{1};
    PathFinder paths(slow, random, &logger);
    const auto goal = std::ranges::find_if(slow.Edges, [](const auto& edge) { return Is<GoalEvent>(edge.Event); });
    MatchPath path = paths.FindBasePath(slow.Nodes.front(), *goal->To);
    const MatchPath before = path;
    // The span asked for is 0.1 longer than the path already has. With 0 as the last argument that
    // gap is too much, so the path stays as it was and one error is logged; with 1, as below, the
    // gap is accepted in silence.
    paths.ExpandPath(path, PathFinder::StampedSpan(path) + 0.1, 1, 0);
    EXPECT_EQ(path, before);
    EXPECT_EQ(logger.Count("error [SimEngine] ExpandPath: could not reach"), 1);
    paths.ExpandPath(path, PathFinder::StampedSpan(path) + 0.1, 1, 1); // Near enough: it stops trying in time.
    EXPECT_EQ(path, before);
    EXPECT_EQ(logger.lines.size(), 1);
}

TEST_F(ChainBuilderTest, EachEventLastsTenTimesAsLongOnTheMatchClock)
{
    const SimulationOutput output = Build({});
    // A step's length shows as the gap to the next step, so the last one cannot be measured. An
    // event is timed from the state before it, hence i - 1. With the default scale, 3.5 physical
    // seconds become 35 on the match clock.
    for (std::size_t i = 1; i + 1 < output.Steps.size(); ++i)
    {
        const MatchTime physical =
            output.Steps[i].LastEvent()->CalculateDuration(output.Steps[i - 1].matchState, config);
        EXPECT_NEAR(ToSeconds(output.Steps[i + 1].Time - output.Steps[i].Time), 10 * ToSeconds(physical), 1e-5);
    }
    config.DurationScale = 0; // Nothing is compressed then.
    // Steps about a tenth as long mean roughly ten times as many in the half; more than five times
    // is enough to pass.
    EXPECT_GT(Build({}).Steps.size(), 5 * output.Steps.size());
}
