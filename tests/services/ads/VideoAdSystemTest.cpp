/*
 * Tests the advert code against fakes, on a clock that moves when a test calls Advance. In the
 * first half the fixture is the factory: the system under test gets FakeAdvertisement objects from
 * Create, and their load requests land in one shared list that the tests count and time. A test
 * plays the network by raising an advert's events itself. In the second half FakeNetworks stands
 * behind the real adverts and initializers, records calls and keeps callbacks, so that a test can
 * answer and then read through Heard what the advert made of it.
 */
#include "services/ads/AdInitialization.h"
#include "services/ads/NetworkAdvertisements.h"
#include "services/ads/SimpleVideoAdSystem.h"
#include "tests/support/LogCapture.h"

#include "engine/frames/FrameLoop.h"

#include <gtest/gtest.h>

namespace {
using Unit = DefaultAdUnitType;

/// A network that answers only when the test says so.
class FakeAdvertisement : public VideoAdvertisement
{
public:
    FakeAdvertisement(const VideoAdPlatform& platform, AdUnitIds ids, QStringList& requests)
        : VideoAdvertisement(std::move(ids)), platform(platform), requests(requests)
    {
    }
    const VideoAdPlatform* Platform() const override { return &platform; }
    bool IsLoaded(const AdUnitType& unit) const override { return loaded.contains(unit.Value); }
    void RequestToLoadAd(const AdUnitType& unit) override
    {
        // An entry reads like "adivery player_stats at 6". RequestsTo looks for the name followed
        // by a space, and the interval test takes the time after the last space, so both depend on
        // this shape.
        requests << QStringLiteral("%1 %2 at %3").arg(platform.Name, unit.Name).arg(FrameLoop::Current().RealTime());
    }
    void Show(const AdUnitType& unit) override
    {
        loaded.erase(unit.Value);
        Showing(*this, unit);
    }

    std::set<int> loaded;

private:
    const VideoAdPlatform& platform;
    QStringList& requests;
};

// The fixture hands itself to the system as the factory. Members are destroyed in reverse order,
// so system, declared last, goes before loading and before the request list that the fakes hold by
// reference.
struct VideoAdSystemTest : testing::Test, IVideoAdListFactory
{
    std::vector<std::unique_ptr<VideoAdvertisement>> Create(const std::vector<VideoAdUnitData>& networks) override
    {
        std::vector<std::unique_ptr<VideoAdvertisement>> made;
        for (const VideoAdUnitData& network : networks)
        {
            AdUnitIds ids;
            for (const AdvertisementUnit& unit : network.UnitIds)
                ids.AdUnitIdDictionary[unit.Type] = unit.UnitId;
            made.push_back(std::make_unique<FakeAdvertisement>(Enumeration::FromValue<VideoAdPlatform>(network.Type),
                                                               std::move(ids), requests));
            // The returned vector owns the adverts. These pointers are borrowed, in the order of
            // the configured networks.
            adverts.push_back(static_cast<FakeAdvertisement*>(made.back().get()));
        }
        return made;
    }
    /// Networks by their numbers, each with one unit.
    void Start(const std::vector<int>& networks, AdPlatformSetting setting,
               AdPlatformInitializationType type = AdPlatformInitializationType::Eager)
    {
        std::vector<VideoAdUnitData> data;
        for (const int network : networks)
            data.push_back({network, {{Unit::PlayerStats.Value, "id"}}});
        system.Initialize(data, std::move(setting), type);
    }
    // The added space keeps a platform name from also matching a longer name that begins with it.
    int RequestsTo(const VideoAdPlatform& platform) const { return int(requests.filter(platform.Name + ' ').size()); }

    FrameLoop frames;
    LogCapture log;
    QStringList requests;
    std::vector<FakeAdvertisement*> adverts;
    VideoAdRetryLoadingStrategy loading;
    // Two units are to be preloaded, but Start gives the networks an id for PlayerStats alone, so
    // the expected counts are those of one unit.
    PreLoadBasedVideoAdSystem system{*this, loading, {&Unit::ShopSlot1, &Unit::PlayerStats}};
};
}

