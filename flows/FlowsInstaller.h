#pragma once

#include "engine/container/Container.h"

/// All that leads a player through something, but for what the launch binds together with its adverts and the app
/// store.
struct FlowsInstaller
{
    static void InstallBindings(Container& container);
};
