#pragma once

#include <QElapsedTimer>

#include <benchmark/benchmark.h>

#include <algorithm>
#include <string>

/// What must stay fast. A benchmark says what it measured and what it may be at most, and the program ends with the
/// list.
class Promises
{
public:
    /// `unit`: "ms", or "times" for a ratio of two things measured in the same run.
    static void Keep(benchmark::State& state, const std::string& name, double measured, double limit,
                     const std::string& unit);
    /// How much longer `work` takes than `reference`. They take turns, so that a busy machine slows both, and the
    /// quickest turn of each counts.
    template <class Work, class Reference>
    static double Ratio(benchmark::State& state, Work work, Reference reference)
    {
        double quickestWork = 1e9, quickestReference = 1e9;
        for (auto _ : state)
        {
            quickestWork = std::min(quickestWork, Seconds(work));
            quickestReference = std::min(quickestReference, Seconds(reference));
        }
        return quickestWork / quickestReference;
    }
    /// Prints the list. False when one is broken.
    static bool Report();

private:
    template <class Work>
    static double Seconds(Work& work)
    {
        QElapsedTimer timer;
        timer.start();
        work();
        return double(timer.nsecsElapsed()) / 1e9;
    }
};
