#pragma once

#include "simulation/data/MatchState.h"
#include "simulation/data/MatchTime.h"

/// What the server has decided about a half: a goal, a card or an injury, at its minute.
struct MatchHighlight
{
    enum class HighlightType
    {
        Goal = 0,
        YellowCard = 1,
        RedCard = 2,
        Injury = 3,
    };

    MatchTime Time{};                   // on the match clock: the second half lies after 45 minutes
    Possession Team = Possession::Home; // who scores, or whose player is booked or injured
    HighlightType Type = HighlightType::Goal;
    int Id = 0;

    bool IsIncident() const { return Type != HighlightType::Goal; }
    bool operator==(const MatchHighlight&) const = default;
    QString ToString() const;
};

/// The player whom a card or an injury concerns.
struct IncidentTarget
{
    Possession Team = Possession::Home;
    int Slot = 0; // in his team's formation
};
