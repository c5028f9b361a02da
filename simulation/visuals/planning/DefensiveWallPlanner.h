#pragma once

#include "simulation/data/MatchState.h"
#include "simulation/visuals/PlayerAIController.h"

struct MatchVisualContext;

struct WallAssignment
{
    PlayerPointer Player;
    QPointF Slot;
};

/// Up to three men between a free kick and the goal.
struct DefensiveWallPlanner
{
    static constexpr int WALL_SIZE = 3;
    static constexpr double WALL_DISTANCE = 9.15;
    static constexpr double MAX_GOAL_FRACTION = 0.5; // of the way to the goal
    static constexpr double SLOT_PITCH = 0.9;        // of a man's width: they overlap a little

    static bool ShouldFormWall(const MatchState& state);
    /// Empty when there is none. The fouler is always in it, and comes first.
    static std::vector<WallAssignment> Plan(const MatchVisualContext& context, const MatchState& state,
                                            QPointF foulSpot, const PlayerPointer& fouler);
};
