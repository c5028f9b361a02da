#pragma once

#include "services/league/LeagueRecords.h"

/// What a final rank earns. Ranks without a prize of their own share one.
inline std::optional<RewardBucket> SeasonPrize(const RewardSpec& spec, int rank)
{
    auto prize = spec.find(std::to_string(rank));
    if (prize == spec.end())
        prize = spec.find("default");
    return prize == spec.end() ? std::nullopt : std::optional(prize->second);
}
