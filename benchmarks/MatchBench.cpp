/*
 * Times three stages of a match: building a half, playing it frame by frame, and moving the men
 * with the ball. The first and the last read their numbers from surveys of the test support, while
 * the middle one drives the frame loop of a rig itself.
 */
#include "benchmarks/Promises.h"
#include "tests/simulation/support/HalfSurvey.h"
#include "tests/simulation/support/MatchRig.h"
#include "tests/simulation/support/PitchSurvey.h"
#include "tests/support/FakeLogger.h"

namespace {
void BuildingAHalf(benchmark::State& state)
{
    HalfSurvey survey;
    for (auto _ : state)
        survey = HalfSurvey::Of(1000);
    const double median = Quantile(survey.milliseconds, 0.5);
    state.counters["one walk over the graph, ms"] = survey.walkMilliseconds;
    // Told in walks over the graph, the figure depends less on the machine: a median of 6 ms and a
    // walk of 0.5 ms make 12.
    state.counters["walks for a half"] = median / survey.walkMilliseconds;
    Promises::Keep(state, "building a half of a match, median", median, 10, "ms");
    Promises::Keep(state, "building a half of a match, slowest hundredth", Quantile(survey.milliseconds, 0.99), 40,
                   "ms");
}
BENCHMARK(BuildingAHalf)->Iterations(1)->Unit(benchmark::kMillisecond);

void PlayingAHalf(benchmark::State& state)
{
    FakeLogger logger;
    MatchRig rig(logger);
    Forget(rig.orchestrator.StartMatchAsync(rig.match, rig.FirstHalf(5, SampleHighlights(5)), {}));
    rig.frames.Advance(10); // Everybody has walked on, and the chain is built.
    int steps = 0;
    const Subscription counting =
        rig.simulation.NextStepReached.Subscribe([&steps](const SimulationStep&, const auto&) { ++steps; });
    // 1,800 frames, or thirty seconds of play.
    constexpr int frames = 60 * 30;
    QElapsedTimer timer;
    timer.start();
    for (auto _ : state)
        for (int i = 0; i < frames; ++i)
            rig.frames.Update(1.0 / 60);
    // Dividing by the frames of one iteration is right because the benchmark is registered with
    // just one.
    const double perFrame = double(timer.nsecsElapsed()) / 1e6 / frames;
    state.counters["steps"] = steps;
    // A match that does not move has cheap frames, which would prove nothing.
    if (steps < 10)
        return state.SkipWithError("the match stands still");
    // A frame lasts 16.7 ms, so 0.1 ms of work is 0.6 % of it.
    Promises::Keep(state, "playing a match, of each frame", 100 * perFrame / (1000.0 / 60), 1, "%");
}
BENCHMARK(PlayingAHalf)->Iterations(1)->Unit(benchmark::kMillisecond);

void MovingAllMen(benchmark::State& state)
{
    PitchSurvey survey;
    for (auto _ : state)
        survey = PitchSurvey::Of({.halves = 20});
    Promises::Keep(state, "moving 22 men and the ball, of each frame", survey.milliseconds / survey.frames, 1, "ms");
}
BENCHMARK(MovingAllMen)->Iterations(1)->Unit(benchmark::kMillisecond);
}
