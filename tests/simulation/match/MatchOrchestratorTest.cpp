#include "simulation/match/MatchOrchestrator.h"

#include "simulation/events/ShotEvents.h"
#include "tests/simulation/support/MatchRig.h"
#include "tests/support/FakeLogger.h"

#include <gtest/gtest.h>

#include <stdexcept>

using enum MatchHighlight::HighlightType;

namespace {
/// Gives the prepared segments one after another, each when the test says so.
class SegmentsStandIn : public IMatchSegmentSource
{
public:
    std::vector<HalfSegment> segments;
    int prefetches = 0;
    std::function<void()> onPrefetch;

    void Prefetch() override
    {
        ++prefetches;
        if (onPrefetch)
            onPrefetch();
    }
    // Waits one frame before answering, so a segment never arrives within the call that asks for
    // it. With nothing left it throws Cancelled, which a test below uses to make a half fail.
    Task<HalfSegmentPointer> NextAsync(CancellationToken token) override
    {
        co_await FrameLoop::Current().NextFrame(token);
        if (segments.empty())
            throw Cancelled();
        // Copied first, since the erase below destroys the front element.
        const auto next = std::make_shared<HalfSegment>(segments.front());
        segments.erase(segments.begin());
        co_return next;
    }
};
}

class MatchOrchestratorTest : public testing::Test
{
protected:
    MatchOrchestratorTest()
    {
        // The handlers outlive this constructor, so each must capture `note` by value; a reference
        // to the local would dangle.
        const auto note = [this](const QString& what) { happened << what; };
        all += match.LineupsReady.Subscribe([=](const QString&, const QString&) { note("lineups"); });
        all += match.MatchStarted.Subscribe([=](const QString&, const QString&) { note("started"); });
        // Scores are the texts with a hyphen, so `filter("-")` lists them in order. "half-time
        // result" has one too, so such a check has to come before that text is noted.
        all += match.ScoreChanged.Subscribe(
            [=](int home, int away) { note(QStringLiteral("%1-%2").arg(home).arg(away)); });
        all += match.GoalScored.Subscribe([=](const MatchGoal&) { note("goal"); });
        all += match.HalfTimeReached.Subscribe([=] { note("half time"); });
        all += match.MatchFinished.Subscribe([=] { note("full time"); });
        all += match.ResultReady.Subscribe([=](bool isFullTime) { note(isFullTime ? "result" : "half-time result"); });
        all += match.HalfFailed.Subscribe([=] { note("failed"); });
        all += match.IncidentOccurred.Subscribe(
            [=](const MatchIncident& incident) { note("incident " + QString::number(incident.HighlightId)); });
        // Keeps only the latest figures; a test that compares two moments must take its own copy
        // in between.
        all += match.StatsChanged.Subscribe([this](const TeamStatistics& now) { statistics = now; });
    }

    void Start(const std::vector<MatchHighlight>& highlights = {}) { Start(rig.FirstHalf(1, highlights)); }
    void Start(const MatchSetupPointer& setup) { Forget(match.StartMatchAsync(rig.match, setup, stop.Token())); }
    /// Starts a half whose segments come from `source`; this is the first one.
    void Start(const HalfSegment& first)
    {
        // Built without highlights because the given segment brings its own moments. The source
        // must be set as well, or there would be nowhere to get the segments after the first.
        const MatchSetupPointer setup = rig.FirstHalf(1, {});
        setup->FirstHalf->FirstSegment = std::make_shared<HalfSegment>(first);
        setup->FirstHalf->SegmentSource = &source;
        Start(setup);
    }
    // Lets at most 12000 frames pass, which is 200 seconds at 60 a second, and fails with the list
    // of what did come. A text noted earlier ends it at once, so a test waiting for the same text
    // again must clear `happened` first. Whole texts are compared: "half-time result" does not
    // satisfy a wait for "result".
    void PlayUntil(const QString& what)
    {
        for (int frame = 0; frame < 60 * 200 && !happened.contains(what); ++frame)
            rig.frames.Update(1.0 / 60);
        EXPECT_TRUE(happened.contains(what)) << qPrintable(what + " never came; " + happened.join(", "));
    }
    double Clock() const { return ToMinutes(rig.simulation.CurrentMatchTime()); }
    static MatchHighlight At(int minute, Possession team, MatchHighlight::HighlightType type, int id)
    {
        return {MatchMinutes(minute), team, type, id};
    }

