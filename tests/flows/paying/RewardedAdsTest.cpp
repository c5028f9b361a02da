/*
 * Takes a rewarded advert from the tap to the granted reward, first against a running server
 * process and then against doubles held in memory. In the first fixture the watcher asks the
 * handler for an advert, the viewer says whether the film ran to its end, and the server decides
 * whether the reward is given. The second fixture leaves each reward claim open until the test
 * answers it, so that taps, cancelled pages and late answers can be put in an exact order. The
 * tests at the end take up configuration parsing, the lookup of a network's worth and the daily
 * limit by themselves.
 */
#include "flows/paying/RewardedAdWatcher.h"
#include "foundation/tasks/JobQueues.h"
#include "services/ads/AdInitializerBehaviour.h"
#include "services/ads/AdRevenue.h"
#include "services/ads/AdvertisementInstaller.h"
#include "services/ads/LocalAdNetworks.h"
#include "services/ads/VideoAdRepository.h"
#include "services/cards/PlayerCondition.h"
#include "tests/support/FakeAnalytics.h"
#include "tests/support/LogCapture.h"
#include "tests/support/RealRoad.h"
#include "tests/support/ScreenWorld.h"

namespace {
using Unit = DefaultAdUnitType;

/// The player in front of the advert.
struct Viewer : ITestAdvertScreen
{
    // Empty until the first advert is shown. A later show replaces the source, so finish the film
    // that is running before another one is started.
    std::optional<CompletionSource<bool>> advert;
    Task<bool> ShowAsync() override { return advert.emplace().Task(); }
};

/// The whole road: the game's adverts against the real server.
struct RewardedAdsTest : testing::Test
{
    // The order matters: the bindings are registered first, and only then can the handler be
    // resolved from them for the watcher and the revenue listener. Both are given the handler from
    // the same container, so one film reaches the toasts as well as the analytics.
    RewardedAdsTest()
    {
        EXPECT_TRUE(road.Wait(road.Get<RegistrationService>().GuestLoginAsync()).IsSuccess());
        road.Switch("lifetimes", {{"advertPauseMs", 0}});
        Container& container = road.container;
        container.Instance<ITestAdvertScreen>(viewer);
        AdvertisementInstaller::InstallBindings(container);
        AdsTransportInstaller::InstallBindings(container);
        container.Single<VideoAdRewardHandler, IVideoAdSystem, IVideoAdRewardService, IPreferences, ISessionStore>();
        container.Single<AdInitializerBehaviour, IVideoAdSystem, IAdInitializationSystem, IAdConfigProvider>();
        watcher.emplace(road.Get<VideoAdRewardHandler>(), road.toasts, audio, sounds, road.logger);
        revenue.emplace(road.Get<VideoAdRewardHandler>(), analytics, road.container.Find<AdEcpmConfig>(), road.logger);
    }
    /// True when there is an advert for the unit soon.
    bool Start(const AdUnitType& unit)
    {
        // Initialize gives nothing to wait for here, so readiness is polled while the
        // configuration is fetched and the networks start.
        road.Get<AdInitializerBehaviour>().Initialize();
        return RunUntil([&] { return road.Get<IVideoAdSystem>().IsReadyToShow(unit); }, 3, 5);
    }
    /// What comes of watching an advert to its end, or not.
    bool Watch(const AdUnitType& unit, bool toItsEnd)
    {
        // WatchAsync has to reach the viewer before it first suspends, because the film is
        // completed right after the call without a frame in between. The answer is waited for
        // last, since it also depends on the server's reply to the claim.
        const Task<bool> watching = watcher->WatchAsync(unit, {});
        EXPECT_TRUE(viewer.advert);
        viewer.advert->TryComplete(toItsEnd);
        return road.Wait(watching);
    }

