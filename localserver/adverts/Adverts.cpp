#include "localserver/adverts/Adverts.h"

#include "localserver/core/ServerSettings.h"

namespace {
constexpr qint64 creditLifeMs = 10 * 60 * 1000;
constexpr int lastUnit = 12;

Json Claim(Call& call)
{
    static const std::set<QString> networks{"adivery", "tapsell-mediation"};
    const int unit = call.Get<int>("adUnitCode");
    if (unit < 0 || unit > lastUnit)
        throw Refusal("NOT_FOUND", "ad.unit_not_found");
    if (!networks.contains(call.Get<QString>("adProviderName")))
        throw Refusal("NOT_FOUND", "ad.provider_not_found");
    // Nobody watches two adverts at once.
    if (call.data.First("SELECT 1 FROM watched_adverts WHERE account = ? AND at > ?", call.account,
                        call.nowMs - call.settings.advertPauseMs))
        throw Refusal("RESOURCE_EXHAUSTED", "common.rate_limited");
    call.data.Run("INSERT OR REPLACE INTO watched_adverts VALUES (?, ?, ?, 0)", call.account, unit, call.nowMs);
    return {{"Success", true}};
}

const Feature adverts{{
    .schema = "CREATE TABLE IF NOT EXISTS watched_adverts (account TEXT, unit INTEGER, at INTEGER NOT NULL, "
              "used INTEGER NOT NULL, PRIMARY KEY (account, unit))",
    .procedures = {{"ad_claim_reward", Claim}},
}};
}

bool Adverts::TryUse(Call& call, AdvertUnit unit)
{
    call.data.Run("UPDATE watched_adverts SET used = 1 WHERE account = ? AND unit = ? AND used = 0 AND at > ?",
                  call.account, unit, call.nowMs - creditLifeMs);
    return call.data.Changed() > 0;
}

void Adverts::Use(Call& call, AdvertUnit unit)
{
    if (!TryUse(call, unit))
        throw Refusal("PERMISSION_DENIED", "common.forbidden");
}
