/*
 * Drives the squad snapshot against a fake club whose server can hold an answer back, refuse a
 * call, or do the work and lose the answer. The fixture loads the squad and then empties the call
 * record, so the calls a test finds there are its own. Tests overlap refreshes with changes and
 * outdated marks, advance the frames to let pending work go on, and then check which squad the
 * snapshot shows and whether it still counts as outdated.
 */
#include "tests/support/FakeClub.h"
#include "tests/support/Payments.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

/// What happens to the game's copy of the squad while answers overlap, are late or get lost.
struct SquadRoadTest : testing::Test
{
    SquadRoadTest()
    {
        // The flag has to be set before the load, because IsNew reads the loaded snapshot and not
        // the server.
        club.server.owned[31].IsNew = true;
        club.Load();
        club.server.calls.clear();
    }
    bool IsNew(int card) const { return club.snapshots.GetSnapshot()->IsNewByInstanceId().at(card); }
    int Captain() const
    {
        // The squad must have a captain, since the search result is read directly.
        const auto& squad = club.snapshots.GetSnapshot()->Club().Squad;
        return std::ranges::find(squad, true, &SquadMember::IsCaptain)->CardId;
    }
    FakeClub club;
};

TEST_F(SquadRoadTest, AnOlderRefreshNeverReplacesANewerOne)
{
    club.server.held.insert("owned");
    const auto older = club.snapshots.RefreshAsync({});
    // Gives the first refresh time to read the old captain; its call for the owned cards then
    // waits at the server while the captain changes.
    club.frames.Advance(0.05);
    Forget(club.clubs.SetCaptainAsync(11, {}));
    club.server.held.clear();
    EXPECT_TRUE(club.Get(club.snapshots.RefreshAsync({})).IsSuccess());
    EXPECT_EQ(Captain(), 11);
    int changes = 0;
    // Subscribed after the newer refresh, so the count covers just what the late answer would
    // raise.
    const Subscription counting = club.snapshots.Changed.Subscribe([&] { ++changes; });
    club.server.Release("owned");
    EXPECT_EQ(club.Get(older).Value(), club.snapshots.GetSnapshot()) << "who asked gets the newest one";
    EXPECT_EQ(Captain(), 11);
    EXPECT_EQ(changes, 0);
}

TEST_F(SquadRoadTest, WhatWasReadBeforeAChangeIsReadAgain)
{
    club.server.held.insert("owned");
    Forget(club.snapshots.RefreshAsync({}));
    club.frames.Advance(0.05);
    Forget(club.clubs.SetCaptainAsync(11, {}));
    // The refresh under way began before the change, so its answer cannot clear this mark. That is
    // why "get" and "owned" appear twice in the expected calls.
    club.snapshots.MarkOutdated();
    club.server.Release("owned");
    club.frames.Advance(0.1);
    EXPECT_EQ(Captain(), 11);
    EXPECT_FALSE(club.snapshots.IsOutdated());
    EXPECT_THAT(club.server.calls, ElementsAre("get", "owned", "captain", "get", "owned"));
}

TEST_F(SquadRoadTest, AnOutdatedSquadIsReadAnewByWhoNeedsItNext)
{
    // A loaded squad that is not outdated is served without asking the server.
    Forget(club.snapshots.EnsureLoadedAsync({}));
    EXPECT_THAT(club.server.calls, ElementsAre());
    club.snapshots.MarkOutdated();
    club.server.refused.insert("get");
    club.Load();
    EXPECT_TRUE(club.snapshots.GetSnapshot()) << "the old one serves on";
    EXPECT_TRUE(club.snapshots.IsOutdated());
    club.server.refused.clear();
    club.Load();
    EXPECT_FALSE(club.snapshots.IsOutdated());
}

