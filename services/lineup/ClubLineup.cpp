/*
 * Turns a club's squad list into a lineup of card ids: starters by slot, the bench in its sort
 * order, and a captain.
 */
#include "services/lineup/ClubLineup.h"

ClubLineup ClubLineup::Of(const UserClubResponse& club)
{
    ClubLineup lineup;
    lineup.FormationId = club.Club.FormationId.value_or(0);
    std::vector<const SquadMember*> bench;
    for (const SquadMember& member : club.Squad)
    {
        const int slot = member.SlotIndex.value_or(-1);
        // A starter without a slot becomes -1 and is left out, as is one beyond SLOT_COUNT, so
        // nothing is written outside Xi.
        if (member.SquadStatus == SquadStatus::Xi && slot >= 0 && slot < SLOT_COUNT)
            lineup.Xi[std::size_t(slot)] = member.CardId;
        if (member.SquadStatus == SquadStatus::Bench)
            bench.push_back(&member);
        // The first captain in the squad wins.
        if (member.IsCaptain && lineup.CaptainId == 0)
            lineup.CaptainId = member.CardId;
    }
    // Stable, so members with the same SortOrder stay in squad order.
    std::ranges::stable_sort(bench, {}, &SquadMember::SortOrder);
    for (const SquadMember* member : bench)
        lineup.Bench.push_back(member->CardId);
    return lineup;
}
