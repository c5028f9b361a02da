#pragma once

#include "doors/Maintenance.h"
#include "engine/random/Random.h"
#include "foundation/screens/PopupFlow.h"
#include "server/status/ServerStatus.h"

/// Holds the player while the operators work on the game. A first question without an answer lets him on.
class MaintenanceGate
{
public:
    MaintenanceGate(IServerStatusApi& api, PopupFlow& popups, IRandom& random, IRestLogger& logger)
        : api(api), popups(popups), random(random), logger(logger)
    {
    }
    ~MaintenanceGate() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }
    Task<> WaitUntilClearAsync(CancellationToken token = {});

private:
    using Popup = QPointer<PresenterBase>;
    Task<> ShowUntilClearAsync(std::shared_ptr<MaintenancePopupDataModel> model, std::shared_ptr<Popup> popup,
                               CancellationToken cleared);
    Task<> PollUntilClearAsync(std::shared_ptr<MaintenancePopupDataModel> model, CancellationToken token);

    IServerStatusApi& api;
    PopupFlow& popups;
    IRandom& random;
    IRestLogger& logger;
    CancellationSource life;
};
