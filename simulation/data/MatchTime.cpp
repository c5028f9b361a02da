/*
 * Writes a match time as hours, minutes and seconds, in ticks of 100 nanoseconds.
 */
#include "simulation/data/MatchTime.h"

QString ToText(MatchTime time)
{
    // The sign is set aside until the end, so that minus 90 seconds gives "-00:01:30". Anything
    // below a tick is cut off.
    const qint64 ticks = std::abs(time.count()) / 100;
    const qint64 seconds = ticks / 10'000'000;
    const auto two = [](qint64 value) { return QStringLiteral("%1").arg(value, 2, 10, QLatin1Char('0')); };
    QString text = two(seconds / 3600) + ':' + two(seconds / 60 % 60) + ':' + two(seconds % 60);
    if (const qint64 fraction = ticks % 10'000'000)
        text += QStringLiteral(".%1").arg(fraction, 7, 10, QLatin1Char('0'));
    return time.count() < 0 ? '-' + text : text;
}
