#pragma once

#include "services/analytics/AnalyticsEvent.h"

#include <vector>

/// Money as it was written: 12.50 is 1250 units with 2 places.
struct DecimalAmount
{
    qint64 Units = 0;
    int Places = 0;
    QString ToString() const;
    /// The same money in units of so many places, cut off, never rounded. Throws when the number is too large.
    qint64 In(int places) const;
};

/// Where every part of the game tells what happened.
class IAnalyticsReporter
{
public:
    virtual ~IAnalyticsReporter() = default;
    virtual void Track(AnalyticsEvent analyticsEvent) = 0;
    virtual void ReportPurchase(DecimalAmount price, const QString& currency, const QString& productId,
                                const QString& receipt) = 0;
    virtual void ReportAdRevenue(DecimalAmount amount, const QString& currency, const QString& network,
                                 const QString& placementName, const QString& precision) = 0;
};

/// Stands in from the first moment and keeps the events until the real reporter is there. Revenue is never kept: told
/// late, it would count for the wrong session.
class DeferredAnalyticsReporter : public IAnalyticsReporter
{
public:
    static constexpr std::size_t MAX_BUFFERED = 64;

    void Track(AnalyticsEvent analyticsEvent) override;
    void ReportPurchase(DecimalAmount price, const QString& currency, const QString& productId,
                        const QString& receipt) override;
    void ReportAdRevenue(DecimalAmount amount, const QString& currency, const QString& network,
                         const QString& placementName, const QString& precision) override;
    /// Null goes back to keeping.
    void SetTarget(IAnalyticsReporter* value);

private:
    std::vector<AnalyticsEvent> buffered;
    IAnalyticsReporter* target = nullptr;
};
