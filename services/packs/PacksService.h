/*
 * Describes packs as the server tells of them and declares the service that keeps the club's own.
 * Screens read the cached inventory and listen to InventoryChanged, while the requests go through
 * IPacksApi, behind which stands the game server or a stand-alone dummy. A refresh replaces the
 * whole cache and a successful opening takes one pack off it. The service holds references to its
 * API and logger, which must outlive it.
 */
#pragma once

#include "engine/container/Container.h"
#include "engine/tasks/Newest.h"
#include "engine/tasks/SingleFlight.h"
#include "server/payments/PaidCalls.h"
#include "services/shop/ShopProduct.h"

/// Some closed packs of one kind.
struct PackInventoryEntry
{
    QString PackCode; // also the code of the shop's product that sells it
    // Opening a pack lowers it by one in the cache, and the entry goes when it falls below 1.
    int Quantity = 0;
    QString TitleKey;
    QString ImageUrl;
    std::optional<ProductColors> Colors;
    // The strings are the names in the server's JSON, so "packCode" fills PackCode. They must
    // change together with the server, the members need not.
    static constexpr auto Fields()
    {
        using E = PackInventoryEntry;
        return FieldList(Field("packCode", &E::PackCode), Field("quantity", &E::Quantity),
                         Field("titleKey", &E::TitleKey), Field("imageUrl", &E::ImageUrl), Field("colors", &E::Colors));
    }
};
using PackInventory = std::vector<PackInventoryEntry>;

/// What may be in a pack.
struct PackDetailResponse
{
    QString Code;
    int CardCount = 0;
    std::map<std::string, double> Tiers; // percent by tier: "bronze", "silver", "gold"
    QString Description;
    // A selection to show; its size need not equal CardCount.
    std::vector<PlayerCardModel> FeaturedPlayers;
    std::optional<qint64> OfferExpiresAt;
    bool Purchased = false;
    static constexpr auto Fields()
    {
        using P = PackDetailResponse;
        return FieldList(Field("code", &P::Code), Field("cardCount", &P::CardCount), Field("tiers", &P::Tiers),
                         Field("description", &P::Description), Field("featuredPlayers", &P::FeaturedPlayers),
                         Field("offerExpiresAt", &P::OfferExpiresAt), Field("purchased", &P::Purchased));
    }
};

struct DrawnCardModel
{
    std::optional<int> PlayerCardId; // catalogue id; empty for a card owned before, which is paid out
    bool IsDuplicate = false;
    QString DupCurrency; // wallet key
    std::optional<int> DupAmount;
    QString Tier; // "gold"
    QString Band; // "80-84"
    static constexpr auto Fields()
    {
        using D = DrawnCardModel;
        return FieldList(Field("playerCardId", &D::PlayerCardId), Field("isDuplicate", &D::IsDuplicate),
                         Field("dupCurrency", &D::DupCurrency), Field("dupAmount", &D::DupAmount),
                         Field("tier", &D::Tier), Field("band", &D::Band));
    }
};
struct OpenPackResponse
{
    // Names this one opening; the service writes it to the log on success.
    QString OpenId;
    std::vector<DrawnCardModel> Items;
    static constexpr auto Fields()
    {
        return FieldList(Field("openId", &OpenPackResponse::OpenId), Field("items", &OpenPackResponse::Items));
    }
};

class IPacksApi
{
public:
    virtual ~IPacksApi() = default;
    virtual Task<Result<OpenPackResponse>> OpenPack(QString code, CancellationToken token) = 0;
    virtual Task<Result<PackInventory>> Inventory(CancellationToken token) = 0;
    virtual Task<Result<PackDetailResponse>> GetPack(QString code, CancellationToken token) = 0;
};
class PacksGameServerApi : public IPacksApi
{
public:
    PacksGameServerApi(const RpcServices& services, PaidCalls& paid) : caller(services), paid(paid) {}
    // Goes through PaidCalls and doesn't pass the token on, unlike the two reading calls below.
    Task<Result<OpenPackResponse>> OpenPack(QString code, CancellationToken token) override;
    Task<Result<PackInventory>> Inventory(CancellationToken token) override;
    Task<Result<PackDetailResponse>> GetPack(QString code, CancellationToken token) override;

private:
    GameServerRpcCaller caller;
    PaidCalls& paid;
};

/// The closed packs that the club owns, and their opening.
class PacksService
{
public:
    PacksService(IPacksApi& api, IRestLogger& logger) : api(api), logger(logger) {}
    // Cancelled before the members are destroyed, so calls tied to this token learn that the
    // service is going.
    ~PacksService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    // False until the first inventory is applied, then true for good: a later failed refresh
    // doesn't reset it.
    bool IsInventoryLoaded() const { return inventoryLoaded; }
    // Raised after each change of the cache, by a refresh as well as by an opened pack. It carries
    // nothing; read GetCachedInventory.
    Event<> InventoryChanged;
    // The reference shows the live cache, which the next Apply replaces. Copy what you need before
    // a co_await, and don't keep iterators into it.
    const PackInventory& GetCachedInventory() const { return inventoryCache; }
    /// Fetches the inventory once; true when it is there.
    Task<bool> EnsureInventoryLoadedAsync(CancellationToken token);
    // Asks the server each time, also when an inventory is cached. An answer that a newer one has
    // overtaken is not applied, and the caller gets the cached inventory.
    Task<Result<PackInventory>> RefreshInventoryAsync(CancellationToken token);
    /// The pack leaves the inventory with the answer.
    Task<Result<OpenPackResponse>> OpenPackAsync(QString code, CancellationToken token);
    Task<Result<PackDetailResponse>> GetPackAsync(QString code, CancellationToken token);

private:
    // Wraps a refresh without its result, in the form that EnsureInventoryLoadedAsync runs.
    Task<> LoadAsync(CancellationToken token);
    // The one place that writes the cache and the flag, so neither can change without the event.
    void Apply(PackInventory inventory);
    // Also takes a fresh number from `inventories`, which makes refreshes already under way too
    // old to be applied.
    void TakeOff(const QString& code);

    IPacksApi& api;
    IRestLogger& logger;
    PackInventory inventoryCache;
    bool inventoryLoaded = false;
    Newest inventories;
    SingleFlight inventoryLoading;
    CancellationSource life;
};

struct PacksInstaller
{
    static void InstallBindings(Container& container);
};
