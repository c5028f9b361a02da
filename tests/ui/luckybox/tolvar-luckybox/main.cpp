/*
 * Runs the beats of LuckyBoxBeat::All() on a LuckyBoxStand and, as the options say, shows one
 * live, times its frames or saves it as a strip of pictures. A live show builds a fresh stand at
 * each start and feeds it the real time between frames, while Measure feeds fixed steps. In both,
 * a frame asks for the next one through window.update(), so the first has to be asked for by hand.
 */
#include "tests/ui/luckybox/LuckyBoxBeats.h"

#include <QCommandLineParser>
#include <QElapsedTimer>
#include <QGuiApplication>
#include <QKeyEvent>

#include <cstdio>

// Plays the show of a lucky box without the game around it: live in a window, or as strips of pictures.

namespace {
// Keeps the order of All(), so a position found here is valid there too; LiveShow relies on that.
QStringList Names()
{
    QStringList names;
    for (const LuckyBoxBeat& beat : LuckyBoxBeat::All())
        names << beat.name;
    return names;
}

/// Real time, as fast as asked. Keys: left and right choose the moment, up and down the speed, a blank begins anew.
class LiveShow : public QObject
{
public:
    // indexOf gives -1 for a name that no beat has, and the first beat is played then.
    LiveShow(const QString& name, double speed) : speed(speed), index(std::max(Names().indexOf(name), qsizetype(0)))
    {
        Begin();
    }

    bool eventFilter(QObject*, QEvent* event) override
    {
        if (event->type() != QEvent::KeyPress)
            return false;
        const int key = static_cast<QKeyEvent*>(event)->key();
        const auto count = qsizetype(LuckyBoxBeat::All().size());
        // The frame handler reads the speed anew each time, so this works without a restart: from
        // 1, two presses of up give 4.
        if (key == Qt::Key_Up || key == Qt::Key_Down)
            speed *= key == Qt::Key_Up ? 2 : 0.5;
        else if (key == Qt::Key_Left || key == Qt::Key_Right || key == Qt::Key_Space)
        {
            // Adding count keeps the sum from going below zero: with 5 moments, left at 0 gives (0
            // - 1 + 5) % 5 = 4. A blank leaves the index as it is.
            index = (index + (key == Qt::Key_Right) - (key == Qt::Key_Left) + count) % count;
            // Begin destroys the window that is delivering this very key, so it has to wait until
            // the event is over.
            QMetaObject::invokeMethod(
                this, [this] { Begin(); }, Qt::QueuedConnection);
        }
        return true;
    }

private:
    void Begin()
    {
        // Without this the old stand would live on until the new one is built, and two would exist
        // at once.
        stand.reset();
        stand = std::make_unique<LuckyBoxStand>();
        const LuckyBoxBeat& beat = LuckyBoxBeat::All()[std::size_t(index)];
        beat.begin(*stand);
        std::printf("%s, %g times as fast\n", qUtf8Printable(beat.name), speed);
        std::fflush(stdout);
        QQuickWindow& window = stand->stage.window;
        window.installEventFilter(this);
        clock.start();
        connect(&window, &QQuickWindow::afterAnimating, this, [this, &window] {
            // A frame that took 0.02 s moves the show by 0.04 s at speed 2.
            stand->world.frames.Update(double(clock.nsecsElapsed()) / 1e9 * speed);
            clock.start();
            window.update();
        });
        window.update();
    }

    double speed;
    qsizetype index;
    QElapsedTimer clock;
    std::unique_ptr<LuckyBoxStand> stand;
};

/// How long the frames of a moment take in a window, one after the other.
void Measure(const LuckyBoxBeat& beat)
{
    LuckyBoxStand stand;
    beat.begin(stand);
    std::vector<double> times;
    QElapsedTimer clock;
    QQuickWindow& window = stand.stage.window;
    QEventLoop loop;
    QObject::connect(&window, &QQuickWindow::afterAnimating, &loop, [&] { stand.Step(1.0 / 60); });
    QObject::connect(
        &window, &QQuickWindow::frameSwapped, &loop,
        [&] {
            // The first swap has none before it and only starts the clock, so times holds the gaps
            // between swaps.
            if (clock.isValid())
                times.push_back(double(clock.nsecsElapsed()) / 1e6);
            clock.start();
            // A beat whose last time is 2 s is done after 120 gaps.
            double(times.size()) < beat.times.back() * 60 ? window.update() : loop.quit();
        },
        Qt::QueuedConnection);
    window.update();
    loop.exec();
    std::ranges::sort(times);
    // Of 120 sorted gaps these are the entries 60, 114 and 119.
    std::printf("%s %.1f %.1f %.1f\n", qUtf8Printable(beat.name), times[times.size() / 2],
                times[times.size() * 95 / 100], times.back());
    std::fflush(stdout);
}
}

int main(int argc, char** argv)
{
    QGuiApplication application(argc, argv);
    QCommandLineParser options;
    options.setApplicationDescription(
        "Plays the show of a lucky box. Keys: left and right choose a moment, up and down "
        "change the speed, a blank begins anew.\nMoments: " +
        Names().join(", "));
    options.addHelpOption();
    options.addOptions({{"speed", "How many times as fast it plays.", "times", "1"},
                        {"strips", "Writes strips of these moments, or of all, into the folder.", "folder"},
                        {"at", "The seconds that a strip shows, such as 0.1,0.5,2.", "seconds"},
                        {"large", "Writes the pictures of a strip in their full size."},
                        {"measure", "Prints how many milliseconds a frame takes: half of them, 95 %, all."}});
    options.addPositionalArgument("moments", "By name.", "[moment...]");
    options.process(application);
    const QStringList wanted = options.positionalArguments();
    if (!options.isSet("strips") && !options.isSet("measure"))
    {
        LiveShow show(wanted.value(0), options.value("speed").toDouble());
        return application.exec();
    }
    if (options.isSet("strips"))
        QDir().mkpath(options.value("strips"));
    for (const LuckyBoxBeat& beat : LuckyBoxBeat::All())
    {
        if (!wanted.isEmpty() && !wanted.contains(beat.name))
            continue;
        // Measuring wins when both options are given, and no strip is written then.
        if (options.isSet("measure"))
        {
            Measure(beat);
            continue;
        }
        std::vector<double> times = beat.times;
        if (options.isSet("at"))
        {
            times.clear();
            for (const QString& second : options.value("at").split(','))
                times.push_back(second.toDouble());
        }
        const QString file = options.value("strips") + "/luckybox-" + beat.name + ".png";
        if (!beat.Strip(times, options.isSet("large") ? 1 : 0.4).save(file))
            return 1;
        std::printf("%s\n", qUtf8Printable(file));
    }
    return 0;
}
