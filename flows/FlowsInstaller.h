#pragma once

#include "engine/container/Container.h"

/// All that leads a player through something. Bound before it: the services, popups and pages.
struct FlowsInstaller
{
    static void InstallBindings(Container& container);
};
