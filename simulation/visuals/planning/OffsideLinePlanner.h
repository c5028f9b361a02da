#pragma once

#include "simulation/data/MatchState.h"
#include "simulation/visuals/PlayerAIController.h"

#include <array>

struct MatchVisualContext;

enum class OffsideLineSource
{
    None = 0,
    SecondLastDefender = 1,
    Ball = 2,
    Halfway = 3,
};

/// Where offside begins, for each side that attacks. A side goes by the end that it defends; depths count along its
/// direction of attack.
class OffsideLinePlanner
{
public:
    struct Line
    {
        double Depth = std::numeric_limits<double>::infinity(); // infinite: there is no offside now
        double DeepestOpponentDepth = -std::numeric_limits<double>::infinity();
        OffsideLineSource Source = OffsideLineSource::None;
    };

    explicit OffsideLinePlanner(const MatchVisualContext& context) : context(context) {}

    /// After each frame.
    void Tick(const MatchState& state);
    const Line& Of(FieldSide ownSide) const { return lines[std::size_t(ownSide)]; }
    double GetLineDepth(FieldSide ownSide) const { return Of(ownSide).Depth; }
    double GetDeepestOpponentDepth(FieldSide ownSide) const { return Of(ownSide).DeepestOpponentDepth; }
    bool IsBeyond(FieldSide ownSide, QPointF point, double tolerance) const;

private:
    Line Compute(FieldSide ownSide, const MatchState& state) const;

    const MatchVisualContext& context;
    std::array<Line, 2> lines;
};
