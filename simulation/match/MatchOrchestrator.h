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
    Event<> ShotOccurred;    // The ball leaves the foot.
    Event<> ShotLost;        // It has arrived, and not in the net.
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
    Task<> PlayHalfAsync(HalfSetupPointer half, CancellationToken token);
    /// True when the half was played to its end.
    Task<bool> PlayOnPitchAsync(HalfSetupPointer half, CancellationToken token);
    Task<> PlaySegmentsAsync(HalfSetupPointer half, CancellationToken token);
    Task<> PollClockAsync(MatchTime from, CancellationToken token);
    Task<> PlayExitAsync(CancellationToken token);
    Task<MatchFieldViewerPointer> TakeFieldViewerAsync(CancellationToken token);
    MatchTime SegmentEnd(const HalfSetup& half, MatchTime playStart) const;
    void RequestPrefetchIfDue(MatchTime clock);
    void Teardown();

    void ApplySegment(HalfSegmentPointer next);
    void OnNextStepReached(const SimulationStep& step);
    void OnMatchEventOccurred(const MatchEventInfo& info);
    void OnSimulationFinished(const SimulationOutput& output);
    void ApplyForfeitEnding();

    void ResolvePendingGoal();
    /// The same man each time he is asked for: the shot names him before the goal counts.
    MatchPlayerPointer ScorerOf(Possession team, std::optional<int> highlightId);
    const MatchMoment* FindMoment(std::optional<int> highlightId) const;
    MatchPlayerPointer ResolveScorer(int cardId) const;
    MatchPlayerPointer ResolveAiScorer(const AiScorerData& named, const MatchPlayers& opponents) const;
    MatchPlayerPointer PickRandomForward(const MatchPlayers& players);

    void FireIncident(MatchIncident incident);
    void FireDueClockIncidents(MatchTime clock);
    void FlushSegmentIncidents(const HalfSegment& played);
    /// Takes the player of an incident off, so that nobody speaks of him any more and he scores no goal.
    void RemovePlayer(const MatchIncident& incident);
    MatchPlayers StillPlaying(const MatchPlayers& players) const;
    void TellCommentaryWhoPlays();

    IMatchFieldViewerLoader& loader;
    MatchSimulationService& simulation;
    CommentaryGenerator& commentary;
    IRandom& random;
    IRestLogger& logger;
    Subscription commentaryLines;
    CancellationSource lifetime;

    // The match.
    MatchDataPointer match;
    MatchSetupPointer setup;
    MatchPlayers homePlayers;
    MatchPlayers awayPlayers;
    MatchPlayers removedPlayers;
    MatchPlayers replacedPlayers; // of the user's
    QColor homeColor;
    QColor awayColor;
    bool userIsHome = false;
    int homeScore = 0;
    int awayScore = 0;
    std::vector<MatchGoal> goals;
    std::set<int> firedIncidents;
    TeamStatistics finishedRuns;
    TeamStatistics finalStatistics;
    float speedMultiplier = 1;
    bool skipRequested = false;
    bool isAwaitingSecondHalf = false;
    bool matchEndsThisHalf = false;
    bool endedByForfeit = false;
    int forfeitMinute = 0;

    // The half.
    int currentHalf = 0;
    bool running = false;
    bool simulationStarted = false;
    MatchTime matchDuration{};
    MatchFieldViewerPointer viewer;
    MatchFieldViewerPointer prewarmedViewer;
    Subscriptions halfSubscriptions;
    std::optional<CancellationSource> exit; // ends the walk-off and the hold after it
    HalfSegmentPointer segment;
    IMatchSegmentSource* segmentSource = nullptr;
    bool prefetchRequested = false;
    std::optional<MatchState> lastState; // as it was last shown
    std::optional<GoalInfo> pendingGoal; // its ball is on the way to the net
    std::vector<MatchMoment> moments;    // of the segments so far
    std::map<int, MatchPlayerPointer> namedScorers;
    std::vector<MatchIncident> pendingClockIncidents;
};