TEST_F(SquadRoadTest, AfterAChangeTheSquadIsReadWhateverCameOfIt)
{
    const std::vector<int> sold{33};
    // The sale takes effect and only its answer goes missing. The caller still gets the network
    // error, while the refresh that follows finds 13 cards instead of 14.
    club.server.lost.insert("sell");
    EXPECT_TRUE(club.Get(club.snapshots.FollowAsync(club.ownedCards.SellAsync(sold, {}))).Error().IsNetwork());
    EXPECT_EQ(club.snapshots.GetSnapshot()->OwnedCardCount(), 13) << "he was sold, only the answer was lost";
    EXPECT_FALSE(club.snapshots.IsOutdated());
}

TEST_F(SquadRoadTest, WhatCannotBeReadAfterAChangeIsAskedForUntilItComes)
{
    Payments payments;
    SquadSnapshotService squad{club.clubs, club.ownedCards, club.playerCards, club.logger, &payments.facts};
    // Names the refresh to repeat when the squad could not be read; the five seconds below pass
    // without a call from the test.
    payments.facts.Keep(Fact::Squad, squad, &SquadSnapshotService::RefreshAsync);
    EXPECT_TRUE(club.Get(squad.RefreshAsync({})).IsSuccess());
    club.server.lost.insert("sell");
    club.server.refused.insert("get");
    const std::vector<int> sold{33};
    EXPECT_FALSE(club.Get(squad.FollowAsync(club.ownedCards.SellAsync(sold, {}))).IsSuccess());
    EXPECT_EQ(squad.GetSnapshot()->OwnedCardCount(), 14);
    club.server.refused.clear();
    club.frames.Advance(5);
    EXPECT_EQ(squad.GetSnapshot()->OwnedCardCount(), 13) << "nobody has opened anything for it";
}

TEST_F(SquadRoadTest, TheAnswerToAChangeIsTheSquadUntilItCanBeRead)
{
    club.server.refused.insert("get");
    // The refresh after the change is refused, so captain 11 can only come from the answer to the
    // change itself.
    EXPECT_TRUE(club.Get(club.snapshots.FollowAsync(club.clubs.SetCaptainAsync(11, {}))).IsSuccess());
    EXPECT_EQ(Captain(), 11);
    EXPECT_TRUE(club.Get(club.clubs.OptimizeLineupAsync({})).IsSuccess());
    EXPECT_EQ(club.snapshots.GetSnapshot()->Club().Squad.size(), 14u);
    EXPECT_TRUE(std::ranges::any_of(club.snapshots.GetSnapshot()->Club().Squad, [](const SquadMember& row) {
        return row.CardId == 31 && row.SquadStatus == SquadStatus::Xi;
    }));
    EXPECT_TRUE(club.snapshots.IsOutdated()) << "what it means for the cards is still to be read";
}

TEST_F(SquadRoadTest, CardsThatWereSeenStaySeen)
{
    club.server.held.insert("owned");
    Forget(club.snapshots.RefreshAsync({}));
    club.frames.Advance(0.05);
    EXPECT_TRUE(IsNew(31));
    // Marked while an answer asked for earlier is still on its way; that answer must not make the
    // card new again.
    club.snapshots.MarkSeen({31});
    club.server.Release("owned");
    club.frames.Advance(0.1);
    EXPECT_FALSE(IsNew(31));
}

TEST_F(SquadRoadTest, WhoLeavesDuringTheFirstLoadLeavesItToTheNext)
{
    FakeClub fresh;
    fresh.server.held = {"get", "formations"};
    CancellationSource first;
    int delivered = 0;
    const auto open = [&](const CancellationToken& token) {
        // The squad adds 1 and the formations add 10, so 11 means that each arrived once, for the
        // second visitor, and nothing reached the one who left.
        fresh.snapshots.Bind([&](const SquadSnapshot&) { ++delivered; }, token);
        fresh.formations.BindFormations([&](const auto&) { delivered += 10; }, token);
    };
    open(first.Token());
    first.Cancel();
    open({});
    fresh.server.Release("get");
    fresh.server.Release("formations");
    fresh.frames.Advance(0.1);
    EXPECT_EQ(delivered, 11);
}
