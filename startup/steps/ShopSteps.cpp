/*
 * Loads the shop and the pack inventory side by side and waits for both. An inventory that is
 * still missing afterwards is marked as outdated in FreshFacts.
 */
#include "startup/steps/ShopSteps.h"

#include "engine/tasks/Combine.h"

Task<> ShopPrefetchStartupStep::LoadAsync()
{
    std::vector<Task<bool>> loads;
    loads.push_back(shop.EnsureLoadedAsync({}));
    loads.push_back(packs.EnsureInventoryLoadedAsync({}));
    co_await WhenAll(std::move(loads));
    if (!packs.IsInventoryLoaded())
        facts.Outdate({Fact::Packs}, true); // The menu tells of packs that wait.
    logger.Debug(QStringLiteral("[ShopPrefetch] Shop sections and pack inventory ready."));
}
