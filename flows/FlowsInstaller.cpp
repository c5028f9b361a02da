/*
 * Fills the given container with what the flows need, first through the installers of single
 * areas, then with direct bindings. It keeps no state of its own: all it leaves behind is in the
 * container.
 */
#include "flows/FlowsInstaller.h"

#include "engine/container/Wire.h"
#include "flows/account/PhoneVerificationFlow.h"
#include "flows/assistant/AssistantService.h"
#include "flows/gates/ConnectivityGate.h"
#include "flows/gates/MaintenanceGate.h"
#include "flows/lineup/LineupOptimizer.h"
#include "flows/lineup/LineupSaving.h"
#include "flows/packs/CardCapPrompt.h"
#include "flows/packs/PackOpeningLauncher.h"
#include "flows/paying/InsufficientCurrencyPrompt.h"
#include "flows/paying/ShopProductPurchaser.h"
#include "flows/rewards/DailyLoginClaims.h"

void FlowsInstaller::InstallBindings(Container& container)
{
    AssistantInstaller::InstallBindings(container);
    AuthUIInstaller::InstallBindings(container);
    CardCapPromptInstaller::InstallBindings(container);
    CurrencyNavigationInstaller::InstallBindings(container);
    PackOpeningInstaller::InstallBindings(container);
    // Each binding passes the address of a Wire function for its type, not a finished object, so
    // no flow is constructed in these lines themselves. Like the installers above, they stand in
    // alphabetical order.
    container.Single<ConnectivityGate>(&Wire<ConnectivityGate>);
    container.Single<DailyLoginClaims>(&Wire<DailyLoginClaims>);
    container.Single<LineupOptimizer>(&Wire<LineupOptimizer>);
    container.Single<LineupSaving>(&Wire<LineupSaving>);
    container.Single<MaintenanceGate>(&Wire<MaintenanceGate>);
    container.Single<RewardEffects>(&Wire<RewardEffects>);
    container.Single<ShopProductPurchaser>(&Wire<ShopProductPurchaser>);
}
