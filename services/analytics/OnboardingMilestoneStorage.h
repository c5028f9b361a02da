#pragma once

#include "engine/preferences/IPreferences.h"

/// What a new player reaches once is told once, also over restarts.
class OnboardingMilestoneStorage
{
public:
    static constexpr const char* FirstLeagueWinKey = "Onboarding_FirstLeagueWinReported";

    explicit OnboardingMilestoneStorage(IPreferences& preferences) : preferences(preferences) {}
    bool HasReportedFirstLeagueWin() const { return preferences.GetInt(FirstLeagueWinKey) == 1; }
    void MarkFirstLeagueWinReported()
    {
        preferences.SetInt(FirstLeagueWinKey, 1);
        preferences.Save();
    }

private:
    IPreferences& preferences;
};
