#pragma once

#include "engine/container/Container.h"

/// Binds what plays and tells a match. The pitch that shows it binds `IMatchFieldViewerLoader`.
struct SimulationInstaller
{
    static void InstallBindings(Container& container);
};
