/*
 * Computes where a man should stand from a PlayerBrainState and the tuning of his role.
 * PlayerRoleMapper turns a position code into a role, and the factory turns the role into one
 * behaviour for attack and one for defence. The outfield behaviours work in depth along the attack
 * and distance across it, so the same rules serve both sides. Within them the order of the limits
 * matters, because a later one overrules an earlier one.
 */
#include "simulation/visuals/brains/RoleBehaviours.h"

#include "simulation/visuals/PitchGeometry.h"

#include <algorithm>
#include <stdexcept>

namespace {
// Moves a point that is too close straight out to the edge of the clearance. A point on the ball
// itself has no direction and goes behind the ball, as seen by the attack.
QPointF KeepClearOfBall(QPointF point, const PlayerBrainState& state)
{
    const QPointF away = point - state.BallPosition;
    if (Length(away) >= state.BallClearance)
        return point;
    return state.BallPosition + (Length(away) > 0.01 ? Unit(away) : -Unit(state.AttackDirection)) * state.BallClearance;
}
}

QPointF AnchorFollowBehaviour::GetTargetPosition(const PlayerBrainState& state) const
{
    const AnchorFollowParams& p = parameters;
    const QPointF forward = Unit(state.AttackDirection);
    const QPointF across(-forward.y(), forward.x());
    const auto depthOf = [&](QPointF point) { return QPointF::dotProduct(forward, point); };
    const auto lateralOf = [&](QPointF point) { return QPointF::dotProduct(across, point); };

    const double anchorDepth = depthOf(state.AnchorPosition);
    const double ballDepth = depthOf(state.BallPosition);
    // A pull of 0 stays with the anchor, 1 goes level with the ball. Anchor at -20, ball at 10,
    // pull 0.3 and bias 2 give -20 + 9 + 2 = -9.
    double depth = anchorDepth + p.BallPullDepth * (ballDepth - anchorDepth) + p.ForwardBias;
    const auto stayGoalSide = [&] {
        if (p.UseGoalSideClamp)
            depth = std::min(depth, ballDepth - p.GoalSideCushion);
    };
    stayGoalSide();
    if (p.LineStepUp > 0)
    {
        // Not deeper than the step in front of the deepest opponent. If none is known, his depth
        // is minus infinity and this changes nothing.
        depth = std::max(depth, state.DeepestOpponentDepth + p.LineStepUp);
        stayGoalSide(); // The ball matters more than the line.
    }
    // Comes after the goal-side rule and beats it. With the own goal at -50 and a floor of 6 he
    // stays at -44, even if the ball is at -47.
    if (p.HasDepthFloor)
        depth = std::max(depth, depthOf(state.OwnGoalPosition) + p.DepthFloorFromOwnGoal);
    const double anchorLateral = lateralOf(state.AnchorPosition);
    const double lateral = anchorLateral + p.BallPullLateral * (lateralOf(state.BallPosition) - anchorLateral);
    // Last of the limits on depth, so it beats the floor as well. An infinite line leaves the
    // depth alone.
    if (p.UseOffsideClamp)
        depth = std::min(depth, state.OffsideLineDepth - p.OffsideCushion);

    const double leash = p.MaxRadiusFromAnchor * (state.IsSupporting ? group.LeashMultiplier : 1);
    QPointF target = ClampDistance(state.AnchorPosition, forward * depth + across * lateral, leash);
    if (state.IsSupporting)
    {
        // The ring around the carrier is applied after the leash, so a supporter may end up
        // further from his anchor than the leash allows. A target right on the carrier has no
        // direction and is moved behind him.
        const QPointF fromCarrier = target - state.SupportOrigin;
        const double distance = std::clamp(Length(fromCarrier), double(group.MinDistance), double(group.MaxDistance));
        target = state.SupportOrigin + Unit(fromCarrier, -forward) * distance;
    }
    // The pitch has the last word, even over the distance to the ball.
    return PitchGeometry::ClampToField(KeepClearOfBall(target, state));
}

