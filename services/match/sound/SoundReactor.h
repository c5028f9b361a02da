#pragma once

#include "engine/log/IRestLogger.h"
#include "foundation/audio/IAudioService.h"
#include "foundation/audio/SoundCatalog.h"
#include "simulation/match/MatchOrchestrator.h"

/// Lets the match be heard: whistles, kicks and the stands. It listens for the whole life of the game.
class SoundReactor
{
public:
    SoundReactor(IAudioService& audio, const SoundCatalog& catalog, MatchOrchestrator& orchestrator,
                 IRestLogger& logger);

private:
    void OnGoalScored(const MatchGoal& goal);
    /// Whoever skips to the end wants to hear the goals, and nothing else.
    void PlayUnlessSkipping(const AudioCue* cue, const QString& line = {});

    IAudioService& audio;
    const SoundCatalog& catalog;
    MatchOrchestrator& orchestrator;
    IRestLogger& logger;
    Subscriptions links;
};
