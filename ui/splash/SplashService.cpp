/*
 * Feeds a hint line in a loop that runs until cancelled: each round reads the configuration
 * afresh, keeps the hints meant for the splash page, picks one and waits.
 */
#include "ui/splash/SplashService.h"

#include "engine/frames/FrameLoop.h"

Task<> SplashService::RunHintsAsync(std::function<void(const QString&)> updateHint, CancellationToken token)
{
    while (!token.IsCancelled())
    {
        // The configuration may have come, or changed, since the last hint.
        const std::vector<SplashHints> hints = GetVisibleHints();
        const SplashHints* hint = SplashHints::Pick(hints, random);
        // With nothing to pick, the empty text clears the hint shown before.
        updateHint(hint ? hint->Message : QString());
        co_await FrameLoop::Current().Delay(HINT_REFRESH_INTERVAL_SECONDS, token);
    }
}

std::vector<SplashHints> SplashService::GetVisibleHints()
{
    std::vector<SplashHints> visible;
    // Entries are optional, so an empty one is skipped below; a missing value reads as an empty
    // list.
    const auto all = config.TryGetValue<std::vector<std::optional<SplashHints>>>(
        SplashHints::CONFIG_GROUP, SplashHints::CONFIG_KEY);
    for (const std::optional<SplashHints>& hint : all.value_or(std::vector<std::optional<SplashHints>>()))
        if (hint && hint->Type == int(SplashHintType::Splash))
            visible.push_back(*hint);
    return visible;
}
