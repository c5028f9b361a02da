/*
 * Sends a remote procedure call under a usable session and turns failures into an optional error.
 * CallRawAsync is the outer layer: it runs TryCallAsync, converts exceptions through ErrorOf and
 * notifies about network errors. TryCallAsync gets or refreshes the session, lets SendAsync
 * deliver the request and looks for an error envelope before it decodes. The session is shared
 * through the store, so it is loaded again after a step that may replace it. The caller can be
 * destroyed during an await, which is why its life token is copied to a local first.
 */
#include "server/rpc/GameServerRpcCaller.h"

#include "engine/frames/FrameLoop.h"
#include "server/client/GameServerTransport.h"
#include "server/errors/GameServerExceptions.h"

#include <QRegularExpression>

#include <cmath>

namespace {
// Takes seconds and rounds instead of truncating, so a floating-point difference of 0.1999999 s is
// still 200 ms.
qint64 ElapsedMs(double since)
{
    return std::llround((FrameLoop::Current().RealTime() - since) * 1000);
}

GameServerError ClientError(const char* key, const QString& debugMessage)
{
    return GameServerError::Client(QString::fromLatin1(key), debugMessage);
}

/// There was a reply, but not one that tells whether the server has acted.
bool IsUnread(const GameServerError& error)
{
    // Tested by key first, so that the exclusion of client errors in the second half cannot hide
    // it.
    return error.Key == QStringLiteral("client.unexpected_response") ||
           !(IsAnswer(error) || error.IsNetwork() || error.Code == GameServerError::CODE_CLIENT);
}
}

QString WithoutSecrets(const QByteArray& payload)
{
    // Only string values are replaced, and escaped quotes inside them are skipped over:
    // {"authToken":"abc","count":5} becomes {"authToken":"…","count":5}.
    static const QRegularExpression named(
        QStringLiteral("\"((?:[a-zA-Z]*[tT]oken|phone|deviceId|receipt|code)\"\\s*:\\s*)\"(?:[^\"\\\\]|\\\\.)*\""));
    // A damaged reply no longer names what it holds: tokens and ids are known by their length, phones by their form.
    static const QRegularExpression unnamed(QStringLiteral("[\\w.+=-]{28,}|9\\d{9,}"));
    // Known names go first, keeping the field readable in the log; the second pass then blanks
    // what is left by form alone, such as a run of 28 word characters, while one of 27 stays.
    return QString::fromUtf8(payload)
        .replace(named, QStringLiteral("\"\\1\"…\""))
        .replace(unnamed, QStringLiteral("…"));
}

// Keeps references to the services, which must outlive the caller; the RpcServices struct itself
// need not. An empty ensureSession is allowed and makes a missing session an error.
GameServerRpcCaller::GameServerRpcCaller(const RpcServices& services, EnsureSessionDelegate ensureSession)
    : client(services.client),
      store(services.store),
      logger(services.logger),
      authTokenProvider(services.authTokenProvider),
      connectivity(services.connectivity),
      networkErrors(services.networkErrors),
      ensureSession(std::move(ensureSession))
{
}

