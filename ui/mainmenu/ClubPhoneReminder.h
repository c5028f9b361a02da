#pragma once

#include "engine/log/IRestLogger.h"
#include "engine/preferences/IPreferences.h"

/// Reminds a club without a phone number once a day, by the calendar of the device.
class ClubPhoneReminder
{
public:
    static constexpr const char* SeenDayPrefsKey = "ClubPhoneReminder.SeenDay";
    static constexpr const char* DayFormat = "yyyy-MM-dd";

    ClubPhoneReminder(IPreferences& preferences, IRestLogger& logger) : preferences(preferences), logger(logger) {}
    bool IsDueToday() const { return preferences.GetString(SeenDayPrefsKey) != Today(); }
    void MarkSeenToday();
    QString Today() const;

private:
    IPreferences& preferences;
    IRestLogger& logger;
};
