#pragma once

#include "engine/tasks/Task.h"
#include "services/purchases/IInAppPurchaseSystem.h"

#include <stdexcept>
#include <vector>

// What the purchase core asks of the game around it, and of the game server.

enum class ProductKind
{
    Consumable = 0, // can be bought again once it was delivered
    NonConsumable = 1,
    Subscription = 2,
};

/// One product of the app store.
struct Product
{
    QString Id;
    ProductKind Type = ProductKind::Consumable;
    int Price = 0;
};
using Products = std::vector<Product>;

/// What the store gave for the money.
struct PurchaseReceipt
{
    const AppStore& Store;
    QString ProductId;
    QString Token;
    std::optional<QString> Payload;
    std::optional<QString> PurchaseData;
    std::optional<QString> Signature;
    int PaidCost = 0;
};

struct PurchaseValidationResult
{
    bool Success = false;
    QString ProductId;
    QString Token;
    bool Indeterminate = false; // no answer came: the receipt may still be good
    bool Terminal = false;      // refused for good
};

struct PurchaseConsumeResult
{
    bool Consumed = false; // the server has settled the purchase
    bool Granted = false;  // and the player has what he paid for
    QString GrantedCurrency;
    int GrantedAmount = 0;
    bool Indeterminate = false;
    bool Delivered() const { return Consumed && Granted; }
};

class InvalidAppStoreException : public std::runtime_error
{
public:
    InvalidAppStoreException() : std::runtime_error("The selected AppStore is not supported in this build.") {}
};

class IProductCatalogProvider
{
public:
    virtual ~IProductCatalogProvider() = default;
    virtual Task<Products> GetPaidProductsAsync(CancellationToken token) = 0;
};

class IPurchaseValidator
{
public:
    virtual ~IPurchaseValidator() = default;
    virtual Task<PurchaseValidationResult> ValidateAsync(PurchaseReceipt receipt, CancellationToken token) = 0;
};

class IPurchaseConsumer
{
public:
    virtual ~IPurchaseConsumer() = default;
    /// With `callConsumeApi` the server uses the purchase up at the store itself, because the device could not.
    virtual Task<PurchaseConsumeResult> ConsumeAsync(const AppStore& store, QString productId, QString token,
                                                     bool callConsumeApi, CancellationToken cancellation) = 0;
};

class IIapLocalization
{
public:
    virtual ~IIapLocalization() = default;
    virtual QString GetCurrencyLabel() const = 0;
    virtual QString GetInitFailedMessage(const QString& storeName) const = 0;
};

class IIapStoreSecrets
{
public:
    virtual ~IIapStoreSecrets() = default;
    virtual QString CafeBazaarPublicKey() const = 0;
    virtual QString MyketPublicKey() const = 0;
    virtual QString DeveloperPayload() const = 0;
};

class IApplicationPauseEvent
{
public:
    virtual ~IApplicationPauseEvent() = default;
    /// True when the game goes to the background, false when it comes back.
    virtual Event<bool>& Paused() = 0;
};

class IPaymentGatewayUrlBuilder
{
public:
    virtual ~IPaymentGatewayUrlBuilder() = default;
    virtual QString BuildUrl(const PurchaseRequestData& request) const = 0;
};

class IPaymentGatewayVerifier
{
public:
    virtual ~IPaymentGatewayVerifier() = default;
    virtual Task<PurchaseValidationResult> VerifyPendingAsync(PurchaseRequestData request, CancellationToken token) = 0;
};

class IUrlLauncher
{
public:
    virtual ~IUrlLauncher() = default;
    virtual void Open(const QString& url) = 0;
};
