#pragma once

#include "simulation/data/MatchState.h"
#include "simulation/data/MatchTime.h"
#include "simulation/data/TeamStatistics.h"

#include <optional>
#include <vector>

/// One event of a half. It begins at `Time` and lasts until the next step.
struct SimulationStep
{
    MatchTime Time{};
    MatchState matchState;          // as the event leaves it
    TeamStatistics Statistics;      // since the beginning of the segment, this event included
    std::optional<int> HighlightId; // set where one of the server's highlights happens

    /// Nothing only on a kick-off that begins a half.
    const MatchEventPointer& LastEvent() const { return matchState.LastEvent; }
};

struct SimulationOutput
{
    std::vector<SimulationStep> Steps; // in the order of time
    TeamStatistics MatchFinalStatistics;
};
