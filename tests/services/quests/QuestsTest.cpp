/*
 * Checks how quest chains are read and claimed, first through the service against a scripted game
 * server and then with the built-in sample data. Whether a quest can be claimed is derived from
 * its two times, completed and claimed.
 */
#include "services/quests/QuestsApiDummy.h"
#include "tests/support/ScriptedServer.h"

#include <gtest/gtest.h>

namespace {
struct QuestsTest : testing::Test
{
    ScriptedServer server;
    QuestsGameServerApi api{server.services, server.paid};
    QuestsService quests{api, server.facts};
};
}

TEST_F(QuestsTest, AChainIsReadInItsOrderAndItsStatesFollowFromTheTimes)
{
    // The quests arrive as c, a, b with the order 3, 1, 2, so reading them in sequence would fail.
    // c has 9 of 2 done but no completion time, and therefore cannot be claimed.
    server.answers["quests_get_chain"] = R"({"chainType":"monthly","quests":[
        {"questCode":"c","orderIndex":3,"targetCount":2,"progressCount":9,"completedAt":null,"claimedAt":null},
        {"questCode":"a","orderIndex":1,"completedAt":"2026-01-20T10:00:00Z","periodKey":"2026-01"},
        {"questCode":"b","orderIndex":2,"completedAt":"2026-01-20T10:00:00Z","claimedAt":"2026-01-21T10:00:00Z",
         "rewardBucket":{"coin":5}}],"cycleEndsAt":"2026-02-01T00:00:00Z"})";
    const ChainStatus chain = server.Get(quests.GetChainAsync("monthly", {})).Value();
    EXPECT_EQ(server.Requests("quests_get_chain"), QList<QByteArray>{R"({"chainType":"monthly"})"});
    const std::vector<QuestStatus> shown = chain.InOrder();
    ASSERT_EQ(shown.size(), 3U);
    EXPECT_EQ(shown[0].QuestCode + shown[1].QuestCode + shown[2].QuestCode, "abc");
    EXPECT_TRUE(shown[0].IsClaimable() && !shown[0].IsClaimed());
    EXPECT_TRUE(!shown[1].IsClaimable() && shown[1].IsClaimed());
    EXPECT_TRUE(!shown[2].IsClaimable() && !shown[2].IsClaimed()) << "whatever its counts say";
    EXPECT_TRUE(chain.HasClaimable());
    // Midnight UTC on the first of February 2026, in seconds.
    EXPECT_EQ(chain.CycleEndsAt->toSecsSinceEpoch(), 1769904000);

    // A null list and a missing end must both be accepted: the chain is still read, only without
    // an end.
    server.answers["quests_get_chain"] = R"({"chainType":"onboarding","quests":null})";
    EXPECT_FALSE(server.Get(quests.GetChainAsync("onboarding", {})).Value().CycleEndsAt);
}

TEST_F(QuestsTest, AClaimNamesItsPeriodOnlyWhenThereIsOne)
{
    server.answers["quests_claim"] = R"({"questCode":"a","claimedAt":"2026-01-21T08:00:00Z","rewardBucket":{"coin":5},
        "balances":{"coin":7,"energy":{"value":6,"cap":6}}})";
    const ClaimResponse claimed = server.Get(quests.ClaimAsync("a", "2026-01", {})).Value();
    EXPECT_EQ(claimed.RewardBucket->Coin, 5);
    // Without a period the field is left out of the request altogether, not sent as null.
    EXPECT_TRUE(server.Get(quests.ClaimAsync("a", {}, {})).IsSuccess());
    EXPECT_EQ(server.Requests("quests_claim"),
              (QList<QByteArray>{R"({"questCode":"a","periodKey":"2026-01"})", R"({"questCode":"a"})"}));
}

TEST_F(QuestsTest, TheSampleQuestsCanBeClaimed)
{
    QuestsApiDummy sample;
    const auto chain = [&](const char* type) { return server.Get(sample.GetChain(type, {}), 0.3).Value(); };
    // "daily" is not a chain that the sample knows, unlike "daily_match" below, so it gets the
    // four first steps.
    EXPECT_EQ(chain("daily").Quests.size(), 4U) << "an unknown chain has the first steps";
    EXPECT_TRUE(chain("monthly").InOrder()[0].IsClaimable());
    EXPECT_EQ(server.Get(sample.Claim("MONTHLY_OPEN_PACKS_30", {}, {}), 0.3).Value().RewardBucket->Pack, "PKG_QST_1");
    // The sample remembers the claim above, so the same chain now has nothing left to claim.
    EXPECT_FALSE(chain("monthly").HasClaimable());
    // A refused claim comes back as a failed result, and the quest stays unclaimed, as the last
    // check shows.
    EXPECT_FALSE(server.Get(sample.Claim("DAILY_MATCH_2", {}, {}), 0.3).IsSuccess());
    const ChainStatus matches = chain("daily_match");
    EXPECT_EQ(matches.Quests.size(), 5U);
    EXPECT_TRUE(matches.Quests[0].IsClaimed() && !matches.Quests[1].IsClaimed());
}
