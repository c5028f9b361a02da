/*
 * Fetches the advert configuration, starts the networks it names and, once they report ready,
 * hands their units to the video advert system. The two halves meet in the stored configuration:
 * InitializeAsync fills it, and OnInitialized reads it when the event from the initialization
 * system arrives. It therefore has to be stored before the networks are started.
 */
#include "services/ads/AdInitializerBehaviour.h"

#include "engine/log/EngineLog.h"

AdInitializerBehaviour::AdInitializerBehaviour(IVideoAdSystem& videoAdSystem,
                                               IAdInitializationSystem& adInitializationSystem,
                                               IAdConfigProvider& configProvider)
    : videoAdSystem(videoAdSystem), adInitializationSystem(adInitializationSystem), configProvider(configProvider)
{
    link = adInitializationSystem.Initialized.Subscribe([this] { OnInitialized(); });
}

Task<bool> AdInitializerBehaviour::InitializeAsync(CancellationToken token)
{
    // Once all networks are ready, a repeated call neither fetches nor starts anything.
    if (adInitializationSystem.IsInitialized())
        co_return true;
    const AdResult<AdPlatformListResponse> reply = co_await configProvider.GetAdConfigAsync(token);
    if (!reply.IsSuccess())
    {
        EngineLog::Warning("AdInitializerBehaviour: ad config fetch failed — " + reply.Error().Code);
        co_return false;
    }
    config = reply.Value();
    // An empty list is still an answer from the server, hence true, but there is nothing to start.
    if (config.Platforms.empty())
    {
        EngineLog::Warning(QStringLiteral("Ad platform response or platform list is null"));
        co_return true;
    }
    std::vector<AppIdData> apps;
    for (const AdPlatform& platform : config.Platforms)
        apps.push_back({platform.Type, platform.AppId});
    try
    {
        adInitializationSystem.Initialize(apps);
    }
    catch (const std::exception& e)
    {
        // The server would name the same networks again: there are no adverts until the next start.
        EngineLog::Error(QStringLiteral("AdInitializerBehaviour: the networks did not start — ") +
                         QString::fromUtf8(e.what()));
    }
    // Reached after a failed start too: the result only tells whether the server answered.
    co_return true;
}

void AdInitializerBehaviour::OnInitialized()
{
    EngineLog::Plain(QStringLiteral("OnInitialized, Ad platforms are initialized"));
    if (videoAdSystem.IsInitialized())
        return;
    std::vector<VideoAdUnitData> units;
    // A network without units was started above all the same, but gets no entry here.
    for (const AdPlatform& platform : config.Platforms)
        if (!platform.AdvertisementUnits.empty())
            units.push_back({platform.Type, platform.AdvertisementUnits});
    // The match is exact, so "Eager" or an empty text means lazy.
    const bool isEager = config.AdLoadingType == QLatin1String("eager");
    videoAdSystem.Initialize(units,
                             {config.VideoAvailabilityCheckDelay, config.VideoAvailabilityCheckIntervals,
                              config.IsEndlessVideoAvailabilityCheck},
                             isEager ? AdPlatformInitializationType::Eager : AdPlatformInitializationType::Lazy);
}
