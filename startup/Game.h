#pragma once

#include "engine/container/Container.h"
#include "engine/frames/FrameLoop.h"
#include "engine/http/HttpClient.h"
#include "foundation/device/GameFolder.h"
#include "foundation/device/Platform.h"
#include "foundation/restart/AppRestarter.h"
#include "server/client/GameServerEndpoint.h"
#include "services/analytics/clients/LocalAnalyticsClients.h"

#include <QQmlEngine>

class GameWindow;
class IPreferences;

/// What the game is given and does not own. It outlives every reload.
struct GameSurroundings
{
    GameWindow& window;
    IPreferences& preferences;
    GameServerEndpoint endpoint;
    IPlatform& platform;
    GameFolder folder;
    LocalAnalyticsClients& analytics;
};

/// One life of the game, from launch or reload to the next: its clock, its screens and all its services. Whatever waits
/// when it ends, ends with it.
class Game
{
public:
    Game(const GameSurroundings& surroundings, IGameHost& host);
    ~Game();

    template <class T>
    T& Get()
    {
        return container.Get<T>();
    }

private:
    FrameLoop frames;
    QQmlEngine engine;
    HttpClient http;
    GameServerEndpoint endpoint;
    GameFolder folder;
    Container container;
    Subscriptions links;
};

/// Runs the game and puts a fresh one in its place when asked.
class GameHost : public IGameHost
{
public:
    explicit GameHost(GameSurroundings surroundings);
    ~GameHost() override;
    void Reload() override;
    Game& Running() { return *game; }

private:
    GameSurroundings surroundings;
    std::unique_ptr<Game> game;
    QObject context; // Ends what is queued when the host goes.
};
