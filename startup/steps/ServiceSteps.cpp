/*
 * Starts push messages, the device report and the adverts. The first two are awaited, the report
 * only if a session is stored. The adverts step binds its services, fetches the ones it needs at
 * once and leaves the initializing to FreshFacts.
 */
#include "startup/steps/ServiceSteps.h"

#include "engine/container/Wire.h"
#include "engine/window/GameWindow.h"
#include "flows/paying/RewardedAdWatcher.h"
#include "server/payments/FreshFacts.h"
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
    // Test adverts are drawn in the Overlay layer, which has to be set before one is shown.
    container.Get<TestAdvertScreen>().SetContainer(container.Get<GameWindow>().Layer(WindowLayer::Overlay));
    AdvertisementInstaller::InstallBindings(container);
    AdsTransportInstaller::InstallBindings(container);
    container.Single<VideoAdRewardHandler>(&Wire<VideoAdRewardHandler>);
    container.Single<RewardedAdWatcher>(&Wire<RewardedAdWatcher>);
    container.Single<AdRevenueAnalyticsListener>(&Wire<AdRevenueAnalyticsListener>);
    container.Get<AdRevenueAnalyticsListener>(); // It listens from now on.
    container.Single<AdInitializerBehaviour>(&Wire<AdInitializerBehaviour>);
    FreshFacts& facts = container.Get<FreshFacts>();
    // Keep comes before Outdate, so that the fact already has its InitializeAsync when it is
    // marked as outdated.
    facts.Keep(Fact::Adverts, container.Get<AdInitializerBehaviour>(), &AdInitializerBehaviour::InitializeAsync);
    facts.Outdate({Fact::Adverts}); // Nobody waits for them.
    return Done(true);
}
