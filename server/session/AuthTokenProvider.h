#pragma once

#include "engine/log/IRestLogger.h"
#include "engine/tasks/AsyncLock.h"
#include "server/client/IGameServerClient.h"

class IAuthTokenProvider
{
public:
    virtual ~IAuthTokenProvider() = default;
    /// A token that can be used now; empty when there is no session.
    virtual Task<QString> GetAccessToken(CancellationToken token) = 0;
    virtual Task<> RefreshToken(CancellationToken token) = 0;
};

/// Gets the same account back when its session is lost.
class ISessionRecovery
{
public:
    virtual ~ISessionRecovery() = default;
    /// False when the server refuses; throws when it cannot be reached.
    virtual Task<bool> TryRecoverAsync(CancellationToken token) = 0;
};

/// One refresh serves all who wait for it.
class GameServerAuthTokenProvider : public IAuthTokenProvider
{
public:
    GameServerAuthTokenProvider(IGameServerClient& client, ISessionStore& store, IRestLogger& logger,
                                ISessionRecovery* recovery)
        : client(client), store(store), logger(logger), recovery(recovery)
    {
    }
    ~GameServerAuthTokenProvider() override { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    Task<QString> GetAccessToken(CancellationToken token) override;
    Task<> RefreshToken(CancellationToken token) override;

private:
    Task<QString> RefreshAndGetAsync(SessionPointer session, CancellationToken token);
    Task<QString> RecoverOrThrowAsync(std::exception_ptr networkError, CancellationToken token);

    IGameServerClient& client;
    ISessionStore& store;
    IRestLogger& logger;
    ISessionRecovery* recovery;
    AsyncLock refreshLock;
    CancellationSource life;
};
