/*
 * Checks how squad data becomes card models for pitch and bench, how these add up to a team
 * strength, and how that strength reaches the club profile. A fake club plays the server, and the
 * fixture loads one snapshot from it; a test that changes the server's rows has to refresh before
 * the change can be seen. The second fixture adds a publisher that follows the snapshots and
 * writes the team's power to the profile.
 */
#include "services/lineup/TeamPublishers.h"
#include "tests/support/FakeClub.h"

#include <gtest/gtest.h>

namespace {
struct LineupServiceTest : testing::Test
{
    /// The eleven of the 4-4-2, with number 15 (a right back) in a chosen slot.
    SquadPlayerModel InSlot(std::size_t slot, int card, const LineupFacts& facts)
    {
        // The other ten slots stay 0 and yield no model, so the chosen card is the first of the
        // result. It is also passed as captain.
        std::vector<int> xi(11);
        xi[slot] = card;
        return club.lineup.BuildLineup(club.server.formations[0], xi, card, facts).at(0);
    }
    LineupFacts Facts(const SquadConditionLookup& lookup)
    {
        return {.PlayersByInstanceId = snapshot->PlayersByInstanceId(), .ConditionLookup = lookup};
    }

    FakeClub club;
    // Needs the club above to be built already, so the order of the two members matters.
    SquadSnapshotPointer snapshot = club.Load();
};
}

TEST_F(LineupServiceTest, APlayerIsWorthLessWhereHeDoesNotBelong)
{
    const SquadConditionLookup fresh;
    // The loss is a percentage of the base 70, rounded to whole points: 15 percent is 10.5, so 11
    // are lost and 59 remain. At home the 3 additional points make 73; in the other slots they
    // fall away altogether.
    struct
    {
        const char* what;
        std::size_t slot;
        int percent, points, rating, additional;
    } const cases[] = {{"at home: his rank counts", 4, 0, 0, 73, 3},
                       {"in the same line", 2, 5, 4, 66, 0}, // 3.5 points, away from zero
                       {"in another line", 9, 15, 11, 59, 0},
                       {"in goal", 0, 60, 42, 28, 0}};
    for (const auto& one : cases)
    {
        const SquadPlayerModel model = InSlot(one.slot, 15, Facts(fresh));
        EXPECT_EQ(model.PercentLoss, one.percent) << one.what;
        EXPECT_EQ(model.PointsLoss, one.points) << one.what;
        EXPECT_EQ(model.AdjustedOverall, 70 - one.points) << one.what;
        EXPECT_EQ(model.OverallRating, one.rating) << one.what;
        EXPECT_EQ(model.AdditionalActiveScore, one.additional) << one.what;
        EXPECT_TRUE(model.IsCaptain);
        EXPECT_EQ(model.Stamina, 100);
        EXPECT_EQ(model.Contract, ContractStatus::Ok);
    }
}

TEST_F(LineupServiceTest, ACardShowsWhatIsKnownOfIt)
{
    const std::unordered_map<int, bool> yes{{15, true}};
    const std::unordered_map<int, CardProgressionSummary> levels{{15, {.Rank = 4, .Xp = 30, .MaxRank = 4}}};
    const SquadConditionLookup tired({{.InstanceId = 15,
                                       .Stamina = 9,
                                       .MaxStamina = 20,
                                       .InjuryLevel = PlayerInjuryLevel::Minor,
                                       .ContractMatchesRemaining = 10,
                                       .SuspensionMatchesRemaining = 1}});
    LineupFacts facts = Facts(tired);
    // The facts hold pointers to these local maps, which therefore have to live as long as models
    // are built from them.
    facts.ReadyToUpgradeByInstanceId = facts.IsNewByInstanceId = facts.WasSubstitutedByInstanceId = &yes;
    facts.ProgressionByInstanceId = &levels;
    // The condition already says that 15 is suspended, so this question must not be asked; the
    // throw would give it away.
    facts.IsSentOff = [](int) -> bool { throw std::logic_error("asked for a suspended player"); };
    SquadPlayerModel model = InSlot(4, 15, facts);
    EXPECT_EQ(model.Stamina, 45);
    EXPECT_EQ(model.EnergyBand, EnergyBand::Mid);
    EXPECT_EQ(model.InjuryLevel, PlayerInjuryLevel::Minor);
    EXPECT_EQ(model.Contract, ContractStatus::Expiring);
    EXPECT_TRUE(model.IsBanned && model.ReadyToUpgrade && model.WasSubstituted && !model.HasYellowCard);
    EXPECT_FALSE(model.IsNew) << "only the bench says so";
    EXPECT_EQ(model.Progression, (SquadCardProgression{4, 30, 0, true}));

    facts.IsSentOff = facts.HasYellowCard = [](int card) { return card == 14; };
    // Card 14 has no condition of its own here, so the severe injury can come from this callback
    // alone.
    facts.InjuryFor = [](int) { return PlayerInjuryLevel::Severe; };
    model = InSlot(3, 14, facts);
    EXPECT_TRUE(model.IsBanned && model.HasYellowCard && !model.ReadyToUpgrade);
    EXPECT_EQ(model.InjuryLevel, PlayerInjuryLevel::Severe);
    EXPECT_FALSE(model.Progression);

    // Card 404 is skipped with a warning instead of leaving a gap. On the bench 15 is shown at his
    // own position, hence without any loss.
    const SquadPlayerModel seated = club.lineup.BuildBench({15, 404, 31}, 31, facts).at(0);
    EXPECT_TRUE(seated.IsNew);
    EXPECT_EQ(seated.Position, PositionCode::RB);
    EXPECT_EQ(seated.OverallRating, 73);
    EXPECT_EQ(club.logger.Count("warn PlayerCard 404 not found in bench"), 1);
}

