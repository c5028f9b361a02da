#pragma once

#include "engine/container/Container.h"

/// The purchase core, without the system itself: the start-up step binds that.
struct InAppPurchaseCoreInstaller
{
    static void InstallBindings(Container& container);
};
/// What this game adds to the core, and the core.
struct InAppPurchaseInstaller
{
    static void InstallBindings(Container& container);
};
