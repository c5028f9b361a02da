/*
 * Turns money into text or whole units without floating point, and holds events back until a
 * reporter can take them. While DeferredAnalyticsReporter has no target, Track stores and the
 * revenue calls do nothing; SetTarget then plays the stored events through in order.
 */
#include "services/analytics/AnalyticsReporter.h"

#include <QtNumeric>

#include <stdexcept>
#include <utility>

QString DecimalAmount::ToString() const
{
    // The padding leaves a digit before the point: 5 units with 2 places become 005, then 0.05.
    // The sign goes on last, so that it stands before the zeros.
    QString digits = QString::number(Units < 0 ? -Units : Units).rightJustified(Places + 1, '0');
    if (Places > 0)
        digits.insert(digits.size() - Places, '.');
    return Units < 0 ? '-' + digits : digits;
}

qint64 DecimalAmount::In(int places) const
{
    qint64 units = Units;
    // At most one of the two loops runs: 125 with 1 place becomes 1250 for 2 places, and 1299 with
    // 2 places becomes 12 for 0.
    for (int i = Places; i < places; ++i)
        if (qMulOverflow(units, qint64(10), &units))
            throw std::overflow_error("the amount is too large");
    for (int i = places; i < Places; ++i)
        units /= 10;
    return units;
}

void DeferredAnalyticsReporter::Track(AnalyticsEvent analyticsEvent)
{
    // Once 64 events are kept, later ones are dropped and the earliest stay.
    if (target)
        target->Track(std::move(analyticsEvent));
    else if (buffered.size() < MAX_BUFFERED)
        buffered.push_back(std::move(analyticsEvent));
}

void DeferredAnalyticsReporter::ReportPurchase(DecimalAmount price, const QString& currency, const QString& productId,
                                               const QString& receipt)
{
    if (target)
        target->ReportPurchase(price, currency, productId, receipt);
}

void DeferredAnalyticsReporter::ReportAdRevenue(DecimalAmount amount, const QString& currency, const QString& network,
                                                const QString& placementName, const QString& precision)
{
    if (target)
        target->ReportAdRevenue(amount, currency, network, placementName, precision);
}

void DeferredAnalyticsReporter::SetTarget(IAnalyticsReporter* value)
{
    target = value;
    if (!target)
        return;
    // The buffer is emptied before the replay, so a later target does not get the same events
    // again.
    for (AnalyticsEvent& kept : std::exchange(buffered, {}))
        target->Track(std::move(kept));
}
