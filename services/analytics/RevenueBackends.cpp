/*
 * Hands store purchases, advert earnings and movements of in-game currency to the analytics
 * clients. Each purchase reporter first turns the price into the form its client takes: whole
 * minor units, a double, or millionths. The client calls run inside `Guarded`, next to a function
 * that builds the text for the log if the call throws. MultiPurchaseRevenueReporter passes one
 * purchase to its backends in turn, while currency movements in both directions share ReportFlow.
 */
#include "services/analytics/RevenueBackends.h"

#include "engine/log/EnumName.h"
#include "services/analytics/Guarded.h"
#include "services/analytics/clients/AnalyticsClients.h"

#include <utility>

namespace {
auto PurchaseFailed(const char* reporter, const DecimalAmount& price, const QString& currency, const QString& productId)
{
    // Captures by copy because this function has returned by the time the text is built; with [&]
    // the pointer `reporter` would dangle.
    return [=] {
        return QStringLiteral("[%1] Failed to report purchase (productId=%2, price=%3, currency=%4)")
            .arg(QLatin1String(reporter), productId, price.ToString(), currency);
    };
}
}

void GameMetricsPurchaseRevenueReporter::ReportPurchase(DecimalAmount price, const QString& currency,
                                                        const QString& productId, const QString&)
{
    Guarded(
        logger,
        [&] {
            // A price of 4.99 becomes 499 here.
            const qint64 minorUnits = price.In(2);
            // The client takes an int, so at most 2147483647 minor units (21474836.47) fit. A
            // larger price throws inside the guard and is reported as a failure instead of being
            // cut to a wrong number by the cast below.
            if (!std::in_range<int>(minorUnits))
                throw std::overflow_error("the price has too many minor units");
            client.AddBusinessEvent(currency, int(minorUnits), QStringLiteral("iap"), productId, QStringLiteral("iap"));
        },
        PurchaseFailed("GameMetricsPurchaseRevenueReporter", price, currency, productId));
}

void AppCloudPurchaseRevenueReporter::ReportPurchase(DecimalAmount price, const QString& currency,
                                                     const QString& productId, const QString&)
{
    Guarded(
        logger,
        [&] {
            // The price goes through its text, "4.99", into a double, one of the two types that an
            // AppCloudParameter can hold. The receipt is not passed on.
            client.LogEvent(QStringLiteral("purchase"),
                            {{"value", price.ToString().toDouble()}, {"currency", currency}, {"item_id", productId}});
        },
        PurchaseFailed("AppCloudPurchaseRevenueReporter", price, currency, productId));
}

void AppStatsPurchaseRevenueReporter::ReportPurchase(DecimalAmount price, const QString& currency,
                                                     const QString& productId, const QString& receipt)
{
    Guarded(
        logger,
        [&] {
            // Millionths: 4.99 becomes 4990000. The client takes a qint64, so no narrowing is
            // needed as it is for minor units. An empty receipt becomes nullopt, which lets the
            // client tell "no receipt" from a receipt with text.
            client.ReportRevenue(price.In(6), currency, productId,
                                 receipt.isEmpty() ? std::nullopt : std::optional(receipt));
        },
        PurchaseFailed("AppStatsPurchaseRevenueReporter", price, currency, productId));
}

void MultiPurchaseRevenueReporter::ReportPurchase(DecimalAmount price, const QString& currency,
                                                  const QString& productId, const QString& receipt)
{
    // The guard sits inside the loop, around one backend at a time, so that an exception from one
    // does not end the loop before the next is called. This holds for backends that have no guard
    // of their own.
    for (IPurchaseRevenueReporter* const backend : backends)
        Guarded(
            logger, [&] { backend->ReportPurchase(price, currency, productId, receipt); },
            [] {
                return QStringLiteral("[MultiPurchaseRevenueReporter] A backend failed to report purchase revenue; "
                                      "continuing with the others");
            });
}

void AppStatsAdRevenueReporter::ReportAdRevenue(DecimalAmount amount, const QString& currency, const QString& network,
                                                const QString& placementName, const QString& precision)
{
    Guarded(
        logger,
        [&] {
            // The amount stays a DecimalAmount; how it is written is left to the client.
            client.ReportAdRevenue({amount, currency, network, placementName, precision});
        },
        [&] {
            return QStringLiteral("[AppStatsAdRevenueReporter] Failed to report ad revenue (network=%1, placement=%2, "
                                  "amount=%3, currency=%4)")
                .arg(network, placementName, amount.ToString(), currency);
        });
}

namespace {
// The direction travels in `flow` and the amount stays positive: spending 150 coins is Sink with
// 150, not Source with -150.
void ReportFlow(IGameMetricsClient& client, IRestLogger& logger, ResourceFlow flow, CurrencyKey currency, qint64 amount,
                const QString& itemType, const QString& itemId)
{
    // Zero and negative amounts end here, before the guard, so they leave no line in the log
    // either.
    if (amount < 1)
        return;
    // The client counts in float, which holds whole numbers exactly up to 16777216. The failure
    // text below prints the qint64 itself.
    Guarded(
        logger, [&] { client.AddResourceEvent(flow, EnumName(currency), float(amount), itemType, itemId); },
        [&] {
            return QStringLiteral("[GameMetricsCurrencyResourceEventReporter] Failed to report %1 event (currency=%2, "
                                  "amount=%3, itemType=%4, itemId=%5)")
                .arg(EnumName(flow), EnumName(currency), QString::number(amount), itemType, itemId);
        });
}
}

void GameMetricsCurrencyResourceEventReporter::ReportSource(CurrencyKey currency, qint64 amount,
                                                            const QString& itemType, const QString& itemId)
{
    ReportFlow(client, logger, ResourceFlow::Source, currency, amount, itemType, itemId);
}

void GameMetricsCurrencyResourceEventReporter::ReportSink(CurrencyKey currency, qint64 amount, const QString& itemType,
                                                          const QString& itemId)
{
    ReportFlow(client, logger, ResourceFlow::Sink, currency, amount, itemType, itemId);
}
