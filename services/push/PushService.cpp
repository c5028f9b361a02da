/*
 * Brings push messages up at the start of the game and keeps the server informed of the phone's
 * token. StartAsync checks the cloud dependencies, asks for permission and only then subscribes to
 * tokens and messages. News from the phone is posted to the main thread; a token goes on to
 * RegisterTokenAsync, a message is only logged. The token and account of the last successful
 * registration are kept in the preferences, and a report that matches both causes no call.
 */
#include "services/push/PushService.h"

#include "engine/container/Wire.h"
#include "engine/frames/FrameLoop.h"
#include "services/analytics/clients/AnalyticsClients.h"

Task<> PushService::InitializeAsync(CancellationToken)
{
    // Copied before the wait, so that the catch block can ask about cancellation without touching
    // a service that may be gone. A cancelled setup leaves there, ahead of the use of logger.
    const CancellationToken alive = life.Token();
    try
    {
        co_await StartAsync();
    }
    catch (...)
    {
        alive.ThrowIfCancelled();
        logger.Warn(std::current_exception(), QStringLiteral("[Push] Setup failed; no push messages in this run."));
    }
}

Task<> PushService::StartAsync()
{
    const QString status = co_await appCloud.CheckAndFixDependenciesAsync();
    if (status != IAppCloudClient::Available)
    {
        logger.Warn("[Push] AppCloud dependencies unavailable (" + status + "); skipping push setup.");
        co_return;
    }
    co_await client.RequestPermissionAsync();
    logger.Info(QStringLiteral("[Push] Notification permission requested."));
    // The phone may call on any thread, so its handler does nothing but post. Whether the service
    // still lives is asked when the posted action runs, because the action holds a bare this and
    // the service may end in between.
    const auto onMainThread = [mail = FrameLoop::Current().Mail(), alive = life.Token()](auto action) {
        return [=](auto news) {
            mail->Post([=] {
                if (!alive.IsCancelled())
                    action(news);
            });
        };
    };
    links += client.OnTokenReceived(
        onMainThread([this](const QString& pushToken) { Forget(RegisterTokenAsync(pushToken)); }));
    links += client.OnMessageReceived(onMainThread([this](const PushMessage& message) { OnMessageReceived(message); }));
}

QString PushService::Account() const
{
    const SessionPointer session = sessions.Load();
    return session ? session->UserId : QString();
}

// Takes the token by value: the coroutine goes on after the callback's reference has ended.
Task<> PushService::RegisterTokenAsync(QString pushToken)
{
    const QString key = QString::fromLatin1(LastRegisteredTokenPrefsKey);
    const QString accountKey = QString::fromLatin1(LastRegisteredAccountPrefsKey);
    // After a login the phone would go on getting the messages of the account before.
    const QString account = Account();
    if (preferences.GetString(key) == pushToken && preferences.GetString(accountKey) == account)
    {
        logger.Debug(QStringLiteral("[Push] Token unchanged since last successful registration; skipping RPC."));
        co_return;
    }
    logger.Info(QStringLiteral("[Push] Registering device token for platform=android."));
    const Result<RegisterPushTokenResponse> reply =
        co_await api.RegisterToken(pushToken, QStringLiteral("android"), {});
    if (!reply.IsSuccess())
    {
        // The same token is tried again when the phone next reports it.
        logger.Warn("[Push] Token registration failed: " + reply.Error().Key);
        co_return;
    }
    logger.Info(QStringLiteral("[Push] Token registration succeeded."));
    preferences.SetString(key, pushToken);
    // This is the account from before the call. If another player logs in during the wait, the
    // pair no longer matches and the next token report registers again.
    preferences.SetString(accountKey, account);
    preferences.Save();
}

void PushService::OnMessageReceived(const PushMessage& message)
{
    logger.Info("[Push] Message received (id=" + message.MessageId + ", from=" + message.From + ").");
}

void PushInstaller::InstallBindings(Container& container)
{
    container.Single<PushGameServerApi, RpcServices>().As<IPushApi>();
    container.Single<LocalPushMessagingClient, IPreferences>().As<IPushMessagingClient>();
    container.Single<PushService>(&Wire<PushService>);
}
