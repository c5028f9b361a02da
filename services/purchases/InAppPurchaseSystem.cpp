/*
 * Connects the build's store, starts purchases in it and repeats the module's events to the game.
 * InitializeAsync creates the module, loads the catalog and connects; PurchaseAsync asks the
 * router and then hands the request to the module. Events raised on another thread are queued for
 * the main one. Work that waits checks the life token before it touches the system again.
 */
#include "services/purchases/InAppPurchaseSystem.h"

#include "foundation/tasks/JobQueues.h"

std::unique_ptr<InAppPurchaseModule> InAppPurchaseFactory::Create(const AppStore& store)
{
    // Stores are compared by address, so the caller must pass AppStore::Myket itself; a copy with
    // equal fields is refused.
    if (&store != &AppStore::Myket)
        throw InvalidAppStoreException();
    return std::make_unique<MyketIAPModule>(validator, consumer, logger, localization, secrets.MyketPublicKey(),
                                            secrets.DeveloperPayload(), billing);
}

InAppPurchaseSystem::~InAppPurchaseSystem()
{
    // Cancelling comes first, so that waiting coroutines and queued events stop. The links go
    // next, so that nothing the module raises while it shuts down is passed on.
    life.Cancel();
    links.Clear();
    if (!currentModule)
        return;
    currentModule->Disconnect();
    currentModule->Destroy();
}

void InAppPurchaseSystem::OnMainThread(std::function<void()> action)
{
    if (std::this_thread::get_id() == mainThread)
        return action();
    EngineMainThreadDispatcher::Enqueue([alive = life.Token(), action = std::move(action)] {
        if (!alive.IsCancelled())
            action();
    });
}

template <class... Args>
void InAppPurchaseSystem::PassOn(Event<Args...>& from, Event<Args...>& to)
{
    // The arguments are captured by value: the action may run later on the main thread, when the
    // references that the module raised with are no longer valid.
    links += from.Subscribe([this, &to](Args... args) { OnMainThread([&to, args...] { to.Raise(args...); }); });
}

std::unique_ptr<InAppPurchaseModule> InAppPurchaseSystem::CreateModule(const AppStore& store)
{
    std::unique_ptr<InAppPurchaseModule> module = factory.Create(store);
    PassOn(module->InitializeFailed, initializeFailed);
    PassOn(module->Initialized, initialized);
    PassOn(module->PurchaseFailed, purchaseFailed);
    PassOn(module->PurchaseSucceeded, purchaseSucceeded);
    PassOn(module->ReceiptValidating, receiptValidating);
    return module;
}

Task<> InAppPurchaseSystem::InitializeAsync()
{
    const CancellationToken alive = life.Token();
    try
    {
        // Module and catalog are kept once obtained, so a call after a failure repeats only the
        // step still missing and then connects.
        if (!currentModule)
        {
            appStore = &storeTargetSelector.GetStore();
            currentModule = CreateModule(*appStore);
        }
        if (!products)
        {
            Products loaded = co_await catalog.GetPaidProductsAsync({});
            alive.ThrowIfCancelled();
            products = std::move(loaded);
        }
        currentModule->Initialize(*products);
    }
    catch (...)
    {
        alive.ThrowIfCancelled();
        logger.Error(std::current_exception(),
                     QStringLiteral("[IAP] Initialization failed; the store is unavailable this session"));
        initializeFailed.Raise({});
    }
}

Task<> InAppPurchaseSystem::PurchaseAsync(PurchaseRequestData request)
{
    const CancellationToken alive = life.Token();
    try
    {
        const AppStore* store = co_await router.ResolveStoreAsync(request, appStore, {});
        alive.ThrowIfCancelled();
        // A purchase without a connection is not kept for later: a reconnect is started, and this
        // request fails at once.
        if (!IsInitialized())
        {
            logger.Error(QStringLiteral("[IAP] No initialized module for purchase; reconnecting for the next attempt"));
            Initialize();
            purchaseFailed.Raise({.ProductId = request.ProductId});
            co_return;
        }
        logger.Info("[IAP] Purchasing " + request.ProductId + " via " + store->Name);
        currentModule->Purchase(request);
    }
    catch (...)
    {
        alive.ThrowIfCancelled();
        logger.Error(std::current_exception(), QStringLiteral("[IAP] Purchase processing failed"));
        purchaseFailed.Raise({.ProductId = request.ProductId});
    }
}

QString InAppPurchaseSystem::GetLocalizedPriceString(const QString& productId) const
{
    return currentModule ? currentModule->GetLocalizedPriceString(productId) : QString();
}

float InAppPurchaseSystem::GetLocalizedPrice(const QString& productId) const
{
    return currentModule ? currentModule->GetLocalizedPrice(productId) : 0;
}

void InAppPurchaseSystem::Disconnect()
{
    if (currentModule)
        currentModule->Disconnect();
}
