#pragma once

#include "services/economy/WalletService.h"
#include "services/purchases/IInAppPurchaseSystem.h"
#include "services/shop/ShopService.h"

/// Brings balances and shop up to date after a delivery. Deliveries that come meanwhile share one more round.
class IapDeliveryRefresher
{
public:
    IapDeliveryRefresher(IInAppPurchaseSystem& iap, WalletService& wallet, ShopService& shopService,
                         IRestLogger& logger);
    ~IapDeliveryRefresher();
    void Dispose();

private:
    Task<> RefreshAsync(QString productId, bool recovered);
    Task<> RunPassesAsync();

    WalletService& wallet;
    ShopService& shopService;
    IRestLogger& logger;
    CancellationSource cts;
    CancellationSource life;
    bool refreshing = false;
    bool refreshQueued = false;
    Subscription deliveries;
};

/// Tells the analytics services what was paid.
class PurchaseRevenueListener
{
public:
    PurchaseRevenueListener(IInAppPurchaseSystem& iap, IAnalyticsReporter& analytics, IRestLogger& logger);
    void Dispose() { deliveries.Detach(); }

private:
    void OnPurchaseSucceeded(const PurchaseSucceededEventArgs& args);

    IAnalyticsReporter& analytics;
    IRestLogger& logger;
    Subscription deliveries;
};
