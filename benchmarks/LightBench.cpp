#include "benchmarks/Promises.h"

#include <QProcess>

namespace {
/// As phones without a quick graphics card draw it: by a program that stands in for one, and says how long a frame
/// takes.
double FrameOf(benchmark::State& state, const char* program)
{
    double quickest = 1e9;
    for (auto _ : state)
    {
        QProcess show;
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.remove("QT_QPA_PLATFORM");
        environment.remove("QT_QUICK_BACKEND");
        show.setProcessEnvironment(environment);
        show.start(program, QStringList());
        show.waitForFinished(60000);
        const QList<QByteArray> words = show.readAllStandardOutput().split(' ');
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
