#pragma once

#include "engine/events/Event.h"
#include "engine/log/IRestLogger.h"
#include "engine/random/Random.h"
#include "simulation/data/SimulationStep.h"
#include "simulation/match/MatchEventInfo.h"
#include "simulation/match/MatchSetup.h"

#include <optional>
#include <set>

class CommentaryGenerator;
class MatchSimulationService;

/// Runs one match on the device: takes a pitch, plays each half segment by segment, counts goals and cards, and tells
/// the pages all they need as events. Subscribe before `StartMatchAsync`; the subscriptions serve both halves.
class MatchOrchestrator
{
public:
    static constexpr float BaseSpeed = 60;   // match seconds a real second, at multiplier 1
    static constexpr float SkipSpeed = 2000; // while skipping to the end
    static constexpr double ClockPollIntervalSeconds = 0.1;
    static constexpr double ResultRevealFraction = 0.4; // of the walk-off
    static constexpr double PrefetchLeadRealSeconds = 1.5;
    static constexpr int SegmentTailMinutes = 2;
    static constexpr int ForfeitTailMinutes = 1;
    static constexpr int MinMinutesAfterLastHighlight = 2;

    MatchOrchestrator(IMatchFieldViewerLoader& loader, MatchSimulationService& simulation,
                      CommentaryGenerator& commentary, IRandom& random, IRestLogger& logger);
    ~MatchOrchestrator();

    Event<QString, QString> LineupsReady; // the teams' names, home first; before the pitch is taken
    Event<Possession> PlayerEnteredPitch;
    Event<QString, QString> MatchStarted; // play of a half begins
    Event<int, int> ScoreChanged;
    Event<MatchTime> ClockChanged;
    Event<const TeamStatistics&> StatsChanged; // of the match so far
    Event<const MatchGoal&> GoalScored;
    Event<const MatchIncident&> IncidentOccurred;
    Event<> HalfTimeReached;
    Event<> FoulOccurred;
    Event<> PassOccurred;
    Event<> ShotOccurred;
    Event<> KickOffOccurred; // after a goal
    Event<> MatchFinished;
    Event<bool> ResultReady;         // true at full time
    Event<QString, bool> Commentary; // true for the line of a goal
    /// The half ended before its time although nobody had cancelled it. None of the events above will follow.
    Event<> HalfFailed;

    /// Plays the first half, with the walk-off, and ends when the pitch is gone again.
    Task<> StartMatchAsync(MatchDataPointer match, MatchSetupPointer setup, CancellationToken token);
    Task<> ContinueSecondHalfAsync(HalfSetupPointer secondHalf, CancellationToken token);

    /// Makes a pitch ahead of time and keeps it out of sight.
    Task<> PrewarmFieldAsync(CancellationToken token);
    void ActivatePrewarmedField();

    /// Pauses are counted while there is a pitch.
    void Pause();
    void Resume();
    void SetSpeedMultiplier(float multiplier);
    void SkipToEnd();

    void SetUserPlayers(MatchPlayers players);
    void SendOnUserSlots(const std::vector<int>& slots);
    Task<> RepositionFormationAsync(FormationModel formation, CancellationToken token);

    // Of the running match, or of the last one.
    const MatchPlayers& HomePlayers() const { return homePlayers; }
    const MatchPlayers& AwayPlayers() const { return awayPlayers; }
    const MatchPlayers& UserPlayers() const { return userIsHome ? homePlayers : awayPlayers; }
    bool UserIsHome() const { return userIsHome; }
    const std::vector<MatchGoal>& Goals() const { return goals; }
    MatchTime MatchDuration() const { return matchDuration; } // when the running half ends
    QColor HomeColor() const { return homeColor; }
    QColor AwayColor() const { return awayColor; }
    const MatchTeamData* Home() const { return match ? &match->Home : nullptr; }
    const MatchTeamData* Away() const { return match ? &match->Away : nullptr; }
    const MatchDataPointer& Match() const { return match; }
    int HomeScore() const { return homeScore; }
    int AwayScore() const { return awayScore; }
    int CurrentHalf() const { return currentHalf; }
    float SpeedMultiplier() const { return speedMultiplier; }
    bool IsSkipping() const { return skipRequested; }
    bool IsAwaitingSecondHalf() const { return isAwaitingSecondHalf; }
    const TeamStatistics& FinalStatistics() const { return finalStatistics; }
    bool EndedByForfeit() const { return endedByForfeit; }
    int ForfeitMinute() const { return forfeitMinute; }

private:
    MatchDataPointer match;
    MatchPlayers homePlayers;
    MatchPlayers awayPlayers;
    QColor homeColor;
    QColor awayColor;
    bool userIsHome = false;
    std::vector<MatchGoal> goals;
    int homeScore = 0;
    int awayScore = 0;
    int currentHalf = 0;
    MatchTime matchDuration{};
    float speedMultiplier = 1;
    bool skipRequested = false;
    bool isAwaitingSecondHalf = false;
    TeamStatistics finalStatistics;
    bool endedByForfeit = false;
    int forfeitMinute = 0;
};
