#pragma once

#include "engine/events/Event.h"
#include "services/ads/AdNetworks.h"

#include <stdexcept>

struct AppIdData
{
    int Type = 0; // a network's value
    QString AppId;
};

/// Starts one network.
class AdInitializer
{
public:
    virtual ~AdInitializer() = default;

    Event<AdInitializer&> Initialized;
    bool IsInitialized = false;

    virtual void Initialize(const QString& appId) = 0;
    void RaiseInitializedEvent() { Initialized(*this); }
};

/// For a network that the game can't show: there is nothing to start.
class NullAdInitializer : public AdInitializer
{
public:
    void Initialize(const QString&) override
    {
        IsInitialized = true;
        RaiseInitializedEvent();
    }
};

/// For trying out what waits for a network: it says at once that it is ready, and never is.
class DummyAdPlatformInitializer : public AdInitializer
{
public:
    void Initialize(const QString& appId) override;
};

struct InvalidAppIdException : std::invalid_argument
{
    InvalidAppIdException() : std::invalid_argument("App id is invalid (null or empty)") {}
};

class DirectAdsInitializer : public AdInitializer
{
public:
    explicit DirectAdsInitializer(IDirectAdsNetwork& network) : network(network) {}
    /// Throws without an id.
    void Initialize(const QString& appId) override;

private:
    IDirectAdsNetwork& network;
};

class AdMediationInitializer : public AdInitializer
{
public:
    explicit AdMediationInitializer(IMediatedAdsNetwork& network) : network(network) {}
    void Initialize(const QString& appId) override;

private:
    IMediatedAdsNetwork& network;
};

class IAdInitializerFactory
{
public:
    virtual ~IAdInitializerFactory() = default;
    /// Throws for a number that no network has.
    virtual std::shared_ptr<AdInitializer> Create(int platformType) = 0;
};

class AdInitializerFactory : public IAdInitializerFactory
{
public:
    AdInitializerFactory(IDirectAdsNetwork& direct, IMediatedAdsNetwork& mediated) : direct(direct), mediated(mediated)
    {
    }
    std::shared_ptr<AdInitializer> Create(int platformType) override;

private:
    IDirectAdsNetwork& direct;
    IMediatedAdsNetwork& mediated;
    std::shared_ptr<AdInitializer> nothingToStart = std::make_shared<NullAdInitializer>();
};

class IAdInitializationSystem
{
public:
    virtual ~IAdInitializationSystem() = default;
    /// All networks are ready.
    Event<> Initialized;
    virtual bool IsInitialized() const = 0;
    virtual void Initialize(const std::vector<AppIdData>& appIds) = 0;
};

/// Starts every network and says when the last one is ready. Without networks it never does.
class AdInitializationSystem : public IAdInitializationSystem
{
public:
    explicit AdInitializationSystem(IAdInitializerFactory& factory) : factory(factory) {}
    bool IsInitialized() const override { return isInitialized; }
    /// What a network throws ends the start of all.
    void Initialize(const std::vector<AppIdData>& appIds) override;

private:
    void OnInitialized(std::size_t index);

    struct Starting
    {
        std::shared_ptr<AdInitializer> initializer;
        Subscription link; // until its first report
    };
    IAdInitializerFactory& factory;
    std::vector<Starting> starting;
    int readyCount = 0;
    int expectedCount = 0;
    bool isInitialized = false;
};
