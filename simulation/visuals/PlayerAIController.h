#pragma once

#include "engine/motion/Tween.h"
#include "simulation/visuals/PitchGeometry.h"
#include "simulation/visuals/brains/RoleBehaviours.h"

#include <QString>

#include <source_location>

class PlayerBrainContext;

/// One man on the pitch. Animations move him; while none does, his own brain walks him to where his role belongs.
class PlayerAIController
{
public:
    PlayerAIController(int id, QPointF place, PlayerBrainContext& context) : id(id), position(place), context(context)
    {
    }
    ~PlayerAIController() { Freeze(); }
    PlayerAIController(const PlayerAIController&) = delete;

    int Id() const { return id; }
    FieldSide Side() const { return side; }
    PlayerRole Role() const { return role; }
    /// The spot to which he returns.
    QPointF StartingPosition() const { return startingPosition; }
    void UpdateStartingPosition(QPointF spot) { startingPosition = spot; }
    /// Gives him a role, and with it a fresh brain.
    void SetupBrain(PlayerRole role, FieldSide side);
    void StopBrain() { hasBrain = false, StopBrainMovement(); }
    void StopBrainMovement() { brainMove.Kill(); }

    int Number = 0;
    int SlotIndex = -1;
    bool IsLeaving = false; // sent off or hurt, though he may still stand there
    QPointF Tremor;         // of joy; it moves his picture, not him

    QPointF Position() const { return position; }
    double PlayerRunSpeed() const;
    double PlayerWalkSpeed() const;
    static constexpr double VisualRadius = PitchMeasures::DiscRadius;
    /// From his middle to the middle of a ball that he holds.
    static double HoldDistance(double overlap)
    {
        return VisualRadius + PitchMeasures::BallRadius - std::min(overlap, PitchMeasures::BallRadius);
    }

    using CallSite = std::source_location;
    /// Takes him over until he arrives. Whoever moved him before has to let go.
    Tween MoveTo(QPointF target, double seconds, CallSite site = CallSite::current());
    Tween MoveAtSpeed(QPointF target, double speed, CallSite site = CallSite::current());
    Tween SetPath(std::vector<QPointF> path, double speed, CallSite site = CallSite::current());
    const Tween& CurrentMove() const { return externalMove; }
    bool IsMoving() const { return externalMove.IsRunning(); }
    /// Something else moves him, or did so a moment ago.
    bool IsEngaged() const;
    /// Ends every move where he is.
    void Freeze();
    /// "File.Member:12", the code that moved him last. Only while speeds are watched.
    const QString& LastMoveSource() const { return lastMoveSource; }

    /// Once a frame. Now and then he thinks, and perhaps goes somewhere.
    void Tick();

private:
    void Think();
    void Report(double distance, double durationOrSpeed, bool isSpeedBased, const QString& source);
    void Register(const Tween& move);
    Tween Walk(QPointF target, double seconds);

    const int id;
    QPointF position;
    PlayerBrainContext& context;
    QPointF startingPosition;
    PlayerRole role = PlayerRole::Midfielder;
    FieldSide side = FieldSide::Left;
    PlayerBehaviourFactory::Pair behaviours;
    std::unique_ptr<ReceiverRunBehaviour> receiverBehaviour;
    bool hasBrain = false;
    double thinksAt = 0;
    Tween brainMove;
    Tween externalMove;
    double engagedUntil = 0;
    QString lastMoveSource;
};
using PlayerPointer = std::shared_ptr<PlayerAIController>;
using PlayerList = std::vector<PlayerPointer>;

/// "File.Member:12"
QString SourceLabel(const std::source_location& site);
