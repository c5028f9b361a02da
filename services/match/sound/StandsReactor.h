#pragma once

#include "engine/log/IRestLogger.h"
#include "foundation/audio/IAudioService.h"
#include "foundation/audio/SoundCatalog.h"
#include "simulation/match/MatchOrchestrator.h"
#include "simulation/match/MatchSimulationService.h"

/// The stands feel a chance before it comes: they rise until the shot, and then the ball rustles in the net, or they
/// sit down again.
class StandsReactor
{
public:
    StandsReactor(IAudioService& audio, const SoundCatalog& catalog, MatchOrchestrator& orchestrator,
                  MatchSimulationService& simulation, const SimulationPhysicsConfig& physics);

private:
    void OnNextStep(const SimulationStep& step, const std::vector<SimulationStep>& upcoming);

    IAudioService& audio;
    const SoundCatalog& catalog;
    MatchOrchestrator& orchestrator;
    MatchSimulationService& simulation;
    const SimulationPhysicsConfig& physics;
    MatchTime awaitedShot{-1}; // for which they have risen
    Subscriptions links;
};
