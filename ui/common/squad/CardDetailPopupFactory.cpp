/*
 * Gathers what the squad and the calculators know of one card into a popup builder. CreateBuilder
 * takes the snapshot once and reads card, progression, upgrade flag and statistics from it, so
 * they belong to the same state of the squad.
 */
#include "ui/common/squad/CardDetailPopupFactory.h"

std::optional<PlayerStats> CardDetailPopupFactory::StatsFor(const SquadSnapshot& snapshot, int cardId)
{
    const auto found = snapshot.StatsByInstanceId().find(cardId);
    // An empty result means that nothing is recorded, which differs from statistics that are all
    // zero.
    if (found == snapshot.StatsByInstanceId().end())
        return {};
    return ToPlayerStats(found->second);
}

PlayerStats CardDetailPopupFactory::ToPlayerStats(const OwnedCardStats& stats)
{
    // The values are handed over by position, so they must keep the order that PlayerStats
    // expects.
    return {stats.MatchesPlayed, stats.Goals, stats.Assists, stats.ShotsOnTarget, stats.Saves, stats.ManOfTheMatch};
}

std::optional<PlayerCardDetailPopupBuilder> CardDetailPopupFactory::CreateBuilder(int cardId, PositionCode position,
                                                                                  bool isInXI, bool isCaptain) const
{
    const SquadSnapshotPointer squad = snapshot.GetSnapshot();
    if (!squad || !squad->PlayersByInstanceId().contains(cardId))
        return {};
    const PlayerCardPointer& card = squad->PlayersByInstanceId().at(cardId);
    // Worked out once and used twice: in the net bonus and as the penalty itself.
    const int pointsLost = affinity.Evaluate(card->BaseOverall, position, card->PreferredPositions()).PointsLoss;
    // Without a progression, the price below is asked for rank 0.
    const auto progression = lineup.ProgressionFor(&squad->ProgressionByInstanceId(), cardId);
    // A card without an entry counts as not ready.
    const auto ready = squad->ReadyToUpgradeByInstanceId().find(cardId);
    PlayerCardDetailPopupBuilder builder;
    builder.SetCard(card)
        .SetInstanceId(cardId)
        .SetIsCaptain(isCaptain)
        .SetIsInXI(isInXI)
        .SetCurrentPosition(position)
        .SetAdditionalOverall(affinity.NetAdditionalScore(card->AdditionalActiveScore, pointsLost))
        .SetPositionPenaltyPoints(pointsLost)
        .SetStats(StatsFor(*squad, cardId))
        .SetReadyToUpgrade(ready != squad->ReadyToUpgradeByInstanceId().end() && ready->second)
        .SetIsSellable(!isInXI)
        .SetSellPrice(pricing.PriceFor(card->BaseOverall, progression ? progression->Rank : 0));
    return builder;
}
