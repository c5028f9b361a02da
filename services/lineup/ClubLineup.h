#pragma once

#include "services/club/ClubService.h"

/// The line-up in the rows of a club: who starts by slot (0: nobody), and who sits on the bench, in its order.
struct ClubLineup
{
    static constexpr int SLOT_COUNT = 11;

    std::vector<int> Xi = std::vector<int>(SLOT_COUNT);
    std::vector<int> Bench;
    int CaptainId = 0;
    int FormationId = 0;

    static ClubLineup Of(const UserClubResponse& club);
};
