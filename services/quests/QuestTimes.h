#pragma once

#include "engine/frames/FrameLoop.h"

#include <QDateTime>

#include <cmath>

/// Seconds until a cycle of quests ends, by the clock on the wall; never below zero.
struct CycleTimeFormatter
{
    static double Remaining(const QDateTime& cycleEndsAt)
    {
        return std::max(double(cycleEndsAt.toMSecsSinceEpoch() - FrameLoop::Current().WallTimeMs()) / 1000, 0.0);
    }
};

/// Hours, minutes and seconds; the hours go on beyond a day.
struct DailyRewardTimeFormatter : CycleTimeFormatter
{
    static QString FormatClock(double remaining)
    {
        const qint64 seconds = qint64(remaining);
        return QStringLiteral("%1:%2:%3")
            .arg(seconds / 3600, 2, 10, QLatin1Char('0'))
            .arg(seconds / 60 % 60, 2, 10, QLatin1Char('0'))
            .arg(seconds % 60, 2, 10, QLatin1Char('0'));
    }
};

/// Only the largest unit: a month needs no minutes until its last hour.
struct MonthlyQuestsTimeFormatter : CycleTimeFormatter
{
    static constexpr double Hour = 3600;
    static constexpr double Day = 24 * Hour;

    static int LargestUnitValue(double remaining)
    {
        return remaining >= Day    ? int(remaining / Day)
               : remaining >= Hour ? int(remaining / Hour)
                                   : std::max(int(std::ceil(remaining / 60)), 1);
    }
    static QString LargestUnitLabel(double remaining)
    {
        return remaining >= Day    ? QStringLiteral("روز")
               : remaining >= Hour ? QStringLiteral("ساعت")
                                   : QStringLiteral("دقیقه");
    }
    static QString FormatLargestUnit(double remaining)
    {
        return QString::number(LargestUnitValue(remaining)) + ' ' + LargestUnitLabel(remaining);
    }
};