    // Members are built from the top down: the server must stand above the road, which takes its
    // address, and the road above the audio service, which borrows its logger and random source.
    FrameLoop frames;
    EngineMainThreadDispatcher dispatcher;
    LogCapture log;
    ServerProcess server{TOLVAR_SERVER};
    Viewer viewer;
    AudioOutput output{AudioOutput::Device::Silent};
    NoClips clips;
    RealRoad road{server.Url()};
    AudioService audio{AudioMixerConfig(output), clips, road.logger, road.random};
    SoundCatalog sounds;
    FakeAnalytics analytics;
    // Filled in the constructor body, once the handler can be resolved. Both stand below the road,
    // the audio and the analytics, and so are destroyed before the things they were built from.
    std::optional<RewardedAdWatcher> watcher;
    std::optional<AdRevenueAnalyticsListener> revenue;
    const QString watched = "ویدیو با موفقیت تماشا شد";
    const QString tooEarly = "ویدیو به‌طور کامل تماشا نشد یا بسته شد";
    const QString none = "در حال حاضر ویدیویی برای نمایش موجود نیست";
};
}

// A contract renewal paid by an advert is the probe for the reward: the server refuses it after a
// film that was broken off, and accepts it once after a film that was watched.
TEST_F(RewardedAdsTest, AnAdvertIsWorthItsRewardOnlyWhenWatchedToItsEnd)
{
    EXPECT_FALSE(road.Wait(watcher->WatchAsync(Unit::PlayerContract, {}))) << "nothing has been started";
    // The exchange empties the list, so the next comparison sees the toasts of the next step
    // alone.
    EXPECT_EQ(std::exchange(road.toasts.shown, {}), QStringList{none});

    ASSERT_TRUE(Start(Unit::PlayerContract)) << log.lines.join('\n').toStdString();
    EXPECT_FALSE(Watch(Unit::PlayerContract, false));
    EXPECT_EQ(std::exchange(road.toasts.shown, {}), QStringList{tooEarly});
    IPlayerConditionApi& squad = road.Get<IPlayerConditionApi>();
    const int card = road.Wait(squad.GetSquad({})).Value().front().InstanceId;
    const auto renew = [&] {
        return road.Wait(squad.RenewContract({card, 1, ConditionRecoverSource::Ad}, {})).IsSuccess();
    };
    EXPECT_FALSE(renew());

    // One film has been shown by now, so the unit must report itself ready again before a second
    // one is asked for.
    ASSERT_TRUE(RunUntil([&] { return road.Get<IVideoAdSystem>().IsReadyToShow(Unit::PlayerContract); }, 3, 5));
    EXPECT_TRUE(Watch(Unit::PlayerContract, true));
    EXPECT_EQ(road.toasts.shown, QStringList{watched});
    EXPECT_TRUE(renew());
    // One film pays for one renewal: the call before has spent it.
    EXPECT_FALSE(renew());
    // Two films were shown and one entry is left, because the film that was broken off earns
    // nothing.
    EXPECT_EQ(analytics.adRevenue, QStringList{"18 IRR adivery"});
}

// Three slots, three ways for a claim to go astray: the server refuses it, the page is left while
// the film runs, and the server is gone altogether.
TEST_F(RewardedAdsTest, OnlyTheServerGrants)
{
    ASSERT_TRUE(Start(Unit::ShopSlot1));
    // Prepares an error for the coming ad_claim_reward call. The film itself still counts as seen,
    // which is why its toast appears although Watch answers false.
    road.Switch("next",
                {{"procedure", "ad_claim_reward"}, {"error", {{"code", "INTERNAL"}, {"key", "common.internal"}}}});
    EXPECT_FALSE(Watch(Unit::ShopSlot1, true));
    EXPECT_EQ(road.toasts.shown, QStringList{watched}) << "a refusal is heard, not read";
    EXPECT_TRUE(analytics.adRevenue.isEmpty());

    // Who leaves the page while the advert runs hears nothing more, and still gets his reward.
    CancellationSource page;
    const Task<bool> watching = watcher->WatchAsync(Unit::ShopSlot2, page.Token());
    page.Cancel();
    // The cancelled watch ends with false at once, while the film is still on the screen; its
    // source is completed further down.
    EXPECT_FALSE(road.Wait(watching));
    road.toasts.shown.clear();
    viewer.advert->TryComplete(true);
    // Revenue is the sign that the claim went through, as the refused claim above left this list
    // empty.
    EXPECT_TRUE(RunUntil([&] { return !analytics.adRevenue.isEmpty(); }));
    EXPECT_TRUE(road.toasts.shown.isEmpty());

    // The film needs no server to run to its end, so its own toast comes first and the one about
    // the lost connection follows when the claim fails.
    server.Kill();
    EXPECT_FALSE(Watch(Unit::ShopSlot3, true));
    EXPECT_EQ(road.toasts.shown, (QStringList{watched, "ارتباط با سرور برقرار نشد. کمی بعد دوباره تلاش کنید."}));
}

