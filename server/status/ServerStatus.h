/*
 * Declares the question for the server's maintenance status, its answer, and an implementation
 * over HTTP.
 */
#pragma once

#include "engine/http/IHttp.h"
#include "engine/json/Json.h"
#include "engine/log/IRestLogger.h"
#include "server/client/GameServerEndpoint.h"
#include "server/errors/Result.h"

#include <QDateTime>

struct ServerStatusResponse
{
    bool MaintenanceActive = false;
    QString Message;
    // Empty when the document names no end or an unreadable one.
    std::optional<QDateTime> EndsAt; // UTC
};

class IServerStatusApi
{
public:
    virtual ~IServerStatusApi() = default;
    virtual Task<Result<ServerStatusResponse>> GetStatus(CancellationToken token) = 0;
};

/// A small document on an address of its own.
class ServerStatusEngineApi : public IServerStatusApi
{
public:
    static constexpr double TimeoutSeconds = 5;

    ServerStatusEngineApi(IHttp& http, const GameServerEndpoint& endpoint, IRestLogger& logger)
        : http(http), statusUrl(endpoint.StatusUrl), logger(logger)
    {
    }
    // Tells a GetStatus still waiting that its object is gone.
    ~ServerStatusEngineApi() override { life.Cancel(); }
    Task<Result<ServerStatusResponse>> GetStatus(CancellationToken token) override;

private:
    // Held by reference, like the logger, so both must outlive this object; the address is a copy.
    IHttp& http;
    QUrl statusUrl;
    IRestLogger& logger;
    CancellationSource life;
};
