/*
 * Reacts to the outcome of purchases: one listener has the balances fetched anew, the other
 * reports the revenue. Both subscribe in their constructors, and neither waits for the other. Only
 * the refresher also hears of failed purchases.
 */
#include "services/purchases/PurchaseListeners.h"

#include "foundation/text/TextUtility.h"

IapDeliveryRefresher::IapDeliveryRefresher(IInAppPurchaseSystem& iap, FreshFacts& facts, IRestLogger& logger)
    : facts(facts), logger(logger)
{
    deliveries += iap.PurchaseSucceeded().Subscribe(
        [this](const PurchaseSucceededEventArgs& args) { Forget(RefreshAsync(args.ProductId, args.Recovered)); });
    deliveries += iap.PurchaseFailed().Subscribe([this](const PurchaseFailedEventArgs& args) {
        // Without an answer the goods may have come all the same; a definite failure leaves the
        // facts as they are.
        if (args.Indeterminate)
            this->facts.Outdate(DELIVERED, true);
    });
}

Task<> IapDeliveryRefresher::RefreshAsync(QString productId, bool recovered)
{
    // Marked before the check below, so that a delivery during a running round is not missed: the
    // second of two marks the facts and returns, while the first goes on waiting and writes the
    // log line.
    facts.Outdate(DELIVERED);
    if (std::exchange(refreshing, true))
        co_return; // The running round is followed by another.
    co_await facts.UntilFreshAsync(DELIVERED);
    refreshing = false;
    logger.Info(QStringLiteral("[IAP] balances refreshed after delivery (product=%1, recovered=%2)")
                    .arg(productId, TrueOrFalse(recovered)));
}

PurchaseRevenueListener::PurchaseRevenueListener(IInAppPurchaseSystem& iap, IAnalyticsReporter& analytics,
                                                 IRestLogger& logger)
    : analytics(analytics),
      logger(logger),
      deliveries(iap.PurchaseSucceeded().Subscribe(
          [this](const PurchaseSucceededEventArgs& args) { OnPurchaseSucceeded(args); }))
{
}

void PurchaseRevenueListener::OnPurchaseSucceeded(const PurchaseSucceededEventArgs& args)
{
    // A price of 0 is not reported either; the log shows a missing price as empty text.
    if (args.Price && args.Price->Units > 0 && args.Currency)
        analytics.ReportPurchase(*args.Price, *args.Currency, args.ProductId, args.Receipt);
    else
        logger.Warn(
            QStringLiteral("[PurchaseRevenueListener] Purchase succeeded with no usable price/currency attached "
                           "(productId=%1, price=%2); skipping revenue report")
                .arg(args.ProductId, args.Price ? args.Price->ToString() : QString()));
}
