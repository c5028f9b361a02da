#pragma once

#include "foundation/screens/UIFactory.h"

/// Makes every screen of ui/ known.
struct ScreensInstaller
{
    static void InstallBindings(Container& container) { ScreenRegistry::Of(container).AddDeclared(); }
};
