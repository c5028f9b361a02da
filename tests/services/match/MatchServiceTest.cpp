/*
 * Plays football matches against a staged server and checks what the match service asks for, what
 * it keeps to itself and what it undoes. A typical test queues server answers, starts a match,
 * acts as the player and advances the frame loop, since asynchronous work moves on with the
 * frames. It then compares the recorded requests with the state the service shows. Answers have to
 * be queued before the call that triggers the request. The tests at the end need no stage: they
 * check the opponent builder, the highlight mapper and the queue that keeps substitution jobs
 * apart.
 */
#include "services/match/MatchService.h"
#include "services/match/SubstitutionLane.h"
#include "tests/support/MatchStage.h"

#include <gtest/gtest.h>

namespace {
// Members are built in the order they are declared, and that order matters: the stage must exist
// before the reference into it is bound. The subscriptions come last, so they are destroyed first,
// while the counters and the list their handlers write to are still alive.
struct MatchServiceTest : testing::Test
{
    using Changes = MatchStage::Changes;
    MatchStage stage;
    // Bound once for the whole test. Tests that call Start repeatedly therefore go on with the
    // same service, and whatever an earlier match left in it must not leak into the next.
    MatchService& match = *stage.match;
    int reverted = 0;
    int decisions = 0;
    QStringList failures;
    Subscriptions heard;

    MatchServiceTest()
    {
        heard += match.SubstitutionsReverted.Subscribe([this] { ++reverted; });
        heard += match.DecisionRequired.Subscribe([this](int) { ++decisions; });
        heard += match.ResumeFailed.Subscribe([this](const GameServerError& error) { failures << error.Key; });
    }
    /// The first half has been watched.
    void ReachHalfTime() { match.MarkHalfTimeSeen(); }
    Result<> StartSecondHalf() { return stage.Get(match.StartSecondHalfAsync({}, {}), 3); }
    // Card 3 is checked by number, so this suits only a test whose undone changes took card 3 off.
    void ExpectTheFirstEleven()
    {
        EXPECT_EQ(match.CurrentXi(), match.MatchStartXi());
        EXPECT_EQ(match.UsedSubstitutions(), 0);
        EXPECT_FALSE(match.HasLeftPitch(3));
    }
};
}

// A change is a pair of the card that goes off and the card that comes on. The change of 3 for 12
// in the first half sends nothing; it travels together with 4 for 13 once half-time has been seen,
// so one request carries both.
TEST_F(MatchServiceTest, ChangesOfTheFirstHalfWaitForTheSecond)
{
    ASSERT_TRUE(stage.Start().IsSuccess());
    EXPECT_EQ(stage.acknowledged, 1);
    EXPECT_FALSE(match.IsAtHalfTime()) << "the server stands there since kick-off, but nobody has seen the half";
    EXPECT_TRUE(stage.ChangeNow({{3, 12}}).IsSuccess());
    // Prefetching has nothing to fetch here, because the server already stands at half-time and
    // the second half must not start before the player has seen the first.
    match.Prefetch();
    stage.frames.Advance(1);
    EXPECT_TRUE(stage.asked.empty());
    EXPECT_FALSE(match.IsSecondHalfReady());

    ReachHalfTime();
    EXPECT_TRUE(match.IsAtHalfTime());
    // Queued before the next change, because at half-time a change itself starts the second half
    // and uses up this answer.
    stage.answers = {{.highlights = {{60, "goal", 5}}}};
    EXPECT_TRUE(stage.ChangeNow({{4, 13}}).IsSuccess());
    ASSERT_EQ(stage.asked.size(), 1u);
    EXPECT_EQ(stage.asked[0].changes, (Changes{{3, 12}, {4, 13}}));
    EXPECT_TRUE(match.IsSecondHalfReady() && match.IsLocked());
    EXPECT_EQ(match.UsedSubstitutions(), 2);
    EXPECT_EQ(match.CurrentSecondHalf()->FirstSegment->Moments.size(), 1u);

    // The server has ended the match; what is changed now still counts, and nobody comes back.
    EXPECT_TRUE(stage.ChangeNow({{5, 14}}).IsSuccess());
    EXPECT_EQ(match.UsedSubstitutions(), 3);
    EXPECT_TRUE(match.HasLeftPitch(5));
    EXPECT_EQ(stage.asked.size(), 1u);
}

TEST_F(MatchServiceTest, AStartThatLosesItsLineOnTheWayIsToldOnce)
{
    stage.WriteStart();
    // A copy, not a reference: the new rule falls back on the old one, and reading it from the
    // stage at that point would make the rule call itself without end.
    const auto serve = stage.http.rule;
    stage.http.rule = [&serve](FakeHttp::Exchange& exchange) {
        exchange.Path() == "/rpc/userclub_get" ? exchange.Break() : serve(exchange);
    };
    const Result<> started = stage.Get(match.StartNextMatchAsync({}), 3);
    // The failure must still be recognisable as a network error, so that the caller can tell it
    // from errors the player has not heard of and does not report it twice.
    EXPECT_TRUE(started.Error().IsNetwork()) << "the player has been told already";
}

