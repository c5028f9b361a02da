/*
 * Covers the layer between the engine and its listeners: running the simulation in parts,
 * translating steps into event infos, and the gate that holds play while a goal overlay is up. A
 * run needs StartMatch first and then PlayAsync, and it advances only with the frames. The mapper
 * reads two neighbouring steps, since the same event can mean different things after different
 * ones.
 */
#include "simulation/match/MatchSimulationService.h"

#include "engine/frames/FrameLoop.h"
#include "simulation/events/FoulEvents.h"
#include "simulation/events/MatchEventRegistry.h"
#include "simulation/events/PlayEvents.h"
#include "simulation/events/ShotEvents.h"
#include "simulation/match/GoalOverlayGate.h"
#include "tests/support/FakeLogger.h"

#include <gtest/gtest.h>

class MatchSimulationServiceTest : public testing::Test
{
protected:
    Task<> Play(MatchState state, double from, double minutes, bool isContinuation = false)
    {
        return service.PlayAsync(state, MatchMinutes(from), MatchMinutes(minutes), {}, 2000, {}, isContinuation);
    }

    FrameLoop frames;
    SeededRandom random{1};
    SimulationPhysicsConfig config;
    FakeLogger logger;
    MatchSimulationService service{config, random, logger};
    MatchState kickOff = MatchState::HomeKickOff(FieldSide::Left);
};

// Before StartMatch the getters give plain defaults, and Pause and Resume must do no harm.
// PlayAsync does not throw at the call; the error sits in the task and comes out when it is
// awaited.
TEST_F(MatchSimulationServiceTest, WithoutAnEngineNothingCanBePlayed)
{
    EXPECT_EQ(service.MatchSpeed(), 1);
    EXPECT_EQ(service.CurrentMatchTime(), MatchTime::zero());
    service.Pause();
    service.Resume();
    const Task<> run = Play(kickOff, 0, 5);
    EXPECT_TRUE(run.HasFailed());
    // The task is a parameter and not a capture: parameters are copied into the coroutine, while
    // the lambda is a temporary that is gone after this statement.
    Forget([](Task<> task) -> Task<> {
        try
        {
            co_await task;
        }
        catch (const std::logic_error& e)
        {
            EXPECT_STREQ(e.what(), "Call StartMatch before PlayAsync.");
        }
    }(run));
}

TEST_F(MatchSimulationServiceTest, AContinuationKeepsQuietAboutWhatWasShown)
{
    std::vector<SimulationStep> steps;
    const Subscription listening =
        service.NextStepReached.Subscribe([&](const SimulationStep& step, const auto&) { steps.push_back(step); });
    service.StartMatch(kickOff, 1);
    Forget(Play(kickOff, 0, 5));
    frames.Advance(2);
    const std::size_t first = steps.size();
    const MatchState last = steps.back().matchState;
    // Goes on from the last state told, with the flag set. Without it that state would be expected
    // once more as the opening step.
    Forget(Play(last, 5, 5, true));
    frames.Advance(2);
    // Must stop the test if nothing new came, as the next line reads the step at that index.
    ASSERT_GT(steps.size(), first);
    // The first new step has to be an event that may follow `last`, which shows that play moved
    // on.
    EXPECT_TRUE(steps[first].LastEvent()->IsValid(last)); // Not the state itself once more.
}

// The second StartMatch drops the engine in the middle of a run. The old task must still end, or
// whoever awaits it would wait for good, but it may not report a finish.
TEST_F(MatchSimulationServiceTest, AReplacedEngineIsNotHeardAnyMore)
{
    int finished = 0;
    const Subscription listening = service.SimulationFinished.Subscribe([&](const SimulationOutput&) { ++finished; });
    service.StartMatch(kickOff, 1);
    const Task<> former = Play(kickOff, 0, 5);
    service.StartMatch(kickOff, 2);
    frames.Advance(2);
    EXPECT_TRUE(former.IsDone());
    EXPECT_EQ(finished, 0);
}

