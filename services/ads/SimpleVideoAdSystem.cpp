/*
 * Fetches an ad on demand and shows it as soon as a network delivers it. Show starts with the
 * first network, and from then on the networks' events drive the request: a load shows the ad, a
 * failed load moves on to the next network, and a reward, a close or a failed show ends it.
 * isCompleted and currentAdUnitType decide whether an event belongs to the request; one that
 * doesn't is logged and goes no further.
 */
#include "services/ads/SimpleVideoAdSystem.h"

#include "engine/log/EngineLog.h"

void SimpleVideoAdSystem::Initialize(const std::vector<VideoAdUnitData>& videoAdUnits, AdPlatformSetting,
                                     AdPlatformInitializationType)
{
    try
    {
        // Drops the subscriptions before the next line destroys the adverts they were made on.
        links.Clear();
        advertisements = adListFactory.Create(videoAdUnits);
        for (const auto& advertisement : advertisements)
            Listen(*advertisement);
        isInitialized = true;
        EngineLog::Plain(QStringLiteral("SimpleVideoAdSystem is initialized"));
    }
    catch (const std::exception& e)
    {
        EngineLog::Warning("Exception when initializing VideoAdSystem: " + QString::fromUtf8(e.what()));
    }
}

void SimpleVideoAdSystem::Show(const AdUnitType& unit)
{
    // One request runs at a time: a call during another is ignored and raises no event.
    if (!isInitialized || !isCompleted)
        return;
    if (advertisements.empty())
        return FailedToLoad({{}, unit});
    // Units are compared by address later, so the caller must pass the same object that the
    // networks report back, and it must outlive the request.
    currentAdUnitType = &unit;
    isCompleted = false;
    currentVideoAdIndex = 0;
    VideoAdvertisement& first = *advertisements.front();
    // An ad may be there already, since an earned reward makes its network fetch the next one.
    if (first.IsLoaded(unit))
        ShowOn(first);
    else
        first.RequestToLoadAd(unit);
}

void SimpleVideoAdSystem::ShowOn(VideoAdvertisement& advertisement)
{
    EngineLog::Plain("Show Video Ad - Platform: " + advertisement.PlatformName() +
                     ", AdUnitType: " + currentAdUnitType->Name);
    advertisement.Show(*currentAdUnitType);
}

void SimpleVideoAdSystem::Listen(VideoAdvertisement& advertisement)
{
    const auto isAwaited = [this](const AdUnitType& unit) { return !isCompleted && currentAdUnitType == &unit; };

    links += advertisement.Loaded.Subscribe([=, this](VideoAdvertisement& sender, const AdUnitType& unit) {
        log.LogInfo("OnLoaded", sender, unit);
        if (isAwaited(unit))
            ShowOn(sender);
    });
    links += advertisement.FailedToLoad.Subscribe([=, this](VideoAdvertisement& sender, const AdErrorEventArgs& error) {
        log.LogError("OnFailedToLoad", sender, error);
        if (!isAwaited(error.adUnitType))
            return;
        // With three networks the index goes 0, 1, 2; the third failure makes it 3, no network is
        // left, and the request fails as a whole.
        if (++currentVideoAdIndex < advertisements.size())
            return advertisements[currentVideoAdIndex]->RequestToLoadAd(error.adUnitType);
        isCompleted = true;
        FailedToLoad({{}, error.adUnitType});
    });
    links += advertisement.PlayerEarnedReward.Subscribe([=, this](VideoAdvertisement& sender, const AdUnitType& unit) {
        log.LogInfo("OnPlayerEarnedReward", sender, unit);
        if (currentAdUnitType != &unit)
            return;
        // Ends the request before asking for the next ad. Otherwise its Loaded event would count
        // as awaited and start another video unasked.
        isCompleted = true;
        sender.RequestToLoadAd(unit);
        PlayerEarnedReward(*sender.Platform(), unit);
    });
    links += advertisement.Showing.Subscribe([=, this](VideoAdvertisement& sender, const AdUnitType& unit) {
        log.LogInfo("OnShowing", sender, unit);
        if (isAwaited(unit))
            Showing(*sender.Platform(), unit);
    });
    links += advertisement.FailedToShow.Subscribe([=, this](VideoAdvertisement& sender, const AdErrorEventArgs& error) {
        log.LogError("OnFailedToShow", sender, error);
        if (!isAwaited(error.adUnitType))
            return;
        // Set before the event is raised, so that a subscriber can call Show again from its
        // handler.
        isCompleted = true;
        FailedToShow(*sender.Platform(), error);
    });
    links += advertisement.Closed.Subscribe([=, this](VideoAdvertisement& sender, const AdUnitType& unit) {
        log.LogInfo("OnClosed", sender, unit);
        if (currentAdUnitType != &unit)
            return;
        isCompleted = true;
        Closed(*sender.Platform(), unit);
    });
}
