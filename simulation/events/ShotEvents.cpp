/*
 * Works out where the ball lies after a save, a wide shot or a corner, and counts shots, goals and
 * saves. The statistics methods expect the state from before the event, in which the shooting side
 * still has the ball.
 */
#include "simulation/events/ShotEvents.h"

#include "simulation/events/MatchStateUtils.h"

namespace {
constexpr int middleRow = 2;
}

TeamStatistics ShootEvent::UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                                double durationMinutes) const
{
    ++statistics.ShootsCount.Of(state.possession);
    return WithPossession(statistics, state, durationMinutes);
}

TeamStatistics GoalEvent::UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                               double durationMinutes) const
{
    ++statistics.Goals.Of(state.possession);
    return WithPossession(statistics, state, durationMinutes);
}

MatchState SaveEvent::Apply(const MatchState& state) const
{
    // The column is that of the goal under attack, the row that of the shot. Possession must be
    // read before ApplyTransition turns it over, or the ball would land at the wrong end.
    const QPoint goal(MatchStateUtils::AttackedColumn(state.HomeSide, state.possession),
                      MatchStateUtils::ToCoord(state.fieldZone).y());
    return ApplyTransition(state, true, ZoneTransitionType::Keep, Phase::SetPiece, MatchStateUtils::FromCoord(goal));
}

TeamStatistics SaveEvent::UpdateTeamStatistics(TeamStatistics statistics, const MatchState& state,
                                               double durationMinutes) const
{
    // The shooting side has the ball in this state, so the save is credited to the other one.
    ++statistics.Saves.Of(Other(state.possession));
    return WithPossession(statistics, state, durationMinutes);
}

MatchState GoalKickOutEvent::Apply(const MatchState& state) const
{
    const QPoint goal(MatchStateUtils::AttackedColumn(state.HomeSide, state.possession), middleRow);
    return ApplyTransition(state, true, ZoneTransitionType::Keep, Phase::SetPiece, MatchStateUtils::FromCoord(goal));
}

MatchState CornerEvent::Apply(const MatchState& state) const
{
    // The save has already given the ball to the goalkeeper's side. If Home shot, possession is
    // Away here, Other gives Home, and the column is again the one Home attacks.
    const QPoint flag(MatchStateUtils::AttackedColumn(state.HomeSide, Other(state.possession)),
                      MatchStateUtils::IsOnUpperField(state.fieldZone) ? MatchStateUtils::MaxIndex
                                                                       : MatchStateUtils::MinIndex);
    return ApplyTransition(state, true, ZoneTransitionType::Keep, Phase::SetPiece, MatchStateUtils::FromCoord(flag));
}
