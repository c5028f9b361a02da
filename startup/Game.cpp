/*
 * Builds one game around a window it does not own, and puts a fresh one in its place on reload.
 * The constructor binds the outside objects first, then the services, then ties the window's
 * signals to some of them, and starts the startup chain last. Teardown cuts the signals before the
 * services go.
 */
#include "startup/Game.h"

#include "engine/look/Look.h"
#include "engine/window/GameWindow.h"
#include "foundation/audio/SoundServices.h"
#include "foundation/screens/BackKey.h"
#include "server/accounts/DeviceIdentity.h"
#include "server/state/GameState.h"
#include "services/analytics/PanelVisitTracker.h"
#include "services/lineup/LineupInstaller.h"
#include "services/match/sound/MatchSoundInstaller.h"
#include "startup/StartupInstaller.h"

#include <QCoreApplication>

Game::Game(const GameSurroundings& surroundings, IGameHost& host)
    : http(surroundings.endpoint.IsLocal()), endpoint(surroundings.endpoint), folder(surroundings.folder)
{
    PrepareLook(engine);
    container.Instance(frames);
    container.Instance(engine);
    container.Instance(surroundings.window);
    container.Instance(http).As<IHttp>();
    container.Instance(endpoint);
    container.Instance(folder);
    container.Instance(surroundings.preferences);
    container.Instance(surroundings.platform);
    container.Instance<IGameMetricsClient>(surroundings.analytics.gameMetrics);
    container.Instance<IAppCloudClient>(surroundings.analytics.appCloud);
    container.Instance<IAppStatsClient>(surroundings.analytics.appStats);
    container.Instance(host);
    StartupInstaller::InstallBindings(container);

    frames.Hurry = [&window = surroundings.window] { window.HurryFrame(); };
    links += surroundings.window.BackPressed.Subscribe([&key = container.Get<BackKey>()] { key.Pressed.Raise(); });
    GameLiveEventsUpdater& liveEvents = container.Get<GameStateMain>().GetLiveEvents();
    liveEvents.SetCurrentSceneName(QStringLiteral("Main"));
    links += surroundings.window.Focused.Subscribe(
        [&liveEvents](bool focused) { liveEvents.SetApplicationFocused(focused); });
    links += surroundings.window.Paused.Subscribe([this, &liveEvents](bool paused) {
        liveEvents.SetApplicationPaused(paused);
        container.Get<SessionResumeRefresher>().OnApplicationPause(paused);
    });
    SoundInstaller::Start(container);
    MatchSoundInstaller::Start(container);
    LineupInstaller::Start(container);
    Forget(RunStartup(&container.Get<StartupOrchestrator>()));
}

Game::~Game()
{
    // The window outlives this game and the handlers hold references to its services, so they are
    // cut while the container still stands.
    links.Clear();
    frames.End(); // Nothing of this game goes on while its services go.
}

GameHost::GameHost(GameSurroundings surroundings) : surroundings(std::move(surroundings))
{
    // The parameter of the same name has been moved from by now, hence this->. Running() has no
    // game to return until this line is done.
    game = std::make_unique<Game>(this->surroundings, *this);
}

GameHost::~GameHost() = default;

void GameHost::Reload()
{
    const auto replace = [this] {
        // Assigning alone would build the new game while the old one still lived.
        game.reset();
        // Nothing of the old game may wait for its deletion while the new one begins.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        surroundings.window.SetHeaderInFront(false);
        game = std::make_unique<Game>(surroundings, *this);
    };
    // Queued, because the caller may be code of the very game that is about to be destroyed: it
    // returns first, and the event loop makes the swap later.
    QMetaObject::invokeMethod(&context, replace, Qt::QueuedConnection);
}
