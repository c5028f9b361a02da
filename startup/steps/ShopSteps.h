#pragma once

#include "engine/container/Container.h"
#include "server/session/GameServerSession.h"
#include "services/packs/PacksService.h"
#include "services/shop/ShopService.h"
#include "startup/chain/StartupStep.h"

/// Loads the shop and the player's packs. What fails here is loaded when its tab opens.
class ShopPrefetchStartupStep : public StartupStepBase
{
public:
    explicit ShopPrefetchStartupStep(Container& container)
        : shop(container.Get<ShopService>()),
          packs(container.Get<PacksService>()),
          store(container.Get<ISessionStore>()),
          logger(container.Get<IRestLogger>())
    {
    }

protected:
    Task<bool> ExecuteAsync() override;

private:
    ShopService& shop;
    PacksService& packs;
    ISessionStore& store;
    IRestLogger& logger;
};