TEST_F(MatchServiceTest, AnInjuryHoldsTheMatchUntilThePlayerHasDecided)
{
    // The server stops at minute 31 because card 7 is hurt there. Prefetching must hold back even
    // before the player has watched that far.
    ASSERT_TRUE(stage.Start(31, {{12, "goal", 9}, {31, "injury", 7}}).IsSuccess());
    match.Prefetch();
    stage.frames.Advance(1);
    EXPECT_TRUE(stage.asked.empty()) << "nothing is asked while a decision is open";
    stage.Play(*match.CurrentSetup()->FirstHalf->FirstSegment);
    EXPECT_TRUE(match.IsDecisionFor(7));
    EXPECT_EQ(match.InjuryFor(7), PlayerInjuryLevel::Severe);

    // Covers the stretch from 31 to 45, which the server plays as soon as it learns of the change
    // for card 7.
    stage.answers = {{.pausedAt = 45, .highlights = {{38, "yellow_card", 2}}}};
    EXPECT_TRUE(stage.ChangeNow({{7, 12}}).IsSuccess());
    EXPECT_FALSE(match.IsAwaitingDecision());
    // By now the server already stands at 45, so this change cannot join the request just
    // answered. It is kept and goes out with the start of the second half, as the last check
    // shows.
    EXPECT_TRUE(stage.ChangeNow({{4, 13}}).IsSuccess()) << "play goes on to the stop meanwhile";
    const HalfSegmentPointer next = stage.Next();
    ASSERT_TRUE(next);
    EXPECT_EQ(next->StopMinute, 45);
    EXPECT_TRUE(next->EndsHalf);
    // The first stretch told two highlights, which took the ids 0 and 1, so the yellow card gets
    // 2.
    EXPECT_EQ(next->Moments.front().Highlight.Id, 2) << "ids go on where the last stretch ended";
    // The event is for a decision still open when the next stretch is wanted. Here it was settled
    // beforehand, so nobody is asked.
    EXPECT_EQ(decisions, 0);

    ReachHalfTime();
    stage.answers = {{}};
    EXPECT_TRUE(StartSecondHalf().IsSuccess());
    ASSERT_EQ(stage.asked.size(), 2u);
    // The change for card 7 was accepted with the first request and must not be sent a second
    // time.
    EXPECT_EQ(stage.asked[1].changes, (Changes{{4, 13}}));
}

TEST_F(MatchServiceTest, AtTheStopTheDecisionIsAskedForOnceAndMayBeDeclined)
{
    ASSERT_TRUE(stage.Start(31, {{31, "injury", 7}}).IsSuccess());
    HalfSegmentPointer next;
    // The lambda captures nothing and takes the task and the target as parameters, because
    // parameters live in the coroutine's frame, while captures would die with the temporary lambda
    // at the end of this statement. The target is written later, so it must outlive the wait.
    Forget([](Task<HalfSegmentPointer> task, HalfSegmentPointer* next) -> Task<> {
        *next = co_await task;
    }(match.NextAsync({}), &next));
    // The first stretch was not played through the stage here; waiting for the next one is enough
    // to raise the event, and five seconds of frames must not raise it again.
    stage.frames.Advance(5);
    EXPECT_EQ(decisions, 1);
    EXPECT_FALSE(next);
    stage.answers = {{.pausedAt = 45}};
    match.ResolveDecisionWithoutSubstitution();
    stage.frames.Advance(1);
    ASSERT_TRUE(next);
    // Declining is still an answer the server needs: the request goes out with an empty list of
    // changes, and play resumes.
    EXPECT_EQ(stage.asked[0].changes, Changes{});
}

TEST_F(MatchServiceTest, NoDecisionIsAskedForWhereNothingIsToBeDecided)
{
    // Suspends cards 12 to 18, the whole bench, for one more match. Their contracts still run, so
    // the suspension is what keeps them off.
    const Json banned = [] {
        Json all = Json::array();
        for (int card = 12; card <= 18; ++card)
            all.push_back({{"instanceId", card}, {"contractMatchesRemaining", 9}, {"suspensionMatchesRemaining", 1}});
        return all;
    }();
    struct Case
    {
        const char* why;
        int stop;
        MatchStage::Told injury;
        Json condition;
    };
    // A decision needs a severe injury in the very minute of the stop, before the half ends, to a
    // card on the pitch, with somebody able to come on. Each case breaks one of these: minute 20
    // against a stop at 31, a minor injury, a stop at 45, card 14 from the bench, or a suspended
    // bench.
    for (const Case& c : {Case{"another minute", 31, {20, "injury", 7}, Json::array()},
                          Case{"he plays on", 31, {31, "minor_injury", 7}, Json::array()},
                          Case{"the half is over", 45, {45, "injury", 7}, Json::array()},
                          Case{"he does not play", 31, {31, "injury", 14}, Json::array()},
                          Case{"nobody may come on", 31, {31, "injury", 7}, banned}})
    {
        // Set before the start, as the squad's condition is fetched while a match starts, and set
        // anew for every case so that the last one's does not linger.
        stage.condition = c.condition;
        ASSERT_TRUE(stage.Start(c.stop, {c.injury}).IsSuccess());
        stage.Play(*match.CurrentSetup()->FirstHalf->FirstSegment);
        EXPECT_FALSE(match.IsAwaitingDecision()) << c.why;
    }
}

