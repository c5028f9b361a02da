#include "benchmarks/Promises.h"
#include "engine/preferences/FilePreferences.h"
#include "services/league/LeagueApi.h"
#include "tests/support/RealRoad.h"

#include <QFile>
#include <QProcess>

namespace {
struct Launch
{
    double seconds = 1e9;
    double megabytes = 0;
};

/// Starts a whole program and waits for a line of its console. Its peak memory is the kernel's account.
Launch Measure(const QString& program, const QStringList& arguments, const QByteArray& line)
{
    QProcess process;
    // As players see it: on the display that this program was started on, not drawn into memory like the rest.
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.remove("QT_QPA_PLATFORM");
    environment.remove("QT_QUICK_BACKEND");
    process.setProcessEnvironment(environment);
    process.setProcessChannelMode(QProcess::MergedChannels);
    QElapsedTimer timer;
    timer.start();
    process.start(program, arguments);
    QByteArray output;
    while (!output.contains(line) && process.waitForReadyRead(20000))
        output += process.readAll();
    Launch launch;
    if (output.contains(line))
        launch.seconds = double(timer.nsecsElapsed()) / 1e9;
    QFile status(QStringLiteral("/proc/%1/status").arg(process.processId()));
    if (status.open(QIODevice::ReadOnly))
        for (const QByteArray& entry : status.readAll().split('\n'))
            if (entry.startsWith("VmHWM:"))
                launch.megabytes = entry.simplified().split(' ').at(1).toDouble() / 1024;
    process.kill();
    process.waitForFinished(5000);
    return launch;
}

void LaunchToTheMenu(benchmark::State& state)
{
    ServerProcess server{TOLVAR_SERVER};
    QTemporaryDir install;
    const QStringList arguments{"--server", server.Url(), "--data", install.path()};
    {
        // Somebody who has a club already, and plays in a league.
        FrameLoop frames;
        RealRoad road(server.Url());
        road.Wait(road.Get<RegistrationService>().GuestLoginAsync());
        road.Wait(road.Get<RegistrationService>().RegisterAsync("سارا", "ستاره", 2, 5, {}));
        road.Wait(road.Get<ILeagueApi>().JoinLeague("azadegan", {}));
        FilePreferences remembered(install.filePath("preferences.json"));
        SessionStore(remembered).Save(road.Get<ISessionStore>().Load());
        OnboardingStatus(remembered).MarkOnboarded();
    }
    Launch empty, game, splash;
    const auto best = [](Launch& best, const Launch& now) {
        best.seconds = std::min(best.seconds, now.seconds);
        best.megabytes = std::max(best.megabytes, now.megabytes);
    };
    for (auto _ : state)
    {
        best(empty, Measure(TOLVAR_EMPTY_WINDOW, {}, "First frame"));
        best(splash, Measure(TOLVAR_GAME, arguments, "First frame"));
        best(game, Measure(TOLVAR_GAME, arguments, "The menu is ready"));
    }
    Promises::Keep(state, "launch to the first frame, to an empty window", splash.seconds / empty.seconds, 1.5,
                   "times");
    // Some forty frames of the splash page lie between: how long they take is up to whoever draws them.
    Promises::Keep(state, "launch to the menu, to an empty window", game.seconds / empty.seconds, 3, "times");
    Promises::Keep(state, "peak memory at the menu, to an empty window", game.megabytes / empty.megabytes, 2.3,
                   "times");
}
BENCHMARK(LaunchToTheMenu)->Iterations(5)->Unit(benchmark::kSecond);
}
