#pragma once

#include "services/ads/VideoAdSystem.h"

/// Loads an advert only when it is to be shown, and tries the networks one after the other. The player waits longer,
/// but nothing is fetched in vain. To use it, bind it in place of `PreLoadBasedVideoAdSystem`.
class SimpleVideoAdSystem : public IVideoAdSystem
{
public:
    explicit SimpleVideoAdSystem(IVideoAdListFactory& adListFactory) : adListFactory(adListFactory) {}

    bool IsInitialized() const override { return isInitialized; }
    void Initialize(const std::vector<VideoAdUnitData>& videoAdUnits, AdPlatformSetting,
                    AdPlatformInitializationType) override;
    bool IsReadyToShow(const AdUnitType&) const override { return isInitialized; }
    void Show(const AdUnitType& unit) override;
    void Cancel() override {}
    void ApplyPreloadPolicy() override {}

private:
    void Listen(VideoAdvertisement& advertisement);
    void ShowOn(VideoAdvertisement& advertisement);

    IVideoAdListFactory& adListFactory;
    AdLog log;
    std::vector<std::unique_ptr<VideoAdvertisement>> advertisements;
    Subscriptions links;
    const AdUnitType* currentAdUnitType = nullptr;
    std::size_t currentVideoAdIndex = 0;
    bool isCompleted = true;
    bool isInitialized = false;
};
