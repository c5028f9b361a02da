/*
 * Declares the system through which the game buys, the factory that builds the store module, and
 * the router that picks a store for a purchase. The system creates its module on the first
 * initialization and keeps it. Its own events follow the module's, so listeners can subscribe
 * before a module exists. Initialize and Purchase return at once, and their outcome is told by
 * those events.
 */
#pragma once

#include "services/purchases/MyketIAPModule.h"

#include <thread>

class IInAppPurchaseFactory
{
public:
    virtual ~IInAppPurchaseFactory() = default;
    /// Throws `InvalidAppStoreException` for a store that this build cannot sell through.
    virtual std::unique_ptr<InAppPurchaseModule> Create(const AppStore& store) = 0;
};
// Keeps references only and hands most of them on to the module, so the services must outlive both
// the factory and the modules it made.
class InAppPurchaseFactory : public IInAppPurchaseFactory
{
public:
    InAppPurchaseFactory(IPurchaseValidator& validator, IPurchaseConsumer& consumer, IRestLogger& logger,
                         IIapLocalization& localization, IIapStoreSecrets& secrets, IStoreBilling& billing)
        : validator(validator),
          consumer(consumer),
          logger(logger),
          localization(localization),
          secrets(secrets),
          billing(billing)
    {
    }
    std::unique_ptr<InAppPurchaseModule> Create(const AppStore& store) override;

private:
    IPurchaseValidator& validator;
    IPurchaseConsumer& consumer;
    IRestLogger& logger;
    IIapLocalization& localization;
    IIapStoreSecrets& secrets;
    IStoreBilling& billing;
};

/// Chooses the store for one purchase.
class IPurchaseRouter
{
public:
    virtual ~IPurchaseRouter() = default;
    virtual Task<const AppStore*> ResolveStoreAsync(PurchaseRequestData request, const AppStore* primary,
                                                    CancellationToken token) = 0;
};
// Ignores the request and answers with the primary store. That is null until the system's first
// initialization has chosen one.
class DefaultPurchaseRouter : public IPurchaseRouter
{
public:
    Task<const AppStore*> ResolveStoreAsync(PurchaseRequestData, const AppStore* primary, CancellationToken) override
    {
        return Done(primary);
    }
};

/// Owns the module of the build's store, and passes on what it tells.
class InAppPurchaseSystem : public IInAppPurchaseSystem
{
public:
    InAppPurchaseSystem(IInAppPurchaseFactory& factory, IProductCatalogProvider& catalog,
                        IStoreTargetSelector& storeTargetSelector, IPurchaseRouter& router, IRestLogger& logger)
        : factory(factory), catalog(catalog), storeTargetSelector(storeTargetSelector), router(router), logger(logger)
    {
    }
    ~InAppPurchaseSystem() override;

    // True only when there is a module, so code that has checked this may use currentModule.
    bool IsInitialized() const override { return currentModule && currentModule->IsInitialized(); }
    Event<const PurchaseSucceededEventArgs&>& PurchaseSucceeded() override { return purchaseSucceeded; }
    Event<const PurchaseFailedEventArgs&>& PurchaseFailed() override { return purchaseFailed; }
    Event<>& Initialized() override { return initialized; }
    Event<const InitializeFailedEventArgs&>& InitializeFailed() override { return initializeFailed; }
    Event<const ReceiptValidatingEventArgs&>& ReceiptValidating() override { return receiptValidating; }

    void Initialize() override { Forget(InitializeAsync()); }
    // The request is moved into the coroutine, which may still be waiting for the router after
    // this call has returned.
    void Purchase(PurchaseRequestData request) override { Forget(PurchaseAsync(std::move(request))); }
    QString GetLocalizedPriceString(const QString& productId) const override;
    float GetLocalizedPrice(const QString& productId) const override;
    void Disconnect() override;
    const AppStore* GetAppStore() const override { return appStore; }

private:
    Task<> InitializeAsync();
    Task<> PurchaseAsync(PurchaseRequestData request);
    std::unique_ptr<InAppPurchaseModule> CreateModule(const AppStore& store);
    void OnMainThread(std::function<void()> action);
    /// Lets our event follow the module's.
    template <class... Args>
    void PassOn(Event<Args...>& from, Event<Args...>& to);

    Event<const PurchaseSucceededEventArgs&> purchaseSucceeded;
    Event<const PurchaseFailedEventArgs&> purchaseFailed;
    Event<> initialized;
    Event<const InitializeFailedEventArgs&> initializeFailed;
    Event<const ReceiptValidatingEventArgs&> receiptValidating;

    IInAppPurchaseFactory& factory;
    IProductCatalogProvider& catalog;
    IStoreTargetSelector& storeTargetSelector;
    IPurchaseRouter& router;
    IRestLogger& logger;

    // Taken at construction, so the system must be created on the main thread: OnMainThread
    // compares against this id.
    const std::thread::id mainThread = std::this_thread::get_id();
    const AppStore* appStore = nullptr;
    // Empty until the catalog has been loaded once. Later connections use the same list.
    std::optional<Products> products;
    // Declared after the events and before the links: members are destroyed in reverse, so the
    // subscriptions go before the module, and the module before the events they raise.
    std::unique_ptr<InAppPurchaseModule> currentModule;
    Subscriptions links;
    CancellationSource life;
};
