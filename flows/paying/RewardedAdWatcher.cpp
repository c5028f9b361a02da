/*
 * Shows one advert and folds the handler's many events into a single bool. The event callbacks,
 * the caller's token and the end of the watcher compete to settle one outcome; the first wins and
 * later ones change nothing.
 */
#include "flows/paying/RewardedAdWatcher.h"

Task<bool> RewardedAdWatcher::WatchAsync(const AdUnitType& unit, CancellationToken token)
{
    if (watching)
        co_return false;
    const Busy::Hold hold = watching.Begin();

    CompletionSource<bool> outcome;
    bool isEarned = false;
    // The toast depends on winning the outcome, so an advert that reports several failures gives
    // one message.
    const auto failWith = [&](const AdUnitType& failed, const QString& message) {
        if (failed == unit && outcome.TryComplete(false))
            toasts.Show(message, ToastType::Error);
    };
    const auto noneToShow = [&](const AdUnitType& missing) {
        failWith(missing, QStringLiteral("در حال حاضر ویدیویی برای نمایش موجود نیست"));
    };

    // Declared after the locals that the callbacks capture by reference, so the subscriptions end
    // before those locals do.
    Subscriptions links;
    links += handler.RewardEarned.Subscribe([&](const AdUnitType& earned) {
        if (earned != unit)
            return;
        isEarned = true;
        audio.PlaySfx(sounds.Purchase());
        toasts.Show(QStringLiteral("ویدیو با موفقیت تماشا شد"), ToastType::Success);
    });
    links += handler.AdRewardConfirmed.Subscribe([&](const VideoAdPlatform&, const AdUnitType& granted) {
        if (granted == unit)
            outcome.TryComplete(true);
    });
    links += handler.RewardClaimFailed.Subscribe([&](int refused) {
        if (refused == unit.Value && outcome.TryComplete(false))
            audio.PlaySfx(sounds.Fail());
    });
    links += handler.Closed.Subscribe([&](const VideoAdPlatform&, const AdUnitType& closed) {
        // Once the reward is earned, only the server decides.
        if (!isEarned)
            failWith(closed, QStringLiteral("ویدیو به‌طور کامل تماشا نشد یا بسته شد"));
    });
    links += handler.FailedToShow.Subscribe(
        [&](const VideoAdPlatform&, const AdErrorEventArgs& error) { noneToShow(error.adUnitType); });
    links += handler.FailedToLoad.Subscribe([&](const AdErrorEventArgs& error) { noneToShow(error.adUnitType); });
    links += handler.AdNotAvailable.Subscribe(noneToShow);
    // The end of the watcher cancels the wait instead of answering false.
    const Subscription ending = life.Token().Register([&] { outcome.TryCancel(); });

    logger.Info("Ad watch start (unit=" + unit.Name + ")");
    handler.ShowAd(unit);
    // Before the reward is earned this gives false without a toast; afterwards the wait goes on
    // until the server confirms or refuses.
    const Subscription giveUp = token.Register([&] {
        if (!isEarned)
            outcome.TryComplete(false);
    });
    co_return co_await outcome.Task();
}
