/*
 * Turns JSON bodies from the game server into the records of `Realtime`, and a presence back into
 * JSON. The public mappers merely list members; the helpers above them decide how lists, optional
 * people, base64 data and the nested stream are read. None of them keeps state, so they can be
 * called in any order, and `GameServerSocketImpl` passes them around as plain functions.
 */
#include "server/realtime/RealtimeMappers.h"

#include "server/client/ClientMappers.h"
#include "server/client/JsonMembers.h"

using namespace Realtime;

namespace {
std::vector<UserPresence> People(const Json& object, const char* name)
{
    return ListOf(object, name, MatchMapper::ToPresence);
}

/// Nothing when the member is missing or null.
template <class Map>
auto Maybe(const Json& object, const char* name, Map map) -> std::optional<decltype(map(object))>
{
    // `find` is used because absence is ordinary here, where `at` would throw and cost the whole
    // message.
    const auto found = object.find(name);
    if (found == object.end() || found->is_null())
        return {};
    return map(*found);
}

std::optional<UserPresence> Person(const Json& object, const char* name)
{
    return Maybe(object, name, MatchMapper::ToPresence);
}

QByteArray Bytes(const Json& object, const char* name)
{
    // Undoes the `Base64` of the sending side: `AQID` gives the bytes 1, 2, 3. By default Qt skips
    // characters outside the alphabet, so damaged text yields other bytes rather than an error.
    return QByteArray::fromBase64(Text(object, name).toLatin1());
}

template <class T>
std::optional<std::map<QString, T>> Properties(const Json& user, const char* name)
{
    // A missing map gives no value, while an empty one gives an empty map, so a caller can tell
    // them apart.
    return Maybe(user, name, [](const Json& given) {
        std::map<QString, T> properties;
        // A single value that `get<T>` rejects throws for the whole message, not just for its own
        // key.
        for (const auto& [key, value] : given.items())
            properties[QString::fromStdString(key)] = value.template get<T>();
        return properties;
    });
}

template <class T>
void ReadStream(const Json& object, T& record)
{
    // Serves any record that has the three fields written below. Without a stream they keep what
    // the record began with.
    const auto stream = object.find("stream");
    if (stream == object.end() || stream->is_null())
        return;
    record.Subject = Text(*stream, "subject");
    // The one name that differs: the wire says `descriptor` where the record says `Subcontext`.
    record.Subcontext = Text(*stream, "descriptor");
    record.Label = Text(*stream, "label");
}
}

UserPresence MatchMapper::ToPresence(const Json& presence)
{
    // The values are matched to the fields by position, here and in the other unnamed lists below.
    // Reordering the fields of a record would shift texts into each other without a compile error.
    return {Text(presence, "userId"), Text(presence, "sessionId"), Text(presence, "username"),
            Member<bool>(presence, "persistence"), Text(presence, "status")};
}

Json MatchMapper::ToSdkPresence(const UserPresence& presence)
{
    // Writes the same five names that `ToPresence` reads, so the two have to change together.
    return {{"userId", TextOrNull(presence.UserId)},
            {"sessionId", TextOrNull(presence.SessionId)},
            {"username", TextOrNull(presence.Username)},
            {"persistence", presence.Persistence},
            {"status", TextOrNull(presence.Status)}};
}

Match MatchMapper::ToMatch(const Json& match)
{
    return {.MatchId = Text(match, "matchId"),
            .Authoritative = Member<bool>(match, "authoritative"),
            .Label = Text(match, "label"),
            .Size = Member<int>(match, "size"),
            .Presences = People(match, "presences"),
            .Self = Person(match, "self")};
}

MatchPresenceEvent MatchMapper::ToMatchPresenceEvent(const Json& event)
{
    return {Text(event, "matchId"), People(event, "joins"), People(event, "leaves")};
}

MatchState MatchMapper::ToMatchState(const Json& message)
{
    // The op code is read with the same 64 bits that `SendMatchStateAsync` takes, so a large one
    // is not cut.
    return {Text(message, "matchId"), Member<qint64>(message, "opCode"), Bytes(message, "state"),
            Person(message, "presence")};
}

MatchmakerTicket MatchMapper::ToTicket(const Json& ticket)
{
    return {Text(ticket, "ticket")};
}

