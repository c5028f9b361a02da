#pragma once

#include "engine/events/Event.h"
#include "server/accounts/StoreTarget.h"
#include "services/analytics/AnalyticsReporter.h"

#include <optional>

enum class PurchaseType
{
    Normal = 0,
    Subscription = 1,
    LTO = 2,
    Xp = 3,
    Ticket = 4,
    PiggyBank = 5,
};

struct PurchaseRequestData
{
    QString ProductId; // the store's own, a shop product's `Sku`
    PurchaseType purchaseType = PurchaseType::Normal;
};

/// The server has granted what was paid for.
struct PurchaseSucceededEventArgs
{
    QString ProductId;
    bool Recovered = false; // paid in an earlier run of the game, settled now
    QString GrantedCurrency;
    int GrantedAmount = 0;
    std::optional<DecimalAmount> Price;
    std::optional<QString> Currency; // of the price
    QString Receipt;
};
struct PurchaseFailedEventArgs
{
    QString ProductId;
    bool UserCancelled = false;
    bool Recovered = false;
    /// Nobody knows yet how it ended: the purchase may still be delivered, so don't call it lost.
    bool Indeterminate = false;
};
struct PurchaseDeferredEventArgs
{
    QString ProductId;
};
struct InitializeFailedEventArgs
{
};
struct ReceiptValidatingEventArgs
{
    QString ProductId;
    QString Token;
};

/// Buys for real money at the device's app store. Nothing here throws or waits: what became of a purchase is told by
/// the events, always on the main thread.
class IInAppPurchaseSystem
{
public:
    virtual ~IInAppPurchaseSystem() = default;

    virtual bool IsInitialized() const = 0;
    virtual Event<const PurchaseSucceededEventArgs&>& PurchaseSucceeded() = 0;
    virtual Event<const PurchaseFailedEventArgs&>& PurchaseFailed() = 0;
    virtual Event<>& Initialized() = 0;
    virtual Event<const InitializeFailedEventArgs&>& InitializeFailed() = 0;
    /// The player has paid, and the server looks at the receipt.
    virtual Event<const ReceiptValidatingEventArgs&>& ReceiptValidating() = 0;

    virtual void Initialize() = 0;
    virtual void Purchase(PurchaseRequestData request) = 0;
    virtual QString GetLocalizedPriceString(const QString& productId) const = 0;
    virtual float GetLocalizedPrice(const QString& productId) const = 0;
    virtual void Disconnect() = 0;
    /// Null before the first `Initialize`.
    virtual const AppStore* GetAppStore() const = 0;
};
