#pragma once

#include "engine/json/Json.h"
#include "services/ads/VideoAdRewardHandler.h"
#include "services/analytics/AnalyticsReporter.h"

/// What a thousand adverts of a network are thought to earn, in toman.
class AdEcpmConfig
{
public:
    struct Entry
    {
        QString platformName; // as `VideoAdPlatform` has it
        double ecpmToman = 0;
        static constexpr auto Fields()
        {
            return FieldList(Field("platformName", &Entry::platformName), Field("ecpmToman", &Entry::ecpmToman));
        }
    };
    static constexpr auto Fields() { return FieldList(Field("entries", &AdEcpmConfig::entries)); }

    void SetEntries(std::vector<Entry> value) { entries = std::move(value); }
    std::optional<DecimalAmount> GetEcpm(const QString& platformName) const;

private:
    std::vector<Entry> entries;
};

/// Tells the analytics what each granted advert earned.
class AdRevenueAnalyticsListener
{
public:
    /// `config` may be missing.
    AdRevenueAnalyticsListener(VideoAdRewardHandler& handler, IAnalyticsReporter& reporter, const AdEcpmConfig* config,
                               IRestLogger& logger);

private:
    void OnAdRewardConfirmed(const VideoAdPlatform& platform, const AdUnitType& unit);

    IAnalyticsReporter& reporter;
    const AdEcpmConfig* config;
    IRestLogger& logger;
    Subscription link;
};
