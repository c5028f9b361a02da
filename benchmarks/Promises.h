#pragma once

#include <benchmark/benchmark.h>

#include <string>

/// What must stay fast. A benchmark says what it measured and what it may be at most, and the program ends with the
/// list.
class Promises
{
public:
    /// `unit`: "ms", or "times" for a ratio of two things measured in the same run.
    static void Keep(benchmark::State& state, const std::string& name, double measured, double limit,
                     const std::string& unit);
    /// Prints the list. False when one is broken.
    static bool Report();
};
