/*
 * Plays a whole season against a real server process: a guest joins a league, plays each week,
 * claims the prize and is in no league afterwards. Each week reads the state, sends in a squad,
 * plays the match through ILeagueApi and then refreshes LeagueService, which does not take part in
 * the match and would otherwise show the week before. Expected values come from the server's own
 * earlier answers, so money, goals, table and prize are checked against each other. The results
 * are written to a text file at the end.
 */
#include "services/club/ClubService.h"
#include "services/economy/WalletService.h"
#include "services/league/LeagueService.h"
#include "services/packs/PacksService.h"
#include "tests/support/RealRoad.h"

#include <QFile>

#include <gtest/gtest.h>

#include <set>

namespace {
struct SeasonTest : testing::Test
{
    SeasonTest()
    {
        EXPECT_TRUE(road.Wait(road.Get<RegistrationService>().GuestLoginAsync()).IsSuccess());
        // Each match costs energy and the season is played in one go, so the interval is cut to a
        // millisecond to keep energy from stopping it.
        road.Switch("lifetimes", {{"energyIntervalMs", 1}});
    }
    void Refresh()
    {
        // Wraps the refresh so that it can be waited for. The result is true whatever happened, so
        // a failed refresh shows only in the checks that follow.
        road.Wait([](LeagueService& league) -> Task<bool> {
            co_await league.RefreshAsync({});
            co_return true;
        }(league));
    }
    qint64 Balance(const char* key)
    {
        // The wallet is refreshed before each reading, since matches and claims change the balance
        // on the server. The key has to exist in the wallet.
        EXPECT_TRUE(road.Wait(road.Get<WalletService>().RefreshAsync({})));
        return road.Get<WalletService>().Current()->TryGet(key)->Value;
    }
    std::vector<SquadMember> Squad() { return road.Wait(road.Get<IClubApi>().GetClub({})).Value().Squad; }
    /// The best eleven of those who may play.
    void ChooseEleven()
    {
        const auto advice = road.Wait(road.Get<ClubService>().GetLineupRecommendationAsync({})).Value();
        // From card to slot, for the cards in the advice.
        std::map<int, int> slots;
        for (const SuggestedSlot& place : advice.SuggestedLineup)
            slots[place.CardId] = place.SlotIndex;
        // The whole squad is sent, not just the eleven: whoever is not in the advice goes to the
        // bench, where PlayMatch looks for replacements.
        std::vector<SetSquadMemberRequest> members;
        for (const SquadMember& member : Squad())
            if (const auto slot = slots.find(member.CardId); slot != slots.end())
                members.push_back({member.CardId, SquadStatus::Xi, slot->second});
            else
                members.push_back({member.CardId, SquadStatus::Bench});
        ASSERT_TRUE(road.Wait(road.Get<IClubApi>().SetSquad(members, {})).IsSuccess());
    }
    /// From kick-off to the final whistle. Whoever is hurt is replaced by the first who may come on.
    SecondHalfResult PlayMatch()
    {
        const Result<FirstHalfPlayback> start = road.Wait(api.PlayNext({}));
        EXPECT_TRUE(start.IsSuccess()) << start.Error().Key.toStdString();
        const int fixture = start.Value().FixtureId;
        EXPECT_TRUE(road.Wait(api.AckMatchStart(fixture, {})).Value().Acked);
        EXPECT_NE(start.Value().HomeTeam.IsUser(), start.Value().AwayTeam.IsUser());
        const bool isHome = start.Value().HomeTeam.IsUser();
        // The player's goals first, the rival's second, whichever of them is at home.
        int goals[2] = {};
        // Each stretch carries only its own goals, so they are added up. A stretch of 0:2 with the
        // player away adds 2 to his side and none to the rival's.
        const auto count = [&](const HalfPlayback& stretch) {
            goals[0] += isHome ? stretch.HomeScore : stretch.AwayScore;
            goals[1] += isHome ? stretch.AwayScore : stretch.HomeScore;
        };
        count(start.Value().FirstHalf);
        std::optional<int> hurt;
        const auto lookForHurt = [&](const HalfPlayback& stretch, bool isPaused) {
            // When play stops for an injury, the last highlight names the card that is hurt.
            // Without a pause the value is cleared, so that nobody is replaced twice.
            hurt = isPaused && !stretch.Highlights.empty() ? stretch.Highlights.back().CardId : std::nullopt;
        };
        lookForHurt(start.Value().FirstHalf, start.Value().Paused);
        // Each PlaySecondHalf plays on to the next pause or to the final whistle, so one match may
        // need several calls for the same fixture.
        for (;;)
        {
            // Starts out failed, so that the plain call below is made both when nobody is hurt and
            // when no one on the bench was accepted.
            Result<SecondHalfResult> next = Result<SecondHalfResult>::Fail({});
            if (hurt)
                for (const SquadMember& member : Squad())
                    if (member.SquadStatus == SquadStatus::Bench && !next.IsSuccess())
                        next = road.Wait(api.PlaySecondHalf(fixture, {{*hurt, member.CardId}}, false, {}));
            if (!next.IsSuccess())
                next = road.Wait(api.PlaySecondHalf(fixture, {}, false, {}));
            EXPECT_TRUE(next.IsSuccess()) << next.Error().Key.toStdString();
            count(next.Value().SecondHalf);
            // A pause at minute 45 is half-time and not an injury, so the last highlight there
            // says nothing about who is hurt.
            lookForHurt(next.Value().SecondHalf, next.Value().Paused && next.Value().PausedAt != 45);
            if (next.Value().Paused)
                continue;
            // The sum over all stretches has to match the final score the server gives.
            EXPECT_EQ(next.Value().Result.UserGoals, goals[0]);
            EXPECT_EQ(next.Value().Result.OppGoals, goals[1]);
            return next.Value();
        }
    }

