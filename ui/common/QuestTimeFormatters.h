#pragma once

#include "foundation/time/CountdownTimer.h"

#include <QDateTime>

/// The time until new quests come, as a clock.
class DailyRewardTimeFormatter
{
public:
    /// Never below zero.
    static CountdownTimer::Duration Remaining(const QDateTime& cycleEndsAt);
    /// "26:03:04": the hours go on beyond a day.
    static QString FormatClock(CountdownTimer::Duration remaining);
};

/// The same in its largest unit: days, else hours, else minutes.
class MonthlyQuestsTimeFormatter
{
public:
    static CountdownTimer::Duration Remaining(const QDateTime& cycleEndsAt)
    {
        return DailyRewardTimeFormatter::Remaining(cycleEndsAt);
    }
    /// Minutes are rounded up, and there is always one left.
    static int LargestUnitValue(CountdownTimer::Duration remaining);
    static QString LargestUnitLabel(CountdownTimer::Duration remaining);
    static QString FormatLargestUnit(CountdownTimer::Duration remaining);
};