    // The order matters: the rig is built with the logger, and `match` refers into the rig, so
    // each has to be declared after what it needs.
    FakeLogger logger;
    MatchRig rig{logger};
    MatchOrchestrator& match = rig.orchestrator;
    SegmentsStandIn source;
    CancellationSource stop;
    Subscriptions all;
    QStringList happened;
    TeamStatistics statistics;
};

TEST_F(MatchOrchestratorTest, AWholeMatchIsPlayedInOrder)
{
    Start({At(10, Possession::Home, Goal, 1), At(30, Possession::Away, YellowCard, 2)});
    PlayUntil("half time");
    EXPECT_TRUE(match.IsAwaitingSecondHalf());
    // Copied at the break, to show below that the second half adds to the passes of the first and
    // does not start from nothing.
    const TeamStatistics first = statistics;
    PlayUntil("half-time result");
    Forget(match.ContinueSecondHalfAsync(rig.SecondHalf(1, {At(70, Possession::Away, Goal, 3)}), stop.Token()));
    PlayUntil("result");
    // Each score comes before its goal, and the second half opens with the 1-0 it inherited. The
    // yellow card shows up under its highlight id, 2.
    EXPECT_EQ(happened.join(", "), "lineups, started, 0-0, 1-0, goal, incident 2, half time, half-time result, "
                                   "lineups, started, 1-0, 1-1, goal, full time, result");
    EXPECT_EQ(match.CurrentHalf(), 2);
    EXPECT_EQ(match.FinalStatistics().Goals, (StatisticProperty<int>{1, 1}));
    EXPECT_GT(match.FinalStatistics().PassCount.HomeValue, first.PassCount.HomeValue);
    EXPECT_EQ(match.FinalStatistics(), statistics);
    // The first pitch has gone; the second stays until the page lets it go.
    EXPECT_FALSE(rig.loader.made[0].lock());
    EXPECT_TRUE(rig.loader.Last());
    // Cancelling the token that both halves were started with is what releases the pitch. After
    // the result this is an ordinary end, so no "failed" may follow.
    stop.Cancel();
    rig.frames.Advance(0.1);
    EXPECT_FALSE(rig.loader.Last());
    EXPECT_FALSE(happened.contains("failed"));
}

// The two advances bracket the moment: nothing after 35 % of the walk, the result by 45 %.
TEST_F(MatchOrchestratorTest, TheResultComesPartOfTheWayThroughTheWalkOff)
{
    Start();
    PlayUntil("half time");
    rig.frames.Advance(0.35 * PitchStandIn::walkSeconds);
    EXPECT_FALSE(happened.contains("half-time result"));
    rig.frames.Advance(0.1 * PitchStandIn::walkSeconds);
    EXPECT_TRUE(happened.contains("half-time result"));
}

TEST_F(MatchOrchestratorTest, AGoalCountsWhenItsBallIsInTheNet)
{
    Start({At(10, Possession::Home, Goal, 1)});
    PlayUntil("started");
    rig.loader.Last()->ballSeconds = 0.2;
    // Starts at -1, so that a goal never announced by the simulation cannot pass for a score of 0.
    int scoreAtShot = -1;
    const Subscription shot = rig.simulation.MatchEventOccurred.Subscribe([&](const MatchEventInfo& info) {
        if (dynamic_cast<const GoalInfo*>(&info))
            scoreAtShot = match.HomeScore();
    });
    PlayUntil("goal");
    EXPECT_EQ(scoreAtShot, 0);
    EXPECT_EQ(match.Goals().front().Scorer->Goals, 1);
    // Building the half again with the same seed and highlight must name the same scorer, which
    // gives the expected card without storing it.
    EXPECT_EQ(match.Goals().front().Scorer->CardId,
              rig.FirstHalf(1, {At(10, Possession::Home, Goal, 1)})->FirstHalf->FirstSegment->Moments[0].ScorerCard);
}

