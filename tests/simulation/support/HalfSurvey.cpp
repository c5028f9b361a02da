/*
 * Simulates a run of halves, one for each seed from 1 up, and condenses them into a table of
 * figures. Of builds each half, times its simulation, compares the placed highlights with the
 * moments they were meant for and adds up the statistics. It sorts its lists at the very end,
 * because ToString reads them through Quantile, which expects ascending order. A half whose
 * simulation throws is counted as failed and left out of the rest.
 */
#include "tests/simulation/support/HalfSurvey.h"

#include "simulation/chain/MatchSimulationEngine.h"
#include "simulation/events/ShotEvents.h"
#include "simulation/match/MatchSetupFactory.h"
#include "tests/simulation/support/SampleMatch.h"

#include <QElapsedTimer>

#include <algorithm>
#include <set>

namespace {
constexpr MatchTime minute = std::chrono::minutes(1);

double MillisecondsOf(const std::function<void()>& work)
{
    QElapsedTimer timer;
    timer.start();
    work();
    return double(timer.nsecsElapsed()) / 1e6;
}

// Visits what can be reached from the first node, so the graph must have at least one. The queue
// grows while it is being read, hence the loop by index: push_back may move the elements and would
// leave iterators dangling. Marking a node when it is queued, not when it is read, keeps it from
// being queued twice.
void WalkBreadthFirst(const MatchStateGraph& graph)
{
    std::vector<bool> seen(graph.Nodes.size());
    std::vector<const MatchStateNode*> queue{&graph.Nodes.front()};
    seen[0] = true;
    for (std::size_t next = 0; next < queue.size(); ++next)
        for (const MatchTransitionEdge* edge : queue[next]->Outgoing)
            if (!seen[std::size_t(edge->To->Index)])
            {
                seen[std::size_t(edge->To->Index)] = true;
                queue.push_back(edge->To);
            }
}

/// The earliest moment at which the rules of play allow what the step shows, when the step before it is the last one
/// given.
MatchTime Earliest(const MatchStateGraph& graph, const SimulationPhysicsConfig& config, const SimulationStep& from,
                   MatchTime begin, const SimulationStep& highlight)
{
    // A generator of its own, so that this check does not disturb the one that the engines draw
    // from.
    SeededRandom random(1);
    const PathFinder paths(graph, random, nullptr);
    const std::vector<double> minutes = paths.MinutesFrom(graph.GetNode(from.matchState));
    double least = std::numeric_limits<double>::infinity();
    // An edge fits when it carries the same event and leaves the same side in possession. What
    // counts is the time to the node where the edge starts, for the event happens on leaving it.
    // Of several fitting edges the quickest to reach decides.
    for (const MatchTransitionEdge& edge : graph.Edges)
        if (edge.Event == highlight.LastEvent() && edge.To->State.possession == highlight.matchState.possession)
            least = std::min(least, minutes[std::size_t(edge.From->Index)]);
    // The path's minutes are shortened by the strongest warp a chain may use and then stretched to
    // the match clock, which gives a lower bound rather than a likely time.
    return begin + MatchMinutes(least * ChainBuilder::MIN_CHAIN_WARP * double(config.DurationScale));
}
}

// Takes the element at share times size, rounded down and held to the last index. Of 4 values a
// share of 0.5 gives index 2, the third; of 100 values 0.99 gives index 99. An empty list makes
// at() throw std::out_of_range.
double Quantile(const std::vector<double>& ascending, double share)
{
    return ascending.at(std::min(std::size_t(double(ascending.size()) * share), ascending.size() - 1));
}

