/*
 * Runs the prefetch and warm-up services against a fake server and a real temporary folder, and
 * reads the results mainly from their log lines. The fake APIs hand out lists of picture
 * addresses, the fake HTTP answers each request, and TextureDownloader stores the files by bucket.
 * The tests follow the work of a launch: drop buckets whose revision changed, wait for blocking
 * pictures, then fetch banners, products and a batch of player photos in the background. Revisions
 * live in the preferences, so repeated calls on one fixture behave like later launches.
 */
#include "services/assets/AssetPrefetchService.h"
#include "services/assets/AssetWarmupService.h"
#include "services/cards/BannerAssets.h"
#include "tests/support/FakeConfig.h"
#include "tests/support/FakeHttp.h"
#include "tests/support/RealFrames.h"

#include <QBuffer>
#include <QDir>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {
const QString host = QStringLiteral("http://pictures.test/");

struct FakeAssets : IAssetsApi
{
    // Replies start out as failures, so a test that sets none sees a server that cannot answer.
    Result<AssetManifestResponse> manifest = Result<AssetManifestResponse>::Fail(GameServerError());
    Result<PlayerPhotosResponse> photos = Result<PlayerPhotosResponse>::Fail(GameServerError());
    Result<CriticalPrefetchResponse> critical = Result<CriticalPrefetchResponse>::Fail(GameServerError());
    Task<Result<AssetManifestResponse>> GetManifest(CancellationToken) override { return Done(manifest); }
    Task<Result<PlayerPhotosResponse>> GetPlayerPhotos(CancellationToken) override { return Done(photos); }
    Task<Result<CriticalPrefetchResponse>> GetCriticalPrefetchAssets(CancellationToken) override
    {
        return Done(critical);
    }
};
struct FakeBanners : IBannerAssetApi
{
    std::vector<BannerAssetModel> banners;
    Task<Result<std::vector<BannerAssetModel>>> GetBannerAssets(CancellationToken) override
    {
        return Done(Result<std::vector<BannerAssetModel>>::Ok(banners));
    }
};
struct FakeProducts : IProductPictures
{
    bool isLoaded = true;
    QStringList urls;
    Task<bool> EnsureLoadedAsync(CancellationToken) override { return Done(isLoaded); }
    QStringList ImageUrls() const override { return urls; }
};

class AssetPrefetchTest : public testing::Test
{
protected:
    AssetPrefetchTest()
    {
        // A real PNG is encoded in memory once and serves as the answer for each picture that can
        // be found.
        QImage image(4, 4, QImage::Format_ARGB32);
        image.fill(Qt::green);
        QBuffer buffer(&picture);
        buffer.open(QIODevice::WriteOnly);
        image.save(&buffer, "PNG");
        // Notes each requested path without its leading slash, in order of arrival. Paths that
        // start with "lost" get a 404, the others the PNG.
        http.rule = [this](FakeHttp::Exchange& exchange) {
            asked << exchange.Path().mid(1);
            asked.last().startsWith("lost") ? exchange.Answer("", 404) : exchange.Answer(picture);
        };
    }
    void Finish(const Task<>& task)
    {
        // Frames run in real time here, so the wait is limited to five seconds. A task that ended
        // in failure also fails the test.
        ASSERT_TRUE(RunUntil([&] { return task.IsDone(); }, 5));
        EXPECT_FALSE(task.HasFailed());
    }
    bool WaitForLine(const QString& part)
    {
        return RunUntil([&] { return logger.Count(part) > 0; }, 5);
    }
    /// What was logged since the last look, without the tag.
    QStringList NewLines()
    {
        // Taking the lines empties the log, so every comparison covers just the step before it.
        QStringList lines = std::exchange(logger.lines, {});
        return lines.replaceInStrings("[AssetPrefetch] ", "");
    }
    // Only the banner revision varies between manifests; the kits revision stays at 1 and so must
    // never cause an eviction after the first check.
    static AssetRevisions Revisions(qint64 banners) { return {.Kits = 1, .Banners = banners}; }
    void SetManifest(qint64 banners) { api.manifest = Result<AssetManifestResponse>::Ok({Revisions(banners)}); }
    void SetCritical(std::vector<CriticalPrefetchAsset> assets)
    {
        api.critical = Result<CriticalPrefetchResponse>::Ok({std::move(assets)});
    }