TEST_F(MatchSimulationServiceTest, StepsAreToldByWhatTheyMean)
{
    const MatchEventRegistry registry(random);
    // The type travels as an empty tag argument, because a lambda's template parameter is awkward
    // to name in a call.
    const auto step = [&]<class T>(Possession possession, std::type_identity<T>) {
        return SimulationStep{MatchMinutes(10), {possession, FieldZone::F_22_Mid, Phase::BuildUp, registry.Get<T>()}};
    };
    const SimulationStep shot = step(Possession::Home, std::type_identity<ShootEvent>());
    SimulationStep goal = step(Possession::Away, std::type_identity<GoalEvent>());
    goal.HighlightId = 4;
    const SimulationStep pass = step(Possession::Away, std::type_identity<PassForwardEvent>());
    const MatchEventInfoMapper mapper;

    const auto scored = mapper.Map(shot, goal);
    ASSERT_TRUE(dynamic_cast<GoalInfo*>(scored.get()));
    // The goal step has Away in possession, yet the goal belongs to Home, who took the shot in the
    // step before.
    EXPECT_EQ(scored->Team, Possession::Home);
    EXPECT_EQ(dynamic_cast<GoalInfo&>(*scored).HighlightId, 4);
    // The same pass is a kick-off after a goal and a plain pass after an empty step, so only the
    // step before decides.
    EXPECT_TRUE(dynamic_cast<KickOffInfo*>(mapper.Map(goal, pass).get())); // Whatever event takes the kick-off.
    EXPECT_TRUE(dynamic_cast<PassInfo*>(mapper.Map({}, pass).get()));
    EXPECT_TRUE(dynamic_cast<PenaltyInfo*>(
        mapper.Map(shot, step(Possession::Home, std::type_identity<PenaltyFoulEvent>())).get()));
    EXPECT_TRUE(
        dynamic_cast<FoulInfo*>(mapper.Map(shot, step(Possession::Home, std::type_identity<FoulEvent>())).get()));
    const auto injury = mapper.Map(shot, step(Possession::Home, std::type_identity<InjuryEvent>()));
    EXPECT_EQ(dynamic_cast<IncidentInfo&>(*injury).Type, MatchHighlight::HighlightType::Injury);
    // Penalty kicks, saves and the opening state have no info of their own; the mapper answers
    // with null, and callers must expect it.
    EXPECT_FALSE(mapper.Map(shot, step(Possession::Home, std::type_identity<PenaltyKickEvent>())));
    EXPECT_FALSE(mapper.Map(shot, step(Possession::Home, std::type_identity<SaveEvent>())));
    EXPECT_FALSE(mapper.Map({}, SimulationStep{MatchTime::zero(), kickOff}));
}

TEST(GoalOverlayGateTest, OneDismissalLetsEverybodyGo)
{
    FrameLoop frames;
    GoalOverlayGate gate;
    // With no overlay up there is nothing to wait for, so the task is done without a frame.
    EXPECT_TRUE(gate.WaitUntilDismissedAsync({}).IsDone());
    gate.NotifyShown();
    const Task<> first = gate.WaitUntilDismissedAsync({});
    gate.NotifyShown(); // A second goal over the first must not strand who waits already.
    const Task<> second = gate.WaitUntilDismissedAsync({});
    CancellationSource stop;
    const Task<> third = gate.WaitUntilDismissedAsync(stop.Token());
    // Cancelling fails only the wait that holds this token; the other two go on waiting.
    stop.Cancel();
    frames.Advance(0.1);
    EXPECT_TRUE(third.HasFailed());
    EXPECT_FALSE(first.IsDone() || second.IsDone());
    // Shown twice but dismissed once: the gate does not count overlays, so this frees both waiters
    // and leaves it open for later ones.
    gate.NotifyDismissed();
    frames.Advance(0.1);
    EXPECT_TRUE(first.IsDone() && second.IsDone());
    EXPECT_TRUE(gate.WaitUntilDismissedAsync({}).IsDone());
}