MatchmakerMatched MatchMapper::ToMatchmakerMatched(const Json& result)
{
    // Carries what both ways of joining need: `matchId` for `JoinMatchAsync` and `token` for
    // `JoinMatchByTokenAsync`.
    return {Text(result, "ticket"), Text(result, "matchId"), Text(result, "token"),
            ListOf(result, "users", ToMatchmakerUser), Maybe(result, "self", ToMatchmakerUser)};
}

MatchmakerUser MatchMapper::ToMatchmakerUser(const Json& user)
{
    // The same person may bear texts and numbers; they are kept in two maps, each with a single
    // value type.
    return {Person(user, "presence"), Properties<QString>(user, "stringProperties"),
            Properties<double>(user, "numericProperties")};
}

MatchList MatchMapper::ToMatchList(const Json& page)
{
    // Entries of a list are not read for `Presences` or `Self`, which stay at their defaults;
    // `ToMatch` reads those as well.
    return {ListOf(page, "matches", [](const Json& match) {
        return Match{.MatchId = Text(match, "matchId"),
                     .Authoritative = Member<bool>(match, "authoritative"),
                     .Label = Text(match, "label"),
                     .Size = Member<int>(match, "size")};
    })};
}

GameServerChannel ChatMapper::ToChannel(const Json& channel)
{
    return {Text(channel, "channelId"), People(channel, "presences"), Person(channel, "self")};
}

ChannelMessageAck ChatMapper::ToAck(const Json& receipt)
{
    return {Text(receipt, "channelId"), Text(receipt, "messageId")};
}

ChannelMessage ChatMapper::ToChannelMessage(const Json& message)
{
    return {Text(message, "channelId"), Text(message, "messageId"), Text(message, "content"),
            Text(message, "senderId"),  Text(message, "username"),  Member<qint32>(message, "code")};
}

ChannelPresenceEvent ChatMapper::ToChannelPresenceEvent(const Json& event)
{
    return {Text(event, "channelId"), People(event, "joins"), People(event, "leaves")};
}

Party PartyMapper::ToParty(const Json& party)
{
    // `self` and `leader` may both be absent, so whoever uses the record has to check them first.
    return {Text(party, "partyId"), Member<bool>(party, "open"), Member<qint32>(party, "maxSize"),
            Person(party, "self"),  Person(party, "leader"),     People(party, "presences")};
}

PartyData PartyMapper::ToPartyData(const Json& message)
{
    return {Text(message, "partyId"), Member<qint64>(message, "opCode"), Bytes(message, "data"),
            Person(message, "presence")};
}

PartyPresenceEvent PartyMapper::ToPartyPresenceEvent(const Json& event)
{
    return {Text(event, "partyId"), People(event, "joins"), People(event, "leaves")};
}

PartyLeader PartyMapper::ToPartyLeader(const Json& event)
{
    return {Text(event, "partyId"), Person(event, "presence")};
}

PartyJoinRequest PartyMapper::ToPartyJoinRequest(const Json& request)
{
    // `presences` is a list, so one request may stand for several people.
    return {Text(request, "partyId"), People(request, "presences")};
}

PartyMatchmakerTicket PartyMapper::ToPartyMatchmakerTicket(const Json& ticket)
{
    return {Text(ticket, "partyId"), Text(ticket, "ticket")};
}

Status StatusMapper::ToStatus(const Json& status)
{
    return {People(status, "presences")};
}

StatusPresenceEvent StatusMapper::ToStatusPresenceEvent(const Json& event)
{
    return {People(event, "joins"), People(event, "leaves")};
}

StreamPresenceEvent StreamMapper::ToStreamPresenceEvent(const Json& event)
{
    // Mapped in two steps, because `ReadStream` needs a record that exists already to write into.
    StreamPresenceEvent mapped{.Joins = People(event, "joins"), .Leaves = People(event, "leaves")};
    ReadStream(event, mapped);
    return mapped;
}

StreamState StreamMapper::ToStreamState(const Json& message)
{
    // The state is taken as plain text, unlike match state and party data, which are decoded from
    // base64.
    StreamState mapped{.Sender = Person(message, "sender"), .State = Text(message, "state")};
    ReadStream(message, mapped);
    return mapped;
}