// Four bad configurations are tried in turn, then a fetch that fails, then a good configuration. A
// bad one still lets InitializeAsync end with true, but writes its reason to the log and leaves
// the advert system not initialized.
TEST_F(RewardedAdsTest, WithoutAGoodConfigurationThereAreNoAdverts)
{
    const auto config = [](int network, const char* app, Json units) -> Json {
        const Json platform{{"Type", network}, {"AppId", app}, {"AdvertisementUnits", std::move(units)}};
        return {{"Platforms", Json::array({platform})}, {"AdLoadingType", "eager"}};
    };
    const Json unit{{"Type", Unit::DailyLogin.Value}, {"UnitId", "u"}};
    struct
    {
        Json config;
        // Looked for as a part of a log line, so the text need not be the whole line.
        QString line;
    } const cases[]{
        {{{"Platforms", nullptr}}, "warning Ad platform response or platform list is null"},
        {config(4, "", Json::array({unit})), "App id is invalid (null or empty)"},
        {config(99, "app", Json::array({unit})), "'99' is not a valid value in VideoAdPlatform"},
        {config(4, "app", Json::array({unit, unit})), "unit 12 is there twice"},
    };
    for (const auto& given : cases)
    {
        // The configuration is switched before the new initializer asks for it, and the log is
        // cleared so that a line from an earlier case cannot satisfy this one. The advert system
        // itself is shared by the cases, so one that got initialized would spoil those after it.
        road.Switch("adverts", given.config);
        log.lines.clear();
        AdInitializationSystem networks(road.Get<IAdInitializerFactory>());
        AdInitializerBehaviour initializer(road.Get<IVideoAdSystem>(), networks, road.Get<IAdConfigProvider>());
        EXPECT_TRUE(road.Wait(initializer.InitializeAsync({}))) << "nobody asks again for what would be the same";
        EXPECT_TRUE(RunUntil([&] { return !log.lines.filter(given.line).isEmpty(); }, 5)) << given.line.toStdString();
        EXPECT_FALSE(road.Get<IVideoAdSystem>().IsInitialized());
        EXPECT_FALSE(road.Wait(watcher->WatchAsync(Unit::DailyLogin, {})));
    }
    road.Switch("next",
                {{"procedure", "ad_get_config"}, {"error", {{"code", "INTERNAL"}, {"key", "common.internal"}}}});
    road.Get<AdInitializerBehaviour>().Initialize();
    EXPECT_TRUE(RunUntil([&] { return !log.lines.filter("ad config fetch failed — common.internal").isEmpty(); }, 5));

    // The mediated network does as well as the direct one.
    road.Switch("adverts", config(7, "", Json::array({unit})));
    // Start calls Initialize again after the failed fetch, so a failure must not bar a later
    // attempt from succeeding.
    ASSERT_TRUE(Start(Unit::DailyLogin));
    EXPECT_TRUE(Watch(Unit::DailyLogin, true));
    EXPECT_EQ(analytics.adRevenue, QStringList{"22 IRR tapsell-mediation"});
}

