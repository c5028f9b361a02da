#include "services/purchases/InAppPurchaseInstaller.h"

#include "services/purchases/InAppPurchaseSystem.h"
#include "services/purchases/PurchaseConfig.h"
#include "services/purchases/PurchaseListeners.h"
#include "services/purchases/PurchaseServerApi.h"

void InAppPurchaseCoreInstaller::InstallBindings(Container& container)
{
    container
        .Single<InAppPurchaseFactory, IPurchaseValidator, IPurchaseConsumer, IRestLogger, IIapLocalization,
                IIapStoreSecrets, IStoreBilling>()
        .As<IInAppPurchaseFactory>();
    container.Single<DefaultPurchaseRouter>().As<IPurchaseRouter>();
}

void InAppPurchaseInstaller::InstallBindings(Container& container)
{
    container.Single<IapConfig>().As<IIapStoreSecrets>();
    container.Single<IapResultMapper, IRestLogger>();
    container.Single<TolvarProductCatalogProvider, IapConfig, ShopService, IRestLogger>().As<IProductCatalogProvider>();
    container.Single<TolvarIapLocalization>().As<IIapLocalization>();
    container.Single<TolvarPaymentGatewayUrlBuilder, IapConfig>().As<IPaymentGatewayUrlBuilder>();
    container.Single<TolvarUrlLauncher, IPlatform>().As<IUrlLauncher>();
    container.Single<GameServerPurchaseValidator, RpcServices, IapResultMapper>().As<IPurchaseValidator>();
    container.Single<GameServerPurchaseConsumer, RpcServices>().As<IPurchaseConsumer>();
    container.Single<GameServerPaymentGatewayVerifier, RpcServices, IapResultMapper>().As<IPaymentGatewayVerifier>();
    container.Single<IapDeliveryRefresher, IInAppPurchaseSystem, FreshFacts, IRestLogger>();
    container.Single<PurchaseRevenueListener, IInAppPurchaseSystem, IAnalyticsReporter, IRestLogger>();
    container.Single<LocalStoreBilling, IHttp, GameServerEndpoint, IPreferences>().As<IStoreBilling>();
    InAppPurchaseCoreInstaller::InstallBindings(container);
}