// The server may have carried out a request whose answer was lost. The repeat therefore bears the
// same id, the change of 3 for 12 stays counted meanwhile, and the goal at 25 arrives with the
// second answer.
TEST_F(MatchServiceTest, ALostAnswerIsAskedForAgainInTheSameWords)
{
    ASSERT_TRUE(stage.Start(20, {}).IsSuccess());
    ASSERT_TRUE(stage.ChangeNow({{3, 12}}).IsSuccess());
    stage.answers = {{.isLost = true}, {.pausedAt = 45, .highlights = {{25, "goal", 9}}}};
    HalfSegmentPointer next;
    Forget([](Task<HalfSegmentPointer> task, HalfSegmentPointer* next) -> Task<> {
        *next = co_await task;
    }(match.NextAsync({}), &next));
    stage.frames.Advance(5);
    ASSERT_EQ(failures.size(), 1);
    EXPECT_EQ(match.UsedSubstitutions(), 1);
    match.RetryResume();
    // Asking twice is deliberate: a second retry while the first is under way must not send a
    // third request.
    match.RetryResume();
    stage.frames.Advance(1);
    ASSERT_TRUE(next);
    EXPECT_EQ(next->Moments.size(), 1u) << "the goal is not lost";
    ASSERT_EQ(stage.asked.size(), 2u);
    EXPECT_EQ(stage.asked[0].id, stage.asked[1].id);
    EXPECT_EQ(match.UsedSubstitutions(), 1);
    EXPECT_TRUE(stage.Xi().contains(12));
    EXPECT_EQ(reverted, 0);
}

// While the fate of 3 for 12 is unknown, 3 for 13 cannot simply replace it. The first request is
// repeated under its old id, and its answer decides: if accepted, 12 stays on and the new choice
// fails; if refused, 13 comes on. One substitution is counted either way.
TEST_F(MatchServiceTest, AnotherChoiceWaitsForTheAnswerToTheFirst)
{
    for (const bool isAccepted : {true, false})
    {
        ASSERT_TRUE(stage.Start().IsSuccess());
        ReachHalfTime();
        // Requests pile up across the passes; without this, the indexes below would point at those
        // of the first pass.
        stage.asked.clear();
        stage.answers = {{.isLost = true}};
        EXPECT_FALSE(stage.ChangeNow({{3, 12}}).IsSuccess());
        EXPECT_TRUE(match.IsAtHalfTime());
        EXPECT_EQ(match.UsedSubstitutions(), 1) << "it may have been made";
        // If the earlier change holds, one answer is enough, since the new choice ends there. A
        // refusal needs a second answer for the new choice itself.
        if (isAccepted)
            stage.answers = {{}};
        else
            stage.answers = {{.refusal = "leagues.invalid_substitution"}, {}};
        const Result<> other = stage.ChangeNow({{3, 13}});
        EXPECT_EQ(stage.asked[1].id, stage.asked[0].id);
        EXPECT_EQ(stage.asked[1].changes, (Changes{{3, 12}}));
        EXPECT_EQ(other.IsSuccess(), !isAccepted);
        EXPECT_EQ(other.Error().Key, isAccepted ? MatchService::EarlierChangeHolds : QString());
        EXPECT_TRUE(match.IsSecondHalfReady());
        EXPECT_TRUE(stage.Xi().contains(isAccepted ? 12 : 13));
        EXPECT_FALSE(stage.Xi().contains(isAccepted ? 13 : 12));
        EXPECT_EQ(match.UsedSubstitutions(), 1);
    }
}

