#pragma once

#include "simulation/match/MatchSetup.h"

/// Turns a fixture and the first segment of a half into what a half begins with.
class MatchSetupFactory
{
public:
    static constexpr int HALF_MINUTES = 45;
    static constexpr int MIN_MINUTES_AFTER_LAST_GOAL = 2;

    using Slots = std::function<std::vector<int>()>;

    /// The stoppage time comes from the seed. Whether the user plays at home is up to the caller to note in the setup.
    MatchSetupPointer BuildFirstHalf(const MatchData& match, int seed, bool userIsHome, HalfSegmentPointer first,
                                     Slots homeExcluded = {}, Slots awayExcluded = {}) const;
    /// The same match seed; the half makes its own of it. The teams have changed ends.
    HalfSetupPointer BuildSecondHalf(const MatchData& match, int seed, bool userIsHome, HalfSegmentPointer first,
                                     Slots homeExcluded = {}, Slots awayExcluded = {}) const;
    MatchPlayers BuildMatchPlayers(const std::vector<MatchPlayerData>& lineup) const;
};
