/*
 * Runs many halves without a window, prints a summary and tells by its exit code whether they were
 * sound. The option for the pitch chooses the way: without it the halves are only built, with it
 * they are played frame by frame, and the remaining options count only then.
 */
#include "tests/simulation/support/HalfSurvey.h"
#include "tests/simulation/support/PitchSurvey.h"

#include <QCommandLineParser>
#include <QCoreApplication>

#include <cstdio>

// Builds ten thousand halves, or as many as its argument says, and prints how they came out. With a speed it plays them
// on the pitch instead, and looks at every frame.
int main(int argc, char** argv)
{
    const QCoreApplication application(argc, argv);
    QCommandLineParser options;
    options.addHelpOption();
    options.addOptions({{"pitch", "Plays the halves on the pitch, at this speed: 1, 2 or 4.", "speed"},
                        {"fps", "Frames a second on the pitch.", "number", "60"},
                        {"restless", "With pauses, new formations and changes of speed."},
                        {"first", "The seed of the first half on the pitch.", "seed", "1"}});
    options.addPositionalArgument("halves", "How many.", "[halves]");
    options.process(application);
    const bool isOnPitch = options.isSet("pitch");
    const QStringList counts = options.positionalArguments();
    // Halves on the pitch get the smaller default, 500 against 10000.
    const int halves = counts.isEmpty() ? (isOnPitch ? 500 : 10000) : counts.front().toInt();
    // Text that is no number becomes 0 and ends here too. Both defaults are above zero, so there
    // is an argument to name in the message.
    if (halves < 1)
    {
        std::fprintf(stderr, "How many halves? %s is no number of them.\n", qUtf8Printable(counts.front()));
        return 1;
    }
    if (isOnPitch)
    {
        const PitchSurvey survey = PitchSurvey::Of({.halves = halves,
                                                    .speed = options.value("pitch").toFloat(),
                                                    .framesPerSecond = options.value("fps").toInt(),
                                                    .firstSeed = options.value("first").toInt(),
                                                    .isRestless = options.isSet("restless")});
        std::printf("%s", qUtf8Printable(survey.ToString()));
        return survey.IsSound() ? 0 : 1;
    }
    const HalfSurvey survey = HalfSurvey::Of(halves);
    std::printf("%s", qUtf8Printable(survey.ToString()));
    // Every highlight must have found its place, and not one half may have missed a minute, failed
    // or repeated itself.
    const bool isSound =
        survey.placed == survey.highlights && !survey.offTheirMinute && !survey.failed && !survey.repeated;
    return isSound ? 0 : 1;
}
