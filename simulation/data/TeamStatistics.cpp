/*
 * Adds up the counts of two stretches of play, derives success rates from them and prints it all
 * as text.
 */
#include "simulation/data/TeamStatistics.h"

StatisticProperty<float> TeamStatistics::ShootsSuccessRate() const
{
    // The casts keep the fraction: 2 goals from 8 shots give 0.25, where whole numbers would give
    // 0.
    return {float(Goals.HomeValue) / float(ShootsCount.HomeValue),
            float(Goals.AwayValue) / float(ShootsCount.AwayValue)};
}

StatisticProperty<float> TeamStatistics::PassSuccessRate() const
{
    // The leading :: is needed because the member Possession hides the enum of that name.
    const auto rate = [this](::Possession side) {
        return PassCount.Of(side) ? float(CorrectPassCount.Of(side)) / float(PassCount.Of(side)) : 1.0f;
    };
    return {rate(::Possession::Home), rate(::Possession::Away)};
}

TeamStatistics TeamStatistics::operator+(const TeamStatistics& other) const
{
    // Filled by position, so the order must follow the declarations; two swapped int counts would
    // still compile.
    return {Goals + other.Goals,
            Possession + other.Possession,
            ShootsCount + other.ShootsCount,
            PassCount + other.PassCount,
            CorrectPassCount + other.CorrectPassCount,
            Tackles + other.Tackles,
            Saves + other.Saves};
}

QString TeamStatistics::ToString() const
{
    return QStringLiteral("\nGoals: %1 \nPossession: %2 \nShootCount: %3 \nPassCount: %4 \nCorrect PassCount: %5 "
                          "\nTackles: %6 \nSaves: %7 \nShootsSuccessRate: %8\nPassSuccessRate: %9")
        .arg(Goals.ToString(), Possession.ToString(), ShootsCount.ToString(), PassCount.ToString(),
             CorrectPassCount.ToString(), Tackles.ToString(), Saves.ToString(), ShootsSuccessRate().ToString(),
             PassSuccessRate().ToString());
}
