/*
 * Pins how LeagueService loads, keeps and empties its state, and how LeagueGameServerApi writes
 * requests and reads replies. In the service tests Api notes each question by name and can fail
 * it, cancel the caller or hold it back. A refresh asks for the active league first, and that
 * answer decides whether the next match and the table are asked for. The API tests run over a fake
 * HTTP road and compare bodies, error keys and request ids; the last one parses records alone.
 */
#include "services/league/LeagueService.h"
#include "services/league/LeagueApiDummy.h"
#include "tests/support/FakeLogger.h"
#include "tests/support/ServerRoad.h"

#include <gtest/gtest.h>

namespace {
/// Counts what is asked, and fails what the test names.
struct Api : LeagueApiDummy
{
    Api() : LeagueApiDummy("https://content.test") {}
    QStringList asked;
    QStringList broken;
    std::optional<LeagueStatus> status = LeagueStatus::Active; // none: in no league
    int week = 3;
    // Cancelled while a question is being answered, so that the service receives a good answer for
    // a refresh nobody wants any more.
    CancellationSource* cancelledMeanwhile = nullptr;
    CompletionSource<>* line = nullptr; // While there is one, the next match waits for it.

    template <class T>
    Task<Result<T>> Answer(const char* name, Task<Result<T>> good)
    {
        // Noted before the outcome is chosen, so a question that fails counts as asked too.
        asked << name;
        if (cancelledMeanwhile)
            cancelledMeanwhile->Cancel();
        return broken.contains(name) ? Done(Result<T>::Fail(GameServerError("x.y", "INTERNAL"))) : good;
    }
    Task<Result<std::optional<ActiveLeagueStatus>>> GetActiveLeague(CancellationToken) override
    {
        // Left empty, this is a success that says the player is in no league, which is not the
        // same as a failed question.
        std::optional<ActiveLeagueStatus> active;
        if (status)
            active = {.Status = *status, .CurrentWeek = week};
        return Answer("active", Done(Result<std::optional<ActiveLeagueStatus>>::Ok(active)));
    }
    Task<Result<std::optional<NextMatch>>> GetNextMatch(CancellationToken) override
    {
        // The pointer is read once, before the wait. A test may therefore set line back to null
        // while this call hangs, and later calls go straight through.
        if (line)
            co_await line->Task();
        co_return co_await Answer("next", Done(Result<std::optional<NextMatch>>::Ok(NextMatch{.Week = week})));
    }
    Task<Result<TableView>> GetTable(CancellationToken) override
    {
        return Answer("table", Done(Result<TableView>::Ok({.CurrentWeek = week})));
    }
    Task<Result<std::vector<LeagueEligibility>>> ListEligibleLeagues(CancellationToken token) override
    {
        return Answer("eligible", LeagueApiDummy::ListEligibleLeagues(token));
    }
};

struct LeagueServiceTest : testing::Test
{
    FrameLoop frames;
    FakeLogger logger;
    Api api;
    LeagueService league{api, logger};
};
}

TEST_F(LeagueServiceTest, ItAsksOnlyWhatTheLeaguesStateNeeds)
{
    Forget(league.EnsureLoadedAsync({}));
    EXPECT_EQ(api.asked, (QStringList{"active", "next", "table"}));
    EXPECT_EQ(league.State(), LeagueDisplayState::Active);
    EXPECT_EQ(league.NextMatch()->Week, 3);

    api.asked.clear();
    // The service is not told of this change, so the next EnsureLoadedAsync must not notice it;
    // only RefreshAsync asks again.
    api.status = LeagueStatus::Finished;
    Forget(league.EnsureLoadedAsync({}));
    EXPECT_TRUE(api.asked.isEmpty()) << "once is enough";
    Forget(league.RefreshAsync({}));
    EXPECT_EQ(api.asked, (QStringList{"active", "table"}));
    EXPECT_EQ(league.State(), LeagueDisplayState::Finished);
    // A finished league has no next match, so it is not asked for, and the one from week 3 must
    // not linger.
    EXPECT_FALSE(league.NextMatch());
    EXPECT_TRUE(league.Table());

    api.asked.clear();
    api.status.reset();
    Forget(league.RefreshAsync({}));
    EXPECT_EQ(api.asked, QStringList{"active"});
    EXPECT_EQ(league.State(), LeagueDisplayState::NoLeague);
    EXPECT_FALSE(league.Current() || league.Table());
}

