/*
 * Builds one timed list of play steps that passes through each highlight it can place and then
 * runs on freely to the end of the stretch. For each highlight, in order of time, it chooses a
 * target node in the graph, finds a path there from the present node, pads the path towards the
 * time left, stamps it and warps it onto the target. The node and raw time where one highlight
 * ends are the start of the next. Stamps turn back into match time once all steps stand, and
 * statistics are counted after that.
 */
#include "simulation/chain/ChainBuilder.h"

#include "engine/log/EnumName.h"
#include "simulation/events/FoulEvents.h"
#include "simulation/events/MatchStateUtils.h"
#include "simulation/events/ShotEvents.h"

#include <QStringList>

#include <algorithm>
#include <cmath>

namespace {
using Steps = std::vector<SimulationStep>;

// Rounds to the nearest whole tick, so a time sent to the raw clock and back may come out slightly
// different.
MatchTime Scaled(MatchTime time, double factor)
{
    return MatchTime(std::llround(double(time.count()) * factor));
}

QString Number(double value, int digits)
{
    return QString::number(value, 'f', digits);
}

QString Minute(MatchTime time)
{
    return Number(ToMinutes(time), 1) + '\'';
}

/// Each event begins where the one before it ends; the first begins at once.
Steps AssignTimestamps(const MatchPath& path, MatchTime startingTime)
{
    // The first step is the state the path leaves, so n edges give n + 1 steps. Edges of 0.2, 0.3
    // and 0.4 minutes begin at 0, 0.2 and 0.5; the last length enters no stamp. The path must not
    // be empty.
    Steps steps{{startingTime, path.front()->From->State}};
    MatchTime now = startingTime;
    for (const MatchTransitionEdge* edge : path)
    {
        steps.push_back({now, edge->To->State});
        now += MatchMinutes(edge->TimeLength);
    }
    return steps;
}

/// Stretches or presses the chain a little, so that its last event begins at the target. Returns when it then does.
MatchTime NormalizeChainToTarget(Steps& chain, MatchTime start, MatchTime target)
{
    const MatchTime built = chain.back().Time - start;
    // A chain whose last event begins at the start has no length to stretch. It stays there,
    // however far off the target is.
    if (built <= MatchTime::zero())
        return chain.back().Time;
    // For a chain built 2 minutes long and a target 3 minutes away the ratio is 1.5, clamped to
    // 1.25, so the last event lands at 2.5.
    const double factor = std::clamp(double((target - start).count()) / double(built.count()),
                                     ChainBuilder::MIN_CHAIN_WARP, ChainBuilder::MAX_CHAIN_WARP);
    for (SimulationStep& step : chain)
        step.Time = start + Scaled(step.Time - start, factor);
    return chain.back().Time;
}

/// Counts up along the finished chain.
void AddStatistics(Steps& steps)
{
    // Each step adds to the figures of the one before it, using the state that held until then and
    // the minutes it lasted. The first step has no predecessor and may carry no event, so the
    // count begins at the second.
    for (std::size_t i = 1; i < steps.size(); ++i)
    {
        const SimulationStep& before = steps[i - 1];
        steps[i].Statistics = steps[i].LastEvent()->UpdateTeamStatistics(before.Statistics, before.matchState,
                                                                         ToMinutes(steps[i].Time - before.Time));
    }
}

QString Drift(MatchTime away)
{
    return " (drift " + QString::asprintf("%+.1f", ToMinutes(away)) + "')";
}

/// How well the chain filled its time, in raw minutes.
QString FitOf(const Steps& chain, MatchTime built, MatchTime budget)
{
    // The ratio the chain would have needed without the clamp, so `built` must be its length
    // before warping. A chain without length shows 0.
    const double warp = built > MatchTime::zero() ? double(budget.count()) / double(built.count()) : 0;
    return " | chain " + QString::number(chain.size()) + " steps, built " + Number(ToMinutes(built), 3) +
           " raw-min vs budget " + Number(ToMinutes(budget), 3) + " (needed warp " + Number(warp, 2) + ", clamp [" +
           Number(ChainBuilder::MIN_CHAIN_WARP, 2) + ".." + Number(ChainBuilder::MAX_CHAIN_WARP, 2) + "]) | terminal " +
           chain.back().LastEvent()->ToString() + ", appended " + QString::number(chain.size() - 1);
}

QString NameOf(const MatchHighlight& highlight)
{
    return QStringLiteral("highlight id=%1 %2").arg(highlight.Id).arg(EnumName(highlight.Team));
}
}

