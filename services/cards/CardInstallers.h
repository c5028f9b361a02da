/*
 * Declares one stateless installer for each group of card bindings, to be called with the
 * container that should receive them. Each installs only its own group, so a container can take
 * some of them, as long as it also holds what those bindings depend on.
 */
#pragma once

#include "engine/container/Container.h"

// Bound before these: what server/ServerInstallers.h binds.

struct PlayerCardInstaller
{
    static void InstallBindings(Container& container);
};
struct UniqueAttributeInstaller
{
    static void InstallBindings(Container& container);
};
struct CollectionInstaller
{
    static void InstallBindings(Container& container);
};
struct BannerAssetInstaller
{
    static void InstallBindings(Container& container);
};
struct OwnedCardInstaller
{
    static void InstallBindings(Container& container);
};
struct OutOfSquadInstaller
{
    static void InstallBindings(Container& container);
};
struct PlayerConditionInstaller
{
    static void InstallBindings(Container& container);
};
struct ProgressionInstaller
{
    static void InstallBindings(Container& container);
};
/// Tiers, sale prices and how many cards a player may own.
struct CardsConfigInstaller
{
    static void InstallBindings(Container& container);
};
