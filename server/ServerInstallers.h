#pragma once

#include "engine/container/Container.h"

// Bound before these: IHttp, IPreferences, IRandom, IRestLogger, INetworkErrorNotifier, GameServerEndpoint, PopupFlow.

struct GameStateInstaller
{
    static void InstallBindings(Container& container);
};
/// Session, token, client, socket and caller services.
struct GameServerInstaller
{
    static void InstallBindings(Container& container);
};
struct ConnectivityInstaller
{
    static void InstallBindings(Container& container);
};
struct ServerStatusInstaller
{
    static void InstallBindings(Container& container);
};
struct RegistrationInstaller
{
    static void InstallBindings(Container& container);
};
struct ConfigInstaller
{
    static void InstallBindings(Container& container);
};
struct ProfanityFilterInstaller
{
    static void InstallBindings(Container& container);
};
struct PlayerProfileInstaller
{
    static void InstallBindings(Container& container);
};
