/*
 * Checks how the time left in a quest cycle is worked out and worded.
 */
#include "services/quests/QuestTimes.h"
#include "foundation/time/UnixTime.h"

#include <gtest/gtest.h>

TEST(QuestTimesTest, RemainingTimeIsAClockOrItsLargestUnit)
{
    constexpr int minute = 60, hour = 60 * minute;
    // Days and hours are rounded down, so 77 hours give 3 days. Minutes are rounded up and never
    // fall below one: 90 s give 2, 3541 s give 60, and 0 s still give 1.
    const struct
    {
        double remaining;
        const char* clock;
        const char* unit;
    } cases[] = {
        {26 * hour + 3 * minute + 4, "26:03:04", "1 روز"},
        {77 * hour, "77:00:00", "3 روز"},
        {24 * hour - minute, "23:59:00", "23 ساعت"},
        {59 * minute + 1, "00:59:01", "60 دقیقه"},
        {90, "00:01:30", "2 دقیقه"},
        {10, "00:00:10", "1 دقیقه"},
        {0, "00:00:00", "1 دقیقه"},
    };
    for (const auto& [remaining, clock, unit] : cases)
    {
        EXPECT_EQ(DailyRewardTimeFormatter::FormatClock(remaining), clock);
        EXPECT_EQ(MonthlyQuestsTimeFormatter::FormatLargestUnit(remaining), unit);
    }
}

TEST(QuestTimesTest, WhatIsOverHasNoTimeLeft)
{
    FrameLoop frames;
    // Pins the clock, so that no time passes between taking now and measuring against it.
    frames.SetWallTime(1'800'000'000'000);
    const QDateTime now = UnixTime::FromUnixMs(UnixTime::NowMs());
    EXPECT_EQ(CycleTimeFormatter::Remaining(now.addSecs(-5)), 0);
    EXPECT_EQ(CycleTimeFormatter::Remaining(now.addSecs(90)), 90);
}
