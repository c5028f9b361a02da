/*
 * Adds the shop's loading to the common prefetch step. The base class checks for a session, calls
 * LoadAsync and logs a failure with the words given in the constructor, so LoadAsync holds nothing
 * but the loading.
 */
#pragma once

#include "services/packs/PacksService.h"
#include "services/shop/ShopService.h"
#include "startup/steps/PrefetchStep.h"

/// Loads the shop and the player's packs.
class ShopPrefetchStartupStep : public PrefetchStartupStep
{
public:
    explicit ShopPrefetchStartupStep(Container& container)
        : PrefetchStartupStep(container, {"[ShopPrefetch]", "shop/pack", "Store/Pack tabs will load on demand"}),
          shop(container.Get<ShopService>()),
          packs(container.Get<PacksService>()),
          facts(container.Get<FreshFacts>())
    {
    }

protected:
    Task<> LoadAsync() override;

private:
    ShopService& shop;
    PacksService& packs;
    FreshFacts& facts;
};