// A setting holds the first delay and the retry intervals in milliseconds, then whether the last
// interval repeats. With 1000 and 5000, 10000, 15000 the requests fall at 1, 1+5=6, 6+10=16 and
// 16+15=31 seconds. Repeating adds 46, 61 and 76; the next, 91, lies beyond the 80 seconds played.
// Without intervals there is nothing to repeat, so one request is made either way.
TEST_F(VideoAdSystemTest, AMissingAdvertIsAskedForByTheIntervalsUntilItIsThere)
{
    struct
    {
        AdPlatformSetting setting;
        // Counted in seconds from the start of the case, where 1e9 is never reached. With 8 the
        // advert is there from second 9, so the request due at 16 is not made.
        double loadedAt;
        std::vector<int> seconds;
    } const cases[]{
        {{1000, {5000, 10000, 15000}, false}, 1e9, {1, 6, 16, 31}},
        {{1000, {5000, 10000, 15000}, true}, 1e9, {1, 6, 16, 31, 46, 61, 76}},
        {{1000, {5000, 10000, 15000}, true}, 8, {1, 6}},
        {{1000, {}, false}, 1e9, {1}},
        {{1000, {}, true}, 1e9, {1}},
    };
    for (const auto& given : cases)
    {
        // The same system is initialized again for each case, so the old pointers must go before
        // adverts[0] can mean the new advert.
        adverts.clear();
        requests.clear();
        const double start = frames.RealTime();
        Start({4}, given.setting);
        for (int second = 0; second < 80; ++second)
        {
            if (second > given.loadedAt)
                adverts[0]->loaded = {Unit::PlayerStats.Value};
            frames.Advance(1);
        }
        std::vector<int> seconds;
        // The clock runs on from case to case, hence the subtraction. Adding 0.01 keeps a time
        // such as 5.9999 from being rounded down to 5.
        for (const QString& request : requests)
            seconds.push_back(int(std::floor(request.section(' ', -1).toDouble() - start + 0.01)));
        EXPECT_EQ(seconds, given.seconds);
    }
}

// A lazy start asks the first network alone. Each network in use sends two requests, one at once
// and one after 1000 ms, so 3 seconds let both through. A failure calls in the next network only
// when it comes from the last one called in: a second failure of the first changes nothing, and
// the third has no successor.
TEST_F(VideoAdSystemTest, TheNextNetworkComesInOnlyWhenTheFurthestOneFails)
{
    Start({4, 7, 1}, {0, {1000}, false}, AdPlatformInitializationType::Lazy);
    const auto fail = [&](int network) {
        adverts[std::size_t(network)]->FailedToLoad(*adverts[std::size_t(network)], {"none", Unit::PlayerStats});
        frames.Advance(3);
        return std::vector{RequestsTo(VideoAdPlatform::Adivery), RequestsTo(VideoAdPlatform::TapsellMediation),
                           RequestsTo(VideoAdPlatform::Tapsell)};
    };
    frames.Advance(3);
    EXPECT_EQ(requests.size(), 2) << "one network alone";
    EXPECT_EQ(fail(0), (std::vector{2, 2, 0}));
    EXPECT_EQ(fail(0), (std::vector{2, 2, 0}));
    EXPECT_EQ(fail(1), (std::vector{2, 2, 2}));
    EXPECT_EQ(fail(2), (std::vector{2, 2, 2}));

    requests.clear();
    // Cancel followed by ApplyPreloadPolicy forgets how far down the list the system had got, so
    // the first network asks alone again.
    system.Cancel();
    system.ApplyPreloadPolicy();
    frames.Advance(3);
    EXPECT_EQ(RequestsTo(VideoAdPlatform::Adivery), 2) << "from the first network again";
    EXPECT_EQ(requests.size(), 2);
}

TEST_F(VideoAdSystemTest, TheFirstNetworkThatHasAnAdvertShowsItAndFetchesAnotherAfterAReward)
{
    QStringList heard;
    Subscriptions links;
    links += system.Showing.Subscribe(
        [&](const VideoAdPlatform& network, const AdUnitType& unit) { heard << network.Name + " shows " + unit.Name; });
    links += system.FailedToLoad.Subscribe(
        [&](const AdErrorEventArgs& error) { heard << "none " + error.adUnitType.Name + error.Message; });
    links += system.PlayerEarnedReward.Subscribe(
        [&](const VideoAdPlatform&, const AdUnitType& unit) { heard << "earned " + unit.Name; });
    system.Show(Unit::PlayerStats);
    EXPECT_FALSE(system.IsReadyToShow(Unit::PlayerStats));
    EXPECT_TRUE(heard.isEmpty()) << "not even started";

    Start({4, 7}, {0, {}, false});
    system.Show(Unit::PlayerStats);
    EXPECT_EQ(log.lines.last(), log.lines.filter("Failed to Load,  AdUnitType: player_stats").value(0));
    for (FakeAdvertisement* advert : adverts)
        advert->loaded = {Unit::PlayerStats.Value};
    frames.Advance(1);
    requests.clear();
    system.Show(Unit::PlayerStats);
    EXPECT_TRUE(system.IsReadyToShow(Unit::PlayerStats)) << "the second network keeps its own";
    // The reward makes the network whose advert was just used up fetch a new one. The Closed that
    // follows adds no request, so the total stays at 1.
    adverts[0]->PlayerEarnedReward(*adverts[0], Unit::PlayerStats);
    frames.Advance(1);
    EXPECT_EQ(RequestsTo(VideoAdPlatform::Adivery), 1);
    adverts[0]->Closed(*adverts[0], Unit::PlayerStats);
    frames.Advance(1);
    EXPECT_EQ(requests.size(), 1);
    EXPECT_EQ(heard, (QStringList{"none player_stats", "adivery shows player_stats", "earned player_stats"}));
}

