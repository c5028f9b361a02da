#pragma once

#include "foundation/popups/toast/ToastService.h"
#include "server/payments/FreshFacts.h"
#include "services/purchases/IInAppPurchaseSystem.h"

#include <list>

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

/// Tells the player once that nothing came of a purchase, wherever he stands. A screen may say it in its own way.
class PurchaseFailures
{
public:
    static inline const QString PENDING_TOAST = QStringLiteral(
        "پرداخت انجام شد؛ خرید تو به‌زودی به حسابت اضافه می‌شود");
    static inline const QString STORE_CANCELED_TOAST = QStringLiteral("خرید لغو شد");
    static inline const QString STORE_FAIL_TOAST = QStringLiteral("خرید انجام نشد");

    PurchaseFailures(IInAppPurchaseSystem& iap, IToastService& toasts);

    /// True when it has told the player, or there is nothing to tell.
    using Teller = std::function<bool(const PurchaseFailedEventArgs&)>;
    /// Who came last stands in front, and is asked first.
    [[nodiscard]] Subscription TellBy(Teller teller);

private:
    void Tell(const PurchaseFailedEventArgs& args);

    IToastService& toasts;
    std::shared_ptr<std::list<Teller>> tellers = std::make_shared<std::list<Teller>>();
    Subscription failures;
};