HalfSurvey HalfSurvey::Of(int halves)
{
    HalfSurvey survey;
    survey.halves = halves;
    const SimulationPhysicsConfig config;
    const MatchDataPointer match = SampleMatchData();
    // One generator goes to each engine in turn, and its state carries over from half to half.
    SeededRandom sideways(7);
    std::set<QString> chains;
    // Odd seeds build first halves and even ones second halves, so a survey of two or more covers
    // both.
    for (int seed = 1; seed <= halves; ++seed)
    {
        const HalfSetupPointer half =
            seed % 2 ? MatchSetupFactory()
                           .BuildFirstHalf(*match, seed, true, WholeHalf(SampleHighlights(quint64(seed))))
                           ->FirstHalf
                     : MatchSetupFactory().BuildSecondHalf(*match, seed, true,
                                                           WholeHalf(SampleHighlights(quint64(seed), 45)));
        const std::vector<MatchHighlight> highlights = half->FirstSegment->PlayedHighlights();
        // Counted before the simulation, so the highlights of a half that fails still show up as
        // wanted but not placed.
        survey.highlights += int(highlights.size());
        std::unique_ptr<MatchSimulationEngine> engine;
        SimulationOutput output;
        try
        {
            // The time includes building the engine and its graph. The engine is declared outside
            // the lambda because its graph is needed again below.
            survey.milliseconds.push_back(MillisecondsOf([&] {
                engine =
                    std::make_unique<MatchSimulationEngine>(half->InitialState, half->Seed, config, sideways, nullptr);
                output = engine->Simulate(half->InitialState, half->InitialTime, half->Duration, highlights);
            }));
        }
        catch (const std::exception&)
        {
            ++survey.failed;
            continue;
        }

        // Times and event names joined into one text serve as a fingerprint: two halves repeat
        // each other only if both agree at every step.
        QString chain;
        std::size_t before = 0;
        for (std::size_t i = 0; i < output.Steps.size(); ++i)
        {
            const SimulationStep& step = output.Steps[i];
            chain += QString::number(step.Time.count()) + (step.LastEvent() ? step.LastEvent()->ToString() : QString());
            if (!step.HighlightId)
                continue;
            ++survey.placed;
            // Each placed highlight must carry the Id of one in the list, since the result of find
            // is used without a check.
            const MatchTime wanted = std::ranges::find(highlights, *step.HighlightId, &MatchHighlight::Id)->Time;
            // Play towards this highlight sets out from the state of the previous one, or of the
            // very first step, and begins when the step after that takes place.
            const MatchTime earliest =
                Earliest(engine->GetGraph(), config, output.Steps[before], output.Steps[before + 1].Time, step);
            // More than a minute early is off, and so is more than a minute later than both the
            // wanted time and the earliest possible one. With 30:00 wanted and 32:00 the earliest,
            // a step at 32:30 is only pushed back, by 2.5 minutes, while one at 33:30 is off.
            if (wanted - step.Time > minute || step.Time - std::max(wanted, earliest) > minute)
                ++survey.offTheirMinute;
            else if (step.Time - wanted > minute)
            {
                ++survey.pushedBack;
                survey.longestPush = std::max(survey.longestPush, ToMinutes(step.Time - wanted));
            }
            // Moves on only after the check, which needs the index of the highlight before.
            before = i;
        }
        if (!chains.insert(chain).second)
            ++survey.repeated;

        const TeamStatistics& statistics = output.MatchFinalStatistics;
        const auto both = [](const auto& pair) { return double(pair.HomeValue + pair.AwayValue); };
        survey.homePossession.push_back(statistics.Possession.HomeValue / both(statistics.Possession));
        survey.passes += both(statistics.PassCount) / halves;
        survey.correctPasses += both(statistics.CorrectPassCount) / halves;
        survey.shots += both(statistics.ShootsCount) / halves;
        if (seed == halves)
        {
            // One walk is too short to time well, so the last half's graph is walked 200 times and
            // the time divided.
            constexpr int walks = 200;
            survey.walkMilliseconds = MillisecondsOf([&] {
                                          for (int i = 0; i < walks; ++i)
                                              WalkBreadthFirst(engine->GetGraph());
                                      }) /
                                      walks;
        }
    }
    std::ranges::sort(survey.homePossession);
    std::ranges::sort(survey.milliseconds);
    return survey;
}

QString HalfSurvey::ToString() const
{
    const SimulationPhysicsConfig config;
    const auto line = [](const QString& name, const QString& value) { return name.leftJustified(44) + value + '\n'; };
    const auto number = [](double value, int digits = 0) { return QString::number(value, 'f', digits); };
    const auto percent = [&](double share) { return number(100 * share) + " %"; };
    // Needs at least one half that did not fail, or Quantile throws on the empty list.
    const double median = Quantile(milliseconds, 0.5);
    return line("halves", number(halves)) + line("highlights placed", number(placed) + " of " + number(highlights)) +
           line("off their minute by more than one", number(offTheirMinute)) +
           line("pushed back by the highlight before them",
                number(pushedBack) + ", at most " + number(longestPush, 1) + " minutes") +
           line("chains that failed", number(failed)) + line("halves that repeat a chain", number(repeated)) +
           line("possession of the home side", "half of all between " + percent(Quantile(homePossession, 0.25)) +
                                                   " and " + percent(Quantile(homePossession, 0.75)) +
                                                   ", 9 of 10 between " + percent(Quantile(homePossession, 0.05)) +
                                                   " and " + percent(Quantile(homePossession, 0.95))) +
           // On the match clock every event lasts longer than on a real pitch, so there are fewer of them.
           line("passes a half",
                number(passes) + ", at the pace of a real pitch " + number(passes * double(config.DurationScale))) +
           line("passes that arrive", percent(correctPasses / passes)) + line("shots a half", number(shots, 1)) +
           line("building a half", "median " + number(median, 2) + " ms, slowest hundredth " +
                                       number(Quantile(milliseconds, 0.99), 2) + " ms") +
           line("one walk over the whole graph",
                number(walkMilliseconds, 3) + " ms: a half takes " + number(median / walkMilliseconds) + " of them");
}