// The handler holds loading back for as long as it lives, so the inner block sets the length of
// the pause.
TEST_F(VideoAdSystemTest, NothingIsFetchedWhileAPauseLasts)
{
    Start({4}, {1000, {1000}, true});
    {
        const VideoAdLoadingHandler pause(system, {});
        frames.Advance(5);
        EXPECT_TRUE(requests.isEmpty());
    }
    // Long enough for the request due 1 second after the pause, too short for the retry due at 2
    // seconds.
    frames.Advance(1.5);
    EXPECT_EQ(requests.size(), 1);
}

// This system preloads nothing. Show starts a search at the first network, a failure passes it to
// the next, and the last failure raises FailedToLoad once. A Show during a search is dropped, not
// queued.
TEST_F(VideoAdSystemTest, TheSimpleSystemAsksOneNetworkAfterTheOtherWhenAnAdvertIsWanted)
{
    SimpleVideoAdSystem simple(*this);
    int none = 0;
    const Subscription link = simple.FailedToLoad.Subscribe([&](const AdErrorEventArgs&) { ++none; });
    simple.Initialize({{4, {}}, {7, {}}}, {}, {});
    EXPECT_TRUE(requests.isEmpty());
    const auto fail = [&](std::size_t network) {
        adverts[network]->FailedToLoad(*adverts[network], {"none", Unit::PlayerStats});
    };
    simple.Show(Unit::PlayerStats);
    simple.Show(Unit::ShopSlot1);
    EXPECT_EQ(requests.size(), 1) << "one at a time";
    fail(0);
    EXPECT_EQ(RequestsTo(VideoAdPlatform::TapsellMediation), 1);
    fail(1);
    EXPECT_EQ(none, 1);

    simple.Show(Unit::PlayerStats);
    adverts[0]->Loaded(*adverts[0], Unit::PlayerStats);
    EXPECT_EQ(log.lines.filter("Show Video Ad - Platform: adivery, AdUnitType: player_stats").size(), 1);
    adverts[0]->Closed(*adverts[0], Unit::PlayerStats);
    simple.Show(Unit::PlayerStats);
    EXPECT_EQ(requests.size(), 4) << "free for the next one";
}

namespace {
// Plays both kinds of network and sends no callback by itself. Tests raise answered for the direct
// side, and call onSuccess, onFailure or showing for the mediated side.
struct FakeNetworks : IDirectAdsNetwork, IMediatedAdsNetwork
{
    QStringList calls;
    // direct
    Event<const QString&, const std::function<void(const Listener&)>&> answered;
    void Configure(const QString& appId) override { calls << "configure " + appId; }
    void PrepareRewardedAd(const QString& unitId) override { calls << "prepare " + unitId; }
    bool IsLoaded(const QString& unitId) const override { return unitId == "a"; }
    void Show(const QString& unitId) override { calls << "show " + unitId; }
    Subscription AddListener(const QString& unitId, Listener listener) override
    {
        // The lambda copies the id and the listener because it outlives this call. An answer
        // reaches all subscribed listeners, and each one picks out its own id.
        return answered.Subscribe([=](const QString& id, const auto& tell) {
            if (id == unitId)
                tell(listener);
        });
    }
    // mediated
    std::function<void(QString)> onSuccess, onFailure;
    ShowListener showing;
    void SetUserConsent(bool isGiven) override { calls << (isGiven ? "consent" : "no consent"); }
    void RequestRewardedAd(const QString& zoneId, std::function<void(QString)> success,
                           std::function<void(QString)> failure) override
    {
        calls << "request " + zoneId;
        onSuccess = std::move(success);
        onFailure = std::move(failure);
    }
    void ShowRewardedAd(const QString& adId, ShowListener listener) override
    {
        calls << "show " + adId;
        showing = std::move(listener);
    }
};

struct AdNetworksTest : testing::Test
{
    void Listen(VideoAdvertisement& advert)
    {
        const auto hear = [this](const char* what) {
            return [this, what](VideoAdvertisement&, const AdUnitType& unit) { heard << what + unit.Name; };
        };
        const auto hearError = [this](const char* what) {
            return [this, what](VideoAdvertisement&, const AdErrorEventArgs& error) {
                heard << what + error.adUnitType.Name + ' ' + error.Message;
            };
        };
        links += advert.Loaded.Subscribe(hear("loaded "));
        links += advert.Showing.Subscribe(hear("showing "));
        links += advert.Closed.Subscribe(hear("closed "));
        links += advert.PlayerEarnedReward.Subscribe(hear("earned "));
        links += advert.FailedToLoad.Subscribe(hearError("not loaded "));
        links += advert.FailedToShow.Subscribe(hearError("not shown "));
    }
    QStringList Heard()
    {
        // Callbacks may wait in the dispatcher for the main thread, so a frame has to run before
        // their events show up. Reading also empties the list, so an expectation covers what came
        // since the previous one.
        frames.Advance(0.05);
        return std::exchange(heard, {});
    }

