/*
 * Follows feedback from the rules on when a player may write, through the request that goes out,
 * to a real server process, and then checks how a store's review page is opened. The fixture joins
 * FeedbackService to a recording API, settable configuration, in-memory preferences and a fixed
 * wall time, so that waits can be worked out exactly. Its tests set the configuration first,
 * because without settings CanSend is false. The remaining tests bring their own fakes and compare
 * the JSON body, the server's error keys and the intents started.
 */
#include "services/feedback/FeedbackService.h"
#include "services/feedback/StoreReviewLauncher.h"
#include "tests/support/FakeConfig.h"
#include "tests/support/FakePlatform.h"
#include "tests/support/RealRoad.h"
#include "tests/support/ServerRoad.h"

namespace {
struct FeedbackServiceTest : testing::Test
{
    struct Api : IFeedbackApi
    {
        Result<SubmitFeedbackResponse> reply = Result<SubmitFeedbackResponse>::Ok({});
        std::vector<SubmitFeedbackRequest> requests;
        Task<Result<SubmitFeedbackResponse>> Submit(SubmitFeedbackRequest request, CancellationToken) override
        {
            requests.push_back(std::move(request));
            return Done(reply);
        }
    };
    FeedbackServiceTest() { frames.SetWallTime(now); }
    void Configure(const char* settings)
    {
        // The settings are pasted in as raw JSON, so a test can also put a plain string where an
        // object is expected.
        config.Set(QByteArray(R"({"feedback":{"feedback_settings":)") + settings + "}}");
    }
    Result<> Send(const QString& contact = {}, const QString& message = "!")
    {
        std::optional<Result<>> result;
        // The task and the target go in as parameters, because captures would die with the
        // temporary lambda if the coroutine were suspended. Reading the result right after relies
        // on the fake API answering with a finished task; no frame is advanced here.
        Forget([](Task<Result<>> sending, std::optional<Result<>>* result) -> Task<> {
            *result = co_await sending;
        }(feedback.SubmitAsync(FeedbackRating::Love, contact, message, {}), &result));
        return *result;
    }
    // Milliseconds, whereas the time of the last send is stored as text in seconds, hence the
    // divisions by 1000 below.
    static constexpr qint64 now = 1'800'000'000'000;
    FrameLoop frames;
    FakeConfig config;
    FakeLogger logger;
    MemoryPreferences preferences;
    Api api;
    // Declared last, so it is built after everything handed to it and destroyed before it.
    FeedbackService feedback{api, config.service, preferences, logger};
};
}

