/*
 * Turns the time left in a cycle into text, either as a clock or as one number with its unit. Both
 * start from the same remaining time, counted in seconds.
 */
#include "ui/common/QuestTimeFormatters.h"

#include "foundation/time/UnixTime.h"

#include <cmath>

namespace {
constexpr int minute = 60;
constexpr int hour = 60 * minute;
constexpr int day = 24 * hour;
}

CountdownTimer::Duration DailyRewardTimeFormatter::Remaining(const QDateTime& cycleEndsAt)
{
    return std::chrono::milliseconds(UnixTime::RemainingMs(UnixTime::ToUnixMs(cycleEndsAt)));
}

QString DailyRewardTimeFormatter::FormatClock(CountdownTimer::Duration remaining)
{
    const auto seconds = qint64(remaining.count());
    const auto two = [](qint64 value) { return QString::number(value).rightJustified(2, '0'); };
    // Hours are not cut at a day: 93784 seconds give 26 hours, 3 minutes and 4 seconds, so
    // "26:03:04".
    return two(seconds / hour) + ':' + two(seconds % hour / minute) + ':' + two(seconds % minute);
}

int MonthlyQuestsTimeFormatter::LargestUnitValue(CountdownTimer::Duration remaining)
{
    const double seconds = remaining.count();
    // Days and hours are cut, minutes rounded up: 7199 seconds give 1 hour, 61 give 2 minutes and
    // 0 gives 1.
    return seconds >= day    ? int(seconds / day)
           : seconds >= hour ? int(seconds / hour)
                             : std::max(int(std::ceil(seconds / minute)), 1);
}

QString MonthlyQuestsTimeFormatter::LargestUnitLabel(CountdownTimer::Duration remaining)
{
    // The limits must stay those of LargestUnitValue, or a number would get the wrong unit.
    return remaining.count() >= day    ? QStringLiteral("روز")
           : remaining.count() >= hour ? QStringLiteral("ساعت")
                                       : QStringLiteral("دقیقه");
}

QString MonthlyQuestsTimeFormatter::FormatLargestUnit(CountdownTimer::Duration remaining)
{
    return QString::number(LargestUnitValue(remaining)) + ' ' + LargestUnitLabel(remaining);
}
