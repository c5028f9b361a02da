#pragma once

#include "foundation/device/Platform.h"
#include "server/state/GameState.h"
#include "services/purchases/PurchasePorts.h"
#include "services/shop/ShopService.h"

/// What the build knows of the stores that it is sold through.
class IapConfig : public IIapStoreSecrets
{
public:
    QString CafeBazaarPublicKey() const override;
    QString MyketPublicKey() const override;
    /// Goes along with every purchase and must come back with it.
    QString DeveloperPayload() const override;

    // Of the payment page on the web, which this build does not use.
    QString GatewayBaseUrl() const { return {}; }
    QString PlayerId() const { return {}; }
    QString ClientVersion() const;
    QString AppId() const { return QStringLiteral("Tolvar"); }

    /// On sale even when the shop cannot be read.
    Products GetPaidProducts() const;
};

/// Everything that can be bought for real money: what the shop offers, then the build's own list.
class TolvarProductCatalogProvider : public IProductCatalogProvider
{
public:
    TolvarProductCatalogProvider(const IapConfig& config, ShopService& shop, IRestLogger& logger)
        : config(config), shop(shop), logger(logger)
    {
    }
    ~TolvarProductCatalogProvider() override { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    Task<Products> GetPaidProductsAsync(CancellationToken token) override;
    Task<Products> FetchServerProductsAsync(CancellationToken token);
    static bool IsPaidIap(const ShopProduct* product);
    static int ToPrice(std::optional<qint64> price);

private:
    const IapConfig& config;
    ShopService& shop;
    IRestLogger& logger;
    CancellationSource life;
};

class TolvarIapLocalization : public IIapLocalization
{
public:
    QString GetCurrencyLabel() const override { return QStringLiteral("تومان"); }
    QString GetInitFailedMessage(const QString& storeName) const override;
    static QString GetStoreDisplayName(const QString& storeName);
};

class TolvarApplicationPauseEvent : public IApplicationPauseEvent
{
public:
    explicit TolvarApplicationPauseEvent(GameLiveEventsState& liveEvents);
    Event<bool>& Paused() override { return paused; }

private:
    Event<bool> paused;
    Subscription changes;
};

class TolvarPaymentGatewayUrlBuilder : public IPaymentGatewayUrlBuilder
{
public:
    explicit TolvarPaymentGatewayUrlBuilder(const IapConfig& config) : config(config) {}
    QString BuildUrl(const PurchaseRequestData& request) const override;

private:
    const IapConfig& config;
};

class TolvarUrlLauncher : public IUrlLauncher
{
public:
    explicit TolvarUrlLauncher(IPlatform& platform) : platform(platform) {}
    void Open(const QString& url) override { platform.OpenUrl(url); }

private:
    IPlatform& platform;
};
