/*
 * Starts one sprite load for each distinct picture through the downloader, waits for them together
 * and logs how many came back true and how long that took. A request with nothing usable ends
 * before a load is started. Failure and cancellation of the wait end in the log, so whoever awaits
 * WarmAsync does not get them as exceptions.
 */
#include "services/assets/AssetWarmupService.h"

#include "engine/frames/FrameLoop.h"
#include "engine/tasks/Combine.h"

#include <algorithm>
#include <set>

Task<> AssetWarmupService::WarmAsync(CancellationToken token, std::vector<Picture> pictures)
{
    if (pictures.empty())
    {
        logger.Info(QStringLiteral("[AssetWarmup] nothing to warm (empty request)."));
        co_return;
    }
    // The key is link and category together, so one link under two categories is loaded twice. A
    // request of (a, kits), (a, kits) and an empty link gives one load.
    std::set<Picture> seen;
    std::vector<Task<bool>> loads;
    for (const Picture& picture : pictures)
        if (!picture.first.isEmpty() && seen.insert(picture).second)
            loads.push_back(
                downloader.WarmSpriteAsync(picture.first, picture.second, DownloadPriority::Interactive, token));
    if (loads.empty())
    {
        logger.Info(
            QStringLiteral("[AssetWarmup] nothing to warm (0 usable urls of %1 requested).").arg(pictures.size()));
        co_return;
    }
    // Taken before the wait, because the service may be destroyed during it: the destructor
    // cancels life, and after that logger must not be reached through this object.
    const CancellationToken alive = life.Token();
    // A start of 2.0 and an end of 2.5 give 500.
    const auto elapsed = [start = FrameLoop::Current().RealTime()] {
        return qint64((FrameLoop::Current().RealTime() - start) * 1000);
    };
    try
    {
        const std::vector<bool> results = co_await WhenAll(loads);
        if (!alive.IsCancelled())
            logger.Info(QStringLiteral("[AssetWarmup] %1/%2 warmed in %3ms.")
                            .arg(std::ranges::count(results, true))
                            .arg(loads.size())
                            .arg(elapsed()));
    }
    catch (const Cancelled&)
    {
        if (!alive.IsCancelled())
            logger.Debug(QStringLiteral("[AssetWarmup] canceled after %1ms (%2 urls requested).")
                             .arg(elapsed())
                             .arg(loads.size()));
    }
    catch (...)
    {
        if (!alive.IsCancelled())
            logger.Warn(std::current_exception(), QStringLiteral("[AssetWarmup] failed after %1ms (%2 urls requested).")
                                                      .arg(elapsed())
                                                      .arg(loads.size()));
    }
}
