/*
 * Registers the club's API clients and services as singletons, the clients also under the
 * interface that their service asks for. Most are built by plain `Wire`. The profile and squad
 * services use a lambda instead, because they must also be entered in `FreshFacts` under the fact
 * that they keep, which needs the finished object.
 */
#include "services/club/ClubInstallers.h"

#include "engine/container/Wire.h"
#include "services/club/ClubProfileService.h"
#include "services/club/KitService.h"
#include "services/club/LogoService.h"
#include "services/club/SquadSnapshot.h"
#include "services/club/Trophies.h"

void ClubInstaller::InstallBindings(Container& container)
{
    container.Single<ClubGameServerApi>(&Wire<ClubGameServerApi>).As<IClubApi>();
    container.Single<ClubService>(&Wire<ClubService>);
    container.Single<ClubProfileService>([](Container& c) {
        auto profile = Wire<ClubProfileService>(c);
        // Done while the singleton is being built, so whoever has resolved the service finds its
        // refresh already registered.
        c.Get<FreshFacts>().Keep(Fact::Profile, *profile, &ClubProfileService::RefreshAsync);
        return profile;
    });
}

void KitInstaller::InstallBindings(Container& container)
{
    container.Single<KitGameServerApi>(&Wire<KitGameServerApi>).As<IKitApi>();
    container.Single<KitService>(&Wire<KitService>);
}

void LogoInstaller::InstallBindings(Container& container)
{
    container.Single<LogoGameServerApi>(&Wire<LogoGameServerApi>).As<ILogoApi>();
    container.Single<LogoService>(&Wire<LogoService>);
}

void SquadSnapshotInstaller::InstallBindings(Container& container)
{
    container.Single<SquadSnapshotService>([](Container& c) {
        auto squad = Wire<SquadSnapshotService>(c);
        // The squad also hands over `MarkOutdated`, since its service stores a snapshot that can
        // go stale; the profile service stores no copy.
        c.Get<FreshFacts>().Keep(Fact::Squad, *squad, &SquadSnapshotService::RefreshAsync,
                                 &SquadSnapshotService::MarkOutdated);
        return squad;
    });
}

void TrophyInstaller::InstallBindings(Container& container)
{
    container.Single<TrophyGameServerApi>(&Wire<TrophyGameServerApi>).As<ITrophyApi>();
    container.Single<TrophyService>(&Wire<TrophyService>);
}