// A duration scale of zero or less counts as 1, since raw times are found by dividing by it.
// `paths` draws from the same random source, so its draws and those made here form one sequence.
ChainBuilder::ChainBuilder(const MatchStateGraph& graph, const SimulationPhysicsConfig& config, IRandom& random,
                           IRestLogger* logger)
    : graph(graph),
      config(config),
      random(random),
      logger(logger),
      paths(graph, random, logger),
      scale(config.DurationScale > 0 ? config.DurationScale : 1)
{
}

SimulationOutput ChainBuilder::Simulate(const MatchState& initialState, MatchTime initialTime, MatchTime duration,
                                        std::vector<MatchHighlight> highlights)
{
    // Both count from the initial time, which is the same on either clock. With a scale of 2 and a
    // start at 45, match minute 65 is raw minute 55, and 55 turns back into 65.
    const auto toRaw = [&](MatchTime time) { return initialTime + Scaled(time - initialTime, 1 / scale); };
    const auto toMatch = [&](MatchTime raw) { return initialTime + Scaled(raw - initialTime, scale); };
    const MatchTime matchEnd = initialTime + duration;
    const MatchTime end = toRaw(matchEnd);

    const MatchStateNode* node = &graph.GetNode(initialState);
    MatchTime now = initialTime;
    Steps steps{{now, node->State}};

    // The loop needs them in order, since `now` only moves forward. Highlights that share a time
    // keep the order in which they were given.
    std::ranges::stable_sort(highlights, {}, &MatchHighlight::Time);
    for (const MatchHighlight& highlight : highlights)
    {
        // A highlight exactly at the end is still played. A dropped one stays in the list, and so
        // the closing report counts it as missing.
        if (toRaw(highlight.Time) > end)
        {
            if (logger)
                logger->Warn("[SimEngine] DROPPED " + NameOf(highlight) + " at " + Minute(highlight.Time) +
                             " — past this half's end (" + Minute(matchEnd) + ")");
            continue;
        }
        // Nothing begins before the highlight in front of it is over.
        const MatchTime target = std::max(toRaw(highlight.Time), now);

        const MatchStateNode* to = nullptr;
        const MatchStateNode* via = nullptr;
        if (highlight.IsIncident())
            to = FindIncidentNode(highlight, *node, target - now);
        else
        {
            to = FindGoalNode(highlight.Team);
            // Asked once for each goal, before it is known whether a penalty fits. If the graph
            // has no such node, `via` stays null and the goal comes by the plain path.
            if (random.Chance(double(config.PenaltyGoalShare)))
                via = FindPenaltyShotNode(highlight.Team);
        }
        if (!to)
        {
            if (logger)
                logger->Error("[SimEngine] DROPPED " + NameOf(highlight) + ' ' + EnumName(highlight.Type) +
                              " — the graph holds no matching node");
            continue;
        }

        Steps chain = SimulateFromTo(*node, *to, target - now, now, via);
        // Must be read before the next call, which moves the stamps in place.
        const MatchTime built = chain.back().Time - now;
        const MatchTime landed = NormalizeChainToTarget(chain, now, target);
        chain.back().HighlightId = highlight.Id;
        if (logger)
            logger->Debug("[SimEngine] " + NameOf(highlight) + " target " + Minute(highlight.Time) + " -> landed " +
                          Minute(toMatch(landed)) + Drift(toMatch(landed) - highlight.Time) +
                          FitOf(chain, built, target - now) + (via ? " | penalty route rolled" : ""));
        // The state from which the last event starts. A chain has at least two steps, as its path
        // has at least one edge.
        const MatchState& before = chain[chain.size() - 2].matchState;
        // The next stretch starts when this last event is over. Its length lies behind the last
        // stamp and is added unwarped: an incident takes its own duration, a goal the flight of
        // the ball.
        now = landed + (highlight.IsIncident() ? to->State.LastEvent->CalculateDuration(before, config)
                                               : GoalBallTravelGap(before));
        node = to;
        steps.insert(steps.end(), chain.begin() + 1, chain.end()); // Its first step is the one that stands there.
    }

    // Fills what is left with weighted random play. An event that begins before the end is kept
    // even if it lasts beyond it; when the highlights have used up the time, nothing is added.
    while (now < end)
    {
        const MatchTransitionEdge& edge = paths.PickFreeRunEdge(*node);
        steps.push_back({now, edge.To->State});
        now += MatchMinutes(edge.TimeLength);
        node = edge.To;
    }

    // Statistics and the report both work in match minutes, so the stamps must be turned back
    // first.
    for (SimulationStep& step : steps)
        step.Time = toMatch(step.Time);
    AddStatistics(steps);
    if (logger)
        ReportConsistency(steps, highlights, initialTime, matchEnd);
    // Copied before the return, since the braces move `steps` away first and would leave nothing
    // to read.
    const TeamStatistics final = steps.back().Statistics;
    return {std::move(steps), final};
}

