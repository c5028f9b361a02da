#pragma once

#include "foundation/popups/toast/IToastService.h"
#include "services/purchases/IInAppPurchaseSystem.h"

#include <list>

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
