#pragma once

#include "simulation/match/MatchSetup.h"

#include <set>

/// The user's men of a match, each once.
struct PlayerLevelsEntries
{
    std::vector<int> PitchSlots; // who kicked off, by slot of the formation
    std::map<int, MatchPlayerPointer> PlayersByCardId;
    MatchPlayers Bench; // who came on
};

struct PlayerLevelsEntryBuilder
{
    /// `userPlayers`: the eleven as it stands at the end.
    static PlayerLevelsEntries Build(const std::vector<int>& matchStartXi, const MatchPlayers& starters,
                                     const MatchPlayers& userPlayers)
    {
        PlayerLevelsEntries entries{.PitchSlots = matchStartXi};
        for (const MatchPlayerPointer& starter : starters)
            entries.PlayersByCardId[starter->CardId] = starter;
        std::set<int> taken(matchStartXi.begin(), matchStartXi.end());
        for (const MatchPlayerPointer& player : userPlayers)
            if (player->IsSubstitute && taken.insert(player->CardId).second)
            {
                entries.Bench.push_back(player);
                entries.PlayersByCardId[player->CardId] = player;
            }
        return entries;
    }
    /// How full the ring of a level was before the match, 0 to 1. A new level began with an empty one.
    static double PreFill(int xp, int gained, int threshold)
    {
        const int before = xp - gained;
        if (threshold <= 0 || before <= 0)
            return 0;
        return before < threshold ? double(before) / threshold : 1;
    }
};