namespace {
/// A network and a server that answer when the test says so.
struct SlowAdverts : IVideoAdSystem, IVideoAdRewardService
{
    using Reply = AdResult<ClaimRewardResponse>;
    QStringList shown;
    // One source for each claim, in the order of asking: a test answers the first with index 0. A
    // claim stays open until then.
    std::vector<CompletionSource<Reply>> claims;
    MemoryPreferences preferences;
    SessionStore sessions{preferences};
    bool IsInitialized() const override { return true; }
    void Initialize(const std::vector<VideoAdUnitData>&, AdPlatformSetting, AdPlatformInitializationType) override {}
    bool IsReadyToShow(const AdUnitType&) const override { return true; }
    void Show(const AdUnitType& unit) override { shown << unit.Name; }
    void Cancel() override {}
    void ApplyPreloadPolicy() override {}
    Task<Reply> ClaimReward(int, QString, CancellationToken) override { return claims.emplace_back().Task(); }
};

struct RewardedAdWatcherTest : testing::Test
{
    void SignInAs(const QString& user)
    {
        GameServerSession session;
        session.UserId = user;
        adverts.sessions.Save(std::make_shared<GameServerSession>(session));
    }
    // Moves the frames on a little and looks at the watch without blocking. An empty answer means
    // that it is still running, which is not the same as false.
    std::optional<bool> After(const Task<bool>& watch)
    {
        world.frames.Advance(0.1);
        std::optional<bool> result;
        // The watch is already done, so the result is there before the local goes out of scope.
        // The coroutine takes its values as parameters, because captures would vanish with the
        // temporary lambda.
        if (watch.IsDone())
            Forget([](Task<bool> watch, std::optional<bool>* result) -> Task<> { *result = co_await watch; }(watch,
                                                                                                             &result));
        return result;
    }
    struct Toasts : IToastService
    {
        int count = 0;
        void Show(const QString&, ToastType, std::optional<double>) override { ++count; }
    };
    const VideoAdPlatform& network = VideoAdPlatform::Adivery;
    ScreenWorld world;
    SlowAdverts adverts;
    Toasts toasts;
    // The same double is passed as the network and as the reward service, so claims as well as
    // films end up in adverts.
    VideoAdRewardHandler handler{adverts, adverts, adverts.preferences, adverts.sessions};
    RewardedAdWatcher watcher{handler, toasts, world.audio, world.sounds, world.logger};
};
}

TEST_F(RewardedAdWatcherTest, TwoTapsShowOneAdvertAndOnlyItsOwnOutcomeCounts)
{
    const Task<bool> watch = watcher.WatchAsync(Unit::ShopSlot1, {});
    // The first watch is still open, so another tap gets false at once, for the same unit or
    // another, with no second film and no toast.
    EXPECT_EQ(After(watcher.WatchAsync(Unit::ShopSlot1, {})), false);
    EXPECT_EQ(After(watcher.WatchAsync(Unit::ShopSlot2, {})), false);
    EXPECT_EQ(adverts.shown, QStringList("shop-slot-1"));
    EXPECT_EQ(toasts.count, 0);

    adverts.FailedToShow(network, {{}, Unit::ShopSlot2});
    adverts.PlayerEarnedReward(network, Unit::ShopSlot2); // left over from a page that has gone
    // The stray reward for slot 2 is claimed all the same and takes index 0, so the claim for slot
    // 1 is index 1. Settling the stray one must leave the watch open.
    adverts.claims.at(0).TryComplete(SlowAdverts::Reply::Ok({}));
    EXPECT_EQ(After(watch), std::nullopt);
    adverts.PlayerEarnedReward(network, Unit::ShopSlot1);
    adverts.claims.at(1).TryComplete(SlowAdverts::Reply::Ok({}));
    EXPECT_EQ(After(watch), true);
}

