#pragma once

#include "engine/events/Event.h"
#include "engine/log/IRestLogger.h"
#include "engine/random/Random.h"
#include "simulation/commentary/BallCarrierTracker.h"
#include "simulation/commentary/CommentaryFormatter.h"
#include "simulation/commentary/CommentaryMappers.h"

class MatchSimulationService;

/// Tells a match in short Persian lines, one for each step that is worth one. It lives as long as the game and serves
/// every match.
class CommentaryGenerator
{
public:
    CommentaryGenerator(MatchSimulationService& simulation, const CommentaryMap& map, IRandom& random,
                        IRestLogger& logger);

    /// The line, and whether it tells of a goal.
    Event<QString, bool> LineProduced;

    /// Begins a half, with its kick-off line. Nothing is silenced any more.
    void Configure(const QString& homeTeam, const QString& awayTeam, const MatchPlayers& homePlayers,
                   const MatchPlayers& awayPlayers, Possession kickoffPossession, int homeScore, int awayScore);
    /// Who is on the pitch from now on.
    void SetPlayers(const MatchPlayers& homePlayers, const MatchPlayers& awayPlayers);
    /// Who scores a goal, by its highlight; asked before it counts, when he shoots.
    using ScorerSource = std::function<MatchPlayerPointer(Possession team, std::optional<int> highlightId)>;
    void SetScorers(ScorerSource source) { scorers = std::move(source); }
    void SetSuppressed(bool value) { suppressed = value; }
    /// A goal has counted. The score is noted also while silenced.
    void NotifyGoal(const MatchGoal& goal);
    /// The ball of any other shot has arrived.
    void NotifyShotLost();

private:
    void OnNextStepReached(const SimulationStep& step, const std::vector<SimulationStep>& upcoming);
    CommentaryContext ContextFor(Possession owning, MatchTime time) const;
    void Produce(CommentaryEventType type, const CommentaryContext& context);

    MatchSimulationService& simulation;
    const CommentaryMap& map;
    IRandom& random;
    IRestLogger& logger;
    CommentaryEventMapper events;
    ZoneAreaMapper areas;
    CommentaryFormatter formatter;
    BallCarrierTracker tracker;
    std::map<CommentaryEventType, QString> lastTemplates;
    std::optional<std::pair<CommentaryEventType, CommentaryContext>> lostShot; // its ball is on the way
    Subscription steps;
    ScorerSource scorers;
    QString homeTeam;
    QString awayTeam;
    int homeScore = 0;
    int awayScore = 0;
    bool suppressed = false;
};
