#include "benchmarks/Promises.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"
#include "ui/splash/SplashPage.h"

#include <QElapsedTimer>

#include <algorithm>

namespace {
/// A window of 900 × 1950 whose frames are drawn by the processor, one after another.
class DrawnFrames : public ScreenStage
{
public:
    DrawnFrames()
    {
        ShowSomePage();
        Pass(0.2);
    }
    double Milliseconds()
    {
        QElapsedTimer timer;
        timer.start();
        world.frames.Update(1.0 / 60);
        QCoreApplication::processEvents();
        (void)stage.window.grabWindow();
        return double(timer.nsecsElapsed()) / 1e6;
    }
    double Slowest(int frames)
    {
        double slowest = 0;
        for (; frames > 0; --frames)
            slowest = std::max(slowest, Milliseconds());
        return slowest;
    }
};

/// Of several rounds: another program that takes the processor for a moment spoils one of them.
double Median(std::vector<double> rounds)
{
    std::ranges::sort(rounds);
    return rounds[rounds.size() / 2];
}

void CachedPopupOverABlurredPage(benchmark::State& state)
{
    DrawnFrames frames;
    const auto open = [&frames] {
        Forget(frames.world.popups.ShowAsync(ConfirmPopupBuilder()
                                                 .SetTitle("خروج")
                                                 .SetMessage("می‌مانی؟")
                                                 .AsInfo("بله", {})
                                                 .WithBlur(true)
                                                 .Build()));
    };
    const auto close = [&frames] {
        frames.world.popups.TryCloseActive();
        frames.Slowest(30);
    };
    open();
    frames.Slowest(40);
    close();
    std::vector<double> first, later;
    for (auto _ : state)
    {
        open();
        first.push_back(0);
        while (!frames.Find<ConfirmPopupView>()) // It waits for the picture of the page behind it.
            first.back() = std::max(first.back(), frames.Milliseconds());
        later.push_back(frames.Slowest(40));
        close();
    }
    Promises::Keep(state, "a cached popup's first frame", Median(first), 100, "ms");
    Promises::Keep(state, "a cached popup's later frames", Median(later), 33, "ms");
}
BENCHMARK(CachedPopupOverABlurredPage)->Iterations(9)->Unit(benchmark::kMillisecond);

void PrewarmedPage(benchmark::State& state)
{
    DrawnFrames frames;
    ScreensInstaller::InstallBindings(frames.world.container);
    const QString address = QStringLiteral("Page/Splash");
    frames.world.registry.Add<PresenterBase>(address); // The drawing alone.
    std::vector<double> opening;
    for (auto _ : state)
    {
        Forget(frames.world.pages.PrewarmAsync(address, {}));
        frames.Slowest(5);
        QElapsedTimer timer;
        timer.start();
        Forget(frames.world.pages.ShowAsync(std::make_shared<DataModelBase>(address)));
        frames.Milliseconds();
        opening.push_back(double(timer.nsecsElapsed()) / 1e6);
        if (!frames.Find<SplashPageView>())
            state.SkipWithError("the page is not there after one frame");
        frames.Slowest(30);
        frames.world.factory.Destroy(frames.world.pages.TryGetCached(address));
    }
    Promises::Keep(state, "a prewarmed page, from the call to its first frame", Median(opening), 33, "ms");
}
BENCHMARK(PrewarmedPage)->Iterations(9)->Unit(benchmark::kMillisecond);
}
