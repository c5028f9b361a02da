#pragma once

#include "doors/PlayerCardDetail.h"
#include "services/cards/CardTiers.h"
#include "services/lineup/LineupService.h"

/// Prepares the popup of a card of the squad with all that the squad knows of it.
struct CardDetailPopupFactory
{
    SquadSnapshotService& snapshot;
    LineupService& lineup;
    PositionAffinityCalculator& affinity;
    CardSellPricing& pricing;

    /// `position`: where he plays, or would. Nothing when the squad has no such card.
    std::optional<PlayerCardDetailPopupBuilder> CreateBuilder(int cardId, PositionCode position, bool isInXI,
                                                              bool isCaptain) const;
    static std::optional<PlayerStats> StatsFor(const SquadSnapshot& snapshot, int cardId);
    static PlayerStats ToPlayerStats(const OwnedCardStats& stats);
};