// Here the repeat of the lost request is already on its way when another change is made. That
// change has to wait for the outcome instead of overtaking it, and each case then gives it a
// different end.
TEST_F(MatchServiceTest, AChangeWaitsWhileAnEarlierOneIsOutAgain)
{
    struct Case
    {
        const char* why;
        MatchStage::Answer answer;
        QString key;
        std::set<int> on;
    };
    // If 12 for 7 holds, the new change fails. If it is refused, 13 comes on and the empty key
    // means success. If it stays unknown, the new change fails as unreachable and no bench card
    // shows in the eleven, yet one substitution stays counted.
    for (const Case& c : {Case{"it holds", {.pausedAt = 45}, MatchService::EarlierChangeHolds, {12}},
                          Case{"it is refused", {.refusal = "leagues.invalid_substitution"}, {}, {13}},
                          Case{"nobody knows", {.isLost = true}, "client.server_unreachable", {}}})
    {
        ASSERT_TRUE(stage.Start(31, {{31, "injury", 7}}).IsSuccess());
        stage.Play(*match.CurrentSetup()->FirstHalf->FirstSegment);
        stage.answers = {{.isLost = true}};
        ASSERT_FALSE(stage.ChangeNow({{7, 12}}).IsSuccess());
        stage.answers = {c.answer};
        // Held back so that the new change can be seen waiting; without the hold the answer might
        // arrive before the check.
        stage.answers.front().isHeld = true;
        match.ResolveDecisionWithoutSubstitution(); // The lost one goes out again all the same.
        const Task<Result<>> other = stage.Change({{4, 13}});
        stage.frames.Advance(0.1);
        EXPECT_FALSE(other.IsDone()) << c.why;
        EXPECT_EQ(match.UsedSubstitutions(), 1);
        for (int tries = 0; tries < 3; ++tries, stage.frames.Advance(3))
            stage.Release(); // A lost one is tried again by itself.
        ASSERT_TRUE(other.IsDone()) << c.why;
        EXPECT_EQ(stage.Get(other).Error().Key, c.key) << c.why;
        // Cards 1 to 11 start the match, so a higher number in the eleven has come on from the
        // bench.
        std::set<int> on;
        for (const int card : stage.Xi())
            if (card > 11)
                on.insert(card);
        EXPECT_EQ(on, c.on) << c.why;
        EXPECT_EQ(match.UsedSubstitutions(), 1);
    }
}

TEST_F(MatchServiceTest, WhoeverLeavesFindsHisClubAsTheServerHasIt)
{
    const QStringList facts{"league_get_active", "userclub_get", "packs_inventory", "lucky_box_list"};
    // Gives the requests time to go out, then empties the record, so that the next call accepts
    // only requests made after this one. How often a fact was asked for does not matter.
    const auto expectAskedAnew = [&](const char* why) {
        stage.frames.Advance(20);
        for (const QString& fact : facts)
            EXPECT_TRUE(stage.order.contains(fact)) << why << ": " << fact.toStdString();
        stage.order.clear();
    };
    ASSERT_TRUE(stage.Start(20, {}).IsSuccess());
    // This request is still unanswered when the player leaves. The facts fetched on leaving may
    // thus be stale once the server has played on, which is why its release must bring a second
    // round.
    stage.answers = {{.pausedAt = 45, .isHeld = true}};
    match.Prefetch();
    stage.frames.Advance(5);
    stage.order.clear();
    match.Leave();
    // Checked before a frame passes: the old state must be dropped within the call itself, not
    // when the new one arrives.
    EXPECT_FALSE(stage.container.Get<LeagueService>().IsStateKnown()) << "the next match may be another";
    expectAskedAnew("at once");
    EXPECT_TRUE(stage.container.Get<LeagueService>().IsStateKnown());
    match.Leave();
    stage.frames.Advance(5);
    EXPECT_TRUE(stage.order.isEmpty()) << "he leaves once";
    stage.Release();
    expectAskedAnew("the server has played on meanwhile");
    ASSERT_TRUE(stage.Start().IsSuccess());
    expectAskedAnew("another start");
}

// The second change takes off card 12, who came on with the first, so neither can stand without
// the other. After the refusal the service asks again without changes, the count falls from 2 to
// 0, and the player hears of one undoing but of no failure.
TEST_F(MatchServiceTest, RefusedChangesAreUndoneWithAllThatRestsOnThem)
{
    ASSERT_TRUE(stage.Start(20, {}).IsSuccess());
    ASSERT_TRUE(stage.ChangeNow({{3, 12}}).IsSuccess());
    ASSERT_TRUE(stage.ChangeNow({{12, 13}}).IsSuccess());
    EXPECT_EQ(match.UsedSubstitutions(), 2);
    stage.answers = {{.refusal = "leagues.invalid_substitution"}, {.pausedAt = 45}};
    EXPECT_TRUE(stage.Next());
    EXPECT_EQ(stage.asked[1].changes, Changes{});
    EXPECT_EQ(reverted, 1);
    EXPECT_TRUE(failures.isEmpty());
    ExpectTheFirstEleven();
}

