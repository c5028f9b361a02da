/*
 * Checks the arithmetic behind the show without a page or a window: easing curves, springs, the
 * places of the stars and the colour filters of the hall. The tests share one set of curves and
 * settings with their default values, so changing a default can move the results expected here.
 */
#include "ui/luckybox/animation/LuckyBoxSettings.h"

#include <gtest/gtest.h>

namespace {
const LuckyBoxCurves curves;
const LuckyBoxSettings settings;
}

TEST(LuckyBoxCurvesTest, EveryCurveStaysOnItsWay)
{
    for (const auto& curve : {curves.easeOut, curves.easeIn, curves.easeInOut})
    {
        // Outside 0 to 1 a curve holds its end values exactly.
        EXPECT_EQ(LuckyBoxCurves::Bezier(curve, -0.5F), 0);
        EXPECT_EQ(LuckyBoxCurves::Bezier(curve, 0), 0);
        EXPECT_EQ(LuckyBoxCurves::Bezier(curve, 1), 1);
        EXPECT_EQ(LuckyBoxCurves::Bezier(curve, 7), 1);
        float last = 0;
        for (int i = 1; i < 200; ++i)
        {
            // There and back: SolveT finds the parameter that belongs to x, and Cubic must lead
            // from it to x again. The curve may also not turn back on its way.
            const float x = float(i) / 200, t = LuckyBoxCurves::SolveT(curve.X1, curve.X2, x);
            EXPECT_NEAR(LuckyBoxCurves::Cubic(curve.X1, curve.X2, t), x, 1e-5);
            const float now = LuckyBoxCurves::Bezier(curve, x);
            EXPECT_GE(now, last);
            last = now;
        }
    }
    EXPECT_GT(curves.EaseOut(0.5), 0.9);
    EXPECT_LT(curves.EaseIn(0.5), 0.3);
    EXPECT_NEAR(curves.EaseInOut(0.5), 0.5, 1e-4);
    EXPECT_EQ(curves.Prog(3, 1, 2, LuckyBoxEase::In), 1);
    // The last number is an end and not a length: (1.25 - 1) / (2 - 1) = 0.25. As a length, 2
    // would give 0.125.
    EXPECT_EQ(curves.Prog(1.25, 1, 2, LuckyBoxEase::InOut), curves.EaseInOut(0.25));
}

TEST(LuckyBoxCurvesTest, ASpringSwingsBeyondItsGoalAndComesToRest)
{
    for (const LuckyBoxSpring& spring :
         {settings.squashSpring, settings.swapSpring, settings.landSpring, settings.cardSpring})
    {
        EXPECT_EQ(LuckyBoxCurves::Spring(spring, 0), 0);
        float most = 0;
        // Looks for the peak in steps of 0.005 seconds. It must pass the goal by 10 to 40 percent.
        for (double t = 0; t < 1; t += 0.005)
            most = std::max(most, LuckyBoxCurves::Spring(spring, t));
        EXPECT_GT(most, 1.1F);
        EXPECT_LT(most, 1.4F);
        EXPECT_NEAR(LuckyBoxCurves::Spring(spring, 3), 1, 1e-4);
    }
}

TEST(LuckyBoxCurvesTest, StarsMakeRoomForEachOther)
{
    // Up to three stars share a row at middle height, centred on 0. With four, the last one is in
    // the middle of the bottom row; with five, it is in the top row, half a space to the right.
    const double one = settings.starSpacing, middle = (settings.starTopY + settings.starBottomY) / 2;
    EXPECT_EQ(settings.StarPosition(1, 0), QPointF(0, middle));
    EXPECT_EQ(settings.StarPosition(2, 1), QPointF(one / 2, middle));
    EXPECT_EQ(settings.StarPosition(3, 0), QPointF(-one, middle));
    EXPECT_EQ(settings.StarPosition(3, 2), QPointF(one, middle));
    EXPECT_EQ(settings.StarPosition(4, 3), QPointF(0, settings.starBottomY));
    EXPECT_EQ(settings.StarPosition(5, 4), QPointF(one / 2, settings.starTopY));
    // Levels count from 1 and tiers from 0. Levels outside the range go to the nearest tier.
    EXPECT_EQ(settings.TierOf(-2), 0);
    EXPECT_EQ(settings.TierOf(1), 0);
    EXPECT_EQ(settings.TierOf(9), 4);
}

TEST(LuckyBoxCurvesTest, TheHallTakesTheColoursOfTheChest)
{
    QImage gold(1, 1, QImage::Format_RGB32);
    gold.setPixelColor(0, 0, QColor::fromHsv(40, 200, 180));
    const auto turned = [&](int tier) {
        return TierHall::Filtered(gold, settings.tierFilters[std::size_t(tier)]).pixelColor(0, 0);
    };
    // The last tier must leave the pixel as it is. The others are told by their colour: tier 1,
    // for example, takes the hue from 40 to about 117, with some room for rounding.
    EXPECT_EQ(turned(4), gold.pixelColor(0, 0));
    EXPECT_LT(turned(0).saturation(), 30);
    EXPECT_NEAR(turned(1).hue(), 117, 3);
    EXPECT_NEAR(turned(2).hue(), 217, 3);
    EXPECT_NEAR(turned(3).hue(), 263, 3);
    EXPECT_NEAR(turned(2).value(), 189, 2);
}
