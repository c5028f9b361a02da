#pragma once

#include "simulation/data/MatchState.h"

#include <QPoint>

/// The arithmetic of the pitch's zones. A point's x is the column and its y the row.
class MatchStateUtils
{
public:
    static constexpr int MinIndex = 0;
    static constexpr int MaxIndex = 4;
    static constexpr int GridSize = 5;

    /// Columns and rows.
    static QPoint GetFieldDivisions() { return {GridSize, GridSize}; }
    static QPoint ToCoord(FieldZone zone) { return {int(zone) % GridSize, MaxIndex - int(zone) / GridSize}; }
    /// Points beyond the grid count as the nearest zone on it.
    static FieldZone FromCoord(QPoint coord);
    static int Clamp(int value, int min, int max) { return value < min ? min : value > max ? max : value; }
    static bool IsOnUpperField(FieldZone zone) { return int(zone) < 2 * GridSize; }

    static bool IsAttackingRight(FieldSide homeSide, Possession possession);
    /// The column in front of the goal that this side attacks.
    static int AttackedColumn(FieldSide homeSide, Possession possession);

    static FieldZone GetForwardZone(FieldZone zone, FieldSide homeSide, Possession possession);
    static FieldZone GetBackwardZone(FieldZone zone, FieldSide homeSide, Possession possession);
    static FieldZone GetUpZone(FieldZone zone) { return FromCoord(ToCoord(zone) + QPoint(0, 1)); }
    static FieldZone GetDownZone(FieldZone zone) { return FromCoord(ToCoord(zone) - QPoint(0, 1)); }
    static FieldZone ResolveZone(FieldZone current, ZoneTransitionType transition, FieldSide homeSide,
                                 Possession possession);
    /// An attack wherever the ball is in front of the goal that this side attacks, else build-up.
    static Phase ResolvePhase(FieldSide homeSide, Possession possession, FieldZone zone);
    /// Of the zones around this one, the one nearest to the centre.
    static FieldZone GetCenterBiasedNeighbor(FieldZone zone);
};
