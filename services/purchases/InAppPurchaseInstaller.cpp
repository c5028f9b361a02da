/*
 * Registers the purchase services in the container. The game's installer binds its own catalog,
 * secrets, server calls and store billing, and then runs the core installer, which adds the module
 * factory and the purchase router. Neither of them binds the purchase system or the logger that
 * the factory asks for.
 */
#include "services/purchases/InAppPurchaseInstaller.h"

#include "engine/container/Wire.h"
#include "services/purchases/InAppPurchaseSystem.h"
#include "services/purchases/PurchaseConfig.h"
#include "services/purchases/PurchaseListeners.h"
#include "services/purchases/PurchaseServerApi.h"

void InAppPurchaseCoreInstaller::InstallBindings(Container& container)
{
    // The factory's constructor also takes a validator, a consumer, a localization, the secrets
    // and a billing, so whoever installs the core alone has to bind those himself.
    container.Single<InAppPurchaseFactory>(&Wire<InAppPurchaseFactory>).As<IInAppPurchaseFactory>();
    container.Single<DefaultPurchaseRouter>().As<IPurchaseRouter>();
}

void InAppPurchaseInstaller::InstallBindings(Container& container)
{
    container.Single<IapConfig>().As<IIapStoreSecrets>();
    container.Single<IapResultMapper>(&Wire<IapResultMapper>);
    container.Single<TolvarProductCatalogProvider>(&Wire<TolvarProductCatalogProvider>).As<IProductCatalogProvider>();
    container.Single<TolvarIapLocalization>().As<IIapLocalization>();
    container.Single<TolvarPaymentGatewayUrlBuilder>(&Wire<TolvarPaymentGatewayUrlBuilder>)
        .As<IPaymentGatewayUrlBuilder>();
    container.Single<TolvarUrlLauncher>(&Wire<TolvarUrlLauncher>).As<IUrlLauncher>();
    container.Single<GameServerPurchaseValidator>(&Wire<GameServerPurchaseValidator>).As<IPurchaseValidator>();
    container.Single<GameServerPurchaseConsumer>(&Wire<GameServerPurchaseConsumer>).As<IPurchaseConsumer>();
    container.Single<GameServerPaymentGatewayVerifier>(&Wire<GameServerPaymentGatewayVerifier>)
        .As<IPaymentGatewayVerifier>();
    container.Single<IapDeliveryRefresher>(&Wire<IapDeliveryRefresher>);
    container.Single<PurchaseRevenueListener>(&Wire<PurchaseRevenueListener>);
    container.Single<LocalStoreBilling>(&Wire<LocalStoreBilling>).As<IStoreBilling>();
    InAppPurchaseCoreInstaller::InstallBindings(container);
}
