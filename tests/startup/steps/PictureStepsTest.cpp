/*
 * Checks that picture downloads don't keep the player from the game. The fixture builds the
 * prefetch service over an asset server that notes each question and leaves it open, starts a step
 * through Run and finds its outcome in went, while the tests move the clock by hand. One test
 * covers the time limits of the blocking prefetch, the other the hand-over from splash page to
 * menu and the background prefetch after it.
 */
#include "startup/steps/PictureSteps.h"
#include "startup/steps/MenuSteps.h"
#include "tests/support/FakeConfig.h"
#include "tests/support/FakeHttp.h"
#include "tests/support/ScreenWorld.h"
#include "ui/mainmenu/MainMenuPage.h"
#include "ui/splash/SplashPage.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {
/// A server that takes each question and never answers.
struct SilentAssets : IAssetsApi
{
    QStringList asked;
    // Nothing completes this, so Ask stays at its co_await and a step gets on only by giving up.
    CompletionSource<> never;
    template <class T>
    Task<Result<T>> Ask(QString what)
    {
        asked << what;
        co_await never.Task();
        co_return Result<T>::Ok({});
    }
    Task<Result<AssetManifestResponse>> GetManifest(CancellationToken) override
    {
        return Ask<AssetManifestResponse>("manifest");
    }
    Task<Result<PlayerPhotosResponse>> GetPlayerPhotos(CancellationToken) override
    {
        return Ask<PlayerPhotosResponse>("photos");
    }
    Task<Result<CriticalPrefetchResponse>> GetCriticalPrefetchAssets(CancellationToken) override
    {
        return Ask<CriticalPrefetchResponse>("pictures");
    }
};
struct NoBanners : IBannerAssetApi
{
    Task<Result<std::vector<BannerAssetModel>>> GetBannerAssets(CancellationToken) override
    {
        return Done(Result<std::vector<BannerAssetModel>>::Ok({}));
    }
};

struct PictureStepsTest : testing::Test
{
    PictureStepsTest()
    {
        preferences.SetInt("tolvar.assetCache.legacyBucketsPurged", 1);
        progress.Configure(4);
        container.Instance(prefetch);
        container.Instance(onboarding);
        container.Instance<IStartupProgressReporter>(progress);
        container.Instance(screens.pages);
        container.Instance(screens.popups);
        container.Instance<IRestLogger>(logger);
    }
    template <class Step>
    void Run()
    {
        step = std::make_unique<Step>(container);
        went.reset();
        // The task and the pointer are parameters because a coroutine keeps those in its own
        // frame; captures would die with this temporary lambda at the first wait.
        Forget([](Task<bool> running, std::optional<bool>* went) -> Task<> {
            *went = co_await running;
        }(step->RunSelfAsync(), &went));
    }
    // Members are built in this order and destroyed in reverse: downloader needs http and folder,
    // prefetch needs services above it, and step must go before the container it was given.
    ScreenWorld screens;
    QTemporaryDir folder;
    FakeConfig config;
    FakeLogger logger;
    MemoryPreferences preferences;
    FakeHttp http;
    TextureDownloader downloader{http, folder.path()};
    SilentAssets api;
    NoBanners bannerApi;
    BannerAssetService banners{bannerApi, preferences, logger};
    AssetPrefetchService prefetch{api, banners, nullptr, config.service, downloader, preferences, logger};
    OnboardingStatus onboarding{preferences};
    StartupProgressService progress;
    Container container;
    std::unique_ptr<StartupStepBase> step;
    std::optional<bool> went;
};
}

TEST_F(PictureStepsTest, PicturesThatDoNotComeHoldNobodyForLong)
{
    Run<ImageBlockingPrefetchStartupStep>();
    screens.frames.Advance(4.9);
    EXPECT_EQ(api.asked, QStringList{"manifest"});
    // The manifest has five seconds: still alone at 4.9, given up by 5.1. The pictures then get
    // thirty of their own, ending at about 35, between the checks at 34.9 and 35.1.
    screens.frames.Advance(0.2);
    EXPECT_EQ(api.asked, (QStringList{"manifest", "pictures"}));
    EXPECT_EQ(logger.Count("[ImageBlockingPrefetch] manifest check failed (keeping existing cache): "), 1);
    screens.frames.Advance(29.8);
    EXPECT_EQ(went, std::nullopt);
    screens.frames.Advance(0.2);
    EXPECT_EQ(went, true);
    EXPECT_EQ(logger.Count("blocking prefetch failed (images will load on demand instead): "), 1);

    onboarding.MarkOnboarded();
    api.asked.clear();
    Run<ImageBlockingPrefetchStartupStep>();
    EXPECT_EQ(api.asked, QStringList{"pictures"}) << "only a new player's first screens need the newest pictures";
}

TEST_F(PictureStepsTest, TheMenuIsDrawnUnderTheSplashPageAndPicturesWaitUntilItHasSettled)
{
    screens.registry.Replace<PresenterBase>(SplashPageDataModel::ADDRESS);
    screens.registry.Replace<PresenterBase>(MainMenuPageDataModel::ADDRESS);
    GameWindow window;
    container.Instance(window);
    // Stands for a popup that is already open. It joins the layer before the splash page does and
    // must stay the last child, which Qt Quick draws on top.
    QQuickItem question(window.Layer(WindowLayer::Popups));
    Forget(screens.pages.ShowAsync(std::make_shared<SplashPageDataModel>()));
    screens.frames.Advance(1);
    const PresenterBase* splash = screens.pages.TryGetCached(SplashPageDataModel::ADDRESS);
    // Posted, so that the step starts inside the first of the frames counted below.
    screens.frames.Post([this] { Run<FinalStartupStep>(); });
    for (int frame = 0; frame < 6; ++frame)
    {
        screens.frames.Update(1.0 / 60);
        EXPECT_TRUE(screens.pages.TryGetCached(MainMenuPageDataModel::ADDRESS)->IsOpen());
        EXPECT_EQ(splash->View()->parentItem(), window.Layer(WindowLayer::Popups)) << "also over the header";
        EXPECT_EQ(window.Layer(WindowLayer::Popups)->childItems().last(), &question);
        EXPECT_TRUE(splash->IsOpen()) << frame;
    }
    screens.frames.Update(1.0 / 60);
    EXPECT_FALSE(splash->IsOpen());
    EXPECT_EQ(went, true);

    screens.frames.SetTimeScale(0); // A paused game settles as well.
    // The settle delay is three seconds, so nothing is asked at 2.9 and the photos are by 3.1. The
    // step itself has ended before this wait.
    screens.frames.Advance(2.9);
    EXPECT_TRUE(api.asked.isEmpty());
    screens.frames.Advance(0.2);
    EXPECT_EQ(api.asked, QStringList{"photos"});
    EXPECT_EQ(logger.Count("info [Startup] Starting background prefetch after 3s settle delay."), 1);
}
