#include "benchmarks/Promises.h"
#include "benchmarks/RunShow.h"

namespace {
/// As phones without a quick graphics card draw it: by a program that stands in for one, and says how long a frame
/// takes.
double FrameOf(benchmark::State& state, const char* program)
{
    double quickest = 1e9;
    for (auto _ : state)
    {
        const QList<QByteArray> words = RunShow(program).split(' ');
        if (words.size() < 4)
            state.SkipWithError("the show did not say how long its frames take");
        else
            quickest = std::min(quickest, words[3].toDouble());
    }
    return quickest;
}

void BrightestMoment(benchmark::State& state)
{
    Promises::Keep(state, "a frame full of light, rays and 200 sparks", FrameOf(state, TOLVAR_LIGHT_SHOW), 33, "ms");
}
BENCHMARK(BrightestMoment)->Iterations(3)->Unit(benchmark::kSecond);

void RevealOfACard(benchmark::State& state)
{
    Promises::Keep(state, "a frame of a pack's classic reveal, in its slowest second", FrameOf(state, TOLVAR_PACK_SHOW),
                   33, "ms");
}
BENCHMARK(RevealOfACard)->Iterations(3)->Unit(benchmark::kSecond);
}