TEST_F(FeedbackServiceTest, MayBeWrittenWhenTheConfigurationThePauseAndTheLimitAllow)
{
    struct Case
    {
        const char* settings; // null: none
        int sent;
        QString lastSentAt;
        bool canSend;
        // Expected time in milliseconds. A send 100 s ago with a cooldown of 600 s leaves 500 s,
        // so now + 500'000. It is empty when there is nothing to wait for and also when waiting
        // would not help, as with 3 of 3 sent.
        std::optional<qint64> next;
        int warnings = 0;
    };
    const qint64 seconds = now / 1000;
    const auto ago = [=](qint64 span) { return QString::number(seconds - span); };
    const char* usual = R"({"enabled":true,"cooldownSeconds":600,"maxCount":3})";
    // The negative cooldown spoils the whole block, not just its own value: the rows expect a wait
    // of 600 s, so 599 s ago leaves one second, and 99 sends do not run into the maxCount of 3.
    const char* broken = R"({"enabled":true,"cooldownSeconds":-5,"maxCount":3})";
    // The time in the last row would overflow a qint64 once turned into milliseconds, about 1e20
    // against a top of about 9.2e18. It has to read as no wait, and without a warning.
    for (const Case& c : std::initializer_list<Case>{
             {nullptr, 0, {}, false, {}, 1},
             {R"("on")", 0, {}, false, {}, 1},
             {R"({"enabled":false,"cooldownSeconds":600,"maxCount":3})", 0, ago(100), false, {}},
             {usual, 0, {}, true, {}},
             {usual, 1, ago(100), false, now + 500'000},
             {usual, 1, ago(600), true, {}},
             {usual, 3, ago(100), false, {}},
             {R"({"enabled":true,"cooldownSeconds":0,"maxCount":0})", 0, {}, false, {}},
             {broken, 99, ago(599), false, now + 1'000, 1},
             {broken, 99, ' ' + ago(600) + ' ', true, {}, 1},
             {usual, 0, "yesterday", true, {}, 3}, // one for each look at it
             {usual, 0, "99999999999999999", true, {}}})
    {
        FeedbackService service(api, config.service, preferences, logger);
        // Cleared before the settings change, so that a warning given while they are taken in
        // still counts for this row.
        logger.lines.clear();
        c.settings ? Configure(c.settings) : config.Set("{}");
        preferences.SetInt(FeedbackService::SentCountKey, c.sent);
        preferences.SetString(FeedbackService::LastSentAtKey, c.lastSentAt);
        const std::string name = (c.settings ? c.settings : "nothing") + (" " + c.lastSentAt).toStdString();
        EXPECT_EQ(service.CanSend(), c.canSend) << name;
        EXPECT_EQ(service.NextAvailableAt(), c.next) << name;
        // A third look tells the two kinds of warning apart: bad settings are reported once
        // however often they are used, an unreadable time at each look.
        service.CanSend();
        EXPECT_EQ(logger.Count("warn"), c.warnings) << name;
    }
}

TEST_F(FeedbackServiceTest, ASendCountsEvenWhenTheServerSaysItWasNotOk)
{
    Configure(R"({"enabled":true,"cooldownSeconds":600,"maxCount":3})");
    int changes = 0;
    const Subscription heard = feedback.StateChanged.Subscribe([&] { ++changes; });
    EXPECT_TRUE(Send("   ", "  سلام ").IsSuccess());
    // A contact of nothing but blanks becomes no contact at all, while the message only loses its
    // outer blanks.
    EXPECT_EQ(api.requests.back().Contact, std::nullopt);
    EXPECT_EQ(api.requests.back().Message, "سلام");
    EXPECT_EQ(feedback.NextAvailableAt(), now + 600'000);
    EXPECT_EQ(preferences.GetInt("feedback.sent_count"), 1);
    EXPECT_EQ(preferences.GetString("feedback.last_sent_at"), QString::number(now / 1000));
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(logger.Count("سلام"), 0) << "logs hold no letters of players";
}

TEST_F(FeedbackServiceTest, OnlyTheServersWordSwitchesItOffForThisSession)
{
    Configure(R"({"enabled":true,"cooldownSeconds":600,"maxCount":3})");
    int changes = 0;
    const Subscription heard = feedback.StateChanged.Subscribe([&] { ++changes; });
    api.reply = Result<SubmitFeedbackResponse>::Fail(GameServerError("common.internal", "INTERNAL"));
    EXPECT_FALSE(Send().IsSuccess());
    // An ordinary failure neither starts the cooldown nor switches anything off, so the player may
    // try again at once.
    EXPECT_TRUE(feedback.CanSend());
    api.reply = Result<SubmitFeedbackResponse>::Fail(GameServerError("feedback.disabled", "PERMISSION_DENIED"));
    EXPECT_EQ(Send().Error().Key, "feedback.disabled");
    EXPECT_FALSE(feedback.IsEnabled());
    EXPECT_EQ(changes, 1);
}

TEST(FeedbackApiTest, AMissingContactTravelsAsNull)
{
    ServerRoad road;
    road.SignIn();
    road.http.rule = [](FakeHttp::Exchange& exchange) { exchange.Answer(R"({"ok":true})"); };
    FeedbackGameServerApi api(road.services);
    EXPECT_TRUE(road.Get(api.Submit({3, {}, "m", "1.4.0"}, {})).Value().Ok);
    EXPECT_EQ(road.http.Last().request.body, R"({"rating":3,"contact":null,"message":"m","appVersion":"1.4.0"})");
    // The log carries lengths in place of the texts: 0 for the missing contact, 1 for "m".
    EXPECT_EQ(road.logger.Count("feedback_submit rating=3 contactLength=0 messageLength=1 appVersion=1.4.0"), 1);
}

TEST(FeedbackRoadTest, TheServerTakesWhatAPlayerWritesUntilItIsSwitchedOff)
{
    FrameLoop frames;
    ServerProcess server(TOLVAR_SERVER);
    RealRoad road(server.Url());
    FeedbackInstaller::InstallBindings(road.container);
    EXPECT_TRUE(road.Wait(road.Get<RegistrationService>().GuestLoginAsync()).IsSuccess());
    EXPECT_TRUE(road.Ask().IsSuccess());
    Forget(road.Get<ConfigService>().FetchAsync({}));
    auto& feedback = road.Get<FeedbackService>();
    // The fetch above is not waited for, so this turns until the settings have arrived and allow a
    // send.
    ASSERT_TRUE(RunUntil([&] { return feedback.CanSend(); }));
    const auto send = [&](const QString& message) {
        return road.Wait(feedback.SubmitAsync(FeedbackRating::Love, {}, message, {})).Error().Key;
    };
    EXPECT_EQ(send(QString(2001, 'x')), "common.validation");
    EXPECT_EQ(send("   "), "common.validation");
    // A send that went well gives an empty key. It also shows that the two refused messages before
    // it used up nothing.
    EXPECT_EQ(send("بازی خوبی است"), "");
    EXPECT_FALSE(feedback.CanSend());
    road.Switch("feedback", {{"enabled", false}});
    // SubmitAsync does not hold a message back although CanSend is false. The client's settings
    // were fetched before the switch, so it learns of it from this answer.
    EXPECT_EQ(send("باز هم"), "feedback.disabled");
    EXPECT_FALSE(feedback.IsEnabled());
}

TEST(StoreReviewTest, EveryStoreLeadsToItsOwnPage)
{
    struct Stores : IStoreTargetSelector
    {
        const AppStore* store = &AppStore::Myket;
        const AppStore& GetStore() const override { return *store; }
    } stores;
    struct Apps : IActivityStarter
    {
        bool isThere = true;
        QStringList started;
        void Start(const QString& action, const QString& uri, const QString& package) override
        {
            // Stands for a store app that is not installed. The launcher has to catch this and
            // open the web page instead.
            if (!isThere)
                throw std::runtime_error("no such app");
            // An empty package still adds its separator, which is why the expected Myket line ends
            // in a blank.
            started << QStringList{action, uri, package}.join(' ');
        }
    } apps;
    FakePlatform platform;
    FakeLogger logger;
    StoreReviewLauncher review(stores, apps, platform, logger);
    review.Open();
    EXPECT_EQ(apps.started, QStringList{"android.intent.action.VIEW myket://comment?id=game.tolvar "});
    stores.store = &AppStore::CafeBazaar;
    review.Open();
    EXPECT_EQ(apps.started.back(), "android.intent.action.EDIT bazaar://details?id=game.tolvar com.farsitel.bazaar");
    EXPECT_TRUE(platform.opened.isEmpty());
    apps.isThere = false;
    review.Open();
    EXPECT_EQ(platform.opened, QStringList{"https://cafebazaar.ir/app/game.tolvar"});
    EXPECT_EQ(logger.Count("Started"), 2);
    stores.store = &AppStore::GooglePlay;
    EXPECT_FALSE(review.IsSupported());
    review.Open();
    // Still the one page from the fallback above: for an unsupported store Open logs and opens
    // nothing.
    EXPECT_EQ(platform.opened.size(), 1);
    EXPECT_EQ(logger.Count("GooglePlay has no review page"), 1);
}
