/*
 * Defines fouls, offsides, cards and injuries and the kicks that restart play. A foul leaves the
 * ball in its zone and sets the phase to set piece, which shuts out the events that need open
 * play. A free kick may then follow, directly or after one card or injury; a penalty foul leads to
 * the penalty kick. Restarts recognise their turn by phase and last event, so a new kind of
 * whistle has to be added to their IsValid tests. Offside is the one event here that changes
 * possession.
 */
#pragma once

#include "simulation/events/MatchEvent.h"

// What the referee whistles for, and how play goes on after it.

/// The side with the ball is fouled and keeps it.
class FoulEvent : public MatchEvent
{
public:
    bool IsValid(const MatchState& state) const override { return IsOpenPlay(state); }
    MatchState Apply(const MatchState& state) const override
    {
        // The set piece has to be forced: ResolvePhase would give attack or build-up, and open
        // play would run on.
        return ApplyTransition(state, false, ZoneTransitionType::Keep, Phase::SetPiece);
    }
    bool ChangesBallZone() const override { return false; }
    bool ReceiverMustReachBall() const override { return false; }
    double Probability() const override { return 0.2; }
    /// In front of the goal most fouls give a penalty instead.
    double ProbabilityIn(const MatchState& state, const SimulationPhysicsConfig& config) const override;
    MatchTime CalculateDuration(const MatchState& fromState, const SimulationPhysicsConfig& config) const override;
    TeamStatistics UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                        double durationMinutes) const override;
};

// Brings the ball back into open play from the zone where it lies.
class FreeKickEvent : public MatchEvent
{
public:
    bool IsValid(const MatchState& state) const override;
    MatchState Apply(const MatchState& state) const override
    {
        // No phase is forced, so the zone decides between attack and build-up.
        return ApplyTransition(state, false, ZoneTransitionType::Keep);
    }
    bool ChangesBallZone() const override { return false; }
    bool ReceiverMustReachBall() const override { return false; }
    MatchTime CalculateDuration(const MatchState&, const SimulationPhysicsConfig&) const override
    {
        // Fixed, unlike the other durations here; only DurationScale still acts on it, making 30 s
        // on the match clock by default.
        return MatchSeconds(3);
    }
    TeamStatistics UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                        double durationMinutes) const override
    {
        return WithPossession(statistics, state, durationMinutes);
    }
};

/// Only the penalty kick may follow.
class PenaltyFoulEvent : public MatchEvent
{
public:
    // Must equal FoulEvent::Probability if the two weights are to add up to it in front of the
    // goal: 0.05 + 0.15 = 0.2.
    static constexpr double BAND_FOUL_WEIGHT = 0.2;

    bool IsValid(const MatchState& state) const override
    {
        // FoulEvent::ProbabilityIn makes the same test. Change both together, or plain fouls give
        // up weight where no penalty can take it.
        return state.phase == Phase::Attack && IsInGoalMouthBand(state);
    }
    MatchState Apply(const MatchState& state) const override
    {
        return ApplyTransition(state, false, ZoneTransitionType::Keep, Phase::SetPiece);
    }
    bool ChangesBallZone() const override { return false; }
    bool ReceiverMustReachBall() const override { return false; }
    double Probability() const override { return BAND_FOUL_WEIGHT; }
    double ProbabilityIn(const MatchState&, const SimulationPhysicsConfig& config) const override
    {
        return double(config.PenaltyAreaDepthFraction) * BAND_FOUL_WEIGHT;
    }
    MatchTime CalculateDuration(const MatchState& fromState, const SimulationPhysicsConfig& config) const override;
    TeamStatistics UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                        double durationMinutes) const override;
};

/// A shot from the spot: it ends as any other shot may.
class PenaltyKickEvent : public MatchEvent
{
public:
    bool IsValid(const MatchState& state) const override
    {
        // PenaltyFoulEvent does not derive from FoulEvent, so neither a free kick nor a card can
        // come in between.
        return state.phase == Phase::SetPiece && Is<PenaltyFoulEvent>(state.LastEvent);
    }
    MatchState Apply(const MatchState& state) const override;
    // True although the transition is Keep, because Apply forces the middle row. The default
    // duration would see no distance, so this event sets its own.
    bool ChangesBallZone() const override { return true; }
    bool ReceiverMustReachBall() const override { return false; }
    MatchTime CalculateDuration(const MatchState&, const SimulationPhysicsConfig& config) const override
    {
        // 9 s by default, 90 on the match clock.
        return MatchSeconds(config.RestartHoldMultiplier * 3);
    }
    TeamStatistics UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                        double durationMinutes) const override;
};

/// A pass forward to somebody who stands offside: the other side goes on from there.
class OffsideEvent : public MatchEvent
{
public:
    bool IsValid(const MatchState& state) const override;
    MatchState Apply(const MatchState& state) const override
    {
        // The step is taken for the side that passes, and the ball changes hands with it: a pass
        // to the right from column 3 leaves the ball in column 4 with the other side.
        return ApplyTransition(state, true, ZoneTransition(), Phase::SetPiece);
    }
    bool ChangesBallZone() const override { return true; }
    bool ReceiverMustReachBall() const override { return true; }
    bool ReceiverStartsOffside() const override { return true; }
    bool ChangesPossession() const override { return true; }
    double Probability() const override { return 0.15; }
    // Read by both Apply and the inherited duration, so the ball's way and the time for it agree.
    ZoneTransitionType ZoneTransition() const override { return ZoneTransitionType::Forward; }
    MatchTime CalculateDuration(const MatchState& fromState, const SimulationPhysicsConfig& config) const override;
    TeamStatistics UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                        double durationMinutes) const override;
};

// The player stays on, so the stop is as long as for a foul, 6 s by default.
class YellowCardEvent : public IncidentEvent
{
public:
    bool RemovesPlayer() const override { return false; }
    MatchHighlight::HighlightType HighlightType() const override { return MatchHighlight::HighlightType::YellowCard; }
    MatchTime CalculateDuration(const MatchState& fromState, const SimulationPhysicsConfig& config) const override;
};

// The player goes off, which takes the longer SendOffDuration, 12 s by default.
class RedCardEvent : public IncidentEvent
{
public:
    bool RemovesPlayer() const override { return true; }
    MatchHighlight::HighlightType HighlightType() const override { return MatchHighlight::HighlightType::RedCard; }
    MatchTime CalculateDuration(const MatchState& fromState, const SimulationPhysicsConfig& config) const override;
};

// Lasts as long as a red card and also takes the player off; the highlight type tells them apart.
class InjuryEvent : public IncidentEvent
{
public:
    bool RemovesPlayer() const override { return true; }
    MatchHighlight::HighlightType HighlightType() const override { return MatchHighlight::HighlightType::Injury; }
    MatchTime CalculateDuration(const MatchState& fromState, const SimulationPhysicsConfig& config) const override;
};
