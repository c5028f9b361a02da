/*
 * Measures what a moving pitch costs to draw, and how much memory matches leave behind. The rig
 * plays the match; after each update of its frame loop the current pitch is handed to PitchOnPage,
 * which shows it in a window and grabs the picture. The first benchmark compares frames with and
 * without movement, the second reads the heap after each of ten matches.
 */
#include "benchmarks/Promises.h"
#include "simulation/visuals/show/PitchElement.h"
#include "tests/simulation/support/MatchRig.h"
#include "tests/simulation/support/PitchLoader.h"
#include "tests/support/FakeLogger.h"
#include "tests/support/Picture.h"

#include <malloc.h>

#include <algorithm>

namespace {
/// The real pitch on a page of 900 × 1950, drawn by the processor.
class PitchOnPage
{
public:
    PitchOnPage()
    {
        // Read from the source tree at run time, so the sources must lie where TOLVAR_SOURCE says.
        stage.Load(QUrl::fromLocalFile(TOLVAR_SOURCE "/tests/engine/look/LookSheet.qml"));
        picture.setParentItem(&stage.canvas);
        picture.setSize(PitchPlane::CanvasSize);
        picture.setY(560);
    }
    void Follow(const MatchFieldViewer& pitch, double seconds)
    {
        // The seconds must be those the frame loop was given, so that the picture keeps pace with
        // the match.
        picture.Show(pitch.Frame(), {pitch.Whistle(), pitch.Card(), pitch.OffsideLine()}, seconds);
    }
    bool IsReady() const { return picture.IsReady(); }
    double DrawMilliseconds()
    {
        // Events still waiting are delivered before the clock starts, and those that the grab
        // leaves behind are handled after it is read, so neither count.
        QCoreApplication::sendPostedEvents();
        QElapsedTimer timer;
        timer.start();
        (void)stage.window.grabWindow();
        const double milliseconds = double(timer.nsecsElapsed()) / 1e6;
        QCoreApplication::processEvents();
        return milliseconds;
    }

private:
    // Declared before the picture, which hangs on its canvas and is destroyed first.
    Stage stage;
    PitchElement picture;
};

using Rig = MatchRigWith<PitchLoader>;

// Of 600 values it takes index 300, the 301st smallest, without averaging the two in the middle.
// The list must not be empty.
double Median(std::vector<double> values)
{
    std::ranges::sort(values);
    return values[values.size() / 2];
}

void AMovingPitch(benchmark::State& state)
{
    FakeLogger logger;
    Rig rig(logger);
    PitchOnPage page;
    Forget(rig.orchestrator.StartMatchAsync(rig.match, rig.FirstHalf(5, SampleHighlights(5)), {}));
    const auto step = [&](double seconds) {
        rig.frames.Update(seconds);
        // The loader holds the pitch weakly. While there is none, the match still moves on and the
        // page keeps what it showed.
        if (const auto pitch = rig.loader.last.lock())
            page.Follow(*pitch, seconds);
    };
    // It is drawn in the background, and the match must not run away meanwhile.
    for (; !page.IsReady(); step(0))
        page.DrawMilliseconds();
    // The beginning of the match passes unmeasured.
    while (rig.frames.GameTime() < 10)
        step(1.0 / 60);
    std::vector<double> moving, still;
    for (auto _ : state)
    {
        step(1.0 / 60);
        // The first drawing follows a step, the second follows none, so the difference of their
        // medians is the price of movement: 9 ms and 8 ms make 1 ms.
        moving.push_back(page.DrawMilliseconds());
        still.push_back(page.DrawMilliseconds());
    }
    // An empty pitch would be cheap to draw and make the figure worthless.
    if (rig.loader.last.lock()->Frame().Discs.size() < 20)
        return state.SkipWithError("the men have left the pitch");
    Promises::Keep(state, "drawing the moving pitch, of each frame", Median(moving) - Median(still), 1.5, "ms");
}
BENCHMARK(AMovingPitch)->Iterations(600)->Unit(benchmark::kMillisecond);

void TenMatches(benchmark::State& state)
{
    // One reading for each match: index 4 is the heap after the fifth, the last one that after the
    // tenth.
    std::vector<double> megabytes;
    // One page serves all ten matches, so what it keeps for itself is not built anew each time.
    PitchOnPage page;
    for (auto _ : state)
        for (int match = 0; match < 10; ++match)
        {
            {
                FakeLogger logger;
                Rig rig(logger, quint64(match));
                rig.orchestrator.SetSpeedMultiplier(4);
                bool isOver = false;
                // Subscribed before the match starts, so that its end cannot be missed.
                const Subscription over = rig.orchestrator.MatchFinished.Subscribe([&] { isOver = true; });
                const auto playUntil = [&](auto condition) {
                    while (!condition())
                    {
                        rig.frames.Update(1.0 / 30);
                        if (const auto pitch = rig.loader.last.lock())
                            page.Follow(*pitch, 1.0 / 30);
                        page.DrawMilliseconds();
                    }
                };
                Forget(rig.orchestrator.StartMatchAsync(rig.match,
                                                        rig.FirstHalf(match, SampleHighlights(quint64(match))), {}));
                // The second half is handed over only once the orchestrator waits for it.
                playUntil([&] { return rig.orchestrator.IsAwaitingSecondHalf(); });
                Forget(rig.orchestrator.ContinueSecondHalfAsync(rig.SecondHalf(match, {}), {}));
                playUntil([&] { return isOver; });
            }
            // Read after the block above has ended, when rig, logger and subscription are
            // destroyed. What is still allocated then has outlived its match.
            megabytes.push_back(double(mallinfo2().uordblks) / 1e6);
        }
    // The first matches fill what is kept for the next.
    Promises::Keep(state, "memory that the last five of ten matches keep", megabytes.back() - megabytes[4], 1, "MB");
}
BENCHMARK(TenMatches)->Iterations(1)->Unit(benchmark::kMillisecond);
}
