#include "tests/ui/packs/PackStage.h"

#include <QElapsedTimer>
#include <QGuiApplication>

#include <algorithm>
#include <cstdio>

/// The classic reveal in a real window, drawn as fast as it can be: its own time goes by in sixtieths of a second. Says
/// how long a frame takes in its slowest second.
int main(int argc, char** argv)
{
    QGuiApplication application(argc, argv);
    PackStage player;
    QQuickWindow& window = player.stage.window;
    Forget(player.world.pages.PrewarmAsync(PackOpeningPageDataModel::ADDRESS, {}));
    player.Pass(0.5);
    Forget(player.launcher.OpenAsync(QStringLiteral("PKG"), {}));

    std::vector<double> times;
    QElapsedTimer clock;
    bool isDrawn = false;
    QObject::connect(
        &window, &QQuickWindow::frameSwapped, &window, [&] { isDrawn = true; }, Qt::QueuedConnection);
    double slowest = 0;
    for (int frame = 1; frame <= 8 * 60; ++frame)
    {
        clock.start();
        player.world.frames.Update(1.0 / 60);
        window.update();
        for (isDrawn = false; !isDrawn;)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        times.push_back(double(clock.nsecsElapsed()) / 1e6);
        if (frame % 60)
            continue;
        std::ranges::sort(times);
        slowest = std::max(slowest, times[times.size() / 2]);
        times.clear();
    }
    std::printf("A frame takes %.1f ms\n", slowest);
    return 0;
}
