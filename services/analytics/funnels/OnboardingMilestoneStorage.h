#pragma once

#include "engine/preferences/IPreferences.h"

/// Remembers what of a player's first days this install has reported already.
class OnboardingMilestoneStorage
{
public:
    static constexpr const char* FirstLeagueWinKey = "Onboarding_FirstLeagueWinReported";

    explicit OnboardingMilestoneStorage(IPreferences& preferences) : preferences(preferences) {}
    bool HasReportedFirstLeagueWin() const { return preferences.GetInt(QLatin1String(FirstLeagueWinKey)) == 1; }
    void MarkFirstLeagueWinReported()
    {
        preferences.SetInt(QLatin1String(FirstLeagueWinKey), 1);
        preferences.Save();
    }

private:
    IPreferences& preferences;
};