TEST_F(MatchServiceTest, AMatchThatCannotGoOnEnds)
{
    ASSERT_TRUE(stage.Start(20, {}).IsSuccess());
    stage.answers = {{.refusal = "leagues.match_not_found"}};
    // Unlike a refused substitution, this refusal concerns the match itself, so dropping the
    // changes cannot help. The wait ends with no stretch, and the reason reaches the listeners.
    EXPECT_FALSE(stage.Next());
    EXPECT_EQ(failures, QStringList("leagues.match_not_found"));
    EXPECT_TRUE(stage.order.contains("packs_inventory")) << "it may have ended, and left prizes";
    stage.order.clear();
    stage.answers = {{.isLost = true}};
    // The handler leaves the match from within the event. The service must bear its state being
    // cleared while it is still reporting, and the waiting call must still come back empty-handed.
    const Subscription givesUp = match.ResumeFailed.Subscribe([this](const GameServerError&) { match.Leave(); });
    EXPECT_FALSE(stage.Next()) << "whoever hears of it may answer at once";
    stage.frames.Advance(20);
    EXPECT_TRUE(stage.order.contains("packs_inventory"));
}

// The server knows of a red card before the player has watched it. Card 3 counts as sent off at
// once, while the card shown for him stays hidden until that minute is played.
TEST_F(MatchServiceTest, WhoIsSentOffFirstKeepsHisPlace)
{
    ASSERT_TRUE(stage.Start(31, {{31, "injury", 7}}).IsSuccess());
    stage.Play(*match.CurrentSetup()->FirstHalf->FirstSegment);
    stage.answers = {{.pausedAt = 45, .highlights = {{40, "red_card", 3}}, .isHeld = true}};
    const Task<Result<>> replacing = stage.Change({{7, 12}});
    stage.frames.Advance(0.1);
    EXPECT_FALSE(match.IsDecisionFor(7)) << "it is being settled";
    EXPECT_FALSE(stage.ChangeNow({{4, 15}}).IsSuccess()) << "one answer at a time";
    stage.Release();
    EXPECT_TRUE(replacing.IsDone());
    EXPECT_TRUE(match.IsSentOff(3));
    EXPECT_EQ(match.CardStateFor(3), MatchCardState::None) << "nobody has seen it yet";
    EXPECT_FALSE(match.CanReplace(3));

    // This is accepted although he cannot be replaced. By the time the second half is asked for it
    // has been undone, so the request holds just 4 for 14 and the undoing is told once.
    ASSERT_TRUE(stage.ChangeNow({{3, 13}}).IsSuccess());
    ASSERT_TRUE(stage.Next());
    ReachHalfTime();
    stage.answers = {{}};
    ASSERT_TRUE(stage.ChangeNow({{4, 14}}).IsSuccess());
    EXPECT_EQ(stage.asked.back().changes, (Changes{{4, 14}}));
    EXPECT_EQ(reverted, 1);
    EXPECT_TRUE(stage.Xi().contains(3) && !stage.Xi().contains(13)) << "the new eleven must not bring the change back";
    // Slots count from 0 and card 3 stands in the third, so slot 2 is the one left out of the
    // picture.
    EXPECT_EQ(match.CurrentSecondHalf()->VisualConfig.Home.ExcludedSlots(), std::vector<int>{2});
}

TEST_F(MatchServiceTest, OneStartAtATime)
{
    ASSERT_TRUE(stage.Start().IsSuccess());
    // The first start has logged its own request; cleared, so that the count below covers the two
    // new starts alone.
    stage.order.clear();
    stage.isSilent = true;
    const Task<Result<>> first = match.StartNextMatchAsync({});
    EXPECT_FALSE(stage.Get(match.StartNextMatchAsync({})).IsSuccess());
    EXPECT_EQ(stage.order.count("league_play_next"), 1);
    stage.AnswerSilent();
    stage.frames.Advance(1);
    EXPECT_TRUE(stage.Get(first).IsSuccess());
    EXPECT_EQ(match.PreviousUserRank(), 4);
}

// Two callers who want the same start share one request, while a third who brings a change is
// turned away because the request is already out. Cancelling the page's token ends that caller's
// wait only; the other still gets the result.
TEST_F(MatchServiceTest, TwoStartsOfTheSecondHalfAreOne)
{
    ASSERT_TRUE(stage.Start().IsSuccess());
    ReachHalfTime();
    stage.answers = {{.isHeld = true}};
    CancellationSource page;
    const Task<Result<>> left = match.StartSecondHalfAsync({}, page.Token());
    const Task<Result<>> stays = match.StartSecondHalfAsync({}, {});
    stage.frames.Advance(0.1);
    EXPECT_FALSE(stage.Get(match.StartSecondHalfAsync({{3, 12}}, {})).IsSuccess());
    page.Cancel();
    stage.Release();
    EXPECT_FALSE(stage.Get(left).IsSuccess()) << "his wait has ended, not the start";
    EXPECT_TRUE(stage.Get(stays).IsSuccess());
    EXPECT_EQ(stage.asked.size(), 1u);
    EXPECT_TRUE(match.IsSecondHalfReady());
}

