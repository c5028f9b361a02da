/*
 * Tells the game which adverts it can show, notes that one was watched and lets other features
 * spend it. Claim stores a row with used at 0 for the account and unit, and TryUse sets it to 1 if
 * it is recent enough. Use does the same but refuses when there is nothing to spend. Config
 * answers the game and also decides in Claim which units and networks count, so the two agree.
 */
#include "localserver/adverts/Adverts.h"

#include "localserver/core/ServerSettings.h"

namespace {
// How long after the claim an advert can still be spent.
constexpr qint64 creditLifeMs = 10 * 60 * 1000;

struct Unit
{
    AdvertUnit type;
    // 0 makes the unit an interstitial, which is sent without ForceSeconds.
    int seconds; // how long its films run
};
constexpr Unit units[]{
    {AdvertUnit::MatchEndInterstitial, 0},
    {AdvertUnit::ShopSlot1, 45},
    {AdvertUnit::ShopSlot2, 30},
    {AdvertUnit::ShopSlot3, 15},
    {AdvertUnit::PackAd1, 20},
    {AdvertUnit::PackAd2, 20},
    {AdvertUnit::PackAd3, 20},
    {AdvertUnit::EnergyX2, 20},
    {AdvertUnit::ShopSlot4, 20},
    {AdvertUnit::ShopSlot5, 20},
    {AdvertUnit::PlayerStats, 20},
    {AdvertUnit::PlayerContract, 20},
    {AdvertUnit::DailyLogin, 20},
};

/// One network that has every unit. An operator can put another configuration in its place.
Json Config(const Call& call)
{
    // Taken whole; nothing from the table above is mixed in.
    if (call.settings.adverts)
        return *call.settings.adverts;
    Json own = Json::array();
    for (const Unit& unit : units)
    {
        // The unit's number in twelve hexadecimal digits ends the id, so no two units share one:
        // PlayerContract, 11, ends in 00000000000b.
        const QString id = QStringLiteral("b7a1f0c2-52d3-4c0e-8f10-%1").arg(int(unit.type), 12, 16, QLatin1Char('0'));
        own.push_back({{"Type", int(unit.type)}, {"UnitId", id}});
        own.back()["Placement"] = unit.seconds > 0 ? "rewarded" : "interstitial";
        if (unit.seconds > 0)
            own.back()["ForceSeconds"] = unit.seconds;
    }
    const Json direct{{"Name", "direct"},
                      {"Type", 4},
                      {"AppId", "5d1c9a52-7a0e-4f7b-9d55-0b6f0c1f4a04"},
                      {"AdvertisementUnits", own}};
    return {{"Platforms", {direct}},
            {"VideoAvailabilityCheckDelay", 1000},
            {"VideoAvailabilityCheckIntervals", {5000, 10000, 15000}},
            {"IsEndlessVideoAvailabilityCheck", false},
            {"AdLoadingType", "eager"}};
}

Json Claim(Call& call)
{
    // From the name in a claim to the Type of a platform in the configuration. The built-in one
    // has only type 4, so the other name passes only with an operator's configuration that lists
    // type 7.
    static const std::map<QString, int> networks{{"adivery", 4}, {"tapsell-mediation", 7}};
    const int unit = call.Get<int>("adUnitCode");
    const auto network = networks.find(call.Get<QString>("adProviderName"));
    bool isKnownNetwork = false;
    bool isKnownUnit = false;
    for (const Json& platform : Config(call).value("Platforms", Json::array()))
    {
        isKnownNetwork |= network != networks.end() && platform.value("Type", 0) == network->second;
        for (const Json& own : platform.value("AdvertisementUnits", Json::array()))
            isKnownUnit |= own.value("Type", -1) == unit;
    }
    if (!isKnownUnit)
        throw Refusal("NOT_FOUND", "ad.unit_not_found");
    if (!isKnownNetwork)
        throw Refusal("NOT_FOUND", "ad.provider_not_found");
    // Nobody watches two adverts at once. One that is still to come was watched before the clock was set back.
    if (call.data.First("SELECT 1 FROM watched_adverts WHERE account = ? AND at > ? AND at <= ?", call.account,
                        call.nowMs - call.settings.advertPauseMs, call.nowMs))
        throw Refusal("RESOURCE_EXHAUSTED", "common.rate_limited");
    // One row for an account and unit: claiming again before spending does not add a second
    // favour, but starts the ten minutes anew.
    call.data.Run("INSERT OR REPLACE INTO watched_adverts VALUES (?, ?, ?, 0)", call.account, unit, call.nowMs);
    return {{"Success", true}};
}

const Feature adverts{{
    .schema = "CREATE TABLE IF NOT EXISTS watched_adverts (account TEXT, unit INTEGER, at INTEGER NOT NULL, "
              "used INTEGER NOT NULL, PRIMARY KEY (account, unit))",
    .procedures = {{"ad_get_config", [](Call& call) { return Config(call); }}, {"ad_claim_reward", Claim}},
}};
}

bool Adverts::TryUse(Call& call, AdvertUnit unit)
{
    // Looking and marking are one statement, so the same claim cannot be spent twice. The number
    // of changed rows tells whether there was one.
    call.data.Run("UPDATE watched_adverts SET used = 1 WHERE account = ? AND unit = ? AND used = 0 AND at > ?",
                  call.account, unit, call.nowMs - creditLifeMs);
    return call.data.Changed() > 0;
}

void Adverts::Use(Call& call, AdvertUnit unit, const char* errorKey)
{
    if (!TryUse(call, unit))
        throw Refusal("PERMISSION_DENIED", errorKey);
}
