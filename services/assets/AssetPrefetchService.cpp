/*
 * Throws out cached pictures whose category has a new revision on the server, and downloads
 * pictures in tiers of falling urgency. Start-up waits only for the blocking critical ones; other
 * critical pictures, banners, shop products and a batch of player photos load in detached tasks.
 * Each picture goes through FetchAsync to the downloader, and detached tiers are wrapped in Alone,
 * which turns their exceptions into log lines. The preferences remember the revisions seen and the
 * one-time purge, and are written only after the eviction they record.
 */
#include "services/assets/AssetPrefetchService.h"

#include "engine/tasks/Combine.h"
#include "foundation/images/AssetCategories.h"

#include <algorithm>
#include <stdexcept>

namespace {
// The category name is appended to form the key. With another prefix every category would look
// unknown and be evicted once more.
const QString RevisionPrefsPrefix = QStringLiteral("tolvar.assetRevision.");
const QString LegacyBucketsPurgedKey = QStringLiteral("tolvar.assetCache.legacyBucketsPurged");
const QString LegacyTrophyCategory = QStringLiteral("leagueTrophies");

int CountTrue(const std::vector<bool>& results)
{
    return int(std::ranges::count(results, true));
}

QStringList BannerUrls(const BannerAssetModel& banner)
{
    QStringList urls{banner.SmallBannerUrl,     banner.LargeBannerUrl, banner.SmallGemOutlineUrl,
                     banner.LargeGemOutlineUrl, banner.SmallShadowUrl, banner.LargeShadowUrl};
    // Takes out empty texts as well as null ones, as the two compare equal in Qt. A banner with
    // two of its six addresses unset gives four.
    urls.removeAll(QString());
    return urls;
}

/// Kits and logos are part of the game itself.
bool IsBundledLocally(const QString& category)
{
    return category == AssetCategories::Kits || category == AssetCategories::Logos;
}
}

Task<> AssetPrefetchService::CheckManifestAsync(CancellationToken token)
{
    co_await PurgeLegacyBucketsAsync(token);
    if (token.IsCancelled())
        co_return;
    const Result<AssetManifestResponse> manifest = co_await api.GetManifest(token);
    // Without a usable manifest neither the cache nor the stored revisions change, so the next
    // check compares against the same values.
    if (!manifest.IsSuccess() || !manifest.Value().Revisions)
    {
        logger.Warn(QStringLiteral("[AssetPrefetch] manifest fetch failed, keeping existing cache."));
        co_return;
    }
    // Gathered into a list first, because a co_await inside the visiting lambda would not suspend
    // this coroutine. The field's name serves as the category.
    std::vector<std::pair<QString, qint64>> revisions;
    AssetRevisions::Fields()(
        [&](const auto& field) { revisions.emplace_back(field.name, (*manifest.Value().Revisions).*field.member); });
    for (const auto& [category, revision] : revisions)
        co_await EvictIfChangedAsync(category, revision, token);
}

Task<> AssetPrefetchService::PurgeLegacyBucketsAsync(CancellationToken token)
{
    if (preferences.GetInt(LegacyBucketsPurgedKey) == 1)
        co_return;
    for (const QString& category : {QString(), LegacyTrophyCategory})
    {
        co_await downloader.Images.EvictCategoryAsync(category);
        if (token.IsCancelled())
            co_return;
    }
    // Set only after both evictions. If the work is cancelled before that, the purge starts over
    // at the next check.
    preferences.SetInt(LegacyBucketsPurgedKey, 1);
    preferences.Save();
    logger.Info(QStringLiteral("[AssetPrefetch] legacy uncategorized/leagueTrophies image buckets purged."));
}

Task<> AssetPrefetchService::EvictIfChangedAsync(QString category, qint64 revision, CancellationToken token)
{
    const QString key = RevisionPrefsPrefix + category;
    const QString known = preferences.GetString(key);
    const QString current = QString::number(revision);
    // Any difference counts, not just a higher number: known 7 and current 8 evicts, and so does 8
    // and 7. A category never seen has an empty text, which equals no number, so its first check
    // evicts too.
    if (known == current)
        co_return;
    co_await downloader.Images.EvictCategoryAsync(category);
    if (token.IsCancelled())
        co_return;
    // Stored after the eviction, never before: a cancelled run keeps the old revision, and the
    // next check evicts again instead of taking stale pictures for current ones.
    preferences.SetString(key, current);
    preferences.Save();
    logger.Info(QStringLiteral("[AssetPrefetch] %1 cache evicted (revision %2 -> %3).")
                    .arg(category, known.isEmpty() ? QStringLiteral("none") : known, current));
}

