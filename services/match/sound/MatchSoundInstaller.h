#pragma once

#include "engine/container/Container.h"

struct MatchSoundInstaller
{
    static void InstallBindings(Container& container);
    /// All reactors listen from the first moment on. Call it when all is bound.
    static void Start(Container& container);
};
