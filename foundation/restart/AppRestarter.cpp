/*
 * Covers the screen, abandons the running tweens, asks the host for a fresh game and then waits
 * without end.
 */
#include "foundation/restart/AppRestarter.h"

#include "engine/motion/TweenEngine.h"

Task<> AppRestarter::RestartAsync()
{
    logger.Info(QStringLiteral("[AppRestart] Restarting the game: reloading the Main scene."));
    overlay = co_await loading.ShowAsync(); // Held until the old game goes.
    TweenEngine::Current().AbandonAll();
    host.Reload();
    co_await forever.Task();
}
