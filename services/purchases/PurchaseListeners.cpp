#include "services/purchases/PurchaseListeners.h"

#include "foundation/text/TextUtility.h"

IapDeliveryRefresher::IapDeliveryRefresher(IInAppPurchaseSystem& iap, WalletService& wallet, ShopService& shopService,
                                           IRestLogger& logger)
    : wallet(wallet),
      shopService(shopService),
      logger(logger),
      deliveries(iap.PurchaseSucceeded().Subscribe(
          [this](const PurchaseSucceededEventArgs& args) { Forget(RefreshAsync(args.ProductId, args.Recovered)); }))
{
}

IapDeliveryRefresher::~IapDeliveryRefresher()
{
    life.Cancel();
    Dispose();
}

void IapDeliveryRefresher::Dispose()
{
    deliveries.Detach();
    cts.Cancel();
}

Task<> IapDeliveryRefresher::RefreshAsync(QString productId, bool recovered)
{
    if (refreshing)
    {
        refreshQueued = true;
        co_return;
    }
    refreshing = true;
    const CancellationToken alive = life.Token();
    try
    {
        co_await RunPassesAsync();
        alive.ThrowIfCancelled();
        logger.Info(QStringLiteral("[IAP] balances refreshed after delivery (product=%1, recovered=%2)")
                        .arg(productId, TrueOrFalse(recovered)));
    }
    catch (const Cancelled&)
    {
        alive.ThrowIfCancelled();
        logger.Debug("[IAP] post-delivery refresh canceled (product=" + productId + ")");
    }
    catch (...)
    {
        alive.ThrowIfCancelled();
        logger.Error(std::current_exception(), "[IAP] post-delivery refresh failed (product=" + productId + ")");
    }
    refreshing = false;
}

Task<> IapDeliveryRefresher::RunPassesAsync()
{
    const CancellationToken token = cts.Token();
    do
    {
        refreshQueued = false;
        co_await wallet.RefreshWithRetryAsync(token);
        token.ThrowIfCancelled();
        co_await shopService.RefreshAsync(token);
        token.ThrowIfCancelled();
    }
    while (refreshQueued);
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
    if (args.Price && args.Price->Units > 0 && args.Currency)
        analytics.ReportPurchase(*args.Price, *args.Currency, args.ProductId, args.Receipt);
    else
        logger.Warn(
            QStringLiteral("[PurchaseRevenueListener] Purchase succeeded with no usable price/currency attached "
                           "(productId=%1, price=%2); skipping revenue report")
                .arg(args.ProductId, args.Price ? args.Price->ToString() : QString()));
}