TEST_F(RewardedAdWatcherTest, AnEarnedRewardIsClaimedWhoeverLeavesAndNeverAsksForAnotherFilm)
{
    SignInAs("u-guest");
    CancellationSource page;
    const Task<bool> watch = watcher.WatchAsync(Unit::ShopSlot1, page.Token());
    adverts.PlayerEarnedReward(network, Unit::ShopSlot1);
    page.Cancel();
    // Once the reward is earned, leaving no longer ends the watch: it waits for the claim. Compare
    // the page that was left before the film had ended, where false came at once.
    EXPECT_EQ(After(watch), std::nullopt);
    adverts.claims.at(0).TryComplete(SlowAdverts::Reply::Fail({"client.no_internet", ""}));
    EXPECT_EQ(After(watch), false);

    SignInAs("u-phone");
    handler.ShowAd(Unit::ShopSlot1);
    EXPECT_EQ(adverts.shown.size(), 2) << "another account has watched nothing";
    SignInAs("u-guest");

    // The game ends, and comes back.
    VideoAdRewardHandler nextHandler{adverts, adverts, adverts.preferences, adverts.sessions};
    // A new handler and watcher share nothing with the old ones but the preferences and the
    // session store, so the unsettled claim has to be found through those.
    RewardedAdWatcher next{nextHandler, toasts, world.audio, world.sounds, world.logger};
    const Task<bool> again = next.WatchAsync(Unit::ShopSlot1, {});
    // Still two films: the earned reward is claimed again instead, as claim index 1.
    EXPECT_EQ(adverts.shown.size(), 2);
    adverts.claims.at(1).TryComplete(SlowAdverts::Reply::Ok({}));
    EXPECT_EQ(After(again), true);
    // The claim is settled now, so the same slot costs a film again.
    Forget(next.WatchAsync(Unit::ShopSlot1, {}));
    EXPECT_EQ(adverts.shown.size(), 3);
}

// Letter case is ignored at each depth, as in UNITID, and a null number is put up with. A list in
// place of the outer object throws.
TEST(AdConfigTest, TheServerMayWriteNamesInAnyLetterCase)
{
    const auto config = ParseJson(QByteArray(R"({"platforms":[{"type":4,"appId":"app","advertisementUnits":[
        {"type":1,"UNITID":"u","forceSeconds":null}]}],"VideoAvailabilityCheckDelay":7,"adLoadingType":"eager"})"))
                            .get<AdPlatformListResponse>();
    ASSERT_EQ(config.Platforms.size(), 1u);
    EXPECT_EQ(config.Platforms[0].AppId, "app");
    EXPECT_EQ(config.Platforms[0].AdvertisementUnits.at(0).UnitId, "u");
    EXPECT_EQ(config.VideoAvailabilityCheckDelay, 7);
    EXPECT_EQ(config.AdLoadingType, "eager");
    EXPECT_ANY_THROW(ParseJson(QByteArray("[]")).get<AdPlatformListResponse>());
}

TEST(AdRevenueTest, ANetworksWorthIsFoundByItsExactName)
{
    AdEcpmConfig config;
    // Of two entries with one name the first stands, so adivery gives 2500 and not 9. Letter case
    // counts: X is found and x is not.
    config.SetEntries({{"adivery", 2500}, {"adivery", 9}, {"X", 0.5}});
    const auto find = [&](const char* name) {
        const auto found = config.GetEcpm(name);
        return found ? found->ToString() : QString();
    };
    EXPECT_EQ(find("adivery"), "2500");
    EXPECT_EQ(find("X"), "0.5");
    EXPECT_EQ(find("x"), "");
}

TEST(VideoAdRepositoryTest, AFullDayAfterTheFirstQuestionAdvertsAreFreeAgain)
{
    // The repository is not handed this loop and yet follows its wall clock, so the time must be
    // set before the first question.
    FrameLoop frames;
    frames.SetWallTime(1'800'000'000'000);
    MemoryPreferences preferences;
    VideoAdRepository adverts(preferences, 3, 24);
    EXPECT_TRUE(adverts.CanWatch());
    for (int i = 0; i < 3; ++i)
        adverts.Increase();
    EXPECT_FALSE(adverts.CanWatch());
    // A day is 24 * 3600 * 1000 = 86,400,000 ms. One millisecond short of it the three films still
    // count; on the full day the count is back at 0.
    frames.SetWallTime(1'800'000'000'000 + 24 * 3600 * 1000 - 1);
    EXPECT_FALSE(adverts.CanWatch());
    frames.SetWallTime(1'800'000'000'000 + 24 * 3600 * 1000);
    EXPECT_TRUE(adverts.CanWatch());
    EXPECT_EQ(adverts.GetCurrentCount(), 0);
}
