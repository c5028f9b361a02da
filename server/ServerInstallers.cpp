#include "server/ServerInstallers.h"

#include "server/accounts/RegistrationService.h"
#include "server/client/GameServerClientImpl.h"
#include "server/realtime/GameServerSocketImpl.h"
#include "server/status/ServerStatus.h"

void GameStateInstaller::InstallBindings(Container& container)
{
    container.Single<GameStateMain, IPreferences>();
    // Readers and writers share one object.
    const auto club = [](Container& c) -> ClubProfileStateUpdater& { return c.Get<GameStateMain>().GetClubProfile(); };
    container.Part<ClubProfileStateUpdater>(club);
    container.Part<ClubProfileState>(club);
    container.Part<UserProfileState>(
        [](Container& c) -> UserProfileState& { return c.Get<GameStateMain>().GetUserProfileState(); });
}

void GameServerInstaller::InstallBindings(Container& container)
{
    container.Single<BundleVersionProvider>().As<IBundleVersionProvider>();
    container.Single<SessionStore, IPreferences>().As<ISessionStore>();
    container.Single<GameServerTransport, IHttp, GameServerEndpoint, IBundleVersionProvider, IRandom>();
    container.Single<GameServerClientImpl, GameServerTransport, IRestLogger>().As<IGameServerClient>();
    container
        .Single<GameServerSocketImpl>([](Container& c) {
            return std::make_unique<GameServerSocketImpl>(c.Get<GameServerEndpoint>(), c.Get<IBundleVersionProvider>(),
                                                          c.Get<IRestLogger>());
        })
        .As<IGameServerSocket>();
    container
        .Single<GameServerAuthTokenProvider>([](Container& c) {
            return std::make_unique<GameServerAuthTokenProvider>(c.Get<IGameServerClient>(), c.Get<ISessionStore>(),
                                                                 c.Get<IRestLogger>(), c.Find<ISessionRecovery>());
        })
        .As<IAuthTokenProvider>();
    container.Single<RpcServices>([](Container& c) {
        return std::make_unique<RpcServices>(
            RpcServices{c.Get<IGameServerClient>(), c.Get<ISessionStore>(), c.Get<IRestLogger>(),
                        c.Get<IAuthTokenProvider>(), c.Get<IConnectivityService>(), c.Get<INetworkErrorNotifier>()});
    });
    container.Single<FreshFacts, IConnectivityService, IRandom, IRestLogger, INetworkErrorNotifier>();
    container.Single<PaidCalls>([](Container& c) {
        return std::make_unique<PaidCalls>(c.Get<FreshFacts>(), c.Get<INetworkErrorNotifier>(),
                                           c.Find<ILoadingService>());
    });
}

void ConnectivityInstaller::InstallBindings(Container& container)
{
    container.Single<ConnectivityService, IHttp, GameServerEndpoint, IRestLogger>().As<IConnectivityService>();
}

void ServerStatusInstaller::InstallBindings(Container& container)
{
    container.Single<ServerStatusEngineApi, IHttp, GameServerEndpoint, IRestLogger>().As<IServerStatusApi>();
}

void RegistrationInstaller::InstallBindings(Container& container)
{
    container.Single<PhoneNumberParser>();
    container.Single<OtpSessionStore, IPreferences, PhoneNumberParser>();
    container.Single<OnboardingStatus, IPreferences>();
    container.Single<ClubIdentityValidator, ProfanityConfigSync>();
    container.Single<DeviceIdProvider, IPreferences>();
    container.Single<DeviceAuthenticator, IGameServerClient, DeviceIdProvider, IRestLogger>();
    container.Single<GuestSessionRecovery, DeviceAuthenticator, ISessionStore, DeviceIdProvider, IRestLogger>()
        .As<ISessionRecovery>();
    container.Single<SessionResumeRefresher, ISessionStore, IAuthTokenProvider, IRestLogger>();
    container.Single<TolvarStoreTargetSelector>().As<IStoreTargetSelector>();
    container
        .Single<RegistrationGameServerApi, RpcServices, DeviceIdProvider, DeviceAuthenticator, IStoreTargetSelector>()
        .As<IRegistrationApi>();
    container.Single<RegistrationService, IRegistrationApi, IPlayerProfileApi, DeviceIdProvider, OnboardingStatus,
                     IRestLogger>();
}

void ConfigInstaller::InstallBindings(Container& container)
{
    container.Single<ConfigGameServerApi, RpcServices>().As<IConfigApi>();
    container.Single<ConfigService>([](Container& c) {
        auto config = std::make_unique<ConfigService>(c.Get<IConfigApi>(), c.Get<IPreferences>(), c.Get<IRestLogger>());
        c.Get<FreshFacts>().Keep(Fact::Configuration, *config, &ConfigService::FetchAsync);
        return config;
    });
}

void ProfanityFilterInstaller::InstallBindings(Container& container)
{
    container.Single<ProfanityGuard>(
        [](Container&) { return std::make_unique<ProfanityGuard>(ProfanityGuard::BuiltInWordList()); });
    container.Single<ProfanityConfigSync, ConfigService, ProfanityGuard, IRestLogger>();
}

void PlayerProfileInstaller::InstallBindings(Container& container)
{
    container.Single<ClubProfileStateWriter>();
    container.Single<PlayerProfileGameServerApi, RpcServices, PaidCalls>().As<IPlayerProfileApi>();
}
