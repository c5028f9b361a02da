#include "services/push/PushService.h"

#include "services/analytics/clients/AnalyticsClients.h"

Task<> PushService::InitializeAsync(CancellationToken)
{
    const CancellationToken alive = life.Token();
    const QString status = co_await appCloud.CheckAndFixDependenciesAsync();
    alive.ThrowIfCancelled();
    if (status != IAppCloudClient::Available)
    {
        logger.Warn("[Push] AppCloud dependencies unavailable (" + status + "); skipping push setup.");
        co_return;
    }
    co_await client.RequestPermissionAsync();
    alive.ThrowIfCancelled();
    logger.Info(QStringLiteral("[Push] Notification permission requested."));
    links += client.OnTokenReceived([this](QString pushToken) { Forget(RegisterTokenAsync(std::move(pushToken))); });
    links += client.OnMessageReceived([this](const PushMessage& message) { OnMessageReceived(message); });
}

Task<> PushService::RegisterTokenAsync(QString pushToken)
{
    const QString key = QString::fromLatin1(LastRegisteredTokenPrefsKey);
    if (preferences.GetString(key) == pushToken)
    {
        logger.Debug(QStringLiteral("[Push] Token unchanged since last successful registration; skipping RPC."));
        co_return;
    }
    logger.Info(QStringLiteral("[Push] Registering device token for platform=android."));
    const CancellationToken alive = life.Token();
    const Result<RegisterPushTokenResponse> reply =
        co_await api.RegisterToken(pushToken, QStringLiteral("android"), {});
    alive.ThrowIfCancelled();
    if (!reply.IsSuccess())
    {
        // The same token is tried again when the phone next reports it.
        logger.Warn("[Push] Token registration failed: " + reply.Error().Key);
        co_return;
    }
    logger.Info(QStringLiteral("[Push] Token registration succeeded."));
    preferences.SetString(key, pushToken);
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
    container.Single<PushService, IPushApi, IAppCloudClient, IPushMessagingClient, IPreferences, IRestLogger>();
}
