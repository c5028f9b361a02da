#pragma once

#include "startup/chain/StartupChain.h"

/// Binds everything that the game is made of, in the one order that works, and the way from launch to the main menu.
///
/// Bound before by whoever runs the game: the window, the QML engine, HTTP, preferences, the server's address, the
/// platform and the host that can reload the game.
struct StartupInstaller
{
    static void InstallBindings(Container& container);
    static std::unique_ptr<StartupChain> BuildChain(Container& container);
};