// Compares two running counts whenever the statistics change. `outcomes` grows by one if the
// latest step is a goal, a save or a ball gone out for a goal kick; by then exactly as many kicks
// must have been heard. A late kick, a missing one or a second change for the same outcome would
// set the counts apart.
TEST_F(MatchOrchestratorTest, TheKickIsHeardAsTheBallLeavesTheFoot)
{
    Start({At(10, Possession::Home, Goal, 1)});
    MatchEventPointer now;
    const Subscription steps = rig.simulation.NextStepReached.Subscribe(
        [&](const SimulationStep& step, const auto&) { now = step.LastEvent(); });
    int shots = 0, outcomes = 0;
    const Subscription kicks = match.ShotOccurred.Subscribe([&] { ++shots; });
    const Subscription later = match.StatsChanged.Subscribe([&](const TeamStatistics&) {
        outcomes += Is<GoalEvent>(now) || Is<SaveEvent>(now) || Is<GoalKickOutEvent>(now);
        EXPECT_EQ(shots, outcomes);
    });
    PlayUntil("half time");
    // Without a single shot the comparison above would hold at 0 and prove nothing.
    EXPECT_GT(shots, 0);
}

// The commentary handler stores the game time of its line, and ShotLost must find that same time.
// So the line comes first and both fall in one frame; the exact comparison works because both read
// the same clock.
TEST_F(MatchOrchestratorTest, TheEndOfAShotIsToldWhenItsBallHasArrived)
{
    Start();
    double lastLine = 0;
    int lost = 0;
    const Subscription lines =
        match.Commentary.Subscribe([&](const QString&, bool) { lastLine = rig.frames.GameTime(); });
    const Subscription arrivals = match.ShotLost.Subscribe([&] {
        ++lost;
        EXPECT_EQ(lastLine, rig.frames.GameTime());
    });
    PlayUntil("half time");
    EXPECT_GT(lost, 0);
}

TEST_F(MatchOrchestratorTest, EveryGoalCountsExactlyOnceHoweverLateItsBall)
{
    Start({At(10, Possession::Home, Goal, 1), At(20, Possession::Home, Goal, 2), At(45, Possession::Away, Goal, 3)});
    PlayUntil("started");
    // Far longer than the half is played, so no ball arrives by itself and something else has to
    // make each goal count.
    rig.loader.Last()->ballSeconds = 1000;
    PlayUntil("half time");
    // The goal of minute 45 has no later play to push it through, yet it must be in the score by
    // half time.
    EXPECT_EQ(happened.filter("-").join(' '), "0-0 1-0 2-0 2-1");
    EXPECT_EQ(match.Goals().size(), 3u);
}

TEST_F(MatchOrchestratorTest, AGoalWhoseBallNeverArrivesCountsWhenPlayGoesOn)
{
    Start({At(10, Possession::Home, Goal, 1)});
    PlayUntil("started");
    rig.loader.Last()->ballSeconds = 1000;
    int score = -1;
    // Overwritten at each kick-off, so the last one heard decides. The waiting goal must already
    // be in the score when the kick-off is told.
    const Subscription kickOff = match.KickOffOccurred.Subscribe([&] { score = match.HomeScore(); });
    PlayUntil("half time");
    EXPECT_EQ(score, 1);
}

