#pragma once

#include "engine/events/Event.h"

#include <QString>

/// The direct advert network, as far as the game uses it. It may answer on any thread.
class IDirectAdsNetwork
{
public:
    struct Listener
    {
        std::function<void(QString reason)> Error;
        std::function<void(QString placementId)> Loaded;
        std::function<void(bool isRewarded)> Closed;
    };

    virtual ~IDirectAdsNetwork() = default;
    virtual void Configure(const QString& appId) = 0;
    virtual void PrepareRewardedAd(const QString& unitId) = 0;
    virtual bool IsLoaded(const QString& unitId) const = 0;
    virtual void Show(const QString& unitId) = 0;
    /// Hears of this unit until the subscription ends.
    virtual Subscription AddListener(const QString& unitId, Listener listener) = 0;
};

/// The mediated advert network: it passes each request on to whoever pays best. It may answer on any thread.
class IMediatedAdsNetwork
{
public:
    enum class Completion
    {
        Completed,
        Skipped,
        Undetermined,
    };
    struct ShowListener
    {
        std::function<void()> Impression;
        std::function<void()> Rewarded; // before the end
        std::function<void(Completion)> Closed;
        std::function<void(QString message)> Failed;
    };

    virtual ~IMediatedAdsNetwork() = default;
    virtual void SetUserConsent(bool isGiven) = 0;
    /// Exactly one of the two is called.
    virtual void RequestRewardedAd(const QString& zoneId, std::function<void(QString adId)> onSuccess,
                                   std::function<void(QString error)> onFailure) = 0;
    virtual void ShowRewardedAd(const QString& adId, ShowListener listener) = 0;
};