Task<std::optional<GameServerError>> GameServerRpcCaller::CallRawAsync(QString rpcId, QByteArray requestJson,
                                                                       QString requestLogText, CancellationToken token,
                                                                       bool allowNullResult, Decoder decode,
                                                                       QByteArray requestId)
{
    logger.Debug("[GameServer] " + rpcId + " → " + requestLogText);
    const double start = FrameLoop::Current().RealTime();
    // Taken before the first await. After the caller is destroyed its members must not be touched,
    // but this copy lives in the coroutine's own frame and can still be asked.
    const CancellationToken alive = life.Token();
    // Read now, because requestId is moved away below.
    const bool keepsId = !requestId.isEmpty(); // Its caller asks again in the same words until he is answered.
    std::optional<GameServerError> error;
    try
    {
        error = co_await TryCallAsync(rpcId, std::move(requestJson), token, allowNullResult, std::move(decode), start,
                                      std::move(requestId));
    }
    catch (...)
    {
        // The game around this call is ending: there is nobody left to tell.
        alive.ThrowIfCancelled();
        error = ErrorOf(std::current_exception(), rpcId, token, ElapsedMs(start));
    }
    // Whoever keeps the id can repeat the call under it, so an unclear outcome is passed on as a
    // network error. A call its caller cancelled is left as it is. The empty key doesn't matter:
    // ToNetworkError sets its own.
    if (keepsId && error && !token.IsCancelled() && IsUnread(*error))
        error = ToNetworkError(GameServerError({}, GameServerError::CODE_NETWORK, error->DebugMessage));
    // Stands after the conversion above, so that a converted error is notified too.
    if (error && error->IsNetwork() && !token.IsQuiet())
        networkErrors.Notify(*error);
    co_return error;
}

Task<std::optional<GameServerError>> GameServerRpcCaller::TryCallAsync(QString rpcId, QByteArray requestJson,
                                                                       CancellationToken token, bool allowNullResult,
                                                                       Decoder decode, double start,
                                                                       QByteArray requestId)
{
    SessionPointer session = store.Load();
    if (!session)
    {
        if (!ensureSession)
            co_return ClientError("client.no_session", QStringLiteral("No active session."));
        logger.Debug("[GameServer] " + rpcId + " — no session, running EnsureSession");
        const std::optional<GameServerError> failure = co_await ensureSession(token);
        if (failure)
            co_return failure;
        // The delegate returns only an error or none; the session itself has to be picked up from
        // the store.
        session = store.Load();
        if (!session)
            co_return ClientError("client.no_session", QStringLiteral("Session factory produced no session."));
        logger.Debug(QStringLiteral("[GameServer] %1 — EnsureSession done at %2ms").arg(rpcId).arg(ElapsedMs(start)));
    }
    else if (session->NeedsRefresh())
    {
        logger.Debug("[GameServer] " + rpcId + " — auth token near or past expiry, refreshing");
        // The returned token is ignored, since the whole session is needed below. If the store is
        // empty afterwards, the old session is kept.
        co_await authTokenProvider.GetAccessToken(token);
        if (const SessionPointer fresh = store.Load())
            session = fresh;
        logger.Debug(QStringLiteral("[GameServer] %1 — refresh done at %2ms").arg(rpcId).arg(ElapsedMs(start)));
    }
    else
        logger.Debug("[GameServer] " + rpcId + " — session already available");

    // Separates the call from the session work before it: with start at 10.0, callStart at 10.3
    // and the reply at 10.5, the log says rpc=200ms, total=500ms.
    const double callStart = FrameLoop::Current().RealTime();
    const RpcResponse reply = co_await SendAsync(session, rpcId, std::move(requestJson), token, std::move(requestId));
    logger.Debug(QStringLiteral("[GameServer] %1 ← %2 (rpc=%3ms, total=%4ms)")
                     .arg(rpcId, WithoutSecrets(reply.Payload))
                     .arg(ElapsedMs(callStart))
                     .arg(ElapsedMs(start)));

    // A call can return without an exception and still carry an error, so this comes before
    // decoding.
    if (auto inBand = GameServerErrorParser::TryParseEnvelope(reply.Payload))
    {
        logger.Warn("[GameServer] " + rpcId + " ← in-band error (key=" + inBand->Key + ", code=" + inBand->Code + ")");
        co_return inBand;
    }
    // When nothing is allowed, the decoder isn't run and the optional in CallNullableAsync stays
    // empty.
    const bool isNothing = reply.Payload.trimmed().isEmpty() || reply.Payload.trimmed() == "null";
    if (isNothing && !allowNullResult)
        co_return ClientError("client.unexpected_response", "Null payload from " + rpcId + ".");
    if (!isNothing)
        decode(ParseJson(reply.Payload));
    co_return std::nullopt;
}

