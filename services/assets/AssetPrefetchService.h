#pragma once

#include "foundation/images/TextureDownloader.h"
#include "server/config/ConfigService.h"
#include "services/assets/AssetsApi.h"
#include "services/cards/BannerAssets.h"

#include <functional>

/// The shop, as far as its pictures go.
class IProductPictures
{
public:
    virtual ~IProductPictures() = default;
    /// False when the shop's list cannot be had.
    virtual Task<bool> EnsureLoadedAsync(CancellationToken token) = 0;
    /// Of every product that has one.
    virtual QStringList ImageUrls() const = 0;
};

/// Keeps the image cache in step with the server, and fills it before anybody looks: what the first screens need while
/// the game starts, the rest quietly afterwards. Nothing here can stop the game; at worst pictures come when needed.
class AssetPrefetchService
{
public:
    static constexpr int DefaultPlayerPhotoBatchSize = 20; // The configuration may say otherwise.
    using Progress = std::function<void(float)>;

    /// `products`: null in a game without a shop.
    AssetPrefetchService(IAssetsApi& api, BannerAssetService& banners, IProductPictures* products,
                         ConfigService& config, TextureDownloader& downloader, IPreferences& preferences,
                         IRestLogger& logger)
        : api(api),
          banners(banners),
          products(products),
          config(config),
          downloader(downloader),
          preferences(preferences),
          logger(logger)
    {
    }
    ~AssetPrefetchService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// Deletes the pictures of every category that changed on the server since this device last looked.
    Task<> CheckManifestAsync(CancellationToken token);
    /// Ends when everything is there that start-up waits for. `onProgress` may be empty.
    Task<> PrefetchBlockingTierAsync(CancellationToken token, Progress onProgress);
    /// Card banners, then the shop's pictures; and a look at the size of it all.
    void StartBackgroundPrefetch(CancellationToken token);
    /// A few of the player photos that are still missing: each launch brings some more.
    void StartPlayerPhotoTrickle(CancellationToken token);

private:
    struct Picture
    {
        QString Url;
        QString Category;
    };

    Task<> PurgeLegacyBucketsAsync(CancellationToken token);
    Task<> EvictIfChangedAsync(QString category, qint64 revision, CancellationToken token);
    Task<> BackgroundPrefetchAsync(Until stopped);
    Task<> PrefetchBannersAsync(QString tier, CancellationToken token);
    Task<> PrefetchShopProductsAsync(QString tier, CancellationToken token);
    Task<> PlayerPhotoTrickleAsync(CancellationToken token);
    /// Downloads what is not there yet. `tier` and `size` are for the log.
    Task<> FetchAllAsync(QString tier, QString size, std::vector<Picture> pictures, DownloadPriority priority,
                         CancellationToken token, Progress onProgress = {});
    Task<bool> FetchAsync(Picture picture, DownloadPriority priority, CancellationToken token,
                          std::function<void()> onDone);
    /// Whatever ends the work, nobody hears of it but the log.
    Task<> Alone(QString tier, Task<> work);

    IAssetsApi& api;
    BannerAssetService& banners;
    IProductPictures* products;
    ConfigService& config;
    TextureDownloader& downloader;
    IPreferences& preferences;
    IRestLogger& logger;
    CancellationSource life;
};
