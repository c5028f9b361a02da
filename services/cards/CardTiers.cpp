/*
 * Sorts cards into tiers by overall rating and works out sale prices and ownership limits from the
 * "cards" config. Prices and limits are looked up again on each call, and when the config yields
 * no value the defaults in the structs here apply.
 */
#include "services/cards/CardTiers.h"

#include "server/config/ConfigService.h"

namespace {
struct PerRankBonusConfig
{
    int Bronze = 1;
    int Silver = 3;
    int Gold = 5;
    static constexpr auto Fields()
    {
        using C = PerRankBonusConfig;
        return FieldList(Field("bronze", &C::Bronze), Field("silver", &C::Silver), Field("gold", &C::Gold));
    }
};
struct CardSellPriceConfig
{
    int Bronze = 15;
    int Silver = 30;
    int Gold = 90;
    PerRankBonusConfig PerRankBonus;
    static constexpr auto Fields()
    {
        using C = CardSellPriceConfig;
        return FieldList(Field("bronze", &C::Bronze), Field("silver", &C::Silver), Field("gold", &C::Gold),
                         Field("perRankBonus", &C::PerRankBonus));
    }
};
struct CardCapConfig
{
    int MaxOwnedCards = 32;
    int MinOwnedCards = 17;
    static constexpr auto Fields()
    {
        return FieldList(Field("maxOwnedCards", &CardCapConfig::MaxOwnedCards),
                         Field("minOwnedCards", &CardCapConfig::MinOwnedCards));
    }
};

// The fallback is a whole default struct, with a maximum of 32 and a minimum of 17.
CardCapConfig Cap(ConfigService& config)
{
    return config.TryGetValue<CardCapConfig>("cards", "cap").value_or(CardCapConfig{});
}
}

CardTier CardTiers::Of(int overall)
{
    if (overall >= 80)
        return CardTier::Gold;
    return overall < 65 ? CardTier::Bronze : CardTier::Silver;
}

// The base overall alone picks the tier, and the bonus counts from the first rank. With the
// defaults, overall 70 at rank 3 is silver and brings 30 + 3 * 3 = 39; overall 80 at rank 1 is
// gold and brings 90 + 5 = 95.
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

int CardCapReader::MaxOwnedCards() const
{
    return Cap(config).MaxOwnedCards;
}

int CardCapReader::MinOwnedCards() const
{
    return Cap(config).MinOwnedCards;
}
