/*
 * Measures the walkout in two ways: the frame times that a separate program reports for each beat,
 * and the cost of making all shards and strips of light at once in this process. Both keep the
 * quickest of several runs, which leaves out disturbances by the machine.
 */
#include "benchmarks/Promises.h"
#include "benchmarks/RunShow.h"
#include "engine/random/Random.h"
#include "ui/packs/walkout/light/HelixRibbons.h"
#include "ui/packs/walkout/light/OutlineTrace.h"
#include "ui/packs/walkout/shatter/ShardGraphic.h"

namespace {
/// In a real window, drawn by a program that stands in for a graphics card. The quickest run of each beat counts.
void WalkoutBeats(benchmark::State& state)
{
    std::map<QByteArray, double> beats;
    for (auto _ : state)
    {
        for (const QByteArray& line : RunShow(TOLVAR_WALKOUT, {"--measure"}).split('\n'))
            if (const QList<QByteArray> words = line.split(' '); words.size() == 2)
            {
                // emplace leaves an existing entry alone and returns it, so the next line lowers
                // it if this run was quicker: 12 and then 9 leaves 9.
                const auto known = beats.emplace(words[0], words[1].toDouble()).first;
                known->second = std::min(known->second, words[1].toDouble());
            }
    }
    if (beats.empty())
        return state.SkipWithError("the walkout did not say how long its frames take");
    // The quickest runs are compared with each other here, so the promise is about the beat that
    // is slow even at its best. The map must not be empty, which the check above ensures.
    const auto slowest = std::ranges::max_element(beats, {}, [](const auto& beat) { return beat.second; });
    Promises::Keep(state, "a frame of the walkout's slowest beat, \"" + slowest->first.toStdString() + '"',
                   slowest->second, 33, "ms");
}
BENCHMARK(WalkoutBeats)->Iterations(3)->Unit(benchmark::kSecond);

/// All that could have to be made anew in one frame: the shards as the pack cracks, and every strip of light.
void WalkoutShapes(benchmark::State& state)
{
    UnseededRandom random;
    QImage picture(500, 667, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::darkMagenta);
    const QRectF area(0, 0, 1000, 1333);
    std::vector<std::unique_ptr<ShardGraphic>> shards;
    for (int i = 0; i < 21; ++i)
        shards.push_back(std::make_unique<ShardGraphic>());
    PackShards pack;
    HelixRibbons ribbons;
    OutlineTrace rim;
    GlowMesh mesh;
    const double times = Promises::Ratio(
        state,
        [&] {
            pack.Prepare(area, int(shards.size()), random);
            // The count given to Prepare is the number of shards, and Count must not exceed it,
            // since it indexes them.
            for (int i = 0; i < pack.Count(); ++i)
                shards[std::size_t(i)]->SetShape(picture, area, pack.Cell(i), pack.Centroid(i));
            for (const bool front : {true, false})
            {
                ribbons.front = front;
                ribbons.Build(mesh, {}, 1.2, 1);
            }
            rim.Build(mesh, area, {.Head = 0.5, .Intensity = 1}, 1);
        },
        [] {
            // The reference only spins for one millisecond, 1000000 ns, so the ratio can be read
            // as milliseconds: work of 6 ms gives about 6. ClobberMemory keeps the compiler from
            // dropping the empty loop.
            QElapsedTimer millisecond;
            for (millisecond.start(); millisecond.nsecsElapsed() < 1000000;)
                benchmark::ClobberMemory();
        });
    Promises::Keep(state, "making the walkout's shards and strips in one frame", times, 8, "ms");
}
BENCHMARK(WalkoutShapes)->Iterations(50)->Unit(benchmark::kMillisecond);
}