    FrameLoop frames;
    EngineMainThreadDispatcher dispatcher;
    LogCapture log;
    FakeNetworks networks;
    QStringList heard;
    Subscriptions links;
    AdUnitIds ids{{{Unit::PlayerStats.Value, "a"}, {Unit::DailyLogin.Value, "b"}}};
};
}

// What a callback means depends on the moment. An error is dropped before the first Show, becomes
// FailedToShow while the advert is on screen and FailedToLoad once it has closed. Closed(true) is
// passed on as the reward alone, Closed(false) as Closed.
TEST_F(AdNetworksTest, TheDirectNetworksAnswersCountForTheUnitShownLast)
{
    auto advert = std::make_unique<DirectAdsAdvertisement>(networks, ids);
    Listen(*advert);
    EXPECT_FALSE(advert->IsLoaded(Unit::ShopSlot1));
    EXPECT_TRUE(advert->IsLoaded(Unit::PlayerStats));
    advert->RequestToLoadAd(Unit::PlayerStats);
    advert->RequestToLoadAd(Unit::DailyLogin);
    // Asking again for PlayerStats must not add a second listener for "a", or the events below
    // would come twice.
    advert->RequestToLoadAd(Unit::PlayerStats);
    const auto error = [&](const char* id) {
        networks.answered(id, [](const IDirectAdsNetwork::Listener& l) { l.Error("none"); });
    };
    const auto close = [&](bool isRewarded) {
        networks.answered("a", [=](const IDirectAdsNetwork::Listener& l) { l.Closed(isRewarded); });
    };
    error("a");
    EXPECT_EQ(Heard(), QStringList{}) << "before the first show";
    advert->Show(Unit::PlayerStats);
    networks.answered("b", [](const IDirectAdsNetwork::Listener& l) { l.Loaded("place"); });
    EXPECT_EQ(Heard(), QStringList{});
    close(true);
    EXPECT_TRUE(heard.isEmpty()) << "the network's thread is not ours";
    EXPECT_EQ(Heard(), QStringList{"earned player_stats"});
    close(false);
    error("a");
    EXPECT_EQ(Heard(), (QStringList{"closed player_stats", "not loaded player_stats none"}));

    advert->Show(Unit::PlayerStats);
    networks.calls.clear();
    advert->RequestToLoadAd(Unit::PlayerStats);
    EXPECT_TRUE(networks.calls.isEmpty()) << "its error would look like one of the advert on screen";
    error("a");
    EXPECT_EQ(Heard(), QStringList{"not shown player_stats none"});
    // This answer is still waiting for its frame when the advert is destroyed, and must be dropped
    // with it.
    close(true);
    advert.reset();
    EXPECT_EQ(Heard(), QStringList{});
}

