#pragma once

#include "simulation/data/RoleBehaviourTuning.h"
#include "simulation/positions/PositionCode.h"

#include <QPointF>

#include <limits>
#include <memory>

enum class PlayerRole
{
    Goalkeeper = 0,
    Defender = 1,
    Midfielder = 2,
    Attacker = 3,
};

/// What a man knows when he decides where to go. Depths count along his side's direction of attack.
struct PlayerBrainState
{
    QPointF AnchorPosition; // his spot in the formation
    QPointF BallPosition;
    QPointF AttackDirection;
    QPointF OwnGoalPosition;
    double BallClearance = 0;
    bool IsSupporting = false; // in the small group around the carrier, of either side
    QPointF SupportOrigin;     // where the carrier is
    bool HasReceiverRun = false;
    QPointF ReceiverSpot;
    double ReceiverDeadline = 0;
    bool ReceiverStartsOffside = false;
    double OffsideLineDepth = std::numeric_limits<double>::infinity();
    double DeepestOpponentDepth = -std::numeric_limits<double>::infinity();
};

/// Where a man should stand. It remembers nothing.
class IPlayerMovementBehaviour
{
public:
    virtual ~IPlayerMovementBehaviour() = default;
    virtual QPointF GetTargetPosition(const PlayerBrainState& state) const = 0;
};

/// Near his spot, pulled by the ball, on the right side of it and of the line, and out of its way.
class AnchorFollowBehaviour : public IPlayerMovementBehaviour
{
public:
    AnchorFollowBehaviour(const AnchorFollowParams& parameters, const SupportGroupParams& group)
        : parameters(parameters), group(group)
    {
    }
    QPointF GetTargetPosition(const PlayerBrainState& state) const override;

private:
    AnchorFollowParams parameters;
    SupportGroupParams group;
};

/// Between ball and goal, further out the further away the ball is.
class GoalkeeperBehaviour : public IPlayerMovementBehaviour
{
public:
    explicit GoalkeeperBehaviour(const RoleBehaviourTuning& tuning) : tuning(tuning) {}
    QPointF GetTargetPosition(const PlayerBrainState& state) const override;

private:
    const RoleBehaviourTuning& tuning;
};

/// To where the coming pass will arrive, leaning towards the ball.
class ReceiverRunBehaviour : public IPlayerMovementBehaviour
{
public:
    explicit ReceiverRunBehaviour(const RoleBehaviourTuning& tuning) : tuning(tuning) {}
    QPointF GetTargetPosition(const PlayerBrainState& state) const override;

private:
    const RoleBehaviourTuning& tuning;
};

struct PlayerBehaviourFactory
{
    struct Pair
    {
        std::shared_ptr<const IPlayerMovementBehaviour> Attacking;
        std::shared_ptr<const IPlayerMovementBehaviour> Defending;
    };
    /// The tuning must outlive them.
    static Pair Create(PlayerRole role, const RoleBehaviourTuning& tuning);
};

struct PlayerRoleMapper
{
    static PlayerRole FromPositionCode(PositionCode code);
};
