#pragma once

#include "simulation/data/SimulationPhysicsConfig.h"
#include "simulation/visuals/PlayerAIController.h"

class PlayerSpeedMonitor;
struct MatchVisualContext;

/// What all men know of the match.
class PlayerBrainContext
{
public:
    explicit PlayerBrainContext(const MatchVisualContext& visualContext) : visualContext(visualContext) {}

    /// Of the step that is being shown.
    MatchState LatestState;
    bool IsPaused() const { return isPaused; }
    void SetPaused(bool value) { isPaused = value; }

    const SimulationPhysicsConfig& Physics() const;
    const RoleBehaviourTuning& Tuning() const { return Physics().RoleTuning; }
    const PlayerPointer& Carrier() const;
    double MatchSpeed() const;
    PlayerSpeedMonitor* SpeedMonitor() const;
    bool IsTeamInPossession(FieldSide side) const { return side == MatchStateGeometry::GetPossessingSide(LatestState); }
    PlayerBrainState StateOf(const PlayerAIController& player) const;
    /// The same depth, but not where a team-mate stands already.
    QPointF MakeRoom(const PlayerAIController& player, QPointF target) const;
    /// Seconds until a man thinks again. Chance keeps them from all turning at once.
    double NextThought() const;

private:
    const MatchVisualContext& visualContext;
    bool isPaused = true; // until the first step
};
