/*
 * Works out on each Tick how far forward each side may stand before it is offside, and keeps one
 * line per side for others to ask about. Depths are projections on the side's direction of attack,
 * so the same comparisons serve both ends.
 */
#include "simulation/visuals/planning/OffsideLinePlanner.h"

#include "simulation/events/PlayEvents.h"
#include "simulation/events/ShotEvents.h"
#include "simulation/visuals/MatchVisualContext.h"

#include <algorithm>

void OffsideLinePlanner::Tick(const MatchState& state)
{
    // Without a ball the lines of the last Tick stay in force.
    if (!context.Ball.Exists())
        return;
    for (const FieldSide side : {FieldSide::Left, FieldSide::Right})
        lines[std::size_t(side)] = Compute(side, state);
}

OffsideLinePlanner::Line OffsideLinePlanner::Compute(FieldSide ownSide, const MatchState& state) const
{
    const MatchEventPointer& event = state.LastEvent;
    if (Is<OutEvent>(event) || Is<CornerEvent>(event) || Is<GoalKickOutEvent>(event))
        return {}; // Nobody is offside from these.
    const QPointF forward = PitchGeometry::AttackDirection(ownSide);
    const auto depthOf = [&](QPointF point) { return QPointF::dotProduct(point, forward); };

    Line line;
    double last = -std::numeric_limits<double>::infinity();
    double secondLast = last;
    double first = -last;
    const PlayerList& opponents = context.Players(PitchGeometry::Opposite(ownSide));
    for (const PlayerPointer& opponent : opponents)
    {
        const double depth = depthOf(opponent->Position());
        first = std::min(first, depth);
        // Has to come before last is raised, since it needs the old value. Depths of 30, 40 and 35
        // leave last at 40 and secondLast at 35.
        secondLast = std::max(secondLast, std::min(depth, last));
        last = std::max(last, depth);
    }
    if (!opponents.empty())
        line.DeepestOpponentDepth = first;
    // Depth stays infinite here, so IsBeyond is false for every point.
    if (opponents.size() < 2)
        return line;

    line.Depth = secondLast + PlayerAIController::VisualRadius;
    line.Source = OffsideLineSource::SecondLastDefender;
    const auto pushTo = [&](double depth, OffsideLineSource source) {
        if (depth > line.Depth)
            line.Depth = depth, line.Source = source;
    };
    // The line only ever moves forward from the defender, and a tie keeps the earlier source.
    pushTo(depthOf(context.Ball.BallPosition()), OffsideLineSource::Ball);
    pushTo(0, OffsideLineSource::Halfway);
    return line;
}

bool OffsideLinePlanner::IsBeyond(FieldSide ownSide, QPointF point, double tolerance) const
{
    return QPointF::dotProduct(point, PitchGeometry::AttackDirection(ownSide)) > GetLineDepth(ownSide) + tolerance;
}
