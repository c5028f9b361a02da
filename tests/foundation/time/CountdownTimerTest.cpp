/*
 * Checks a countdown that ticks once a second, measures what is left by the clock and reports its
 * end once, and then the texts and numbers made from durations. Listen collects the seconds left
 * and the completions, and the tests move the frame loop or its wall clock by hand. Listeners have
 * to be linked before Start, because the first tick is raised inside it.
 */
#include "foundation/time/CountdownTimer.h"
#include "foundation/time/UnixTime.h"

#include <gtest/gtest.h>

namespace {
using Seconds = CountdownTimer::Duration;

struct CountdownTimerTest : testing::Test
{
    FrameLoop frames;
    std::vector<double> ticks;
    int completed = 0;
    Subscriptions links;

    void Listen(CountdownTimer& timer)
    {
        links += timer.OnTick.Subscribe([this](Seconds left) { ticks.push_back(left.count()); });
        links += timer.OnCompleted.Subscribe([this] { ++completed; });
    }
};
}

TEST_F(CountdownTimerTest, TicksAtOnceEverySecondAndAtTheEnd)
{
    CountdownTimer timer(Seconds(2.5));
    Listen(timer);
    timer.Start();
    EXPECT_EQ(ticks, std::vector<double>{2.5});
    // The 2.5 seconds are over by now, but the end is noticed at a tick, and ticks are a second
    // apart. The third one falls at 3 seconds, between this check and the next.
    frames.Advance(2.9);
    EXPECT_EQ(completed, 0);
    frames.Advance(0.2);
    EXPECT_EQ(ticks, (std::vector<double>{2.5, 1.5, 0.5, 0}));
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(timer.IsRunning());
}

TEST_F(CountdownTimerTest, WhatThePhoneSleepsThroughCounts)
{
    frames.SetWallTime(1000);
    CountdownTimer timer(Seconds(100));
    Listen(timer);
    timer.Start();
    // The clock jumps by 60 seconds. With the next tick, about a second later, 61 of the 100
    // seconds are gone and 39 are left.
    frames.SetWallTime(61000); // No frame has passed.
    frames.Advance(1.1);
    EXPECT_NEAR(ticks.back(), 39, 0.1);
    // Now 199 seconds lie behind the start. What is left stops at exactly 0 instead of going
    // negative, and completion is told once.
    frames.SetWallTime(200000);
    frames.Advance(1.1);
    EXPECT_EQ(ticks.back(), 0);
    EXPECT_EQ(completed, 1);
}

TEST_F(CountdownTimerTest, LateFramesCostASecondNowAndThenAndNeverAFraction)
{
    frames.SetWallTime(1000);
    CountdownTimer timer(Seconds(120));
    Listen(timer);
    timer.Start();
    // A second needs 34 of these frames, which is 1.02 seconds. The delay adds up to a whole
    // second after 50 ticks (50 * 0.02), so now and then the number falls by 2, which the check
    // below allows.
    for (int i = 0; i < 4040; ++i) // 121.2 seconds; each tick comes 0.02 late.
        frames.Update(0.03);
    EXPECT_EQ(completed, 1);
    for (std::size_t i = 1; i < ticks.size(); ++i)
    {
        EXPECT_EQ(ticks[i], std::floor(ticks[i]));
        EXPECT_LE(ticks[i - 1] - ticks[i], 2);
    }
}

TEST_F(CountdownTimerTest, AStoppedOrRestartedCountdownNeverCompletes)
{
    CountdownTimer timer(Seconds(2));
    Listen(timer);
    timer.Start();
    frames.Advance(1.5);
    // Starting again while running begins from the full 2 seconds. The old run would have ended at
    // 2 seconds and the new one at 3.5, but Stop comes at 3.
    timer.Start();
    frames.Advance(1.5);
    EXPECT_EQ(ticks, (std::vector<double>{2, 1, 2, 1}));
    timer.Stop();
    frames.Advance(5);
    EXPECT_EQ(completed, 0);
    EXPECT_EQ(ticks.size(), 4u);
}

TEST_F(CountdownTimerTest, AListenerMayDestroyTheTimer)
{
    auto timer = std::make_unique<CountdownTimer>(Seconds(2));
    links += timer->OnTick.Subscribe([&](Seconds left) {
        // Lets the tick of 2 inside Start pass, so the timer is destroyed by the next one, while
        // it is still raising its event. It must not touch itself after that.
        if (left.count() < 2)
            timer.reset();
    });
    timer->Start();
    frames.Advance(3);
    EXPECT_FALSE(timer);
}

TEST_F(CountdownTimerTest, AnEmptyCountdownCompletesInsideStart)
{
    CountdownTimer timer(Seconds(0));
    Listen(timer);
    // No frame passes in this test: both the tick of 0 and the completion come before Start
    // returns.
    timer.Start();
    EXPECT_EQ(ticks, std::vector<double>{0});
    EXPECT_EQ(completed, 1);
}

TEST(TimeFormatTest, SaysDurationsAsAPersianPlayerReadsThem)
{
    struct Case
    {
        double seconds;
        TimeFormat format;
        bool includeSeconds;
        const char* text;
    };
    constexpr double hour = 3600, day = 24 * hour;
    // Clock counts hours past a day (25:00:09), drops them when there are none (59:05), and
    // without seconds means hours and minutes (0:45). Humanized names the two largest units that
    // aren't zero: 2 hours and 7 seconds skips the minutes, 3 days and 4 hours drops the 5
    // minutes. Without seconds, less than a minute gets its own words.
    for (const Case& c : {
             Case{hour + 123, TimeFormat::Clock, true, "1:02:03"},
             Case{25 * hour + 9, TimeFormat::Clock, true, "25:00:09"},
             Case{59 * 60 + 5, TimeFormat::Clock, true, "59:05"},
             Case{45 * 60, TimeFormat::Clock, false, "0:45"},
             Case{day + 2 * hour + 180, TimeFormat::Verbose, false, "۱ روز، ۲ ساعت و ۳ دقیقه"},
             Case{30, TimeFormat::Verbose, false, "کمتر از یک دقیقه"},
             Case{0, TimeFormat::Verbose, true, "۰ ثانیه"},
             Case{2 * hour + 7, TimeFormat::Humanized, true, "۲ ساعت و ۷ ثانیه"},
             Case{3 * day + 4 * hour + 300, TimeFormat::Humanized, true, "۳ روز و ۴ ساعت"},
             Case{day + 300, TimeFormat::Humanized, false, "۱ روز و ۵ دقیقه"},
             Case{20, TimeFormat::Humanized, false, "کمتر از یک دقیقه"},
         })
        EXPECT_EQ(CountdownTimer::Format(Seconds(c.seconds), c.format, c.includeSeconds), c.text);
    EXPECT_EQ(CountdownTimer::ToPersianDigits(-12), "-۱۲");
    // A moment already passed leaves 0, not -4.
    EXPECT_EQ(UnixTime::RemainingMs(5, 9), 0);
    EXPECT_EQ(UnixTime::ToUnixMs(UnixTime::FromUnixMs(1700000000123)), 1700000000123);
}
