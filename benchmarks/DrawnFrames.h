#pragma once

#include "benchmarks/Promises.h"
#include "tests/support/ScreenStage.h"

/// A window of 900 × 1950 whose frames are drawn by the processor, one after another.
template <class Screens = ScreenStage>
class DrawnFrames : public Screens
{
public:
    DrawnFrames()
    {
        this->ShowSomePage();
        this->Pass(0.2);
    }
    double Milliseconds()
    {
        QElapsedTimer timer;
        timer.start();
        this->world.frames.Update(1.0 / 60);
        QCoreApplication::sendPostedEvents();
        (void)this->stage.window.grabWindow();
        const double milliseconds = double(timer.nsecsElapsed()) / 1e6;
        QCoreApplication::processEvents(); // The window may draw the same frame once more here; nobody sees that.
        return milliseconds;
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
inline double Median(std::vector<double> rounds)
{
    std::ranges::sort(rounds);
    return rounds[rounds.size() / 2];
}
