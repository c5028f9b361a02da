/*
 * Works out how many points a player loses in a slot, and adds up a team from such results.
 * Evaluate takes the percentage of the nearest preferred position and turns it into whole points.
 * The additional score is weighed separately, since Evaluate leaves it at 0.
 */
#include "simulation/positions/PositionAffinityCalculator.h"

#include <algorithm>
#include <cmath>

PositionCategory PositionAffinityCalculator::LineFor(PositionCode code) const
{
    switch (code)
    {
    case PositionCode::GK:
        return PositionCategory::Goalkeeper;
    case PositionCode::LB:
    case PositionCode::CB:
    case PositionCode::RB:
        return PositionCategory::Defender;
    case PositionCode::LM:
    case PositionCode::CM:
    case PositionCode::RM:
        return PositionCategory::Midfielder;
    case PositionCode::ST:
        break;
    }
    return PositionCategory::Striker;
}

int PositionAffinityCalculator::PercentForPair(PositionCode slot, PositionCode preferred) const
{
    // Comes first, so that a goalkeeper in goal loses 0 and not 60 percent.
    if (slot == preferred)
        return 0;
    const PositionCategory slotLine = LineFor(slot);
    const PositionCategory preferredLine = LineFor(preferred);
    if (slotLine == PositionCategory::Goalkeeper || preferredLine == PositionCategory::Goalkeeper)
        return GOALKEEPER_PERCENT;
    return slotLine == preferredLine ? SAME_LINE_PERCENT : OTHER_OUTFIELD_PERCENT;
}

int PositionAffinityCalculator::PercentLossFor(PositionCode slot, const Positions& preferred) const
{
    if (preferred.empty())
        return 0;
    // Starts at the highest of the percentages, so any preferred position can only lower it. For a
    // CB slot and {ST, LB}, it falls from 60 to 15, then to 5.
    int least = GOALKEEPER_PERCENT;
    for (const PositionCode code : preferred)
        least = std::min(least, PercentForPair(slot, code));
    return least;
}

PositionPenalty PositionAffinityCalculator::Evaluate(int baseOverall, PositionCode slot,
                                                     const Positions& preferred) const
{
    const int percent = PercentLossFor(slot, preferred);
    // 82 at 15 percent is 12.3, so 12 points go and 70 remain. 70 at 5 percent is 3.5, which costs
    // 4.
    const int points = int(std::round(baseOverall * percent / 100.0)); // halves away from zero
    return {percent, points, baseOverall - points, 0};
}

int PositionAffinityCalculator::ZeroIfOutOfPosition(int additionalActive, int pointsLost) const
{
    // Asks for points, not percent: a base of 9 at 5 percent loses 0.45, rounded to 0, and keeps
    // its extra score.
    return pointsLost < 1 ? additionalActive : 0;
}

int PositionAffinityCalculator::NetAdditionalScore(int additionalActive, int pointsLost) const
{
    return ZeroIfOutOfPosition(additionalActive, pointsLost) - pointsLost;
}

int PositionAffinityCalculator::EffectiveOverall(int baseOverall, int additionalActive, int pointsLost) const
{
    // With base 80 and extra 6, a loss of 4 gives 76, as the extra is dropped; no loss gives 86.
    return baseOverall + NetAdditionalScore(additionalActive, pointsLost);
}

TeamStrength PositionAffinityCalculator::Aggregate(const std::vector<PositionPenalty>& eleven) const
{
    TeamStrength team;
    for (const PositionPenalty& player : eleven)
    {
        // Adding the loss back restores the overall before it. AdditionalActive is summed as it
        // stands, so the caller must already have zeroed it for players out of position.
        team.BaseTeamStrength += player.AdjustedOverall + player.PointsLoss;
        team.AdditionalTotal += player.AdditionalActive;
        team.TotalReduction += player.PointsLoss;
    }
    team.FinalTeamStrength = team.BaseTeamStrength + team.AdditionalTotal - team.TotalReduction;
    return team;
}
