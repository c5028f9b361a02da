/*
 * Declares the start-up steps that decide whether the player gets any further. Each takes its
 * services from the container in its constructor and keeps references, so these must be bound
 * before the step is made and must outlive it. The work itself waits until ExecuteAsync runs.
 */
#pragma once

#include "flows/gates/ConnectivityGate.h"
#include "flows/gates/MaintenanceGate.h"
#include "server/accounts/StoreTarget.h"
#include "server/config/ConfigService.h"
#include "startup/chain/StartupStep.h"

// Steps that hold the player while the game cannot be played, and let him on when nobody can tell.

class MaintenanceGateStartupStep : public StartupStepBase
{
public:
    explicit MaintenanceGateStartupStep(Container& container) : gate(container.Get<MaintenanceGate>()) {}

protected:
    Task<bool> ExecuteAsync() override;

private:
    MaintenanceGate& gate;
};

// A missing connection makes this step wait in the gate; it doesn't make it fail.
class ConnectivityGateStartupStep : public StartupStepBase
{
public:
    explicit ConnectivityGateStartupStep(Container& container)
        : connectivity(container.Get<IConnectivityService>()),
          gate(container.Get<ConnectivityGate>()),
          logger(container.Get<IRestLogger>())
    {
    }

protected:
    Task<bool> ExecuteAsync() override;

private:
    IConnectivityService& connectivity;
    ConnectivityGate& gate;
    IRestLogger& logger;
};

/// Asks whether this build may still be played.
class VersionGateStartupStep : public StartupStepBase
{
public:
    explicit VersionGateStartupStep(Container& container)
        : api(container.Get<IConfigApi>()),
          stores(container.Get<IStoreTargetSelector>()),
          version(container.Get<IBundleVersionProvider>()),
          popupFlow(container.Get<PopupFlow>()),
          platform(container.Get<IPlatform>()),
          logger(container.Get<IRestLogger>())
    {
    }

protected:
    Task<bool> ExecuteAsync() override;

private:
    // Answers false, also after the popup has been shown, since this build may not be played.
    // Update and exit are left to the popup's buttons.
    Task<bool> ShowHardUpdateAsync(CheckUpdateResponse update);
    // Answers true, but not before the player has pressed one of the two buttons.
    Task<bool> ShowSoftUpdateAsync(CheckUpdateResponse update);
    void OpenStore(const QString& url);

    IConfigApi& api;
    IStoreTargetSelector& stores;
    IBundleVersionProvider& version;
    PopupFlow& popupFlow;
    IPlatform& platform;
    IRestLogger& logger;
};
