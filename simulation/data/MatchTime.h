#pragma once

#include <QString>

#include <chrono>
#include <cmath>

/// A moment of the match, counted from its kick-off, or a stretch of it. It counts whole units, so that moments which
/// ought to be equal are equal.
using MatchTime = std::chrono::nanoseconds;

inline MatchTime MatchSeconds(double seconds)
{
    return MatchTime(std::llround(seconds * 1e9));
}
inline MatchTime MatchMinutes(double minutes)
{
    return MatchSeconds(minutes * 60);
}
inline double ToSeconds(MatchTime time)
{
    return double(time.count()) / 1e9;
}
inline double ToMinutes(MatchTime time)
{
    return ToSeconds(time) / 60;
}
/// "00:05:00", with a fraction of seven digits when there is one.
QString ToText(MatchTime time);
