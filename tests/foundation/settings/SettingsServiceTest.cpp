/*
 * Checks that settings start switched on, pass through the preferences from one service to the
 * next, and decide whether a tap reaches the vibrator. The fixture gives a test fresh in-memory
 * preferences and a logger. The fake vibrator either refuses a tap by throwing or keeps the
 * callback through which the tap can still fail later.
 */
#include "foundation/settings/SettingsService.h"
#include "tests/support/FakeLogger.h"

#include <gtest/gtest.h>

namespace {
struct FakeVibrator : IVibrator
{
    int taps = 0;
    bool refuses = false;
    std::function<void(std::exception_ptr)> failed;
    void PerformHapticFeedback(int feedback, int flags, std::function<void(std::exception_ptr)> whenFailed) override
    {
        if (refuses)
            throw std::runtime_error("no activity");
        // Checks both arguments in one number: feedback 1 and flags 3 give 13.
        EXPECT_EQ(feedback * 10 + flags, 13);
        ++taps;
        failed = std::move(whenFailed);
    }
};

struct SettingsServiceTest : testing::Test
{
    MemoryPreferences preferences;
    FakeLogger logger;
};
}

TEST_F(SettingsServiceTest, EverythingIsOnUntilItIsSwitchedOff)
{
    EXPECT_TRUE(SettingsService(preferences, logger).VibrationEnabled());
    EXPECT_EQ(logger.lines.last(), "info [Settings] Loaded: music=True, sfx=True, vibration=True.");
    preferences.SetInt("tolvar.settings.sfx", 2);
    SettingsService(preferences, logger).SetVibration(false);
    EXPECT_EQ(logger.lines.last(), "info [Settings] Vibration = False.");
    const SettingsService again(preferences, logger);
    EXPECT_TRUE(again.MusicEnabled());
    EXPECT_FALSE(again.SfxEnabled()) << "anything but 1 is off";
    EXPECT_FALSE(again.VibrationEnabled());
}

TEST_F(SettingsServiceTest, ATapIsFeltOnlyWhenWanted)
{
    SettingsService settings(preferences, logger);
    FakeVibrator vibrator;
    HapticFeedback haptics(settings, vibrator, logger);
    haptics.Tap();
    EXPECT_EQ(vibrator.taps, 1);
    // This tap was accepted and counted, so its failure arrives by callback after Tap has
    // returned; the refusal below happens inside Tap and gets another line.
    vibrator.failed(std::make_exception_ptr(std::runtime_error("no view")));
    EXPECT_EQ(logger.Count("warn [Haptics] Tap failed."), 1);
    vibrator.refuses = true;
    haptics.Tap();
    EXPECT_EQ(logger.Count("warn [Haptics] Tap could not be scheduled."), 1);
    settings.SetVibration(false);
    // The vibrator still refuses, so a tap that got through to it would add a third line.
    haptics.Tap();
    EXPECT_EQ(logger.Count("[Haptics]"), 2);
}