TEST_F(MatchServiceTest, AStartThatFailsLeavesNoMatch)
{
    stage.broken = {"player_condition_get_squad"};
    // The squad's condition is not essential: the match starts without it, and stamina is shown as
    // a full 100.
    ASSERT_TRUE(stage.Start().IsSuccess()) << "it is only missing on the pictures";
    EXPECT_FALSE(match.HasKickoffCondition());
    EXPECT_EQ(match.KickoffStaminaFor(1), 100);
    struct Case
    {
        const char* broken;
        const char* key;
    };
    // These three requests are essential. A match from the successful start above is still there
    // at the first case, so a failed start must also clear the match before it, and no change may
    // be accepted afterwards.
    for (const Case& c :
         {Case{"league_play_next", "common.internal"}, Case{"userclub_get", "client.unexpected_response"},
          Case{"cards_owned_list", "client.unexpected_response"}})
    {
        stage.broken = {c.broken};
        stage.order.clear();
        EXPECT_EQ(stage.Start().Error().Key, c.key);
        EXPECT_FALSE(match.CurrentMatch()) << c.broken;
        stage.frames.Advance(1);
        EXPECT_TRUE(stage.order.contains("league_get_active")) << "the price may have changed";
        EXPECT_FALSE(stage.ChangeNow({{3, 12}}).IsSuccess());
    }
}

// Once under way, a start runs to its end although the page's token is cancelled. It even reports
// success here, whereas a cancelled wait for the second half reports failure. The acknowledgement
// count of 2 is one for each start.
TEST_F(MatchServiceTest, WhoLeavesThePageStillStartsHisMatch)
{
    CancellationSource page;
    ASSERT_TRUE(stage.Start().IsSuccess());
    stage.order.clear();
    const Task<Result<>> start = match.StartNextMatchAsync(page.Token());
    stage.frames.Advance(0.5);
    page.Cancel();
    ASSERT_TRUE(stage.Get(start).IsSuccess());
    EXPECT_EQ(stage.acknowledged, 2);
}

TEST_F(MatchServiceTest, TheEndTellsWhatEachHasEarned)
{
    ASSERT_TRUE(stage.Start().IsSuccess());
    ReachHalfTime();
    int opened = 0;
    const Subscription opening =
        stage.container.Get<LuckyBoxAutoOpenQueue>().Requested.Subscribe([&opened] { ++opened; });
    stage.order.clear();
    stage.answers = {{}};
    ASSERT_TRUE(StartSecondHalf().IsSuccess());
    stage.frames.Advance(1);
    EXPECT_EQ(opened, 1);
    EXPECT_EQ(match.XpForCard(1), 12);
    EXPECT_EQ(match.TryGetRatingForCard(1), 8);
    // A card without a rating gives no value instead of 0, so a missing rating cannot be taken for
    // a bad one.
    EXPECT_EQ(match.TryGetRatingForCard(2), std::nullopt);
    EXPECT_TRUE(match.ProgressionForCard(2) && !match.ProgressionForCard(3));
    EXPECT_EQ(stage.order.count("progression_get"), 2) << "once for each card of both lists";
    const QStringList refreshed{"progression_get", "league_get_active", "userclub_get", "packs_inventory",
                                "lucky_box_list"};
    // Compares the last time each fact was asked for, since one may occur more than once, as
    // progression does. The last progression request must come before the league's, that before
    // the club's, and so on down the list.
    for (int i = 1; i < refreshed.size(); ++i)
        EXPECT_LT(stage.order.lastIndexOf(refreshed[i - 1]), stage.order.lastIndexOf(refreshed[i]));
}

TEST_F(MatchServiceTest, PrizesAreAskedForUntilTheyHaveCome)
{
    ASSERT_TRUE(stage.Start().IsSuccess());
    ReachHalfTime();
    stage.answers = {{}};
    // Only the inventory fails, so the match still ends normally. The fetch must be tried again by
    // itself, and it must survive the start of the next match in between.
    stage.broken = {"packs_inventory"};
    ASSERT_TRUE(StartSecondHalf().IsSuccess());
    stage.frames.Advance(1);
    const PacksService& packs = stage.container.Get<PacksService>();
    ASSERT_FALSE(packs.IsInventoryLoaded());
    ASSERT_TRUE(stage.Start().IsSuccess()) << "the next match does not wait for it";
    stage.broken.clear();
    stage.frames.Advance(20);
    EXPECT_TRUE(packs.IsInventoryLoaded());
}

