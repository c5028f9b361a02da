#pragma once

#include "engine/http/IHttp.h"
#include "engine/log/IRestLogger.h"
#include "server/client/GameServerEndpoint.h"

class IConnectivityService
{
public:
    virtual ~IConnectivityService() = default;
    /// Whether the device has any network at all.
    virtual bool HasDeviceRoute() const = 0;
    /// Whether the game server answers, with whatever status.
    virtual Task<bool> ProbeAsync(CancellationToken token) = 0;
};

class ConnectivityService : public IConnectivityService
{
public:
    static constexpr double ProbeTimeoutSeconds = 5;

    ConnectivityService(IHttp& http, const GameServerEndpoint& endpoint, IRestLogger& logger)
        : http(http), endpoint(endpoint), logger(logger)
    {
    }
    ~ConnectivityService() override { life.Cancel(); }
    bool HasDeviceRoute() const override { return http.IsInternetReachable(); }
    Task<bool> ProbeAsync(CancellationToken token) override;

private:
    IHttp& http;
    GameServerEndpoint endpoint;
    IRestLogger& logger;
    CancellationSource life;
};

/// For a game that is played without a network.
class AlwaysOnlineConnectivityService : public IConnectivityService
{
public:
    bool HasDeviceRoute() const override { return true; }
    Task<bool> ProbeAsync(CancellationToken) override { return Done(true); }
};
