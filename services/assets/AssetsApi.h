/*
 * Defines what can be asked about assets: revisions by category, player photos and the pictures to
 * fetch early. Callers hold an IAssetsApi; behind it AssetsGameServerApi turns each request into a
 * named remote call, while AssetsApiDummy gives fixed answers. The type given to CallAsync is the
 * reply to be filled, and its Fields() pairs the names in the message with the members.
 */
#pragma once

#include "server/rpc/GameServerRpcCaller.h"

#include <vector>

/// How often the pictures of each category have changed.
struct AssetRevisions
{
    // Eight members of one type in a row: AssetsApiDummy fills them by position, so a change of
    // order would still compile.
    qint64 Kits = 0;
    qint64 Logos = 0;
    qint64 ClubLogos = 0;
    qint64 LeagueLogos = 0;
    qint64 CountryFlags = 0;
    qint64 Banners = 0;
    qint64 ShopProducts = 0;
    qint64 PlayerPhotos = 0;
    // The quoted names belong to the message, so renaming a member must leave them as they are.
    static constexpr auto Fields()
    {
        using R = AssetRevisions;
        return FieldList(Field("kits", &R::Kits), Field("logos", &R::Logos), Field("clubLogos", &R::ClubLogos),
                         Field("leagueLogos", &R::LeagueLogos), Field("countryFlags", &R::CountryFlags),
                         Field("banners", &R::Banners), Field("shopProducts", &R::ShopProducts),
                         Field("playerPhotos", &R::PlayerPhotos));
    }
};
struct AssetManifestResponse
{
    // Empty is different from revisions that are all 0.
    std::optional<AssetRevisions> Revisions;
    static constexpr auto Fields() { return FieldList(Field("revisions", &AssetManifestResponse::Revisions)); }
};

struct CriticalPrefetchAsset
{
    QString Category;
    QString Url;
    bool Blocking = false; // Start-up waits for it.
    static constexpr auto Fields()
    {
        using A = CriticalPrefetchAsset;
        return FieldList(Field("category", &A::Category), Field("url", &A::Url), Field("blocking", &A::Blocking));
    }
};
struct CriticalPrefetchResponse
{
    std::vector<CriticalPrefetchAsset> Assets;
    static constexpr auto Fields() { return FieldList(Field("assets", &CriticalPrefetchResponse::Assets)); }
};

struct PlayerPhotosResponse
{
    // Tells a missing list from an empty one; the dummy sends an empty one.
    std::optional<std::vector<QString>> Urls;
    static constexpr auto Fields() { return FieldList(Field("urls", &PlayerPhotosResponse::Urls)); }
};

class IAssetsApi
{
public:
    // Lets an implementation be destroyed through a pointer to the interface.
    virtual ~IAssetsApi() = default;
    virtual Task<Result<AssetManifestResponse>> GetManifest(CancellationToken token) = 0;
    virtual Task<Result<PlayerPhotosResponse>> GetPlayerPhotos(CancellationToken token) = 0;
    virtual Task<Result<CriticalPrefetchResponse>> GetCriticalPrefetchAssets(CancellationToken token) = 0;
};

class AssetsGameServerApi : public IAssetsApi
{
public:
    explicit AssetsGameServerApi(const RpcServices& services) : caller(services) {}
    Task<Result<AssetManifestResponse>> GetManifest(CancellationToken token) override
    {
        // This is the last use of the token here, so it can be moved on.
        return caller.CallAsync<AssetManifestResponse>(QStringLiteral("assets_get_manifest"), std::move(token));
    }
    Task<Result<PlayerPhotosResponse>> GetPlayerPhotos(CancellationToken token) override
    {
        return caller.CallAsync<PlayerPhotosResponse>(QStringLiteral("assets_list_player_photos"), std::move(token));
    }
    Task<Result<CriticalPrefetchResponse>> GetCriticalPrefetchAssets(CancellationToken token) override
    {
        return caller.CallAsync<CriticalPrefetchResponse>(QStringLiteral("assets_list_critical_prefetch"),
                                                          std::move(token));
    }

private:
    GameServerRpcCaller caller;
};

/// Answers without a server.
class AssetsApiDummy : public IAssetsApi
{
public:
    // Inside the parentheses the name means the parameter, which hides the member.
    explicit AssetsApiDummy(QString contentUrl) : contentUrl(std::move(contentUrl)) {}
    Task<Result<AssetManifestResponse>> GetManifest(CancellationToken token) override;
    Task<Result<PlayerPhotosResponse>> GetPlayerPhotos(CancellationToken token) override;
    Task<Result<CriticalPrefetchResponse>> GetCriticalPrefetchAssets(CancellationToken token) override;

private:
    // Paths such as /kits/1.png are appended directly, so a slash at its end would be doubled.
    QString contentUrl;
};
