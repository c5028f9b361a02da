#pragma once

#include "engine/log/IRestLogger.h"
#include "services/league/MatchRecords.h"
#include "simulation/match/MatchData.h"

#include <limits>
#include <vector>

/// Turns what the server tells of a stretch into what a match is played from, in the server's order.
class MatchHighlightMapper
{
public:
    explicit MatchHighlightMapper(IRestLogger& logger) : logger(logger) {}

    /// Takes what happened after one minute and up to the other. A highlight's id is `firstId` and its place in the
    /// whole list, so that it does not depend on what was left out.
    std::vector<MatchMoment> Map(const std::vector<GoalHighlight>& source, bool userIsHome, int firstId = 0,
                                 int afterMinute = std::numeric_limits<int>::min(),
                                 int uptoMinute = std::numeric_limits<int>::max()) const;

private:
    IRestLogger& logger;
};
