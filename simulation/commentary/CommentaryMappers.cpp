/*
 * Translates the engine's terms into those of the commentary: the last event of a step into an
 * event type, and a zone of the pitch into an area seen from the side with the ball. Neither
 * mapper keeps any state.
 */
#include "simulation/commentary/CommentaryMappers.h"

#include "simulation/events/FoulEvents.h"
#include "simulation/events/MatchStateUtils.h"
#include "simulation/events/PlayEvents.h"
#include "simulation/events/ShotEvents.h"

std::optional<CommentaryEventType> CommentaryEventMapper::Map(const SimulationStep& step) const
{
    using enum CommentaryEventType;
    const MatchEventPointer& event = step.LastEvent();
    if (Is<PassEvent>(event))
        return Pass;
    if (Is<DribbleEvent>(event))
        return Dribble;
    // Several events share one type here and below, so open play and penalties draw on the same
    // templates.
    if (Is<ShootEvent>(event) || Is<PenaltyKickEvent>(event))
        return Shoot;
    if (Is<SaveEvent>(event))
        return Save;
    if (Is<LoseBallEvent>(event) || Is<InterceptedPassEvent>(event))
        return LoseBall;
    if (Is<GoalEvent>(event))
        return Goal;
    if (Is<FoulEvent>(event) || Is<PenaltyFoulEvent>(event))
        return Foul;
    if (Is<FreeKickEvent>(event))
        return FreeKick;
    if (Is<CornerEvent>(event))
        return Corner;
    if (Is<OutEvent>(event))
        return Out;
    if (Is<GoalKickOutEvent>(event))
        return GoalKick;
    // An event not listed above has no type, and the generator then makes no line for it.
    return {};
}

FieldArea ZoneAreaMapper::Map(FieldZone zone, FieldSide homeSide, Possession possession) const
{
    const int column = MatchStateUtils::ToCoord(zone).x();
    // The column is cast straight to FieldArea, so that enum must keep its order from own goal to
    // opponent's. Column 4 is OpponentBox for a side attacking right; mirrored for the other side
    // it becomes 0, OwnBox.
    return FieldArea(MatchStateUtils::IsAttackingRight(homeSide, possession) ? column
                                                                             : MatchStateUtils::MaxIndex - column);
}
