/*
 * Turns a failed in-app purchase into at most one message: the registered tellers are asked newest
 * first, and a toast is the fallback when none of them returns true.
 */
#include "flows/paying/PurchaseFailures.h"

PurchaseFailures::PurchaseFailures(IInAppPurchaseSystem& iap, IToastService& toasts)
    : toasts(toasts),
      failures(iap.PurchaseFailed().Subscribe([this](const PurchaseFailedEventArgs& args) { Tell(args); }))
{
}

Subscription PurchaseFailures::TellBy(Teller teller)
{
    const auto place = tellers->insert(tellers->begin(), std::move(teller));
    // Shares ownership of the list, so ending the subscription works even after this object is
    // gone.
    return Subscription([tellers = tellers, place] { tellers->erase(place); });
}

void PurchaseFailures::Tell(const PurchaseFailedEventArgs& args)
{
    const std::list<Teller> asked = *tellers; // Telling it may close a screen.
    for (const Teller& teller : asked)
        if (teller(args))
            return;
    if (args.Recovered)
        return; // The player did nothing just now.
    if (args.Indeterminate)
        toasts.Show(PENDING_TOAST, ToastType::Info);
    else
        toasts.Show(args.UserCancelled ? STORE_CANCELED_TOAST : STORE_FAIL_TOAST, ToastType::Error);
}
