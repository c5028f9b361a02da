/*
 * Writes a highlight as text; the number gets its own arg call because the joint one takes only
 * strings.
 */
#include "simulation/data/MatchHighlight.h"

#include "engine/log/EnumName.h"

QString MatchHighlight::ToString() const
{
    return QStringLiteral("MatchHighlight { IsIncident = %1, Time = %2, Team = %3, Type = %4, Id = %5 }")
        .arg(IsIncident() ? QStringLiteral("True") : QStringLiteral("False"), ToText(Time), EnumName(Team),
             EnumName(Type))
        .arg(Id);
}