Task<RpcResponse> GameServerRpcCaller::SendAsync(SessionPointer session, QString rpcId, QByteArray requestJson,
                                                 CancellationToken token, QByteArray requestId)
{
    const CancellationToken alive = life.Token();
    // Chosen before the first attempt, so that the second one below carries the same id.
    if (requestId.isEmpty())
        requestId = NewRequestId();
    try
    {
        co_return co_await client.RpcAsync(session, rpcId, requestJson, token, requestId);
    }
    catch (const GameServerAuthException& refusal)
    {
        alive.ThrowIfCancelled();
        // Only a refused token is worth a renewal; other auth errors go straight up.
        if (!refusal.Error || refusal.Error->Code != GameServerServerException::CODE_UNAUTHENTICATED)
            throw;
    }
    logger.Info("[GameServer] " + rpcId + " — the server refused the auth token, renewing it and asking once more");
    // Done outside the handler, where co_await isn't permitted. Passing the refused token lets the
    // provider skip the refresh if another call has already replaced it.
    co_await authTokenProvider.RefreshToken(session->AuthToken, token);
    // Not inside the try, so a second refusal reaches CallRawAsync instead of starting another
    // round.
    co_return co_await client.RpcAsync(store.Load(), rpcId, requestJson, token, requestId);
}

QByteArray GameServerRpcCaller::IdFor(const QByteArray& wish)
{
    // An existing entry wins and the new id is dropped: the same wish gets the same id until
    // CallOnceAsync erases it.
    return unanswered.try_emplace(wish, NewRequestId()).first->second;
}

GameServerError GameServerRpcCaller::ToNetworkError(const GameServerError& source) const
{
    // Only the key is chosen here, by whether the device has a route; code, message and params are
    // carried over.
    return GameServerError(connectivity.HasDeviceRoute() ? QStringLiteral("client.server_unreachable")
                                                         : QStringLiteral("client.no_internet"),
                           source.Code, source.DebugMessage, source.Params);
}

GameServerError GameServerRpcCaller::ErrorOf(const std::exception_ptr& exception, const QString& rpcId,
                                             const CancellationToken& token, qint64 elapsedMs) const
{
    try
    {
        std::rethrow_exception(exception);
    }
    catch (const Cancelled&)
    {
        // The same exception type covers two cases: if the caller's own token isn't cancelled, the
        // request is taken to have timed out and becomes a network error.
        if (token.IsCancelled())
        {
            logger.Warn(exception,
                        QStringLiteral("[GameServer] %1 canceled after %2ms — ct.IsCancellationRequested=True")
                            .arg(rpcId)
                            .arg(elapsedMs));
            return ClientError("client.unexpected_response", {});
        }
        logger.Warn(
            exception,
            QStringLiteral("[GameServer] %1 timed out after %2ms (no caller cancellation)").arg(rpcId).arg(elapsedMs));
        return ToNetworkError(GameServerError(QStringLiteral("client.no_internet"), GameServerError::CODE_NETWORK,
                                              QStringLiteral("Request timed out.")));
    }
    catch (const GameServerException& e)
    {
        logger.Warn(exception,
                    "[GameServer] " + rpcId + " failed (key=" + (e.Error ? e.Error->Key : QStringLiteral("?")) + ")");
        if (!e.Error)
            return ClientError("client.unexpected_response", e.Message());
        // The key is decided anew, since the device may have a route while the server is out of
        // reach.
        if (e.Error->Key == QStringLiteral("client.no_internet"))
            return ToNetworkError(*e.Error);
        // Changes a copy, not the exception's own error. Errors from an envelope are returned by
        // TryCallAsync without passing here, so their flag is untouched.
        GameServerError error = *e.Error;
        error.StoodInReply = false;
        return error;
    }
    catch (const std::exception& e)
    {
        logger.Error(exception, "[GameServer] " + rpcId + " failed unexpectedly");
        return ClientError("client.unexpected_response", QString::fromUtf8(e.what()));
    }
}
