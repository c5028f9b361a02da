/*
 * Keeps what the game reports to analytics, events as they are and money as lines of text, so that
 * a test can compare whole lists.
 */
#pragma once

#include "services/analytics/AnalyticsReporter.h"

#include <QStringList>

class FakeAnalytics : public IAnalyticsReporter
{
public:
    std::vector<AnalyticsEvent> events;
    QStringList purchases;
    QStringList adRevenue;

    void Track(AnalyticsEvent event) override { events.push_back(std::move(event)); }
    void ReportPurchase(DecimalAmount price, const QString& currency, const QString& productId, const QString&) override
    {
        /* Gives, for example, "22000 IRR Bundle_1". The unnamed last argument is left out of the
           line. */
        purchases << QStringList{price.ToString(), currency, productId}.join(' ');
    }
    void ReportAdRevenue(DecimalAmount amount, const QString& currency, const QString& network, const QString&,
                         const QString&) override
    {
        adRevenue << QStringList{amount.ToString(), currency, network}.join(' ');
    }
};
