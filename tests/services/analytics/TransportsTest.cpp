#include "foundation/tasks/JobQueues.h"
#include "services/analytics/AnalyticsEventsService.h"
#include "services/analytics/AnalyticsTransports.h"
#include "tests/support/FakeAnalyticsClients.h"
#include "tests/support/FakeLogger.h"
#include "tests/support/LogCapture.h"

#include <gtest/gtest.h>

namespace {
constexpr auto progression = AnalyticsCategory::Progression;
constexpr auto design = AnalyticsCategory::Design;

struct TransportsTest : testing::Test
{
    /// What the event becomes, without the service's name.
    QString Sent(IAnalyticsTransport& transport, const AnalyticsEvent& event)
    {
        // The frame step gives work put off to the main thread its turn before the calls are read.
        // The cut at the first space drops the service's name; when nothing was called, the result
        // is an empty string.
        transport.Send(event, {});
        frames.Advance(0.02);
        return clients.TakeCalls().join(" | ").section(' ', 1);
    }
    FrameLoop frames;
    EngineMainThreadDispatcher mainThread;
    FakeAnalyticsClients clients;
    LogCapture log;
};

/// Says who it is, and breaks when told.
struct NamedTransport : IAnalyticsTransport
{
    NamedTransport(::TransportKind kind, QStringList& journal, bool isBroken = false)
        : kind(kind), journal(journal), isBroken(isBroken)
    {
    }
    ::TransportKind TransportKind() const override { return kind; }
    void Send(const AnalyticsEvent& event, const AnalyticsContext& context) override
    {
        // Throws before writing, so a broken transport leaves no trace in the journal.
        if (isBroken)
            throw std::runtime_error("no ink");
        journal << QStringLiteral("%1 %2 v%3").arg(int(kind)).arg(event.ToString()).arg(context.AnalyticsGlobalVersion);
    }
    ::TransportKind kind;
    // Shared by the transports of a test, which makes the order between them visible.
    QStringList& journal;
    bool isBroken;
};
struct BrokenLink : IPipeline
{
    // The event comes by reference, so a link changes it in place for the links and transports
    // after it.
    bool Handle(AnalyticsEvent&, AnalyticsContext&) override { throw std::runtime_error("leak"); }
};
}

TEST(AnalyticsEventDispatcherTest, EveryTransportThatIsOnGetsTheEventInTheOrderOfItsKind)
{
    LogCapture log;
    QStringList journal;
    std::vector<std::unique_ptr<IAnalyticsTransport>> transports;
    // The journal must come out by rising kind number, 1 before 16, and the transport of kind None
    // must write nothing.
    transports.push_back(std::make_unique<NamedTransport>(TransportKind::Server, journal));
    transports.push_back(std::make_unique<NamedTransport>(TransportKind::None, journal));
    transports.push_back(std::make_unique<NamedTransport>(TransportKind::AppCloud, journal, true));
    transports.push_back(std::make_unique<NamedTransport>(TransportKind::GameMetrics, journal));
    MultiTransportManager manager(std::move(transports));
    std::vector<std::unique_ptr<IPipeline>> links;
    // The broken link stands first on purpose: its error is logged, yet the lowercasing link after
    // it still runs.
    links.push_back(std::make_unique<BrokenLink>());
    links.push_back(std::make_unique<LowercaseParametersPipeline>());
    AnalyticsEventDispatcher dispatcher(std::move(links), manager, AnalyticsContext::New(7));
    // Only parameter values are lowered: "Home" becomes "home", while the name "Goal" and the key
    // "Side" keep their capitals. Persian text passes unchanged and an empty value stays in the
    // event.
    const AnalyticsEvent event("Goal", design, {{"Side", "Home"}, {"by", "آرش"}, {"with", ""}});

    dispatcher.Process(event);
    EXPECT_EQ(journal, (QStringList{"1 Goal Design {Side:home, by:آرش, with:} v7",
                                    "16 Goal Design {Side:home, by:آرش, with:} v7"}));
    EXPECT_EQ(log.lines, (QStringList{"error [AnalyticsEventDispatcher] Pipeline 'BrokenLink' failed: leak",
                                      "error Failed to send analytics to AppCloud: no ink"}));
    EXPECT_EQ(event.ToString(), "Goal Design {Side:Home, by:آرش, with:}"); // The caller's own stays as it was.

    journal.clear();
    // Kinds combine as flags, so one call switches off two transports.
    manager.DisableTransports(TransportKind::GameMetrics | TransportKind::AppCloud);
    manager.EnableTransports(TransportKind::AppStats);
    EXPECT_FALSE(manager.IsTransportEnabled(TransportKind::GameMetrics));
    EXPECT_TRUE(manager.IsTransportEnabled(TransportKind::AppStats)); // though there is none
    dispatcher.Process(event);
    EXPECT_EQ(journal.size(), 1);
    // AppStats is switched on but has no transport here, so it does not appear in this list.
    EXPECT_EQ(manager.GetEnabledTransports(), std::vector{manager.GetTransport(TransportKind::Server)});
}

