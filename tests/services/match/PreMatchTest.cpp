/*
 * Checks two things met on the way into a match: the server's verdict on the squad, read from JSON
 * with its words turned into enum values, and the line of tips shown while a match is sought. The
 * first is a plain parse. The second runs on a FrameLoop that the test steps by hand, gathering
 * the tips in a list.
 */
#include "services/match/PreMatch.h"
#include "engine/frames/FrameLoop.h"
#include "services/match/MatchMakingService.h"
#include "tests/support/FakeConfig.h"

#include <gtest/gtest.h>

TEST(PreMatchTest, AVerdictReadsWithAllThatMayBeMissing)
{
    const PreMatchState state = ParseJson(QByteArray(R"({"readiness": 61.5, "band": "good",
        "canStart": true, "checks": [{"code": "tired", "passed": false, "text": "خسته", "severity": "warning",
        "fix": {"kind": "restore_stamina", "currency": "stamina_point", "cost": 4}}, {"code": "contract",
        "passed": true, "text": "", "fix": null}], "bannedInstanceIds": [12], "later": 1})"))
                                    .get<PreMatchState>();
    EXPECT_FLOAT_EQ(state.Readiness, 61.5f);
    EXPECT_FALSE(state.Issues);
    EXPECT_FALSE(state.NaturalRecoveryAt);
    ASSERT_EQ(state.Checks->size(), 2u);
    EXPECT_EQ(state.Checks->front().Fix->Cost, 4);
    // A fix written as null reads like one that is not there.
    EXPECT_FALSE(state.Checks->back().Fix);
    EXPECT_EQ(state.BannedInstanceIds, std::vector<qint64>{12});

    const PreMatchVocabulary words;
    EXPECT_EQ(words.BandOf(state.Band), ReadinessBand::Good);
    EXPECT_EQ(words.BandOf("splendid"), ReadinessBand::Unknown);
    EXPECT_EQ(words.TryCurrencyOf("money"), std::nullopt) << "coins are no kit";
}

TEST(MatchMakingServiceTest, TipsOfItsKindFollowEachOtherWithoutRepeating)
{
    FrameLoop frames;
    FakeConfig config;
    SeededRandom random(3);
    MatchMakingService tips(config.service, random, config.logger, SplashHintType::Matchmaking);
    QStringList told;
    const auto tell = [&](const QString& tip) { told << tip; };
    CancellationSource page;
    tips.StartMessageUpdates(tell, 2, page.Token());
    EXPECT_EQ(told, QStringList{""}) << "nothing is configured";
    config.Set(R"({"splash":{"hints":[null,{"message":"start","weight":9},{"message":"a","weight":9,"type":1},
                                      {"message":"b","weight":1,"type":1},{"message":"half","weight":9,"type":2}]}})");
    // 2.01 is just over the interval of 2, so each step tells one tip; with the empty one before
    // them that makes 9.
    for (int i = 0; i < 8; ++i)
        frames.Update(2.01);
    page.Cancel();
    frames.Update(5);
    EXPECT_EQ(told.size(), 9);
    // Starts at 2, since told[0] is the empty text and told[1] has no tip before it. Only a and b
    // are of type 1, so without repeats they must alternate in spite of their weights.
    for (int i = 2; i < told.size(); ++i)
        EXPECT_EQ(told[i], told[i - 1] == "a" ? "b" : "a");

    told.clear();
    tips.StartMessageUpdates(tell, 0, {});
    frames.Update(9);
    EXPECT_EQ(told.size(), 1) << "without an interval the first one stays";
}