QPointF GoalkeeperBehaviour::GetTargetPosition(const PlayerBrainState& state) const
{
    const QPointF goal = state.OwnGoalPosition;
    const QPointF toBall = state.BallPosition - goal;
    const double share = std::clamp(Length(toBall) / PitchMeasures::Length, 0.0, 1.0);
    // With limits of 1 and 5 and the ball half a pitch length away, he stands 3 out. The clamped
    // share keeps him within the limits for a ball further off.
    const double out = std::lerp(double(tuning.GkMinDistanceFromGoal), double(tuning.GkMaxDistanceFromGoal), share);
    const QPointF place = goal + Unit(toBall, Unit(state.AttackDirection)) * out;
    const double halfGoal = tuning.GkGoalHalfWidth;
    // Sideways he stays between the posts' width, however wide the ball is, so he can end up
    // nearer to the goal than computed above.
    return {PitchGeometry::ClampToField(place).x(), std::clamp(place.y(), goal.y() - halfGoal, goal.y() + halfGoal)};
}

QPointF ReceiverRunBehaviour::GetTargetPosition(const PlayerBrainState& state) const
{
    const QPointF spot = state.ReceiverSpot;
    const QPointF forward = Unit(state.AttackDirection);
    // Leans by a share of the way to the ball: 20 away at a pull of 0.2 makes 4, which a drift
    // radius of 3 cuts to 3.
    QPointF target =
        ClampDistance(spot, spot + (state.BallPosition - spot) * tuning.ReceiverBallPull, tuning.ReceiverDriftRadius);
    // An infinite depth means that there is no line; calculating with it would spoil the target.
    if (std::isfinite(state.OffsideLineDepth))
    {
        const double depth = QPointF::dotProduct(forward, target);
        // A run into offside is meant to be seen as one.
        const double wanted = state.ReceiverStartsOffside
                                  ? std::max(depth, state.OffsideLineDepth + tuning.OffsideRunMargin)
                                  : std::min(depth, state.OffsideLineDepth);
        // Shifts along the attack alone, so his place across the pitch is kept.
        target += forward * (wanted - depth);
    }
    return PitchGeometry::ClampToField(KeepClearOfBall(target, state));
}

// The outfield behaviours copy their parameters, while the goalkeeper's keeps a reference to the
// tuning. One goalkeeper object can serve both halves of the pair because it stores nothing
// between calls.
PlayerBehaviourFactory::Pair PlayerBehaviourFactory::Create(PlayerRole role, const RoleBehaviourTuning& tuning)
{
    const auto follow = [&](const AnchorFollowParams& attacking, const AnchorFollowParams& defending) {
        return Pair{std::make_shared<AnchorFollowBehaviour>(attacking, tuning.Support),
                    std::make_shared<AnchorFollowBehaviour>(defending, tuning.Marking)};
    };
    switch (role)
    {
    case PlayerRole::Goalkeeper:
    {
        const auto both = std::make_shared<GoalkeeperBehaviour>(tuning);
        return {both, both};
    }
    case PlayerRole::Defender:
        return follow(tuning.DefenderAttacking, tuning.DefenderDefending);
    case PlayerRole::Midfielder:
        return follow(tuning.MidfielderAttacking, tuning.MidfielderDefending);
    case PlayerRole::Attacker:
        return follow(tuning.AttackerAttacking, tuning.AttackerDefending);
    }
    // Reached only with a value outside the enumeration.
    throw std::out_of_range("role");
}

PlayerRole PlayerRoleMapper::FromPositionCode(PositionCode code)
{
    switch (code)
    {
    case PositionCode::GK:
        return PlayerRole::Goalkeeper;
    case PositionCode::LB:
    case PositionCode::CB:
    case PositionCode::RB:
        return PlayerRole::Defender;
    case PositionCode::ST:
        return PlayerRole::Attacker;
    // Codes not named above, wide and attacking midfield ones included, play as midfielders.
    default:
        return PlayerRole::Midfielder;
    }
}
