/*
 * Turns simulation steps and goal notices into lines of commentary. A step is mapped to an event
 * type, moves the ball tracker on, gets a context of names, zone and score, and ends in Produce,
 * which picks a template and raises LineProduced. Saves and goal kicks wait in lostShot until
 * NotifyShotLost or the next step lets them out, while goals are told through NotifyGoal alone.
 * Configure has to come first, since it subscribes to the steps and sets teams and squads.
 */
#include "simulation/commentary/CommentaryGenerator.h"

#include "engine/log/EnumName.h"
#include "engine/text/Isolate.h"
#include "simulation/events/FoulEvents.h"
#include "simulation/events/ShotEvents.h"
#include "simulation/match/MatchSimulationService.h"

#include <algorithm>

namespace {
/// Goalkeepers neither dribble nor shoot, so nobody speaks of them.
MatchPlayers Outfield(const MatchPlayers& players)
{
    MatchPlayers outfield;
    std::ranges::copy_if(players, std::back_inserter(outfield),
                         [](const MatchPlayerPointer& player) { return player->Position != QStringLiteral("GK"); });
    // A squad of nothing but goalkeepers is kept whole, so that the tracker still has somebody to
    // draw.
    return outfield.empty() ? players : outfield;
}

QString NameOf(const MatchPlayerPointer& player)
{
    return player ? player->Name : QString();
}
}

CommentaryGenerator::CommentaryGenerator(MatchSimulationService& simulation, const CommentaryMap& map, IRandom& random,
                                         IRestLogger& logger)
    : simulation(simulation), map(map), random(random), logger(logger), tracker(random)
{
}

void CommentaryGenerator::Configure(const QString& home, const QString& away, const MatchPlayers& homePlayers,
                                    const MatchPlayers& awayPlayers, Possession kickoffPossession, int homeGoals,
                                    int awayGoals)
{
    homeTeam = home;
    awayTeam = away;
    homeScore = homeGoals;
    awayScore = awayGoals;
    suppressed = false;
    lostShot.reset();
    tracker.Configure(Outfield(homePlayers), Outfield(awayPlayers));
    // Configure runs again for each half; a second subscription would tell every step twice.
    if (!steps.IsAttached())
        steps = simulation.NextStepReached.Subscribe(
            [this](const SimulationStep& step, const std::vector<SimulationStep>& upcoming) {
                OnNextStepReached(step, upcoming);
            });
    // This context names no owner or receiver, so templates that ask for them don't fit a
    // kick-off.
    Produce(CommentaryEventType::KickOff, ContextFor(kickoffPossession, MatchTime::zero()));
}

void CommentaryGenerator::SetPlayers(const MatchPlayers& homePlayers, const MatchPlayers& awayPlayers)
{
    tracker.SetSquads(Outfield(homePlayers), Outfield(awayPlayers));
}

void CommentaryGenerator::OnNextStepReached(const SimulationStep& step, const std::vector<SimulationStep>& upcoming)
{
    NotifyShotLost(); // Its ball never arrived, and play goes on.
    const std::optional<CommentaryEventType> type = events.Map(step);
    // A goal has its line when it counts, not when the ball is on its way.
    if (suppressed || !type || type == CommentaryEventType::Goal)
        return;
    const MatchState& state = step.matchState;
    // Must come before the names are read, as Owner and Receiver speak of the latest step.
    // Silenced steps return above and leave the carrier where he was.
    tracker.Advance(*type, state.possession);
    CommentaryContext context = ContextFor(state.possession, step.Time);
    // Who scores was decided before: he shoots, and a shot without a name would give the goal away.
    MatchPlayerPointer scorer;
    // Only the very next step is looked at: if it is a goal, this step is the shot that leads to
    // it. Without a source, or when it answers null, the tracker's owner is named.
    if (scorers && !upcoming.empty() && Is<GoalEvent>(upcoming.front().LastEvent()))
        scorer = scorers(state.possession, upcoming.front().HighlightId);
    context.Owner = NameOf(scorer ? scorer : tracker.Owner());
    context.Receiver = NameOf(tracker.Receiver());
    FieldArea area = areas.Map(state.fieldZone, state.HomeSide, state.possession);
    if (area == FieldArea::OpponentBox && Is<FoulEvent>(step.LastEvent()))
        area = FieldArea::FinalThird; // In the box it would be a penalty.
    context.Zone = map.GetAreaName(area);
    // The context is stored complete, so the line keeps the minute, names and score of its step
    // however late the ball arrives.
    if (type == CommentaryEventType::Save || type == CommentaryEventType::GoalKick)
        lostShot.emplace(*type, context);
    else
        Produce(*type, context);
}

void CommentaryGenerator::NotifyShotLost()
{
    // Emptied before silence is checked, so a line held back while silenced is dropped and doesn't
    // turn up later. It also keeps the line from coming twice when both the arrival and the next
    // step call this.
    const auto lost = std::exchange(lostShot, std::nullopt);
    if (lost && !suppressed)
        Produce(lost->first, lost->second);
}

void CommentaryGenerator::NotifyGoal(const MatchGoal& goal)
{
    // Noted before ContextFor writes the score into its text: at 1-0, an away goal is told with
    // 1-1.
    homeScore = goal.HomeScore;
    awayScore = goal.AwayScore;
    if (suppressed)
        return;
    CommentaryContext context = ContextFor(goal.Team, goal.Time);
    // Set under both names, so goal templates may say either "<owner>" or "<scorer>"; the same
    // holds for receiver and assist below.
    context.Owner = context.Scorer = NameOf(goal.Scorer);
    context.Receiver = context.Assist = NameOf(goal.Assist);
    Produce(CommentaryEventType::Goal, context);
}

CommentaryContext CommentaryGenerator::ContextFor(Possession owning, MatchTime time) const
{
    const bool isHome = owning == Possession::Home;
    // The cast cuts off begun minutes: 4 minutes 59 seconds is shown as 4.
    const auto minute = std::chrono::duration_cast<std::chrono::minutes>(time).count();
    CommentaryContext context;
    context.OwningTeam = isHome ? homeTeam : awayTeam;
    context.OpponentTeam = isHome ? awayTeam : homeTeam;
    context.Minute = Isolate(QStringLiteral("%1'").arg(minute));
    // Read from the right, as the board above it: home comes first.
    context.Score = QStringLiteral("\u2067%1\u200f-%2\u2069").arg(homeScore).arg(awayScore);
    return context;
}

void CommentaryGenerator::Produce(CommentaryEventType type, const CommentaryContext& context)
{
    const std::vector<QString>& all = map.GetTemplates(type);
    if (all.empty())
    {
        logger.Warn("[Commentary] No templates for " + EnumName(type));
        return;
    }
    std::vector<QString> fitting;
    std::ranges::copy_if(all, std::back_inserter(fitting),
                         [&](const QString& line) { return formatter.MakesSense(line, context); });
    // Remembered by event type and as the unfilled template, so the same sentence with other names
    // counts as a repeat.
    QString& last = lastTemplates[type];
    if (fitting.size() > 1)
        std::erase(fitting, last); // A good line wears out when it comes twice in a row.
    // When nothing fits, any template is taken, so an event that has templates is never passed
    // over, even if a placeholder comes out empty.
    last = random.Pick(fitting.empty() ? all : fitting);
    const QString line = formatter.Format(last, context);
    logger.Debug("[Commentary] " + line);
    LineProduced.Raise(line, type == CommentaryEventType::Goal);
}
