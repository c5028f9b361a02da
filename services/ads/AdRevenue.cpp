/*
 * Turns each confirmed advert reward into an estimated revenue report. The platform's name selects
 * a price per thousand adverts, which is reduced to the price of one and sent to the analytics.
 * Amounts are whole units with a number of decimal places, so dividing by a thousand only moves
 * the point and loses nothing.
 */
#include "services/ads/AdRevenue.h"

#include <cmath>

namespace {
/// Without the zeros that say nothing.
DecimalAmount Shortest(DecimalAmount amount)
{
    // Stops at zero places, so the zeros of a whole number stay: {125000, 4} becomes {125, 1}, but
    // {1000000, 4} becomes {100, 0}.
    for (; amount.Places > 0 && amount.Units % 10 == 0; --amount.Places)
        amount.Units /= 10;
    return amount;
}
}

std::optional<DecimalAmount> AdEcpmConfig::GetEcpm(const QString& platformName) const
{
    // If a name is listed twice, the first entry counts.
    const auto found = std::ranges::find(entries, platformName, &Entry::platformName);
    if (found == entries.end())
        return {};
    // Rounds to four decimals: 12.34567 becomes 123457 units, which is 12.3457.
    return Shortest({std::llround(found->ecpmToman * 1e4), 4});
}

AdRevenueAnalyticsListener::AdRevenueAnalyticsListener(VideoAdRewardHandler& handler, IAnalyticsReporter& reporter,
                                                       const AdEcpmConfig* config, IRestLogger& logger)
    : reporter(reporter), config(config), logger(logger)
{
    link = handler.AdRewardConfirmed.Subscribe(
        [this](const VideoAdPlatform& platform, const AdUnitType& unit) { OnAdRewardConfirmed(platform, unit); });
}

// Three more places divide by a thousand: 12.5 arrives as {125, 1} and is reported as {125, 4}, or
// 0.0125.
void AdRevenueAnalyticsListener::OnAdRewardConfirmed(const VideoAdPlatform& platform, const AdUnitType& unit)
{
    if (!config)
        return logger.Warn(
            QStringLiteral("[AdRevenueAnalyticsListener] No AdEcpmConfig asset loaded; skipping ad revenue report"));
    const std::optional<DecimalAmount> ecpm = config->GetEcpm(platform.Name);
    // This also stops a tiny price that was rounded to zero, such as 0.00004.
    if (!ecpm || ecpm->Units <= 0)
        return logger.Warn(QStringLiteral("[AdRevenueAnalyticsListener] No usable eCPM configured for platform '%1' "
                                          "(value=%2); skipping ad revenue report")
                               .arg(platform.Name, ecpm ? ecpm->ToString() : QString()));
    // The analytics know one advert's value, in toman under the rial's name.
    reporter.ReportAdRevenue(Shortest({ecpm->Units, ecpm->Places + 3}), QStringLiteral("IRR"), platform.Name, unit.Name,
                             QStringLiteral("estimated"));
}
