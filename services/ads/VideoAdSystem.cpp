/*
 * Keeps ads loaded ahead of time, so that Show can take the first network, in configured order,
 * that has one. Initialize builds the networks, subscribes to them and starts loading by the
 * policy: Eager starts every network, Lazy the first one, with failures bringing in the next. The
 * loading strategy does the repeated asking and holds references to the adverts, so it has to be
 * cancelled before the list is replaced or destroyed. AdLog formats what the networks report.
 */
#include "services/ads/VideoAdSystem.h"

#include "engine/log/EngineLog.h"
#include "foundation/tasks/RetrySystem.h"
#include "foundation/text/TextUtility.h"

namespace {
// Gives a rich text line such as "[AD] [INFO] <<OnLoaded>> message", with the first tag in bold
// and each part before the message in its own colour.
QString AdLine(const char* level, const char* levelColor, const QString& title, const QString& message)
{
    using Text = TextUtility;
    return Text::GetBoldRichText(Text::GetColorRichText(QStringLiteral("[AD]"), QStringLiteral("00b4d8"))) + ' ' +
           Text::GetColorRichText(QStringLiteral("[%1]").arg(QLatin1String(level)), QString::fromLatin1(levelColor)) +
           ' ' + Text::GetColorRichText("<<" + title + ">>", QStringLiteral("ffb703")) + ' ' + message;
}
}

void VideoAdRetryLoadingStrategy::Load(VideoAdvertisement& advertisement, const AdUnitType& unit,
                                       const AdPlatformSetting& setting)
{
    isCancelled = false;
    const auto request = [&advertisement, &unit] {
        EngineLog::Plain("Retry loading video ad: " + advertisement.PlatformName() + ", " + unit.Name);
        // A request that throws is logged and counts as a finished attempt, so the exception can't
        // end the loop and the next interval gets its turn.
        try
        {
            advertisement.RequestToLoadAd(unit);
        }
        catch (...)
        {
            EngineLog::Error(Describe(std::current_exception()));
        }
        return Done();
    };
    // Without intervals there is none to repeat: one request must do.
    const bool isEndless = setting.IsEndless && !setting.Intervals.empty();
    // Nobody waits for the loop. It holds the advert and the unit by reference, and its condition
    // stays true while the ad is missing.
    Forget(RetrySystem::Retry(
        request, [&advertisement, &unit] { return !advertisement.IsLoaded(unit); }, setting.Intervals,
        setting.InitialDelay, isEndless, running));
}

void VideoAdRetryLoadingStrategy::Cancel()
{
    isCancelled = true;
    // One source serves all loops started since the last Cancel, so this stops them together. The
    // fresh source is in place before the old one is cancelled, and later calls to Load use it.
    std::exchange(running, std::make_shared<CancellationSource>())->Cancel();
}

void AdLog::LogInfo(const QString& title, const QString& message) const
{
    EngineLog::Plain(AdLine("INFO", "43ee8b", title, message));
}

void AdLog::LogError(const QString& title, const QString& message) const
{
    EngineLog::Error(AdLine("ERROR", "ee2266", title, message));
}

void AdLog::LogInfo(const char* title, const VideoAdvertisement& sender, const AdUnitType& unit) const
{
    LogInfo(QString::fromLatin1(title), sender.PlatformName() + ", " + unit.Name);
}

void AdLog::LogError(const char* title, const VideoAdvertisement& sender, const AdErrorEventArgs& error) const
{
    LogError(QString::fromLatin1(title), sender.PlatformName() + ", " + error.adUnitType.Name + ", " + error.Message);
}

PreLoadBasedVideoAdSystem::~PreLoadBasedVideoAdSystem()
{
    // This runs while the adverts still exist. The strategy isn't owned and may outlive this
    // object, so its loops must stop before the members are destroyed.
    links.Clear();
    loadingStrategy.Cancel();
}

void PreLoadBasedVideoAdSystem::Initialize(const std::vector<VideoAdUnitData>& videoAdUnits,
                                           AdPlatformSetting adSetting, AdPlatformInitializationType initializationType)
{
    adPlatformSetting = std::move(adSetting);
    adPlatformInitializationType = initializationType;
    try
    {
        loadingStrategy.Cancel(); // Loops of an earlier list would ask networks that go now.
        links.Clear();
        // The assignment destroys the previous adverts, which is why loops and subscriptions are
        // ended first.
        advertisements = adListFactory.Create(videoAdUnits);
        for (const auto& advertisement : advertisements)
            Listen(*advertisement);
        // Must come before ApplyPreloadPolicy, which does nothing while this is false.
        isInitialized = true;
        ApplyPreloadPolicy();
        log.LogInfo(QStringLiteral("Initialize"), QStringLiteral("PreLoadBasedVideoAdSystem is initialized"));
    }
    catch (const std::exception& e)
    {
        isInitialized = false;
        log.LogError(QStringLiteral("Initialize"),
                     "Exception when initializing VideoAdSystem: " + QString::fromUtf8(e.what()));
    }
}

