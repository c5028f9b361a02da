#pragma once

#include "engine/container/Container.h"

/// Everything that pages and popups are opened with. It needs, bound by others: the QML engine, the logger, the sounds,
/// the header's currencies and its foreground, and the panel-visit tracker.
struct UIInstaller
{
    static void InstallBindings(Container& container);
};
