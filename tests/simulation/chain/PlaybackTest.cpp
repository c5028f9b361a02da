/*
 * Plays hand-made chains of steps through the engine and records what it reports while the test
 * moves the frames itself. The fixture subscribes before a run starts and notes the time of each
 * step reached, how many were still to come and how often a run finished. Runs start at a speed of
 * 60, where one second of frames is one minute on the match clock.
 */
#include "simulation/chain/MatchSimulationEngine.h"

#include "engine/frames/FrameLoop.h"

#include <gtest/gtest.h>

class PlaybackTest : public testing::Test
{
protected:
    PlaybackTest()
    {
        all += engine.NextStepReached.Subscribe(
            [this](const SimulationStep& step, const std::vector<SimulationStep>& upcoming) {
                reached.push_back(step.Time);
                seen.push_back(upcoming.size());
            });
        all += engine.SimulationFinished.Subscribe([this](const SimulationOutput&) { ++finished; });
    }
    static SimulationOutput StepsAt(std::vector<double> seconds)
    {
        SimulationOutput output;
        for (const double second : seconds)
            output.Steps.push_back({MatchSeconds(second)});
        return output;
    }
    double Clock() const { return ToSeconds(engine.CurrentMatchTime()); }

    FrameLoop frames;
    SeededRandom random{1};
    SimulationPhysicsConfig config;
    MatchSimulationEngine engine{MatchState::HomeKickOff(FieldSide::Left), 1, config, random, nullptr};
    // Declared after the engine, so the subscriptions are dropped before it is destroyed.
    Subscriptions all;
    std::vector<MatchTime> reached;
    std::vector<std::size_t> seen;
    int finished = 0;
};

TEST_F(PlaybackTest, StepsComeAtTheirTimeAndThoseOfOneTimeTogether)
{
    Forget(engine.PlaySimulation(StepsAt({0, 0, 30, 60, 90}), MatchSeconds(120), 60, {}));
    // Both steps at time zero are reached inside the call itself, before any frame has passed.
    EXPECT_EQ(reached.size(), 2u);
    // 0.45 seconds bring the clock to 27, short of the step at 30; another 0.1 brings it to 33.
    frames.Advance(0.45);
    EXPECT_EQ(reached.size(), 2u);
    frames.Advance(0.1);
    EXPECT_EQ(reached.size(), 3u);
    frames.Advance(2);
    EXPECT_EQ(finished, 1);
    // Steps of one time are taken off together before they are announced, so the first two both
    // see three to come.
    EXPECT_EQ(seen, (std::vector<std::size_t>{3, 3, 2, 1, 0}));
    EXPECT_EQ(Clock(), 120);
}

TEST_F(PlaybackTest, TheClockWaitsForTheNextStepHoweverLongAFrameTakes)
{
    Forget(engine.PlaySimulation(StepsAt({0, 30, 60}), MatchSeconds(90), 60, {}));
    // One frame of 5 seconds would be worth 300 on the clock, yet it stops at the next step, at
    // 30.
    frames.Update(5);
    EXPECT_EQ(reached.size(), 2u);
    EXPECT_EQ(Clock(), 30);
}

TEST_F(PlaybackTest, APauseHoldsTheClockAndTheStep)
{
    Forget(engine.PlaySimulation(StepsAt({0, 30}), MatchSeconds(60), 60, {}));
    frames.Advance(0.25);
    engine.Pause();
    // Pauses do not add up: the single Resume below ends both.
    engine.Pause();
    const double shown = Clock();
    frames.Advance(3);
    EXPECT_EQ(Clock(), shown);
    EXPECT_EQ(reached.size(), 1u);
    engine.Resume();
    EXPECT_EQ(Clock(), shown);
    // 0.25 and 0.35 seconds of running time make 36 on the clock, past the step at 30. The 3
    // paused seconds count for nothing.
    frames.Advance(0.35);
    EXPECT_EQ(reached.size(), 2u);
}

TEST_F(PlaybackTest, ANewSpeedCountsFromWhereTheClockStands)
{
    Forget(engine.PlaySimulation(StepsAt({0, 60}), MatchSeconds(60), 60, {}));
    frames.Advance(0.5);
    const double shown = Clock();
    engine.UpdateMatchSpeed(120);
    EXPECT_NEAR(Clock(), shown, 1e-6);
    EXPECT_EQ(engine.MatchSpeed(), 120);
    // From 30, another 0.3 seconds at 120 lead to 66, past the end at 60; the old speed would have
    // reached only 48.
    frames.Advance(0.3);
    EXPECT_EQ(finished, 1);
}

TEST_F(PlaybackTest, ACancelledRunSaysNothingMore)
{
    CancellationSource stop;
    const Task<> run = engine.PlaySimulation(StepsAt({0, 30}), MatchSeconds(60), 60, stop.Token());
    engine.Pause();
    stop.Cancel();
    frames.Advance(0.1);
    EXPECT_TRUE(run.HasFailed());
    EXPECT_EQ(reached.size(), 1u);
    EXPECT_EQ(finished, 0);
    // Its pause has gone with it: the next run is not held.
    Forget(engine.PlaySimulation(StepsAt({0}), MatchSeconds(6), 60, {}));
    // Six match seconds take 0.1 seconds at this speed, so the run is over unless the old pause
    // still held it.
    frames.Advance(0.2);
    EXPECT_EQ(finished, 1);
}

TEST_F(PlaybackTest, AnEmptyChainEndsAtOnceWithoutAWord)
{
    // Without steps the task is done on return, and SimulationFinished is not raised.
    EXPECT_TRUE(engine.PlaySimulation(SimulationOutput(), MatchSeconds(60), 60, {}).IsDone());
    EXPECT_EQ(finished, 0);
    EXPECT_THROW(MatchClock(nullptr), std::invalid_argument);
}