void PreLoadBasedVideoAdSystem::Listen(VideoAdvertisement& advertisement)
{
    links += advertisement.Loaded.Subscribe(
        [this](VideoAdvertisement& sender, const AdUnitType& unit) { log.LogInfo("OnLoaded", sender, unit); });
    links += advertisement.FailedToLoad.Subscribe([this](VideoAdvertisement& sender, const AdErrorEventArgs& error) {
        log.LogError("OnFailedToLoad", sender, error);
        // The failed network's own loop isn't stopped here; the next network loads beside it.
        LoadNextVideoAdPlatform(sender);
    });
    links += advertisement.FailedToShow.Subscribe([this](VideoAdvertisement& sender, const AdErrorEventArgs& error) {
        log.LogError("OnFailedToShow", sender, error);
        LoadNextVideoAdPlatform(sender);
        FailedToShow(*sender.Platform(), error);
    });
    links += advertisement.Showing.Subscribe([this](VideoAdvertisement& sender, const AdUnitType& unit) {
        log.LogInfo("OnShowing", sender, unit);
        Showing(*sender.Platform(), unit);
    });
    links += advertisement.PlayerEarnedReward.Subscribe([this](VideoAdvertisement& sender, const AdUnitType& unit) {
        log.LogInfo("OnPlayerEarnedReward", sender, unit);
        // Starts on the next ad for this unit before subscribers hear of the reward.
        loadingStrategy.Load(sender, unit, adPlatformSetting);
        PlayerEarnedReward(*sender.Platform(), unit);
    });
    links += advertisement.Closed.Subscribe([this](VideoAdvertisement& sender, const AdUnitType& unit) {
        log.LogInfo("OnClosed", sender, unit);
        Closed(*sender.Platform(), unit);
    });
}

bool PreLoadBasedVideoAdSystem::IsReadyToShow(const AdUnitType& unit) const
{
    return isInitialized && std::ranges::any_of(advertisements, [&](const auto& a) { return a->IsLoaded(unit); });
}

void PreLoadBasedVideoAdSystem::Show(const AdUnitType& unit)
{
    if (!isInitialized)
        return;
    // TryShow is false for a network without a loaded ad, so the loop goes on to the next and
    // stops at the first that shows one.
    for (const auto& advertisement : advertisements)
        if (advertisement->TryShow(unit))
        {
            log.LogInfo(QStringLiteral("Show"), QStringLiteral("Show Video Ad - Platform: %1, AdUnitType: %2")
                                                    .arg(advertisement->PlatformName(), unit.Name));
            return;
        }
    // Reached when no network has the unit loaded, which can happen if Show is called without
    // asking IsReadyToShow.
    FailedToLoad({{}, unit});
    log.LogInfo(QStringLiteral("Show"), "Failed to Load,  AdUnitType: " + unit.Name);
}

void PreLoadBasedVideoAdSystem::ApplyPreloadPolicy()
{
    if (!isInitialized)
        return;
    const bool isEager = adPlatformInitializationType == AdPlatformInitializationType::Eager;
    // The furthest network started so far, set before loading because a request may fail at once
    // and LoadNextVideoAdPlatform reads it. Under Lazy it goes back to 0, so a call after Cancel
    // begins with the first network again.
    lastInitializedAdPlatformIdx = isEager ? int(advertisements.size()) - 1 : 0;
    if (!isEager)
        return LoadAds(0);
    for (int i = 0; i < int(advertisements.size()); ++i)
        LoadAds(i);
}

void PreLoadBasedVideoAdSystem::LoadAds(int index)
{
    // With an empty list, Lazy still asks for index 0 and at() throws; Initialize catches that and
    // leaves the system uninitialized. Eager never gets here with an empty list.
    VideoAdvertisement& advertisement = *advertisements.at(std::size_t(index));
    for (const AdUnitType* unit : adUnitTypes)
        if (advertisement.HasAdUnit(*unit))
            loadingStrategy.Load(advertisement, *unit, adPlatformSetting);
}

void PreLoadBasedVideoAdSystem::LoadNextVideoAdPlatform(const VideoAdvertisement& failed)
{
    if (adPlatformInitializationType != AdPlatformInitializationType::Lazy)
        return;
    // Only a failure of the furthest network so far brings in another one.
    const auto found = std::ranges::find_if(advertisements, [&](const auto& a) {
        // Networks are matched by platform, and one without a platform matches nothing, which
        // gives the index -1 below.
        return a->Platform() && failed.Platform() && *a->Platform() == *failed.Platform();
    });
    const int failedIndex = found == advertisements.end() ? -1 : int(found - advertisements.begin());
    // With three networks, a failure of network 0 starts network 1. Another failure of 0 changes
    // nothing, as 1 <= 0 is false; a failure of 1 starts 2, and after that none is left. The index
    // rises before LoadAds runs, so a request that fails at once is already compared with the new
    // value.
    if (lastInitializedAdPlatformIdx < int(advertisements.size()) - 1 && lastInitializedAdPlatformIdx <= failedIndex)
        LoadAds(++lastInitializedAdPlatformIdx);
}
