#pragma once

#include "engine/tasks/Cancellation.h"
#include "services/ads/VideoAdvertisement.h"

/// How often a missing advert is asked for again, in milliseconds.
struct AdPlatformSetting
{
    int InitialDelay = 0;
    std::vector<int> Intervals;
    bool IsEndless = false; // The last interval repeats.
};

enum class AdPlatformInitializationType
{
    Eager = 0, // All networks load at once.
    Lazy = 1,  // The next one only after a failure.
};

/// The one place where full-screen adverts are shown. Loading them is its own business.
class IVideoAdSystem
{
public:
    virtual ~IVideoAdSystem() = default;

    Event<const AdErrorEventArgs&> FailedToLoad;
    Event<const VideoAdPlatform&, const AdErrorEventArgs&> FailedToShow;
    Event<const VideoAdPlatform&, const AdUnitType&> Closed;
    Event<const VideoAdPlatform&, const AdUnitType&> Showing;
    Event<const VideoAdPlatform&, const AdUnitType&> PlayerEarnedReward;

    virtual bool IsInitialized() const = 0;
    virtual void Initialize(const std::vector<VideoAdUnitData>& videoAdUnits, AdPlatformSetting adSetting,
                            AdPlatformInitializationType initializationType) = 0;
    virtual bool IsReadyToShow(const AdUnitType& unit) const = 0;
    virtual void Show(const AdUnitType& unit) = 0;
    /// Stops asking for missing adverts.
    virtual void Cancel() = 0;
    /// Begins to load as the configuration wants it, also after `Cancel`.
    virtual void ApplyPreloadPolicy() = 0;
};

/// Keeps asking a network for an advert of a unit, in its own way.
class IVideoAdLoadingStrategy
{
public:
    virtual ~IVideoAdLoadingStrategy() = default;
    virtual bool IsCancelled() const = 0;
    /// Both live until the next `Cancel`.
    virtual void Load(VideoAdvertisement& advertisement, const AdUnitType& unit, const AdPlatformSetting& setting) = 0;
    virtual void Cancel() = 0;
};

/// Asks by the configuration's intervals until the advert is there.
class VideoAdRetryLoadingStrategy : public IVideoAdLoadingStrategy
{
public:
    ~VideoAdRetryLoadingStrategy() override { Cancel(); }
    bool IsCancelled() const override { return isCancelled; }
    void Load(VideoAdvertisement& advertisement, const AdUnitType& unit, const AdPlatformSetting& setting) override;
    void Cancel() override;

private:
    std::shared_ptr<CancellationSource> running = std::make_shared<CancellationSource>();
    bool isCancelled = false;
};

/// Asks once.
class VideoAdLoadingStrategy : public IVideoAdLoadingStrategy
{
public:
    bool IsCancelled() const override { return false; }
    void Load(VideoAdvertisement& advertisement, const AdUnitType& unit, const AdPlatformSetting&) override
    {
        advertisement.RequestToLoadAd(unit);
    }
    void Cancel() override {}
};

/// Coloured lines for the engine's log.
class AdLog
{
public:
    void LogInfo(const QString& title, const QString& message) const;
    void LogError(const QString& title, const QString& message) const;
    /// What a network reports.
    void LogInfo(const char* title, const VideoAdvertisement& sender, const AdUnitType& unit) const;
    void LogError(const char* title, const VideoAdvertisement& sender, const AdErrorEventArgs& error) const;
};

/// Loads every unit ahead of time, and shows it on the first network that has it.
class PreLoadBasedVideoAdSystem : public IVideoAdSystem
{
public:
    PreLoadBasedVideoAdSystem(IVideoAdListFactory& adListFactory, IVideoAdLoadingStrategy& loadingStrategy,
                              std::vector<const AdUnitType*> adUnitTypes)
        : adListFactory(adListFactory), loadingStrategy(loadingStrategy), adUnitTypes(std::move(adUnitTypes))
    {
    }
    ~PreLoadBasedVideoAdSystem() override;

    bool IsInitialized() const override { return isInitialized; }
    void Initialize(const std::vector<VideoAdUnitData>& videoAdUnits, AdPlatformSetting adSetting,
                    AdPlatformInitializationType initializationType) override;
    bool IsReadyToShow(const AdUnitType& unit) const override;
    void Show(const AdUnitType& unit) override;
    void Cancel() override { loadingStrategy.Cancel(); }
    void ApplyPreloadPolicy() override;

private:
    void Listen(VideoAdvertisement& advertisement);
    void LoadAds(int index);
    void LoadNextVideoAdPlatform(const VideoAdvertisement& failed);

    IVideoAdListFactory& adListFactory;
    IVideoAdLoadingStrategy& loadingStrategy;
    std::vector<const AdUnitType*> adUnitTypes;
    AdLog log;
    std::vector<std::unique_ptr<VideoAdvertisement>> advertisements; // in the configuration's order
    Subscriptions links;
    int lastInitializedAdPlatformIdx = 0;
    AdPlatformSetting adPlatformSetting;
    AdPlatformInitializationType adPlatformInitializationType = AdPlatformInitializationType::Eager;
    bool isInitialized = false;
};

/// While one exists, no adverts are fetched: for moments that need the whole line or the whole device.
class VideoAdLoadingHandler
{
public:
    /// `quitting` fires when the game ends; the adverts may then be gone already.
    VideoAdLoadingHandler(IVideoAdSystem& videoAdSystem, CancellationToken quitting)
        : videoAdSystem(videoAdSystem), quitting(std::move(quitting))
    {
        videoAdSystem.Cancel();
    }
    VideoAdLoadingHandler(const VideoAdLoadingHandler&) = delete;
    ~VideoAdLoadingHandler()
    {
        if (!quitting.IsCancelled())
            videoAdSystem.ApplyPreloadPolicy();
    }

private:
    IVideoAdSystem& videoAdSystem;
    CancellationToken quitting;
};
