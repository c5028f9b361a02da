/*
 * Declares what the game can ask of the server in real time, for matches, chat, status, parties
 * and remote calls, and the events that come back. A request is a method whose task ends with the
 * server's reply; events are public members that listeners subscribe to. Subscribing before
 * `ConnectAsync` makes sure that nothing sent right after the connect is missed.
 */
#pragma once

#include "engine/events/Event.h"
#include "engine/tasks/Task.h"
#include "server/client/ClientRecords.h"
#include "server/realtime/SocketRecords.h"
#include "server/session/GameServerSession.h"

/// The open line to the game server: who is here now, what they send each other, and what the server says unasked.
/// No screen uses it yet. `ConnectAsync` comes first. An operation that fails throws one of the exceptions in
/// `server/errors/GameServerExceptions.h`; one that is cancelled may still reach the server.
class IGameServerSocket
{
public:
    using Texts = std::vector<QString>;
    using Presences = std::vector<Realtime::UserPresence>;

    virtual ~IGameServerSocket() = default;

    // Still false while a connect is under way; it turns true with the server's `welcome`.
    virtual bool IsConnected() const = 0;
    // The default tokens are declared here alone. A call through `GameServerSocketImpl` itself has
    // to pass one.
    virtual Task<> ConnectAsync(SessionPointer session, CancellationToken token = {}) = 0;
    // Requests that still wait end with an error, and `OnDisconnected` is not raised.
    virtual Task<> DisconnectAsync(CancellationToken token = {}) = 0;
    // Operations can be sent from within a handler, as the line already counts as open.
    Event<> OnConnected;
    /// The line broke, or the server closed it. Always true.
    Event<bool> OnDisconnected;
    // Tells of transport errors, which need not end the line. A failed operation reports through
    // its own task instead.
    Event<std::exception_ptr> OnError;
    Event<GameServerNotification> OnNotification;

    // Resolves to a ticket, not to a match. `OnMatchmakerMatched` tells of the match, and
    // `RemoveMatchmakerAsync` takes the ticket back.
    virtual Task<Realtime::MatchmakerTicket> AddMatchmakerAsync(QString query, qint32 minCount, qint32 maxCount,
                                                                CancellationToken token = {}) = 0;
    virtual Task<> RemoveMatchmakerAsync(QString ticket, CancellationToken token = {}) = 0;
    Event<Realtime::MatchmakerMatched> OnMatchmakerMatched;

    virtual Task<Realtime::Match> CreateMatchAsync(CancellationToken token = {}) = 0;
    virtual Task<Realtime::Match> JoinMatchAsync(QString matchId, CancellationToken token = {}) = 0;
    /// With the token of a `MatchmakerMatched`.
    virtual Task<Realtime::Match> JoinMatchByTokenAsync(QString matchToken, CancellationToken token = {}) = 0;
    virtual Task<> LeaveMatchAsync(QString matchId, CancellationToken token = {}) = 0;
    /// To everybody else in the match, or only to those named.
    virtual Task<> SendMatchStateAsync(QString matchId, qint64 opCode, QByteArray state,
                                       std::optional<Presences> presences = {}, CancellationToken token = {}) = 0;
    // Bears joins and leaves, not the full list, so a listener keeps its own, beginning with the
    // presences of the joined `Match`.
    Event<Realtime::MatchPresenceEvent> OnMatchPresence;
    Event<Realtime::MatchState> OnMatchState;

    virtual Task<Realtime::GameServerChannel> JoinChatAsync(QString target, Realtime::ChannelType type,
                                                            bool persistence, bool hidden,
                                                            CancellationToken token = {}) = 0;
    virtual Task<> LeaveChatAsync(QString channelId, CancellationToken token = {}) = 0;
    // Resolves to the ids of the channel and the message, without the content.
    virtual Task<Realtime::ChannelMessageAck> WriteChatMessageAsync(QString channelId, QString content,
                                                                    CancellationToken token = {}) = 0;
    Event<Realtime::ChannelMessage> OnChannelMessage;
    Event<Realtime::ChannelPresenceEvent> OnChannelPresence;

    // Resolves to a first list of presences; later changes come as joins and leaves through
    // `OnStatusPresence`.
    virtual Task<Realtime::Status> FollowUsersAsync(Texts userIds, Texts usernames, CancellationToken token = {}) = 0;
    virtual Task<> UnfollowUsersAsync(Texts userIds, CancellationToken token = {}) = 0;
    virtual Task<> UpdateStatusAsync(QString status, CancellationToken token = {}) = 0;
    Event<Realtime::StatusPresenceEvent> OnStatusPresence;

    virtual Task<Realtime::Party> CreatePartyAsync(bool open, qint32 maxSize, CancellationToken token = {}) = 0;
    // Gives no `Party` back, unlike `CreatePartyAsync`; one that the server sends arrives through
    // `OnPartyReceived`.
    virtual Task<> JoinPartyAsync(QString partyId, CancellationToken token = {}) = 0;
    virtual Task<> LeavePartyAsync(QString partyId, CancellationToken token = {}) = 0;
    virtual Task<> ClosePartyAsync(QString partyId, CancellationToken token = {}) = 0;
    // Takes one person at a time, whereas an `OnPartyJoinRequest` may name several.
    virtual Task<> AcceptPartyMemberAsync(QString partyId, Realtime::UserPresence presence,
                                          CancellationToken token = {}) = 0;
    virtual Task<> RemovePartyMemberAsync(QString partyId, Realtime::UserPresence presence,
                                          CancellationToken token = {}) = 0;
    virtual Task<> PromotePartyMemberAsync(QString partyId, Realtime::UserPresence presence,
                                           CancellationToken token = {}) = 0;
    /// Its ticket comes as `OnPartyMatchmakerTicket`, to every member.
    virtual Task<> AddMatchmakerPartyAsync(QString partyId, QString query, qint32 minCount, qint32 maxCount,
                                           CancellationToken token = {}) = 0;
    virtual Task<> SendPartyDataAsync(QString partyId, qint64 opCode, QByteArray data,
                                      CancellationToken token = {}) = 0;
    Event<Realtime::Party> OnPartyReceived;
    Event<Realtime::PartyPresenceEvent> OnPartyPresence;
    Event<Realtime::PartyData> OnPartyData;
    Event<Realtime::PartyLeader> OnPartyLeader;
    Event<Realtime::PartyJoinRequest> OnPartyJoinRequest;
    Event<Realtime::PartyMatchmakerTicket> OnPartyMatchmakerTicket;

    // The payload has to be UTF-8 text. It is turned into a string on its way out, so arbitrary
    // bytes would not survive, as they do in match and party data.
    virtual Task<RpcResponse> RpcAsync(QString rpcId, QByteArray payload, CancellationToken token = {}) = 0;

    // No method here joins a stream, so these two depend wholly on what the server chooses to
    // send.
    Event<Realtime::StreamPresenceEvent> OnStreamPresence;
    Event<Realtime::StreamState> OnStreamState;
};
