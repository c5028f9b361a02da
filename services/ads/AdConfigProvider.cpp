/*
 * Supplies the advert configuration, either from the game server or built in memory. Both ways
 * give the same result type, so a caller need not know which one it has.
 */
#include "services/ads/AdConfigProvider.h"

#include "services/ads/AdUnits.h"

Task<AdResult<AdPlatformListResponse>> GameServerAdConfigProvider::GetAdConfigAsync(CancellationToken token)
{
#ifdef Q_OS_ANDROID
    const char* const os = "android";
#else
    const char* const os = "ios"; // Whatever is no Android counts as this.
#endif
    const QString procedure = QStringLiteral("ad_get_config");
    const QByteArray request = WriteJson({{"os", os}});
    // Taken before the wait, so that the line after it does not go through "this". The mapper
    // itself must live until the reply is there.
    const AdResultMapper& map = mapper;
    const Result<AdPlatformListResponse> reply =
        co_await caller.CallAsync<AdPlatformListResponse>(procedure, request, procedure, std::move(token));
    co_return map.FromGameServer(reply);
}

Task<AdResult<AdPlatformListResponse>> InMemoryAdConfigProvider::GetAdConfigAsync(CancellationToken)
{
    AdPlatform direct{VideoAdPlatform::Adivery.Name,
                      VideoAdPlatform::Adivery.Value,
                      QStringLiteral("9a1f7c3e-2d64-4b08-8e5a-c7f0b2e91d46"),
                      {}};
    for (const DefaultAdUnitType* unit : DefaultAdUnitType::Members())
    {
        const bool isInterstitial = unit == &DefaultAdUnitType::MatchEndInterstitial;
        // Begins as a unit of 20 seconds; the cases below remove the seconds for the interstitial
        // and set 45, 30 and 15 for the three shop slots.
        AdvertisementUnit entry{unit->Value, {}, isInterstitial ? "interstitial" : "rewarded", 20};
        // The last group is the unit's value plus one, as twelve hexadecimal digits: a value of 9
        // ends in 00000000000a. EnergyX2 has a fixed id.
        entry.UnitId =
            unit == &DefaultAdUnitType::EnergyX2
                ? QStringLiteral("00000000-0000-0000-0000-000000000000")
                : QStringLiteral("d2b1c6a4-7f35-4e0d-9b68-%1").arg(unit->Value + 1, 12, 16, QLatin1Char('0'));
        if (isInterstitial)
            entry.ForceSeconds.reset();
        else if (unit == &DefaultAdUnitType::ShopSlot1)
            entry.ForceSeconds = 45;
        else if (unit == &DefaultAdUnitType::ShopSlot2)
            entry.ForceSeconds = 30;
        else if (unit == &DefaultAdUnitType::ShopSlot3)
            entry.ForceSeconds = 15;
        direct.AdvertisementUnits.push_back(std::move(entry));
    }
    // Filled by position, so the values must follow the order of the fields in
    // AdPlatformListResponse. The task is finished at once.
    return Done(AdResult<AdPlatformListResponse>::Ok({{std::move(direct)}, {5000, 10000, 15000}, 1000, false, "lazy"}));
}
