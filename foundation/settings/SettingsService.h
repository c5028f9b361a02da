#pragma once

#include "engine/events/Event.h"
#include "engine/log/IRestLogger.h"
#include "engine/preferences/IPreferences.h"

#include <exception>
#include <functional>

/// The player's three switches. A missing one is on.
class SettingsService
{
public:
    static constexpr auto MUSIC_KEY = "tolvar.settings.music";
    static constexpr auto SFX_KEY = "tolvar.settings.sfx";
    static constexpr auto VIBRATION_KEY = "tolvar.settings.vibration";

    SettingsService(IPreferences& preferences, IRestLogger& logger);

    Event<bool> MusicChanged;
    Event<bool> SfxChanged;

    bool MusicEnabled() const { return musicEnabled; }
    bool SfxEnabled() const { return sfxEnabled; }
    bool VibrationEnabled() const { return vibrationEnabled; }
    /// Each writes, says so and raises its event also when nothing changes.
    void SetMusic(bool value);
    void SetSfx(bool value);
    void SetVibration(bool value);

private:
    bool LoadBool(const QString& key) const { return preferences.GetInt(key, 1) == 1; }
    void SaveBool(const QString& key, bool value);

    IPreferences& preferences;
    IRestLogger& logger;
    bool musicEnabled;
    bool sfxEnabled;
    bool vibrationEnabled;
};

/// The phone's own way to make itself felt.
class IVibrator
{
public:
    virtual ~IVibrator() = default;
    /// Has the tap performed on the phone's own thread, and throws when that cannot be arranged. What goes wrong later
    /// is told to `failed`. Both numbers are those of Android's haptic feedback.
    virtual void PerformHapticFeedback(int feedback, int flags, std::function<void(std::exception_ptr)> failed) = 0;
};

/// A machine without a vibrator.
class NoVibrator : public IVibrator
{
public:
    void PerformHapticFeedback(int, int, std::function<void(std::exception_ptr)>) override {}
};

class HapticFeedback
{
public:
    static constexpr int VIRTUAL_KEY = 1;
    static constexpr int IGNORE_VIEW_AND_GLOBAL_SETTING = 3;

    HapticFeedback(SettingsService& settings, IVibrator& vibrator, IRestLogger& logger)
        : settings(settings), vibrator(vibrator), logger(logger)
    {
    }
    void Tap();

private:
    SettingsService& settings;
    IVibrator& vibrator;
    IRestLogger& logger;
};
