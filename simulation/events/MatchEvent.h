#pragma once

#include "simulation/data/MatchHighlight.h"
#include "simulation/data/MatchState.h"
#include "simulation/data/MatchTime.h"
#include "simulation/data/SimulationPhysicsConfig.h"
#include "simulation/data/TeamStatistics.h"

#include <optional>

/// One kind of thing that happens in a match: a pass, a foul, a goal. It says when it may happen, what comes of it, how
/// likely it is and how long it takes. It keeps nothing.
class MatchEvent : public std::enable_shared_from_this<MatchEvent>
{
public:
    virtual ~MatchEvent() = default;

    /// The kind's name: "PassForwardEvent".
    virtual QString ToString() const;

    virtual bool IsValid(const MatchState& state) const = 0;
    /// The state that follows. It names this event and keeps the home side.
    virtual MatchState Apply(const MatchState& state) const = 0;

    // What the pitch asks before it shows the event.
    virtual bool ChangesBallZone() const = 0;
    virtual bool ReceiverMustReachBall() const = 0;
    virtual bool ReceiverStartsOffside() const { return false; }
    virtual bool ChangesPossession() const { return false; }
    /// Never happens on its own: only the server's highlights bring it.
    virtual bool OccuresAsHighlightOnly() const { return false; }

    /// A weight beside the weights of what else may happen; it may be above 1.
    virtual double Probability() const { return 1; }
    virtual double ProbabilityIn(const MatchState&, const SimulationPhysicsConfig&) const { return Probability(); }
    virtual ZoneTransitionType ZoneTransition() const { return ZoneTransitionType::Keep; }
    /// By default the time a player needs to run as far as the ball goes.
    virtual MatchTime CalculateDuration(const MatchState& fromState, const SimulationPhysicsConfig& config) const;
    /// The same on the match clock.
    MatchTime LengthInMatch(const MatchState& fromState, const SimulationPhysicsConfig& config) const
    {
        return MatchSeconds(ToSeconds(CalculateDuration(fromState, config)) * double(config.DurationScale));
    }

    /// `state` is the one in which the event begins; `durationMinutes` have passed since the step before.
    virtual TeamStatistics UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                                double durationMinutes) const = 0;

protected:
    /// The ball moves by the given transition, or to the forced zone; the phase follows from where it then is, unless
    /// one is forced.
    MatchState ApplyTransition(const MatchState& state, bool changePossession, ZoneTransitionType zoneTransition,
                               std::optional<Phase> forcedPhase = {}, std::optional<FieldZone> forcedZone = {}) const;
    /// The three inner rows: in an attack, the space in front of the goal.
    static bool IsInGoalMouthBand(const MatchState& state);
    static bool IsOpenPlay(const MatchState& state)
    {
        return state.phase == Phase::BuildUp || state.phase == Phase::Attack;
    }
    /// What nearly every event adds: the time it took goes to the side with the ball.
    static TeamStatistics WithPossession(TeamStatistics statistics, const MatchState& state, double durationMinutes);
};

/// True when the event is of this kind.
template <class T>
bool Is(const MatchEventPointer& event)
{
    return dynamic_cast<const T*>(event.get()) != nullptr;
}

/// A card or an injury: only the server brings it, and only right after a foul.
class IncidentEvent : public MatchEvent
{
public:
    virtual bool RemovesPlayer() const = 0;
    virtual MatchHighlight::HighlightType HighlightType() const = 0;

    bool IsValid(const MatchState& state) const override;
    MatchState Apply(const MatchState& state) const override;
    bool ChangesBallZone() const override { return false; }
    bool ReceiverMustReachBall() const override { return false; }
    bool OccuresAsHighlightOnly() const override { return true; }
    TeamStatistics UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                        double durationMinutes) const override;
};