TEST_F(MatchOrchestratorTest, SkippingCountsTheGoalWhoseBallIsInTheAir)
{
    Start({At(10, Possession::Home, Goal, 1), At(30, Possession::Away, Goal, 2)});
    PlayUntil("started");
    rig.loader.Last()->ballSeconds = 1000;
    // One minute past the goal at minute 10: the shot has been taken, but its ball is still on the
    // way.
    while (Clock() < 11)
        rig.frames.Update(1.0 / 60);
    int linesWhileSkipping = 0;
    match.SkipToEnd();
    // Subscribed after the skip, so a line spoken within SkipToEnd itself is not counted, only
    // those of the hurried rest.
    const Subscription listening = match.Commentary.Subscribe([&](const QString&, bool) { ++linesWhileSkipping; });
    // No frame has passed since the skip, so the goal must have been counted within that call.
    EXPECT_EQ(match.HomeScore(), 1);
    PlayUntil("half time");
    EXPECT_EQ(match.AwayScore(), 1);
    EXPECT_EQ(match.Goals().size(), 2u);
    EXPECT_EQ(linesWhileSkipping, 0);
}

TEST_F(MatchOrchestratorTest, ASkippedMatchGoesStraightToItsResult)
{
    Start();
    match.SkipToEnd(); // There is no pitch yet.
    rig.frames.Advance(0.1);
    EXPECT_TRUE(happened.contains("started"));
    PlayUntil("half time");
    rig.frames.Advance(0.2);
    // A skipped first half brings no half-time result and lets its pitch go at once; the page goes
    // on from half time by itself.
    EXPECT_FALSE(happened.contains("half-time result"));
    EXPECT_FALSE(rig.loader.Last());
    // The pitch made ahead stays inactive until it is asked for. The second half must then take it
    // over, which the count of two pitches at the end confirms: a third would mean it was loaded
    // again.
    Forget(match.PrewarmFieldAsync({}));
    rig.frames.Advance(0.1);
    EXPECT_FALSE(rig.loader.Last()->isActive);
    match.ActivatePrewarmedField();
    EXPECT_TRUE(rig.loader.Last()->isActive);
    Forget(match.ContinueSecondHalfAsync(rig.SecondHalf(1, {}), stop.Token()));
    PlayUntil("full time");
    rig.frames.Advance(0.1);
    EXPECT_EQ(happened.last(), "result");
    EXPECT_EQ(rig.loader.made.size(), 2u);
}

TEST_F(MatchOrchestratorTest, SkippingHurriesTheWalkOn)
{
    Start();
    // Half a second brings the pitch in but leaves the walk-on unfinished, so the skip meets it
    // halfway. The test before covers a skip with no pitch at all.
    rig.frames.Advance(0.5);
    match.SkipToEnd();
    EXPECT_FLOAT_EQ(rig.loader.Last()->entranceSpeed, 33.333332f);
    rig.frames.Advance(0.3);
    EXPECT_TRUE(happened.contains("started"));
    EXPECT_EQ(rig.simulation.MatchSpeed(), 2000);
    EXPECT_TRUE(rig.loader.Last()->calls.contains("StopSimulationVisuals"));
}

// Joins three segments into one half. Only the last ends it, so the next is asked for twice, and
// the listeners must notice no seam: one start, a running score and figures that never drop.
TEST_F(MatchOrchestratorTest, AServersPauseIsPlayedOver)
{
    match.SetSpeedMultiplier(4);
    source.segments = {{.StopMinute = 30}, // Again the same minute: play goes on for one minute at least.
                       {.StopMinute = 45, .EndsHalf = true, .Moments = {{At(40, Possession::Away, Goal, 2)}}}};
    std::vector<double> asked;
    source.onPrefetch = [&] { asked.push_back(Clock()); };
    Start(HalfSegment{.StopMinute = 30, .Moments = {{At(10, Possession::Home, Goal, 1)}}});
    std::vector<double> stopped;
    TeamStatistics before;
    const Subscription listening = rig.simulation.SimulationFinished.Subscribe([&](const SimulationOutput&) {
        stopped.push_back(Clock());
        // Figures at the second stop, minute 33. Those at half time must not be lower, or the last
        // segment would have started counting afresh.
        if (stopped.size() == 2)
            before = statistics;
    });
    PlayUntil("half time");
    ASSERT_EQ(asked.size(), 2u);
    // 1.5 × 4 = 6 minutes before minute 30, so the request goes out at 24.
    EXPECT_NEAR(asked[0], 24, 0.6); // One and a half seconds ahead, at four minutes a second.
    ASSERT_EQ(stopped.size(), 3u);
    // Play runs two minutes past the first StopMinute, to 32. The second segment names 30 again,
    // which is already over, so it adds the least allowed: 32 + 1 = 33.
    EXPECT_NEAR(stopped[0], 32, 0.01);
    EXPECT_NEAR(stopped[1], 33, 0.01);
    EXPECT_EQ(happened.filter("-").join(' '), "0-0 1-0 1-1");
    EXPECT_EQ(statistics.Goals, (StatisticProperty<int>{1, 1}));
    EXPECT_GE(statistics.PassCount.HomeValue, before.PassCount.HomeValue);
    EXPECT_EQ(happened.count("started"), 1);
}