Task<> AssetPrefetchService::PrefetchBlockingTierAsync(CancellationToken token, Progress onProgress)
{
    const Result<CriticalPrefetchResponse> reply = co_await api.GetCriticalPrefetchAssets(token);
    if (!reply.IsSuccess() || reply.Value().Assets.empty())
    {
        logger.Info(QStringLiteral("[AssetPrefetch] no critical assets configured; skipping blocking prefetch."));
        co_return;
    }
    std::vector<Picture> blocking, others;
    // Pictures that ship with the game go into neither list.
    for (const CriticalPrefetchAsset& asset : reply.Value().Assets)
        if (!IsBundledLocally(asset.Category))
            (asset.Blocking ? blocking : others).push_back({asset.Url, asset.Category});
    if (!others.empty())
    {
        const QString tier = QStringLiteral("non-blocking critical prefetch");
        const QString size = QStringLiteral("%1 assets").arg(others.size());
        // Not awaited, and given an empty token instead of the caller's, so cancelling start-up
        // does not reach these downloads.
        Forget(Alone(tier, FetchAllAsync(tier, size, others, DownloadPriority::Preload, {})));
    }
    // Checked after the other tier has been started, which goes on loading even when there is
    // nothing to wait for.
    if (blocking.empty())
    {
        logger.Info(
            QStringLiteral("[AssetPrefetch] no blocking critical assets configured; skipping blocking prefetch."));
        co_return;
    }
    co_await FetchAllAsync(QStringLiteral("critical prefetch"), QStringLiteral("%1 assets").arg(blocking.size()),
                           blocking, DownloadPriority::Interactive, token, onProgress);
}

Task<> AssetPrefetchService::FetchAllAsync(QString tier, QString size, std::vector<Picture> pictures,
                                           DownloadPriority priority, CancellationToken token, Progress onProgress)
{
    // Each download gets its own copy of this callback, so the counter is shared through a
    // pointer. Four pictures report 0.25, 0.5, 0.75 and 1. With no pictures it is never called, so
    // nothing is divided by zero.
    const auto onDone = [done = std::make_shared<int>(0), all = float(pictures.size()), onProgress] {
        ++*done;
        if (onProgress)
            onProgress(float(*done) / all);
    };
    std::vector<Task<bool>> downloads;
    for (const Picture& picture : pictures)
        downloads.push_back(FetchAsync(picture, priority, token, onDone));
    logger.Info(QStringLiteral("[AssetPrefetch] %1 start: %2").arg(tier, size));
    const std::vector<bool> results = co_await WhenAll(downloads);
    logger.Info(QStringLiteral("[AssetPrefetch] %1 done: %2/%3").arg(tier).arg(CountTrue(results)).arg(results.size()));
}

Task<bool> AssetPrefetchService::FetchAsync(Picture picture, DownloadPriority priority, CancellationToken token,
                                            std::function<void()> onDone)
{
    bool isThere = false;
    if (!picture.Url.isEmpty() && !token.IsCancelled())
        isThere = co_await downloader.EnsureCachedAsync(picture.Url, picture.Category, priority, token);
    // Also reached for an empty address, a cancelled token or a picture that could not be had, so
    // that progress still comes to its end.
    onDone();
    co_return isThere;
}

void AssetPrefetchService::StartBackgroundPrefetch(CancellationToken token)
{
    Forget(BackgroundPrefetchAsync(token));
    Forget(downloader.Images.SweepIfOverCapAsync());
}

// One tier after the other. A failure among the banners is caught in Alone, so the shop's pictures
// still get their turn.
Task<> AssetPrefetchService::BackgroundPrefetchAsync(Until stopped)
{
    const QString bannerTier = QStringLiteral("banner background prefetch");
    co_await Alone(bannerTier, PrefetchBannersAsync(bannerTier, stopped));
    const QString productTier = QStringLiteral("shop/pack background prefetch");
    co_await Alone(productTier, PrefetchShopProductsAsync(productTier, stopped));
}

