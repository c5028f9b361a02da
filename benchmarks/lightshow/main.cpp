/*
 * Draws a scene of rays, light, a card and sparks in a real window, times 120 frames and prints
 * the median. Each swapped frame asks for the next one, and the last ends the program. The
 * animation advances by a fixed step before each frame.
 */
#include "engine/frames/FrameLoop.h"
#include "engine/look/Look.h"

#include <QElapsedTimer>
#include <QGuiApplication>
#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickWindow>

#include <algorithm>
#include <cstdio>
#include <memory>
#include <vector>

/// The brightest moment of a show in a real window: everything moves, and nothing waits. Says how long a frame takes.
int main(int argc, char** argv)
{
    QGuiApplication application(argc, argv);
    FrameLoop frames;
    QQmlEngine engine;
    PrepareLook(engine);
    QQmlComponent component(&engine);
    component.setData(R"(
        import QtQuick
        import Engine
        Item {
            width: 1800
            height: 3900
            transformOrigin: Item.TopLeft
            scale: 0.5
            PageBackground { source: ":/scenery/floodlit.svg" }
            SoftLight { width: 2400; height: 2400; x: -300; y: 500; color: Theme.accentDeep; hot: true }
            LightRays { width: 2600; height: 2600; x: -400; y: 400; count: 22; color: Theme.ray; turning: 8 }
            ImageElement { source: ":/cards/gold.svg"; width: 1000; height: 1429; x: 400; y: 985 }
            SparkField { width: 1800; height: 3400; count: 200; colors: [Theme.gold, Theme.accent]; speed: 1600; streaming: true }
        })",
                      {});
    const std::unique_ptr<QObject> made(component.create());
    auto* scene = qobject_cast<QQuickItem*>(made.get());
    // A scene that could not be created is null here, and the program ends with an error code.
    if (!scene)
        return 1;
    QQuickWindow window;
    // The scene of 1800 by 3900 at a scale of 0.5 fills this window exactly.
    window.resize(900, 1950);
    scene->setParentItem(window.contentItem());
    std::vector<double> times;
    QElapsedTimer clock;
    // Each frame advances by a sixtieth of a second however long it took, so slow and fast
    // machines draw the same moments.
    QObject::connect(&window, &QQuickWindow::afterAnimating, &application, [&] { frames.Update(1.0 / 60); });
    // Queued, so that the list, the clock and quit are used in the application's thread, even if
    // the swap happens in another.
    QObject::connect(
        &window, &QQuickWindow::frameSwapped, &application,
        [&] {
            // The first swap has no earlier one to measure from, so 120 times need 121 swaps.
            if (clock.isValid())
                times.push_back(double(clock.nsecsElapsed()) / 1e6);
            clock.start();
            if (times.size() < 120)
                return window.update();
            std::ranges::sort(times);
            std::printf("A frame takes %.1f ms\n", times[times.size() / 2]);
            std::fflush(stdout);
            application.quit();
        },
        Qt::QueuedConnection);
    window.show();
    return application.exec();
}
