/*
 * Offers one static call that registers the popups with a container.
 */
#pragma once

#include "engine/container/Container.h"

struct PopupsInstaller
{
    static void InstallBindings(Container& container);
};
