#include "flows/FlowsInstaller.h"

#include "engine/container/Wire.h"
#include "flows/gates/MaintenanceGate.h"
#include "flows/lineup/LineupOptimizer.h"
#include "flows/lineup/LineupSaving.h"
#include "flows/paying/ShopProductPurchaser.h"
#include "flows/rewards/DailyLoginClaims.h"

void FlowsInstaller::InstallBindings(Container& container)
{
    container.Single<LineupOptimizer>(&Wire<LineupOptimizer>);
    container.Single<LineupSaving>(&Wire<LineupSaving>);
    container.Single<DailyLoginClaims>(&Wire<DailyLoginClaims>);
    container.Single<MaintenanceGate>(&Wire<MaintenanceGate>);
    container.Single<RewardEffects>(&Wire<RewardEffects>);
    container.Single<ShopProductPurchaser>(&Wire<ShopProductPurchaser>);
}
