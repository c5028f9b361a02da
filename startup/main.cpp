/*
 * Starts the game process: reads the command line, claims the data folder, opens the window and
 * gives control to the event loop. The game host is built only after the first frame has been
 * swapped, so the window shows before the heavy work. When the loop ends, the window's place and
 * the preferences are saved, and then the diary and the host are torn down by hand ahead of the
 * objects they were built with.
 */
#include "engine/frames/FrameLoop.h"
#include "engine/log/EngineLog.h"
#include "engine/preferences/FilePreferences.h"
#include "engine/window/GameWindow.h"
#include "engine/window/WindowPlace.h"
#include "server/accounts/RegistrationService.h"
#include "startup/FastLaunch.h"
#include "startup/PictureDiary.h"
#include "startup/SoleGame.h"

#include <QCommandLineParser>
#include <QDir>
#include <QGuiApplication>
#include <QIcon>
#include <QScreen>
#include <QStandardPaths>

#include <cstdio>

namespace {
/// Drawing the icon takes longer than a frame has, so the splash page goes first.
Task<> ShowIcon(GameWindow* window)
{
    // The delay counts in seconds, here three by the real clock.
    co_await FrameLoop::Current().Delay(3, {}, TimeKind::Real);
    window->setIcon(QIcon(QStringLiteral(":/wordmark/icon.svg")));
}
}

int main(int argc, char** argv)
{
    PrepareFastLaunch();
    QGuiApplication application(argc, argv);
    // The name must be set before the data option is built, because Qt puts it into the
    // AppDataLocation path that serves as the default folder.
    QCoreApplication::setApplicationName(QStringLiteral("tolvar"));
    QCoreApplication::setApplicationVersion(QStringLiteral("1.0.0"));

    QCommandLineParser arguments;
    const QCommandLineOption server(QStringLiteral("server"), QStringLiteral("The game server's address."),
                                    QStringLiteral("address"), QStringLiteral("http://127.0.0.1:7350"));
    const QCommandLineOption status(QStringLiteral("status"),
                                    QStringLiteral("Where the operators say that they work on the game; on another "
                                                   "server, it speaks while the game server is down."),
                                    QStringLiteral("address"));
    const QCommandLineOption data(QStringLiteral("data"), QStringLiteral("The folder for what this install remembers."),
                                  QStringLiteral("folder"),
                                  QStandardPaths::writableLocation(QStandardPaths::AppDataLocation));
    arguments.addOptions({server, status, data});
    arguments.addHelpOption();
    // On --help or an unknown option Qt ends the process here, before a folder is made or claimed.
    arguments.process(application);

    const QDir folder(arguments.value(data));
    folder.mkpath(QStringLiteral("."));
    // Comes before the preferences are opened, so a second process on the same folder leaves
    // without touching preferences.json.
    if (!ClaimFolder(folder))
    {
        std::fputs("Tolvar is already running with this folder.\n", stderr);
        return 1;
    }
    // Without these a guest never finds his club again.
    const QStringList irreplaceable{DeviceIdProvider::DEVICE_ID_KEY, DeviceIdProvider::ACCOUNT_LINK_KEY,
                                    OnboardingStatus::REGISTERED_KEY};
    FilePreferences preferences(folder.filePath(QStringLiteral("preferences.json")), irreplaceable);
    // The key that the server wants before there is a session is the deployment's; no build knows it.
    const QString key = qEnvironmentVariable("TOLVAR_SERVER_KEY");

    GameWindow window;
    const QString placeKey = QStringLiteral("WindowPlace");
    const QRect place = WindowPlace::In(window.screen()->availableGeometry(), preferences.GetString(placeKey));
    window.resize(place.size());
    // The position is that of the frame and the size that of the content. notePlace saves the same
    // pair, so the window does not creep by the height of its title bar from launch to launch.
    window.setFramePosition(place.topLeft());
    Platform platform;
    LocalAnalyticsClients analytics({folder.path()});
    // Both stay empty until the first frame; if the loop ends before it, the resets below do
    // nothing.
    std::optional<GameHost> host;
    std::optional<PictureDiary> diary;
    // The window is there at once; the game comes into it right after its first frame.
    const auto begin = [&] {
        EngineLog::Plain(QStringLiteral("[Startup] First frame."));
        host.emplace(GameSurroundings{
            window,
            preferences,
            GameServerEndpoint::From(QUrl(arguments.value(server)), key, QUrl(arguments.value(status))),
            platform,
            {folder.path()},
            analytics});
        if (const QString folder = qEnvironmentVariable("TOLVAR_PICTURES"); !folder.isEmpty())
            diary.emplace(window, *host, folder);
        Forget(ShowIcon(&window));
        window.Run();
    };
    // Qt Quick may send frameSwapped from its render thread. Queuing moves begin to the window's
    // own thread, and the single shot keeps later frames from building a second host.
    QObject::connect(&window, &QQuickWindow::frameSwapped, &window, begin,
                     Qt::ConnectionType(Qt::QueuedConnection | Qt::SingleShotConnection));
    const auto notePlace = [&] {
        if (window.handle()) // Closed, it has no frame any more.
            preferences.SetString(placeKey, WindowPlace::Note({window.framePosition(), window.size()}));
    };
    QObject::connect(&window, &QWindow::visibleChanged, &window, notePlace);
    window.show();
    const int result = application.exec();
    // A quit may leave the window open, and then no change of visibility has noted its last place.
    notePlace();
    preferences.Save();
    // The diary was made with the host, so it goes first.
    diary.reset();
    host.reset();
    return result;
}
