#pragma once

#include "engine/random/Random.h"
#include "simulation/events/MatchEvent.h"

#include <vector>

/// One object of every kind of event. Their order settles ties between equally long roads, and chance counts along it.
class MatchEventRegistry
{
public:
    /// The source decides, once for each state, whether a sideways move goes up or down.
    explicit MatchEventRegistry(IRandom& random);

    const std::vector<MatchEventPointer>& Events() const { return events; }
    template <class T>
    MatchEventPointer Get() const
    {
        return *std::ranges::find_if(events, Is<T>);
    }

private:
    std::vector<MatchEventPointer> events;
};
