/*
 * Turns zones into columns and rows and back, to move the ball and to tell attack from build-up.
 * Forward and backward depend on the home side's half and on who has the ball. Steps go through
 * FromCoord, which clamps, so a move off the pitch leaves the ball where it is.
 */
#include "simulation/events/MatchStateUtils.h"

#include <limits>

FieldZone MatchStateUtils::FromCoord(QPoint coord)
{
    const int x = Clamp(coord.x(), MinIndex, MaxIndex);
    const int y = Clamp(coord.y(), MinIndex, MaxIndex);
    // Zones count from the top row down while y grows upwards: (3, 4) is 3, and (7, -1) is clamped
    // to (4, 0), zone 24.
    return FieldZone(x + GridSize * (MaxIndex - y));
}

bool MatchStateUtils::IsAttackingRight(FieldSide homeSide, Possession possession)
{
    // Also true when both tests are false: with home on the right, the away side attacks right.
    return (homeSide == FieldSide::Left) == (possession == Possession::Home);
}

int MatchStateUtils::AttackedColumn(FieldSide homeSide, Possession possession)
{
    return IsAttackingRight(homeSide, possession) ? MaxIndex : MinIndex;
}

FieldZone MatchStateUtils::GetForwardZone(FieldZone zone, FieldSide homeSide, Possession possession)
{
    return FromCoord(ToCoord(zone) + QPoint(IsAttackingRight(homeSide, possession) ? 1 : -1, 0));
}

FieldZone MatchStateUtils::GetBackwardZone(FieldZone zone, FieldSide homeSide, Possession possession)
{
    return GetForwardZone(zone, homeSide, Other(possession));
}

FieldZone MatchStateUtils::ResolveZone(FieldZone current, ZoneTransitionType transition, FieldSide homeSide,
                                       Possession possession)
{
    switch (transition)
    {
    case ZoneTransitionType::Keep:
        return current;
    case ZoneTransitionType::Forward:
        return GetForwardZone(current, homeSide, possession);
    case ZoneTransitionType::Backward:
        return GetBackwardZone(current, homeSide, possession);
    case ZoneTransitionType::Up:
        return GetUpZone(current);
    case ZoneTransitionType::Down:
        return GetDownZone(current);
    case ZoneTransitionType::ResetToMid:
        return FieldZone::F_22_Mid;
    }
    return current;
}

Phase MatchStateUtils::ResolvePhase(FieldSide homeSide, Possession possession, FieldZone zone)
{
    // Gives only these two; a set piece or a shot has to be forced by the event.
    return ToCoord(zone).x() == AttackedColumn(homeSide, possession) ? Phase::Attack : Phase::BuildUp;
}

FieldZone MatchStateUtils::GetCenterBiasedNeighbor(FieldZone zone)
{
    const QPoint steps[] = {{0, 1}, {0, -1}, {1, 0}, {-1, 0}, {1, 1}, {-1, 1}, {1, -1}, {-1, -1}};
    const QPoint centre = ToCoord(FieldZone::F_22_Mid);
    FieldZone nearest = zone;
    int least = std::numeric_limits<int>::max();
    for (const QPoint step : steps)
    {
        const QPoint neighbour = ToCoord(zone) + step;
        const QPoint away = neighbour - centre;
        // FromCoord clamps a point beyond the grid, so it does not come back as itself.
        const bool isOnGrid = ToCoord(FromCoord(neighbour)) == neighbour;
        // Squared distance is enough to compare, and a tie keeps the earlier step. With the centre
        // at (2, 2), the corner (0, 0) goes to (1, 1) at 2, not to (0, 1) at 5; the centre itself
        // goes one row up, the first of four ties.
        if (const int distance = QPoint::dotProduct(away, away); isOnGrid && distance < least)
        {
            least = distance;
            nearest = FromCoord(neighbour);
        }
    }
    return nearest;
}
