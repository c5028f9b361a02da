/*
 * Answers what the men ask about the match by reading the visual context afresh at each call, so
 * changes there show at once and the context must outlive this object. StateOf gathers one man's
 * view into a plain value from which the role behaviours compute a target. MakeRoom shifts a
 * target away from team-mates, and NextThought spaces out the decisions.
 */
#include "simulation/visuals/brains/PlayerBrainContext.h"

#include "engine/random/Random.h"
#include "simulation/visuals/MatchVisualContext.h"

const SimulationPhysicsConfig& PlayerBrainContext::Physics() const
{
    return visualContext.Physics;
}

// May hold null while nobody has the ball. The reference is to the context's own pointer and
// changes with it; copy it to keep the man.
const PlayerPointer& PlayerBrainContext::Carrier() const
{
    return visualContext.Carrier;
}

double PlayerBrainContext::MatchSpeed() const
{
    return visualContext.MatchSpeed;
}

PlayerSpeedMonitor* PlayerBrainContext::SpeedMonitor() const
{
    return visualContext.SpeedMonitor.get();
}

double PlayerBrainContext::NextThought() const
{
    const double jitter = visualContext.Random.Range(0.0, double(Tuning().ReEvaluationJitter));
    // With an interval of 0.5, a jitter of 0.1 and match speed 2 he waits 0.3 seconds. The floor
    // of 0.01 keeps a halted match from dividing by zero.
    return (Tuning().ReEvaluationInterval + jitter) / std::max(MatchSpeed(), 0.01);
}

PlayerBrainState PlayerBrainContext::StateOf(const PlayerAIController& player) const
{
    const PlayerPointer& carrier = Carrier();
    // Without a carrier the support origin is the man's own position.
    PlayerBrainState state{.AnchorPosition = player.StartingPosition(),
                           .BallPosition = visualContext.Ball.BallPosition(),
                           .AttackDirection = PitchGeometry::AttackDirection(player.Side()),
                           .OwnGoalPosition = PitchGeometry::GoalCenter(player.Side()),
                           .BallClearance = PlayerAIController::VisualRadius + PitchMeasures::BallRadius +
                                            double(Tuning().OffBallBallGap),
                           .IsSupporting = visualContext.Support.IsSupporting(player),
                           .SupportOrigin = carrier ? carrier->Position() : player.Position(),
                           .OffsideLineDepth = visualContext.OffsideLines.GetLineDepth(player.Side()),
                           .DeepestOpponentDepth = visualContext.OffsideLines.GetDeepestOpponentDepth(player.Side())};
    // Without an assignment the receiver fields keep their defaults, so HasReceiverRun has to be
    // checked before the spot is used.
    if (const ReceiverAssignment* run = visualContext.Receivers.TryGetAssignment(player))
    {
        state.HasReceiverRun = true;
        state.ReceiverSpot = run->Spot;
        state.ReceiverDeadline = run->Deadline;
        state.ReceiverStartsOffside = run->StartsOffside;
    }
    return state;
}

// Goes through the team once, in list order, and each shift is the starting point for the next
// comparison. Only y changes before the final clamp, which is what keeps the depth.
QPointF PlayerBrainContext::MakeRoom(const PlayerAIController& player, QPointF target) const
{
    constexpr double room = 7;
    for (const PlayerPointer& other : visualContext.Players(player.Side()))
    {
        const QPointF apart = target - other->Position();
        if (other.get() == &player || Length(apart) >= room)
            continue;
        // Two on one spot part by their numbers.
        const bool isAbove = std::abs(apart.y()) > 0.1 ? apart.y() > 0 : player.Number > other->Number;
        // Puts him exactly 7 away: 3 apart in x gives sqrt(49 - 9) = 6.3 in y. The check above
        // ensures that the root is of a positive number.
        const double aside = std::sqrt(room * room - apart.x() * apart.x());
        target.setY(other->Position().y() + (isAbove ? aside : -aside));
    }
    return PitchGeometry::ClampToField(target);
}