TEST_F(AdNetworksTest, TheMediatedNetworkIsAskedOnceAndItsAdvertIsShownOnce)
{
    using Completion = IMediatedAdsNetwork::Completion;
    AdMediationAdvertisement advert(networks, ids);
    Listen(advert);
    advert.RequestToLoadAd(Unit::PlayerStats);
    advert.RequestToLoadAd(Unit::PlayerStats);
    EXPECT_EQ(networks.calls, QStringList{"request a"});
    networks.onFailure("none");
    EXPECT_EQ(Heard(), QStringList{"not loaded player_stats none"});
    EXPECT_FALSE(advert.IsLoaded(Unit::PlayerStats));

    // A show ends in one outcome. It is earned if Rewarded was called or the state is Completed,
    // so a skipped show with a reward still earns; Skipped or Undetermined without one gives
    // Closed.
    struct
    {
        bool isRewarded;
        Completion state;
        QString outcome;
    } const cases[]{
        {false, Completion::Completed, "earned player_stats"},
        {true, Completion::Skipped, "earned player_stats"},
        {false, Completion::Skipped, "closed player_stats"},
        {false, Completion::Undetermined, "closed player_stats"},
    };
    for (const auto& show : cases)
    {
        advert.RequestToLoadAd(Unit::PlayerStats);
        networks.onSuccess("ad-1");
        EXPECT_EQ(Heard(), QStringList{"loaded player_stats"});
        EXPECT_TRUE(advert.TryShow(Unit::PlayerStats));
        EXPECT_FALSE(advert.IsLoaded(Unit::PlayerStats));
        EXPECT_EQ(networks.calls.last(), "show ad-1");
        networks.showing.Impression();
        if (show.isRewarded)
            networks.showing.Rewarded();
        networks.showing.Closed(show.state);
        EXPECT_EQ(Heard(), (QStringList{"showing player_stats", show.outcome}));
    }
}

// For these configurations Initialize logs the problem instead of throwing. A network the factory
// cannot make is skipped and the rest works, while a repeated unit, an unknown network number or a
// lazy start without networks leaves the system uninitialized. An eager start without networks is
// accepted.
TEST_F(AdNetworksTest, AWrongConfigurationLeavesTheGameWithoutAdverts)
{
    AndroidVideoAdFactory factory(networks, networks);
    VideoAdListFactory list(factory);
    struct
    {
        std::vector<VideoAdUnitData> data;
        AdPlatformInitializationType type;
        bool works;
        QString line;
    } const cases[]{
        {{{4, {{10, "a"}}}, {1, {{10, "x"}}}},
         AdPlatformInitializationType::Eager,
         true,
         "VideoAdvertisement, tapsell does not exist"},
        {{{4, {{10, "a"}, {10, "b"}}}}, AdPlatformInitializationType::Eager, false, "unit 10 is there twice"},
        {{{99, {{10, "a"}}}}, AdPlatformInitializationType::Eager, false, "'99' is not a valid value"},
        {{}, AdPlatformInitializationType::Lazy, false, "Exception when initializing VideoAdSystem: "},
        {{}, AdPlatformInitializationType::Eager, true, "PreLoadBasedVideoAdSystem is initialized"},
    };
    for (const auto& given : cases)
    {
        log.lines.clear();
        VideoAdLoadingStrategy loading;
        PreLoadBasedVideoAdSystem system(list, loading, {&Unit::PlayerStats});
        system.Initialize(given.data, {}, given.type);
        EXPECT_EQ(system.IsInitialized(), given.works) << given.line.toStdString();
        // Of the two working cases only the first has a network, and its unit has the id "a" that
        // FakeNetworks reports as loaded.
        EXPECT_EQ(system.IsReadyToShow(Unit::PlayerStats), given.works && !given.data.empty());
        EXPECT_EQ(log.lines.filter(given.line).size(), 1) << log.lines.join('\n').toStdString();
    }
}

TEST_F(AdNetworksTest, AllNetworksStartBeforeTheAdvertsDo)
{
    AdInitializerFactory factory(networks, networks);
    int ready = 0;
    {
        AdInitializationSystem system(factory);
        const Subscription link = system.Initialized.Subscribe([&] { ++ready; });
        system.Initialize({{4, "app"}, {1, ""}, {2, ""}, {7, ""}});
        EXPECT_EQ(networks.calls, (QStringList{"configure app", "consent"}));
        EXPECT_TRUE(system.IsInitialized());
        EXPECT_EQ(log.lines.filter("AdInitializer, deema does not exist").size(), 1);
    }
    EXPECT_EQ(ready, 1);
    AdInitializationSystem system(factory);
    const Subscription link = system.Initialized.Subscribe([&] { ++ready; });
    networks.calls.clear();
    // Here a blank app id does throw out of Initialize. By then no network has been called, and
    // Initialized is not raised.
    EXPECT_THROW(system.Initialize({{4, " "}, {7, ""}}), InvalidAppIdException);
    EXPECT_TRUE(networks.calls.isEmpty());
    EXPECT_EQ(ready, 1);
}
