/*
 * Carries a receipt to the validator and turns the outcome into events for the owner. A fresh
 * purchase goes through ValidateAndFinishAsync, which hands the verdict to overridable handlers; a
 * leftover goes through ValidateRecoveredAsync, which only returns it. Both copy the life token
 * before they wait and check it afterwards, because the destructor cancels life and a resumed
 * coroutine must not touch a module that is gone.
 */
#include "services/purchases/InAppPurchaseModule.h"

void InAppPurchaseModule::Initialize(const Products& products)
{
    // The derived class sets the flag when its store answers, so a second call before that answer
    // reaches DoInitialize again.
    if (!isInitialized)
        DoInitialize(products);
}

Task<> InAppPurchaseModule::ValidateAndFinishAsync(PurchaseReceipt receipt, CancellationToken token)
{
    const CancellationToken alive = life.Token();
    try
    {
        RaiseReceiptValidating({receipt.ProductId, receipt.Token});
        const PurchaseValidationResult result = co_await Validator.ValidateAsync(receipt, token);
        alive.ThrowIfCancelled();
        if (result.Success)
            HandleValidationSucceeded(result);
        else
            HandleValidationFailed(result);
    }
    catch (const Cancelled&)
    {
        // The cancellation may come from the validator or go with the end of the module. In the
        // second case this throws again, before the logger or an event is touched.
        alive.ThrowIfCancelled();
        Logger.Warn("[IAP] Validation canceled for " + receipt.ProductId + "; the purchase stays owned for recovery");
        RaisePurchaseFailed({.ProductId = receipt.ProductId, .Indeterminate = true});
    }
    catch (...)
    {
        alive.ThrowIfCancelled();
        Logger.Error(std::current_exception(),
                     "[IAP] Validation threw for " + receipt.ProductId + "; the purchase stays owned for recovery");
        RaisePurchaseFailed({.ProductId = receipt.ProductId, .Indeterminate = true});
    }
}

Task<PurchaseValidationResult> InAppPurchaseModule::ValidateRecoveredAsync(PurchaseReceipt receipt,
                                                                           CancellationToken token)
{
    const CancellationToken alive = life.Token();
    try
    {
        const PurchaseValidationResult result = co_await Validator.ValidateAsync(receipt, token);
        alive.ThrowIfCancelled();
        co_return result;
    }
    catch (const Cancelled&)
    {
        alive.ThrowIfCancelled();
        Logger.Warn("[IAP] Recovery validation canceled for " + receipt.ProductId +
                    "; leaving it owned to retry next launch");
    }
    catch (...)
    {
        alive.ThrowIfCancelled();
        Logger.Error(std::current_exception(), "[IAP] Recovery validation threw for " + receipt.ProductId +
                                                   "; leaving it owned to retry next launch");
    }
    // Reached only when validation broke off. No verdict is filled in: the caller gets the product
    // and the token, with the other fields at their defaults.
    co_return {.ProductId = receipt.ProductId, .Token = receipt.Token};
}

// Here approval is the end of the purchase. A store that must consume first overrides this and
// raises the success later.
void InAppPurchaseModule::HandleValidationSucceeded(const PurchaseValidationResult& result)
{
    RaisePurchaseSucceeded({.ProductId = result.ProductId});
}

void InAppPurchaseModule::HandleValidationFailed(const PurchaseValidationResult& result)
{
    RaisePurchaseFailed({.ProductId = result.ProductId, .Indeterminate = result.Indeterminate});
}

void InAppPurchaseModule::RaiseInitializeFailed(const InitializeFailedEventArgs& args)
{
    Logger.Info(QStringLiteral("[IAP] Initialization failed"));
    InitializeFailed.Raise(args);
}

void InAppPurchaseModule::RaisePurchaseFailed(const PurchaseFailedEventArgs& args)
{
    Logger.Info("[IAP] Purchase failed: " + args.ProductId);
    PurchaseFailed.Raise(args);
}

void InAppPurchaseModule::RaiseInitialized()
{
    Logger.Info(QStringLiteral("[IAP] Initialized"));
    Initialized.Raise();
}

void InAppPurchaseModule::RaisePurchaseSucceeded(const PurchaseSucceededEventArgs& args)
{
    Logger.Info("[IAP] Purchase succeeded: " + args.ProductId);
    PurchaseSucceeded.Raise(args);
}

void InAppPurchaseModule::RaiseReceiptValidating(const ReceiptValidatingEventArgs& args)
{
    Logger.Debug("[IAP] Receipt validating: " + args.ProductId);
    ReceiptValidating.Raise(args);
}

void InAppPurchaseModule::RaisePurchaseDeferred(const PurchaseDeferredEventArgs& args)
{
    PurchaseDeferred.Raise(args);
}
