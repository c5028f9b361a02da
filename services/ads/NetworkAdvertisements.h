#pragma once

#include "foundation/tasks/JobQueues.h"
#include "services/ads/AdNetworks.h"
#include "services/ads/VideoAdvertisement.h"

#include <set>

/// What both networks need: their answers reach the main thread in a later frame, and nobody once this object has gone.
class NetworkAdvertisement : public VideoAdvertisement
{
public:
    using VideoAdvertisement::VideoAdvertisement;
    ~NetworkAdvertisement() override { life.Cancel(); }

protected:
    template <class Action>
    auto OnMainThread(Action action) const
    {
        return [alive = life.Token(), action](auto... args) {
            EngineMainThreadDispatcher::Enqueue([=] {
                if (!alive.IsCancelled())
                    action(args...);
            });
        };
    }

private:
    CancellationSource life;
};

class DirectAdsAdvertisement : public NetworkAdvertisement
{
public:
    DirectAdsAdvertisement(IDirectAdsNetwork& network, AdUnitIds unitIds)
        : NetworkAdvertisement(std::move(unitIds)), network(network)
    {
    }
    const VideoAdPlatform* Platform() const override { return &VideoAdPlatform::Adivery; }
    bool IsLoaded(const AdUnitType& unit) const override { return HasAdUnit(unit) && network.IsLoaded(IdOf(unit)); }
    void RequestToLoadAd(const AdUnitType& unit) override;
    void Show(const AdUnitType& unit) override;

private:
    IDirectAdsNetwork& network;
    std::map<int, Subscription> listeners; // by unit: that of its latest request
    /// The unit shown last. The network tells nobody which advert an answer is about, so only this one's count.
    const AdUnitType* currentAdUnitJob = nullptr;
    bool isOnScreen = false;
};

class AdMediationAdvertisement : public NetworkAdvertisement
{
public:
    AdMediationAdvertisement(IMediatedAdsNetwork& network, AdUnitIds unitIds)
        : NetworkAdvertisement(std::move(unitIds)), network(network)
    {
    }
    const VideoAdPlatform* Platform() const override { return &VideoAdPlatform::TapsellMediation; }
    bool IsLoaded(const AdUnitType& unit) const override;
    void RequestToLoadAd(const AdUnitType& unit) override;
    void Show(const AdUnitType& unit) override;

private:
    IMediatedAdsNetwork& network;
    std::map<int, QString> adIdByUnit;
    std::set<int> loadInFlight;
};

/// For a network that the game can't show.
class NullAdvertisement : public VideoAdvertisement
{
public:
    using VideoAdvertisement::VideoAdvertisement;
    const VideoAdPlatform* Platform() const override { return nullptr; }
    bool IsLoaded(const AdUnitType&) const override { return false; }
    void RequestToLoadAd(const AdUnitType&) override {}
    void Show(const AdUnitType&) override {}
};

class IVideoAdFactory
{
public:
    virtual ~IVideoAdFactory() = default;
    /// Throws for a network without a name, and when a unit is there twice.
    virtual std::unique_ptr<VideoAdvertisement> Create(const VideoAdUnitData& data) = 0;
};

class AndroidVideoAdFactory : public IVideoAdFactory
{
public:
    AndroidVideoAdFactory(IDirectAdsNetwork& direct, IMediatedAdsNetwork& mediated) : direct(direct), mediated(mediated)
    {
    }
    std::unique_ptr<VideoAdvertisement> Create(const VideoAdUnitData& data) override;

private:
    IDirectAdsNetwork& direct;
    IMediatedAdsNetwork& mediated;
};

class VideoAdListFactory : public IVideoAdListFactory
{
public:
    explicit VideoAdListFactory(IVideoAdFactory& factory) : factory(factory) {}
    std::vector<std::unique_ptr<VideoAdvertisement>> Create(const std::vector<VideoAdUnitData>& videoAdUnits) override;

private:
    IVideoAdFactory& factory;
};
