/*
 * Collects each measured value with its limit in one map for the whole program and prints them in
 * the order of their names. Report shows only what Keep has stored before it runs. A name kept
 * twice holds its last values.
 */
#include "benchmarks/Promises.h"

#include <cstdio>
#include <map>

namespace {
struct Promise
{
    double measured;
    double limit;
    std::string unit;
};
std::map<std::string, Promise> promises;
}

void Promises::Keep(benchmark::State& state, const std::string& name, double measured, double limit,
                    const std::string& unit)
{
    state.counters[name] = measured;
    promises[name] = {measured, limit, unit};
}

bool Promises::Report()
{
    bool kept = true;
    std::printf("\n");
    for (const auto& [name, promise] : promises)
    {
        // A value equal to its limit still holds, so a limit of 0 allows exactly 0.
        const bool holds = promise.measured <= promise.limit;
        kept = kept && holds;
        std::printf("%s  %-52s %8.2f of %g %s\n", holds ? "holds " : "BROKEN", name.c_str(), promise.measured,
                    promise.limit, promise.unit.c_str());
    }
    return kept;
}
