/*
 * Plays whole matches through the real services against a server process, without a screen. A
 * spectator object stands in for the player: it passes incidents from the running game to the
 * match service, answers injuries, starts the second half and repeats calls that fail on the
 * network. The tests then compare score, substitutions, experience and energy on both sides.
 * Further cases alter one value in a server reply and expect the match to reach its end all the
 * same.
 */
#include "services/experiments/Experiments.h"
#include "services/luckybox/LuckyBoxService.h"
#include "services/match/AutoSubstitutionPlanner.h"
#include "services/match/MatchInstaller.h"
#include "services/packs/PacksService.h"
#include "simulation/commentary/CommentaryGenerator.h"
#include "simulation/match/MatchOrchestrator.h"
#include "tests/simulation/support/PitchStandIn.h"
#include "tests/support/RealRoad.h"

#include <gtest/gtest.h>

namespace {
/// A player without a screen: he watches his matches on the real engine, against the real server.
struct Spectator
{
    explicit Spectator(RealRoad& road) : road(road)
    {
        heard += game.IncidentOccurred.Subscribe([this](const MatchIncident& one) { match.ApplyPlayedIncident(one); });
        // The half-time break is marked as seen before the coroutine begins to plan changes and
        // ask for the second half.
        heard += game.HalfTimeReached.Subscribe([this] {
            match.MarkHalfTimeSeen();
            Forget(GoOnAsync());
        });
        heard += game.HalfFailed.Subscribe([this] { hasFailed = true; });
        heard += game.MatchFinished.Subscribe([this] { isOver = true; });
        heard += match.DecisionRequired.Subscribe([this](int card) { Forget(DecideAsync(card)); });
        // Lost replies are the one failure expected here. Each is counted and followed by another
        // try, so the match can go on.
        heard += match.ResumeFailed.Subscribe([this](const GameServerError& error) {
            ++retries;
            EXPECT_TRUE(error.IsNetwork()) << error.Key.toStdString();
            match.RetryResume();
        });
    }
    void Play(bool skips)
    {
        // One spectator plays many matches, so the end of the last one must not count for this
        // one.
        isOver = false;
        const Result<> start = road.Wait(match.StartNextMatchAsync({}));
        ASSERT_TRUE(start.IsSuccess()) << start.Error().Key.toStdString();
        // Every match gets its own cancellation source; the token of the match before is already
        // cancelled.
        page.emplace();
        game.SetSpeedMultiplier(8);
        Forget(WatchAsync(game.StartMatchAsync(match.CurrentMatch(), match.CurrentSetup(), page->Token())));
        if (skips)
            game.SkipToEnd();
        ASSERT_TRUE(RunUntil([this] { return isOver || hasFailed; }, 60, 8))
            << road.logger.lines.mid(road.logger.lines.size() - 20).join('\n').left(4000).toStdString();
        EXPECT_FALSE(hasFailed);
        // The service is a parameter and not a capture, so the reference lies in the coroutine's
        // frame and does not depend on the closure.
        road.Wait([](MatchService& match) -> Task<bool> {
            co_await match.WaitForPostMatchRefreshAsync({});
            co_return true;
        }(match));
        // The coroutines that watch the halves use this object and its token, so both have to
        // finish before the next match or the end of the test.
        page->Cancel();
        EXPECT_TRUE(RunUntil([this] { return halvesOnPitch == 0; }, 5));
    }

    // Declared first, because the members below are initialised from it.
    RealRoad& road;
    MatchService& match = road.Get<MatchService>();
    MatchOrchestrator& game = road.Get<MatchOrchestrator>();
    AutoSubstitutionPlanner& planner = road.Get<AutoSubstitutionPlanner>();
    int decisions = 0;
    int retries = 0;

private:
    Task<> WatchAsync(Task<> half)
    {
        ++halvesOnPitch;
        co_await std::move(half);
        --halvesOnPitch;
    }
    Task<> TakeAsync(AutoSubstitutionPlanner::Plan plan)
    {
        Result<> taken = Result<>::Ok();
        // Repeats the change as long as the network fails. With an empty plan the result stays Ok
        // and the loop ends after one round.
        do
            if (plan)
                taken = co_await match.ApplyInMatchLineupChangeAsync(
                    plan->FinalXi, plan->FinalBench, match.CurrentCaptainId(), match.CurrentFormationId(), {}, true);
        while (!taken.IsSuccess() && taken.Error().IsNetwork());
        EXPECT_TRUE(taken.IsSuccess()) << taken.Error().Key.toStdString();
    }
    Task<> DecideAsync(int card)
    {
        ++decisions;
        AutoSubstitutionPlanner::Plan plan;
        // The first, third and every further odd decision asks for a replacement; the even ones
        // let the man play on, so both answers are tried.
        if (decisions % 2 == 1)
            plan = co_await planner.PlanInjuryReplacementAsync(card, {});
        co_await TakeAsync(plan);
        // Without an accepted change the match may still be waiting, and it would stay there
        // unless told that nobody comes on.
        if (match.IsAwaitingDecision())
            match.ResolveDecisionWithoutSubstitution();
    }
    Task<> GoOnAsync()
    {
        const AutoSubstitutionPlanner::Plan plan = co_await planner.PlanAsync({});
        co_await TakeAsync(plan);
        // A lost reply may leave the half unready, hence up to three tries; none is made if it is
        // ready already.
        for (int tries = 0; tries < 3 && !match.IsSecondHalfReady(); ++tries)
            co_await match.StartSecondHalfAsync({}, {});
        co_await WatchAsync(game.ContinueSecondHalfAsync(match.CurrentSecondHalf(), page->Token()));
    }

