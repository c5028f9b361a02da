/*
 * Stands in for a live connection: each request waits a tenth of a second, then ends with a fresh
 * id, an empty result or what the caller passed in. Nothing is remembered between requests, so a
 * match, chat or party id is not checked against those given out before. Connecting and
 * disconnecting are the only requests that raise events. Whatever else a server would send comes
 * from the Simulate methods, which pass it on without a wait.
 */
#pragma once

#include "server/offline/ShortWait.h"
#include "server/realtime/IGameServerSocket.h"

#include <QUuid>

/// The socket without a server: every answer is made up, and nobody else is ever there. To play without a server, bind
/// it in place of `GameServerSocketImpl`. The `Simulate…` calls let a test say what a server would.
class GameServerSocketDummy : public IGameServerSocket
{
public:
    ~GameServerSocketDummy() override { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    bool IsConnected() const override { return isConnected; }
    Task<> ConnectAsync(SessionPointer, CancellationToken token = {}) override
    {
        co_await Nothing(token);
        // Set before OnConnected, so that whoever reacts to it and asks IsConnected() gets true.
        // If the wait throws, neither line runs and the socket stays as it was.
        isConnected = true;
        OnConnected();
    }
    Task<> DisconnectAsync(CancellationToken token = {}) override
    {
        co_await Nothing(token);
        // Falls before OnDisconnected for the same reason. Nothing checks that the socket was
        // connected, so a second call raises the event again.
        isConnected = false;
        OnDisconnected(true);
    }

    Task<Realtime::MatchmakerTicket> AddMatchmakerAsync(QString, qint32, qint32, CancellationToken token = {}) override
    {
        // Only a ticket comes back, and no match follows by itself: a test that wants one calls
        // SimulateMatchmakerMatched.
        return AfterShortWait(token, [] { return Realtime::MatchmakerTicket{NewId()}; });
    }
    Task<> RemoveMatchmakerAsync(QString, CancellationToken token = {}) override { return Nothing(token); }

    Task<Realtime::Match> CreateMatchAsync(CancellationToken token = {}) override
    {
        return AfterShortWait(token, [] { return Realtime::Match{.MatchId = NewId(), .Size = 1}; });
    }
    Task<Realtime::Match> JoinMatchAsync(QString matchId, CancellationToken token = {}) override
    {
        // This method is no coroutine, so its parameters are gone once it has returned the task.
        // The lambda runs after the wait and therefore needs its own copy of the id.
        return AfterShortWait(token, [matchId] { return Realtime::Match{.MatchId = matchId, .Size = 1}; });
    }
    Task<Realtime::Match> JoinMatchByTokenAsync(QString matchToken, CancellationToken token = {}) override
    {
        // No match id is known here, so one is made up: joining twice with the same token gives
        // two different ids.
        return AfterShortWait(token, [matchToken] {
            return Realtime::Match{.MatchId = NewId(), .Token = matchToken, .Authoritative = true, .Size = 1};
        });
    }
    Task<> LeaveMatchAsync(QString, CancellationToken token = {}) override { return Nothing(token); }
    Task<> SendMatchStateAsync(QString, qint64, QByteArray, std::optional<Presences> = {},
                               CancellationToken token = {}) override
    {
        return Nothing(token);
    }

    Task<Realtime::GameServerChannel> JoinChatAsync(QString, Realtime::ChannelType, bool, bool,
                                                    CancellationToken token = {}) override
    {
        // The arguments are ignored, so joining the same chat twice gives two channel ids.
        return AfterShortWait(token, [] { return Realtime::GameServerChannel{.ChannelId = NewId()}; });
    }
    Task<> LeaveChatAsync(QString, CancellationToken token = {}) override { return Nothing(token); }
    Task<Realtime::ChannelMessageAck> WriteChatMessageAsync(QString channelId, QString,
                                                            CancellationToken token = {}) override
    {
        return AfterShortWait(token, [channelId] { return Realtime::ChannelMessageAck{channelId, NewId()}; });
    }

    Task<Realtime::Status> FollowUsersAsync(Texts, Texts, CancellationToken token = {}) override
    {
        return AfterShortWait(token, [] { return Realtime::Status(); });
    }
    Task<> UnfollowUsersAsync(Texts, CancellationToken token = {}) override { return Nothing(token); }
    Task<> UpdateStatusAsync(QString, CancellationToken token = {}) override { return Nothing(token); }

    Task<Realtime::Party> CreatePartyAsync(bool open, qint32 maxSize, CancellationToken token = {}) override
    {
        // The copy takes in just open and maxSize. NewId is static, so the lambda holds no pointer
        // to the socket.
        return AfterShortWait(token,
                              [=] { return Realtime::Party{.PartyId = NewId(), .Open = open, .MaxSize = maxSize}; });
    }
    Task<> JoinPartyAsync(QString, CancellationToken token = {}) override { return Nothing(token); }
    Task<> LeavePartyAsync(QString, CancellationToken token = {}) override { return Nothing(token); }
    Task<> ClosePartyAsync(QString, CancellationToken token = {}) override { return Nothing(token); }
    Task<> AcceptPartyMemberAsync(QString, Realtime::UserPresence, CancellationToken token = {}) override
    {
        return Nothing(token);
    }
    Task<> RemovePartyMemberAsync(QString, Realtime::UserPresence, CancellationToken token = {}) override
    {
        return Nothing(token);
    }
    Task<> PromotePartyMemberAsync(QString, Realtime::UserPresence, CancellationToken token = {}) override
    {
        return Nothing(token);
    }
    Task<> AddMatchmakerPartyAsync(QString, QString, qint32, qint32, CancellationToken token = {}) override
    {
        return Nothing(token);
    }
    Task<> SendPartyDataAsync(QString, qint64, QByteArray, CancellationToken token = {}) override
    {
        return Nothing(token);
    }

    Task<RpcResponse> RpcAsync(QString rpcId, QByteArray payload, CancellationToken token = {}) override
    {
        // Echoes the payload: {"a":1} comes back as {"a":1}. A null one becomes {}, so that a
        // reader of JSON finds an object; one that is empty but not null stays empty.
        return AfterShortWait(token, [rpcId, payload] {
            return RpcResponse{rpcId, payload.isNull() ? QByteArray("{}") : payload};
        });
    }

    void SimulateNotification(const GameServerNotification& notification) { OnNotification(notification); }
    void SimulateMatchPresence(const Realtime::MatchPresenceEvent& event) { OnMatchPresence(event); }
    void SimulateMatchState(const Realtime::MatchState& state) { OnMatchState(state); }
    void SimulateMatchmakerMatched(const Realtime::MatchmakerMatched& matched) { OnMatchmakerMatched(matched); }

private:
    // Also keeps the wait for calls without a result, so they too end later than they began.
    static Task<> Nothing(CancellationToken token)
    {
        return AfterShortWait(std::move(token), [] {});
    }
    static QString NewId() { return QUuid::createUuid().toString(QUuid::WithoutBraces); }

    // Only reported, not enforced: the other requests answer before ConnectAsync just as they do
    // after it.
    bool isConnected = false;
    CancellationSource life;
};
