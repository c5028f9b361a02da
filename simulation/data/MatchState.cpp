/*
 * Builds the states in which a half begins, with the ball on the centre zone and no event behind
 * it, and writes a state as text.
 */
#include "simulation/data/MatchState.h"

#include "engine/log/EnumName.h"
#include "simulation/events/MatchEvent.h"

MatchState MatchState::HomeKickOff(FieldSide homeSide)
{
    return {Possession::Home, FieldZone::F_22_Mid, Phase::KickOff, nullptr, homeSide};
}

MatchState MatchState::AwayKickOff(FieldSide homeSide)
{
    return {Possession::Away, FieldZone::F_22_Mid, Phase::KickOff, nullptr, homeSide};
}

QString MatchState::ToString() const
{
    // LastEvent is null at a kick-off, so its place is left empty.
    return QStringLiteral("Possession: %1 - FieldZone: %2 -  Phase: %3 - LastEvent: %4 - HomeSide: %5")
        .arg(EnumName(possession), EnumName(fieldZone), EnumName(phase), LastEvent ? LastEvent->ToString() : QString(),
             EnumName(HomeSide));
}
