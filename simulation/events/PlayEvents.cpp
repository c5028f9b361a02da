/*
 * Decides when passes and balls out of play may happen, which way horizontal moves go and how
 * outcomes count. Phase and last event gate the passes, and ApplyTransition makes the new state. A
 * completed pass raises both pass counts, an interception or a ball out only PassCount.
 */
#include "simulation/events/PlayEvents.h"

#include "simulation/events/FoulEvents.h"
#include "simulation/events/MatchStateUtils.h"
#include "simulation/events/ShotEvents.h"

namespace {
// Draws anew on each call, so applying a horizontal event twice to one state can give two
// different zones; apply it once and keep the result.
ZoneTransitionType UpOrDown(IRandom& random)
{
    return random.Chance(0.5) ? ZoneTransitionType::Up : ZoneTransitionType::Down;
}
}

TeamStatistics PassEvent::UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                               double durationMinutes) const
{
    ++statistics.PassCount.Of(state.possession);
    ++statistics.CorrectPassCount.Of(state.possession);
    return WithPossession(statistics, state, durationMinutes);
}

bool PassForwardEvent::IsValid(const MatchState& state) const
{
    // Leaves out the kick-off and the corner, which PassHorizontalEvent accepts. After a penalty
    // foul neither pass is valid.
    return IsOpenPlay(state) || (state.phase == Phase::SetPiece && !Is<CornerEvent>(state.LastEvent) &&
                                 !Is<PenaltyFoulEvent>(state.LastEvent));
}

bool PassHorizontalEvent::IsValid(const MatchState& state) const
{
    return IsOpenPlay(state) || state.phase == Phase::KickOff ||
           (state.phase == Phase::SetPiece && !Is<PenaltyFoulEvent>(state.LastEvent));
}

MatchState PassHorizontalEvent::Apply(const MatchState& state) const
{
    // In the top row an upward step is clamped, so the pass leaves the ball in its zone.
    return ApplyTransition(state, false, UpOrDown(random));
}

MatchState DribbleHorizontalEvent::Apply(const MatchState& state) const
{
    return ApplyTransition(state, false, UpOrDown(random));
}

MatchTime LoseBallEvent::CalculateDuration(const MatchState&, const SimulationPhysicsConfig& config) const
{
    return MatchSeconds(config.ContestDuration);
}

// WithPossession would not do here: it credits the side in the given state, which is the one
// losing the ball.
TeamStatistics LoseBallEvent::UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                                   double durationMinutes) const
{
    // The winner of the duel had it from its beginning.
    statistics.Possession.Of(Other(state.possession)) += durationMinutes;
    return statistics;
}

MatchTime InterceptedPassEvent::CalculateDuration(const MatchState&, const SimulationPhysicsConfig& config) const
{
    return MatchSeconds(config.ContestDuration);
}

TeamStatistics InterceptedPassEvent::UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                                          double durationMinutes) const
{
    // After 9 completed passes this one makes the rate 9 / 10 = 0.9. The minutes go to the passer,
    // unlike in LoseBallEvent.
    ++statistics.PassCount.Of(state.possession);
    return WithPossession(statistics, state, durationMinutes);
}

bool OutEvent::IsValid(const MatchState& state) const
{
    const QPoint place = MatchStateUtils::ToCoord(state.fieldZone);
    const auto isEdge = [](int index) {
        return index == MatchStateUtils::MinIndex || index == MatchStateUtils::MaxIndex;
    };
    // The top or bottom row in columns 1 to 3. The four corner zones are left out, since the end
    // columns lie in front of the goals.
    return IsOpenPlay(state) && isEdge(place.y()) && !isEdge(place.x());
}

MatchTime OutEvent::CalculateDuration(const MatchState&, const SimulationPhysicsConfig& config) const
{
    // By default 6 s, the same hold-up as for a foul.
    return MatchSeconds(config.InteractionDuration * config.RestartHoldMultiplier);
}

TeamStatistics OutEvent::UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                              double durationMinutes) const
{
    ++statistics.PassCount.Of(state.possession);
    return WithPossession(statistics, state, durationMinutes);
}
