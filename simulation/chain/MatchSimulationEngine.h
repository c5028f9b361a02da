#pragma once

#include "engine/events/Event.h"
#include "engine/tasks/CompletionSource.h"
#include "simulation/chain/ChainBuilder.h"
#include "simulation/chain/MatchClock.h"

#include <optional>

/// Plays one half. For each stretch of it, it builds a chain of events through the server's highlights and then shows
/// the chain against the match clock, step by step.
class MatchSimulationEngine
{
public:
    static constexpr int lookaheadCount = 3;

    /// `seed` fixes the chains. `sideways` only decides whether a sideways move goes up or down. The logger may be
    /// missing.
    MatchSimulationEngine(const MatchState& initialState, int seed, const SimulationPhysicsConfig& config,
                          IRandom& sideways, IRestLogger* logger);

    /// The step that begins now and up to three that follow it.
    Event<const SimulationStep&, const std::vector<SimulationStep>&> NextStepReached;
    Event<const SimulationOutput&> SimulationFinished;

    const MatchStateGraph& GetGraph() const { return graph; }
    /// `initialState` is the beginning of the half or any state that an earlier chain of this engine has reached.
    SimulationOutput Simulate(const MatchState& initialState, MatchTime initialTime, MatchTime duration,
                              std::vector<MatchHighlight> highlights);

    /// The speed is in match seconds a real second. The engine must outlive the task.
    Task<> PlaySimulation(MatchState initialState, MatchTime initialTime, MatchTime duration,
                          std::vector<MatchHighlight> highlights, float speed, CancellationToken token);
    Task<> PlaySimulation(SimulationOutput output, MatchTime endTime, float speed, CancellationToken token);
    /// Holds until `Resume`, however often it was called.
    void Pause();
    void Resume();
    void UpdateMatchSpeed(float speed);
    float MatchSpeed() const { return matchSpeed; }
    MatchTime CurrentMatchTime() const { return clock.Current(); }

private:
    Task<> AdvanceClockToAsync(MatchTime from, MatchTime until, CancellationToken token);

    MatchEventRegistry registry;
    MatchStateGraph graph;
    SeededRandom random;
    ChainBuilder builder;
    MatchClock clock;
    float matchSpeed = 0;
    std::optional<CompletionSource<>> pauseGate; // while paused
};
