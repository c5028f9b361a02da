#pragma once

#include "engine/tasks/SingleFlight.h"
#include "services/assets/AssetPrefetchService.h"
#include "services/economy/WalletService.h"
#include "services/shop/ShopProduct.h"

struct ShopSection
{
    QString Section;
    std::vector<ShopProduct> Products;
    static constexpr auto Fields()
    {
        return FieldList(Field("section", &ShopSection::Section), Field("products", &ShopSection::Products));
    }
};
struct ShopListResponse
{
    std::vector<std::optional<ShopSection>> Sections;
    static constexpr auto Fields() { return FieldList(Field("sections", &ShopListResponse::Sections)); }
};
struct BuyResponse
{
    WalletResponse Balances;
    static constexpr auto Fields() { return FieldList(Field("balances", &BuyResponse::Balances)); }
};
struct ClaimFreeResponse
{
    WalletResponse Balances;
    qint64 NextResetAt = 0;
    static constexpr auto Fields()
    {
        return FieldList(Field("balances", &ClaimFreeResponse::Balances),
                         Field("nextResetAt", &ClaimFreeResponse::NextResetAt));
    }
};

class IShopApi
{
public:
    virtual ~IShopApi() = default;
    /// The whole shop when no section is named.
    virtual Task<Result<ShopListResponse>> ListAsync(std::vector<QString> sections, CancellationToken token) = 0;
    virtual Task<Result<BuyResponse>> BuyAsync(QString code, CancellationToken token) = 0;
    virtual Task<Result<ClaimFreeResponse>> ClaimFreeAsync(QString code, CancellationToken token) = 0;
};
class ShopGameServerApi : public IShopApi
{
public:
    ShopGameServerApi(const RpcServices& services, PaidCalls& paid) : caller(services), paid(paid) {}
    Task<Result<ShopListResponse>> ListAsync(std::vector<QString> sections, CancellationToken token) override;
    Task<Result<BuyResponse>> BuyAsync(QString code, CancellationToken token) override;
    Task<Result<ClaimFreeResponse>> ClaimFreeAsync(QString code, CancellationToken token) override;

private:
    GameServerRpcCaller caller;
    PaidCalls& paid;
};

/// What is on sale. It shows nothing and changes no balance: `ShopProductPurchaser` leads a player through a purchase.
class ShopService : public IProductPictures
{
public:
    ShopService(IShopApi& api, IRestLogger& logger) : api(api), logger(logger) {}
    ~ShopService() override { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    const ShopSections& Current() const { return cache; }
    bool IsLoaded() const { return loaded; }
    Event<> Changed;

    /// Fetches the shop once; true when it is there.
    Task<bool> EnsureLoadedAsync(CancellationToken token) override;
    Task<Result<ShopSections>> RefreshAsync(CancellationToken token);
    /// All sections when none is named.
    ShopSections GetSections(const std::vector<QString>& codes) const;
    /// Null when it is not on sale.
    ShopProductPointer FindByCode(const QString& code) const;
    Task<Result<>> BuyAsync(QString code, CancellationToken token);
    Task<Result<>> ClaimFreeAsync(QString code, CancellationToken token);

    QStringList ImageUrls() const override;

private:
    Task<> LoadAsync(CancellationToken token);

    IShopApi& api;
    IRestLogger& logger;
    ShopSections cache;
    bool loaded = false;
    Newest lists;
    SingleFlight loading;
    CancellationSource life;
};

/// Colours of packs, as the server writes them.
class ProductColorResolver
{
public:
    explicit ProductColorResolver(IRestLogger& logger) : logger(logger) {}
    /// "#" and 3, 4, 6 or 8 digits, or a colour's English name.
    std::optional<QColor> Resolve(const QString& text) const;

private:
    IRestLogger& logger;
};

struct ShopInstaller
{
    static void InstallBindings(Container& container);
};
