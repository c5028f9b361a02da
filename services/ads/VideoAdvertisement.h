#pragma once

#include "engine/events/Event.h"
#include "services/ads/AdConfig.h"
#include "services/ads/AdUnits.h"

#include <map>

/// One network's part of the configuration.
struct VideoAdUnitData
{
    int Type = 0; // a network's value
    std::vector<AdvertisementUnit> UnitIds;
};

/// What one network calls the game's units.
struct AdUnitIds
{
    std::map<int, QString> AdUnitIdDictionary;
};

/// The adverts of one network. Events come on the main thread, each with this object first; an advert that closes
/// raises either `PlayerEarnedReward` or `Closed`.
class VideoAdvertisement
{
public:
    explicit VideoAdvertisement(AdUnitIds unitIds) : unitIds(std::move(unitIds)) {}
    virtual ~VideoAdvertisement() = default;

    Event<VideoAdvertisement&, const AdUnitType&> Loaded;
    Event<VideoAdvertisement&, const AdErrorEventArgs&> FailedToLoad;
    Event<VideoAdvertisement&, const AdErrorEventArgs&> FailedToShow;
    Event<VideoAdvertisement&, const AdUnitType&> Showing;
    Event<VideoAdvertisement&, const AdUnitType&> PlayerEarnedReward;
    Event<VideoAdvertisement&, const AdUnitType&> Closed;

    /// Null for a network that the game can't show; such a one never raises an event.
    virtual const VideoAdPlatform* Platform() const = 0;
    QString PlatformName() const { return Platform() ? Platform()->Name : QString(); }
    /// An advert can be shown now.
    virtual bool IsLoaded(const AdUnitType& unit) const = 0;
    virtual void RequestToLoadAd(const AdUnitType& unit) = 0;
    virtual void Show(const AdUnitType& unit) = 0;
    bool TryShow(const AdUnitType& unit)
    {
        if (!IsLoaded(unit))
            return false;
        Show(unit);
        return true;
    }
    bool HasAdUnit(const AdUnitType& unit) const { return unitIds.AdUnitIdDictionary.contains(unit.Value); }

protected:
    /// Empty when the network has none for the unit.
    QString IdOf(const AdUnitType& unit) const
    {
        const auto found = unitIds.AdUnitIdDictionary.find(unit.Value);
        return found == unitIds.AdUnitIdDictionary.end() ? QString() : found->second;
    }

private:
    AdUnitIds unitIds;
};

class IVideoAdListFactory
{
public:
    virtual ~IVideoAdListFactory() = default;
    /// One for each entry, in the same order.
    virtual std::vector<std::unique_ptr<VideoAdvertisement>>
    Create(const std::vector<VideoAdUnitData>& videoAdUnits) = 0;
};
