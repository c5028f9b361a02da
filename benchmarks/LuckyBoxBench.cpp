#include "benchmarks/Promises.h"
#include "benchmarks/RunShow.h"

namespace {
/// Every moment of the lucky box as phones without a quick graphics card draw it: by a program that stands in for one.
void LuckyBoxMoments(benchmark::State& state)
{
    std::map<std::string, double> quickest;
    for (auto _ : state)
    {
        for (const QByteArray& line :
             RunShow(TOLVAR_LUCKY_BOX, {"--measure", "entrance", "tap", "better-5", "opening", "slow-server"})
                 .split('\n'))
            if (const QList<QByteArray> words = line.split(' '); words.size() == 4)
            {
                double& time = quickest.try_emplace(words[0].toStdString(), 1e9).first->second;
                time = std::min(time, words[1].toDouble());
            }
    }
    if (quickest.size() != 5)
        state.SkipWithError("the show did not say how long its frames take");
    for (const auto& [moment, time] : quickest)
        Promises::Keep(state, "a frame of the lucky box: " + moment, time, 33, "ms");
}
BENCHMARK(LuckyBoxMoments)->Iterations(2)->Unit(benchmark::kSecond);
}
