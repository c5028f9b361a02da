/*
 * Plain values for what arrives over the realtime socket: channels, matchmaking, matches, parties,
 * statuses and streams. The mappers in RealtimeMappers.h return them from JSON, and many build on
 * the UserPresence of RealtimeRecords.h. They own their data and have no behaviour. A lone
 * presence is optional, because it may be absent, while a group of presences is a vector, where
 * empty means nobody.
 */
#pragma once

#include "server/realtime/RealtimeRecords.h"

#include <QByteArray>

#include <map>

// What comes through `IGameServerSocket`. A text that the server doesn't give is null.

namespace Realtime {
// Values count up from 0: Unrecognized is 0, Room 1, Group 3. An entry put in anywhere but at the
// end shifts those after it, and a zero-initialised value reads as Unrecognized.
enum class ChannelType : qint32
{
    Unrecognized,
    Room,
    DirectMessage,
    Group,
};

struct GameServerChannel
{
    QString ChannelId;
    std::vector<UserPresence> Presences;
    std::optional<UserPresence> Self;
};
struct ChannelMessage
{
    QString ChannelId;
    QString MessageId;
    QString Content;
    QString SenderId;
    QString Username;
    qint32 Code = 0;
};
struct ChannelMessageAck
{
    QString ChannelId;
    QString MessageId;
};
struct ChannelPresenceEvent
{
    QString ChannelId;
    std::vector<UserPresence> Joins;
    std::vector<UserPresence> Leaves;
};

struct MatchmakerTicket
{
    QString Ticket;
};
struct MatchmakerUser
{
    std::optional<UserPresence> Presence;
    // No map and an empty map stay distinct, so test the optional before looking up a key.
    std::optional<std::map<QString, QString>> StringProperties;
    std::optional<std::map<QString, double>> NumericProperties;
};
struct MatchmakerMatched
{
    QString Ticket;
    QString MatchId; // this or the token is given
    QString Token;
    std::vector<MatchmakerUser> Users;
    std::optional<MatchmakerUser> Self;
};

struct MatchPresenceEvent
{
    QString MatchId;
    std::vector<UserPresence> Joins;
    std::vector<UserPresence> Leaves;
};
/// One message inside a match. What it means is a matter of those who play.
struct MatchState
{
    QString MatchId;
    qint64 OpCode = 0;
    QByteArray State;
    // The type is qualified because the member has the same name; unqualified, the name would
    // change its meaning inside the struct.
    std::optional<Realtime::UserPresence> UserPresence; // the sender
};

struct Party
{
    QString PartyId;
    bool Open = false;
    qint32 MaxSize = 0;
    std::optional<UserPresence> Self;
    std::optional<UserPresence> Leader;
    std::vector<UserPresence> Presences;
};
struct PartyData
{
    QString PartyId;
    qint64 OpCode = 0;
    QByteArray Data;
    std::optional<UserPresence> Presence; // the sender
};
struct PartyJoinRequest
{
    QString PartyId;
    std::vector<UserPresence> Presences;
};
struct PartyLeader
{
    QString PartyId;
    std::optional<UserPresence> Presence;
};
struct PartyMatchmakerTicket
{
    QString PartyId;
    QString Ticket;
};
struct PartyPresenceEvent
{
    QString PartyId;
    std::vector<UserPresence> Joins;
    std::vector<UserPresence> Leaves;
};

struct Status
{
    std::vector<UserPresence> Presences;
};
struct StatusPresenceEvent
{
    std::vector<UserPresence> Joins;
    std::vector<UserPresence> Leaves;
};

struct StreamPresenceEvent
{
    QString Subject;
    QString Subcontext;
    QString Label;
    std::vector<UserPresence> Joins;
    std::vector<UserPresence> Leaves;
};
struct StreamState
{
    QString Subject;
    QString Subcontext;
    QString Label;
    std::optional<UserPresence> Sender;
    QString State;
};
}
