#pragma once

#include "simulation/commentary/CommentaryMap.h"
#include "simulation/data/SimulationStep.h"

#include <optional>

class CommentaryEventMapper
{
public:
    /// Nothing for steps that pass without a word.
    std::optional<CommentaryEventType> Map(const SimulationStep& step) const;
};

class ZoneAreaMapper
{
public:
    FieldArea Map(FieldZone zone, FieldSide homeSide, Possession possession) const;
};
