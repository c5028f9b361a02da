/*
 * Turns zones and match states into places in metres, and limits ways and targets to what a man
 * may or can reach. All of it rests on FieldWithin, a rectangle around the centre spot. Nothing is
 * stored, so results depend only on the arguments, the fixed measures and the random source.
 */
#include "simulation/visuals/PitchGeometry.h"

#include "engine/random/Random.h"
#include "simulation/events/MatchStateUtils.h"

#include <algorithm>

QRectF PitchGeometry::FieldWithin(double inset)
{
    // An inset beyond half the pitch shrinks that side to zero rather than turning the rectangle
    // inside out: 40 leaves 25 m of length and no width.
    const QPointF half(std::max(PitchMeasures::Length / 2 - inset, 0.0),
                       std::max(PitchMeasures::Width / 2 - inset, 0.0));
    return {-half, half};
}

QSizeF PitchGeometry::ZoneSize()
{
    const QPoint divisions = MatchStateUtils::GetFieldDivisions();
    return {PitchMeasures::Length / divisions.x(), PitchMeasures::Width / divisions.y()};
}

QPointF PitchGeometry::GetZoneCenter(FieldZone zone)
{
    const QPoint place = MatchStateUtils::ToCoord(zone);
    const QSizeF size = ZoneSize();
    return Field().topLeft() + QPointF((place.x() + 0.5) * size.width(), (place.y() + 0.5) * size.height());
}

QRectF PitchGeometry::ZoneArea(FieldZone zone)
{
    QRectF area({}, ZoneSize());
    area.moveCenter(GetZoneCenter(zone));
    return area;
}

QPointF PitchGeometry::RandomPointIn(const QRectF& area, IRandom& random)
{
    const double x = random.Range(area.left(), area.right());
    return {x, random.Range(area.top(), area.bottom())};
}

QPointF PitchGeometry::ClampPlayerPath(QPointF start, QPointF end, double padding)
{
    const QRectF area = FieldWithin(padding);
    const QPointF way = end - start;
    // The share of the way that can be walked. Scaling both coordinates by it keeps the direction:
    // from (40, 0) to (60, 10) with padding 2.5, x allows 10 of 20 m, so the way ends at (50, 5).
    double part = 1;
    if (way.x() != 0)
        part = std::min(part, ((way.x() > 0 ? area.right() : area.left()) - start.x()) / way.x());
    if (way.y() != 0)
        part = std::min(part, ((way.y() > 0 ? area.bottom() : area.top()) - start.y()) / way.y());
    // A start beyond the padding with a way leading further out gives a negative share; he then
    // stays where he is.
    return start + way * std::max(part, 0.0);
}

QPointF PitchGeometry::ClampReachableInRect(QPointF from, QPointF preferred, const QRectF& area, double maxDistance)
{
    if (Distance(from, preferred) <= maxDistance)
        return preferred;
    // Reach is spent first on getting into the area, then on going towards the preferred point.
    // For an area from x = 10 to 30, a way from (0, 0) to (30, 0) with reach 15 enters at (10, 0)
    // and ends at (15, 0). An entry beyond reach is still returned.
    const QPointF entry = ClampInto(from, area);
    const double rest = maxDistance - Distance(from, entry);
    return rest <= 0 ? entry : ClampDistance(entry, preferred, rest);
}

QRectF MatchStateGeometry::GetPenaltyBoxRect(const MatchState& state, double depthFraction)
{
    const QPointF goal = GetAttackedGoalCenter(state);
    const QSizeF zone = PitchGeometry::ZoneSize();
    const double depth = std::clamp(depthFraction, 0.0, 1.0) * zone.width();
    const QPointF halfMouth(0, 1.5 * zone.height());
    // The box is three zones wide. When the attack goes right, the second corner has the smaller
    // x, and normalized() turns the negative width round.
    return QRectF(goal - halfMouth, goal - GetForwardDirection(state) * depth + halfMouth).normalized();
}
