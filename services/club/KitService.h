/*
 * Fetches the list of kits and answers questions about them by id: address, colours and sprite.
 * `KitService` supplies the request and the kit's own fields, while the base class shared with the
 * logos holds the selection and the lookup. A selection is written to the shared profile state as
 * well.
 */
#pragma once

#include "server/rpc/GameServerRpcCaller.h"
#include "services/club/ClubEmblems.h"

struct KitItem
{
    int Id = 0;
    QString Url;
    QString PrimaryColorHex; // "#1E5AD9"
    QString SecondaryColorHex;
    static constexpr auto Fields()
    {
        return FieldList(Field("id", &KitItem::Id), Field("url", &KitItem::Url),
                         Field("primaryColorHex", &KitItem::PrimaryColorHex),
                         Field("secondaryColorHex", &KitItem::SecondaryColorHex));
    }
};

class IKitApi
{
public:
    virtual ~IKitApi() = default;
    virtual Task<Result<std::vector<KitItem>>> GetKits(CancellationToken token) = 0;
};
class KitGameServerApi : public IKitApi
{
public:
    explicit KitGameServerApi(const RpcServices& services) : caller(services) {}
    Task<Result<std::vector<KitItem>>> GetKits(CancellationToken token) override
    {
        return caller.CallAsync<std::vector<KitItem>>(QStringLiteral("kits_list"), std::move(token));
    }

private:
    GameServerRpcCaller caller;
};

/// The kits a club can play in, and the one it has chosen.
class KitService : public ClubEmblems<KitItem>
{
public:
    static constexpr int DEFAULT_KIT_ID = 5;

    struct Colors
    {
        QString Primary;
        QString Secondary;
        // Compares the text exactly, so "#1E5AD9" and "#1e5ad9" count as different colours. A null
        // string equals an empty one, as usual for `QString`.
        bool operator==(const Colors&) const = default;
    };

    KitService(IKitApi& api, IRestLogger& logger, ClubProfileStateUpdater& profileState)
        : ClubEmblems({"kit", "kits", "KitId"}, logger, profileState, &ClubProfileState::KitId), api(api)
    {
    }

    void BindKitsFetch(OnUrls onReady, CancellationToken token) { BindUrls(std::move(onReady), std::move(token)); }
    int GetSelectedKitId() const { return selectedId; }
    // Keeps the local choice and the shared state in step. The id is not looked up first, so one
    // that is not in the list is stored too.
    void SetSelectedKit(int id)
    {
        selectedId = id;
        profileState.SetKitId(id);
    }
    /// Null when unknown.
    QString GetKitUrl(int id) const
    {
        const KitItem* kit = Find(id);
        return kit ? kit->Url : QString();
    }
    /// Both null when unknown.
    Colors GetKitColors(int id) const
    {
        const KitItem* kit = Find(id);
        return kit ? Colors{kit->PrimaryColorHex, kit->SecondaryColorHex} : Colors();
    }
    // Asks `appearanceLibrary` and not the fetched list. Id 0 or an absent library gives a null
    // string.
    QString GetKitSprite(int id) const
    {
        return id == 0 || !appearanceLibrary ? QString() : appearanceLibrary->GetKit(id);
    }

private:
    Task<Result<std::vector<KitItem>>> Fetch(CancellationToken token) override { return api.GetKits(std::move(token)); }
    // Set only after the base has been constructed, so `Fetch` must not be reached from the base's
    // constructor.
    IKitApi& api;
};