    QByteArray picture;
    QStringList asked;
    // A fresh folder for each test, removed with the fixture, so no picture is already on disk at
    // the start.
    QTemporaryDir folder;
    FrameLoop frames;
    FakeConfig config;
    FakeLogger logger;
    MemoryPreferences preferences;
    FakeHttp http;
    TextureDownloader downloader{http, folder.path()};
    FakeAssets api;
    FakeBanners bannerApi;
    FakeProducts products;
    BannerAssetService banners{bannerApi, preferences, logger};
    // Comes last because it is built from the members above, which must outlive it.
    AssetPrefetchService prefetch{api, banners, &products, config.service, downloader, preferences, logger};
};

TEST_F(AssetPrefetchTest, PicturesThatChangedOnTheServerAreDeleted)
{
    // The manifest still fails here. The old buckets are purged all the same, while the current
    // cache is kept because nothing is known about its revisions. The later checks do not log that
    // purge again.
    Finish(prefetch.CheckManifestAsync({}));
    EXPECT_EQ(NewLines(), QStringList({"info legacy uncategorized/leagueTrophies image buckets purged.",
                                       "warn manifest fetch failed, keeping existing cache."}));
    SetManifest(4);
    Finish(prefetch.CheckManifestAsync({}));
    EXPECT_EQ(NewLines().size(), 8) << "a new install has seen no revision yet";
    // The same manifest once more: the stored revisions match, so nothing is evicted or logged.
    Finish(prefetch.CheckManifestAsync({}));
    EXPECT_EQ(NewLines(), QStringList());

    // The same key is saved in two buckets, which shows that an eviction empties the changed
    // bucket and leaves the other alone.
    Finish(downloader.Images.SaveBytesToDeviceAsync(picture, "x", "banners"));
    Finish(downloader.Images.SaveBytesToDeviceAsync(picture, "x", "logos"));
    SetManifest(5);
    Finish(prefetch.CheckManifestAsync({}));
    EXPECT_EQ(NewLines(), QStringList("info banners cache evicted (revision 4 -> 5)."));
    EXPECT_FALSE(QFile::exists(downloader.Images.ResolveFilePath("x", "banners")));
    EXPECT_TRUE(QFile::exists(downloader.Images.ResolveFilePath("x", "logos")));

    // Puts a file back, so that the cancelled check has something to delete.
    Finish(downloader.Images.SaveBytesToDeviceAsync(picture, "x", "banners"));
    CancellationSource leaving;
    SetManifest(6);
    const Task<> check = prefetch.CheckManifestAsync(leaving.Token());
    // Cancelled after the start but before the frames run. The task must still end without
    // failure, and revision 6 must not be stored: with 5 kept, the next check still sees a
    // difference.
    leaving.Cancel();
    Finish(check);
    EXPECT_EQ(preferences.GetString("tolvar.assetRevision.banners"), "5") << "the next check must look again";
}

TEST_F(AssetPrefetchTest, StartUpWaitsForTheBlockingPicturesOnly)
{
    // A list that could not be fetched is treated like an empty one, and start-up goes on.
    Finish(prefetch.PrefetchBlockingTierAsync({}, {}));
    EXPECT_EQ(NewLines(), QStringList("info no critical assets configured; skipping blocking prefetch."));
    // The kits picture is marked as blocking but does not count as such, and the logos one is not
    // marked. Nothing is left to wait for, and neither picture is requested.
    SetCritical({{"kits", host + "k", true}, {"logos", host + "l", false}});
    Finish(prefetch.PrefetchBlockingTierAsync({}, {}));
    EXPECT_EQ(NewLines(), QStringList("info no blocking critical assets configured; skipping blocking prefetch."));
    EXPECT_EQ(asked, QStringList());

    std::vector<float> progress;
    // Four of the five are blocking. The lost one and the one without an address still count
    // toward the total, which gives 2/4; the shopProducts picture is fetched separately as 1/1.
    SetCritical({{"leagueLogos", host + "a", true},
                 {"shopProducts", host + "b", false},
                 {"leagueLogos", host + "lost", true},
                 {"leagueLogos", {}, true},
                 {"leagueLogos", host + "c", true}});
    Finish(prefetch.PrefetchBlockingTierAsync({}, [&](float part) { progress.push_back(part); }));
    // Progress moves by a quarter per picture whether it succeeded or not, so it reaches 1 even
    // with two failures.
    EXPECT_EQ(progress, (std::vector<float>{0.25f, 0.5f, 0.75f, 1}));
    EXPECT_TRUE(WaitForLine("non-blocking critical prefetch done"));
    QStringList lines = NewLines();
    // Sorted, because the order of lines between the two groups is not what is being checked.
    lines.sort();
    EXPECT_EQ(lines, QStringList({"info critical prefetch done: 2/4", "info critical prefetch start: 4 assets",
                                  "info non-blocking critical prefetch done: 1/1",
                                  "info non-blocking critical prefetch start: 1 assets"}));
}

