/*
 * Declares the realtime socket that runs over an exchangeable adapter. Operations go out through
 * `WrapSocket`, and incoming messages go through `Hear` to a waiting request or to an event. Both
 * sides meet in `connection`, which `Open` makes anew and `Drop` gives up. Without an open line an
 * operation fails at once with a mapped exception.
 */
#pragma once

#include "engine/json/Json.h"
#include "engine/log/IRestLogger.h"
#include "engine/tasks/CompletionSource.h"
#include "server/client/GameServerEndpoint.h"
#include "server/realtime/IGameServerSocket.h"
#include "server/realtime/WebSocketAdapter.h"

/// Over one connection at a time; connecting anew closes the one before. It never reconnects by itself. The form on the
/// wire stands in `localserver/README.md`.
class GameServerSocketImpl : public IGameServerSocket
{
public:
    // Covers the whole wait until the server's `welcome`, not just the opening of the web socket.
    static constexpr double ConnectTimeoutSec = 30;
    // The wait for one reply. A request that runs out of time was sent nonetheless and may still
    // take effect.
    static constexpr double SendTimeoutSec = 10;

    // `makeAdapter` is called once for each connect that has a session and has to hand over a new
    // adapter every time. Passing another one replaces the transport.
    GameServerSocketImpl(
        const GameServerEndpoint& endpoint, const IBundleVersionProvider& version, IRestLogger& logger,
        MakeSocketAdapter makeAdapter = [] { return std::make_unique<WebSocketAdapter>(); });
    ~GameServerSocketImpl() override;
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    bool IsConnected() const override;
    Task<> ConnectAsync(SessionPointer session, CancellationToken token) override;
    Task<> DisconnectAsync(CancellationToken token) override;

    Task<Realtime::MatchmakerTicket> AddMatchmakerAsync(QString query, qint32 minCount, qint32 maxCount,
                                                        CancellationToken token) override;
    Task<> RemoveMatchmakerAsync(QString ticket, CancellationToken token) override;

    Task<Realtime::Match> CreateMatchAsync(CancellationToken token) override;
    Task<Realtime::Match> JoinMatchAsync(QString matchId, CancellationToken token) override;
    Task<Realtime::Match> JoinMatchByTokenAsync(QString matchToken, CancellationToken token) override;
    Task<> LeaveMatchAsync(QString matchId, CancellationToken token) override;
    Task<> SendMatchStateAsync(QString matchId, qint64 opCode, QByteArray state, std::optional<Presences> presences,
                               CancellationToken token) override;

    Task<Realtime::GameServerChannel> JoinChatAsync(QString target, Realtime::ChannelType type, bool persistence,
                                                    bool hidden, CancellationToken token) override;
    Task<> LeaveChatAsync(QString channelId, CancellationToken token) override;
    Task<Realtime::ChannelMessageAck> WriteChatMessageAsync(QString channelId, QString content,
                                                            CancellationToken token) override;

    Task<Realtime::Status> FollowUsersAsync(Texts userIds, Texts usernames, CancellationToken token) override;
    Task<> UnfollowUsersAsync(Texts userIds, CancellationToken token) override;
    Task<> UpdateStatusAsync(QString status, CancellationToken token) override;

    Task<Realtime::Party> CreatePartyAsync(bool open, qint32 maxSize, CancellationToken token) override;
    Task<> JoinPartyAsync(QString partyId, CancellationToken token) override;
    Task<> LeavePartyAsync(QString partyId, CancellationToken token) override;
    Task<> ClosePartyAsync(QString partyId, CancellationToken token) override;
    Task<> AcceptPartyMemberAsync(QString partyId, Realtime::UserPresence presence, CancellationToken token) override;
    Task<> RemovePartyMemberAsync(QString partyId, Realtime::UserPresence presence, CancellationToken token) override;
    Task<> PromotePartyMemberAsync(QString partyId, Realtime::UserPresence presence, CancellationToken token) override;
    Task<> AddMatchmakerPartyAsync(QString partyId, QString query, qint32 minCount, qint32 maxCount,
                                   CancellationToken token) override;
    Task<> SendPartyDataAsync(QString partyId, qint64 opCode, QByteArray data, CancellationToken token) override;

    Task<RpcResponse> RpcAsync(QString rpcId, QByteArray payload, CancellationToken token) override;

private:
    // Defined in the source file; a `shared_ptr` can be declared for a type that is still
    // incomplete.
    struct Connection;

    // Its body stands in the source file, which suffices as long as nothing outside that file
    // calls it.
    template <class Map>
    auto WrapSocket(const char* operation, Json request, Map map, CancellationToken token)
        -> Task<std::invoke_result_t<Map, const Json&>>;
    Task<> WrapSocketVoid(const char* operation, Json request, CancellationToken token);
    Task<Json> Send(const char* operation, Json request);
    Task<> Open(SessionPointer session, CancellationToken token);

    // Both handlers are given the line they belong to instead of reading `connection`, so a
    // message is settled against the connection it came over.
    void Hear(Connection& line, const Json& message);
    void HearClosed(Connection& line, int code, const QString& reason);
    void Drop();
    void LogFailure() const;
    /// What the server says unasked becomes an event, if anybody listens.
    template <class T>
    std::function<void(const Json&)> To(const Event<T>& event, T (*map)(const Json&)) const;

    // A copy, unlike the two references below, whose objects have to outlive the socket.
    GameServerEndpoint endpoint;
    const IBundleVersionProvider& version;
    IRestLogger& logger;
    MakeSocketAdapter makeAdapter;
    // Filled once, in the constructor. The handlers hold `this`, so those of a copied or moved
    // socket would still raise the events of the first one.
    std::map<std::string, std::function<void(const Json&)>> events;
    // Null before the first connect and after `Drop`. A line that the server closed stays here, no
    // longer open, until one of the two replaces or removes it.
    std::shared_ptr<Connection> connection;
    // Cancelled only in the destructor, so a disconnect does not end the tasks bound to `Life`.
    CancellationSource life;
};
