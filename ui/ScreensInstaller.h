#pragma once

#include "engine/container/Container.h"

/// Makes the templates of ui/ known and binds every page and popup in it to its address.
struct ScreensInstaller
{
    static void InstallBindings(Container& container);
};
