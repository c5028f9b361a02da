#pragma once

#include "simulation/data/MatchTime.h"

#include <functional>

/// Shows match time while real time passes. It never shows more than its ceiling.
class MatchClock
{
public:
    /// The source tells the present real time in seconds.
    explicit MatchClock(std::function<double()> nowSeconds);

    bool IsPaused() const { return paused; }
    MatchTime Current() const { return paused ? frozen : Interpolate(); }

    /// From now on the clock runs from `matchTime`, up to `ceiling`, by `speed` match seconds a real second.
    void Anchor(MatchTime matchTime, MatchTime ceiling, float speed);
    void SetSpeed(float value);
    void Pause();
    void Resume();

private:
    MatchTime Interpolate() const;
    MatchTime Clamp(MatchTime time) const { return time > ceiling ? ceiling : time; }

    std::function<double()> nowSeconds;
    MatchTime anchorMatchTime{};
    double anchorRealSeconds = 0;
    float speed = 1;
    MatchTime ceiling{};
    bool paused = false;
    MatchTime frozen{};
};