const MatchStateNode* ChainBuilder::FindGoalNode(Possession team) const
{
    // All goals of a side lead to one node: the other side's kick-off.
    const auto edge = std::ranges::find_if(graph.Edges, [team](const MatchTransitionEdge& edge) {
        return Is<GoalEvent>(edge.Event) && edge.From->State.possession == team;
    });
    return edge == graph.Edges.end() ? nullptr : edge->To;
}

const MatchStateNode* ChainBuilder::FindPenaltyShotNode(Possession team) const
{
    const auto edge = std::ranges::find_if(graph.Edges, [team](const MatchTransitionEdge& edge) {
        // Unlike a goal, this is matched by the side in possession after the event, not before it.
        return Is<PenaltyKickEvent>(edge.Event) && edge.To->State.possession == team;
    });
    return edge == graph.Edges.end() ? nullptr : edge->To;
}

const MatchStateNode* ChainBuilder::FindIncidentNode(const MatchHighlight& highlight, const MatchStateNode& from,
                                                     MatchTime time)
{
    // The booked side has fouled, so the other one had the ball. A player may be hurt on either side of a foul.
    const bool hadBall = highlight.Type == MatchHighlight::HighlightType::Injury && random.Chance(0.5);
    // Only an injury tosses the coin, for `&&` stops before it otherwise. Other incidents take the
    // opposing side and use up no draw here.
    const Possession withBall = hadBall ? highlight.Team : Other(highlight.Team);
    std::vector<const MatchTransitionEdge*> incidents; // each leads to a node of its own
    for (const MatchTransitionEdge& edge : graph.Edges)
    {
        const auto* incident = dynamic_cast<const IncidentEvent*>(edge.Event.get());
        if (incident && incident->HighlightType() == highlight.Type && edge.From->State.possession == withBall)
            incidents.push_back(&edge);
    }
    if (incidents.empty())
        return nullptr;
    // The minute matters more than the place: with little time left, the foul happens where it can be reached.
    const MatchTransitionEdge* drawn = random.Pick(incidents);
    const std::vector<double> minutes = paths.MinutesFrom(from);
    // Measured to the node the incident's edge leaves, as the incident's own length comes after
    // its stamp.
    const auto away = [&](const MatchTransitionEdge* edge) { return minutes[std::size_t(edge->From->Index)]; };
    // Even when pressed to 0.8 of its length, the way may come at most one match minute late,
    // which is 1 / scale raw minutes. With a scale of 2 and 3 minutes left the limit is 3.5: an
    // incident 4 minutes away gives 3.2 and is kept, one 4.5 away gives 3.6 and the nearest is
    // taken instead.
    const bool isTooFar = away(drawn) * MIN_CHAIN_WARP > ToMinutes(time) + 1 / scale;
    return isTooFar ? (*std::ranges::min_element(incidents, {}, away))->To : drawn->To;
}

Steps ChainBuilder::SimulateFromTo(const MatchStateNode& from, const MatchStateNode& to, MatchTime exactDuration,
                                   MatchTime startingTime, const MatchStateNode* via)
{
    const double budget = ToMinutes(exactDuration);
    MatchPath path;
    int lockedTailCount = 1;
    if (via)
    {
        // Two searches, because a highlight-only edge may be used only to enter the goal of a
        // search.
        path = paths.FindBasePath(from, *via);
        const MatchPath tail = paths.FindBasePath(*via, to);
        path.insert(path.end(), tail.begin(), tail.end());
        // Keeps the padding out of the tail: with a tail of 1 edge the count is 2, and the last
        // edge is not replaced. The edge into `via` may be, but by a detour that ends at `via`
        // again.
        lockedTailCount = int(tail.size()) + 1;
        // Judged without the warp: a penalty that would fit only after pressing is given up too,
        // and the plain path takes its place.
        if (budget < PathFinder::StampedSpan(path))
            path.clear(); // No time for a penalty.
    }
    if (path.empty())
    {
        path = paths.FindBasePath(from, to);
        lockedTailCount = 1;
    }
    // `FindBasePath` returns no edges when both nodes are the same, and a chain needs at least
    // one.
    if (path.empty())
    {
        // Two goals in a row by one side begin and end at the same kick-off: leave it first.
        path.push_back(&paths.PickFreeRunEdge(from));
        const MatchPath back = paths.BfsShortestPath(*path.back()->To, to);
        path.insert(path.end(), back.begin(), back.end());
    }

    const double span = PathFinder::StampedSpan(path);
    if (budget > span)
    {
        // The warp makes up for what is missing, but not for more than it may stretch: a minute beside it is enough.
        const double minute = 1 / scale;
        // With a scale of 2 a match minute is 0.5 raw minutes. For a budget of 5.5 the tolerated
        // lack is 5.5 - 5 / 1.25 = 1.5: a span of 4 stretched by 1.25 reaches 5, which is half a
        // raw minute short.
        paths.ExpandPath(path, budget, lockedTailCount, budget - (budget - minute) / MAX_CHAIN_WARP);
    }
    else if (logger)
        logger->Debug("[SimEngine] shortest path already overruns its slot: base " + Number(span, 3) +
                      " raw-min > budget " + Number(budget, 3) +
                      " — nothing to pad, the warp clamp decides where this lands");
    return AssignTimestamps(path, startingTime);
}

