/*
 * Holds a pair of values, one for each side, and builds a match tally out of seven such pairs.
 * Events take a tally by value, raise its counts through Of and hand the copy back.
 */
#pragma once

#include "simulation/data/MatchState.h"

#include <QString>

template <class T>
struct StatisticProperty
{
    T HomeValue{};
    T AwayValue{};

    // The reference lets callers write in place, as in ++Goals.Of(side); whatever is not Home
    // counts as away.
    T& Of(Possession side) { return side == Possession::Home ? HomeValue : AwayValue; }
    const T& Of(Possession side) const { return side == Possession::Home ? HomeValue : AwayValue; }
    StatisticProperty operator+(const StatisticProperty& other) const
    {
        return {HomeValue + other.HomeValue, AwayValue + other.AwayValue};
    }
    bool operator==(const StatisticProperty&) const = default;
    QString ToString() const { return QStringLiteral("Home: %1 - Away: %2").arg(HomeValue).arg(AwayValue); }
};

struct TeamStatistics
{
    StatisticProperty<int> Goals;
    StatisticProperty<double> Possession; // minutes with the ball
    StatisticProperty<int> ShootsCount;
    StatisticProperty<int> PassCount;
    StatisticProperty<int> CorrectPassCount;
    StatisticProperty<int> Tackles;
    StatisticProperty<int> Saves;

    /// Not a finite number for a side without shots.
    StatisticProperty<float> ShootsSuccessRate() const;
    /// 1 for a side without passes.
    StatisticProperty<float> PassSuccessRate() const;

    // Counts are added, not rates: 1 of 2 passes and 3 of 8 give 4 of 10, hence 0.4.
    TeamStatistics operator+(const TeamStatistics& other) const;
    bool operator==(const TeamStatistics&) const = default;
    QString ToString() const;
};
