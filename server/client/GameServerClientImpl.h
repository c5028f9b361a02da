#pragma once

#include "foundation/logging/IRestLogger.h"
#include "server/client/GameServerTransport.h"
#include "server/client/IGameServerClient.h"

/// Turns every failure of the transport into one of three outcomes: the server's refusal, a network error, a
/// cancellation.
class GameServerClientImpl : public IGameServerClient
{
public:
    GameServerClientImpl(GameServerTransport& transport, IRestLogger& logger) : transport(transport), logger(logger) {}
    ~GameServerClientImpl() override { life.Cancel(); }

    SessionPointer SessionFromToken(const QString& authToken, const QString& refreshToken) override;
    Task<SessionPointer> AuthenticateDeviceAsync(QString deviceId, bool create, QString username,
                                                 CancellationToken token) override;
    Task<SessionPointer> AuthenticateCustomAsync(QString id, bool create, QString username,
                                                 std::map<QString, QString> vars, CancellationToken token) override;
    Task<SessionPointer> RefreshSessionAsync(SessionPointer session, CancellationToken token) override;
    bool IsSessionExpired(const GameServerSession& session) override { return session.IsExpired(); }
    Task<RpcResponse> RpcAsync(SessionPointer session, QString rpcId, QByteArray payload,
                               CancellationToken token) override;

private:
    template <class T>
    Task<T> Wrap(Task<T> call);

    GameServerTransport& transport;
    IRestLogger& logger;
    CancellationSource life;
};
