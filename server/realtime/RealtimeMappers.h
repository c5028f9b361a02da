#pragma once

#include "engine/json/Json.h"
#include "server/realtime/SocketRecords.h"

// From the realtime end's JSON to the game's records, and a presence back. A list that is missing is a fault; a
// presence that is missing stays away. Bytes travel as base64.

class MatchMapper
{
public:
    static Realtime::UserPresence ToPresence(const Json& presence);
    static Json ToSdkPresence(const Realtime::UserPresence& presence);
    /// The token of a match is known only to who joined by it.
    static Realtime::Match ToMatch(const Json& match);
    static Realtime::MatchPresenceEvent ToMatchPresenceEvent(const Json& event);
    static Realtime::MatchState ToMatchState(const Json& message);
    static Realtime::MatchmakerTicket ToTicket(const Json& ticket);
    static Realtime::MatchmakerMatched ToMatchmakerMatched(const Json& result);
    static Realtime::MatchmakerUser ToMatchmakerUser(const Json& user);
    /// A listed match tells nobody who is in it.
    static Realtime::MatchList ToMatchList(const Json& page);
};

class ChatMapper
{
public:
    static Realtime::GameServerChannel ToChannel(const Json& channel);
    static Realtime::ChannelMessageAck ToAck(const Json& receipt);
    static Realtime::ChannelMessage ToChannelMessage(const Json& message);
    static Realtime::ChannelPresenceEvent ToChannelPresenceEvent(const Json& event);
};

class PartyMapper
{
public:
    static Realtime::Party ToParty(const Json& party);
    static Realtime::PartyData ToPartyData(const Json& message);
    static Realtime::PartyPresenceEvent ToPartyPresenceEvent(const Json& event);
    static Realtime::PartyLeader ToPartyLeader(const Json& event);
    static Realtime::PartyJoinRequest ToPartyJoinRequest(const Json& request);
    static Realtime::PartyMatchmakerTicket ToPartyMatchmakerTicket(const Json& ticket);
};

class StatusMapper
{
public:
    static Realtime::Status ToStatus(const Json& status);
    static Realtime::StatusPresenceEvent ToStatusPresenceEvent(const Json& event);
};

class StreamMapper
{
public:
    static Realtime::StreamPresenceEvent ToStreamPresenceEvent(const Json& event);
    static Realtime::StreamState ToStreamState(const Json& message);
};
