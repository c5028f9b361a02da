#pragma once

#include "engine/log/IRestLogger.h"
#include "foundation/audio/IAudioService.h"
#include "foundation/audio/SoundCatalog.h"
#include "simulation/match/MatchOrchestrator.h"

#include <map>
#include <optional>

/// The stands warm up: after a while, or at the first goal, the match sounds like its middle; with each break it calms
/// down again. An ambience that returns goes on where it was left.
class MatchMusicReactor
{
public:
    static constexpr double DuckAmount = 0.6;
    static constexpr double DuckSeconds = 1.5; // down and up again

    MatchMusicReactor(IAudioService& audio, const SoundCatalog& catalog, MatchOrchestrator& orchestrator,
                      IRestLogger& logger, IRandom& random);
    ~MatchMusicReactor();

private:
    void OnGoalScored();
    void OnBreak(const char* event);
    void ArmEscalationTimer();
    void CancelEscalationTimer();
    Task<> RunEscalationTimerAsync(CancellationToken own);
    void CrossfadeTo(const AudioCue* cue);
    Task<> RunCrossfadeAsync(const AudioCue* cue, Task<> previous);

    IAudioService& audio;
    const SoundCatalog& catalog;
    IRestLogger& logger;
    IRandom& random;
    std::map<const AudioCue*, double> lastPosition;
    /// Whoever goes on after a wait asks its token first: the reactor may be gone.
    CancellationSource lifetime;
    Task<> transitionChain = Done();
    std::optional<CancellationSource> escalation;
    Subscriptions links;
};