TEST_F(LeagueServiceTest, WhatFailsKeepsItsOldValue)
{
    Forget(league.RefreshAsync({}));
    api.week = 4;
    api.broken = QStringList{"next"};
    Forget(league.RefreshAsync({}));
    EXPECT_EQ(league.Table()->CurrentWeek, 4);
    // The parts stand on their own: the table has moved on to week 4 while the failed next match
    // stays at 3.
    EXPECT_EQ(league.NextMatch()->Week, 3);
    EXPECT_EQ(logger.Count("warn [LeagueService] GetNextMatch failed (key=x.y)"), 1);

    api.week = 5;
    CancellationSource source;
    api.cancelledMeanwhile = &source;
    Forget(league.RefreshAsync(source.Token()));
    // All answers said week 5 and none failed by itself; the cancelled token alone keeps them out.
    EXPECT_EQ(league.Current()->CurrentWeek, 4) << "a cancelled refresh touches nothing";
    api.cancelledMeanwhile = nullptr;

    api.broken = QStringList{"active", "eligible"};
    LeagueService fresh(api, logger);
    Forget(fresh.EnsureLoadedAsync({}));
    api.asked.clear();
    Forget(fresh.EnsureLoadedAsync({}));
    EXPECT_TRUE(api.asked.isEmpty()) << "a load that failed counts";
    Forget(fresh.EnsureEligibleLoadedAsync({}));
    EXPECT_FALSE(fresh.Eligible());
    api.broken.clear();
    Forget(fresh.EnsureEligibleLoadedAsync({}));
    Forget(fresh.EnsureEligibleLoadedAsync({}));
    EXPECT_EQ(fresh.Eligible()->size(), 3u);
    // Three calls, two questions: the failed one is asked again, the successful one is not.
    // Eligible leagues differ here from the league's state, where even a failed load is not
    // repeated by EnsureLoadedAsync.
    EXPECT_EQ(api.asked, (QStringList{"eligible", "eligible"}));
}

TEST_F(LeagueServiceTest, AnAnswerToAnEarlierQuestionTellsNothingOfWhatHasChangedSince)
{
    Forget(league.RefreshAsync({}));
    EXPECT_TRUE(league.IsStateKnown());
    // Marks the state as unknown without emptying it, so the old values can still be read.
    league.Outdate();
    EXPECT_FALSE(league.IsStateKnown());
    EXPECT_EQ(league.NextMatch()->Week, 3) << "what it cost is still to be read";
    CompletionSource<> line;
    api.line = &line;
    const Task<Result<>> earlier = league.RefreshAsync({});
    // The refresh hangs at the next match, with its question about the active league already
    // answered. What it brings is older than this call, so finishing it must not make the state
    // known again.
    league.Outdate();
    api.line = nullptr;
    line.TryComplete();
    // Lets the held refresh run to its end.
    frames.Advance(0.1);
    EXPECT_TRUE(earlier.IsDone());
    EXPECT_FALSE(league.IsStateKnown());
    Forget(league.RefreshAsync({}));
    EXPECT_TRUE(league.IsStateKnown());
}

TEST_F(LeagueServiceTest, LeavingEmptiesItAtOnce)
{
    Forget(league.RefreshAsync({}));
    Forget(league.LeaveLeagueAsync({}));
    // No refresh comes in between: leaving has to empty the service by itself.
    EXPECT_EQ(league.State(), LeagueDisplayState::NoLeague);
    EXPECT_FALSE(league.Current() || league.NextMatch() || league.Table());
}

TEST_F(LeagueServiceTest, TheCatalogueComesInPages)
{
    std::vector<int> ids;
    // Page 2 with two entries to a page. Pages count from one, so the first two of the five
    // leagues are skipped and the third and fourth arrive.
    league.BindLeagues({2, 2},
                       [&](const PaginatedResult<LeagueModel>& page) {
                           EXPECT_EQ(page.Total, 5);
                           for (const LeagueModel& entry : page.Items)
                               ids.push_back(entry.Id);
                       },
                       {});
    frames.Advance(0.25);
    EXPECT_EQ(ids, (std::vector{78, 135}));
    league.BindLeague(7, [](const LeagueModel&) { ADD_FAILURE(); }, {});
    frames.Advance(0.25);
    // The line break in the text sought ends the message right after "league", so a longer one
    // would not be counted.
    EXPECT_EQ(logger.Count("error Failed to fetch league\n"), 1);
    EXPECT_EQ(logger.Count("League 7 not found"), 1);
}

