/*
 * Checks the order in which LineupSaving works: it reads an outdated squad, then asks the caller
 * what to save, sends it, and reads the squad again. The callback notes itself in the fake
 * server's list of calls, so its place among the requests can be compared.
 */
#include "flows/lineup/LineupSaving.h"
#include "tests/support/FakeClub.h"
#include "tests/support/FakeMarket.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
struct LineupSavingTest : testing::Test
{
    LineupSavingTest()
    {
        club.Load();
        club.server.calls.clear();
    }
    /// Everybody stays where the squad says that he is.
    Result<bool> Save()
    {
        return club.Get(saving.SaveAsync([this] {
            club.server.calls << "asked";
            // Built only when asked, from the snapshot of that moment, so a squad read just before
            // is what gets saved. Without a value nothing is to be saved.
            return wanted ? std::optional(LineupSaving::Change{formation, club.snapshots.GetSnapshot()->Club().Squad})
                          : std::nullopt;
        }));
    }

    FakeClub club;
    PurchaseWitness witness;
    LineupSaving saving{{club.clubs, club.snapshots, witness}};
    bool wanted = true;
    // Left empty, no formation request is sent.
    std::optional<int> formation;
};
}

TEST_F(LineupSavingTest, AnOutdatedSquadIsReadBeforeAnybodySaysWhatToSave)
{
    formation = 8;
    EXPECT_TRUE(Save().Value());
    // The squad was just loaded, so no reading comes before "asked".
    EXPECT_THAT(club.server.calls, ElementsAre("asked", "formation", "squad", "get", "owned"));

    // One man has gone meanwhile, and one row for him would have all refused.
    club.server.owned.erase(33);
    club.server.club.Squad.pop_back();
    // Without this the saving would trust its old snapshot and send a row for the man who has
    // gone.
    club.snapshots.MarkOutdated();
    club.server.calls.clear();
    formation.reset();
    EXPECT_TRUE(Save().Value());
    EXPECT_THAT(club.server.calls, ElementsAre("get", "owned", "asked", "squad", "get", "owned"));
    EXPECT_THAT(witness.toasts, IsEmpty());

    wanted = false;
    club.server.calls.clear();
    const Result<bool> nothing = Save();
    EXPECT_TRUE(nothing.IsSuccess());
    // Having nothing to save is a success whose value is false, and it costs no request.
    EXPECT_FALSE(nothing.Value());
    EXPECT_THAT(club.server.calls, ElementsAre("asked"));
}

TEST_F(LineupSavingTest, ThePlayerHearsWhatWentWrong)
{
    club.server.refused = {"squad"};
    EXPECT_FALSE(Save().IsSuccess());
    EXPECT_EQ(witness.toasts.size(), 1);
    EXPECT_FALSE(club.snapshots.IsOutdated()) << "the formation may have been accepted";

    // Replaces the earlier refusal, so now the reading fails. The callback is then never asked,
    // since it would answer from an outdated squad.
    club.server.refused = {"get"};
    club.snapshots.MarkOutdated();
    club.server.calls.clear();
    EXPECT_FALSE(Save().IsSuccess());
    EXPECT_EQ(witness.toasts.size(), 2);
    EXPECT_THAT(club.server.calls, ElementsAre("get refused"));
}