TEST(AnalyticsContextTest, EachLifeOfTheGameIsASessionOfItsOwn)
{
    const AnalyticsContext one = AnalyticsContext::New(1), two = AnalyticsContext::New(1);
    // Two contexts made in the same process must differ in session id, 32 characters without
    // dashes, but agree on the hash of the player.
    EXPECT_NE(one.SessionId, two.SessionId);
    EXPECT_EQ(one.SessionId.size(), 32);
    EXPECT_FALSE(one.SessionId.contains('-'));
    EXPECT_EQ(one.PlayerIdHash, two.PlayerIdHash);
}

TEST_F(TransportsTest, GameMetricsGetsShortPathsAndProgressions)
{
    GameMetricsTransport transport(clients);
    const struct
    {
        // Design events become a path of at most five parts: the name, then the parameter values
        // that are not empty. "value" is left out of the path and sent as the number, so shop_open
        // gives "shop_open:packs:menu 3", while "many" is no number and is dropped. The long name
        // is cut to its first 16 characters. With an empty name the path starts at the first
        // value, and with nothing at all it is "design".
        AnalyticsEvent event;
        // For progressions, "finished" gives Complete, "begin" gives Start and a missing status
        // gives Fail. Level or stage fills the first place, phase the second and area the third; a
        // gap in the middle is kept, as in "a::c". The score "abc" is no number, so points
        // supplies the 7, and a score of 0 is left out. An empty string means that no call is
        // made: a progression01 that is present but empty is not replaced by the level, and
        // panel_time passes for page and contract but not for page and shop.
        const char* call;
    } cases[] = {
        {{"shop_open", design, {{"tab", "packs"}, {"value", "3"}, {"source", "menu"}}},
         "design shop_open:packs:menu 3"},
        {{"an_event_of_20_lettrs", design, {{"value", "many"}}}, "design an_event_of_20_l"},
        {{"n", design, {{"1", "a"}, {"2", ""}, {"3", "b"}, {"4", "c"}, {"5", "d"}, {"6", "e"}}}, "design n:a:b:c:d"},
        {{"", design, {{"1", "a"}, {"2", "b"}, {"3", "c"}, {"4", "d"}, {"5", "e"}, {"6", "f"}}}, "design a:b:c:d:e"},
        {{"", design}, "design"},
        {{"x", progression, {{"status", "finished"}, {"level", "3"}, {"score", "abc"}, {"points", "7"}}},
         "Complete 3 7"},
        {{"x", progression, {{"Status", "begin"}, {"stage", "a"}, {"area", "c"}, {"score", "0"}}}, "Start a::c"},
        {{"x", progression, {{"stage", "a"}, {"phase", "b"}}}, "Fail a:b"},
        {{"x", progression, {{"progression01", ""}, {"level", "3"}}}, ""},
        {{"panel_time", progression, {{"progression01", "page"}, {"progression02", "contract"}}}, "Fail page:contract"},
        {{"panel_time", progression, {{"progression01", "page"}, {"progression02", "shop"}}}, ""},
    };
    for (const auto& [event, call] : cases)
        EXPECT_EQ(Sent(transport, event), call) << event.ToString().toStdString();
    clients.broken << "gameMetrics";
    // Cleared so that the count below covers the failing send alone.
    log.lines.clear();
    EXPECT_EQ(Sent(transport, cases[1].event), "");
    EXPECT_EQ(log.lines.size(), 1);
    // The client's error is caught and logged with the event as it was given, its name not
    // shortened.
    EXPECT_TRUE(log.lines[0].endsWith("lettrs Design {value:many}': out of order"));
}

TEST_F(TransportsTest, AppCloudGetsNamesThatItAllows)
{
    AppCloudAnalyticsTransport transport(clients);
    // Long enough to pass both limits: names and keys are cut at 40 characters, values at 100.
    const QString longText(150, 'x');
    // Characters outside the allowed set become underscores, one for one, and a name must begin
    // with a letter: "__ok-2" loses its leading underscores and becomes "ok_2". If nothing usable
    // remains, as with "123", the category supplies the name, "design_event" or "progression".
    const std::pair<AnalyticsEvent, QString> cases[] = {
        {{"Quest Done!", design, {{"By", "آرش"}}}, "event Quest_Done_ By=آرش"},
        {{"123", design}, "event design_event"},
        {{"__ok-2", progression}, "event ok_2"},
        {{"گل", progression}, "event progression"},
        {{"1GA_level", design}, "event design_event"},
        {{longText, design, {{longText, longText}}},
         "event " + longText.left(40) + ' ' + longText.left(40) + '=' + longText.left(100)},
    };
    for (const auto& [event, call] : cases)
        EXPECT_EQ(Sent(transport, event), call) << event.ToString().toStdString();
    // The reserved prefix is found without regard to case and after the leading digit is gone.
    // This fallback is the only one in the table that is logged; the names that came out empty are
    // replaced silently.
    EXPECT_EQ(log.lines, QStringList{"warning [AppCloudAnalyticsTransport] Event name '1GA_level' uses reserved prefix "
                                     "'ga_'. Falling back to the category name."});
}