// Takes the straight line from the middle of the shot's zone to the middle of the goal line, flown
// at the lowest configured shot speed and lengthened by 15 percent. A distance of 20 at a speed of
// 10 gives 2.3 seconds.
MatchTime ChainBuilder::GoalBallTravelGap(const MatchState& shotFrom) const
{
    const double width = double(config.FieldWidth);
    const double height = double(config.FieldHeight);
    const QPoint zone = MatchStateUtils::ToCoord(shotFrom.fieldZone);
    // The side in possession decides which goal is meant, so this needs the state before the goal;
    // after it the other side has the ball.
    const double goalX = MatchStateUtils::IsAttackingRight(shotFrom.HomeSide, shotFrom.possession) ? width : 0;
    const double distance = std::hypot(goalX - (zone.x() + 0.5) * width / MatchStateUtils::GridSize,
                                       height / 2 - (zone.y() + 0.5) * height / MatchStateUtils::GridSize);
    return MatchSeconds(distance * double(GOAL_TRAVEL_SAFETY) / double(config.MinBallShootSpeed));
}

// Needs a logger, which the caller checks. Goals are compared by number alone, not by side or
// minute, while each incident must be found exactly once by id and type. Differences are logged
// and the chain stays as it is.
void ChainBuilder::ReportConsistency(const Steps& steps, const std::vector<MatchHighlight>& highlights, MatchTime from,
                                     MatchTime to) const
{
    QStringList requested;
    for (const MatchHighlight& highlight : highlights)
        if (!highlight.IsIncident())
            requested << Minute(highlight.Time) + EnumName(highlight.Team);
    QStringList produced;
    // The step of a goal already shows the other side in possession, so the scorer is its
    // opposite.
    for (const SimulationStep& step : steps)
        if (Is<GoalEvent>(step.LastEvent()))
            produced << Minute(step.Time) + EnumName(Other(step.matchState.possession));
    logger->Debug(
        QStringLiteral("[SimEngine] half %1'-%2': %3 goals requested [%4] -> %5 goals produced [%6] | %7 steps "
                       "total")
            .arg(Number(ToMinutes(from), 0), Number(ToMinutes(to), 0))
            .arg(requested.size())
            .arg(requested.join(", "))
            .arg(produced.size())
            .arg(produced.join(", "))
            .arg(steps.size()));
    if (requested.size() != produced.size())
        logger->Error(QStringLiteral("[SimEngine] SCORE MISMATCH: server sent %1 goals, the simulation produced %2")
                          .arg(requested.size())
                          .arg(produced.size()));

    for (const MatchHighlight& highlight : highlights)
    {
        const auto realises = [&](const SimulationStep& step) {
            const auto* incident = dynamic_cast<const IncidentEvent*>(step.LastEvent().get());
            return step.HighlightId == highlight.Id && incident && incident->HighlightType() == highlight.Type;
        };
        // Goals get a fixed 1, as they were compared by number above. A dropped incident gives 0
        // and is logged.
        const auto count = highlight.IsIncident() ? std::ranges::count_if(steps, realises) : 1;
        if (count != 1)
            logger->Error(QStringLiteral("[SimEngine] INCIDENT MISMATCH: highlight id=%1 %2 %3 produced %4 steps")
                              .arg(highlight.Id)
                              .arg(EnumName(highlight.Type), EnumName(highlight.Team))
                              .arg(count));
    }
}
