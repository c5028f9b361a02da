#include "startup/steps/ShopSteps.h"

#include "engine/tasks/Combine.h"

Task<bool> ShopPrefetchStartupStep::ExecuteAsync()
{
    if (!store.Load())
    {
        logger.Debug(QStringLiteral("[ShopPrefetch] No session — skipping shop/pack prefetch."));
        co_return true;
    }
    try
    {
        std::vector<Task<bool>> loads;
        loads.push_back(shop.EnsureLoadedAsync({}));
        loads.push_back(packs.EnsureInventoryLoadedAsync({}));
        co_await WhenAll(std::move(loads));
        logger.Debug(QStringLiteral("[ShopPrefetch] Shop sections and pack inventory ready."));
    }
    catch (const Cancelled&)
    {
        throw;
    }
    catch (const std::exception& e)
    {
        logger.Warn("[ShopPrefetch] prefetch failed (Store/Pack tabs will load on demand): " +
                    QString::fromUtf8(e.what()));
    }
    co_return true;
}