TEST_F(TransportsTest, AppStatsGetsParametersAsJson)
{
    AppStatsTransport transport(clients);
    // Without parameters no JSON is passed at all.
    EXPECT_EQ(Sent(transport, {"menu", design}), "event menu");
    // The empty name is replaced by the category. Parameters keep the order they were given in, b
    // before a, and their values remain JSON strings with inner quotes escaped.
    EXPECT_EQ(Sent(transport, {"", progression, {{"b", "1"}, {"a", "\"2\""}}}),
              R"(event Progression {"b":"1","a":"\"2\""})");
}

// What goes to the game server

namespace {
// Records each batch and leaves its reply open until the test gives one, which keeps a request on
// its way for as long as needed.
struct HeldEventsApi : IAnalyticsEventsApi
{
    std::vector<std::vector<ClientEventInput>> batches;
    // Has the same index as batches: answers[n] completes the request that carried batches[n].
    std::vector<std::unique_ptr<CompletionSource<Result<TrackEventsResponse>>>> answers;
    Task<Result<TrackEventsResponse>> TrackEvents(std::vector<ClientEventInput> events, CancellationToken) override
    {
        batches.push_back(std::move(events));
        return answers.emplace_back(std::make_unique<CompletionSource<Result<TrackEventsResponse>>>())->Task();
    }
};

struct EventsServiceTest : testing::Test
{
    void Queue(int from, int to)
    {
        for (int i = from; i <= to; ++i)
            service.Enqueue(QString::number(i), {});
    }
    void Answer(std::size_t batch, Result<TrackEventsResponse> reply)
    {
        api.answers[batch]->TryComplete(std::move(reply));
        // The short step lets the service take in the reply, yet is far too small to set off the
        // timed flush.
        frames.Advance(0.02);
    }
    FrameLoop frames;
    FakeLogger logger;
    // Declared before the service, which refers to it, so it is also destroyed after it.
    HeldEventsApi api;
    AnalyticsEventsService service{api, logger};
};
}

TEST_F(EventsServiceTest, OneBatchIsOnItsWayAtATimeAndAFullQueueTakesNoMore)
{
    // 49 events set off nothing; the 50th sends the batch at once, without waiting for the timer.
    Queue(1, 49);
    EXPECT_TRUE(api.batches.empty());
    Queue(50, 50);
    ASSERT_EQ(api.batches.size(), 1u);
    EXPECT_EQ(api.batches[0].size(), 50u);
    Queue(51, 250); // 200 wait behind it
    EXPECT_EQ(api.batches.size(), 1u);
    EXPECT_TRUE(logger.lines.isEmpty());
    // The newest event is the one turned away; the 200 already waiting keep their places.
    Queue(251, 251);
    EXPECT_EQ(logger.lines, QStringList{"warn [AnalyticsEventsService] Queue full (200); dropping '251'."});

    // The failed 50 are given up. Although 200 events wait, the failure does not start the next
    // batch right away; that takes the 30 seconds below.
    Answer(0, Result<TrackEventsResponse>::Fail(GameServerError("common.internal", "INTERNAL")));
    EXPECT_EQ(logger.Count("Flush failed (common.internal); dropped 50 event(s)."), 1);
    EXPECT_EQ(api.batches.size(), 1u);
    frames.Advance(30);
    ASSERT_EQ(api.batches.size(), 2u);
    EXPECT_EQ(api.batches[1].front().EventType, "51"); // What failed is not sent again.
    Answer(1, Result<TrackEventsResponse>::Ok({50}));
    // After a success there is no such pause: 150 events are still waiting, so one more is enough
    // to have the third batch out.
    Queue(252, 252);
    EXPECT_EQ(api.batches.size(), 3u);
}

TEST_F(EventsServiceTest, FewEventsGoAfterHalfAMinute)
{
    // The timer runs out with an empty queue, and no empty batch is sent.
    frames.Advance(31);
    EXPECT_TRUE(api.batches.empty());
    ServerAnalyticsTransport transport(service, logger);
    // The server transport passes on only the exact name: of these three, the one with capitals
    // and the longer one are dropped.
    transport.Send({"screen_view", design, {{"screen", "menu"}}}, {});
    transport.Send({"Screen_View", design}, {});
    transport.Send({"screen_view_extra", design}, {});
    frames.Advance(30);
    ASSERT_EQ(api.batches.size(), 1u);
    EXPECT_EQ(WriteJson(api.batches[0]), R"([{"eventType":"screen_view","payload":{"screen":"menu"}}])");
}
