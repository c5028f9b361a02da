#include "benchmarks/Promises.h"

#include <QProcess>

namespace {
/// As phones without a quick graphics card draw it: by a program that stands in for one.
void BrightestMoment(benchmark::State& state)
{
    double quickest = 1e9;
    for (auto _ : state)
    {
        QProcess show;
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.remove("QT_QPA_PLATFORM");
        environment.remove("QT_QUICK_BACKEND");
        show.setProcessEnvironment(environment);
        show.start(TOLVAR_LIGHT_SHOW, QStringList());
        show.waitForFinished(30000);
        const QList<QByteArray> words = show.readAllStandardOutput().split(' ');
        if (words.size() < 4)
            state.SkipWithError("the show did not say how long its frames take");
        else
            quickest = std::min(quickest, words[3].toDouble());
    }
    Promises::Keep(state, "a frame full of light, rays and 200 sparks", quickest, 33, "ms");
}
BENCHMARK(BrightestMoment)->Iterations(3)->Unit(benchmark::kSecond);
}