    Subscriptions heard;
    std::optional<CancellationSource> page; // that shows the match
    int halvesOnPitch = 0;
    bool isOver = false;
    bool hasFailed = false;
};

struct MatchSeasonTest : testing::Test
{
    MatchSeasonTest()
    {
        Container& services = road.container;
        for (const auto install : {ExperimentsInstaller::InstallBindings, FormationInstaller::InstallBindings,
                                   LuckyBoxInstaller::InstallBindings, MatchInstaller::InstallBindings})
            install(services);
        services.Single<SimulationPhysicsConfig>();
        services.Single<MatchSimulationService, SimulationPhysicsConfig, IRandom, IRestLogger>();
        services.Single<GoalOverlayGate>();
        services.Single<CommentaryMap>(
            [](Container&) { return std::make_unique<CommentaryMap>(CommentaryMap::Load()); });
        services.Single<CommentaryGenerator, MatchSimulationService, CommentaryMap, IRandom, IRestLogger>();
        services.Single<PitchLoaderStandIn, MatchSimulationService, GoalOverlayGate>().As<IMatchFieldViewerLoader>();
        // EXPECT and not ASSERT, since a fatal assertion returns from its function and cannot be
        // used in a constructor.
        EXPECT_TRUE(road.Wait(road.Get<RegistrationService>().GuestLoginAsync()).IsSuccess());
        road.Switch("lifetimes", {{"energyIntervalMs", 1}});
    }
    void JoinFirstLeague()
    {
        const auto offers = road.Wait(road.Get<ILeagueApi>().ListEligibleLeagues({})).Value();
        EXPECT_TRUE(road.Wait(road.Get<ILeagueApi>().JoinLeague(offers.front().Code, {})).IsSuccess());
    }
    void ChooseEleven()
    {
        const auto advice = road.Wait(road.Get<ClubService>().GetLineupRecommendationAsync({})).Value();
        std::map<int, int> slots;
        for (const SuggestedSlot& place : advice.SuggestedLineup)
            slots[place.CardId] = place.SlotIndex;
        const UserClubResponse club = road.Wait(road.Get<IClubApi>().GetClub({})).Value();
        std::vector<SetSquadMemberRequest> members;
        // The request names the whole squad: cards with a suggested slot go into the eleven, the
        // others to the bench.
        for (const SquadMember& member : club.Squad)
            if (const auto slot = slots.find(member.CardId); slot != slots.end())
                members.push_back({member.CardId, SquadStatus::Xi, slot->second});
            else
                members.push_back({member.CardId, SquadStatus::Bench});
        const Result<UserClubResponse> saved = road.Wait(road.Get<IClubApi>().SetSquad(members, {}));
        ASSERT_TRUE(saved.IsSuccess()) << saved.Error().Key.toStdString();
    }

    FrameLoop frames;
    // The order counts: the road needs the server's address, and as members are destroyed in
    // reverse, it is gone before the server process ends.
    ServerProcess server{TOLVAR_SERVER};
    RealRoad road{server.Url()};
};
}

