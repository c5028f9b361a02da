#pragma once

#include "services/ads/AdConfigProvider.h"
#include "services/ads/AdInitialization.h"
#include "services/ads/VideoAdSystem.h"

/// Starts the adverts in the background: asks the server which networks to use, starts them, and hands their units to
/// the video advert system.
class AdInitializerBehaviour
{
public:
    AdInitializerBehaviour(IVideoAdSystem& videoAdSystem, IAdInitializationSystem& adInitializationSystem,
                           IAdConfigProvider& configProvider);
    ~AdInitializerBehaviour() { life.Cancel(); }

    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    void Initialize() { Forget(InitializeAsync({})); }
    /// False when the server did not say which networks there are.
    Task<bool> InitializeAsync(CancellationToken token);

private:
    void OnInitialized();

    IVideoAdSystem& videoAdSystem;
    IAdInitializationSystem& adInitializationSystem;
    IAdConfigProvider& configProvider;
    AdPlatformListResponse config;
    Subscription link;
    CancellationSource life;
};
