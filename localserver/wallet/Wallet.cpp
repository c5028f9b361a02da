#include "localserver/wallet/Wallet.h"

#include "localserver/core/ServerSettings.h"
#include "localserver/store/StorePurchases.h"

namespace {
constexpr qint64 energyCap = 6;
constexpr qint64 moneyPerCoin = 20;
constexpr qint64 tokensPerCoin = 5;
constexpr qint64 bundleCoins = 8;
constexpr qint64 staminaKitsInBundle = 20;
constexpr qint64 healthKitsInBundle = 7;

/// The statements are written out, one for each currency: no name of a column ever comes from outside.
struct Currency
{
    const char* name;
    const char* take;
    const char* give;
};
constexpr Currency currencies[] = {
    {"coin", "UPDATE wallets SET coin = coin - ? WHERE account = ? AND coin >= ?",
     "UPDATE wallets SET coin = coin + ? WHERE account = ?"},
    {"money", "UPDATE wallets SET money = money - ? WHERE account = ? AND money >= ?",
     "UPDATE wallets SET money = money + ? WHERE account = ?"},
    {"token", "UPDATE wallets SET token = token - ? WHERE account = ? AND token >= ?",
     "UPDATE wallets SET token = token + ? WHERE account = ?"},
    {"stamina_point", "UPDATE wallets SET stamina = stamina - ? WHERE account = ? AND stamina >= ?",
     "UPDATE wallets SET stamina = stamina + ? WHERE account = ?"},
    {"health_point", "UPDATE wallets SET health = health - ? WHERE account = ? AND health >= ?",
     "UPDATE wallets SET health = health + ? WHERE account = ?"},
};
const Currency& Find(const QString& name)
{
    for (const Currency& currency : currencies)
        if (name == QLatin1String(currency.name))
            return currency;
    throw Refusal("VALIDATION_ERROR", "economy.invalid_conversion");
}

Json Convert(Call& call)
{
    const qint64 coins = call.Get<qint64>("amount");
    const QString target = call.Get<QString>("to");
    if (call.Get<QString>("from") != "coin" || target == "coin")
        throw Refusal("VALIDATION_ERROR", "economy.invalid_conversion");
    Find(target);
    const bool isKit = target == "stamina_point" || target == "health_point";
    // The upper limit keeps the product within a number, far beyond any wallet.
    if (coins < 1 || coins > 1'000'000'000 || (isKit && coins % bundleCoins != 0))
        throw Refusal("VALIDATION_ERROR", "economy.invalid_amount");
    const qint64 granted = target == "money"           ? coins * moneyPerCoin
                           : target == "token"         ? coins * tokensPerCoin
                           : target == "stamina_point" ? coins / bundleCoins * staminaKitsInBundle
                                                       : coins / bundleCoins * healthKitsInBundle;
    Wallet::Charge(call, "coin", coins);
    Wallet::Add(call, target.toLatin1(), granted);
    return Wallet::Balances(call);
}

Json Get(Call& call)
{
    StorePurchases::DeliverForgotten(call);
    return Wallet::Balances(call);
}

const Feature wallet{{
    .schema = "CREATE TABLE IF NOT EXISTS wallets (account TEXT PRIMARY KEY, coin INTEGER NOT NULL, "
              "money INTEGER NOT NULL, token INTEGER NOT NULL, stamina INTEGER NOT NULL, health INTEGER NOT NULL, "
              "energyFullAtMs INTEGER NOT NULL)",
    .onNewAccount =
        [](Call& call) {
            call.data.Run("INSERT INTO wallets VALUES (?, 0, 0, 0, 0, 0, ?)", call.account, call.nowMs);
            for (const auto& [currency, amount] : call.settings.firstWallet.items())
                Wallet::Add(call, currency.c_str(), amount.get<qint64>());
        },
    .order = 50,
    .procedures = {{"wallet_get", Get}, {"wallet_convert", Convert}},
    .localPaths = {{"test/energy",
                    [](Call& call) {
                        const qint64 missing = energyCap - call.Get<qint64>("value");
                        call.data.Run("UPDATE wallets SET energyFullAtMs = ?",
                                      call.nowMs + missing * call.settings.energyIntervalMs);
                        return Json::object();
                    }}},
    .publicConfig = [](Call&) -> Json {
        return {{"economy",
                 {{"rates", {{"coin_money", moneyPerCoin}, {"coin_token", tokensPerCoin}}},
                  {"kit_conversion",
                   {{"stamina_point", {{"coins", bundleCoins}, {"kits", staminaKitsInBundle}}},
                    {"health_point", {{"coins", bundleCoins}, {"kits", healthKitsInBundle}}}}}}}};
    },
}};
}

void Wallet::Charge(Call& call, const char* currency, qint64 amount)
{
    if (amount <= 0)
        return;
    if (currency == QLatin1String("energy"))
    {
        const qint64 fullAt = std::max(EnergyFullAtMs(call), call.nowMs) + amount * call.settings.energyIntervalMs;
        const bool isThere = fullAt <= call.nowMs + energyCap * call.settings.energyIntervalMs;
        call.data.Run("UPDATE wallets SET energyFullAtMs = ? WHERE account = ? AND ?", fullAt, call.account, isThere);
    }
    else
        call.data.Run(Find(QString::fromLatin1(currency)).take, amount, call.account, amount);
    if (call.data.Changed() == 0)
        throw Refusal("RESOURCE_EXHAUSTED", "economy.insufficient_funds");
}

void Wallet::Add(Call& call, const char* currency, qint64 amount)
{
    if (amount <= 0)
        return;
    if (currency == QLatin1String("energy"))
    {
        const qint64 saved = std::min(amount, energyCap) * call.settings.energyIntervalMs;
        call.data.Run("UPDATE wallets SET energyFullAtMs = ? WHERE account = ?",
                      std::max(EnergyFullAtMs(call) - saved, call.nowMs), call.account);
    }
    else
        call.data.Run(Find(QString::fromLatin1(currency)).give, amount, call.account);
}

Json Wallet::Balances(Call& call)
{
    const Row row = *call.data.First("SELECT * FROM wallets WHERE account = ?", call.account);
    // Energy is kept as the moment when it will be full: every point before that is one interval away.
    const qint64 interval = call.settings.energyIntervalMs;
    const qint64 missingMs = std::max<qint64>(EnergyFullAtMs(call) - call.nowMs, 0);
    const qint64 missing = std::min(energyCap, (missingMs + interval - 1) / interval);
    Json energy{{"value", energyCap - missing}, {"cap", energyCap}};
    if (missing > 0)
        // The game does not ask again for a point that is due already, so it is told of one ahead.
        energy["nextRegenAt"] = call.nowMs + std::max<qint64>(missingMs - (missing - 1) * interval, 1000);
    return {
        {"coin", row.Number("coin")}, {"money", row.Number("money")},           {"token", row.Number("token")},
        {"energy", energy},           {"stamina_point", row.Number("stamina")}, {"health_point", row.Number("health")}};
}

qint64 Wallet::EnergyFullAtMs(Call& call)
{
    const qint64 fullAt =
        call.data.First("SELECT energyFullAtMs FROM wallets WHERE account = ?", call.account)->Number("energyFullAtMs");
    // Nothing is emptier than empty. If the clock was set back, what is bought would otherwise fill a hole below that.
    const qint64 emptyNow = call.nowMs + energyCap * call.settings.energyIntervalMs;
    if (fullAt > emptyNow)
        call.data.Run("UPDATE wallets SET energyFullAtMs = ? WHERE account = ?", emptyNow, call.account);
    return std::min(fullAt, emptyNow);
}