TEST_F(LineupServiceTest, OnlyWhatStandsInBothCounts)
{
    const SquadConditionLookup fresh;
    FormationModel five = club.server.formations[0];
    five.Slots.resize(5);
    // Five slots meet seven entries: 0 is empty, 404 is unknown, and 16 and 17 lie beyond the last
    // slot. That leaves 11, 14 and 15, with 3 x 70 = 210 base and 3 x 3 = 9 additional points. An
    // index into the result is thus no slot index.
    const auto lineup = club.lineup.BuildLineup(five, {11, 0, 404, 14, 15, 16, 17}, 0, Facts(fresh));
    ASSERT_EQ(lineup.size(), 3U);
    EXPECT_EQ(lineup[1].CardId, 14);
    EXPECT_EQ(club.logger.Count("warn [Lineup] PlayerCard 404 not found for slot CB"), 1);
    EXPECT_EQ(club.lineup.AggregateStrength(lineup), (TeamStrength{210, 9, 0, 219}));
}

TEST_F(LineupServiceTest, TheSavedElevenIsToldWithAndWithoutItsCondition)
{
    club.server.conditions = {{.InstanceId = 11, .Stamina = 1, .MaxStamina = 2, .ContractMatchesRemaining = 0}};
    // Puts 21 into slot 3 and 14 into slot 10, the two places reported below as out of position.
    std::swap(club.server.Row(14).SlotIndex, club.server.Row(21).SlotIndex);
    EXPECT_TRUE(club.Get(club.snapshots.RefreshAsync({})).IsSuccess());
    std::vector<StarterInfo> starters = club.Get(club.lineup.GetStartersAsync({}));
    ASSERT_EQ(starters.size(), 11U);
    EXPECT_EQ(starters[0].Stamina, 50);
    EXPECT_EQ(starters[0].Contract, ContractStatus::Expired);
    EXPECT_TRUE(starters[3].OutOfPosition && starters[10].OutOfPosition && starters[9].IsCaptain);
    EXPECT_EQ(club.Get(club.lineup.GetOutOfPositionStartersAsync({})).size(), 2U);
    EXPECT_EQ(club.logger.Count("info [Lineup] out-of-position starters: 2/11"), 1);

    club.server.refused.insert("condition");
    // Without conditions the starters are still listed, with full stamina in place of the 50
    // percent seen before.
    starters = club.Get(club.lineup.GetStartersAsync({}));
    ASSERT_EQ(starters.size(), 11U);
    EXPECT_EQ(starters[0].Stamina, 100);
    EXPECT_EQ(club.logger.Count("warn [Lineup] condition fetch failed (key=userclub.refused); starters shown"), 1);
}

namespace {
struct TeamPowerTest : LineupServiceTest
{
    // The refresh runs as a coroutine that nobody waits for; advancing the frames lets it and the
    // publisher finish before the power is read.
    void Refresh()
    {
        Forget(club.snapshots.RefreshAsync({}));
        club.frames.Advance(0.1);
    }
    ClubProfileStateUpdater profile;
    TeamPowerPublisher publisher{club.snapshots, club.lineup, profile, club.logger};
};
}

TEST_F(TeamPowerTest, TheTeamsPowerFollowsTheSavedLineup)
{
    Refresh();
    EXPECT_EQ(profile.TeamPower(), 11 * 73);
    club.server.Row(21) = {21, SquadStatus::OutOfSquad};
    Refresh();
    EXPECT_EQ(profile.TeamPower(), 10 * 73);
    club.server.club.Squad.clear();
    Refresh();
    EXPECT_EQ(profile.TeamPower(), 0);
}

TEST_F(TeamPowerTest, AStrengthThatNobodyKnowsIsNotZero)
{
    Refresh();
    // No strength can be worked out for this formation, so the last known power has to stay.
    club.server.club.Club.FormationId = 99;
    Refresh();
    EXPECT_EQ(profile.TeamPower(), 11 * 73);
    club.server.club.Club.FormationId = 7;
    club.server.Sign(41, PositionCode::GK);
    // The new goalkeeper takes over the slot of 11, but his card cannot be read. Counting the ten
    // others would publish 730; the profile must keep 803 until the snapshot is complete.
    club.server.Row(11).CardId = 41;
    club.server.refused.insert("card");
    Refresh();
    EXPECT_TRUE(club.snapshots.IsOutdated());
    EXPECT_EQ(profile.TeamPower(), 11 * 73) << "the goalkeeper could not be read";
    club.server.refused.clear();
    // An outdated snapshot is read again here without a full refresh being asked for.
    Forget(club.snapshots.EnsureLoadedAsync({}));
    club.frames.Advance(0.1);
    EXPECT_FALSE(club.snapshots.IsOutdated());
    EXPECT_EQ(profile.TeamPower(), 11 * 73);
}
