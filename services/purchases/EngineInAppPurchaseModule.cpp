/*
 * Connects the engine's purchasing service with the game's purchase events. The engine calls the
 * listener, the listener raises its own events, and the module, subscribed in its constructor,
 * turns them into the base class's events. DoInitialize has to run first; the store's answer then
 * reaches OnInitialized, which makes buying possible. A paid product goes on to receipt
 * validation, and even a valid receipt is reported as a failed purchase here.
 */
#include "services/purchases/EngineInAppPurchaseModule.h"

#include <algorithm>

PurchaseProcessing EngineIapStoreListener::ProcessPurchase(const OfferedProduct& product)
{
    // Asked first, so that a purchase not paid for yet raises no success. Pending makes the engine
    // tell of it again later. On stores without Google Play the pointer is null and the question
    // is skipped.
    if (googlePlay && googlePlay->IsPurchaseDeferred(product))
        return PurchaseProcessing::Pending;
    PurchaseSucceeded.Raise(product, product.Receipt);
    return PurchaseProcessing::Complete;
}

void EngineIapStoreListener::OnInitialized(IEngineStoreController& controller, IEngineStoreExtensions& extensions)
{
    // Stored before the event, so the deferred check already works for whatever the subscribers
    // set off.
    googlePlay = extensions.GooglePlay();
    Initialized.Raise(controller, extensions);
}

EngineInAppPurchaseModule::EngineInAppPurchaseModule(IPurchaseValidator& validator, IRestLogger& logger,
                                                     IEnginePurchasing& purchasing)
    : InAppPurchaseModule(validator, logger), purchasing(purchasing)
{
    // The reason is dropped, because InitializeFailedEventArgs has no field for it.
    links += storeListener.InitializeFailed.Subscribe([this](int) { RaiseInitializeFailed({}); });
    links += storeListener.PurchaseFailed.Subscribe([this](const OfferedProduct& product, PurchaseFailureReason why) {
        // Only the player's own cancelling is told apart: UserCancelled gives true, while
        // PaymentDeclined or Unknown gives false.
        RaisePurchaseFailed({.ProductId = product.Id, .UserCancelled = why == PurchaseFailureReason::UserCancelled});
    });
    links += storeListener.Initialized.Subscribe(
        [this](IEngineStoreController& controller, IEngineStoreExtensions& e) { OnInitialized(controller, e); });
    links += storeListener.PurchaseSucceeded.Subscribe(
        [this](const OfferedProduct& product, const QString& receipt) { OnPurchaseSucceeded(product, receipt); });
}

void EngineInAppPurchaseModule::DoInitialize(const Products& paidProducts)
{
    // Kept beyond this call, because GetLocalizedPriceString falls back on these prices until the
    // store has answered.
    products = paidProducts;
    EnginePurchasingConfiguration configuration;
    // The engine keeps this callback and may call it late. The token is captured by value, so it
    // can be checked without touching `this`.
    configuration.GooglePlayDeferredPurchase = [this, alive = life.Token()](const OfferedProduct& product) {
        if (!alive.IsCancelled())
            OnDeferredPurchase(product);
    };
    for (const Product& product : products)
    {
        // The map stays empty for ordinary products, which have the same id in every store; only
        // subscriptions get names by store.
        configuration.Products.push_back({product.Id, product.Type, {}});
        if (product.Type == ProductKind::Subscription)
            configuration.Products.back().IdsByStore = {{"AppleAppStore", productNameAppleSubscription},
                                                        {"GooglePlay", productNameGooglePlaySubscription}};
    }
    purchasing.Initialize(storeListener, std::move(configuration));
}

void EngineInAppPurchaseModule::OnInitialized(IEngineStoreController& controller, IEngineStoreExtensions& extensions)
{
    // Both pointers are set before the module counts as initialized, so whoever hears
    // RaiseInitialized can ask for prices or buy at once.
    storeController = &controller;
    storeExtensionProvider = &extensions;
    SetInitialized(true);
    RaiseInitialized();
}

