#include "services/ads/AdvertisementInstaller.h"

#include "engine/assets/AssetCatalog.h"
#include "engine/log/EngineLog.h"
#include "services/ads/AdInitializerBehaviour.h"
#include "services/ads/AdRevenue.h"
#include "services/ads/LocalAdNetworks.h"
#include "services/ads/NetworkAdvertisements.h"

void AdvertisementInstaller::InstallBindings(Container& container)
{
    container.Single<LocalDirectAdsNetwork, ITestAdvertScreen>().As<IDirectAdsNetwork>();
    container.Single<LocalMediatedAdsNetwork, ITestAdvertScreen>().As<IMediatedAdsNetwork>();
    container.Single<AndroidVideoAdFactory, IDirectAdsNetwork, IMediatedAdsNetwork>().As<IVideoAdFactory>();
    container.Single<AdInitializerFactory, IDirectAdsNetwork, IMediatedAdsNetwork>().As<IAdInitializerFactory>();
    container.Single<AdInitializationSystem, IAdInitializerFactory>().As<IAdInitializationSystem>();
    container.Single<VideoAdListFactory, IVideoAdFactory>().As<IVideoAdListFactory>();
    container.Single<VideoAdRetryLoadingStrategy>().As<IVideoAdLoadingStrategy>();
    container
        .Single<PreLoadBasedVideoAdSystem>([](Container& c) {
            const auto units = Enumeration::GetAll<DefaultAdUnitType>();
            return std::make_unique<PreLoadBasedVideoAdSystem>(
                c.Get<IVideoAdListFactory>(), c.Get<IVideoAdLoadingStrategy>(),
                std::vector<const AdUnitType*>(units.begin(), units.end()));
        })
        .As<IVideoAdSystem>();
    EngineLog::Plain(QStringLiteral("AdvertisementInstaller bindings installed"));
}

void AdsTransportInstaller::InstallBindings(Container& container)
{
    container.Single<AdResultMapper>();
    container.Single<GameServerAdConfigProvider, RpcServices, AdResultMapper>().As<IAdConfigProvider>();
    container.Single<GameServerVideoAdRewardService, RpcServices, AdResultMapper>().As<IVideoAdRewardService>();
    container.Single<AdEcpmConfig>([](Container&) -> std::unique_ptr<AdEcpmConfig> {
        const std::optional<Json> data = AssetCatalog::LoadData(QStringLiteral("AdEcpmConfig"));
        return data ? std::make_unique<AdEcpmConfig>(data->get<AdEcpmConfig>()) : nullptr;
    });
}
