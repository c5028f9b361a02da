/*
 * Relays one engine's steps and its finish to subscribers, and sends pause, speed and time
 * requests the other way. StartMatch must come first, as it makes the engine that PlayAsync runs.
 * Each relayed step is remembered, so that the mapper can compare it with the next one and name
 * what happened between them.
 */
#include "simulation/match/MatchSimulationService.h"

#include "simulation/chain/MatchSimulationEngine.h"

#include <stdexcept>

MatchSimulationService::MatchSimulationService(const SimulationPhysicsConfig& config, IRandom& random,
                                               IRestLogger& logger)
    : config(config), random(random), logger(logger)
{
}

MatchSimulationService::~MatchSimulationService() = default;

void MatchSimulationService::StartMatch(const MatchState& initialState, int seed)
{
    // The former engine's relays go before the new ones are added, so two halves never report
    // through the same events. Without the reset, the first step would be compared with the last
    // of the half before.
    relays.Clear();
    previousStep.reset();
    engine = std::make_shared<MatchSimulationEngine>(initialState, seed, config, random, &logger);
    relays += engine->NextStepReached.Subscribe(
        [this](const SimulationStep& step, const std::vector<SimulationStep>& upcoming) { OnStep(step, upcoming); });
    relays += engine->SimulationFinished.Subscribe(
        [this](const SimulationOutput& output) { SimulationFinished.Raise(output); });
}

Task<> MatchSimulationService::PlayAsync(MatchState state, MatchTime from, MatchTime duration,
                                         std::vector<MatchHighlight> highlights, float speed, CancellationToken token,
                                         bool isContinuation)
{
    const auto playing = engine; // A newer match must not take it away from under its last run.
    if (!playing)
        throw std::logic_error("Call StartMatch before PlayAsync.");
    // Assigned on each run, so a fresh run also clears a mark that a continuation left unused.
    swallowNextStep = isContinuation;
    co_await playing->PlaySimulation(state, from, duration, std::move(highlights), speed, token);
}

void MatchSimulationService::OnStep(const SimulationStep& step, const std::vector<SimulationStep>& upcoming)
{
    // Leaves before previousStep is touched: the step after a continuation is compared with the
    // last one that was relayed.
    if (std::exchange(swallowNextStep, false))
        return;
    NextStepReached.Raise(step, upcoming);
    // The mapper may find nothing to tell; then only the plain step goes out.
    const std::unique_ptr<MatchEventInfo> info = mapper.Map(previousStep, step);
    if (info)
        MatchEventOccurred.Raise(*info);
    previousStep = step;
}

void MatchSimulationService::Pause()
{
    if (engine)
        engine->Pause();
}

void MatchSimulationService::Resume()
{
    if (engine)
        engine->Resume();
}

void MatchSimulationService::UpdateMatchSpeed(float speed)
{
    if (engine)
        engine->UpdateMatchSpeed(speed);
}

float MatchSimulationService::MatchSpeed() const
{
    // Before the first StartMatch the speed reads as 1 and the time as zero.
    return engine ? engine->MatchSpeed() : 1;
}

MatchTime MatchSimulationService::CurrentMatchTime() const
{
    return engine ? engine->CurrentMatchTime() : MatchTime::zero();
}
