/*
 * Declares a stateless entry point that puts bindings into a Container.
 */
#pragma once

#include "engine/container/Container.h"

struct MatchInstaller
{
    static void InstallBindings(Container& container);
};
