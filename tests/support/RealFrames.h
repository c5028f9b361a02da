#pragma once

#include "engine/frames/FrameLoop.h"

#include <QCoreApplication>
#include <QElapsedTimer>

/// Runs frames in real time until the condition holds: for tests that speak with another process. With a higher speed
/// the game's own time runs ahead, to see a time-out without waiting for it.
template <class Condition>
bool RunUntil(Condition condition, double seconds = 10, double speed = 1)
{
    QElapsedTimer timer;
    timer.start();
    double before = 0;
    while (!condition())
    {
        QCoreApplication::processEvents(QEventLoop::AllEvents, 5);
        const double now = timer.nsecsElapsed() / 1e9;
        FrameLoop::Current().Update((now - before) * speed);
        before = now;
        if (now > seconds)
            return false;
    }
    return true;
}
