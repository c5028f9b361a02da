/*
 * Ties the state graph, the chain builder and the clock into playback. A chain is built in one go
 * and then walked: for each step a coroutine lets the clock run up to the step's time, frame by
 * frame, and then raises the step. A pause holds the clock and, through a gate, the coroutine as
 * well.
 */
#include "simulation/chain/MatchSimulationEngine.h"

#include "engine/frames/FrameLoop.h"
#include "engine/tasks/Combine.h"

#include <QScopeGuard>

#include <algorithm>

MatchSimulationEngine::MatchSimulationEngine(const MatchState& initialState, int seed,
                                             const SimulationPhysicsConfig& config, IRandom& sideways,
                                             IRestLogger* logger)
    : registry(sideways),
      graph(initialState, registry, config),
      random(quint64(seed)),
      builder(graph, config, random, logger),
      clock([] { return FrameLoop::Current().GameTime(); })
{
}

SimulationOutput MatchSimulationEngine::Simulate(const MatchState& initialState, MatchTime initialTime,
                                                 MatchTime duration, std::vector<MatchHighlight> highlights)
{
    return builder.Simulate(initialState, initialTime, duration, std::move(highlights));
}

Task<> MatchSimulationEngine::PlaySimulation(MatchState initialState, MatchTime initialTime, MatchTime duration,
                                             std::vector<MatchHighlight> highlights, float speed,
                                             CancellationToken token)
{
    SimulationOutput output = Simulate(initialState, initialTime, duration, std::move(highlights));
    co_await PlaySimulation(std::move(output), initialTime + duration, speed, token);
}

Task<> MatchSimulationEngine::PlaySimulation(SimulationOutput output, MatchTime endTime, float speed,
                                             CancellationToken token)
{
    if (output.Steps.empty())
        co_return;
    // A pause ends with what it held, or it would hold the next stretch before it has begun.
    const auto resume = qScopeGuard([this] { Resume(); });

    matchSpeed = speed;
    MatchTime previous = output.Steps.front().Time;
    for (auto step = output.Steps.begin(); step != output.Steps.end(); ++step)
    {
        // For the first step both times are equal, so this waits only if playback is paused.
        co_await AdvanceClockToAsync(previous, step->Time, token);
        const auto following = step + 1;
        // Shrinks near the end: with one step left after this one, one is passed on, and at the
        // last step the list is empty.
        const auto seen = std::min<std::ptrdiff_t>(lookaheadCount, output.Steps.end() - following);
        NextStepReached.Raise(*step, std::vector(following, following + seen));
        previous = step->Time;
    }
    // Lets the rest of the stretch run out before the finish is raised.
    if (endTime > previous)
        co_await AdvanceClockToAsync(previous, endTime, token);
    SimulationFinished.Raise(output);
}

Task<> MatchSimulationEngine::AdvanceClockToAsync(MatchTime from, MatchTime until, CancellationToken token)
{
    // The ceiling keeps the shown time from passing the next step, and reaching it ends the loop.
    clock.Anchor(from, until, matchSpeed);
    while (pauseGate || clock.Current() < until)
    {
        if (pauseGate)
            co_await UntilCancelled(pauseGate->Task(), token);
        co_await FrameLoop::Current().NextFrame(token);
    }
}

void MatchSimulationEngine::Pause()
{
    // A new gate would destroy the one that playback may be waiting on.
    if (pauseGate)
        return;
    pauseGate.emplace();
    clock.Pause();
}

void MatchSimulationEngine::Resume()
{
    // Waiters must be released before the gate goes away.
    if (pauseGate)
        pauseGate->TryComplete();
    pauseGate.reset();
    clock.Resume();
}

void MatchSimulationEngine::UpdateMatchSpeed(float speed)
{
    // Kept as well, since the next step anchors the clock anew with it.
    matchSpeed = speed;
    clock.SetSpeed(speed);
}
