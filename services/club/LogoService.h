/*
 * Fetches the list of logos and gives the address or sprite of one by its id. `LogoService` adds
 * the request and the logo's fields to the base class that it shares with the kits, and copies
 * each selection into the profile state.
 */
#pragma once

#include "server/rpc/GameServerRpcCaller.h"
#include "services/club/ClubEmblems.h"

struct LogoItem
{
    int Id = 0;
    QString Url;
    static constexpr auto Fields() { return FieldList(Field("id", &LogoItem::Id), Field("url", &LogoItem::Url)); }
};

class ILogoApi
{
public:
    virtual ~ILogoApi() = default;
    virtual Task<Result<std::vector<LogoItem>>> GetLogos(CancellationToken token) = 0;
};
class LogoGameServerApi : public ILogoApi
{
public:
    explicit LogoGameServerApi(const RpcServices& services) : caller(services) {}
    Task<Result<std::vector<LogoItem>>> GetLogos(CancellationToken token) override
    {
        return caller.CallAsync<std::vector<LogoItem>>(QStringLiteral("logos_list"), std::move(token));
    }

private:
    GameServerRpcCaller caller;
};

/// The logos a club can show, and the one it has chosen.
class LogoService : public ClubEmblems<LogoItem>
{
public:
    static constexpr int DEFAULT_LOGO_ID = 2;

    LogoService(ILogoApi& api, IRestLogger& logger, ClubProfileStateUpdater& profileState)
        : ClubEmblems({"logo", "logos", "LogoId"}, logger, profileState, &ClubProfileState::LogoId), api(api)
    {
    }

    void BindLogosFetch(OnUrls onReady, CancellationToken token) { BindUrls(std::move(onReady), std::move(token)); }
    int GetSelectedLogoId() const { return selectedId; }
    // Writes both places, so that `GetSelectedLogoId` and the profile state agree. Any id is
    // accepted, even before the logos have been fetched.
    void SetSelectedLogo(int id)
    {
        selectedId = id;
        profileState.SetLogoId(id);
    }
    /// Null when unknown.
    QString GetLogoUrl(int id) const
    {
        // `Find` may give null, for instance for an id that the list does not hold, so the pointer
        // is tested before use.
        const LogoItem* logo = Find(id);
        return logo ? logo->Url : QString();
    }
    // Independent of `Find`: a logo can have a sprite here while `GetLogoUrl` still gives null.
    // The condition groups as (id is 0 or no library), and either yields a null string.
    QString GetLogoSprite(int id) const
    {
        return id == 0 || !appearanceLibrary ? QString() : appearanceLibrary->GetLogo(id);
    }

private:
    Task<Result<std::vector<LogoItem>>> Fetch(CancellationToken token) override
    {
        return api.GetLogos(std::move(token));
    }
    // Borrowed; it must live as long as this service, since `Fetch` uses it.
    ILogoApi& api;
};
