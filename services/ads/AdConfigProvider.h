/*
 * Declares the source of the advert configuration, with one implementation that asks the game
 * server and one that needs none.
 */
#pragma once

#include "server/rpc/GameServerRpcCaller.h"
#include "services/ads/AdConfig.h"
#include "services/ads/AdResult.h"

class IAdConfigProvider
{
public:
    virtual ~IAdConfigProvider() = default;
    // Failures of the server call come back inside the AdResult, translated by the mapper.
    virtual Task<AdResult<AdPlatformListResponse>> GetAdConfigAsync(CancellationToken token) = 0;
};

class GameServerAdConfigProvider : public IAdConfigProvider
{
public:
    GameServerAdConfigProvider(const RpcServices& services, const AdResultMapper& mapper)
        : caller(services), mapper(mapper)
    {
    }
    Task<AdResult<AdPlatformListResponse>> GetAdConfigAsync(CancellationToken token) override;

private:
    GameServerRpcCaller caller;
    // Not owned; it must outlive this provider and its running calls.
    const AdResultMapper& mapper;
};

/// For work on a screen without a server.
class InMemoryAdConfigProvider : public IAdConfigProvider
{
public:
    Task<AdResult<AdPlatformListResponse>> GetAdConfigAsync(CancellationToken token) override;
};
