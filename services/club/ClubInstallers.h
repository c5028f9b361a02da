/*
 * Splits the club's container bindings into five stateless installers, each with one static entry
 * point that takes the container to fill, so no installer object is needed.
 */
#pragma once

#include "engine/container/Container.h"

// Bound before these: what server/ServerInstallers.h and services/cards/CardInstallers.h bind.

struct ClubInstaller
{
    static void InstallBindings(Container& container);
};
struct KitInstaller
{
    static void InstallBindings(Container& container);
};
struct LogoInstaller
{
    static void InstallBindings(Container& container);
};
struct SquadSnapshotInstaller
{
    static void InstallBindings(Container& container);
};
struct TrophyInstaller
{
    static void InstallBindings(Container& container);
};
