#pragma once

#include "engine/container/Container.h"

/// Binds the pages of the league: choosing one, following it, and the season's end.
struct LeaguePagesInstaller
{
    static void InstallBindings(Container& container);
};
