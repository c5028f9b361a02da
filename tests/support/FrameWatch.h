#pragma once

#include "engine/window/GameWindow.h"
#include "foundation/screens/ViewBase.h"

#include <QAbstractEventDispatcher>
#include <QRegularExpression>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <functional>
#include <utility>
#include <vector>

/// How long the game's main thread is busy each time it comes to work: a tap and what it opens, a reply and what it
/// fills, a frame and its drawing. As long stands everything that the player sees. What counts is the processor's own
/// account of the thread, so other programs on the machine slow nothing down here.
class FrameWatch
{
public:
    struct Busy
    {
        double milliseconds = 0;
        double at = 0;   // seconds of the monotonic clock
        QString screens; // before, and after if it changed them
        bool isLoading = false;
    };

    /// Null while there is no window.
    explicit FrameWatch(std::function<const GameWindow*()> window) : window(std::move(window))
    {
        begin = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
        awake = QObject::connect(QAbstractEventDispatcher::instance(), &QAbstractEventDispatcher::awake,
                                 [this] { Note(); });
    }
    ~FrameWatch() { QObject::disconnect(awake); }
    /// For whoever weighs the game's memory.
    void Forget() { slow = {}; }

    /// Leaves out what the test itself has just done, such as taking a picture.
    void Skip()
    {
        screens = Screens();
        begin = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    }
    /// The longest while the player could play: the splash page and the loading overlay ask for patience.
    Busy Longest() const
    {
        Busy longest;
        for (const Busy& one : slow)
            if (!one.isLoading && one.milliseconds > longest.milliseconds)
                longest = one;
        return longest;
    }

private:
    static double Milliseconds(clockid_t clock)
    {
        timespec time;
        clock_gettime(clock, &time);
        return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
    }
    QString Screens() const
    {
        QStringList names;
        if (const GameWindow* shown = window())
            for (const WindowLayer layer : {WindowLayer::Pages, WindowLayer::Popups, WindowLayer::Overlay})
                for (const QQuickItem* item : shown->Layer(layer)->childItems())
                    if (item->isVisible() && qobject_cast<const ViewBase*>(item))
                        names << QString(item->metaObject()->className()).section("_QML", 0, 0);
        return names.join(" + ");
    }
    void Note()
    {
        const double now = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
        const QString before = std::exchange(screens, Screens());
        if (now - begin >= worthNoting)
        {
            const bool isLoading =
                before.isEmpty() || (before + screens).contains(QRegularExpression("Splash|Loading"));
            slow.push_back({now - begin, Milliseconds(CLOCK_MONOTONIC) / 1e3,
                            before == screens ? screens : before + " -> " + screens, isLoading});
            if (limit > 0 && now - begin >= limit && !isLoading)
                Tell(slow.back());
        }
        begin = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    }

    /// At once, so that it stands beside what the game says of the moment.
    static void Tell(const Busy& one)
    {
        std::printf("%10.3f  busy for %4.0f ms  %s\n", one.at, one.milliseconds, qUtf8Printable(one.screens));
        std::fflush(stdout);
    }

    static constexpr double worthNoting = 10;
    const double limit = qEnvironmentVariable("TOLVAR_SLOW_FRAMES").toDouble(); // 0: tells nothing
    std::function<const GameWindow*()> window;
    QMetaObject::Connection awake;
    double begin = 0;
    QString screens;
    std::vector<Busy> slow;
};
