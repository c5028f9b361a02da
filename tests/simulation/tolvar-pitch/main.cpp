/*
 * Reads the command line and goes one of two ways. With a folder for strips it writes the
 * pictures, reports the moments that never came and ends without opening a window. Otherwise it
 * builds the window, the container and the tester, starts the half as a coroutine and hands
 * control to the event loop, which drives the half and passes key presses on to the tester.
 */
#include "engine/frames/FrameLoop.h"
#include "engine/log/EngineLog.h"
#include "engine/look/Look.h"
#include "engine/window/GameWindow.h"
#include "tests/simulation/tolvar-pitch/PitchStrips.h"
#include "tests/simulation/tolvar-pitch/SimulationTester.h"

#include <QCommandLineParser>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QQmlEngine>

#include <cstdio>

// Plays one scripted half on the real pitch, or writes strips of pictures of its moments.

namespace {
/// Writes into the terminal.
class ConsoleLogger : public IRestLogger
{
public:
    // The other levels come through here too, so all of them go to standard output and none
    // carries its level in the text.
    void Debug(const QString& message) override { std::printf("%s\n", qUtf8Printable(message)); }
    void Info(const QString& message) override { Debug(message); }
    void Warn(const QString& message) override { Debug(message); }
    void Warn(const std::exception_ptr& e, const QString& message) override { Debug(message + ' ' + Describe(e)); }
    void Error(const QString& message) override { Debug(message); }
    void Error(const std::exception_ptr& e, const QString& message) override { Debug(message + ' ' + Describe(e)); }
};

class SceneWindow : public GameWindow
{
public:
    // Has to be set before the window is shown, because the keys use it without a check.
    SimulationTester* tester = nullptr;

protected:
    void keyPressEvent(QKeyEvent* event) override
    {
        switch (event->key())
        {
        case Qt::Key_P:
            return tester->PressPause();
        case Qt::Key_Up:
            return tester->ChangeSpeed(2);
        case Qt::Key_Down:
            return tester->ChangeSpeed(0.5);
        case Qt::Key_K:
            return tester->PressSkip();
        case Qt::Key_S:
            return tester->LogSpeeds();
        default:
            GameWindow::keyPressEvent(event);
        }
    }
};
}

int main(int argc, char** argv)
{
    QGuiApplication application(argc, argv);
    QCommandLineParser options;
    options.setApplicationDescription(
        "Plays a half on the pitch. Keys: P pauses, up and down change the speed, K skips, "
        "S says who ran too fast.\nMoments for strips: " +
        PitchStrips::Names().join(", "));
    options.addHelpOption();
    options.addOptions(
        {{"seed", "Fixes the half.", "number"},
         {"zones", "Shows the zones in which the match reckons."},
         {"strips", "Writes strips of these moments, or of all, into the folder.", "folder"},
         {"speed", "How many times as fast as normal the strips play.", "times", "1"},
         {"rate", "How many pictures of a strip a second shows, instead of a few that tell it.", "number"}});
    options.addPositionalArgument("moments", "For the strips.", "[moment...]");
    // Asking for help or giving an unknown option ends the program here, before anything is built.
    options.process(application);

    if (options.isSet("strips"))
    {
        const QStringList named = options.positionalArguments();
        // Without named moments all of them are wanted. The speed is a multiple of 60, so "2"
        // gives 120. Without a seed toInt gives 0, while the half in the window draws one.
        const QStringList missed = PitchStrips::Write(
            named.isEmpty() ? PitchStrips::Names() : named, options.value("strips"), options.value("seed").toInt(),
            60 * options.value("speed").toFloat(), options.value("rate").toInt());
        if (!missed.isEmpty())
            std::printf("These never came: %s\n", qUtf8Printable(missed.join(", ")));
        // The exit code tells a script whether every wanted moment was found.
        return missed.isEmpty() ? 0 : 1;
    }

    // The order matters at the end as well: locals are destroyed in reverse, so the tester goes
    // before the container, window, engine and frame loop that it works with.
    FrameLoop frames;
    QQmlEngine engine;
    PrepareLook(engine);
    SceneWindow window;
    window.resize(1350, 913);
    ConsoleLogger logger;
    Container container;
    container.Instance(engine);
    container.Instance<ConsoleLogger>(logger).As<IRestLogger>();
    SimulationSceneInstaller::InstallBindings(container);
    // The tester asks for a pitch without naming a parent, so the loader must know this layer
    // before the half starts.
    container.Get<MatchFieldViewerLoader>().SetContainer(window.Layer(WindowLayer::Pages));
    SimulationTester tester(container.Get<MatchSimulationService>(), container.Get<MatchFieldViewerLoader>(),
                            container.Get<IRandom>(), logger);
    window.tester = &tester;
    tester.showsZones = options.isSet("zones");
    window.show();
    window.Run();
    const QString seed = options.value("seed");
    // Nobody awaits the half. It goes on from the event loop entered below, and without a seed the
    // tester draws its own.
    Forget(tester.PlayAsync(seed.isEmpty() ? std::nullopt : std::optional(seed.toInt())));
    return application.exec();
}
