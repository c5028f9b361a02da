#pragma once

#include "engine/events/Event.h"
#include "engine/preferences/IPreferences.h"
#include "foundation/logging/IRestLogger.h"

/// The player's three switches. A missing one is on.
class SettingsService
{
public:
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
    /// One short tap, as a key gives. May throw.
    virtual void PerformHapticFeedback() = 0;
};

/// A machine without a vibrator.
class NoVibrator : public IVibrator
{
public:
    void PerformHapticFeedback() override {}
};

class HapticFeedback
{
public:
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
