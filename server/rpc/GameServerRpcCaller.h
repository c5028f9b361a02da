#pragma once

#include "engine/json/Json.h"
#include "engine/log/IRestLogger.h"
#include "server/client/IGameServerClient.h"
#include "server/connectivity/ConnectivityService.h"
#include "server/errors/IsAnswer.h"
#include "server/session/AuthTokenProvider.h"

#include <functional>
#include <map>
#include <optional>

/// Makes a session when there is none; an error when it cannot.
using EnsureSessionDelegate = std::function<Task<std::optional<GameServerError>>(CancellationToken)>;

/// What every caller needs. An adapter takes this and makes a caller of its own.
struct RpcServices
{
    IGameServerClient& client;
    ISessionStore& store;
    IRestLogger& logger;
    IAuthTokenProvider& authTokenProvider;
    IConnectivityService& connectivity;
    INetworkErrorNotifier& networkErrors;
};

/// The one way to call a remote procedure. It never throws to its caller, and it tells a network error to the player
/// once, unless its token is quiet.
///
///     const auto reply = co_await caller.CallAsync<WalletResponse>("wallet_get", "{}", "wallet_get", token);
class GameServerRpcCaller
{
public:
    explicit GameServerRpcCaller(const RpcServices& services, EnsureSessionDelegate ensureSession = {});
    ~GameServerRpcCaller() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    template <class T>
    Task<Result<T>> CallAsync(QString rpcId, QByteArray requestJson, QString requestLogText,
                              CancellationToken token = {}, QByteArray requestId = {})
    {
        const auto value = std::make_shared<T>();
        const std::optional<GameServerError> error = co_await CallRawAsync(
            std::move(rpcId), std::move(requestJson), std::move(requestLogText), std::move(token), false,
            [value](const Json& json) { *value = json.get<T>(); }, std::move(requestId));
        if (error)
            co_return Result<T>::Fail(*error);
        co_return Result<T>::Ok(std::move(*value));
    }
    /// The same with a request record, named in the log by the procedure's id.
    template <class T, Record TRequest>
    Task<Result<T>> CallAsync(const QString& rpcId, const TRequest& request, CancellationToken token = {})
    {
        return CallAsync<T>(rpcId, WriteJson(Json(request)), rpcId, std::move(token));
    }
    template <class T>
    Task<Result<T>> CallAsync(const QString& rpcId, const Json& request, CancellationToken token)
    {
        return CallAsync<T>(rpcId, WriteJson(request), rpcId, std::move(token));
    }
    /// The same for a procedure that is told nothing.
    template <class T>
    Task<Result<T>> CallAsync(const QString& rpcId, CancellationToken token)
    {
        return CallAsync<T>(rpcId, "{}", rpcId, std::move(token));
    }
    /// For what may not happen twice: until the server has answered, the same words are the same call.
    template <class T>
    Task<Result<T>> CallOnceAsync(QString rpcId, QByteArray requestJson, QString requestLogText,
                                  CancellationToken token)
    {
        const QByteArray wish = rpcId.toUtf8() + requestJson;
        const QByteArray requestId = IdFor(wish);
        Result<T> reply = co_await CallAsync<T>(std::move(rpcId), std::move(requestJson), std::move(requestLogText),
                                                std::move(token), requestId);
        if (reply.IsSuccess() || IsAnswer(reply.Error()))
            unanswered.erase(wish);
        co_return reply;
    }
    /// A reply of nothing is a success without a value when `allowNullResult` is true.
    template <class T>
    Task<Result<std::optional<T>>> CallNullableAsync(QString rpcId, QByteArray requestJson, QString requestLogText,
                                                     CancellationToken token, bool allowNullResult = true,
                                                     QByteArray requestId = {})
    {
        const auto value = std::make_shared<std::optional<T>>();
        const Decoder decode = [value](const Json& json) { value->emplace(json.get<T>()); };
        const std::optional<GameServerError> error =
            co_await CallRawAsync(std::move(rpcId), std::move(requestJson), std::move(requestLogText), token,
                                  allowNullResult, decode, std::move(requestId));
        if (error)
            co_return Result<std::optional<T>>::Fail(*error);
        co_return Result<std::optional<T>>::Ok(std::move(*value));
    }

private:
    using Decoder = std::function<void(const Json&)>;
    Task<std::optional<GameServerError>> CallRawAsync(QString rpcId, QByteArray requestJson, QString requestLogText,
                                                      CancellationToken token, bool allowNullResult, Decoder decode,
                                                      QByteArray requestId);
    Task<std::optional<GameServerError>> TryCallAsync(QString rpcId, QByteArray requestJson, CancellationToken token,
                                                      bool allowNullResult, Decoder decode, double start,
                                                      QByteArray requestId);
    Task<RpcResponse> SendAsync(SessionPointer session, QString rpcId, QByteArray requestJson, CancellationToken token,
                                QByteArray requestId);
    QByteArray IdFor(const QByteArray& wish);
    GameServerError ToNetworkError(const GameServerError& source) const;
    GameServerError ErrorOf(const std::exception_ptr& exception, const QString& rpcId, const CancellationToken& token,
                            qint64 elapsedMs) const;

    IGameServerClient& client;
    ISessionStore& store;
    IRestLogger& logger;
    IAuthTokenProvider& authTokenProvider;
    IConnectivityService& connectivity;
    INetworkErrorNotifier& networkErrors;
    EnsureSessionDelegate ensureSession;
    std::map<QByteArray, QByteArray> unanswered; // the id of each wish that has had no answer
    CancellationSource life;
};

/// A payload as a log may show it: without tokens, phone numbers, device ids and receipts.
QString WithoutSecrets(const QByteArray& payload);
