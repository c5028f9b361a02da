#pragma once

#include "engine/log/IRestLogger.h"
#include "services/league/MatchRecords.h"
#include "simulation/match/MatchData.h"

#include <limits>
#include <map>
#include <vector>

struct MappedHighlights
{
    std::vector<MatchHighlight> Highlights;     // what the engine plays, in the server's order
    std::map<int, MatchIncident> IncidentsById; // cards and injuries, minor ones included
};

/// Turns what the server tells of a stretch into what the engine understands.
class MatchHighlightMapper
{
public:
    explicit MatchHighlightMapper(IRestLogger& logger) : logger(logger) {}

    /// Takes what happened after one minute and up to the other. A highlight's id is `firstId` and its place in the
    /// whole list, so that it does not depend on what was left out.
    MappedHighlights Map(const std::vector<GoalHighlight>& source, bool userIsHome, int firstId = 0,
                         int afterMinute = std::numeric_limits<int>::min(),
                         int uptoMinute = std::numeric_limits<int>::max()) const;

private:
    IRestLogger& logger;
};
