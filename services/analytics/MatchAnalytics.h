/*
 * Turns moments of a league match into analytics events for a reporter. Callers pass in phase,
 * half, score, speed and minute, because the class keeps none of them; only the league is read
 * here, at the time of the call. The enums limit callers to the choices for which the source file
 * has words.
 */
#pragma once

#include "services/analytics/AnalyticsReporter.h"

// A forward declaration is enough, since only a reference is held here.
class LeagueService;

// The events carry words, not these numbers; a new value here or in the enums below needs its word
// in the matching LabelOf.
enum class MatchPhaseKind
{
    PreMatch = 0,
    Playing = 1,
    FastForward = 2,
};
enum class SwitchSource
{
    Hud = 0,
    HalfTime = 1,
};
// How the player left the switch screen, sent as "cancel" or "back".
enum class SwitchExit
{
    Cancel = 0,
    Back = 1,
};
enum class HudTabKind
{
    Players = 0,
    Stats = 1,
};
enum class ResultPanelKind
{
    Result = 0,
    Reward = 1,
    PlayerLevels = 2,
    PlayerEnergy = 3,
};

/// The words in which a league match is reported, from the search for a rival to the last panel. Each event names the
/// league and its week.
class MatchAnalytics
{
public:
    // Keeps references only, so the reporter and the league service must outlive this object.
    MatchAnalytics(IAnalyticsReporter& reporter, const LeagueService& league) : reporter(reporter), league(league) {}

    void MatchQueued();
    void MatchStarted(float speed, bool isHome);
    void SpeedPopupOpened(float current, int half, MatchPhaseKind phase, int minute);
    void SpeedChanged(float speed, float from, int half, MatchPhaseKind phase, int minute);
    void SkipOpened(MatchPhaseKind phase, int half, int scoreUser, int scoreOpponent, float speed, int minute);
    void SkipConfirmed(MatchPhaseKind phase, int half, int scoreUser, int scoreOpponent, float speed, int minute);
    void SkipCancelled(MatchPhaseKind phase, int half, int scoreUser, int scoreOpponent, float speed, int minute);
    void TabSelected(HudTabKind tab, int half, MatchPhaseKind phase, int minute);
    void SwitchOpened(SwitchSource source, int half);
    void SwitchApplied(int substitutions, bool formationChanged, bool captainChanged, SwitchSource source, int half);
    void SwitchClosed(bool hadChanges, SwitchExit exit, SwitchSource source, int half);
    void SwitchFailed(bool isNetwork, SwitchSource source, int half, const QString& errorKey);
    void HalfEnded(int half, bool skipped, float speedEnd, int scoreUser, int scoreOpponent, int minute);
    void MatchEnded(bool skipped, float speedEnd, int scoreUser, int scoreOpponent);
    void MatchAbandoned(MatchPhaseKind phase, int half, bool skipped, int scoreUser, int scoreOpponent, int minute);
    void ContinueClicked(bool isFullTime, bool skipped, int scoreUser, int scoreOpponent);
    void ResultPanelShown(ResultPanelKind panel, int scoreUser, int scoreOpponent);

private:
    // Common body of the three skip events, which differ in name only.
    void TrackSkip(const char* eventName, MatchPhaseKind phase, int half, int scoreUser, int scoreOpponent, float speed,
                   int minute);
    // The one way to the reporter; it adds the league fields.
    void Track(AnalyticsEventBuilder event);

    IAnalyticsReporter& reporter;
    const LeagueService& league;
};
