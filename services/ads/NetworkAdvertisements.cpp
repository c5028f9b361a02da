/*
 * Translates the answers of both networks into the events of VideoAdvertisement, and builds the
 * adverts from the configured units. The list factory asks the advert factory for one object per
 * network, and that chooses the class by the network's number. Answers pass through OnMainThread,
 * which raises the events in a later frame and drops them once the object has gone. The state has
 * no lock, so requests and shows belong on the main thread too.
 */
#include "services/ads/NetworkAdvertisements.h"

#include "engine/log/EngineLog.h"

void DirectAdsAdvertisement::RequestToLoadAd(const AdUnitType& unit)
{
    // Nobody could tell its error from one of the advert that is being watched.
    if (isOnScreen && currentAdUnitJob == &unit)
        return;
    network.PrepareRewardedAd(IdOf(unit));
    // Whether the unit is current is checked when the action runs, not when the network answers.
    // Until the first Show no unit is current, so nothing gets through; IsLoaded asks the network
    // directly.
    const auto whenCurrent = [this, &unit](auto action) {
        return OnMainThread([this, &unit, action](auto... args) {
            if (currentAdUnitJob == &unit)
                action(args...);
        });
    };
    IDirectAdsNetwork::Listener listener;
    listener.Error = whenCurrent([this, &unit](const QString& reason) {
        // Reads and clears the flag together: the first error after Show is a failed show, the
        // next one a failed load.
        if (std::exchange(isOnScreen, false))
            FailedToShow(*this, {reason, unit});
        else
            FailedToLoad(*this, {reason, unit});
    });
    listener.Loaded = whenCurrent([this, &unit](const QString&) { Loaded(*this, unit); });
    // Raises one event or the other: a rewarded advert does not raise Closed as well.
    listener.Closed = whenCurrent([this, &unit](bool isRewarded) {
        isOnScreen = false;
        if (isRewarded)
            PlayerEarnedReward(*this, unit);
        else
            Closed(*this, unit);
    });
    // Ends the listener of the previous request, or one answer would be told twice.
    listeners[unit.Value].Detach();
    listeners[unit.Value] = network.AddListener(IdOf(unit), std::move(listener));
}

void DirectAdsAdvertisement::Show(const AdUnitType& unit)
{
    currentAdUnitJob = &unit;
    // From here an error counts as a failed show, and new requests for this unit are ignored until
    // an answer clears the flag.
    isOnScreen = true;
    network.Show(IdOf(unit));
}

bool AdMediationAdvertisement::IsLoaded(const AdUnitType& unit) const
{
    const auto found = adIdByUnit.find(unit.Value);
    // An empty id remains after a failed load or a show, and means that nothing is loaded.
    return found != adIdByUnit.end() && !found->second.isEmpty();
}

void AdMediationAdvertisement::RequestToLoadAd(const AdUnitType& unit)
{
    // Allows one load per unit at a time. Both answers release the unit, which relies on the
    // network calling exactly one of them.
    if (!loadInFlight.insert(unit.Value).second)
        return;
    // Runs before the event is raised, so a handler can request the unit again at once.
    const auto end = [this, &unit](const QString& adId) {
        loadInFlight.erase(unit.Value);
        adIdByUnit[unit.Value] = adId;
    };
    network.RequestRewardedAd(IdOf(unit), OnMainThread([=, this, &unit](const QString& adId) {
                                  end(adId);
                                  Loaded(*this, unit);
                              }),
                              OnMainThread([=, this, &unit](const QString& error) {
                                  end({});
                                  FailedToLoad(*this, {error, unit});
                              }));
}

void AdMediationAdvertisement::Show(const AdUnitType& unit)
{
    using Completion = IMediatedAdsNetwork::Completion;
    // Shared because the callbacks outlive this call; each show has a flag of its own.
    const auto rewarded = std::make_shared<std::atomic<bool>>(false); // set on the network's thread
    IMediatedAdsNetwork::ShowListener listener;
    listener.Impression = OnMainThread([this, &unit] { Showing(*this, unit); });
    // Set directly rather than through the main thread, so that it is already there when Closed is
    // handled.
    listener.Rewarded = [rewarded] { *rewarded = true; };
    listener.Closed = OnMainThread([this, &unit, rewarded](Completion state) {
        // A reward told earlier counts even if the advert then closes as Skipped or Undetermined.
        if (*rewarded || state == Completion::Completed)
            PlayerEarnedReward(*this, unit);
        else
            Closed(*this, unit);
    });
    listener.Failed = OnMainThread([this, &unit](const QString& message) { FailedToShow(*this, {message, unit}); });
    // A loaded advert is shown at most once.
    network.ShowRewardedAd(std::exchange(adIdByUnit[unit.Value], {}), std::move(listener));
}

std::unique_ptr<VideoAdvertisement> AndroidVideoAdFactory::Create(const VideoAdUnitData& data)
{
    AdUnitIds ids;
    for (const AdvertisementUnit& unit : data.UnitIds)
        if (!ids.AdUnitIdDictionary.emplace(unit.Type, unit.UnitId).second)
            throw std::invalid_argument("unit " + std::to_string(unit.Type) + " is there twice");
    if (data.Type == VideoAdPlatform::Adivery.Value)
        return std::make_unique<DirectAdsAdvertisement>(direct, std::move(ids));
    if (data.Type == VideoAdPlatform::TapsellMediation.Value)
        return std::make_unique<AdMediationAdvertisement>(mediated, std::move(ids));
    // Networks that have a name but no class here end up with an advert that never loads, so the
    // others still work.
    EngineLog::Warning("VideoAdvertisement, " + Enumeration::FromValue<VideoAdPlatform>(data.Type).Name +
                       " does not exist");
    return std::make_unique<NullAdvertisement>(std::move(ids));
}

std::vector<std::unique_ptr<VideoAdvertisement>>
VideoAdListFactory::Create(const std::vector<VideoAdUnitData>& videoAdUnits)
{
    std::vector<std::unique_ptr<VideoAdvertisement>> made;
    // Keeps the configured order. If one network throws, the adverts made so far are discarded
    // with the list.
    for (const VideoAdUnitData& data : videoAdUnits)
        made.push_back(factory.Create(data));
    return made;
}
