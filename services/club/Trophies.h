/*
 * Describes trophies as the server sends them and as the gallery shows them, with the service that
 * turns one into the other. The service reads both lists through an interface, so the RPC calls
 * behind it can be exchanged. Each `Fields()` pairs JSON names with members. The last joined
 * gallery stays in the service, where a new binding finds it before the server has answered.
 */
#pragma once

#include "server/rpc/GameServerRpcCaller.h"

#include <functional>
#include <vector>

// One trophy that the game offers. The gallery takes its code, name and icon; the code ties it to
// a `UserTrophy`.
struct TrophyCatalogItem
{
    QString Code;
    QString Name;
    QString Description;
    QString IconUrl;
    QString Category;
    QString Kind;
    static constexpr auto Fields()
    {
        using T = TrophyCatalogItem;
        return FieldList(Field("code", &T::Code), Field("name", &T::Name), Field("description", &T::Description),
                         Field("iconUrl", &T::IconUrl), Field("category", &T::Category), Field("kind", &T::Kind));
    }
};
// One trophy already won. Only `Code` and `Count` reach the gallery, since name and icon come from
// the catalog.
struct UserTrophy
{
    QString Code;
    QString Name;
    QString Description;
    QString IconUrl;
    QString Category;
    QString Kind;
    int Count = 0;
    QString FirstAwardedAt; // as the server writes it
    QString LastAwardedAt;
    bool IsFeatured = false;
    std::optional<int> FeaturedOrder;
    static constexpr auto Fields()
    {
        using T = UserTrophy;
        return FieldList(Field("code", &T::Code), Field("name", &T::Name), Field("description", &T::Description),
                         Field("iconUrl", &T::IconUrl), Field("category", &T::Category), Field("kind", &T::Kind),
                         Field("count", &T::Count), Field("firstAwardedAt", &T::FirstAwardedAt),
                         Field("lastAwardedAt", &T::LastAwardedAt), Field("isFeatured", &T::IsFeatured),
                         Field("featuredOrder", &T::FeaturedOrder));
    }
};

/// A place in the club's gallery.
struct LeagueTrophyModel
{
    QString Code;
    QString Name;
    QString IconUrl;
    int Count = 0; // how often the club has won it
    bool operator==(const LeagueTrophyModel&) const = default;
};

// The two lists that the gallery is joined from. A failure may come as a `Result` or as an
// exception: the service handles both and counts the round as failed.
class ITrophyApi
{
public:
    virtual ~ITrophyApi() = default;
    virtual Task<Result<std::vector<TrophyCatalogItem>>> GetCatalog(CancellationToken token) = 0;
    virtual Task<Result<std::vector<UserTrophy>>> GetMine(CancellationToken token) = 0;
};
class TrophyGameServerApi : public ITrophyApi
{
public:
    explicit TrophyGameServerApi(const RpcServices& services) : caller(services) {}
    Task<Result<std::vector<TrophyCatalogItem>>> GetCatalog(CancellationToken token) override
    {
        return caller.CallAsync<std::vector<TrophyCatalogItem>>(QStringLiteral("trophies_get_catalog"),
                                                                std::move(token));
    }
    Task<Result<std::vector<UserTrophy>>> GetMine(CancellationToken token) override
    {
        return caller.CallAsync<std::vector<UserTrophy>>(QStringLiteral("trophies_get_mine"), std::move(token));
    }

private:
    GameServerRpcCaller caller;
};

class TrophyService
{
public:
    using OnTrophies = std::function<void(const std::vector<LeagueTrophyModel>&)>;

    // Both are kept by reference and must outlive the service.
    TrophyService(ITrophyApi& api, IRestLogger& logger) : api(api), logger(logger) {}
    // A fetch checks the token it was given, not this one, so bind with `Life()` or with a token
    // that ends no later.
    ~TrophyService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }
    /// Every trophy of the game, also those the club has yet to win: as they were last known, then as they are. What
    /// the server doesn't say is asked for until it does.
    void BindTrophiesFetch(OnTrophies onReady, CancellationToken token);
    /// False when it did not say.
    Task<bool> FetchAndJoinAsync(OnTrophies onReady, CancellationToken token);

private:
    // Repeats `FetchAndJoinAsync` with growing pauses. The arguments come by value because they
    // must last across the waits.
    Task<> FetchUntilItComesAsync(OnTrophies onReady, CancellationToken token);

    // Empty until a round has brought trophies. Each success replaces it whole.
    std::vector<LeagueTrophyModel> known;
    ITrophyApi& api;
    IRestLogger& logger;
    CancellationSource life;
};
