/*
 * Holds three on/off switches in memory, seeded from stored preferences, and writes each change
 * through at once. A music or effects setter updates its field and saves before it raises the
 * event, so a listener that reads back finds the new value. Tap asks for the vibration switch at
 * each call and so follows a change from the next tap on.
 */
#include "foundation/settings/SettingsService.h"

#include "foundation/text/TextUtility.h"

// `LoadBool` reads through the `preferences` member, which must therefore stay declared ahead of
// the flags.
SettingsService::SettingsService(IPreferences& preferences, IRestLogger& logger)
    : preferences(preferences),
      logger(logger),
      musicEnabled(LoadBool(MUSIC_KEY)),
      sfxEnabled(LoadBool(SFX_KEY)),
      vibrationEnabled(LoadBool(VIBRATION_KEY))
{
    logger.Info(QStringLiteral("[Settings] Loaded: music=%1, sfx=%2, vibration=%3.")
                    .arg(TrueOrFalse(musicEnabled), TrueOrFalse(sfxEnabled), TrueOrFalse(vibrationEnabled)));
}

void SettingsService::SetMusic(bool value)
{
    musicEnabled = value;
    SaveBool(MUSIC_KEY, value);
    logger.Info(QStringLiteral("[Settings] Music = %1.").arg(TrueOrFalse(value)));
    MusicChanged.Raise(value);
}

void SettingsService::SetSfx(bool value)
{
    sfxEnabled = value;
    SaveBool(SFX_KEY, value);
    logger.Info(QStringLiteral("[Settings] SoundEffects = %1.").arg(TrueOrFalse(value)));
    SfxChanged.Raise(value);
}

void SettingsService::SetVibration(bool value)
{
    vibrationEnabled = value;
    SaveBool(VIBRATION_KEY, value);
    logger.Info(QStringLiteral("[Settings] Vibration = %1.").arg(TrueOrFalse(value)));
}

void SettingsService::SaveBool(const QString& key, bool value)
{
    // Loading counts only 1 as on; any other stored number means off.
    preferences.SetInt(key, value ? 1 : 0);
    preferences.Save();
}

void HapticFeedback::Tap()
{
    if (!settings.VibrationEnabled())
        return;
    try
    {
        // Captures the logger, not `this`, so a late failure does not need this object alive.
        vibrator.PerformHapticFeedback(VIRTUAL_KEY, IGNORE_VIEW_AND_GLOBAL_SETTING,
                                       [&logger = logger](std::exception_ptr failure) {
                                           logger.Warn(failure, QStringLiteral("[Haptics] Tap failed."));
                                       });
    }
    catch (...)
    {
        logger.Warn(std::current_exception(), QStringLiteral("[Haptics] Tap could not be scheduled."));
    }
}
