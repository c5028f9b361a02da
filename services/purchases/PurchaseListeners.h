#pragma once

#include "server/payments/FreshFacts.h"
#include "services/purchases/IInAppPurchaseSystem.h"

/// Brings balances, shop and packs up to date after a delivery. Deliveries that come meanwhile share one more round.
/// One of which nobody knows may have come, too.
class IapDeliveryRefresher
{
public:
    IapDeliveryRefresher(IInAppPurchaseSystem& iap, FreshFacts& facts, IRestLogger& logger);
    ~IapDeliveryRefresher() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }
    void Dispose() { deliveries.Clear(); }

private:
    static inline const Facts DELIVERED{Fact::Wallet, Fact::Shop, Fact::Packs};
    Task<> RefreshAsync(QString productId, bool recovered);

    FreshFacts& facts;
    IRestLogger& logger;
    bool refreshing = false;
    Subscriptions deliveries;
    CancellationSource life;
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
