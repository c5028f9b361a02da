/*
 * Checks how a reward read from JSON becomes the items a player is shown, how two rewards add up
 * and which chest goes with a box level. Shown writes the items as one line, so their order,
 * amounts and images are compared together.
 */
#include "services/rewards/RewardItems.h"

#include <gtest/gtest.h>

namespace {
RewardBucket Read(const char* text)
{
    return ParseJson(QByteArray(text)).get<RewardBucket>();
}
/// "coin 500, P1 x3 [x.png], box2 x3"
std::string Shown(const RewardBucket& bucket)
{
    QStringList lines;
    for (const RewardItem& item : RewardItems().From(bucket))
        lines << (item.Kind == RewardItemKind::Currency ? item.WalletKey + ' ' + QString::number(item.Amount)
                  : item.Kind == RewardItemKind::Pack
                      ? QStringLiteral("%1 x%2 [%3]").arg(item.PackCode).arg(item.Amount).arg(item.PackImageUrl)
                      : QStringLiteral("box%1 x%2").arg(item.LuckyBoxLevel).arg(item.Amount));
    return lines.join(", ").toStdString();
}
}

TEST(RewardItemsTest, ARewardShowsEachThingOnceAndNothingThatCountsNothing)
{
    // Currencies come in a fixed order, not that of the JSON, and amounts of zero or less vanish.
    // In the third case the single P1 counts as one and joins the listed P1 to make x2, while the
    // level 2 boxes add up to 1 + 2 = 3. An empty code still makes a pack if "pack" is there; an
    // image alone with a count of 0 does not.
    const std::pair<const char*, const char*> cases[] = {
        {"{}", ""},
        {R"({"health_point":2,"coin":5,"energy":1,"stamina_point":3,"token":-4,"money":0,"packs":null})",
         "coin 5, energy 1, stamina 3, health 2"},
        {R"({"coin":500,"pack":"P1","packs":[{"code":"P1","count":1,"imageUrl":"x"},{"code":"P2","count":0}],
             "luckyBoxes":[{"level":2,"count":1},{"level":2,"count":2},{"level":1,"count":1},{"level":0,"count":9}]})",
         "coin 500, P1 x2 [x], box2 x3, box1 x1"},
        {R"({"pack":"","packImageUrl":"y","packs":[{"code":"A","count":2}]})", " x1 [y], A x2 []"},
        {R"({"packImageUrl":"y","packCount":0})", ""},
    };
    for (const auto& [bucket, shown] : cases)
        EXPECT_EQ(Shown(Read(bucket)), shown) << bucket;
}

TEST(RewardItemsTest, TwoRewardsBecomeOne)
{
    const RewardBuckets buckets;
    const RewardBucket match =
        Read(R"({"coin":5,"money":5,"pack":"A","packImageUrl":"x","luckyBoxes":[{"level":1,"count":1}]})");
    const RewardBucket daily =
        Read(R"({"money":-2,"packs":[{"code":"A","count":2}],"luckyBoxes":[{"level":1,"count":1}]})");
    EXPECT_EQ(buckets.Combine({}, daily), daily);
    EXPECT_EQ(buckets.Combine(match, {}), match);
    const std::optional<RewardBucket> both = buckets.Combine(match, daily);
    // Money is 5 - 2 = 3, pack A is 1 + 2 = 3 and keeps the image of the one that has it. A
    // currency that neither side names stays unset instead of becoming 0.
    EXPECT_EQ(Shown(*both), "coin 5, money 3, A x3 [x], box1 x2");
    EXPECT_FALSE(both->Token);
}

TEST(RewardItemsTest, EveryLevelHasAChest)
{
    const LuckyBoxArt art({"wood", "iron", "gold"});
    // Levels count from 1, and those outside the list take the nearest end.
    EXPECT_EQ(art.ChestFor(-3), "wood");
    EXPECT_EQ(art.ChestFor(2), "iron");
    EXPECT_EQ(art.ChestFor(99), "gold");
}
