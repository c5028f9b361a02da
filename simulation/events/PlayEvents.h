/*
 * Describes open play as small rule objects: IsValid tells when an event may happen, Apply returns
 * the state that follows, and the flags tell what the move asks of the ball and its receiver.
 * Passes and dribbles keep possession and move the ball by a zone transition, while the ways to
 * lose the ball keep the zone and turn possession over. The events store no match state; they are
 * given one and return the next. The horizontal kinds hold a random source, so their result
 * depends on more than the state passed in.
 */
#pragma once

#include "engine/random/Random.h"
#include "simulation/events/MatchEvent.h"

// What happens in open play: passes, dribbles, and the ways to lose the ball.

/// A pass that arrives.
class PassEvent : public MatchEvent
{
public:
    bool ChangesBallZone() const override { return true; }
    bool ReceiverMustReachBall() const override { return true; }
    TeamStatistics UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                        double durationMinutes) const override;
};

class PassForwardEvent : public PassEvent
{
public:
    bool IsValid(const MatchState& state) const override;
    MatchState Apply(const MatchState& state) const override { return ApplyTransition(state, false, ZoneTransition()); }
    ZoneTransitionType ZoneTransition() const override { return ZoneTransitionType::Forward; }
};

class PassBackwardEvent : public PassEvent
{
public:
    bool IsValid(const MatchState& state) const override { return IsOpenPlay(state); }
    MatchState Apply(const MatchState& state) const override { return ApplyTransition(state, false, ZoneTransition()); }
    ZoneTransitionType ZoneTransition() const override { return ZoneTransitionType::Backward; }
};

/// Up or down by chance, each time it is applied. The chance is not the match's own: it decides nothing that the server
/// cares about. The duration is always that of the way up.
class PassHorizontalEvent : public PassEvent
{
public:
    // Only a reference is kept, so the random source must outlive the event.
    explicit PassHorizontalEvent(IRandom& random) : random(random) {}
    bool IsValid(const MatchState& state) const override;
    MatchState Apply(const MatchState& state) const override;
    // A fixed answer, because the direction is drawn in Apply. Whoever needs the zone really
    // reached must read it from the state that Apply returned.
    ZoneTransitionType ZoneTransition() const override { return ZoneTransitionType::Up; }

private:
    IRandom& random;
};

class DribbleEvent : public MatchEvent
{
public:
    bool IsValid(const MatchState& state) const override { return IsOpenPlay(state); }
    // ZoneTransition is virtual, so this one body serves the dribbles with a fixed direction: on a
    // DribbleForwardEvent it passes Forward, on a DribbleBackwardEvent Backward. The horizontal
    // dribble needs its own Apply, since its ZoneTransition names only one of two directions.
    MatchState Apply(const MatchState& state) const override { return ApplyTransition(state, false, ZoneTransition()); }
    bool ChangesBallZone() const override { return true; }
    bool ReceiverMustReachBall() const override { return false; }
    TeamStatistics UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                        double durationMinutes) const override
    {
        return WithPossession(statistics, state, durationMinutes);
    }
};

class DribbleForwardEvent : public DribbleEvent
{
public:
    ZoneTransitionType ZoneTransition() const override { return ZoneTransitionType::Forward; }
};

class DribbleBackwardEvent : public DribbleEvent
{
public:
    ZoneTransitionType ZoneTransition() const override { return ZoneTransitionType::Backward; }
};

/// Up or down as the horizontal pass.
class DribbleHorizontalEvent : public DribbleEvent
{
public:
    explicit DribbleHorizontalEvent(IRandom& random) : random(random) {}
    MatchState Apply(const MatchState& state) const override;
    ZoneTransitionType ZoneTransition() const override { return ZoneTransitionType::Up; }

private:
    IRandom& random;
};

/// A duel for the ball, won by the other side.
class LoseBallEvent : public MatchEvent
{
public:
    bool IsValid(const MatchState& state) const override { return IsOpenPlay(state); }
    MatchState Apply(const MatchState& state) const override
    {
        // The true hands the ball to the other side and must agree with ChangesPossession below.
        // Keep leaves the ball in the zone where the duel took place.
        return ApplyTransition(state, true, ZoneTransitionType::Keep);
    }
    bool ChangesBallZone() const override { return false; }
    bool ReceiverMustReachBall() const override { return false; }
    bool ChangesPossession() const override { return true; }
    MatchTime CalculateDuration(const MatchState& fromState, const SimulationPhysicsConfig& config) const override;
    TeamStatistics UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                        double durationMinutes) const override;
};

// Derives from MatchEvent and not from PassEvent, so that a test for PassEvent finds only passes
// that arrive. MatchEventInfoMapper therefore makes no PassInfo of it.
class InterceptedPassEvent : public MatchEvent
{
public:
    bool IsValid(const MatchState& state) const override { return IsOpenPlay(state); }
    MatchState Apply(const MatchState& state) const override
    {
        return ApplyTransition(state, true, ZoneTransitionType::Keep);
    }
    bool ChangesBallZone() const override { return false; }
    // True although the pass fails: somebody still has to get to the ball, here a player of the
    // other side. A lost duel needs no such run.
    bool ReceiverMustReachBall() const override { return true; }
    bool ChangesPossession() const override { return true; }
    // A weight and not a share of one, as the 12 of ShootEvent shows.
    double Probability() const override { return 0.75; }
    MatchTime CalculateDuration(const MatchState& fromState, const SimulationPhysicsConfig& config) const override;
    TeamStatistics UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                        double durationMinutes) const override;
};

/// The ball crosses a touchline.
class OutEvent : public MatchEvent
{
public:
    bool IsValid(const MatchState& state) const override;
    MatchState Apply(const MatchState& state) const override
    {
        // Possession changes as in a lost duel, but the phase becomes SetPiece too, so the other
        // side restarts from the zone where the ball was.
        return ApplyTransition(state, true, ZoneTransitionType::Keep, Phase::SetPiece);
    }
    bool ChangesBallZone() const override { return false; }
    bool ReceiverMustReachBall() const override { return false; }
    bool ChangesPossession() const override { return true; }
    MatchTime CalculateDuration(const MatchState& fromState, const SimulationPhysicsConfig& config) const override;
    TeamStatistics UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                        double durationMinutes) const override;
};
