#include "services/cards/CardTiers.h"

CardTier CardTiers::Of(int overall)
{
    if (overall >= 80)
        return CardTier::Gold;
    return overall < 65 ? CardTier::Bronze : CardTier::Silver;
}

int CardSellPricing::PriceFor(int baseOverall, int rank) const
{
    const CardSellPriceConfig prices =
        config.TryGetValue<CardSellPriceConfig>("cards", "sell_price").value_or(CardSellPriceConfig{});
    switch (CardTiers::Of(baseOverall))
    {
    case CardTier::Gold:
        return prices.Gold + rank * prices.PerRankBonus.Gold;
    case CardTier::Silver:
        return prices.Silver + rank * prices.PerRankBonus.Silver;
    default:
        return prices.Bronze + rank * prices.PerRankBonus.Bronze;
    }
}
