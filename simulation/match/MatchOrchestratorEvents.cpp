/*
 * Turns what the engine reports into score, cards, statistics and the events the pages listen to.
 * A reported goal waits in `pendingGoal` and counts only in `ResolvePendingGoal`, which the next
 * goal, a kick-off, the end of the run or a skip brings about at the latest. Incidents arrive with
 * the engine's events, by the clock or at the end of a segment, and all pass through
 * `FireIncident`, which lets a highlight id through once. `OnSimulationFinished` closes a run: it
 * either banks the statistics for the next segment or ends the half or the match.
 */
#include "simulation/match/MatchOrchestrator.h"

#include "engine/log/EnumName.h"
#include "simulation/commentary/CommentaryGenerator.h"
#include "simulation/match/MatchSimulationService.h"

#include <algorithm>

// What the orchestrator makes of the engine's steps: goals, cards, injuries and statistics.

namespace {
/// The server knows the opponent's scorer better than the lineup did.
void ApplyAiScorerIdentity(MatchPlayer& player, const AiScorerData& scorer)
{
    const auto take = [](QString& mine, const QString& theirs) {
        if (!theirs.isEmpty())
            mine = theirs;
    };
    // Zero or less means the server sent no value: a lineup's 78 stays 78 against 0 and becomes 81
    // against 81.
    if (scorer.Overall > 0)
        player.Overall = scorer.Overall;
    take(player.PhotoUrl, scorer.PhotoUrl);
    take(player.ClubLogoUrl, scorer.ClubLogoUrl);
    take(player.FlagUrl, scorer.FlagUrl);
    take(player.LeagueLogoUrl, scorer.LeagueLogoUrl);
    if (scorer.BannerAssetId)
        player.BannerAssetId = scorer.BannerAssetId;
    if (!scorer.PreferredPositions.empty())
        player.PreferredPositions = scorer.PreferredPositions;
}

bool IsForward(const MatchPlayerPointer& player)
{
    // Positions must match one of these codes exactly.
    static const QStringList forwardPositions{"ST", "CF", "SS", "RW", "LW", "RF", "LF"};
    return forwardPositions.contains(player->Position);
}
}

void MatchOrchestrator::ApplySegment(HalfSegmentPointer next)
{
    // `segment` must be set before the run ends, as `OnSimulationFinished` reads from it how far
    // the run goes.
    segment = std::move(next);
    prefetchRequested = false;
    // Moments are added, not replaced, so that a goal or card of an earlier segment can still be
    // looked up. The insertion may move the vector, so no pointer from `FindMoment` may be kept
    // across it.
    moments.insert(moments.end(), segment->Moments.begin(), segment->Moments.end());
    // The engine plays nothing for these, so they wait for the clock. A moment that is not played
    // must carry an incident, as it is dereferenced unchecked.
    for (const MatchMoment& moment : segment->Moments)
        if (!moment.IsPlayed())
            pendingClockIncidents.push_back(*moment.Incident);
}

void MatchOrchestrator::OnNextStepReached(const SimulationStep& step)
{
    // The ball leaves the foot when what becomes of the shot begins.
    const bool isShot = lastState && lastState->phase == Phase::Shooting;
    // The former phase has to be read before this line overwrites it. At the first step of all
    // there is none, and no shot is told.
    lastState = step.matchState;
    if (isShot)
        ShotOccurred.Raise();
    // The step counts its own run only, so the runs before it are added.
    StatsChanged.Raise(finishedRuns + step.Statistics);
}

