#pragma once

#include "simulation/visuals/PlayerAIController.h"

#include <limits>

/// Who is nearest. Among equals the first in the list counts; nobody may answer.
struct EngagementSelector
{
    static constexpr double anywhere = std::numeric_limits<double>::infinity();

    static PlayerPointer PickNearest(const PlayerList& players, QPointF spot,
                                     const PlayerAIController* exclude = nullptr, bool allowGoalkeeper = false,
                                     double maxDistance = anywhere);
    /// Somebody in front of the origin if there is one, else the nearest.
    static PlayerPointer PickNearestInFront(const PlayerList& players, QPointF origin, QPointF forward,
                                            double maxDistance = anywhere);
    /// The same, but rather one within reach than one in front.
    static PlayerPointer PickInterceptor(const PlayerList& players, QPointF origin, QPointF carryDirection,
                                         double maxDistance = anywhere);
    /// A side that has lost its goalkeeper sends whoever is nearest.
    static PlayerPointer PickGoalkeeper(const PlayerList& players, QPointF fallbackSpot);
    static PlayerPointer PickNearestWithRole(const PlayerList& players, QPointF spot, PlayerRole role);
};

/// Where along a pass an opponent meets the ball.
struct CutOutSolver
{
    static constexpr double MIN_FRACTION = 0.35;
    static constexpr double MAX_FRACTION = 0.8;

    /// At least the gap away from both ends. Out of reach, the ball leaves its way towards him.
    static QPointF Solve(QPointF ballStart, QPointF target, QPointF interceptor, double maxReach, double minGap);
};

/// How fast a man leaves the pitch.
struct DeparturePace
{
    static double OnScreenSpeed(double distance, double walkSeconds, double walkSpeed, double runSpeed,
                                double matchSpeed);
};
