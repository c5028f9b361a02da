#include "server/accounts/DeviceIdentity.h"

#include "foundation/tasks/JobQueues.h"
#include "server/errors/IsAnswer.h"

#include <QUuid>

QString DeviceIdProvider::Find() const
{
    return preferences.GetString(DEVICE_ID_KEY);
}

QString DeviceIdProvider::GetOrCreate()
{
    const QString known = Find();
    if (!known.isEmpty())
        return known;
    const QString made = QUuid::createUuid().toString(QUuid::WithoutBraces);
    preferences.SetString(DEVICE_ID_KEY, made);
    if (preferences.Save())
        return made;
    preferences.DeleteKey(DEVICE_ID_KEY); // An account under an id that nobody remembers would be lost.
    return {};
}

bool DeviceIdProvider::IsLinkedToAccount() const
{
    return preferences.GetInt(ACCOUNT_LINK_KEY) == 1;
}

void DeviceIdProvider::SetLinkedToAccount(bool linked)
{
    if (linked)
        preferences.SetInt(ACCOUNT_LINK_KEY, 1);
    else
        preferences.DeleteKey(ACCOUNT_LINK_KEY);
    preferences.Save();
}

Task<SessionPointer> DeviceAuthenticator::AuthenticateAsync(QString deviceId, bool create,
                                                            std::map<QString, QString> vars, CancellationToken token)
{
    const CancellationToken alive = life.Token();
    if (device.IsLinkedToAccount())
    {
        if (SessionPointer linked = co_await TryLinkAsync(deviceId, token))
            co_return linked;
        logger.Warn(QStringLiteral("[Auth] The server no longer links this device to an account — falling back to "
                                   "the install's own account."));
    }
    const SessionPointer own = co_await client.AuthenticateCustomAsync(deviceId, create, {}, std::move(vars), token);
    alive.ThrowIfCancelled();
    if (device.IsLinkedToAccount())
    {
        // A gateway without its server says "not found" to everything. Now the server itself has spoken, but another of
        // its gateways may not find it.
        for (int tries = 0; tries < 3; ++tries)
            if (SessionPointer linked = co_await TryLinkAsync(deviceId, token))
                co_return linked;
        device.SetLinkedToAccount(false);
    }
    co_return own;
}

Task<SessionPointer> DeviceAuthenticator::TryLinkAsync(QString deviceId, CancellationToken token)
{
    const CancellationToken alive = life.Token();
    try
    {
        const SessionPointer session = co_await client.AuthenticateDeviceAsync(deviceId, false, {}, token);
        alive.ThrowIfCancelled();
        logger.Debug("[Auth] Authenticated through the device link: userId=" + session->UserId);
        co_return session;
    }
    catch (const GameServerNotFoundException&)
    {
        alive.ThrowIfCancelled();
        co_return nullptr;
    }
}

Task<bool> GuestSessionRecovery::TryRecoverAsync(CancellationToken token)
{
    const QString deviceId = device.Find();
    if (deviceId.isEmpty())
    {
        logger.Warn(QStringLiteral("[Auth] Session recovery skipped — no device id stored."));
        co_return false;
    }
    const SessionPointer before = store.Load();
    const QString rememberedId = before ? before->UserId : QString();
    const CancellationToken alive = life.Token();
    try
    {
        const SessionPointer session = co_await authenticator.AuthenticateAsync(deviceId, false, {}, token);
        alive.ThrowIfCancelled();
        if (rememberedId.isEmpty() || session->UserId == rememberedId)
        {
            store.Save(session);
            logger.Info("[Auth] Session recovered by device re-authentication: userId=" + session->UserId);
            co_return true;
        }
        logger.Error("[Auth] Session recovery returned a different account (" + rememberedId + " → " + session->UserId +
                     ") — refusing.");
    }
    catch (const Cancelled&)
    {
        throw;
    }
    catch (const GameServerException& e)
    {
        alive.ThrowIfCancelled();
        logger.Warn(std::current_exception(),
                    QStringLiteral("[Auth] Session recovery by device re-authentication failed."));
        // No answer is not a "no": whom the server has not refused must not be told to sign in again.
        if (e.Error && !IsAnswer(*e.Error))
            throw;
    }
    co_return false;
}

SessionResumeRefresher::~SessionResumeRefresher()
{
    life.Cancel();
    if (running)
        running->Cancel();
}

void SessionResumeRefresher::OnApplicationPause(bool paused)
{
    const SessionPointer session = store.Load();
    if (paused || !session || !session->NeedsRefresh())
        return;
    CancellationTokenGenerator::CancelAndCreateNew(running);
    Forget(RefreshAsync(running->Token()));
}

Task<> SessionResumeRefresher::RefreshAsync(CancellationToken token)
{
    const CancellationToken alive = life.Token();
    logger.Debug(
        QStringLiteral("[Auth] Resumed with a session at or past expiry — refreshing before the first request."));
    try
    {
        co_await tokens.GetAccessToken(token);
    }
    catch (const Cancelled& e)
    {
        alive.ThrowIfCancelled();
        logger.Debug(QStringLiteral("[Auth] Resume refresh canceled: ") + QString::fromUtf8(e.what()));
    }
    catch (...)
    {
        alive.ThrowIfCancelled();
        logger.Warn(std::current_exception(),
                    QStringLiteral("[Auth] Resume refresh failed — the next request will retry."));
    }
}
