#pragma once

#include "server/config/ConfigService.h"

enum class CardTier
{
    Bronze = 0,
    Silver = 1,
    Gold = 2,
};

class CardTiers
{
public:
    /// Silver from 65, gold from 80.
    static CardTier Of(int overall);
};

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

/// What the server pays for a card.
class CardSellPricing
{
public:
    explicit CardSellPricing(ConfigService& config) : config(config) {}
    int PriceFor(int baseOverall, int rank) const;

private:
    ConfigService& config;
};

/// How many cards a player may own, and how few a sale may leave.
class CardCapReader
{
public:
    explicit CardCapReader(ConfigService& config) : config(config) {}
    int MaxOwnedCards() const { return Cap().MaxOwnedCards; }
    int MinOwnedCards() const { return Cap().MinOwnedCards; }

private:
    CardCapConfig Cap() const { return config.TryGetValue<CardCapConfig>("cards", "cap").value_or(CardCapConfig{}); }
    ConfigService& config;
};
