#include "benchmarks/Promises.h"

#include <QGuiApplication>

int main(int argc, char** argv)
{
    qputenv("ALSOFT_DRIVERS", "null");
    qputenv("QT_QUICK_BACKEND", "software");
    QGuiApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    return Promises::Report() ? 0 : 1;
}