Task<> AssetPrefetchService::PrefetchBannersAsync(QString tier, CancellationToken token)
{
    co_await banners.EnsureLoadedAsync(token);
    if (token.IsCancelled())
        co_return;
    std::vector<Picture> pictures;
    for (const BannerAssetModel& banner : banners.GetAll())
        for (const QString& url : BannerUrls(banner))
            pictures.push_back({url, AssetCategories::Banners});
    const QString size = QStringLiteral("%1 banner assets (%2 urls)").arg(banners.GetAll().size()).arg(pictures.size());
    co_await FetchAllAsync(tier, size, pictures, DownloadPriority::Preload, token);
}

Task<> AssetPrefetchService::PrefetchShopProductsAsync(QString tier, CancellationToken token)
{
    if (!products)
        co_return;
    const bool isLoaded = co_await products->EnsureLoadedAsync(token);
    if (token.IsCancelled())
        co_return;
    if (!isLoaded)
    {
        logger.Warn(QStringLiteral("[AssetPrefetch] shop/pack prefetch skipped: shop_list failed."));
        co_return;
    }
    QStringList urls = products->ImageUrls();
    urls.removeAll(QString());
    // Products may share a picture; each address is fetched and counted once.
    urls.removeDuplicates();
    std::vector<Picture> pictures;
    for (const QString& url : urls)
        pictures.push_back({url, AssetCategories::ShopProducts});
    co_await FetchAllAsync(tier, QStringLiteral("%1 product images").arg(pictures.size()), pictures,
                           DownloadPriority::Preload, token);
}

void AssetPrefetchService::StartPlayerPhotoTrickle(CancellationToken token)
{
    Forget(Alone(QStringLiteral("player photo trickle"), PlayerPhotoTrickleAsync(token)));
}

Task<> AssetPrefetchService::PlayerPhotoTrickleAsync(CancellationToken token)
{
    const Result<PlayerPhotosResponse> photos = co_await api.GetPlayerPhotos(token);
    if (!photos.IsSuccess() || !photos.Value().Urls)
    {
        logger.Warn(QStringLiteral("[AssetPrefetch] player photo list fetch failed, skipping trickle this session."));
        co_return;
    }
    const std::vector<QString>& urls = *photos.Value().Urls;
    const QStringList missing =
        co_await downloader.Images.GetMissingUrlsAsync(AssetCategories::PlayerPhotos, {urls.begin(), urls.end()});
    if (token.IsCancelled())
        co_return;
    // Without a configured value the default of 20 applies. With 50 photos missing, 20 are fetched
    // now and 30 are left for later launches; with 3 missing, all 3 are fetched.
    const int batchSize =
        config.TryGetValue<int>("assetPrefetch", "playerPhotoBatchSize").value_or(DefaultPlayerPhotoBatchSize);
    // first() below accepts only counts from 0 to the length of the list. The minimum keeps the
    // upper bound, this check the lower one; the exception ends up as a warning in Alone.
    if (batchSize < 0)
        throw std::invalid_argument("a batch of " + std::to_string(batchSize) + " photos");
    std::vector<Task<bool>> downloads;
    for (const QString& url : missing.first(std::min(qsizetype(batchSize), missing.size())))
        downloads.push_back(FetchAsync({url, AssetCategories::PlayerPhotos}, DownloadPriority::Trickle, token, [] {}));
    const std::vector<bool> results = co_await WhenAll(downloads);
    logger.Info(QStringLiteral("[AssetPrefetch] player photo trickle: %1/%2 downloaded (%3 missing total).")
                    .arg(CountTrue(results))
                    .arg(results.size())
                    .arg(missing.size()));
}

Task<> AssetPrefetchService::Alone(QString tier, Task<> work)
{
    // Taken before the wait, because the service may be destroyed while the work is running. Its
    // destructor cancels this token, and the handlers ask the local copy before they touch the
    // logger. Cancellation by the caller alone is still logged.
    const CancellationToken alive = life.Token();
    try
    {
        co_await work;
    }
    catch (const Cancelled&)
    {
        if (!alive.IsCancelled())
            logger.Debug(QStringLiteral("[AssetPrefetch] %1 canceled.").arg(tier));
    }
    catch (const std::exception& e)
    {
        if (!alive.IsCancelled())
            logger.Warn(QStringLiteral("[AssetPrefetch] %1 failed: %2").arg(tier, QString::fromUtf8(e.what())));
    }
}
