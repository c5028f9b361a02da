#pragma once

#include "engine/preferences/IPreferences.h"
#include "engine/tasks/SingleFlight.h"
#include "server/rpc/GameServerRpcCaller.h"

#include <unordered_map>
#include <vector>

/// The art that frames a card: a background, a gem's outline and a shadow, small and large, each also for a punished
/// player. Everything but the first two fields is a picture's address.
struct BannerAssetModel
{
    int Id = 0;
    QString Slug;
    QString SmallBannerUrl;
    QString LargeBannerUrl;
    QString SmallGemOutlineUrl;
    QString SmallShadowUrl;
    QString LargeGemOutlineUrl;
    QString LargeShadowUrl;
    QString SmallBannerPunishedUrl;
    QString LargeBannerPunishedUrl;
    QString SmallGemOutlinePunishedUrl;
    QString LargeGemOutlinePunishedUrl;
    QString SmallShadowPunishedUrl;
    QString LargeShadowPunishedUrl;

    static constexpr auto Fields()
    {
        using B = BannerAssetModel;
        return FieldList(
            Field("id", &B::Id), Field("slug", &B::Slug), Field("smallBannerUrl", &B::SmallBannerUrl),
            Field("largeBannerUrl", &B::LargeBannerUrl), Field("smallGemOutlineUrl", &B::SmallGemOutlineUrl),
            Field("smallShadowUrl", &B::SmallShadowUrl), Field("largeGemOutlineUrl", &B::LargeGemOutlineUrl),
            Field("largeShadowUrl", &B::LargeShadowUrl), Field("smallBannerPunishedUrl", &B::SmallBannerPunishedUrl),
            Field("largeBannerPunishedUrl", &B::LargeBannerPunishedUrl),
            Field("smallGemOutlinePunishedUrl", &B::SmallGemOutlinePunishedUrl),
            Field("largeGemOutlinePunishedUrl", &B::LargeGemOutlinePunishedUrl),
            Field("smallShadowPunishedUrl", &B::SmallShadowPunishedUrl),
            Field("largeShadowPunishedUrl", &B::LargeShadowPunishedUrl));
    }
};

class IBannerAssetApi
{
public:
    virtual ~IBannerAssetApi() = default;
    virtual Task<Result<std::vector<BannerAssetModel>>> GetBannerAssets(CancellationToken token) = 0;
};

class BannerAssetGameServerApi : public IBannerAssetApi
{
public:
    static constexpr int PAGE_SIZE = 100;

    explicit BannerAssetGameServerApi(const RpcServices& services) : caller(services) {}
    /// All pages, or the error of the first that fails.
    Task<Result<std::vector<BannerAssetModel>>> GetBannerAssets(CancellationToken token) override;

private:
    GameServerRpcCaller caller;
};

/// All banners by id. The list of the last run serves until the server has answered.
class BannerAssetService
{
public:
    BannerAssetService(IBannerAssetApi& api, IPreferences& preferences, IRestLogger& logger);
    ~BannerAssetService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    Task<> EnsureLoadedAsync(CancellationToken token);
    /// Null for 0, for an unknown id and before anything was loaded.
    const BannerAssetModel* GetById(int id) const;
    const std::vector<BannerAssetModel>& GetAll() const { return items; }

private:
    Task<> LoadAsync(CancellationToken token);
    void ApplyPreferenceCache();
    void Replace(std::vector<BannerAssetModel> list);

    IBannerAssetApi& api;
    IPreferences& preferences;
    IRestLogger& logger;
    std::vector<BannerAssetModel> items;
    std::unordered_map<int, std::size_t> index;
    bool isLoaded = false;
    SingleFlight loading;
    CancellationSource life;
};