// The away goal of minute 10 is really played and then has to vanish everywhere: from the score,
// the list of goals and the player's own tally. The 3-0 given with the segment replaces it.
TEST_F(MatchOrchestratorTest, AForfeitTakesTheServersScore)
{
    Start(HalfSegment{.StopMinute = 20,
                      .EndsHalf = true,
                      .EndsMatch = true,
                      .FinalHomeScore = 3,
                      .Moments = {{At(10, Possession::Away, Goal, 1)}}});
    MatchTime clock{};
    const Subscription listening = match.ClockChanged.Subscribe([&](MatchTime now) { clock = now; });
    PlayUntil("full time");
    // The last clock told must be the forfeit minute exactly, although the duration is a minute
    // longer.
    EXPECT_EQ(clock, MatchMinutes(20));
    EXPECT_EQ(match.MatchDuration(), MatchMinutes(21));
    EXPECT_TRUE(match.EndedByForfeit());
    EXPECT_EQ(match.ForfeitMinute(), 20);
    EXPECT_EQ(match.HomeScore(), 3);
    EXPECT_EQ(match.AwayScore(), 0);
    EXPECT_TRUE(match.Goals().empty());
    for (const MatchPlayerPointer& player : match.AwayPlayers())
        EXPECT_EQ(player->Goals, 0);
    PlayUntil("result");
}

TEST_F(MatchOrchestratorTest, EachIncidentIsToldOnce)
{
    // Made from a bare number to give a highlight that play cannot reach. Its incident still says
    // Injury, so it must be told some other way.
    constexpr MatchHighlight::HighlightType unplayable{9};
    const MatchSetupPointer setup =
        rig.FirstHalf(1, {At(10, Possession::Home, YellowCard, 1), At(30, Possession::Away, RedCard, 2)});
    std::vector<MatchMoment> moments = setup->FirstHalf->FirstSegment->Moments;
    moments.push_back({.Highlight = At(20, Possession::Home, Injury, 3),
                       .Incident = MatchIncident{
                           .HighlightId = 3, .Type = Injury, .Kind = MatchIncidentKind::MinorInjury, .Minute = 20}});
    moments.push_back(
        {.Highlight = At(40, Possession::Home, unplayable, 4),
         .Incident = MatchIncident{
             .HighlightId = 4, .Type = Injury, .Kind = MatchIncidentKind::SevereInjury, .Minute = 40, .SlotIndex = 5}});
    // Built anew from the extended list; the first two moments keep the incidents the rig gave
    // them.
    setup->FirstHalf->FirstSegment = WholeHalfOf(moments);
    Start(setup);
    double minorAt = 0;
    const Subscription listening = match.IncidentOccurred.Subscribe([&](const MatchIncident& incident) {
        if (incident.HighlightId == 3)
            minorAt = Clock();
    });
    PlayUntil("incident 4");
    // The third comes by the clock, and the last has no place in the chain at all.
    EXPECT_EQ(happened.filter("incident").join(", "), "incident 1, incident 3, incident 2, incident 4");
    EXPECT_NEAR(minorAt, 20, 0.2);
    EXPECT_GT(happened.indexOf("incident 4"), happened.indexOf("half time"));
    // Minute 40 was missed, so the incident is told after half time and the log mentions it once.
    EXPECT_EQ(logger.Count("SevereInjury at minute 40 landed at the segment end"), 1);
}

