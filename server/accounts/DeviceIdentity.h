#pragma once

#include "engine/log/IRestLogger.h"
#include "engine/preferences/IPreferences.h"
#include "server/client/IGameServerClient.h"
#include "server/session/AuthTokenProvider.h"

/// The install's own id. It opens the install's guest account, or the phone account that it was linked to.
class DeviceIdProvider
{
public:
    static inline const QString DEVICE_ID_KEY = QStringLiteral("tolvar.device.id");
    static inline const QString ACCOUNT_LINK_KEY = QStringLiteral("tolvar.device.account_linked");

    explicit DeviceIdProvider(IPreferences& preferences) : preferences(preferences) {}
    /// Empty when there is none yet.
    QString Find() const;
    /// Empty when a new one could not be saved.
    QString GetOrCreate();
    bool IsLinkedToAccount() const;
    void SetLinkedToAccount(bool linked);

private:
    IPreferences& preferences;
};

class DeviceAuthenticator
{
public:
    DeviceAuthenticator(IGameServerClient& client, DeviceIdProvider& device, IRestLogger& logger)
        : client(client), device(device), logger(logger)
    {
    }
    ~DeviceAuthenticator() { life.Cancel(); }
    /// Throws what the client throws.
    Task<SessionPointer> AuthenticateAsync(QString deviceId, bool create, std::map<QString, QString> vars,
                                           CancellationToken token);

private:
    /// Null when the device is linked to no account.
    Task<SessionPointer> TryLinkAsync(QString deviceId, CancellationToken token);

    IGameServerClient& client;
    DeviceIdProvider& device;
    IRestLogger& logger;
    CancellationSource life;
};

/// Never creates an account, and never accepts another one than the player's.
class GuestSessionRecovery : public ISessionRecovery
{
public:
    GuestSessionRecovery(DeviceAuthenticator& authenticator, ISessionStore& store, DeviceIdProvider& device,
                         IRestLogger& logger)
        : authenticator(authenticator), store(store), device(device), logger(logger)
    {
    }
    ~GuestSessionRecovery() override { life.Cancel(); }
    Task<bool> TryRecoverAsync(CancellationToken token) override;

private:
    DeviceAuthenticator& authenticator;
    ISessionStore& store;
    DeviceIdProvider& device;
    IRestLogger& logger;
    CancellationSource life;
};

/// Renews an old session when the game comes back to the front, before the first call needs it.
class SessionResumeRefresher
{
public:
    SessionResumeRefresher(ISessionStore& store, IAuthTokenProvider& tokens, IRestLogger& logger)
        : store(store), tokens(tokens), logger(logger)
    {
    }
    ~SessionResumeRefresher();
    void OnApplicationPause(bool paused);

private:
    Task<> RefreshAsync(CancellationToken token);
    ISessionStore& store;
    IAuthTokenProvider& tokens;
    IRestLogger& logger;
    std::unique_ptr<CancellationSource> running;
    CancellationSource life;
};
