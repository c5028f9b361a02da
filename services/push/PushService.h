#pragma once

#include "engine/container/Container.h"
#include "server/rpc/GameServerRpcCaller.h"
#include "services/push/PushMessaging.h"

class IAppCloudClient;

struct RegisterPushTokenResponse
{
    bool Success = false; // Nobody asks: a call that succeeds has registered the token.
    static constexpr auto Fields() { return FieldList(Field("success", &RegisterPushTokenResponse::Success)); }
};

class IPushApi
{
public:
    virtual ~IPushApi() = default;
    virtual Task<Result<RegisterPushTokenResponse>> RegisterToken(QString pushToken, QString platform,
                                                                  CancellationToken token) = 0;
};

class PushGameServerApi : public IPushApi
{
public:
    explicit PushGameServerApi(const RpcServices& services) : caller(services) {}
    Task<Result<RegisterPushTokenResponse>> RegisterToken(QString pushToken, QString platform,
                                                          CancellationToken token) override
    {
        return caller.CallAsync<RegisterPushTokenResponse>(QStringLiteral("fcm_register_token"),
                                                           WriteJson({{"token", pushToken}, {"platform", platform}}),
                                                           "platform=" + platform, token.Quietly());
    }

private:
    GameServerRpcCaller caller;
};

/// Tells the server where push messages reach this phone, once for each token and account. The phone shows the messages
/// by itself. No log ever holds a token.
class PushService
{
public:
    static constexpr const char* LastRegisteredTokenPrefsKey = "tolvar.push.last_registered_token";
    static constexpr const char* LastRegisteredAccountPrefsKey = "tolvar.push.last_registered_account";

    PushService(IPushApi& api, IAppCloudClient& appCloud, IPushMessagingClient& client, ISessionStore& sessions,
                IPreferences& preferences, IRestLogger& logger)
        : api(api), appCloud(appCloud), client(client), sessions(sessions), preferences(preferences), logger(logger)
    {
    }
    ~PushService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }
    /// Whatever the phone's service does, the game goes on without push messages.
    Task<> InitializeAsync(CancellationToken token);

private:
    Task<> StartAsync();
    QString Account() const;
    void OnMessageReceived(const PushMessage& message);
    Task<> RegisterTokenAsync(QString pushToken);

    IPushApi& api;
    IAppCloudClient& appCloud;
    IPushMessagingClient& client;
    ISessionStore& sessions;
    IPreferences& preferences;
    IRestLogger& logger;
    Subscriptions links;
    CancellationSource life;
};

/// Bound before: IAppCloudClient.
struct PushInstaller
{
    static void InstallBindings(Container& container);
};