    FrameLoop frames;
    // The order counts: the server must exist before the road can take its address, and the two
    // references below come out of the road.
    ServerProcess server{TOLVAR_SERVER};
    RealRoad road{server.Url()};
    LeagueService& league = road.Get<LeagueService>();
    ILeagueApi& api = road.Get<ILeagueApi>();
};
}

TEST_F(SeasonTest, ANewPlayerPlaysASeasonToItsEndAndIsPaidItsPrizeOnce)
{
    Refresh();
    EXPECT_EQ(league.State(), LeagueDisplayState::NoLeague);
    const std::vector<LeagueEligibility> offers = road.Wait(league.RefreshEligibleAsync({})).Value();
    ASSERT_EQ(offers.size(), 7u);
    EXPECT_TRUE(offers.front().Eligible);
    EXPECT_FALSE(offers.back().Eligible);
    EXPECT_EQ(offers.back().LockReason, LeagueEligibility::PowerTooLow);
    // Joining a locked league is still tried, to see that the server refuses it for the same
    // reason the offer gives.
    EXPECT_EQ(road.Wait(league.JoinLeagueAsync(offers.back().Code, {})).Error().Key, "leagues.locked_power");
    const qint64 moneyBefore = Balance("money");
    ASSERT_TRUE(road.Wait(league.JoinLeagueAsync(offers.front().Code, {})).IsSuccess());
    EXPECT_EQ(Balance("money"), moneyBefore - offers.front().EntryFee);

    Refresh();
    const int weeks = league.Current()->TotalWeeks;
    QString report;
    // Rival and side of each match. The same rival may come twice, but not twice at home or twice
    // away, as emplace would then report false.
    std::set<std::pair<QString, bool>> meetings;
    for (int week = 1; week <= weeks; ++week)
    {
        ASSERT_EQ(league.State(), LeagueDisplayState::Active);
        ASSERT_EQ(league.NextMatch()->Week, week);
        EXPECT_EQ(league.NextMatch()->EnergyCost, 1);
        const bool isHome = league.NextMatch()->IsHome;
        const MatchTeam& rival = isHome ? league.NextMatch()->Away : league.NextMatch()->Home;
        EXPECT_TRUE(meetings.emplace(rival.Name, isHome).second) << "each once at home and once away";
        // The form grows with the matches played and stops at five: none in week 1, three in week
        // 4, five from week 6 on.
        EXPECT_EQ(league.NextMatch()->Home.RecentForm.size(), std::size_t(std::min(week - 1, 5)));
        EXPECT_EQ(road.Wait(league.ClaimRewardAsync({})).Error().Key, "leagues.not_finished");
        ChooseEleven();
        // Read right before the match, after the squad is set, so that the difference is the match
        // reward alone.
        const qint64 money = Balance("money");
        const SecondHalfResult end = PlayMatch();
        EXPECT_EQ(Balance("money"), money + *end.MatchReward->Money);
        EXPECT_GE(end.CardResults.size(), 11u);
        Refresh();
        EXPECT_EQ(league.Current()->UserRow->Played, week);
        // The fixtures are in order of weeks, with week 1 at index 0.
        const UserFixture& fixture = league.Table()->UserFixtures[std::size_t(week - 1)];
        EXPECT_EQ(fixture.Status, FixtureStatus::Played);
        report += QStringLiteral("%1  %2 %3 - %4 %5\n")
                      .arg(week, 2)
                      .arg(fixture.Home.Name)
                      .arg(*fixture.Home.Goals)
                      .arg(*fixture.Away.Goals)
                      .arg(fixture.Away.Name);
    }
    EXPECT_EQ(league.State(), LeagueDisplayState::Finished);
    EXPECT_FALSE(league.NextMatch());
    EXPECT_EQ(road.Wait(api.PlayNext({})).Error().Key, "leagues.finished");
    std::map<int, int> keys;
    for (const RankedTeam& row : league.Table()->Standings)
    {
        EXPECT_EQ(row.Played, weeks);
        // The size is read before this row is added, so the ranks must run 1, 2, 3 in the order of
        // the rows. A team listed twice would leave the size behind and fail the row after it.
        EXPECT_EQ(row.Rank, int(keys.size()) + 1);
        ++keys[row.Id];
        report += QStringLiteral("%1. %2  %3-%4-%5  %6:%7  %8\n")
                      .arg(row.Rank)
                      .arg(row.Name, -16)
                      .arg(row.Won)
                      .arg(row.Drawn)
                      .arg(row.Lost)
                      .arg(row.Gf)
                      .arg(row.Ga)
                      .arg(row.Points);
    }

    const RewardSpec& prizes = league.Current()->RewardSpec;
    const std::string rank = std::to_string(league.Current()->UserRow->Rank);
    // A rank without an entry of its own gets the default prize. The prize is copied, because the
    // league it is read from is emptied by the refresh after the claim.
    const RewardBucket prize = prizes.contains(rank) ? prizes.at(rank) : prizes.at("default");
    const auto packs = [&] {
        int count = 0;
        const PackInventory inventory = road.Wait(road.Get<IPacksApi>().Inventory({})).Value();
        for (const PackInventoryEntry& pack : inventory)
            count += pack.Quantity;
        return count;
    };
    const int won = prize.PackCount.value_or(0);
    const int packsBefore = packs();
    const qint64 coins = Balance("coin");
    const Result<RewardBucket> claimed = road.Wait(league.ClaimRewardAsync({}));
    EXPECT_EQ(claimed.Value(), prize);
    EXPECT_EQ(Balance("coin"), coins + *prize.Coin);
    // A player who lost the answer asks again. He hears the same and gets nothing more.
    EXPECT_EQ(road.Wait(league.ClaimRewardAsync({})).Value(), prize);
    EXPECT_EQ(Balance("coin"), coins + *prize.Coin);
    // Counted after both claims, so it also shows that the second one gave no packs.
    EXPECT_EQ(packs(), packsBefore + won);
    Refresh();
    EXPECT_EQ(league.State(), LeagueDisplayState::NoLeague);
    const ClubStatsResponse stats = road.Wait(road.Get<IClubApi>().GetStats({})).Value();
    EXPECT_EQ(stats.MatchesPlayed, weeks);
    // One championship for the first rank, otherwise none.
    EXPECT_EQ(stats.Championships, int(rank == "1"));
    const std::vector<LeagueEligibility> after = road.Wait(league.RefreshEligibleAsync({})).Value();
    // Only the lock for the missing earlier league has to be gone; the offer may still be locked
    // for another reason.
    EXPECT_TRUE(after[1].LockReason != "prereq") << "the next league opens";

    QDir().mkpath(QStringLiteral(TOLVAR_PICTURES));
    QFile file(QStringLiteral(TOLVAR_PICTURES "/season.txt"));
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write(report.toUtf8());
}
