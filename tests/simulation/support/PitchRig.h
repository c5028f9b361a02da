/*
 * Sets up a pitch outside a match and lets a test drive it event by event. Next turns an event
 * type into a step and moves the rig's state and clock on, Show raises that step as the simulation
 * would, and Play does both and then runs the frames for as long as the event lasts.
 */
#pragma once

#include "simulation/events/MatchEventRegistry.h"
#include "simulation/match/GoalOverlayGate.h"
#include "simulation/match/MatchSimulationService.h"
#include "tests/simulation/support/PitchLoader.h"
#include "tests/support/FakeLogger.h"

/// A pitch with both teams on it, and steps that the test chooses. Home plays in 4-4-2 from left to right.
struct PitchRig
{
    explicit PitchRig(float speed = 1)
    {
        simulation.StartMatch(state, 1);
        simulation.UpdateMatchSpeed(60 * speed);
        pitch->Initialize();
        const MatchVisualConfig config{{.FormationId = 7}, {.FormationId = 7}, state, true};
        // The entrance runs at a hundred times its speed, so that the two seconds of frames below
        // can see it through before the test begins.
        Forget(pitch->BeginMatchAsync(config, stop.Token(), 100));
        frames.Advance(2);
    }

    /// The next event; the one after it comes so many seconds later.
    template <class T>
    SimulationStep Next(double seconds)
    {
        state = events.Get<T>()->Apply(state);
        // The clock moves by the length of the event before, and only then is the new length
        // stored. Next(2) followed by Next(3) gives the times 0 and 2 seconds, the latter
        // multiplied by the match speed.
        time += MatchSeconds(length * double(simulation.MatchSpeed()));
        length = seconds;
        return {.Time = time, .matchState = state};
    }
    void Show(const SimulationStep& step, std::vector<SimulationStep> upcoming = {})
    {
        if (upcoming.empty())
        {
            // Without steps to follow, one with no event is made up at the moment this event ends.
            // It uses length, so Next must have run for this step.
            MatchState quiet = state;
            quiet.LastEvent = nullptr;
            upcoming = {
                {.Time = step.Time + MatchSeconds(length * double(simulation.MatchSpeed())), .matchState = quiet}};
        }
        simulation.NextStepReached.Raise(step, upcoming);
    }
    template <class T>
    void Play(double seconds)
    {
        Show(Next<T>(seconds));
        frames.Advance(seconds);
    }
    const MatchVisualContext& Context() const { return pitch->Context(); }
    QPointF Ball() const { return Context().Ball.BallPosition(); }
    const PlayerPointer& Carrier() const { return Context().Carrier; }
    // The slot must be on the pitch, for the search result is used unchecked.
    PlayerPointer Man(FieldSide side, int slot) const
    {
        return *std::ranges::find(Context().Players(side), slot, &PlayerAIController::SlotIndex);
    }

    FrameLoop frames;
    SeededRandom random{1};
    SimulationPhysicsConfig physics;
    FakeLogger logger;
    MatchSimulationService simulation{physics, random, logger};
    GoalOverlayGate gate;
    BuiltInFormations formations;
    MatchEventRegistry events{random};
    MatchState state = MatchState::HomeKickOff(FieldSide::Left);
    MatchTime time{};
    double length = 0;
    CancellationSource stop;
    // Declared last because it is built from the members above, and so destroyed before them.
    std::unique_ptr<MatchFieldViewer> pitch = std::make_unique<MatchFieldViewer>(
        MatchFieldViewer::Services{simulation, formations, physics, gate, random, logger});
};
