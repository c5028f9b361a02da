#pragma once

#include "server/config/ConfigService.h"
#include "server/config/SplashHints.h"

/// Picks what the splash page has to say, from the remote configuration.
class SplashService
{
public:
    static constexpr double HINT_REFRESH_INTERVAL_SECONDS = 4;

    SplashService(ConfigService& config, IRandom& random) : config(config), random(random) {}

    /// Tells a hint at once and another one every few seconds, an empty one when there is none.
    Task<> RunHintsAsync(std::function<void(const QString&)> updateHint, CancellationToken token);

private:
    std::vector<SplashHints> GetVisibleHints();

    ConfigService& config;
    IRandom& random;
};
