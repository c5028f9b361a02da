#pragma once

#include "engine/container/Container.h"

/// Remote pictures: the downloader that every screen loads through, and what fills it ahead. Bound before: IHttp,
/// GameFolder, and what the server's and the cards' installers bind.
struct AssetPrefetchInstaller
{
    static void InstallBindings(Container& container);
};
