#pragma once

class ConfigService;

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
    int MaxOwnedCards() const;
    int MinOwnedCards() const;

private:
    ConfigService& config;
};
