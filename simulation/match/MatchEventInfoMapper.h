#pragma once

#include "simulation/data/SimulationStep.h"
#include "simulation/match/MatchEventInfo.h"

#include <memory>
#include <optional>

class MatchEventInfoMapper
{
public:
    /// Null for steps that nobody needs to be told of.
    std::unique_ptr<MatchEventInfo> Map(const std::optional<SimulationStep>& previous,
                                        const SimulationStep& current) const;
};
