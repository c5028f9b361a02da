/*
 * Declares the purchase module for the phone engine's stores and the listener through which the
 * engine answers it. The listener knows nothing of the module and only raises events, which the
 * module subscribes to and passes on in the base class's terms. The store's controller and
 * extensions are shared by all modules of the program, while the listener, the products and the
 * subscriptions belong to one.
 */
#pragma once

#include "services/purchases/EnginePurchasing.h"
#include "services/purchases/InAppPurchaseModule.h"

/// Turns the engine's calls into events.
class EngineIapStoreListener : public IEnginePurchasingListener
{
public:
    Event<int> InitializeFailed;
    Event<const OfferedProduct&, PurchaseFailureReason> PurchaseFailed;
    Event<IEngineStoreController&, IEngineStoreExtensions&> Initialized;
    Event<const OfferedProduct&, const QString&> PurchaseSucceeded; // with its receipt

    void OnInitializeFailed(int reason) override { InitializeFailed.Raise(reason); }
    // Raises PurchaseSucceeded unless the purchase is deferred; its return value tells the engine
    // whether to come back with it.
    PurchaseProcessing ProcessPurchase(const OfferedProduct& product) override;
    void OnPurchaseFailed(const OfferedProduct& product, PurchaseFailureReason reason) override
    {
        PurchaseFailed.Raise(product, reason);
    }
    void OnInitialized(IEngineStoreController& controller, IEngineStoreExtensions& extensions) override;
    // The message is dropped, so both forms end in the same event.
    void OnInitializeFailed(int reason, const QString&) override { InitializeFailed.Raise(reason); }

private:
    // Null until OnInitialized, and afterwards too on stores other than Google's.
    IGooglePlayExtensions* googlePlay = nullptr;
};

/// For Apple's and Google's stores. No build is sold there yet, and the server cannot deliver what they sell: a
/// purchase always ends as failed.
class EngineInAppPurchaseModule : public InAppPurchaseModule
{
public:
    EngineInAppPurchaseModule(IPurchaseValidator& validator, IRestLogger& logger, IEnginePurchasing& purchasing);

    void Purchase(PurchaseRequestData request) override;
    QString GetLocalizedPriceString(const QString& productId) const override;
    float GetLocalizedPrice(const QString& productId) const override;
    // IEnginePurchasing has no call that closes the store, so there is nothing to do here or in
    // Destroy.
    void Disconnect() override {}
    void Destroy() override {}
    bool IsPurchasedProductDeferred(const QString& productId) const;

protected:
    void DoInitialize(const Products& products) override;
    void HandleValidationSucceeded(const PurchaseValidationResult& result) override;

private:
    void OnInitialized(IEngineStoreController& controller, IEngineStoreExtensions& extensions);
    void OnPurchaseSucceeded(const OfferedProduct& product, const QString& receipt);
    void OnDeferredPurchase(const OfferedProduct& product);
    /// "$ 1.99"
    static QString NormalizePriceString(const OfferedProduct& product);
    // Null while there is no controller or when the store doesn't list the id, so every caller has
    // to check.
    static const OfferedProduct* Find(const QString& productId);

    const QString productNameAppleSubscription;
    const QString productNameGooglePlaySubscription;
    // The engine gives them once for the whole program.
    static inline IEngineStoreController* storeController = nullptr;
    // Set together with the controller and not cleared when a module goes, so a later module can
    // see prices before its own initialization is done.
    static inline IEngineStoreExtensions* storeExtensionProvider = nullptr;

    IEnginePurchasing& purchasing;
    // The engine gets a reference to this member in DoInitialize, so it must stay at its address.
    EngineIapStoreListener storeListener;
    Products products;
    // Declared after the listener and therefore destroyed before it, while the events they belong
    // to still exist.
    Subscriptions links;
};
