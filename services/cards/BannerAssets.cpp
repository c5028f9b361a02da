/*
 * Fetches the banner list page by page and keeps it in memory with an index by id. Loading first
 * applies the list stored in the preferences, then asks the server and, on success, replaces and
 * stores the list. A failed fetch is logged and leaves what the cache gave.
 */
#include "services/cards/BannerAssets.h"

#include "services/cards/PaginatedResult.h"

namespace {
const QString cacheKey = QStringLiteral("tolvar.cache.bannerAssets");
}

Task<Result<std::vector<BannerAssetModel>>> BannerAssetGameServerApi::GetBannerAssets(CancellationToken token)
{
    std::vector<BannerAssetModel> banners;
    for (int page = 1;; ++page)
    {
        const Json request{{"page", page}, {"pageSize", PAGE_SIZE}};
        const auto reply = co_await caller.CallAsync<PaginatedResult<BannerAssetModel>>(
            QStringLiteral("cards_list_banner_assets"), request, token);
        if (!reply.IsSuccess())
            co_return Result<std::vector<BannerAssetModel>>::Fail(reply.Error());
        const auto& items = reply.Value().Items;
        banners.insert(banners.end(), items.begin(), items.end());
        // A total of 250 with full pages of 100 ends after page 3. An empty page ends the loop
        // too, or a total that is never reached would keep it asking.
        if (items.empty() || int(banners.size()) >= reply.Value().Total)
            co_return Result<std::vector<BannerAssetModel>>::Ok(std::move(banners));
    }
}

BannerAssetService::BannerAssetService(IBannerAssetApi& api, IPreferences& preferences, IRestLogger& logger)
    : api(api), preferences(preferences), logger(logger)
{
}

Task<> BannerAssetService::EnsureLoadedAsync(CancellationToken token)
{
    // The cached list sets isLoaded as well, so later calls can return while the server is still
    // being asked.
    if (isLoaded)
        return Done();
    return loading.Run([this, token] { return LoadAsync(token); });
}

Task<> BannerAssetService::LoadAsync(CancellationToken token)
{
    ApplyPreferenceCache();
    const auto reply = co_await api.GetBannerAssets(token);
    // After cancellation the service's members are left alone.
    if (token.IsCancelled())
        co_return;
    if (!reply.IsSuccess())
    {
        logger.Warn("Failed to fetch banner assets: " + reply.Error().DebugMessage);
        co_return;
    }
    Replace(reply.Value());
    preferences.SetString(cacheKey, QString::fromUtf8(WriteJson(items)));
    preferences.Save();
}

void BannerAssetService::ApplyPreferenceCache()
{
    const QString text = preferences.GetString(cacheKey);
    if (text.isEmpty())
        return;
    try
    {
        // A stored null is skipped; text that cannot be parsed or converted ends in the log, and
        // the server is still asked.
        if (const Json stored = ParseJson(text); !stored.is_null())
            Replace(stored.get<std::vector<BannerAssetModel>>());
    }
    catch (const std::exception& e)
    {
        logger.Warn("Failed to load banner asset cache: " + QString::fromUtf8(e.what()));
    }
}

void BannerAssetService::Replace(std::vector<BannerAssetModel> list)
{
    // Pointers handed out by GetById lead into the old list and must not be kept across this.
    items = std::move(list);
    isLoaded = true;
    index.clear();
    // If an id occurs twice, the later entry wins.
    for (std::size_t i = 0; i < items.size(); ++i)
        index[items[i].Id] = i;
}

const BannerAssetModel* BannerAssetService::GetById(int id) const
{
    const auto found = index.find(id);
    return id == 0 || found == index.end() ? nullptr : &items[found->second];
}