void MatchOrchestrator::OnMatchEventOccurred(const MatchEventInfo& info)
{
    const QString whoAndWhen = EnumName(info.Team) + " at " + ToText(info.Time);
    // The first type that fits wins, so a type derived from another in this chain has to be tested
    // before it.
    if (dynamic_cast<const PenaltyInfo*>(&info))
    {
        logger.Debug("[MatchOrchestrator] Penalty for " + whoAndWhen);
        FoulOccurred.Raise();
    }
    else if (dynamic_cast<const FoulInfo*>(&info))
    {
        logger.Debug("[MatchOrchestrator] Foul for " + whoAndWhen);
        FoulOccurred.Raise();
    }
    else if (dynamic_cast<const PassInfo*>(&info))
        PassOccurred.Raise();
    else if (dynamic_cast<const KickOffInfo*>(&info))
    {
        logger.Debug("[MatchOrchestrator] KickOff for " + whoAndWhen);
        ResolvePendingGoal(); // Its ball never arrived, and the match goes on without it.
        KickOffOccurred.Raise();
    }
    else if (const auto* incident = dynamic_cast<const IncidentInfo*>(&info))
    {
        const QString id = incident->HighlightId ? QString::number(*incident->HighlightId) : QString();
        logger.Debug("[MatchOrchestrator] " + EnumName(incident->Type) + " for " + whoAndWhen + " (id=" + id + ")");
        // An incident whose id belongs to no known moment is logged and goes no further.
        if (const MatchMoment* known = FindMoment(incident->HighlightId); known && known->Incident)
            FireIncident(*known->Incident);
    }
    else if (const auto* goal = dynamic_cast<const GoalInfo*>(&info))
    {
        ResolvePendingGoal(); // One whose ball never arrived counts all the same.
        pendingGoal = *goal;
        // Nobody waits for the ball while skipping, so the goal counts at once.
        if (skipRequested)
            ResolvePendingGoal();
    }
}

void MatchOrchestrator::ResolvePendingGoal()
{
    if (!pendingGoal)
        return;
    // Emptied before any event goes out, so a handler that leads back here finds nothing and the
    // goal cannot count twice.
    const GoalInfo info = *std::exchange(pendingGoal, std::nullopt);
    ++(info.Team == Possession::Away ? awayScore : homeScore);
    const MatchPlayerPointer scorer = ScorerOf(info.Team, info.HighlightId);
    // The count sits on the shared player object. Without a scorer the score still moves, but
    // nobody is credited.
    if (scorer)
        ++scorer->Goals;
    QString line = QStringLiteral("[MatchOrchestrator] Goal for %1 at %2 (%3-%4)")
                       .arg(EnumName(info.Team), ToText(info.Time))
                       .arg(homeScore)
                       .arg(awayScore);
    if (scorer)
        line += " by " + scorer->Name + " (card " + QString::number(scorer->CardId) + ")";
    logger.Info(line);

    const MatchGoal goal{info.Team, scorer, nullptr, info.Time, homeScore, awayScore};
    // Stored before the events are raised, so a handler that reads `Goals()` finds this goal among
    // them.
    goals.push_back(goal);
    ScoreChanged.Raise(homeScore, awayScore);
    GoalScored.Raise(goal);
    commentary.NotifyGoal(goal);
}

const MatchMoment* MatchOrchestrator::FindMoment(std::optional<int> highlightId) const
{
    // A missing id equals no moment's id, so the search then ends in null.
    const auto found = std::ranges::find(moments, highlightId,
                                         [](const MatchMoment& moment) { return std::optional(moment.Highlight.Id); });
    return found == moments.end() ? nullptr : &*found;
}

