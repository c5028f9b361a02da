#pragma once

#include "engine/container/Container.h"

// Start-up runs both in its advert step. Bound before: ITestAdvertScreen.

/// The networks and the video advert system.
struct AdvertisementInstaller
{
    static void InstallBindings(Container& container);
};
/// What the adverts ask the server for.
struct AdsTransportInstaller
{
    static void InstallBindings(Container& container);
};