void EngineInAppPurchaseModule::Purchase(PurchaseRequestData request)
{
    if (!IsInitialized())
    {
        Logger.Info(QStringLiteral("BuyProductID FAIL. Not initialized."));
        return;
    }
    const OfferedProduct* product = Find(request.ProductId);
    // Find gives null for an id the store doesn't list, so this has to be tested before
    // IsAvailable.
    if (!product || !product->IsAvailable)
    {
        Logger.Info(
            QStringLiteral("BuyProductID: FAIL. Not purchasing product, either is not found or is not available "
                           "for purchase"));
        return;
    }
    Logger.Info("Purchasing product asynchronously: '" + product->Id + "'");
    // The controller can't be null here, since Find would have returned null without it. How the
    // purchase ends comes later through the listener.
    storeController->StartPurchase(*product);
}

void EngineInAppPurchaseModule::OnPurchaseSucceeded(const OfferedProduct& product, const QString& receipt)
{
    PurchaseReceipt shown{AppStore::Apple, product.Id, receipt, {}, {}, {}, 0};
    // Not awaited, so the store's callback returns at once; the outcome is told by events.
    Forget(ValidateAndFinishAsync(std::move(shown), {}));
}

void EngineInAppPurchaseModule::HandleValidationSucceeded(const PurchaseValidationResult& result)
{
    Logger.Error("[IAP] " + result.ProductId +
                 " validated on Apple, but this platform has no consume or grant path; refusing to report a delivery "
                 "that did not happen");
    // Only the product is filled in, so UserCancelled and Indeterminate stay false and listeners
    // see a plain failure.
    RaisePurchaseFailed({.ProductId = result.ProductId});
}

void EngineInAppPurchaseModule::OnDeferredPurchase(const OfferedProduct& product)
{
    Logger.Info("Purchase of " + product.Id + " is deferred");
    // Neither a success nor a failure: the purchase is still open until it is paid.
    RaisePurchaseDeferred({product.Id});
}

bool EngineInAppPurchaseModule::IsPurchasedProductDeferred(const QString& productId) const
{
    const OfferedProduct* product = Find(productId);
    IGooglePlayExtensions* googlePlay = storeExtensionProvider ? storeExtensionProvider->GooglePlay() : nullptr;
    // False also while the store isn't ready, for an unknown product and on stores without Google
    // Play.
    return product && googlePlay && googlePlay->IsPurchaseDeferred(*product);
}

QString EngineInAppPurchaseModule::GetLocalizedPriceString(const QString& productId) const
{
    if (storeController)
    {
        const OfferedProduct* product = Find(productId);
        // Once the store has answered, an id it doesn't list gives an empty text; the catalogue is
        // no longer asked.
        return product ? NormalizePriceString(*product) : QString();
    }
    // The store has not told its prices yet: the catalogue's are in hundredths.
    const auto known = std::ranges::find(products, productId, &Product::Id);
    // A catalogue price of 199 becomes 1.99, without a currency sign.
    return known == products.end() ? QString() : DecimalAmount{known->Price, 2}.ToString();
}

float EngineInAppPurchaseModule::GetLocalizedPrice(const QString& productId) const
{
    const OfferedProduct* product = Find(productId);
    // 0 also means that the product is unknown or the store hasn't answered, so don't read it as
    // free. The way through text works in any locale, as toFloat expects a decimal point.
    return product ? product->LocalizedPrice.ToString().toFloat() : 0;
}

QString EngineInAppPurchaseModule::NormalizePriceString(const OfferedProduct& product)
{
    const QString text = product.LocalizedPriceText.trimmed();
    // Finds where the currency sign ends: in "$1.99" that is index 1, so "$", a space and the
    // amount make "$ 1.99". The amount comes from LocalizedPrice, so the separators in the store's
    // text don't matter.
    const auto end = std::ranges::find_if(text, [](QChar c) { return c.isSpace() || c.isDigit(); });
    return text.left(end - text.begin()) + ' ' + product.LocalizedPrice.ToString();
}

const OfferedProduct* EngineInAppPurchaseModule::Find(const QString& productId)
{
    if (!storeController)
        return nullptr;
    const auto found = std::ranges::find(storeController->All(), productId, &OfferedProduct::Id);
    // Points into the controller's own list, so use it at once and don't keep it. All() must
    // return the same list each time, or the comparison with end() would be meaningless.
    return found == storeController->All().end() ? nullptr : &*found;
}
