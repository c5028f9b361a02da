/*
 * Checks how the time left until a reward or quest deadline is computed and written, both as a
 * clock and as its largest unit.
 */
#include "ui/common/QuestTimeFormatters.h"
#include "engine/frames/FrameLoop.h"
#include "foundation/time/UnixTime.h"

#include <gtest/gtest.h>

TEST(QuestTimeFormattersTest, RemainingTimeIsAClockOrItsLargestUnit)
{
    using namespace std::chrono_literals;
    // The clock's hours run past 24 instead of turning into days. Days and hours round down, so 77
    // hours give 3 days, but minutes round up: 90 seconds give 2, and even zero gives 1.
    const struct
    {
        std::chrono::seconds remaining;
        const char* clock;
        const char* unit;
    } cases[] = {
        {26h + 3min + 4s, "26:03:04", "1 روز"},
        {77h, "77:00:00", "3 روز"},
        {24h - 1min, "23:59:00", "23 ساعت"},
        {59min + 1s, "00:59:01", "60 دقیقه"},
        {90s, "00:01:30", "2 دقیقه"},
        {10s, "00:00:10", "1 دقیقه"},
        {0s, "00:00:00", "1 دقیقه"},
    };
    for (const auto& [remaining, clock, unit] : cases)
    {
        EXPECT_EQ(DailyRewardTimeFormatter::FormatClock(remaining), clock);
        EXPECT_EQ(MonthlyQuestsTimeFormatter::FormatLargestUnit(remaining), unit);
    }
}

TEST(QuestTimeFormattersTest, WhatIsOverHasNoTimeLeft)
{
    FrameLoop frames;
    frames.SetWallTime(1'800'000'000'000);
    const QDateTime now = UnixTime::FromUnixMs(UnixTime::NowMs());
    // A deadline five seconds past gives zero, not minus five.
    EXPECT_EQ(DailyRewardTimeFormatter::Remaining(now.addSecs(-5)).count(), 0);
    EXPECT_EQ(MonthlyQuestsTimeFormatter::Remaining(now.addSecs(90)).count(), 90);
}