MatchPlayerPointer MatchOrchestrator::ScorerOf(Possession team, std::optional<int> highlightId)
{
    // Nothing is stored under a missing id, so -1 finds nobody as long as no highlight bears that
    // number.
    const auto named = namedScorers.find(highlightId.value_or(-1));
    if (named != namedScorers.end())
        return named->second;
    const MatchMoment* goal = FindMoment(highlightId);
    MatchPlayerPointer scorer;
    // True for the user's own team: an away goal with `userIsHome` false compares false with
    // false. His scorer is never guessed and stays null without a known card, whereas the
    // opponent's falls back to a random forward.
    if ((team == Possession::Home) == userIsHome)
        scorer = goal && goal->ScorerCard ? ResolveScorer(*goal->ScorerCard) : nullptr;
    else
    {
        const MatchPlayers& opponents = userIsHome ? awayPlayers : homePlayers;
        if (goal && goal->AiScorer)
            scorer = ResolveAiScorer(*goal->AiScorer, opponents);
        if (!scorer)
            scorer = PickRandomForward(StillPlaying(opponents));
    }
    // An unknown scorer is remembered as well. A goal without an id is not, so a second question
    // may draw another man.
    if (highlightId)
        namedScorers[*highlightId] = scorer;
    return scorer;
}

MatchPlayerPointer MatchOrchestrator::ResolveScorer(int cardId) const
{
    // Replaced players are searched too, so a goal can still go to a man who has since been
    // substituted.
    for (const MatchPlayers* players : {&UserPlayers(), &replacedPlayers})
        if (const auto scorer = std::ranges::find(*players, cardId, &MatchPlayer::CardId); scorer != players->end())
            return *scorer;
    return nullptr;
}

MatchPlayerPointer MatchOrchestrator::ResolveAiScorer(const AiScorerData& named, const MatchPlayers& opponents) const
{
    // Names must be equal to the letter, and the first bearer of the name is taken.
    const auto scorer = std::ranges::find(opponents, named.Name, &MatchPlayer::Name);
    if (scorer == opponents.end())
    {
        logger.Warn("[MatchOrchestrator] AI scorer '" + named.Name + "' is not in the rendered opponent squad");
        return nullptr;
    }
    // Changes the shared object, so the new details show in every list and goal that holds this
    // player.
    ApplyAiScorerIdentity(**scorer, named);
    return *scorer;
}

MatchPlayerPointer MatchOrchestrator::PickRandomForward(const MatchPlayers& players)
{
    MatchPlayers candidates;
    std::ranges::copy_if(players, std::back_inserter(candidates), IsForward);
    // Without a forward anybody may score; only an empty list gives null.
    if (candidates.empty())
        candidates = players;
    return candidates.empty() ? nullptr : random.Pick(candidates);
}

void MatchOrchestrator::FireIncident(MatchIncident incident)
{
    // The insertion fails for an id already fired, which makes repeated calls harmless whichever
    // way the incident came.
    if (!firedIncidents.insert(incident.HighlightId).second)
        return;
    std::erase_if(pendingClockIncidents,
                  [&](const MatchIncident& other) { return other.HighlightId == incident.HighlightId; });
    // The player goes first, so the commentary already knows who is left when the event is raised.
    if (incident.RemovesPlayer())
        RemovePlayer(incident);
    IncidentOccurred.Raise(incident);
}

void MatchOrchestrator::FireDueClockIncidents(MatchTime clock)
{
    // Walks over a copy, because `FireIncident` erases from the list itself. When the clock gives
    // minute 63, an incident of minute 60 fires and one of 64 waits.
    for (const MatchIncident& incident : std::vector(pendingClockIncidents))
        if (incident.Minute <= ToMinutes(clock))
            FireIncident(incident);
}

void MatchOrchestrator::FlushSegmentIncidents(const HalfSegment& played)
{
    // Whatever the segment still owes, played or by the clock, is gathered first and then fired by
    // minute. The stable sort keeps the segment's order within the same minute.
    std::vector<MatchIncident> left;
    for (const MatchMoment& moment : played.Moments)
        if (moment.Incident && !firedIncidents.contains(moment.Highlight.Id))
            left.push_back(*moment.Incident);
    std::ranges::stable_sort(left, {}, &MatchIncident::Minute);
    for (const MatchIncident& incident : left)
    {
        logger.Info(QStringLiteral("[MatchOrchestrator] %1 at minute %2 landed at the segment end")
                        .arg(EnumName(incident.Kind))
                        .arg(incident.Minute));
        FireIncident(incident);
    }
}