TEST_F(MatchOrchestratorTest, NobodySpeaksOfAPlayerWhoWasSentOff)
{
    const MatchSetupPointer setup = rig.FirstHalf(1, {At(5, Possession::Home, RedCard, 1)});
    Start(setup);
    PlayUntil("incident 1");
    QString name;
    for (const MatchPlayerPointer& player : match.UserPlayers())
        if (player->CardId == setup->FirstHalf->FirstSegment->Moments[0].Incident->CardId)
            name = player->Name;
    // Builds all eleven anew, the dismissed player among them. The silence must therefore outlast
    // the player object that was sent off.
    match.SetUserPlayers(rig.factory.BuildMatchPlayers(rig.match->Home.StartingXI));
    QStringList lines;
    const Subscription listening = match.Commentary.Subscribe([&](const QString& line, bool) { lines << line; });
    PlayUntil("half time");
    // Makes sure there was enough talk for the silence about one name to mean something.
    EXPECT_GT(lines.size(), 30);
    EXPECT_EQ(lines.filter(name).size(), 0);
}

TEST_F(MatchOrchestratorTest, AGoalOfAManWhoWasReplacedMeanwhileKeepsItsScorer)
{
    const MatchSetupPointer setup = rig.FirstHalf(1, {At(20, Possession::Home, Goal, 1)});
    Start(setup);
    PlayUntil("started");
    std::vector<MatchPlayerData> eleven = rig.match->Home.StartingXI;
    // Looks the scorer up by card in a copy of the eleven, so the change below leaves the rig's
    // own data alone.
    const auto scorer =
        std::ranges::find(eleven, setup->FirstHalf->FirstSegment->Moments[0].ScorerCard, &MatchPlayerData::CardId);
    ASSERT_NE(scorer, eleven.end());
    // Taken before the entry is overwritten, as `scorer` points into that same vector.
    const QString name = scorer->Name;
    scorer->CardId = 999;
    scorer->Name = "fresh";
    match.SetUserPlayers(rig.factory.BuildMatchPlayers(eleven));
    PlayUntil("goal");
    ASSERT_TRUE(match.Goals().front().Scorer);
    EXPECT_EQ(match.Goals().front().Scorer->Name, name);
}

// The server's scorer is matched by name. The first name belongs to the fourth player, who takes
// over the overall and the flag and becomes the scorer himself. The second matches nobody, so a
// striker gets the goal and the log says so once.
TEST_F(MatchOrchestratorTest, AnOpponentsScorerLooksAsTheServerSays)
{
    const MatchSetupPointer setup =
        rig.FirstHalf(1, {At(10, Possession::Away, Goal, 1), At(20, Possession::Away, Goal, 2)});
    const QString name = rig.match->Away.StartingXI[3].Name;
    std::vector<MatchMoment> moments = setup->FirstHalf->FirstSegment->Moments;
    moments[0].AiScorer = {.Name = name, .FlagUrl = "flag", .Overall = 88};
    moments[1].AiScorer = {.Name = "nobody"};
    setup->FirstHalf->FirstSegment = WholeHalfOf(moments);
    Start(setup);
    PlayUntil("half time");
    ASSERT_EQ(match.Goals().size(), 2u);
    EXPECT_EQ(match.Goals()[0].Scorer, match.AwayPlayers()[3]);
    EXPECT_EQ(match.AwayPlayers()[3]->Overall, 88);
    EXPECT_EQ(match.AwayPlayers()[3]->FlagUrl, "flag");
    EXPECT_EQ(match.Goals()[1].Scorer->Position, "ST");
    EXPECT_EQ(logger.Count("AI scorer 'nobody' is not in the rendered opponent squad"), 1);
}

