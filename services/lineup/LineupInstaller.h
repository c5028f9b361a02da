#pragma once

#include "engine/container/Container.h"

/// What the club's line-up is worth, and who tells the rest of the game. Bound before it: club, cards, formations and
/// balances.
struct LineupInstaller
{
    static void InstallBindings(Container& container);
    /// Nobody asks for those who only listen and tell others.
    static void Start(Container& container);
};
