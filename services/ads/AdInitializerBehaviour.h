#pragma once

#include "services/ads/AdConfigProvider.h"
#include "services/ads/AdInitialization.h"
#include "services/ads/VideoAdSystem.h"

/// Starts the adverts in the background: asks the server which networks to use, starts them, and hands their units to
/// the video advert system. What fails leaves the game without adverts until its next start.
class AdInitializerBehaviour
{
public:
    AdInitializerBehaviour(IVideoAdSystem& videoAdSystem, IAdInitializationSystem& adInitializationSystem,
                           IAdConfigProvider& configProvider);
    ~AdInitializerBehaviour() { life.Cancel(); }

    void Initialize() { Forget(InitializeAsync(life.Token())); }
    Task<> InitializeAsync(CancellationToken token);

private:
    void OnInitialized();

    IVideoAdSystem& videoAdSystem;
    IAdInitializationSystem& adInitializationSystem;
    IAdConfigProvider& configProvider;
    AdPlatformListResponse config;
    Subscription link;
    CancellationSource life;
};
