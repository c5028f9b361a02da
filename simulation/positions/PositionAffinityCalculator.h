#pragma once

#include "simulation/positions/PositionCode.h"

#include <vector>

/// What a player loses in a slot that is none of his positions.
struct PositionPenalty
{
    int PercentLoss = 0;
    int PointsLoss = 0;
    int AdjustedOverall = 0;
    int AdditionalActive = 0; // the extra score that counts; `Evaluate` leaves it 0

    bool operator==(const PositionPenalty&) const = default;
};

struct TeamStrength
{
    int BaseTeamStrength = 0; // before any loss
    int AdditionalTotal = 0;
    int TotalReduction = 0;
    int FinalTeamStrength = 0;

    bool operator==(const TeamStrength&) const = default;
};

class PositionAffinityCalculator
{
public:
    static constexpr int SAME_LINE_PERCENT = 5;
    static constexpr int OTHER_OUTFIELD_PERCENT = 15;
    static constexpr int GOALKEEPER_PERCENT = 60;

    using Positions = std::vector<PositionCode>;

    /// A player without preferred positions plays everywhere as well.
    PositionPenalty Evaluate(int baseOverall, PositionCode slot, const Positions& preferred) const;
    int PercentLossFor(PositionCode slot, const Positions& preferred) const;
    int PercentForPair(PositionCode slot, PositionCode preferred) const;
    PositionCategory LineFor(PositionCode code) const;

    // How a card's additional score goes together with the points it loses. Only whole points count as a loss.
    int ZeroIfOutOfPosition(int additionalActive, int pointsLost) const;
    int NetAdditionalScore(int additionalActive, int pointsLost) const;
    int EffectiveOverall(int baseOverall, int additionalActive, int pointsLost) const;

    TeamStrength Aggregate(const std::vector<PositionPenalty>& eleven) const;
};
