#pragma once

#include "server/config/ConfigService.h"
#include "services/currency/Currency.h"

/// How many coins would buy what is missing of another currency.
struct ConversionQuote
{
    CurrencyKey Currency = CurrencyKey::Coin;
    qint64 Shortfall = 0;
    qint64 CoinCost = 0;
    qint64 Granted = 0; // at least the shortfall
    QString ServerTarget;
    friend bool operator==(const ConversionQuote&, const ConversionQuote&) = default;
};

/// Money and tokens by a rate, kits in whole bundles. Coin and energy are never sold for coins.
class ConversionQuoteCalculator
{
public:
    using Rates = std::optional<EconomyRatesConfig>;
    using Kits = std::optional<KitConversionConfig>;

    std::optional<ConversionQuote> TryQuote(CurrencyKey key, qint64 shortfall, const Rates& rates,
                                            const Kits& kits) const;
    /// What a number of coins buys of a target.
    std::optional<qint64> TryGrantFor(const QString& target, qint64 coins, const Rates& rates, const Kits& kits) const;
};

/// Quotes by the rates of the remote configuration, read anew each time.
class CurrencyConversionRates
{
public:
    static constexpr const char* GROUP = "economy";
    static constexpr const char* RATES_KEY = "rates";
    static constexpr const char* KITS_KEY = "kit_conversion";

    CurrencyConversionRates(ConfigService& config, IRestLogger& logger) : config(config), logger(logger) {}
    std::optional<ConversionQuote> TryQuote(CurrencyKey key, qint64 shortfall);
    std::optional<qint64> TryGrantFor(const QString& target, qint64 coins);

private:
    ConfigService& config;
    IRestLogger& logger;
    ConversionQuoteCalculator calculator;
};