TEST_F(MatchSeasonTest, ASeasonIsPlayedToItsEnd)
{
    JoinFirstLeague();
    Spectator player(road);
    const MatchService& match = player.match;
    for (int week = 1; week <= 10; ++week)
    {
        SCOPED_TRACE(week);
        ChooseEleven();
        // In week 4 replies for the second half are dropped, so the retries above have to carry
        // the match through.
        if (week == 4)
            road.Switch("next", {{"procedure", "league_play_second_half"}, {"drop", true}, {"times", 12}});
        player.Play(week % 2 == 0);
        // A fatal assertion inside Play leaves just that function, so the loop has to stop by
        // itself before it reads a result.
        if (HasFatalFailure())
            return;
        const MatchResultSummary& result = match.CachedResult()->Result;
        EXPECT_EQ(result.Week, week);
        // The result counts goals for the user and the opponent, the game for home and away, so
        // the sides change with IsHome.
        EXPECT_EQ(player.game.HomeScore(), result.IsHome ? result.UserGoals : result.OppGoals);
        EXPECT_EQ(player.game.AwayScore(), result.IsHome ? result.OppGoals : result.UserGoals);
        EXPECT_LE(match.UsedSubstitutions(), match.MaxSubstitutions());
        int played = 0;
        // A card counts as having played if it has both experience and progression. With three
        // changes that makes 14 cards.
        for (const CardMatchResult& card : match.CachedResult()->CardResults)
            played += match.XpForCard(card.OwnedCardId) > 0 && match.ProgressionForCard(card.OwnedCardId) != nullptr;
        EXPECT_EQ(played, 11 + match.UsedSubstitutions()) << "the server counts the changes that the game counts";
    }
    EXPECT_EQ(road.Get<LeagueService>().State(), LeagueDisplayState::Finished);
}

TEST_F(MatchSeasonTest, AMatchThatWasLeftCostsNoSecondEnergy)
{
    JoinFirstLeague();
    LeagueService& league = road.Get<LeagueService>();
    // Refreshes the league first, so the price is the server's present one and not one kept from
    // before.
    const auto cost = [&] {
        road.Wait([](LeagueService& league) -> Task<bool> {
            co_await league.RefreshAsync({});
            co_return true;
        }(league));
        return league.NextMatch()->EnergyCost;
    };
    EXPECT_EQ(cost(), 1);
    MatchService& match = road.Get<MatchService>();
    // The answer to the start is lost, and the game goes on to show the old price no longer.
    road.Switch("next", {{"procedure", "league_play_next"}, {"drop", true}, {"times", 12}});
    EXPECT_FALSE(road.Wait(match.StartNextMatchAsync({})).IsSuccess());
    road.Switch("next", {{"procedure", "league_play_next"}, {"times", 0}});
    // No refresh is asked for here: the game has to find out by itself that the match is already
    // paid for.
    EXPECT_TRUE(RunUntil([&] { return league.NextMatch()->EnergyCost == 0; }, 5));
    const Result<> again = road.Wait(match.StartNextMatchAsync({}));
    EXPECT_TRUE(again.IsSuccess()) << again.Error().Key.toStdString();
    EXPECT_EQ(cost(), 0);
}

namespace {
/// A number as a newer server may send it, or a broken one.
struct Strange
{
    const char* procedure;
    const char* place; // in its reply
    Json value;
};
const Strange strangeNumbers[] = {
    {"player_condition_get_squad", "/11/injuryLevel", 3}, // of a man on the bench
    {"cards_list_formations", "/6/slots/3/code", 8},      // of the first formation of all clubs
    {"userclub_get", "/squad/0/slotIndex", 2147483647},
    {"league_play_next",
     "/firstHalf/highlights",
     {{{"minute", 2}, {"side", "home"}, {"type", "injury"}, {"cardId", 0}},
      {{"minute", 2}, {"side", "away"}, {"type", "injury"}, {"cardId", 0}}}},
};
struct StrangeNumberTest : MatchSeasonTest, testing::WithParamInterface<Strange>
{
    // The hook refers to locals of the test body, which are gone by now, while the road lives on
    // until the base class is destroyed.
    ~StrangeNumberTest() override { road.http.change = nullptr; }
};
}

TEST_P(StrangeNumberTest, TheMatchIsPlayedToItsEnd)
{
    JoinFirstLeague();
    ChooseEleven();
    int met = 0;
    // Set after the league is joined and the eleven chosen, so that the preparation works with
    // unaltered replies.
    road.http.change = [&](const QString& procedure, Json& reply) {
        if (procedure != QLatin1String(GetParam().procedure))
            return;
        reply[Json::json_pointer(GetParam().place)] = GetParam().value;
        ++met;
    };
    Spectator player(road);
    player.Play(true);
    // Shows that the altered reply was used at all; without this a renamed procedure would let the
    // test pass for nothing.
    EXPECT_GT(met, 0);
    EXPECT_FALSE(player.match.IsRemovedFromPitch(0)) << "no card has this number";
    const auto squad = road.Wait(road.Get<IPlayerConditionApi>().GetSquad({}));
    // In the first case this reply is altered as well, so a level of 3 must not come out above
    // Severe.
    for (const PlayerConditionState& man : squad.Value())
        EXPECT_LE(man.InjuryLevel, PlayerInjuryLevel::Severe);
}

// The procedure serves as the name of the case, so two rows cannot share one.
INSTANTIATE_TEST_SUITE_P(All, StrangeNumberTest, testing::ValuesIn(strangeNumbers),
                         [](const auto& one) { return std::string(one.param.procedure); });
