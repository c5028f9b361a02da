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
                  MatchSimulationService& simulation);
    ~StandsReactor() { lifetime.Cancel(); }

private:
    void OnNextStep(const SimulationStep& step, const std::vector<SimulationStep>& upcoming);
    /// When the ball has arrived, and not before.
    Task<> SitDownAsync(CancellationToken token);

    IAudioService& audio;
    const SoundCatalog& catalog;
    MatchOrchestrator& orchestrator;
    MatchSimulationService& simulation;
    MatchTime awaitedShot{-1}; // for which they have risen
    CancellationSource lifetime;
    Subscriptions links;
};
