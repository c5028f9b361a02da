#pragma once

#include "simulation/data/MatchState.h"
#include "simulation/visuals/PitchFrame.h"

#include <QRectF>

#include <cmath>

class IRandom;

// Points are metres from the centre spot: x runs along the pitch, y across it. A rectangle's top is its smallest y.

inline double Length(QPointF vector)
{
    return std::hypot(vector.x(), vector.y());
}
inline double Distance(QPointF a, QPointF b)
{
    return Length(b - a);
}
/// Nothing has no direction: then the other one counts.
inline QPointF Unit(QPointF vector, QPointF otherwise = {})
{
    const double length = Length(vector);
    return length > 0.00001 ? vector / length : otherwise;
}
/// The end, or as far towards it as the reach allows.
inline QPointF ClampDistance(QPointF start, QPointF end, double maxDistance)
{
    const double length = Distance(start, end);
    return maxDistance >= length || length < 0.0001 ? end : start + (end - start) * (maxDistance / length);
}
inline QPointF ClampInto(QPointF point, const QRectF& area)
{
    return {std::clamp(point.x(), area.left(), area.right()), std::clamp(point.y(), area.top(), area.bottom())};
}

/// The pitch and its 25 zones.
struct PitchGeometry
{
    static QRectF Field() { return FieldWithin(0); }
    /// The pitch without a strip along its lines.
    static QRectF FieldWithin(double inset);
    static QPointF ClampToField(QPointF point, double inset = 0) { return ClampInto(point, FieldWithin(inset)); }
    static QSizeF ZoneSize();
    static QPointF GetZoneCenter(FieldZone zone);
    static QRectF ZoneArea(FieldZone zone);

    static FieldSide Opposite(FieldSide side) { return side == FieldSide::Left ? FieldSide::Right : FieldSide::Left; }
    /// Of the team that defends this end.
    static QPointF AttackDirection(FieldSide side) { return {side == FieldSide::Left ? 1.0 : -1.0, 0}; }
    static QPointF GoalCenter(FieldSide side) { return {AttackDirection(side).x() * -PitchMeasures::Length / 2, 0}; }

    static QPointF RandomPointIn(const QRectF& area, IRandom& random);
    /// The straight way, cut off where it would come nearer to a line than the padding.
    static QPointF ClampPlayerPath(QPointF start, QPointF end, double padding);
    /// The point nearest to the preferred one that lies in the area and within reach; out of reach, the area's edge.
    static QPointF ClampReachableInRect(QPointF from, QPointF preferred, const QRectF& area, double maxDistance);
    static QPointF RollReachableInRect(QPointF from, const QRectF& area, double maxDistance, IRandom& random)
    {
        return ClampReachableInRect(from, RandomPointIn(area, random), area, maxDistance);
    }
};

/// What a state of the match means on the pitch. A team goes by the end that it defends.
struct MatchStateGeometry
{
    static constexpr double PENALTY_SPOT_DISTANCE = 11;

    static FieldSide SideOf(const MatchState& state, Possession team)
    {
        return team == Possession::Home ? state.HomeSide : PitchGeometry::Opposite(state.HomeSide);
    }
    static FieldSide GetPossessingSide(const MatchState& state) { return SideOf(state, state.possession); }
    static FieldSide GetDefendingSide(const MatchState& state) { return SideOf(state, Other(state.possession)); }
    /// Who acts in an event that may have given the ball to the others by now.
    static FieldSide GetActingSide(const MatchState& state, bool possessionAlreadyFlipped)
    {
        return possessionAlreadyFlipped ? GetDefendingSide(state) : GetPossessingSide(state);
    }
    static QPointF GetForwardDirection(const MatchState& state)
    {
        return PitchGeometry::AttackDirection(GetPossessingSide(state));
    }
    static QPointF GetCarryDirection(const MatchState& state, bool possessionAlreadyFlipped)
    {
        return PitchGeometry::AttackDirection(GetActingSide(state, possessionAlreadyFlipped));
    }
    static QPointF GetAttackedGoalCenter(const MatchState& state)
    {
        return PitchGeometry::GoalCenter(GetDefendingSide(state));
    }
    static QRectF GetPenaltyBoxRect(const MatchState& state, double depthFraction);
    static QPointF GetPenaltySpot(const MatchState& state)
    {
        return GetAttackedGoalCenter(state) - GetForwardDirection(state) * PENALTY_SPOT_DISTANCE;
    }
};
