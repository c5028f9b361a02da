#include "services/club/ClubInstallers.h"

#include "services/club/KitService.h"
#include "services/club/LogoService.h"
#include "services/club/SquadSnapshot.h"
#include "services/club/Trophies.h"

void ClubInstaller::InstallBindings(Container& container)
{
    container.Single<ClubGameServerApi, RpcServices, PaidCalls>().As<IClubApi>();
    container.Single<ClubService, IClubApi, IRestLogger>();
}

void KitInstaller::InstallBindings(Container& container)
{
    container.Single<KitGameServerApi, RpcServices>().As<IKitApi>();
    container.Single<KitService, IKitApi, IRestLogger, ClubProfileStateUpdater>();
}

void LogoInstaller::InstallBindings(Container& container)
{
    container.Single<LogoGameServerApi, RpcServices>().As<ILogoApi>();
    container.Single<LogoService, ILogoApi, IRestLogger, ClubProfileStateUpdater>();
}

void SquadSnapshotInstaller::InstallBindings(Container& container)
{
    container.Single<SquadSnapshotService>([](Container& c) {
        auto squad = std::make_unique<SquadSnapshotService>(c.Get<ClubService>(), c.Get<OwnedCardService>(),
                                                            c.Get<PlayerCardService>(), c.Get<IRestLogger>());
        c.Get<FreshFacts>().Keep(Fact::Squad, *squad, &SquadSnapshotService::RefreshAsync,
                                 &SquadSnapshotService::MarkOutdated);
        return squad;
    });
}

void TrophyInstaller::InstallBindings(Container& container)
{
    container.Single<TrophyGameServerApi, RpcServices>().As<ITrophyApi>();
    container.Single<TrophyService, ITrophyApi, IRestLogger>();
}
