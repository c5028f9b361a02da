/*
 * Declares the reporters that carry purchases, advert earnings and currency movements to the
 * analytics clients. Each one implements an interface from RevenueReporters.h and holds references
 * to one client and to the logger, so callers need not know which service is behind it.
 * MultiPurchaseRevenueReporter implements the same purchase interface over a list of others, so
 * one call can reach several services.
 */
#pragma once

#include "engine/log/IRestLogger.h"
#include "services/analytics/RevenueReporters.h"

// Declaring the names is enough here because the classes below hold only references; the .cpp file
// includes the full definitions.
class IAppCloudClient;
class IAppStatsClient;
class IGameMetricsClient;

// Money takes its own way to the analytics services, past the events and their switch. A backend that fails loses its
// report, and nobody else notices.

class GameMetricsPurchaseRevenueReporter : public IPurchaseRevenueReporter
{
public:
    GameMetricsPurchaseRevenueReporter(IGameMetricsClient& client, IRestLogger& logger) : client(client), logger(logger)
    {
    }
    void ReportPurchase(DecimalAmount price, const QString& currency, const QString& productId,
                        const QString& receipt) override;

private:
    // Not owned: the client and the logger must outlive the reporter. The same goes for the other
    // reporters below.
    IGameMetricsClient& client;
    IRestLogger& logger;
};

// Sends the price as a floating-point number within a "purchase" event and leaves the receipt out.
class AppCloudPurchaseRevenueReporter : public IPurchaseRevenueReporter
{
public:
    AppCloudPurchaseRevenueReporter(IAppCloudClient& client, IRestLogger& logger) : client(client), logger(logger) {}
    void ReportPurchase(DecimalAmount price, const QString& currency, const QString& productId,
                        const QString& receipt) override;

private:
    IAppCloudClient& client;
    IRestLogger& logger;
};

// Of the purchase reporters that talk to a client, this one passes the receipt on.
class AppStatsPurchaseRevenueReporter : public IPurchaseRevenueReporter
{
public:
    AppStatsPurchaseRevenueReporter(IAppStatsClient& client, IRestLogger& logger) : client(client), logger(logger) {}
    void ReportPurchase(DecimalAmount price, const QString& currency, const QString& productId,
                        const QString& receipt) override;

private:
    IAppStatsClient& client;
    IRestLogger& logger;
};

/// Tells one backend after the other.
class MultiPurchaseRevenueReporter : public IPurchaseRevenueReporter
{
public:
    MultiPurchaseRevenueReporter(IRestLogger& logger, std::vector<IPurchaseRevenueReporter*> backends)
        : logger(logger), backends(std::move(backends))
    {
    }
    void ReportPurchase(DecimalAmount price, const QString& currency, const QString& productId,
                        const QString& receipt) override;

private:
    IRestLogger& logger;
    // Not owned, and called without a null test, so each pointer must be valid for as long as this
    // object is used. The list is fixed at construction, and its order is the order of the calls.
    // An empty list makes ReportPurchase do nothing.
    const std::vector<IPurchaseRevenueReporter*> backends;
};

class AppStatsAdRevenueReporter : public IAdRevenueReporter
{
public:
    AppStatsAdRevenueReporter(IAppStatsClient& client, IRestLogger& logger) : client(client), logger(logger) {}
    void ReportAdRevenue(DecimalAmount amount, const QString& currency, const QString& network,
                         const QString& placementName, const QString& precision) override;

private:
    IAppStatsClient& client;
    IRestLogger& logger;
};

// Both methods lead to one shared function and differ only in the ResourceFlow they give it.
class GameMetricsCurrencyResourceEventReporter : public ICurrencyResourceEventReporter
{
public:
    GameMetricsCurrencyResourceEventReporter(IGameMetricsClient& client, IRestLogger& logger)
        : client(client), logger(logger)
    {
    }
    void ReportSource(CurrencyKey currency, qint64 amount, const QString& itemType, const QString& itemId) override;
    void ReportSink(CurrencyKey currency, qint64 amount, const QString& itemType, const QString& itemId) override;

private:
    IGameMetricsClient& client;
    IRestLogger& logger;
};
