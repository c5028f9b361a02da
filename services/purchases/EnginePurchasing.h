#pragma once

#include "services/purchases/PurchasePorts.h"

#include <map>

// The purchasing service of the phone's engine, which speaks with several stores alike.

/// A product as its store offers it to this player.
struct OfferedProduct
{
    QString Id;
    bool IsAvailable = false;
    QString Receipt; // once it was bought
    QString LocalizedPriceText;
    DecimalAmount LocalizedPrice;
};

enum class PurchaseFailureReason
{
    Unavailable = 0,
    AlreadyPending = 1,
    ProductUnavailable = 2,
    BadSignature = 3,
    UserCancelled = 4,
    PaymentDeclined = 5,
    Unknown = 6,
};
enum class PurchaseProcessing
{
    Complete = 0,
    Pending = 1, // told again later
};

class IEngineStoreController
{
public:
    virtual ~IEngineStoreController() = default;
    virtual const std::vector<OfferedProduct>& All() const = 0;
    virtual void StartPurchase(const OfferedProduct& product) = 0;
};
class IGooglePlayExtensions
{
public:
    virtual ~IGooglePlayExtensions() = default;
    /// Paid later, for example in a shop around the corner.
    virtual bool IsPurchaseDeferred(const OfferedProduct& product) const = 0;
};
class IEngineStoreExtensions
{
public:
    virtual ~IEngineStoreExtensions() = default;
    /// Null on other stores.
    virtual IGooglePlayExtensions* GooglePlay() = 0;
};

class IEnginePurchasingListener
{
public:
    virtual ~IEnginePurchasingListener() = default;
    virtual void OnInitializeFailed(int reason) = 0;
    virtual PurchaseProcessing ProcessPurchase(const OfferedProduct& product) = 0;
    virtual void OnPurchaseFailed(const OfferedProduct& product, PurchaseFailureReason reason) = 0;
    virtual void OnInitialized(IEngineStoreController& controller, IEngineStoreExtensions& extensions) = 0;
    virtual void OnInitializeFailed(int reason, const QString& message) = 0;
};

struct EnginePurchasingConfiguration
{
    struct Entry
    {
        QString Id;
        ProductKind Type;
        std::map<QString, QString> IdsByStore; // where a store knows it by another name
    };
    std::vector<Entry> Products;
    std::function<void(const OfferedProduct&)> GooglePlayDeferredPurchase;
};

class IEnginePurchasing
{
public:
    virtual ~IEnginePurchasing() = default;
    /// Nothing of the answer comes before this returns. The controller and the extensions live as long as the program.
    virtual void Initialize(IEnginePurchasingListener& listener, EnginePurchasingConfiguration configuration) = 0;
};
