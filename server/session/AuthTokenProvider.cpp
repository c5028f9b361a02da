#include "server/session/AuthTokenProvider.h"

#include "server/client/GameServerTransport.h"
#include "server/errors/GameServerExceptions.h"

namespace {
bool IsNetworkError(const std::exception_ptr& error)
{
    try
    {
        std::rethrow_exception(error);
    }
    catch (const RequestTimedOut&)
    {
        return true;
    }
    catch (const GameServerNetworkException&)
    {
        return true;
    }
    catch (...)
    {
        return false;
    }
}
}

Task<QString> GameServerAuthTokenProvider::GetAccessToken(CancellationToken token)
{
    const SessionPointer session = store.Load();
    if (!session)
        co_return QString();
    if (!session->NeedsRefresh())
        co_return session->AuthToken;
    const bool isExpired = session->IsExpired();
    const CancellationToken alive = life.Token();
    try
    {
        co_return co_await RefreshAndGetAsync(session, token);
    }
    catch (...)
    {
        alive.ThrowIfCancelled();
        token.ThrowIfCancelled();
        if (isExpired)
            throw;
        logger.Warn(std::current_exception(),
                    QStringLiteral("[Auth] Proactive refresh failed — continuing with the still-valid token."));
    }
    co_return session->AuthToken;
}

Task<> GameServerAuthTokenProvider::RefreshToken(CancellationToken token)
{
    if (const SessionPointer session = store.Load())
        co_await RefreshAndGetAsync(session, token);
}

Task<QString> GameServerAuthTokenProvider::RefreshAndGetAsync(SessionPointer session, CancellationToken token)
{
    const CancellationToken alive = life.Token();
    const auto held = co_await refreshLock.Acquire(token);
    alive.ThrowIfCancelled();
    // Whoever held the lock before may have done the work.
    const SessionPointer current = store.Load();
    if (current && !current->NeedsRefresh())
        co_return current->AuthToken;
    std::exception_ptr networkError;
    if (current && current->IsRefreshExpired())
        logger.Info(QStringLiteral("[Auth] Refresh token has expired — falling back to device re-authentication."));
    else
    {
        try
        {
            const SessionPointer fresh = co_await client.RefreshSessionAsync(current ? current : session, token);
            alive.ThrowIfCancelled();
            store.Save(fresh);
            co_return fresh->AuthToken;
        }
        catch (...)
        {
            alive.ThrowIfCancelled();
            token.ThrowIfCancelled();
            if (IsNetworkError(std::current_exception()))
                networkError = std::current_exception();
            logger.Warn(std::current_exception(),
                        QStringLiteral("[Auth] Session refresh failed — falling back to device re-authentication."));
        }
    }
    const QString recovered = co_await RecoverOrThrowAsync(networkError, token);
    co_return recovered;
}

Task<QString> GameServerAuthTokenProvider::RecoverOrThrowAsync(std::exception_ptr networkError, CancellationToken token)
{
    const bool recovered = recovery && co_await recovery->TryRecoverAsync(token);
    if (const SessionPointer session = store.Load(); recovered && session)
        co_return session->AuthToken;
    // A player without a network must not be told to sign in again.
    if (networkError)
        std::rethrow_exception(networkError);
    GameServerAuthException exception(
        QStringLiteral("Session could not be refreshed or recovered. User must re-authenticate."), nullptr);
    exception.Error = GameServerError::Client(QStringLiteral("client.no_session"),
                                              QStringLiteral("Session could not be refreshed or recovered."));
    throw exception;
}
