/*
 * Models a shot as a chain of phases and events. ShootEvent leads from Attack to Shooting, the one
 * phase in which a goal, a save or a wide shot is valid; each of these turns possession over and
 * leaves the Shooting phase. A corner can follow only a save and turns possession over once more,
 * back to the side that shot.
 */
#pragma once

#include "simulation/events/MatchEvent.h"

// A shot and everything that may come of it.

class ShootEvent : public MatchEvent
{
public:
    bool IsValid(const MatchState& state) const override { return state.phase == Phase::Attack; }
    MatchState Apply(const MatchState& state) const override
    {
        // Possession stays with the shooting side until the outcome is known. The outcomes below
        // rely on this when they find the attacked goal or credit the statistics.
        return ApplyTransition(state, false, ZoneTransitionType::Keep, Phase::Shooting);
    }
    bool ChangesBallZone() const override { return false; }
    bool ReceiverMustReachBall() const override { return false; }
    // Relative to the weights of other events, hence above one.
    double Probability() const override { return 12; }
    TeamStatistics UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                        double durationMinutes) const override;
};

/// Only where the server has put one. The other side kicks off.
class GoalEvent : public MatchEvent
{
public:
    bool IsValid(const MatchState& state) const override { return state.phase == Phase::Shooting; }
    MatchState Apply(const MatchState& state) const override
    {
        // ResetToMid brings the ball back to the middle whatever zone the shot came from, and the
        // side that conceded has it for the kick-off.
        return ApplyTransition(state, true, ZoneTransitionType::ResetToMid, Phase::KickOff);
    }
    bool ChangesBallZone() const override { return true; }
    bool ReceiverMustReachBall() const override { return false; }
    bool ChangesPossession() const override { return true; }
    bool OccuresAsHighlightOnly() const override { return true; }
    MatchTime CalculateDuration(const MatchState&, const SimulationPhysicsConfig&) const override
    {
        // A fixed time that looks at neither the state nor the configuration.
        return MatchSeconds(1.5);
    }
    TeamStatistics UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                        double durationMinutes) const override;
};

/// The goalkeeper has the ball, in front of his goal.
class SaveEvent : public MatchEvent
{
public:
    bool IsValid(const MatchState& state) const override { return state.phase == Phase::Shooting; }
    MatchState Apply(const MatchState& state) const override;
    bool ChangesBallZone() const override { return true; }
    bool ReceiverMustReachBall() const override { return false; }
    bool ChangesPossession() const override { return true; }
    double Probability() const override { return 1.5; }
    MatchTime CalculateDuration(const MatchState&, const SimulationPhysicsConfig&) const override
    {
        return MatchSeconds(1.5);
    }
    TeamStatistics UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                        double durationMinutes) const override;
};

/// The shot goes wide.
class GoalKickOutEvent : public MatchEvent
{
public:
    bool IsValid(const MatchState& state) const override { return state.phase == Phase::Shooting; }
    MatchState Apply(const MatchState& state) const override;
    bool ChangesBallZone() const override { return false; }
    bool ReceiverMustReachBall() const override { return false; }
    bool ChangesPossession() const override { return true; }
    TeamStatistics UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                        double durationMinutes) const override
    {
        return WithPossession(statistics, state, durationMinutes);
    }
};

/// The goalkeeper only turned the ball away: the side that shot goes on from the corner.
class CornerEvent : public MatchEvent
{
public:
    // Asks for the last event and not for the phase, because a save leaves the phase at SetPiece,
    // which a wide shot and a ball gone out do as well.
    bool IsValid(const MatchState& state) const override { return Is<SaveEvent>(state.LastEvent); }
    MatchState Apply(const MatchState& state) const override;
    bool ChangesBallZone() const override { return true; }
    bool ReceiverMustReachBall() const override { return false; }
    // This is the second change since the shot: Home shoots, the save gives Away the ball, and the
    // corner returns it to Home.
    bool ChangesPossession() const override { return true; }
    MatchTime CalculateDuration(const MatchState&, const SimulationPhysicsConfig& config) const override
    {
        // Grows with the configured hold: a multiplier of 2 makes 6 match seconds.
        return MatchSeconds(config.RestartHoldMultiplier * 3);
    }
    TeamStatistics UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                        double durationMinutes) const override
    {
        return WithPossession(statistics, state, durationMinutes);
    }
};
