#pragma once

#include "engine/container/Container.h"

/// Binds what plays, shows and tells a match.
struct SimulationInstaller
{
    static void InstallBindings(Container& container);
};
