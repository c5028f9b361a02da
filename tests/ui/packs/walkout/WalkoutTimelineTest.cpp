/*
 * Checks how a timeline turns moments of the whole show into positions of a shifted one, and what
 * a skip runs or drops. The skip test wraps `GoTo` in the gate's `Begin` and `End`, which is how
 * the timeline learns where the jump leads. The schedule tests then take beats out of the show and
 * compare the remaining checkpoints with the full ones.
 */
#include "ui/packs/walkout/WalkoutTimeline.h"
#include "engine/frames/FrameLoop.h"
#include "ui/packs/walkout/WalkoutSchedule.h"

#include <gtest/gtest.h>

TEST(WalkoutTimelineTest, AShiftNeverLeadsBeforeTheBeginning)
{
    FrameLoop frames;
    WalkoutSkipGate gate;
    const WalkoutTimeline timeline(Sequence(), gate, -4);
    EXPECT_DOUBLE_EQ(timeline.Position(2), 0);
    EXPECT_DOUBLE_EQ(timeline.Position(6.5), 2.5);
    // A further shift adds to the first: -4 + 1 = -3, so 6.5 becomes 3.5.
    EXPECT_DOUBLE_EQ(timeline.Shifted(1).Position(6.5), 3.5);
}

TEST(WalkoutTimelineTest, ASkipDropsTheEffectsThatItLeavesBehind)
{
    FrameLoop frames;
    WalkoutSkipGate gate;
    Sequence show;
    const WalkoutTimeline timeline(show, gate, 0);
    std::vector<double> effects, calls;
    double value = 0;
    for (const double at : {1.0, 3.4, 3.45, 3.75, 5.0})
    {
        timeline.Effect(at, [&effects, at] { effects.push_back(at); });
        timeline.Call(at, [&calls, at] { calls.push_back(at); });
    }
    timeline.Float(
        2, 1, 7, 9, [&](double now) { value = now; }, QEasingCurve::Linear);
    frames.Advance(0.5);
    gate.Begin(3.75);
    show.GoTo(3.75);
    gate.End();
    // The skip leads from 0.5 to 3.75. The effect at 3.45 lies 0.3 before the target and still
    // runs, the one at 3.4 lies 0.35 before it and is dropped. Calls have no such limit, because
    // later beats build on what they set.
    EXPECT_EQ(effects, (std::vector<double>{3.45, 3.75}));
    EXPECT_EQ(calls, (std::vector<double>{1.0, 3.4, 3.45, 3.75}));
    EXPECT_DOUBLE_EQ(value, 9) << "motions land where they would have ended";
    frames.Advance(1.5);
    EXPECT_EQ(effects.size(), 3u) << "without a skip every effect runs";

    // Placed at 0, but meant for 2 seconds before: that is what the gate goes by.
    Sequence early;
    // The shift would put it at -2. Judged by its place at 0 it would be just 0.1 behind the
    // target, would run and would empty the list.
    WalkoutTimeline(early, gate, -4).Effect(2, [&] { effects.clear(); });
    gate.Begin(0.1);
    early.GoTo(0.1);
    gate.End();
    EXPECT_EQ(effects.size(), 3u);
}

TEST(WalkoutTimelineTest, WhatCannotBeSeenIsNotDrawn)
{
    VisualElement light;
    WalkoutTimeline::SetAlpha(&light, 0.001);
    EXPECT_FALSE(light.IsActive());
    WalkoutTimeline::SetAlpha(&light, 0.0011);
    EXPECT_TRUE(light.IsActive());
}

TEST(WalkoutTimelineTest, TapsLeadFromBeatToBeat)
{
    const WalkoutSchedule::Times times;
    const WalkoutSchedule whole;
    EXPECT_EQ(whole.Checkpoints(), (std::vector<double>{1.21, 2.46, 3.75, 5.0, 6.46, 7.42, 10.0}));
    // A checkpoint a hair ahead counts as reached: at 1.205 the next is not 1.21 but 2.46, and at
    // 9.995 none is left, hence -1.
    for (const auto& [position, index] :
         {std::pair(0.5, 0), std::pair(1.205, 1), std::pair(7.0, 5), std::pair(9.98, 6), std::pair(9.995, -1)})
        EXPECT_EQ(whole.NextCheckpointIndex(position), index) << position;
    EXPECT_DOUBLE_EQ(whole.InWholeShow(3.75), 3.75);

    const auto duplicate = WalkoutSchedule::ForDuplicate(times, 2.46);
    // The card's beats move from 6.46 to 2.46, so 7.42 becomes 3.42 and 10 becomes 6.
    const std::vector<double> wanted{1.21, 2.46, 3.42, 6.0};
    ASSERT_EQ(duplicate.Checkpoints().size(), wanted.size());
    for (std::size_t i = 0; i < wanted.size(); ++i)
        EXPECT_NEAR(duplicate.Checkpoints()[i], wanted[i], 1e-9);
    EXPECT_NEAR(duplicate.CardShift(), -4, 1e-9);
    EXPECT_DOUBLE_EQ(duplicate.InWholeShow(6), 6) << "its music runs on";
}

TEST(WalkoutTimelineTest, AMissingPictureLeavesNoGap)
{
    struct Case
    {
        std::array<bool, 3> pictures;
        std::vector<double> checkpoints;
        double position, inWholeShow;
    };
    // Without the second picture its beat from 3.75 to 5.0 falls out, and what follows comes 1.25
    // earlier: 6.46 becomes 5.21. Position 3.75 then stands for 5.0 of the whole show. Positions
    // before the first cut stay as they are, like 2.0 in the last case.
    const Case cases[] = {
        {{true, false, true}, {1.21, 2.46, 3.75, 5.21, 6.17, 8.75}, 3.75, 5.0},
        {{false, true, true}, {1.21, 2.46, 3.71, 5.17, 6.13, 8.71}, 2.46, 3.75},
        {{true, true, false}, {1.21, 2.46, 3.75, 5.0, 5.96, 8.54}, 5.0, 6.46},
        {{false, false, false}, {1.21, 2.46, 3.42, 6.0}, 3.0, 7.0},
        {{false, false, true}, {1.21, 2.46, 3.92, 4.88, 7.46}, 2.0, 2.0},
    };
    for (const Case& c : cases)
    {
        const WalkoutSchedule schedule(WalkoutSchedule::Times(), c.pictures);
        ASSERT_EQ(schedule.Checkpoints().size(), c.checkpoints.size());
        for (std::size_t i = 0; i < c.checkpoints.size(); ++i)
            EXPECT_NEAR(schedule.Checkpoints()[i], c.checkpoints[i], 1e-9);
        EXPECT_NEAR(schedule.InWholeShow(c.position), c.inWholeShow, 1e-9);
    }
}
