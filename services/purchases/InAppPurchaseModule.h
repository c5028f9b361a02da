#pragma once

#include "engine/log/IRestLogger.h"
#include "services/purchases/PurchasePorts.h"

/// Speaks with one store. It never throws to its owner: what became of a purchase is told by the events.
class InAppPurchaseModule
{
public:
    InAppPurchaseModule(IPurchaseValidator& validator, IRestLogger& logger) : Validator(validator), Logger(logger) {}
    virtual ~InAppPurchaseModule() { life.Cancel(); }
    InAppPurchaseModule(const InAppPurchaseModule&) = delete;

    Event<const InitializeFailedEventArgs&> InitializeFailed;
    Event<const PurchaseFailedEventArgs&> PurchaseFailed;
    Event<> Initialized;
    Event<const PurchaseSucceededEventArgs&> PurchaseSucceeded;
    Event<const ReceiptValidatingEventArgs&> ReceiptValidating;
    Event<const PurchaseDeferredEventArgs&> PurchaseDeferred;

    bool IsInitialized() const { return isInitialized; }
    /// Does nothing once the store is connected.
    void Initialize(const Products& products);

    virtual void Purchase(PurchaseRequestData request) = 0;
    virtual QString GetLocalizedPriceString(const QString& productId) const = 0;
    virtual float GetLocalizedPrice(const QString& productId) const = 0;
    virtual void Disconnect() = 0;
    /// The last call: no answer of the store reaches the module any more.
    virtual void Destroy() = 0;

protected:
    virtual void DoInitialize(const Products& products) = 0;
    virtual void HandleValidationSucceeded(const PurchaseValidationResult& result);
    virtual void HandleValidationFailed(const PurchaseValidationResult& result);

    virtual void RaiseInitializeFailed(const InitializeFailedEventArgs& args);
    virtual void RaisePurchaseFailed(const PurchaseFailedEventArgs& args);
    virtual void RaiseInitialized();
    virtual void RaisePurchaseSucceeded(const PurchaseSucceededEventArgs& args);
    virtual void RaiseReceiptValidating(const ReceiptValidatingEventArgs& args);
    virtual void RaisePurchaseDeferred(const PurchaseDeferredEventArgs& args);

    /// Shows the server what was bought just now, and goes on with its verdict.
    Task<> ValidateAndFinishAsync(PurchaseReceipt receipt, CancellationToken token);
    /// The same for a purchase of an earlier run, without events: the caller goes on by himself.
    Task<PurchaseValidationResult> ValidateRecoveredAsync(PurchaseReceipt receipt, CancellationToken token);

    void SetInitialized(bool value) { isInitialized = value; }

    IPurchaseValidator& Validator;
    IRestLogger& Logger;
    CancellationSource life;

private:
    bool isInitialized = false;
};
