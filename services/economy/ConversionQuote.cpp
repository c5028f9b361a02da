/*
 * Works out how many coins cover a shortage of another currency, and what a given number of coins
 * buys. Both go through a step, a price in coins with what it grants, taken from the rates or the
 * kits. The calculator works only on what it is handed; `CurrencyConversionRates` feeds it from
 * the config, read anew at each call.
 */
#include "services/economy/ConversionQuote.h"

#include "engine/log/EnumName.h"

namespace {
/// Coins are spent in steps, and each step grants so much.
struct Step
{
    qint64 coins = 0;
    qint64 grant = 0;
    // The default zeros mean that there is no conversion. Both calculations check this before they
    // divide by either number.
    bool IsValid() const { return coins >= 1 && grant >= 1; }
};

Step StepFor(const QString& target, const ConversionQuoteCalculator::Rates& rates,
             const ConversionQuoteCalculator::Kits& kits)
{
    const auto bundle = [](const std::optional<KitBundle>& kit) {
        return kit ? Step{kit->Coins, kit->Kits} : Step();
    };
    // Rates count per single coin. Without them the grant is 0, which makes the step invalid.
    if (target == "money")
        return {1, rates ? rates->CoinMoney : 0};
    if (target == "token")
        return {1, rates ? rates->CoinToken : 0};
    if (target == "stamina_point" && kits)
        return bundle(kits->Stamina);
    if (target == "health_point" && kits)
        return bundle(kits->Health);
    return {};
}

QString TargetOf(CurrencyKey key)
{
    switch (key)
    {
    case CurrencyKey::Money: return QStringLiteral("money");
    case CurrencyKey::Token: return QStringLiteral("token");
    case CurrencyKey::Stamina: return QStringLiteral("stamina_point");
    case CurrencyKey::Health: return QStringLiteral("health_point");
    case CurrencyKey::Coin:
    case CurrencyKey::Energy: break;
    }
    // Coin and Energy have no target, so `StepFor` finds no step and no quote is made.
    return {};
}
}

std::optional<ConversionQuote> ConversionQuoteCalculator::TryQuote(CurrencyKey key, qint64 shortfall,
                                                                   const Rates& rates, const Kits& kits) const
{
    const QString target = TargetOf(key);
    const Step step = StepFor(target, rates, kits);
    if (shortfall <= 0 || !step.IsValid())
        return {};
    // Rounds up without adding to the shortfall first, which could overflow. At 50 coins for 20
    // points, a shortfall of 45 takes 2 full steps and a rest, so 3: 150 coins for 60 points.
    const qint64 steps = shortfall / step.grant + (shortfall % step.grant ? 1 : 0);
    return ConversionQuote{key, shortfall, steps * step.coins, steps * step.grant, target};
}

std::optional<qint64> ConversionQuoteCalculator::TryGrantFor(const QString& target, qint64 coins, const Rates& rates,
                                                             const Kits& kits) const
{
    const Step step = StepFor(target, rates, kits);
    // Whole steps only: at 50 coins for 20 points, 150 coins grant 60 and 120 coins give no
    // result. The step is checked before `%`, which must not meet a 0.
    if (coins < 1 || !step.IsValid() || coins % step.coins != 0)
        return {};
    return coins / step.coins * step.grant;
}

std::optional<ConversionQuote> CurrencyConversionRates::TryQuote(CurrencyKey key, qint64 shortfall)
{
    const auto quote = calculator.TryQuote(key, shortfall, config.TryGetValue<EconomyRatesConfig>(GROUP, RATES_KEY),
                                           config.TryGetValue<KitConversionConfig>(GROUP, KITS_KEY));
    // A shortfall of 0 or less, and the keys Coin and Energy, end here too, whatever the config
    // holds.
    if (!quote)
        logger.Warn(QStringLiteral("[Conversion] No coin quote for %1 (shortfall=%2); economy.%3/%4 missing or invalid.")
                        .arg(EnumName(key), QString::number(shortfall), RATES_KEY, KITS_KEY));
    return quote;
}

// Logs nothing when there is no grant, unlike `TryQuote`.
std::optional<qint64> CurrencyConversionRates::TryGrantFor(const QString& target, qint64 coins)
{
    return calculator.TryGrantFor(target, coins, config.TryGetValue<EconomyRatesConfig>(GROUP, RATES_KEY),
                                  config.TryGetValue<KitConversionConfig>(GROUP, KITS_KEY));
}