void MatchOrchestrator::RemovePlayer(const MatchIncident& incident)
{
    const MatchPlayers& players = incident.Side == Possession::Home ? homePlayers : awayPlayers;
    // The card decides when there is one; otherwise the slot is the index in the side's current
    // list.
    for (int slot = 0; slot < int(players.size()); ++slot)
        if (incident.CardId ? players[std::size_t(slot)]->CardId == *incident.CardId : slot == incident.SlotIndex)
            removedPlayers.push_back(players[std::size_t(slot)]);
    TellCommentaryWhoPlays();
}

MatchPlayers MatchOrchestrator::StillPlaying(const MatchPlayers& players) const
{
    // After a substitution the user's list is made anew, but a card stays the same.
    const auto isRemoved = [this](const MatchPlayerPointer& player) {
        // Card 0 identifies nobody: without that check, removing one player without a card would
        // remove all such players.
        return std::ranges::any_of(removedPlayers, [&](const MatchPlayerPointer& removed) {
            return removed == player || (removed->CardId != 0 && removed->CardId == player->CardId);
        });
    };
    MatchPlayers playing;
    std::ranges::remove_copy_if(players, std::back_inserter(playing), isRemoved);
    return playing;
}

void MatchOrchestrator::TellCommentaryWhoPlays()
{
    commentary.SetPlayers(StillPlaying(homePlayers), StillPlaying(awayPlayers));
}

void MatchOrchestrator::OnSimulationFinished(const SimulationOutput& output)
{
    // Has to come before the score is final; resolved after a forfeit, the goal would be added on
    // top of the server's result.
    ResolvePendingGoal();
    const TeamStatistics total = finishedRuns + output.MatchFinalStatistics;
    // More of this half follows, so the statistics are only banked and no end is told.
    if (!segment->EndsHalf && !segment->EndsMatch)
    {
        finishedRuns = total;
        return;
    }
    // Must precede the clock and the full-time check, which both read what it sets.
    if (segment->EndsMatch)
        ApplyForfeitEnding();
    ClockChanged.Raise(endedByForfeit ? MatchMinutes(forfeitMinute) : simulation.CurrentMatchTime());

    finalStatistics = total;
    // A forfeit in the first half is full time too: `currentHalf` is 1, but `matchEndsThisHalf` is
    // true.
    const bool isFullTime = currentHalf != 1 || matchEndsThisHalf;
    logger.Info(QStringLiteral("[MatchOrchestrator] %1: %2 %3-%4 %5")
                    .arg(isFullTime ? QStringLiteral("Full time") : QStringLiteral("Half time"), match->Home.Name,
                         QString::number(homeScore), QString::number(awayScore), match->Away.Name));
    if (isFullTime)
    {
        MatchFinished.Raise();
        return;
    }
    // Both are set before the event, so its handlers already see the match waiting for the second
    // half.
    finishedRuns = total;
    isAwaitingSecondHalf = true;
    HalfTimeReached.Raise();
}

void MatchOrchestrator::ApplyForfeitEnding()
{
    matchEndsThisHalf = true;
    endedByForfeit = true;
    forfeitMinute = segment->StopMinute;
    // The server's result stands alone: nobody has scored it.
    goals.clear();
    // Goals were credited on the player objects as well, so clearing the list alone would leave
    // them there.
    for (const MatchPlayers* players : {&homePlayers, &awayPlayers})
        for (const MatchPlayerPointer& player : *players)
            player->Goals = player->Assists = 0;
    homeScore = segment->FinalHomeScore;
    awayScore = segment->FinalAwayScore;
    logger.Info(QStringLiteral("[MatchOrchestrator] Forfeit at minute %1: %2-%3")
                    .arg(forfeitMinute)
                    .arg(homeScore)
                    .arg(awayScore));
    ScoreChanged.Raise(homeScore, awayScore);
}
