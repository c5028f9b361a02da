/*
 * Binds the three reactors that make a match heard and then asks for each of them once, because
 * they subscribe in their constructors and hear nothing before they are made.
 */
#include "services/match/sound/MatchSoundInstaller.h"

#include "engine/container/Wire.h"
#include "services/match/sound/MatchMusicReactor.h"
#include "services/match/sound/SoundReactor.h"
#include "services/match/sound/StandsReactor.h"

void MatchSoundInstaller::InstallBindings(Container& container)
{
    container.Single<SoundReactor>(&Wire<SoundReactor>);
    container.Single<MatchMusicReactor>(&Wire<MatchMusicReactor>);
    container.Single<StandsReactor>(&Wire<StandsReactor>);
}

void MatchSoundInstaller::Start(Container& container)
{
    container.Get<SoundReactor>();
    container.Get<MatchMusicReactor>();
    container.Get<StandsReactor>();
}
