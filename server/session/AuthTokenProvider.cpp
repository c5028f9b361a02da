/*
 * Keeps the stored session's auth token usable, by early renewal in GetAccessToken and by forced
 * renewal in RefreshToken after a refusal. Both take refreshLock, look at the store again and then
 * run RefreshAsync, which falls back to RecoverOrThrowAsync. A failed early renewal is logged and
 * the old token used, while a failed forced one throws.
 */
#include "server/session/AuthTokenProvider.h"

#include "server/client/GameServerTransport.h"
#include "server/errors/IsAnswer.h"

namespace {
// Rethrows to learn the type. A GameServerException without an Error counts as answered, as does
// an unknown exception.
bool IsUnanswered(const std::exception_ptr& error)
{
    try
    {
        std::rethrow_exception(error);
    }
    catch (const RequestTimedOut&)
    {
        return true;
    }
    catch (const GameServerException& e)
    {
        return e.Error && !IsAnswer(*e.Error);
    }
    catch (...)
    {
        return false;
    }
}
}

bool GameServerAuthTokenProvider::IsDue(const GameServerSession& session) const
{
    // Without the second test, a token that looks old by a wrong clock would be renewed at every
    // call.
    return session.NeedsRefresh() && session.AuthToken != takenAsItIs;
}

Task<QString> GameServerAuthTokenProvider::GetAccessToken(CancellationToken token)
{
    if (const SessionPointer session = store.Load(); session && IsDue(*session))
        co_await RefreshEarlyAsync(token);
    const SessionPointer session = store.Load();
    co_return session ? session->AuthToken : QString();
}

Task<> GameServerAuthTokenProvider::RefreshEarlyAsync(CancellationToken token)
{
    const CancellationToken alive = life.Token();
    const auto held = co_await refreshLock.Acquire(token);
    // Of three calls waiting here, the first renews; the other two then load the new session and
    // find nothing due.
    const SessionPointer session = store.Load();
    if (!session || !IsDue(*session))
        co_return; // Whoever held the lock before has done the work.
    try
    {
        co_await RefreshAsync(session, token);
    }
    catch (...)
    {
        // Life is checked before logger or another member is touched. Cancellation also leaves
        // here, so it never marks a token as taken.
        alive.ThrowIfCancelled();
        token.ThrowIfCancelled();
        logger.Warn(std::current_exception(),
                    QStringLiteral("[Auth] Proactive refresh failed — continuing with the still-valid token."));
    }
    // None came, or a new one that is old at once, because the clock is wrong.
    if (const SessionPointer current = store.Load(); current && current->NeedsRefresh())
        takenAsItIs = current->AuthToken;
}

Task<> GameServerAuthTokenProvider::RefreshToken(QString refused, CancellationToken token)
{
    const auto held = co_await refreshLock.Acquire(token);
    // A different token in the store means that another caller has renewed it meanwhile. The clock
    // and takenAsItIs play no part here.
    if (const SessionPointer session = store.Load(); session && session->AuthToken == refused)
        co_await RefreshAsync(session, token);
}

// Expects the caller to hold refreshLock and doesn't take it itself.
Task<> GameServerAuthTokenProvider::RefreshAsync(SessionPointer session, CancellationToken token)
{
    const CancellationToken alive = life.Token();
    std::exception_ptr unanswered;
    if (session->RefreshToken.isEmpty())
        logger.Info(QStringLiteral("[Auth] No refresh token — falling back to device re-authentication."));
    else
    {
        try
        {
            const SessionPointer fresh = co_await client.RefreshSessionAsync(session, token);
            store.Save(fresh);
            co_return;
        }
        catch (...)
        {
            alive.ThrowIfCancelled();
            token.ThrowIfCancelled();
            // Remembered rather than thrown, because recovery is still to be tried and can't be
            // awaited inside the handler.
            if (IsUnanswered(std::current_exception()))
                unanswered = std::current_exception();
            logger.Warn(std::current_exception(),
                        QStringLiteral("[Auth] Session refresh failed — falling back to device re-authentication."));
        }
    }
    co_await RecoverOrThrowAsync(unanswered, token);
}

Task<> GameServerAuthTokenProvider::RecoverOrThrowAsync(std::exception_ptr unanswered, CancellationToken token)
{
    // Recovery may be null. If it throws, that exception goes up in place of the remembered one.
    if (recovery && co_await recovery->TryRecoverAsync(token))
        co_return;
    // Whom the server has not refused must not be told to sign in again.
    if (unanswered)
        std::rethrow_exception(unanswered);
    GameServerAuthException exception(
        QStringLiteral("Session could not be refreshed or recovered. User must re-authenticate."), nullptr);
    // GameServerRpcCaller reports this error's key to its own caller.
    exception.Error = GameServerError::Client(QStringLiteral("client.no_session"),
                                              QStringLiteral("Session could not be refreshed or recovered."));
    throw exception;
}