// From the chosen request onwards, whatever is asked times out after 10 seconds. The refresh must
// be over within 11, so it can afford one such wait; two in a row would already take 20.
TEST_F(MatchServiceTest, ADeadLineIsWaitedForOnceAfterTheMatch)
{
    const auto serve = stage.http.rule;
    bool isDead = false;
    for (const QString last : {"progression_get", "league_get_active"})
    {
        isDead = false;
        // The dead rule of the previous pass would otherwise break the start of this match.
        stage.http.rule = serve;
        ASSERT_TRUE(stage.Start().IsSuccess());
        ReachHalfTime();
        stage.answers = {{}};
        // The name is captured by value because the rule outlives the loop variable. The flag is
        // shared by reference and stays set once the path has matched, so later requests fail as
        // well.
        stage.http.rule = [&isDead, &serve, last](FakeHttp::Exchange& exchange) {
            isDead |= exchange.Path().endsWith(last);
            if (!isDead)
                return serve(exchange);
            Forget([](FakeHttp::Exchange& exchange) -> Task<> {
                co_await FrameLoop::Current().Delay(10);
                exchange.Break(HttpOutcome::TimedOut);
            }(exchange));
        };
        ASSERT_TRUE(StartSecondHalf().IsSuccess());
        const Task<> refreshed = match.WaitForPostMatchRefreshAsync({});
        stage.frames.Advance(11);
        EXPECT_TRUE(refreshed.IsDone()) << last.toStdString();
    }
}

// Slot 3 is left empty, so card 4 stands in slot 4. The eleven keeps the gap as a 0 instead of
// moving the others up, which would put them in the wrong positions.
TEST_F(MatchServiceTest, EachStandsInHisOwnSlotAlsoBehindAnEmptyOne)
{
    stage.squadSlots = {0, 1, 2, 4, 5, 6, 7, 8, 9, 10, 11};
    ASSERT_TRUE(stage.Start().IsSuccess());
    EXPECT_EQ(match.CurrentXi()[3], 0);
    EXPECT_EQ(match.CurrentXi()[4], 4);
    EXPECT_EQ(match.CurrentBench(), (std::vector<int>{18, 17, 16, 15, 14, 13, 12}));
    const std::vector<MatchPlayerData>& eleven = match.CurrentMatch()->Home.StartingXI;
    EXPECT_EQ(eleven[0].Position, "GK");
    EXPECT_TRUE(eleven[9].IsCaptain && !eleven[3].IsCaptain);
}

TEST(MatchTeamBuilderTest, TheSameSeedMakesTheSameOpponents)
{
    TeamRef team;
    team.Name = "رقیب";
    // The second entry has a rating but no name: the rating of 71 is kept and the name is made
    // from the team's name and the shirt's place. The other nine places are filled up, and the
    // bench goes on counting from 12 to 18.
    team.Lineup = {{"GK", "رستمی", 66}, {"", "", 71}};
    const MatchTeamData built = MatchTeamBuilder::BuildOpponentTeam(team, 5);
    const MatchTeamData again = MatchTeamBuilder::BuildOpponentTeam(team, 5);
    ASSERT_EQ(built.StartingXI.size(), 11u);
    ASSERT_EQ(built.Bench.size(), 7u);
    EXPECT_EQ(built.FormationId, 1);
    EXPECT_EQ(built.StartingXI[0].Name, "رستمی");
    EXPECT_EQ(built.StartingXI[1].Name, "رقیب 2");
    EXPECT_EQ(built.StartingXI[1].Overall, 71);
    EXPECT_EQ(built.Bench[0].Name, "رقیب 12");
    EXPECT_EQ(built.Bench[6].Name, "رقیب 18");
    std::set<int> drawn;
    // 200 seeds with eleven players each give 2200 draws, enough to meet both ends of the range,
    // 55 and 75. The loop over a member of a temporary is sound because StartingXI is a data
    // member, which keeps the whole team alive.
    for (int seed = 0; seed < 200; ++seed)
        for (const MatchPlayerData& player : MatchTeamBuilder::BuildOpponentTeam({}, seed).StartingXI)
            drawn.insert(player.Overall);
    EXPECT_EQ(*drawn.begin(), 55);
    EXPECT_EQ(*drawn.rbegin(), 75);
    for (std::size_t i = 0; i < 7; ++i)
        EXPECT_EQ(built.Bench[i].Overall, again.Bench[i].Overall);
    // A tenth of the overall, rounded half up: 14 gives 1 and 15 gives 2, 64 gives 6 and 65 gives
    // 7. The result never falls to 0, so 4 still gives 1.
    for (const auto& [overall, rating] :
         {std::pair(4, 1), std::pair(14, 1), std::pair(15, 2), std::pair(64, 6), std::pair(65, 7), std::pair(104, 10)})
        EXPECT_EQ(MatchTeamBuilder::ToRating10(overall), rating) << overall;
}

