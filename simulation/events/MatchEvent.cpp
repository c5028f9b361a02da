/*
 * Gives events their shared workings: a default duration, the step from one state to the next, and
 * possession time. A subclass picks a transition and, where the zone does not settle it, forces a
 * phase. ApplyTransition then stores the event itself as the last event, which later IsValid tests
 * read.
 */
#include "simulation/events/MatchEvent.h"

#include "engine/log/EngineLog.h"
#include "simulation/events/FoulEvents.h"
#include "simulation/events/MatchStateUtils.h"

#include <cmath>

QString MatchEvent::ToString() const
{
    return ShortTypeName(typeid(*this));
}

MatchTime MatchEvent::CalculateDuration(const MatchState& fromState, const SimulationPhysicsConfig& config) const
{
    if (ChangesBallZone())
    {
        // Uses ZoneTransition and not Apply, so an event that forces its zone needs its own
        // duration. One row is 68 / 5 = 13.6 m, about 2.3 s at 6 m/s.
        const FieldZone target = MatchStateUtils::ResolveZone(fromState.fieldZone, ZoneTransition(), fromState.HomeSide,
                                                              fromState.possession);
        const QPoint way = MatchStateUtils::ToCoord(target) - MatchStateUtils::ToCoord(fromState.fieldZone);
        const double distance = std::hypot(way.x() * double(config.FieldWidth) / MatchStateUtils::GridSize,
                                           way.y() * double(config.FieldHeight) / MatchStateUtils::GridSize);
        // At the edge the step is clamped and the distance is 0; the fixed time below keeps the
        // event from lasting nothing.
        if (distance > 0)
            return MatchSeconds(distance / config.PlayerRunSpeed);
    }
    return MatchSeconds(config.InteractionDuration);
}

MatchState MatchEvent::ApplyTransition(const MatchState& state, bool changePossession,
                                       ZoneTransitionType zoneTransition, std::optional<Phase> forcedPhase,
                                       std::optional<FieldZone> forcedZone) const
{
    const Possession possession = changePossession ? Other(state.possession) : state.possession;
    // Resolved for the side that had the ball, while the phase below is judged for the side that
    // has it now.
    const FieldZone zone =
        forcedZone ? *forcedZone
                   : MatchStateUtils::ResolveZone(state.fieldZone, zoneTransition, state.HomeSide, state.possession);
    const Phase phase = forcedPhase ? *forcedPhase : MatchStateUtils::ResolvePhase(state.HomeSide, possession, zone);
    // shared_from_this needs an event owned by a shared_ptr, as the registry makes them; otherwise
    // it throws.
    return {possession, zone, phase, shared_from_this(), state.HomeSide};
}

bool MatchEvent::IsInGoalMouthBand(const MatchState& state)
{
    // Rows 1 to 3 of any column, so callers also check for an attack.
    const int row = MatchStateUtils::ToCoord(state.fieldZone).y();
    return row > MatchStateUtils::MinIndex && row < MatchStateUtils::MaxIndex;
}

TeamStatistics MatchEvent::WithPossession(TeamStatistics statistics, const MatchState& state, double durationMinutes)
{
    statistics.Possession.Of(state.possession) += durationMinutes;
    return statistics;
}

bool IncidentEvent::IsValid(const MatchState& state) const
{
    // After a card or injury the last event is no longer the foul, so a second one cannot follow.
    return state.phase == Phase::SetPiece && Is<FoulEvent>(state.LastEvent);
}

MatchState IncidentEvent::Apply(const MatchState& state) const
{
    return ApplyTransition(state, false, ZoneTransitionType::Keep, Phase::SetPiece);
}

TeamStatistics IncidentEvent::UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                                   double durationMinutes) const
{
    return WithPossession(statistics, state, durationMinutes);
}
