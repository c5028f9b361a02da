/*
 * Translates a simulation step into the kind of news that listeners understand. The tests run from
 * top to bottom and the first that fits decides, so their order is part of the result. The step
 * before is needed only around goals.
 */
#include "simulation/match/MatchEventInfoMapper.h"

#include "simulation/events/FoulEvents.h"
#include "simulation/events/PlayEvents.h"
#include "simulation/events/ShotEvents.h"

std::unique_ptr<MatchEventInfo> MatchEventInfoMapper::Map(const std::optional<SimulationStep>& previous,
                                                          const SimulationStep& current) const
{
    const MatchEventPointer& event = current.LastEvent();
    const Possession team = current.matchState.possession;
    const FieldZone zone = current.matchState.fieldZone;
    const MatchTime time = current.Time;

    // Whatever comes after a goal is the restart.
    if (previous && Is<GoalEvent>(previous->LastEvent()))
        return std::make_unique<KickOffInfo>(team, zone, time);
    // Taking the team from the current step would credit the side that conceded: after a goal by
    // Home, the previous step says Home and this one Away. Without a previous step only the
    // current side is left to name.
    if (Is<GoalEvent>(event))
    {
        // The ball belongs to the other side by now.
        auto goal = std::make_unique<GoalInfo>(previous ? previous->matchState.possession : team, zone, time);
        goal->HighlightId = current.HighlightId;
        return goal;
    }
    if (const auto* incident = dynamic_cast<const IncidentEvent*>(event.get()))
    {
        auto info = std::make_unique<IncidentInfo>(team, zone, time);
        info->HighlightId = current.HighlightId;
        info->Type = incident->HighlightType();
        return info;
    }
    if (Is<OutEvent>(event))
        return std::make_unique<OutInfo>(team, zone, time);
    if (Is<CornerEvent>(event))
        return std::make_unique<CornerInfo>(team, zone, time);
    if (Is<GoalKickOutEvent>(event))
        return std::make_unique<GoalKickInfo>(team, zone, time);
    // Stands before the test for FoulEvent, so that an event which is both is told as a penalty.
    if (Is<PenaltyFoulEvent>(event))
        return std::make_unique<PenaltyInfo>(team, zone, time);
    if (Is<FoulEvent>(event))
        return std::make_unique<FoulInfo>(team, zone, time);
    if (Is<FreeKickEvent>(event))
        return std::make_unique<FreeKickInfo>(team, zone, time);
    if (Is<PassEvent>(event))
        return std::make_unique<PassInfo>(team, zone, time);
    if (Is<ShootEvent>(event))
        return std::make_unique<ShotInfo>(team, zone, time);
    // Dribbles, lost balls, intercepted passes and saves end here, unless they follow a goal.
    return nullptr;
}
