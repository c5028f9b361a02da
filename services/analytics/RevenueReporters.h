#pragma once

#include "services/analytics/AnalyticsReporter.h"
#include "services/currency/Currency.h"

/// Tells the analytics services of one delivered store purchase.
class IPurchaseRevenueReporter
{
public:
    virtual ~IPurchaseRevenueReporter() = default;
    virtual void ReportPurchase(DecimalAmount price, const QString& currency, const QString& productId,
                                const QString& receipt) = 0;
};

/// Tells what one advert earned.
class IAdRevenueReporter
{
public:
    virtual ~IAdRevenueReporter() = default;
    virtual void ReportAdRevenue(DecimalAmount amount, const QString& currency, const QString& network,
                                 const QString& placementName, const QString& precision) = 0;
};

/// Tells where the game's own currencies come from and go to: `ReportSink(CurrencyKey::Coin, 150, "shop", "p1")`.
/// Amounts below 1 are nothing to tell.
class ICurrencyResourceEventReporter
{
public:
    virtual ~ICurrencyResourceEventReporter() = default;
    virtual void ReportSource(CurrencyKey currency, qint64 amount, const QString& itemType, const QString& itemId) = 0;
    virtual void ReportSink(CurrencyKey currency, qint64 amount, const QString& itemType, const QString& itemId) = 0;
};
