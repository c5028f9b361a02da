/*
 * Works out how likely whistled events are, how long they hold up play and what they add to the
 * statistics. The last event stored in the state decides which restart is allowed. Statistics read
 * the state in which the event begins, so they name the side that had the ball before Apply.
 */
#include "simulation/events/FoulEvents.h"

#include "simulation/events/MatchStateUtils.h"

namespace {
/// How long a whistle holds up play.
MatchTime HoldUp(const SimulationPhysicsConfig& config)
{
    // With the default 2 s and factor 3 this is 6 s, which LengthInMatch stretches to 60.
    return MatchSeconds(config.InteractionDuration * config.RestartHoldMultiplier);
}
}

double FoulEvent::ProbabilityIn(const MatchState& state, const SimulationPhysicsConfig& config) const
{
    // In front of the goal the weight is shared with PenaltyFoulEvent: 0.2 * (1 - 0.75) = 0.05
    // stays a plain foul and 0.15 goes to the penalty.
    const bool mayGivePenalty = state.phase == Phase::Attack && IsInGoalMouthBand(state);
    return mayGivePenalty ? Probability() * (1 - double(config.PenaltyAreaDepthFraction)) : Probability();
}

MatchTime FoulEvent::CalculateDuration(const MatchState&, const SimulationPhysicsConfig& config) const
{
    return HoldUp(config);
}

TeamStatistics FoulEvent::UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state, double) const
{
    ++statistics.Tackles.Of(state.possession);
    return statistics;
}

bool FreeKickEvent::IsValid(const MatchState& state) const
{
    // A penalty foul also leaves a set piece, so the phase alone is not enough. A card or injury
    // replaces the foul as last event and so has to be named too.
    return state.phase == Phase::SetPiece &&
           (Is<FoulEvent>(state.LastEvent) || Is<OffsideEvent>(state.LastEvent) || Is<IncidentEvent>(state.LastEvent));
}

MatchTime PenaltyFoulEvent::CalculateDuration(const MatchState&, const SimulationPhysicsConfig& config) const
{
    return HoldUp(config);
}

TeamStatistics PenaltyFoulEvent::UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state, double) const
{
    ++statistics.Tackles.Of(state.possession);
    return statistics;
}

MatchState PenaltyKickEvent::Apply(const MatchState& state) const
{
    // Keeps the column and moves to row 2, the middle of 0 to 4, wherever in the band the foul
    // was.
    const QPoint spot(MatchStateUtils::ToCoord(state.fieldZone).x(), 2);
    return ApplyTransition(state, false, ZoneTransitionType::Keep, Phase::Shooting, MatchStateUtils::FromCoord(spot));
}

TeamStatistics PenaltyKickEvent::UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                                      double durationMinutes) const
{
    ++statistics.ShootsCount.Of(state.possession);
    return WithPossession(statistics, state, durationMinutes);
}

bool OffsideEvent::IsValid(const MatchState& state) const
{
    const auto column = [](FieldZone zone) { return MatchStateUtils::ToCoord(zone).x(); };
    const int from = column(state.fieldZone);
    const int to = column(MatchStateUtils::GetForwardZone(state.fieldZone, state.HomeSide, state.possession));
    const int centre = column(FieldZone::F_22_Mid);
    const bool isBeyondCentre =
        MatchStateUtils::IsAttackingRight(state.HomeSide, state.possession) ? to > centre : to < centre;
    // From the last column the forward step is clamped, so to equals from and the event is ruled
    // out. With the centre in column 2, a side attacking right qualifies from columns 2 and 3.
    return IsOpenPlay(state) && to != from && isBeyondCentre;
}

MatchTime OffsideEvent::CalculateDuration(const MatchState& fromState, const SimulationPhysicsConfig& config) const
{
    // One column is 105 / 5 = 21 m, run at 6 m/s in 3.5 s; times 3 for the restart, 10.5 s.
    return MatchSeconds(ToSeconds(MatchEvent::CalculateDuration(fromState, config)) * config.RestartHoldMultiplier);
}

TeamStatistics OffsideEvent::UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                                  double durationMinutes) const
{
    // Counted as a pass but not as a correct one, which lowers PassSuccessRate.
    ++statistics.PassCount.Of(state.possession);
    return WithPossession(statistics, state, durationMinutes);
}

MatchTime YellowCardEvent::CalculateDuration(const MatchState&, const SimulationPhysicsConfig& config) const
{
    return HoldUp(config);
}

MatchTime RedCardEvent::CalculateDuration(const MatchState&, const SimulationPhysicsConfig& config) const
{
    return MatchSeconds(config.SendOffDuration);
}

MatchTime InjuryEvent::CalculateDuration(const MatchState&, const SimulationPhysicsConfig& config) const
{
    return MatchSeconds(config.SendOffDuration);
}
