/*
 * Derives match time from an anchor of match and real time, a speed and a ceiling. A change of
 * speed or the end of a pause sets a new anchor, so the shown time does not jump.
 */
#include "simulation/chain/MatchClock.h"

#include <stdexcept>

MatchClock::MatchClock(std::function<double()> nowSeconds) : nowSeconds(std::move(nowSeconds))
{
    if (!this->nowSeconds)
        throw std::invalid_argument("nowSeconds");
}

MatchTime MatchClock::Interpolate() const
{
    return Clamp(anchorMatchTime + MatchSeconds((nowSeconds() - anchorRealSeconds) * double(speed)));
}

void MatchClock::Anchor(MatchTime matchTime, MatchTime newCeiling, float newSpeed)
{
    anchorMatchTime = matchTime;
    anchorRealSeconds = nowSeconds();
    ceiling = newCeiling;
    speed = newSpeed;
    // While paused, the frozen time is what is shown and where `Resume` starts, so it must follow
    // the new anchor.
    if (paused)
        frozen = Clamp(matchTime);
}

void MatchClock::SetSpeed(float value)
{
    // The shown time must not jump, so the new speed counts from here.
    anchorMatchTime = Current();
    anchorRealSeconds = nowSeconds();
    speed = value;
}

void MatchClock::Pause()
{
    if (paused)
        return;
    frozen = Interpolate();
    paused = true;
}

void MatchClock::Resume()
{
    if (!paused)
        return;
    anchorMatchTime = frozen;
    anchorRealSeconds = nowSeconds();
    paused = false;
}
