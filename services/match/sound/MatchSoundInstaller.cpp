#include "services/match/sound/MatchSoundInstaller.h"

#include "services/match/sound/MatchMusicReactor.h"
#include "services/match/sound/SoundReactor.h"
#include "services/match/sound/StandsReactor.h"

void MatchSoundInstaller::InstallBindings(Container& container)
{
    container.Single<SoundReactor, IAudioService, SoundCatalog, MatchOrchestrator, IRestLogger>();
    container.Single<MatchMusicReactor, IAudioService, SoundCatalog, MatchOrchestrator, IRestLogger, IRandom>();
    container.Single<StandsReactor, IAudioService, SoundCatalog, MatchOrchestrator, MatchSimulationService>();
}

void MatchSoundInstaller::Start(Container& container)
{
    container.Get<SoundReactor>();
    container.Get<MatchMusicReactor>();
    container.Get<StandsReactor>();
}
