/*
 * Turns one rewarded ad into an awaitable yes or no. WatchAsync subscribes to the handler's
 * events, asks it to show the unit, and waits on one outcome that the first deciding event
 * settles. A video watched to the end isn't yet a yes: that takes the server's answer to the
 * claim.
 */
#include "services/ads/RewardedAdWatcher.h"

Task<bool> RewardedAdWatcher::WatchAsync(const AdUnitType& unit, CancellationToken token)
{
    CompletionSource<bool> outcome;
    bool isEarned = false;
    const auto failWith = [&](const QString& message) {
        // Only the first verdict counts, so a late failure can't change the result or show a
        // second message.
        if (outcome.TryComplete(false))
            toasts.Show(message, ToastType::Error);
    };
    const auto noneToShow = [&] { failWith(QStringLiteral("در حال حاضر ویدیویی برای نمایش موجود نیست")); };

    Subscriptions links;
    links += handler.RewardEarned.Subscribe([&](const AdUnitType&) {
        isEarned = true;
        audio.PlaySfx(sounds.Purchase());
        toasts.Show(QStringLiteral("ویدیو با موفقیت تماشا شد"), ToastType::Success);
    });
    links += handler.RewardClaimed.Subscribe([&](const ClaimRewardResponse&) { outcome.TryComplete(true); });
    links += handler.RewardClaimFailed.Subscribe([&](int) {
        if (outcome.TryComplete(false))
            audio.PlaySfx(sounds.Fail());
    });
    links += handler.Closed.Subscribe([&](const VideoAdPlatform&, const AdUnitType&) {
        // Once the reward is earned, only the server decides.
        if (!isEarned)
            failWith(QStringLiteral("ویدیو به‌طور کامل تماشا نشد یا بسته شد"));
    });
    links += handler.FailedToShow.Subscribe([&](const VideoAdPlatform&, const AdErrorEventArgs&) { noneToShow(); });
    links += handler.FailedToLoad.Subscribe([&](const AdErrorEventArgs&) { noneToShow(); });
    links += handler.AdNotAvailable.Subscribe([&](const AdUnitType&) { noneToShow(); });
    const Subscription ending = life.Token().Register([&] { outcome.TryCancel(); });

    logger.Info("Ad watch start (unit=" + unit.Name + ")");
    // The subscriptions above must exist by now, because the handler can raise AdNotAvailable or
    // RewardEarned before this call returns.
    handler.ShowAd(unit);
    // Giving up yields false without a message; a claim already under way belongs to the handler
    // and goes on.
    const Subscription giveUp = token.Register([&] { outcome.TryComplete(false); });
    const Task<bool> decided = outcome.Task();
    const bool isGranted = co_await decided;
    co_return isGranted;
}
