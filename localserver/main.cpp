/*
 * Starts the game server from the command line and keeps it running in Qt's event loop. The server
 * lives inside the try block, so an exception from its construction or start ends the program with
 * a message and code 1.
 */
#include "localserver/core/GameServer.h"

#include <QCommandLineParser>
#include <QGuiApplication>

#include <cstdio>

int main(int argc, char** argv)
{
    // Pictures need fonts and a painter, but never a screen.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    // Must come after the variable is set, because Qt chooses its platform plugin while this
    // object is built.
    QGuiApplication application(argc, argv);
    QCommandLineParser options;
    options.setApplicationDescription("The game server that Tolvar plays against on one machine.");
    options.addHelpOption();
    options.addOptions({{"port", "Port; 0 takes any free one.", "number", "7350"},
                        {"data", "File that keeps everything between runs.", "file", "tolvar-server.sqlite"},
                        {"seed", "Of all chance: the same seed gives the same squads.", "number"},
                        {"everywhere", "Answer other machines too, not only this one."}});
    options.process(application);

    ServerSettings settings;
    if (options.isSet("seed"))
        settings.seed = options.value("seed").toULongLong();
    settings.serverKey = qEnvironmentVariable("TOLVAR_SERVER_KEY");
    try
    {
        GameServer server(options.value("data"), settings);
        const quint16 port = server.Start(quint16(options.value("port").toUInt()), options.isSet("everywhere"));
        if (port == 0)
        {
            std::fprintf(stderr, "The port %s is taken.\n", qPrintable(options.value("port")));
            return 1;
        }
        // Prints the port that Start returned, which differs from the option when that was 0.
        std::printf("[server] Ready on port %d\n", port);
        // Output to a pipe is held back in a buffer, and whoever waits for this line would not see
        // it while the event loop runs.
        std::fflush(stdout);
        return application.exec();
    }
    catch (const std::exception& e)
    {
        std::fprintf(stderr, "%s\n", e.what());
        return 1;
    }
}