TEST(LeagueApiTest, RequestsAndRepliesLookAsAgreed)
{
    ServerRoad road;
    road.SignIn();
    LeagueGameServerApi api(road.services, road.paid);
    QByteArray reply;
    road.http.rule = [&](FakeHttp::Exchange& exchange) { exchange.Answer(reply); };

    reply = R"({"secondHalf":null,"paused":true,"pausedAt":45})";
    EXPECT_EQ(road.Get(api.PlaySecondHalf(7, {}, true, {})).Value().PausedAt, 45);
    // Having no substitutions is written as an empty list and not left out.
    EXPECT_EQ(road.http.Last().request.body, R"({"fixtureId":7,"substitutions":[],"autoSubstituted":true})");
    road.Get(api.PlaySecondHalf(7, {{507, 515}}, false, {}));
    // The card that goes out comes first in the pair, the one that comes in second.
    EXPECT_EQ(road.http.Last().request.body,
              R"({"fixtureId":7,"substitutions":[{"outCardId":507,"inCardId":515}],"autoSubstituted":false})");

    // The same reply means two things: for the active league it is a valid "none", for the table
    // it is an error.
    reply = "null";
    const auto none = road.Get(api.GetActiveLeague({}));
    EXPECT_TRUE(none.IsSuccess() && !none.Value());
    EXPECT_EQ(road.Get(api.GetTable({})).Error().Key, "client.unexpected_response");

    LeagueService service(api, road.logger);
    service.BindLeagues({}, [](const PaginatedResult<LeagueModel>&) { ADD_FAILURE(); }, {});
    EXPECT_EQ(road.logger.Count("Failed to fetch leagues"), 1) << "no server serves them";
}

TEST(LeagueApiTest, AMatchGoesOnUnderTheOldIdUntilAnAnswerHasCome)
{
    ServerRoad road;
    road.SignIn();
    LeagueGameServerApi api(road.services, road.paid);
    enum Outcome
    {
        Lost,
        Refused,
        Answered
    };
    // Sends a second half with the given changes and outcome and returns the id the request went
    // out under.
    const auto idOf = [&](std::vector<SubstitutionRequest> changes, Outcome outcome) {
        // Captures by copy, because the rule stays in use after idOf has returned and its
        // parameters are gone.
        road.http.rule = [=](FakeHttp::Exchange& exchange) {
            outcome == Lost      ? exchange.Break()
            : outcome == Refused ? exchange.Answer(R"({"__error":{"code":"CONFLICT","key":"leagues.finished"}})")
                                 : exchange.Answer(R"({"paused":true,"pausedAt":45})");
        };
        road.Get(api.PlaySecondHalf(7, std::move(changes), false, {}), 3);
        return road.http.Last().Header("X-Request-Id");
    };
    const QByteArray lost = idOf({{1, 2}}, Lost);
    EXPECT_EQ(idOf({{1, 2}}, Lost), lost);
    // The id is chosen before the outcome is known, so the request that gets refused still carries
    // the old one. The refusal is an answer, and so the next request gets a new id.
    EXPECT_EQ(idOf({{1, 2}}, Refused), lost);
    EXPECT_NE(idOf({{1, 2}}, Answered), lost) << "the server would repeat its refusal";
    const QByteArray left = idOf({}, Lost);
    // The rule from the last idOf is still set, so this connection breaks as well. Asking for the
    // next match is enough to give up the kept id, even without an answer.
    road.Get(api.PlayNext({}), 3);
    EXPECT_NE(idOf({}, Answered), left) << "another match, though it is the same fixture";
}

TEST(LeagueRecordsTest, SidesAndTypesAreReadToTheLetter)
{
    const auto half =
        ParseJson(QByteArray(R"({"highlights":[{"minute":3,"side":"home"},{"side":"HOME","type":null},{}]})"))
            .get<HalfPlayback>();
    EXPECT_TRUE(half.Highlights[0].IsHome() && half.Highlights[0].Type.isEmpty());
    // Upper case does not count as home, and neither does a missing side.
    EXPECT_FALSE(half.Highlights[1].IsHome() || half.Highlights[2].IsHome());
    EXPECT_FALSE(ParseJson(QByteArray(R"({"team_key":"user"})")).get<RankedTeam>().IsUser());
    // A fixture without a score has to stay apart from a side that scored 0 goals.
    EXPECT_FALSE(ParseJson(QByteArray(R"({"goals":null})")).get<FixtureSide>().Goals);
    EXPECT_EQ(ParseJson(QByteArray(R"({"goals":0})")).get<FixtureSide>().Goals, 0);
}
