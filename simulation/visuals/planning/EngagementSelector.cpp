/*
 * Answers questions of distance for the other planners: which player is nearest to a spot under
 * some condition, where an opponent cuts out a pass, and how fast a man walks off. The pickers all
 * end in Nearest and differ in their filters and in what they fall back on. Nothing here keeps
 * state.
 */
#include "simulation/visuals/planning/EngagementSelector.h"

#include <algorithm>

namespace {
template <class Accept>
PlayerPointer Nearest(const PlayerList& players, QPointF spot, double maxDistance, Accept accept)
{
    PlayerPointer best;
    double least = maxDistance;
    for (const PlayerPointer& player : players)
    {
        const double distance = Distance(player->Position(), spot);
        // The limit itself still counts for the first man found; after him only a smaller distance
        // wins. Of two men at exactly maxDistance the first in the list is returned.
        if (accept(*player) && (best ? distance < least : distance <= least))
        {
            best = player;
            least = distance;
        }
    }
    return best;
}

bool IsOutfield(const PlayerAIController& player)
{
    return player.Role() != PlayerRole::Goalkeeper;
}
}

PlayerPointer EngagementSelector::PickNearest(const PlayerList& players, QPointF spot,
                                              const PlayerAIController* exclude, bool allowGoalkeeper,
                                              double maxDistance)
{
    return Nearest(players, spot, maxDistance, [&](const PlayerAIController& player) {
        return &player != exclude && (allowGoalkeeper || IsOutfield(player));
    });
}

PlayerPointer EngagementSelector::PickNearestInFront(const PlayerList& players, QPointF origin, QPointF forward,
                                                     double maxDistance)
{
    const PlayerPointer inFront = Nearest(players, origin, maxDistance, [&](const PlayerAIController& player) {
        return IsOutfield(player) && QPointF::dotProduct(player.Position() - origin, forward) > 0;
    });
    // The fallback keeps the same limit, so the result is null when no outfield player is within
    // it.
    return inFront ? inFront : PickNearest(players, origin, nullptr, false, maxDistance);
}

PlayerPointer EngagementSelector::PickInterceptor(const PlayerList& players, QPointF origin, QPointF carryDirection,
                                                  double maxDistance)
{
    const PlayerPointer within = PickNearestInFront(players, origin, carryDirection, maxDistance);
    // Only this second try drops the limit. A man behind the ball but within reach therefore goes
    // before one in front who is too far away.
    return within ? within : PickNearestInFront(players, origin, carryDirection);
}

PlayerPointer EngagementSelector::PickNearestWithRole(const PlayerList& players, QPointF spot, PlayerRole role)
{
    return Nearest(players, spot, anywhere, [&](const PlayerAIController& player) { return player.Role() == role; });
}

PlayerPointer EngagementSelector::PickGoalkeeper(const PlayerList& players, QPointF fallbackSpot)
{
    const PlayerPointer goalkeeper = PickNearestWithRole(players, fallbackSpot, PlayerRole::Goalkeeper);
    return goalkeeper ? goalkeeper : PickNearest(players, fallbackSpot, nullptr, true);
}

QPointF CutOutSolver::Solve(QPointF ballStart, QPointF target, QPointF interceptor, double maxReach, double minGap)
{
    const QPointF way = target - ballStart;
    const double length = Length(way);
    if (length < 0.001)
        return ballStart;
    // On a pass of 10 with a gap of 1 the ball can be met between 3.5 and 8. On a pass of 4 with a
    // gap of 3 the bounds cross, 0.75 against 0.25, and the middle is taken.
    const double least = std::max(minGap / length, MIN_FRACTION);
    const double most = std::min(1 - minGap / length, MAX_FRACTION);
    const double part =
        least <= most ? std::clamp(QPointF::dotProduct(interceptor - ballStart, way) / (length * length), least, most)
                      : 0.5;
    const QPointF point = ballStart + way * part;
    return Distance(interceptor, point) <= maxReach ? point : ClampDistance(interceptor, point, maxReach);
}

double DeparturePace::OnScreenSpeed(double distance, double walkSeconds, double walkSpeed, double runSpeed,
                                    double matchSpeed)
{
    if (walkSeconds <= 0)
        return runSpeed * matchSpeed;
    // The pace that covers the distance in just the given time, held between walking and running.
    // Only these limits grow with matchSpeed, and walkSpeed must not exceed runSpeed.
    return std::clamp(distance / walkSeconds, walkSpeed * matchSpeed, runSpeed * matchSpeed);
}
