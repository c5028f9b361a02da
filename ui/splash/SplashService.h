#pragma once

#include "engine/random/Random.h"
#include "server/config/ConfigService.h"

enum class SplashHintType
{
    Splash = 0,
    Matchmaking = 1,
    Halftime = 2,
};

struct SplashHints
{
    QString Message;
    int Weight = 0;
    int Type = int(SplashHintType::Splash);
    static constexpr auto Fields()
    {
        using H = SplashHints;
        return std::tuple(Field("message", &H::Message), Field("weight", &H::Weight), Field("type", &H::Type));
    }
};

/// Picks what the splash page has to say, from the remote configuration.
class SplashService
{
public:
    static constexpr const char* CONFIG_GROUP = "splash";
    static constexpr const char* CONFIG_KEY = "hints";
    static constexpr double HINT_REFRESH_INTERVAL_SECONDS = 4;

    SplashService(ConfigService& config, IRandom& random) : config(config), random(random) {}

    /// Tells a hint at once and another one every few seconds, an empty one when there is none.
    Task<> RunHintsAsync(std::function<void(const QString&)> updateHint, CancellationToken token);
    /// By weight, where each hint weighs at least 1.
    static const SplashHints* GetRandomHint(const std::vector<SplashHints>& hints, IRandom& random);

private:
    std::vector<SplashHints> GetVisibleHints();

    ConfigService& config;
    IRandom& random;
};
