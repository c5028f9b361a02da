/*
 * Imitates the two advert networks: an advert loads after a fixed delay, is shown on the test
 * screen and ends with an answer. The direct network sends its answers through one shared event,
 * where each listener picks out its own unit; the mediated one calls the functions that came with
 * the request and identifies adverts by id. In both, showing uses up the loaded advert.
 */
#include "services/ads/LocalAdNetworks.h"

#include "engine/frames/FrameLoop.h"

void LocalDirectAdsNetwork::PrepareRewardedAd(const QString& unitId)
{
    // The error is told before this call returns. A unit that is already loaded or loading is left
    // alone, so two quick calls start one load and bring one answer.
    if (appId.isEmpty() || unitId.isEmpty())
        answered(unitId, [](const Listener& listener) { listener.Error(QStringLiteral("not configured")); });
    else if (!loaded.contains(unitId) && loading.insert(unitId).second)
        Forget(LoadAsync(unitId));
}

// Takes the id by value, since the task outlives the caller's reference.
Task<> LocalDirectAdsNetwork::LoadAsync(QString unitId)
{
    co_await FrameLoop::Current().Delay(loadSeconds, life.Token(), TimeKind::Real);
    // Both sets are updated before the answer, so a listener can show the advert straight away.
    loading.erase(unitId);
    loaded.insert(unitId);
    answered(unitId, [&](const Listener& listener) { listener.Loaded(unitId); });
}

void LocalDirectAdsNetwork::Show(const QString& unitId)
{
    // Erasing checks and uses up the advert in one step; a second call without a new load ends in
    // the error.
    if (loaded.erase(unitId) > 0)
        Forget(ShowAsync(unitId));
    else
        answered(unitId, [](const Listener& listener) { listener.Error(QStringLiteral("no advert is loaded")); });
}

Task<> LocalDirectAdsNetwork::ShowAsync(QString unitId)
{
    // Copied into the task because the screen can end after this object has gone, when its members
    // can no longer be read.
    const CancellationToken alive = life.Token();
    try
    {
        const bool isRewarded = co_await screen.ShowAsync();
        alive.ThrowIfCancelled();
        answered(unitId, [&](const Listener& listener) { listener.Closed(isRewarded); });
    }
    catch (const Cancelled&)
    {
        // A cancelled task is no failed advert, so listeners are told nothing.
        throw;
    }
    catch (const std::exception& e)
    {
        // A failure can arrive just as late, so the check is needed here as well.
        alive.ThrowIfCancelled();
        answered(unitId, [&](const Listener& listener) { listener.Error(QString::fromUtf8(e.what())); });
    }
    // Who was prepared once is kept filled, so that an advert closed too early can be tried again.
    PrepareRewardedAd(unitId);
}

Subscription LocalDirectAdsNetwork::AddListener(const QString& unitId, Listener listener)
{
    // The event carries a function rather than data, so one event serves all three kinds of
    // answer.
    return answered.Subscribe([unitId, listener = std::move(listener)](const QString& id, const Tell& tell) {
        if (id == unitId)
            tell(listener);
    });
}

void LocalMediatedAdsNetwork::RequestRewardedAd(const QString& zoneId, std::function<void(QString adId)> onSuccess,
                                                std::function<void(QString error)> onFailure)
{
    if (hasConsent && !zoneId.isEmpty())
        Forget(LoadAsync(std::move(onSuccess)));
    else
        onFailure(QStringLiteral("no consent or no zone"));
}

Task<> LocalMediatedAdsNetwork::LoadAsync(std::function<void(QString adId)> onSuccess)
{
    co_await FrameLoop::Current().Delay(loadSeconds, life.Token(), TimeKind::Real);
    // Counts up before use: the first advert is test-1, the next test-2, whatever the zone.
    const QString adId = QStringLiteral("test-%1").arg(++lastAd);
    loaded.insert(adId);
    onSuccess(adId);
}

void LocalMediatedAdsNetwork::ShowRewardedAd(const QString& adId, ShowListener listener)
{
    if (loaded.erase(adId) > 0)
        Forget(ShowAsync(std::move(listener)));
    else
        listener.Failed(QStringLiteral("no such advert"));
}

Task<> LocalMediatedAdsNetwork::ShowAsync(ShowListener listener)
{
    try
    {
        const Task<bool> showing = screen.ShowAsync();
        // A show that failed at once never appeared, so no impression is told; the await below
        // then throws and leads to Failed.
        if (!showing.HasFailed())
            listener.Impression();
        const bool isWatched = co_await showing;
        if (isWatched)
            listener.Rewarded();
        listener.Closed(isWatched ? Completion::Completed : Completion::Skipped);
    }
    catch (const Cancelled&)
    {
        throw;
    }
    catch (const std::exception& e)
    {
        listener.Failed(QString::fromUtf8(e.what()));
    }
}
