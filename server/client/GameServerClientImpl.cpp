#include "server/client/GameServerClientImpl.h"

#include "server/errors/GameServerExceptions.h"

template <class T>
Task<T> GameServerClientImpl::Wrap(Task<T> call)
{
    const CancellationToken alive = life.Token();
    std::exception_ptr failure;
    try
    {
        co_return co_await call;
    }
    catch (const Cancelled&)
    {
        throw;
    }
    catch (const ApiResponseException& reply)
    {
        alive.ThrowIfCancelled();
        logger.Error(std::current_exception(), QStringLiteral("GameServer API error %1").arg(reply.StatusCode));
        ExceptionMapper::Throw(reply);
    }
    catch (const std::exception& e)
    {
        alive.ThrowIfCancelled();
        logger.Error(std::current_exception(), QStringLiteral("GameServer network error"));
        throw ExceptionMapper::MapNetwork(QString::fromUtf8(e.what()), std::current_exception());
    }
}

SessionPointer GameServerClientImpl::SessionFromToken(const QString& authToken, const QString& refreshToken)
{
    return GameServerTransport::RestoreSession(authToken, refreshToken);
}

Task<SessionPointer> GameServerClientImpl::AuthenticateDeviceAsync(QString deviceId, bool create, QString username,
                                                                   CancellationToken token)
{
    return Wrap(transport.AuthenticateDeviceAsync(std::move(deviceId), create, std::move(username), std::move(token)));
}

Task<SessionPointer> GameServerClientImpl::AuthenticateCustomAsync(QString id, bool create, QString username,
                                                                   std::map<QString, QString> vars,
                                                                   CancellationToken token)
{
    return Wrap(transport.AuthenticateCustomAsync(std::move(id), create, std::move(username), std::move(vars),
                                                  std::move(token)));
}

Task<SessionPointer> GameServerClientImpl::RefreshSessionAsync(SessionPointer session, CancellationToken token)
{
    return Wrap(transport.RefreshSessionAsync(session->RefreshToken, std::move(token)));
}

Task<RpcResponse> GameServerClientImpl::RpcAsync(SessionPointer session, QString rpcId, QByteArray payload,
                                                 CancellationToken token)
{
    const QByteArray reply =
        co_await Wrap(transport.RpcAsync(session->AuthToken, rpcId, std::move(payload), std::move(token)));
    co_return RpcResponse{rpcId, reply};
}
