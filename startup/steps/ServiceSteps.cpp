#include "startup/steps/ServiceSteps.h"

#include "engine/window/GameWindow.h"
#include "flows/paying/RewardedAdWatcher.h"
#include "services/ads/AdInitializerBehaviour.h"
#include "services/ads/AdRevenue.h"
#include "services/ads/AdvertisementInstaller.h"
#include "ui/adverts/TestAdvert.h"

Task<bool> PushStartupStep::ExecuteAsync()
{
    co_await push.InitializeAsync({});
    co_return true;
}

Task<bool> DeviceFingerprintStartupStep::ExecuteAsync()
{
    if (sessions.Load())
        co_await device.ReportAsync({});
    co_return true;
}

Task<bool> AdsStartupStep::ExecuteAsync()
{
    container.Get<TestAdvertScreen>().SetContainer(container.Get<GameWindow>().Layer(WindowLayer::Overlay));
    AdvertisementInstaller::InstallBindings(container);
    AdsTransportInstaller::InstallBindings(container);
    container.Single<VideoAdRewardHandler, IVideoAdSystem, IVideoAdRewardService, IPreferences>();
    container
        .Single<RewardedAdWatcher, VideoAdRewardHandler, IToastService, IAudioService, SoundCatalog, IRestLogger>();
    container.Single<AdRevenueAnalyticsListener>([](Container& c) {
        return std::make_unique<AdRevenueAnalyticsListener>(c.Get<VideoAdRewardHandler>(), c.Get<IAnalyticsReporter>(),
                                                            c.Find<AdEcpmConfig>(), c.Get<IRestLogger>());
    });
    container.Get<AdRevenueAnalyticsListener>(); // It listens from now on.
    container.Single<AdInitializerBehaviour, IVideoAdSystem, IAdInitializationSystem, IAdConfigProvider>();
    container.Get<AdInitializerBehaviour>().Initialize();
    return Done(true);
}
