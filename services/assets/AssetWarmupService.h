#pragma once

#include "engine/log/IRestLogger.h"
#include "foundation/images/TextureDownloader.h"

#include <utility>
#include <vector>

/// Has pictures decoded in memory before they are shown: a revealed card must not wait for its face.
class AssetWarmupService
{
public:
    /// A link and its category.
    using Picture = std::pair<QString, QString>;

    AssetWarmupService(TextureDownloader& downloader, IRestLogger& logger) : downloader(downloader), logger(logger) {}
    ~AssetWarmupService() { life.Cancel(); }

    /// Ends when all are there or have failed; only the log says which.
    Task<> WarmAsync(CancellationToken token, std::vector<Picture> pictures);

private:
    TextureDownloader& downloader;
    IRestLogger& logger;
    CancellationSource life;
};
