/*
 * Runs the benchmarks that match the command line's filter, or without one all except
 * AnHourOfPlay, and exits with 1 when Promises::Report() returns false.
 */
#include "benchmarks/Promises.h"

#include <QGuiApplication>

int main(int argc, char** argv)
{
    qputenv("ALSOFT_DRIVERS", "null");
    qputenv("QT_QUICK_BACKEND", "software");
    qputenv("QV4_FORCE_INTERPRETER", "1"); // As in the game.
    QGuiApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    const std::string wanted = benchmark::GetBenchmarkFilter();
    benchmark::RunSpecifiedBenchmarks(wanted.empty() ? "-AnHourOfPlay" : wanted);
    return Promises::Report() ? 0 : 1;
}
