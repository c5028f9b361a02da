#include "simulation/visuals/brains/PlayerBrainContext.h"

#include "engine/random/Random.h"
#include "simulation/visuals/MatchVisualContext.h"

const SimulationPhysicsConfig& PlayerBrainContext::Physics() const
{
    return visualContext.Physics;
}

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
    return (Tuning().ReEvaluationInterval + jitter) / std::max(MatchSpeed(), 0.01);
}

PlayerBrainState PlayerBrainContext::StateOf(const PlayerAIController& player) const
{
    const PlayerPointer& carrier = Carrier();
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
    if (const ReceiverAssignment* run = visualContext.Receivers.TryGetAssignment(player))
    {
        state.HasReceiverRun = true;
        state.ReceiverSpot = run->Spot;
        state.ReceiverDeadline = run->Deadline;
        state.ReceiverStartsOffside = run->StartsOffside;
    }
    return state;
}
