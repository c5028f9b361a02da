/*
 * Binds the advert services in the container, each as a single object behind its interface. The
 * networks feed the factories, which feed the initialization system and the video advert system;
 * the second installer adds the configuration, the rewards and the revenue prices. Users ask for
 * the interfaces, so an implementation can be exchanged here alone.
 */
#include "services/ads/AdvertisementInstaller.h"

#include "engine/assets/AssetCatalog.h"
#include "engine/container/Wire.h"
#include "engine/log/EngineLog.h"
#include "services/ads/AdInitializerBehaviour.h"
#include "services/ads/AdRevenue.h"
#include "services/ads/LocalAdNetworks.h"
#include "services/ads/NetworkAdvertisements.h"

void AdvertisementInstaller::InstallBindings(Container& container)
{
    // Both networks are the local ones, so the adverts shown are tests.
    container.Single<LocalDirectAdsNetwork>(&Wire<LocalDirectAdsNetwork>).As<IDirectAdsNetwork>();
    container.Single<LocalMediatedAdsNetwork>(&Wire<LocalMediatedAdsNetwork>).As<IMediatedAdsNetwork>();
    container.Single<AndroidVideoAdFactory>(&Wire<AndroidVideoAdFactory>).As<IVideoAdFactory>();
    container.Single<AdInitializerFactory>(&Wire<AdInitializerFactory>).As<IAdInitializerFactory>();
    container.Single<AdInitializationSystem>(&Wire<AdInitializationSystem>).As<IAdInitializationSystem>();
    container.Single<VideoAdListFactory>(&Wire<VideoAdListFactory>).As<IVideoAdListFactory>();
    container.Single<VideoAdRetryLoadingStrategy>().As<IVideoAdLoadingStrategy>();
    // Written out instead of wired, because the list of units is an argument that is not bound in
    // the container.
    container
        .Single<PreLoadBasedVideoAdSystem>([](Container& c) {
            // The list is copied because a vector of pointers to the derived type does not convert
            // to one of pointers to the base.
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
    container.Single<GameServerAdConfigProvider>(&Wire<GameServerAdConfigProvider>).As<IAdConfigProvider>();
    container.Single<GameServerVideoAdRewardService>(&Wire<GameServerVideoAdRewardService>).As<IVideoAdRewardService>();
    // Without the data file this yields null, which AdRevenueAnalyticsListener accepts: it then
    // logs a warning for each reward and reports nothing.
    container.Single<AdEcpmConfig>([](Container&) -> std::unique_ptr<AdEcpmConfig> {
        const std::optional<Json> data = AssetCatalog::LoadData(QStringLiteral("AdEcpmConfig"));
        return data ? std::make_unique<AdEcpmConfig>(data->get<AdEcpmConfig>()) : nullptr;
    });
}