TEST_F(AssetPrefetchTest, BannersAndProductsComeQuietlyAfterwards)
{
    BannerAssetModel banner{.Id = 1, .LargeBannerUrl = host + "large", .LargeShadowUrl = host + "shadow"};
    bannerApi.banners = {banner};
    // Of the four entries, the empty one and the repeat fall away, leaving two; "lost" fails,
    // hence 1/2.
    products.urls = {host + "coins", {}, host + "coins", host + "lost"};
    prefetch.StartBackgroundPrefetch({});
    EXPECT_TRUE(WaitForLine("shop/pack background prefetch done"));
    EXPECT_EQ(NewLines(), QStringList({"info banner background prefetch start: 1 banner assets (2 urls)",
                                       "info banner background prefetch done: 2/2",
                                       "info shop/pack background prefetch start: 2 product images",
                                       "info shop/pack background prefetch done: 1/2"}));
    // When the product list cannot be loaded, its part is skipped with a warning.
    products.isLoaded = false;
    prefetch.StartBackgroundPrefetch({});
    EXPECT_TRUE(WaitForLine("warn [AssetPrefetch] shop/pack prefetch skipped: shop_list failed."));
}

TEST_F(AssetPrefetchTest, EachLaunchBringsABatchOfPhotos)
{
    prefetch.StartPlayerPhotoTrickle({});
    EXPECT_EQ(NewLines(), QStringList("warn player photo list fetch failed, skipping trickle this session."));
    std::vector<QString> urls;
    for (int i = 0; i < 25; ++i)
        urls.push_back(host + QString::number(i));
    api.photos = Result<PlayerPhotosResponse>::Ok({urls});
    // The launches share one folder, so each sees what the earlier ones left. The default batch
    // takes 20 of 25 photos. A batch of 0 takes none and reports 5 missing, a batch of -1 is
    // refused, and a batch of 9 takes just the 5 that remain.
    const std::pair<const char*, const char*> launches[] = {
        {"{}", "info player photo trickle: 20/20 downloaded (25 missing total)."},
        {R"({"assetPrefetch":{"playerPhotoBatchSize":0}})",
         "info player photo trickle: 0/0 downloaded (5 missing total)."},
        {R"({"assetPrefetch":{"playerPhotoBatchSize":-1}})", "warn player photo trickle failed: a batch of -1 photos"},
        {R"({"assetPrefetch":{"playerPhotoBatchSize":9}})",
         "info player photo trickle: 5/5 downloaded (5 missing total)."},
    };
    for (const auto& [settings, line] : launches)
    {
        config.Set(settings);
        prefetch.StartPlayerPhotoTrickle({});
        EXPECT_TRUE(WaitForLine("player photo trickle"));
        EXPECT_EQ(NewLines(), QStringList(line));
    }
    // 20 and 5 requests: no photo was asked for twice.
    EXPECT_EQ(asked.size(), 25);
}

TEST_F(AssetPrefetchTest, ARevealedCardHasItsPicturesReady)
{
    AssetWarmupService warmup(downloader, logger);
    Finish(warmup.WarmAsync({}, {}));
    // A list of entries without addresses is told apart from an empty list, by the count of usable
    // ones.
    Finish(warmup.WarmAsync({}, {{{}, "banners"}, {{}, "logos"}}));
    EXPECT_EQ(std::exchange(logger.lines, {}),
              QStringList({"info [AssetWarmup] nothing to warm (empty request).",
                           "info [AssetWarmup] nothing to warm (0 usable urls of 2 requested)."}));
    // Repeats are dropped by address and bucket together: "a" counts once for banners and once for
    // playerPhotos. With the lost one that makes 3, of which 2 succeed.
    Finish(warmup.WarmAsync(
        {},
        {{host + "a", "banners"}, {host + "a", "banners"}, {host + "a", "playerPhotos"}, {host + "lost", "banners"}}));
    EXPECT_EQ(logger.Count("[AssetWarmup] 2/3 warmed in "), 1);
    ImageElement image;
    // No frames run between the warm-up and this call, so the picture must be ready at once.
    EXPECT_TRUE(downloader.TryPin(host + "a", "playerPhotos", &image));
}
}
