#pragma once

#include "engine/tasks/Task.h"
#include "server/session/GameServerSession.h"

#include <QByteArray>

#include <map>

struct RpcResponse
{
    QString Id;
    QByteArray Payload; // a JSON text
};

/// The game's own view of the game server. Failures are the exceptions of `server/errors/GameServerExceptions.h`.
class IGameServerClient
{
public:
    virtual ~IGameServerClient() = default;

    virtual SessionPointer SessionFromToken(const QString& authToken, const QString& refreshToken) = 0;
    virtual Task<SessionPointer> AuthenticateDeviceAsync(QString deviceId, bool create, QString username,
                                                         CancellationToken token) = 0;
    virtual Task<SessionPointer> AuthenticateCustomAsync(QString id, bool create, QString username,
                                                         std::map<QString, QString> vars, CancellationToken token) = 0;
    virtual Task<SessionPointer> RefreshSessionAsync(SessionPointer session, CancellationToken token) = 0;
    virtual bool IsSessionExpired(const GameServerSession& session) = 0;
    virtual Task<RpcResponse> RpcAsync(SessionPointer session, QString rpcId, QByteArray payload,
                                       CancellationToken token) = 0;
};
