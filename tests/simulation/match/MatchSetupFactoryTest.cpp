/*
 * Checks how match data, a seed and the highlights become the setup of a half: length, starting
 * state, colours and players. The factory is asked directly and no frame is played. Most tests
 * build a half, change one input and build again, relying on equal input giving an equal setup.
 */
#include "simulation/match/MatchSetupFactory.h"
#include "tests/simulation/support/SampleMatch.h"

#include <gtest/gtest.h>

#include <set>

class MatchSetupFactoryTest : public testing::Test
{
protected:
    HalfSetupPointer First(int seed, const std::vector<MatchHighlight>& highlights = {}) const
    {
        return factory.BuildFirstHalf(*match, seed, true, WholeHalf(highlights))->FirstHalf;
    }
    MatchSetupFactory factory;
    MatchDataPointer match = SampleMatchData();
};

// Fifty-nine seeds must yield each length from 46 to 50 and no other, that is 45 minutes plus one
// to five. The second half gets a seed of its own, which can be repeated from the first and does
// not depend on the flag.
TEST_F(MatchSetupFactoryTest, TheSeedDrawsOneToFiveMinutesOfStoppage)
{
    std::set<int> lengths;
    for (int seed = 1; seed < 60; ++seed)
    {
        const HalfSetupPointer first = First(seed);
        const HalfSetupPointer second = factory.BuildSecondHalf(*match, seed, true, WholeHalf());
        lengths.insert(int(ToMinutes(first->Duration)));
        EXPECT_EQ(first->Duration, First(seed)->Duration);
        EXPECT_EQ(first->Seed, seed);
        EXPECT_NE(second->Seed, seed);
        EXPECT_EQ(second->Seed, factory.BuildSecondHalf(*match, seed, false, WholeHalf())->Seed);
    }
    EXPECT_EQ(lengths, (std::set{46, 47, 48, 49, 50}));
}

TEST_F(MatchSetupFactoryTest, AHalfRunsOnAfterItsLastHighlight)
{
    // Looks for a seed that draws the shortest half, so that any extra length below comes from the
    // highlights.
    int seed = 1;
    while (First(seed)->Duration != MatchMinutes(46))
        ++seed;
    // The later highlight stands first in the list, so the latest minute has to count and not the
    // last entry.
    const auto length = [&](MatchTime highlight) { return First(seed, {{highlight}, {MatchMinutes(3)}})->Duration; };
    // Two minutes are kept after the highlight: 45.5 + 2 = 47.5. For 44 that gives 46, which the
    // half lasts anyway. In the second half 97 + 2 = 99, less the 45 at its start, makes 54.
    EXPECT_EQ(length(MatchMinutes(45.5)), MatchMinutes(47.5));
    EXPECT_EQ(length(MatchMinutes(44)), MatchMinutes(46));
    EXPECT_EQ(factory.BuildSecondHalf(*match, seed, true, WholeHalf({{MatchMinutes(97)}}))->Duration, MatchMinutes(54));
}

TEST_F(MatchSetupFactoryTest, TheTeamsChangeEndsAndTheKickOff)
{
    EXPECT_EQ(First(1)->InitialState, MatchState::HomeKickOff(FieldSide::Left));
    const HalfSetupPointer second =
        factory.BuildSecondHalf(*match, 1, true, WholeHalf(), {}, [] { return std::vector{4}; });
    EXPECT_EQ(second->InitialState, MatchState::AwayKickOff(FieldSide::Right));
    EXPECT_EQ(second->InitialTime, MatchMinutes(45));
    EXPECT_EQ(second->VisualConfig.Away.ExcludedSlots(), std::vector{4});
    EXPECT_TRUE(second->VisualConfig.UserIsHome);
}

TEST_F(MatchSetupFactoryTest, ColoursThatCannotBeReadFallBack)
{
    const QColor usual = QColor::fromRgbF(0.118f, 0.353f, 0.851f);
    // Six digits are read without a leading "#".
    match->Home.PrimaryColorHex = "1E5AD9";
    EXPECT_EQ(factory.BuildFirstHalf(*match, 1, true, WholeHalf())->HomeColor, QColor(0x1e, 0x5a, 0xd9));
    for (const char* text : {"", " ", "zz", "#12345"})
    {
        match->Home.PrimaryColorHex = text;
        EXPECT_EQ(factory.BuildFirstHalf(*match, 1, true, WholeHalf())->HomeColor, usual) << text;
    }
}

// The flag given to the factory reaches the VisualConfig, as the test of the ends shows, but not
// the setup's own UserIsHome. A team without players gives an empty list and no error.
TEST_F(MatchSetupFactoryTest, PlayersComeInTheirOrder)
{
    const MatchSetupPointer setup = factory.BuildFirstHalf(*match, 1, true, WholeHalf());
    EXPECT_FALSE(setup->UserIsHome); // That is the caller's to say.
    ASSERT_EQ(setup->HomePlayers.size(), 11u);
    EXPECT_EQ(setup->HomePlayers[9]->Name, match->Home.StartingXI[9].Name);
    EXPECT_EQ(setup->HomePlayers[9]->CardId, 109);
    match->Away.StartingXI.clear();
    EXPECT_TRUE(factory.BuildFirstHalf(*match, 1, true, WholeHalf())->AwayPlayers.empty());
}
