#pragma once

#include "engine/tasks/Task.h"
#include "services/ads/AdNetworks.h"

#include <map>
#include <set>

/// Shows a test advert over everything.
class ITestAdvertScreen
{
public:
    virtual ~ITestAdvertScreen() = default;
    /// Ends when the player closes it: true when it had run to its end. Throws when it can't be shown.
    virtual Task<bool> ShowAsync() = 0;
};

// Both networks for a machine that has none: their adverts are tests, but they load, are watched and end as real ones
// do.

class LocalDirectAdsNetwork : public IDirectAdsNetwork
{
public:
    static constexpr double loadSeconds = 0.4;

    explicit LocalDirectAdsNetwork(ITestAdvertScreen& screen) : screen(screen) {}
    ~LocalDirectAdsNetwork() override { life.Cancel(); }

    void Configure(const QString& value) override { appId = value; }
    void PrepareRewardedAd(const QString& unitId) override;
    bool IsLoaded(const QString& unitId) const override { return loaded.contains(unitId); }
    void Show(const QString& unitId) override;
    Subscription AddListener(const QString& unitId, Listener listener) override;

private:
    Task<> LoadAsync(QString unitId);
    Task<> ShowAsync(QString unitId);

    ITestAdvertScreen& screen;
    QString appId;
    std::set<QString> loading;
    std::set<QString> loaded;
    using Tell = std::function<void(const Listener&)>;
    Event<const QString&, const Tell&> answered;
    CancellationSource life;
};

class LocalMediatedAdsNetwork : public IMediatedAdsNetwork
{
public:
    static constexpr double loadSeconds = 0.4;

    explicit LocalMediatedAdsNetwork(ITestAdvertScreen& screen) : screen(screen) {}
    ~LocalMediatedAdsNetwork() override { life.Cancel(); }

    void SetUserConsent(bool isGiven) override { hasConsent = isGiven; }
    void RequestRewardedAd(const QString& zoneId, std::function<void(QString adId)> onSuccess,
                           std::function<void(QString error)> onFailure) override;
    void ShowRewardedAd(const QString& adId, ShowListener listener) override;

private:
    Task<> LoadAsync(std::function<void(QString adId)> onSuccess);
    Task<> ShowAsync(ShowListener listener);

    ITestAdvertScreen& screen;
    bool hasConsent = false;
    int lastAd = 0;
    std::set<QString> loaded;
    CancellationSource life;
};
