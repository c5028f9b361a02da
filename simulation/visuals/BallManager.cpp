/*
 * Keeps the ball's position, which either jumps to a place or is driven by one tween. Each new
 * motion stops the former, so that two never write the position at once. A dribble moves the
 * carrier and the ball over the same time, and divides the ball's way into touches.
 */
#include "simulation/visuals/BallManager.h"

#include "simulation/data/SimulationPhysicsConfig.h"
#include "simulation/visuals/show/PlayerSpeedMonitor.h"

#include <algorithm>
#include <cmath>

namespace {
// Slopes are measured against an even pace, which is 1. Above 0, the ball is still rolling when
// the carrier reaches it.
constexpr double RESIDUAL_END_SLOPE = 0.3;
constexpr double MAX_KICK_SLOPE = 3.5;
}

void BallManager::SetToPosition(QPointF place, std::source_location site)
{
    Stop();
    // Reported before the position changes, while both ends of the jump are known.
    if (speedMonitor)
        speedMonitor->ReportBallTeleport(position, place, SourceLabel(site));
    position = place;
    ++placements;
}

Tween BallManager::MoveTo(QPointF target, double seconds, Ease ease)
{
    Stop();
    move = Tween::To<QPointF>([this] { return position; }, [this](const QPointF& place) { position = place; }, target,
                              std::max(seconds, 0.0))
               .SetEase(std::move(ease));
    return move;
}

Ease BallManager::BuildKickEase(double kickSpeed)
{
    // A kick never starts slower than an even pace: 0.5 becomes 1, 2 stays 2, and 5 is cut to 3.5.
    const double slope = kickSpeed >= 1 ? std::min(kickSpeed, MAX_KICK_SLOPE) : 1;
    return Ease::Keys(
        {{.time = 0, .value = 0, .outTangent = slope}, {.time = 1, .value = 1, .inTangent = RESIDUAL_END_SLOPE}});
}

// At least one touch, however short the way: with a touch distance of 2, a way of 0.4 gives 1, 5
// gives 2 and 7 gives 4.
int BallManager::CountTouches(double distance, double touchDistance)
{
    // Halves go to the even neighbour.
    return std::max(int(std::nearbyint(distance / std::max(touchDistance, 0.01))), 1);
}

void BallManager::Dribble(PlayerAIController& carrier, QPointF target, double seconds,
                          const SimulationPhysicsConfig& physics)
{
    const double hold = PlayerAIController::HoldDistance(physics.BallCarryOverlap);
    const QPointF start = carrier.Position();
    const QPointF end = PitchGeometry::ClampToField(target, hold);
    const double distance = Distance(start, end);
    // Also keeps the division below from a zero distance. A move of the ball that is under way
    // goes on.
    if (seconds <= 0 || distance < 0.001)
        return;
    const QPointF direction = (end - start) / distance;
    const int touches = CountTouches(distance, physics.BallDribbleTouchDistance);
    // Where the ball lies when he has caught up with it.
    const auto atFeet = [=](int touch) {
        // With a distance of 6, three touches and a hold of 0.5, the ball lies at 2.5, 4.5 and 6.5
        // along the run.
        return PitchGeometry::ClampToField(start + direction * (distance * touch / touches + hold));
    };
    // A ball that lies behind him, or elsewhere, is not kicked but drawn along.
    const bool isInFront =
        Distance(position, start) < hold + 0.5 && QPointF::dotProduct(position - start, direction) > 0;
    const Ease kick = BuildKickEase(physics.BallDribbleKickSpeed);
    const Ease first = isInFront ? kick : Ease(QEasingCurve::Linear);
    carrier.MoveTo(end, seconds);
    Stop();
    // One way from beginning to end: touches of their own would each begin a frame late, and the ball fall behind.
    move = Tween::Float(0, touches, seconds, [=, this, from = position](double done) {
               // At the very end `done` equals `touches`, one past the last touch. Held at the
               // last, the ease is read at 1 and the ball ends at its final place.
               const int touch = std::min(int(done), touches - 1);
               const QPointF begin = touch == 0 ? from : atFeet(touch);
               // The first touch starts from wherever the ball really was, so it does not jump to
               // the carrier's feet.
               position = begin + (atFeet(touch + 1) - begin) * (touch == 0 ? first : kick).At(done - touch);
           }).SetEase(QEasingCurve::Linear);
}
