#pragma once

#include "engine/log/IRestLogger.h"
#include "engine/tasks/AsyncLock.h"
#include "server/client/IGameServerClient.h"

class IAuthTokenProvider
{
public:
    virtual ~IAuthTokenProvider() = default;
    /// Empty when there is no session. A token that is old by this device's clock is renewed first, or else used as it
    /// is: the clock may be wrong, and the server decides.
    virtual Task<QString> GetAccessToken(CancellationToken token) = 0;
    /// After the server has refused a token. Throws when no other can be had.
    virtual Task<> RefreshToken(QString refused, CancellationToken token) = 0;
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
    Task<> RefreshToken(QString refused, CancellationToken token) override;

private:
    bool IsDue(const GameServerSession& session) const;
    Task<> RefreshEarlyAsync(CancellationToken token);
    Task<> RefreshAsync(SessionPointer session, CancellationToken token);
    Task<> RecoverOrThrowAsync(std::exception_ptr unanswered, CancellationToken token);

    IGameServerClient& client;
    ISessionStore& store;
    IRestLogger& logger;
    ISessionRecovery* recovery;
    AsyncLock refreshLock;
    QString takenAsItIs; // The clock has had its say about this token.
    CancellationSource life;
};
