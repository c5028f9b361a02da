#pragma once

#include "foundation/device/Platform.h"
#include "foundation/screens/PopupFlow.h"
#include "server/connectivity/ConnectivityService.h"

/// Holds the player until the game server answers. It asks once for each tap on its button, never by itself.
class ConnectivityGate
{
public:
    static inline const QString GATE_TITLE = QStringLiteral("اتصال برقرار نیست");
    static inline const QString GATE_BODY = QStringLiteral("برای ادامه بازی به اینترنت نیاز است.");

    ConnectivityGate(IConnectivityService& connectivity, PopupFlow& popups, IPlatform& platform, IRestLogger& logger)
        : connectivity(connectivity), popups(popups), platform(platform), logger(logger)
    {
    }
    ~ConnectivityGate() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }
    /// Ends when the popup is gone.
    Task<> WaitForConnectionAsync(CancellationToken token);

private:
    Task<bool> RetryAsync(std::shared_ptr<CancellationSource> gate, CancellationToken token);

    IConnectivityService& connectivity;
    PopupFlow& popups;
    IPlatform& platform;
    IRestLogger& logger;
    CancellationSource life;
};