TEST(MatchHighlightMapperTest, TheWindowIsOpenAtItsBeginningAndIdsCountWhatWasLeftOut)
{
    FakeLogger logger;
    const std::vector<GoalHighlight> told{{20, "home", "goal"},
                                          {21, "away", ""},
                                          {22, "home", "GOAL"},
                                          {30, "HOME", "red_card", {}, 4},
                                          {31, "home", "minor_injury", 7},
                                          {40, "home", "injury", 8},
                                          {41, "home", "goal"}};
    // Ids start at 10 and the window runs from after 20 up to and including 40. The goal at 20 is
    // left out but uses up 10, and the unknown "GOAL" at 22 uses up 12. What remains has 11, 13,
    // 14 and 15, so an id does not depend on what was dropped.
    const HalfSegment segment{.Moments = MatchHighlightMapper(logger).Map(told, true, 10, 20, 40)};
    const std::vector<MatchHighlight> played = segment.PlayedHighlights();
    ASSERT_EQ(played.size(), 3u);
    EXPECT_EQ(played[0].Id, 11);
    EXPECT_EQ(played[2].Id, 15);
    const std::vector<MatchMoment>& moments = segment.Moments;
    ASSERT_EQ(moments.size(), 4u);
    EXPECT_FALSE(moments[0].Incident);
    EXPECT_EQ(moments[1].Incident->HighlightId, 13);
    EXPECT_FALSE(moments[1].Incident->IsUserSide) << "only \"home\" is home";
    EXPECT_EQ(moments[2].Incident->HighlightId, 14);
    // The minor injury stays among the moments but is not played, which is why four moments yield
    // three played highlights.
    EXPECT_FALSE(moments[2].IsPlayed());
    EXPECT_TRUE(moments[3].Incident->RemovesPlayer());
    EXPECT_EQ(logger.Count("Unknown highlight type 'GOAL'"), 1);
}

TEST(SubstitutionLaneTest, JobsNeverOverlapAndAFailedOneHoldsNobodyUp)
{
    FrameLoop frames;
    SubstitutionLane lane;
    QStringList log;
    // Returns a function that makes the task, not the task itself, so the lane decides when the
    // work begins. Start and end are logged separately, so an overlap would show as two plus signs
    // in a row.
    const auto job = [&log](const char* name, double seconds, bool fails) {
        return [&log, name, seconds, fails] {
            return [](QStringList* log, QString name, double seconds, bool fails) -> Task<int> {
                *log << name + "+";
                co_await FrameLoop::Current().Delay(seconds);
                *log << name + "-";
                if (fails)
                    throw Cancelled{};
                co_return 1;
            }(&log, QString::fromLatin1(name), seconds, fails);
        };
    };
    const Task<int> first = lane.RunAsync<int>(job("a", 1, true));
    // An idle lane starts its job within the call, before a frame has passed.
    EXPECT_EQ(log, QStringList("a+"));
    const Task<int> second = lane.RunAsync<int>(job("b", 0.1, false));
    const Task<int> third = lane.RunAsync<int>(job("c", 0.1, false));
    frames.Advance(3);
    EXPECT_EQ(log, (QStringList{"a+", "a-", "b+", "b-", "c+", "c-"}));
    EXPECT_TRUE(first.HasFailed() && second.IsDone() && !third.HasFailed());
    // Counts who has left, not who has moved: 3 only changes place and 9 is new, which makes one.
    // Filling an empty slot, shown as 0, costs nothing, and neither does comparing with an empty
    // eleven.
    EXPECT_EQ(SubstitutionBudget::Used({1, 2, 3}, {3, 2, 9}), 1);
    EXPECT_EQ(SubstitutionBudget::Used({1, 2, 0}, {2, 1, 5}), 0);
    // Three changes against a limit of 2 leave 0, not a negative number.
    EXPECT_EQ(SubstitutionBudget::Remaining({1, 2, 3}, {4, 5, 6}, 2), 0);
    EXPECT_EQ(SubstitutionBudget::Used({1, 2, 3}, {}), 0);
    EXPECT_EQ(SubstitutionBudget::Remaining({}, {}, 5), 0);
}

TEST(SubstitutionLaneTest, WhatStillWaitsNeverStartsInAClearedLane)
{
    FrameLoop frames;
    for (const bool isGone : {false, true})
    {
        // Held in an optional so that one pass can destroy the lane while a job is running and
        // another waits; the other pass clears it instead.
        std::optional<SubstitutionLane> lane(std::in_place);
        const Task<int> running = lane->RunAsync<int>([] {
            return []() -> Task<int> {
                co_await FrameLoop::Current().Delay(1);
                co_return 1;
            }();
        });
        bool hasStarted = false;
        const Task<int> waiting = lane->RunAsync<int>([&hasStarted] {
            hasStarted = true;
            return Done(2);
        });
        if (isGone)
            lane.reset();
        else
        {
            lane->Clear();
            // After clearing, a new job runs at once, although the old one is still in its
            // one-second delay.
            EXPECT_TRUE(lane->RunAsync<int>([] { return Done(3); }).IsDone()) << "another match waits for nobody";
        }
        frames.Advance(2);
        EXPECT_TRUE(running.IsDone() && !running.HasFailed());
        // A waiting job must end as failed instead of hanging, so that whoever awaits it gets to
        // go on. The two seconds above outlast the running job, the moment at which the waiting
        // one would have started.
        EXPECT_TRUE(waiting.HasFailed() && !hasStarted);
    }
}
