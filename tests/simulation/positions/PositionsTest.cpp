/*
 * Checks how position codes, the position list, formations and the strength of a player out of
 * position are worked out. The first two tests turn the server's codes into the game's own, first
 * one by one and then through the mapper that builds a whole configuration. The third reads a
 * formation from JSON and writes it back. The last two feed the calculator small cases whose
 * results can be worked out by hand.
 */
#include "simulation/positions/FormationModel.h"
#include "simulation/positions/PositionAffinityCalculator.h"
#include "simulation/positions/PositionConfig.h"

#include <gtest/gtest.h>

using enum PositionCode;

TEST(PositionsTest, ServerCodesAreExact)
{
    EXPECT_EQ(PositionCodeMap::TryFromServer("CBR"), CB);
    EXPECT_EQ(PositionCodeMap::TryFromServer("LWF"), ST);
    EXPECT_EQ(PositionCodeMap::TryFromServer("AMF-L"), CM);
    // The match is exact: lower case, codes outside the table and empty strings yield no value
    // rather than a nearest guess.
    for (const char* unknown : {"cbr", "LWB", "LM", ""})
        EXPECT_FALSE(PositionCodeMap::TryFromServer(unknown)) << unknown;
    EXPECT_FALSE(PositionCodeMap::TryFromServer(QString()));
}

TEST(PositionsTest, OfServerCodesWithOneMeaningTheFirstDecides)
{
    // Five entries leave three. DMF-L means the same position as the CMF-M before it and is
    // dropped, and LWB is unknown. The category "def" in lower case is not recognised, so that
    // entry falls back to Midfielder.
    const auto server = ParseJson(QStringLiteral(R"({"gridRows": 5, "gridCols": 6, "positions": [
        {"code": "CMF-M", "row": 1, "col": 2, "label": "Mid", "category": "MID"},
        {"code": "DMF-L", "category": "DEF"},
        {"code": "LWB", "category": "DEF"},
        {"code": "CBL", "label": "Centre", "category": "def"},
        {"code": "GK", "category": "GK"}]})"))
                            .get<ServerPositionConfig>();
    const PositionConfig config = PositionConfigMapper::FromServer(server);
    EXPECT_EQ(config.Grid.Row, 5);
    EXPECT_EQ(config.Grid.Col, 6);
    ASSERT_EQ(config.Positions.size(), 3u);
    EXPECT_EQ(config.Positions[0].Code, CM);
    EXPECT_EQ(config.Positions[0].DisplayName, "CM");
    EXPECT_EQ(config.Positions[0].Category, PositionCategory::Midfielder);
    EXPECT_EQ(config.Positions[1].Category, PositionCategory::Midfielder); // Words are exact too.
    EXPECT_EQ(config.Positions[2].Category, PositionCategory::Goalkeeper);
    EXPECT_TRUE(PositionConfigMapper::FromServer({}).Positions.empty());
}

TEST(PositionsTest, AFormationTravelsAsJson)
{
    const auto formation =
        ParseJson(QStringLiteral(R"({"id": 7, "displayName": "4-4-2", "slots": [{"code": 7, "x": 0.5, "y": 0.882}]})"))
            .get<FormationModel>();
    EXPECT_EQ(formation.Id, 7);
    ASSERT_EQ(formation.Slots.size(), 1u);
    EXPECT_EQ(formation.Slots[0].Code, ST);
    EXPECT_FLOAT_EQ(formation.Slots[0].Y, 0.882f);
    EXPECT_EQ(Json(formation)["slots"][0]["code"], 7);
}

TEST(PositionsTest, APlayerLosesByTheDistanceToHisNearestPosition)
{
    struct Case
    {
        int overall;
        PositionCode slot;
        std::vector<PositionCode> preferred;
        PositionPenalty expected;
    };
    // The expected values are percent lost, points lost and what remains. The nearest preferred
    // position counts, and without any preference nothing is lost. For 80 in CB with CM the loss
    // is 15 percent, 12 points, which leaves 68. Points are rounded to the nearest whole, halves
    // upwards: 5 percent of 50 is 2.5 and costs 3, while 5 percent of 9 is 0.45 and costs nothing.
    const Case cases[] = {
        {80, CB, {CM}, {15, 12, 68}},       {75, GK, {ST}, {60, 45, 30}},
        {75, CB, {GK}, {60, 45, 30}},       {70, LB, {CB, LM}, {5, 4, 66}}, // 3.5 points
        {50, LB, {RB}, {5, 3, 47}},                                         // 2.5 points: halves count
        {9, LB, {RB}, {5, 0, 9}},           {85, GK, {CM}, {60, 51, 34}},
        {70, ST, {GK, CM, ST}, {0, 0, 70}}, {70, GK, {}, {0, 0, 70}},
    };
    const PositionAffinityCalculator calculator;
    for (const Case& c : cases)
        EXPECT_EQ(calculator.Evaluate(c.overall, c.slot, c.preferred), c.expected)
            << c.overall << " in " << int(c.slot);
}

TEST(PositionsTest, OnlyWholeLostPointsTakeTheExtraScore)
{
    const PositionAffinityCalculator calculator;
    EXPECT_EQ(calculator.ZeroIfOutOfPosition(3, 0), 3);
    EXPECT_EQ(calculator.ZeroIfOutOfPosition(3, 1), 0);
    EXPECT_EQ(calculator.NetAdditionalScore(3, 0), 3);
    EXPECT_EQ(calculator.NetAdditionalScore(3, 4), -4);
    EXPECT_EQ(calculator.EffectiveOverall(80, 3, 0), 83);
    EXPECT_EQ(calculator.EffectiveOverall(80, 3, 4), 76);
    EXPECT_EQ(calculator.Aggregate({}), TeamStrength());
    // The total without losses is 80 + (59 + 11) = 150; with 3 extra and 11 lost, 142 remain.
    EXPECT_EQ(calculator.Aggregate({{0, 0, 80, 3}, {15, 11, 59, 0}}), (TeamStrength{150, 3, 11, 142}));
}