TEST_F(MatchOrchestratorTest, AHalfThatFailsLetsItsListenersKnow)
{
    rig.loader.isBroken = true;
    Start();
    PlayUntil("failed");
    EXPECT_EQ(happened.join(", "), "lineups, failed");

    rig.loader.isBroken = false;
    // Without this the next PlayUntil would find the old "failed" and return at once.
    happened.clear();
    // An exception thrown by a listener ends the half, and the log keeps its type and message.
    Subscription broken = match.PassOccurred.Subscribe([] { throw std::runtime_error("a page broke"); });
    Start();
    PlayUntil("failed");
    EXPECT_EQ(logger.Count("error [MatchOrchestrator] Half failed\nstd::runtime_error: a page broke"), 1);
    // Otherwise the first pass of the halves below would throw again.
    broken.Detach();

    happened.clear(); // The source has nothing to give.
    // The segment does not end its half, so the orchestrator has to ask the empty source, which
    // answers with Cancelled.
    Start(HalfSegment{.StopMinute = 5});
    PlayUntil("failed");
    // Still the one entry from the listener's exception: the cancelled half tells its listeners
    // but adds no such line.
    EXPECT_EQ(logger.Count("Half failed"), 1);

    happened.clear();
    // After three failures a half must still start and reach its result, so none of them may leave
    // the match marked as running.
    Start();
    PlayUntil("half-time result");
}

TEST_F(MatchOrchestratorTest, WrongStartsAreRefused)
{
    Forget(match.StartMatchAsync(nullptr, nullptr, {}));
    EXPECT_EQ(logger.Count("error [MatchOrchestrator] StartMatchAsync called with null match data; aborting."), 1);
    Forget(match.ContinueSecondHalfAsync(rig.SecondHalf(1, {}), {}));
    EXPECT_EQ(logger.Count("invalid state (setup null: True, half: 0); aborting."), 1);
    Start();
    // No frame lies between the two starts, so the first must count as running as soon as its call
    // returns.
    Start();
    EXPECT_EQ(logger.Count("called while a match is running; ignoring."), 1);
    EXPECT_EQ(happened.count("lineups"), 1);
}

// Pauses are counted: after two of them one Resume leaves the clock exactly where it was, and only
// the second lets it move.
TEST_F(MatchOrchestratorTest, APauseHoldsUntilEachIsTakenBack)
{
    Start();
    PlayUntil("started");
    rig.frames.Advance(3);
    match.Pause();
    match.Pause();
    const double clock = Clock();
    match.Resume();
    rig.frames.Advance(1);
    EXPECT_EQ(Clock(), clock);
    match.Resume();
    rig.frames.Advance(1);
    EXPECT_GT(Clock(), clock);
}

TEST(MatchOrchestratorEndTest, NothingIsTouchedAfterItsEnd)
{
    FakeLogger logger;
    // Each round destroys the rig at another moment, from before the first frame to a minute in,
    // while a half and a prewarmed pitch are under way. The tokens are empty, so nothing but the
    // destruction stops the tasks. The logger lives outside the loop to gather the errors of all
    // rounds.
    for (const double seconds : {0.0, 0.01, 1.0, 8.0, 54.0, 60.0})
    {
        auto rig = std::make_unique<MatchRig>(logger);
        Forget(rig->orchestrator.StartMatchAsync(rig->match, rig->FirstHalf(1, {}), {}));
        Forget(rig->orchestrator.PrewarmFieldAsync({}));
        rig->frames.Advance(seconds);
        if (seconds > 50)
            Forget(rig->orchestrator.ContinueSecondHalfAsync(rig->SecondHalf(1, {}), {}));
        rig.reset();
    }
    EXPECT_EQ(logger.Count("error"), 0);
}
