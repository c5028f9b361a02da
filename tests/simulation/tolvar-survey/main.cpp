#include "tests/simulation/support/HalfSurvey.h"

#include <QString>

#include <cstdio>

// Builds ten thousand halves, or as many as its argument says, and prints how they came out.
int main(int argc, char** argv)
{
    const int halves = argc > 1 ? QString::fromLocal8Bit(argv[1]).toInt() : 10000;
    if (halves < 1)
    {
        std::fprintf(stderr, "How many halves? %s is no number of them.\n", argv[1]);
        return 1;
    }
    const HalfSurvey survey = HalfSurvey::Of(halves);
    std::printf("%s", qUtf8Printable(survey.ToString()));
    const bool isSound =
        survey.placed == survey.highlights && !survey.offTheirMinute && !survey.failed && !survey.repeated;
    return isSound ? 0 : 1;
}
