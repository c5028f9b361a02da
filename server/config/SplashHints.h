#pragma once

#include "engine/json/Json.h"
#include "engine/random/Random.h"

#include <algorithm>
#include <vector>

/// Where a hint may stand.
enum class SplashHintType
{
    Splash = 0,
    Matchmaking = 1,
    Halftime = 2,
};

/// Something to read while one waits: "splash"/"hints" of the public configuration.
struct SplashHints
{
    static constexpr const char* CONFIG_GROUP = "splash";
    static constexpr const char* CONFIG_KEY = "hints";

    QString Message;
    int Weight = 0; // below 1 counts as 1
    int Type = int(SplashHintType::Splash);

    /// Null when there is none.
    static const SplashHints* Pick(const std::vector<SplashHints>& hints, IRandom& random)
    {
        const auto weightOf = [](const SplashHints& hint) { return std::max(hint.Weight, 1); };
        int total = 0;
        for (const SplashHints& hint : hints)
            total += weightOf(hint);
        int left = random.Range(0, total);
        for (const SplashHints& hint : hints)
            if ((left -= weightOf(hint)) < 0)
                return &hint;
        return nullptr;
    }

    static constexpr auto Fields()
    {
        using H = SplashHints;
        return FieldList(Field("message", &H::Message), Field("weight", &H::Weight), Field("type", &H::Type));
    }
};
