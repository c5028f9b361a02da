/*
 * Binds the purchase services, wakes their listeners and starts the store without waiting for it.
 * The order matters: bindings first, then listeners, then Initialize. The store's answer arrives
 * later through the subscriptions in BeginInitialize, which belong to the step.
 */
#include "startup/steps/PurchaseSteps.h"

#include "engine/container/Wire.h"
#include "flows/paying/PurchaseFailures.h"
#include "services/purchases/InAppPurchaseInstaller.h"
#include "services/purchases/InAppPurchaseSystem.h"
#include "services/purchases/PurchaseConfig.h"
#include "services/purchases/PurchaseListeners.h"

Task<bool> IapStartupStep::ExecuteAsync()
{
    container
        .Single<TolvarApplicationPauseEvent>([](Container& c) {
            return std::make_unique<TolvarApplicationPauseEvent>(c.Get<GameStateMain>().GetLiveEvents());
        })
        .As<IApplicationPauseEvent>();
    container.Single<InAppPurchaseSystem>(&Wire<InAppPurchaseSystem>).As<IInAppPurchaseSystem>();
    InAppPurchaseInstaller::InstallBindings(container);
    container.Single<PurchaseFailures>(&Wire<PurchaseFailures>);
    // They listen before the store is asked: it may hand over a purchase of the last run at once.
    container.Get<IapDeliveryRefresher>();
    container.Get<PurchaseRevenueListener>();
    container.Get<PurchaseFailures>();
    BeginInitialize(container.Get<IInAppPurchaseSystem>());
    return Done(true);
}

void IapStartupStep::BeginInitialize(IInAppPurchaseSystem& iap)
{
    // A store that is already up needs neither a second start nor the subscriptions.
    if (iap.IsInitialized())
        return;
    // Both subscriptions are made before Initialize, so an answer given during that call is heard,
    // too. The first answer of either kind clears both: after a success, a later failure shows no
    // toast.
    answers += iap.Initialized().Subscribe([this] {
        answers.Clear();
        logger.Info(QStringLiteral("[IAP] IAP initialized."));
    });
    answers += iap.InitializeFailed().Subscribe([this](const InitializeFailedEventArgs&) {
        answers.Clear();
        logger.Warn(QStringLiteral("[IAP] IAP store failed to initialize; continuing without it."));
        const QString store = container.Get<IStoreTargetSelector>().GetStore().Name;
        toast.Show(container.Get<IIapLocalization>().GetInitFailedMessage(store), true);
    });
    iap.Initialize();
}
