/*
 * Lets connected clients meet in matches and channels and passes their messages on to the others
 * there. LetIn checks a new connection and wires its signals; each text then goes through Hear,
 * which parses it, lets Do carry it out and answers under the request's id. Guests own their
 * sockets, while places hold bare pointers to guests, so SeeOff takes a guest out of all places
 * before he is destroyed. A timer drops whoever stays silent.
 */
#include "localserver/realtime/Meetings.h"

#include "localserver/core/Doorman.h"
#include "localserver/core/GameServer.h"

#include <QTimer>
#include <QUuid>

namespace {
// A silent guest is dropped at the second tick after he was last heard, so after 20 to 40 seconds.
constexpr int pingEveryMs = 20'000;
constexpr int mostPlaces = 50; // of one guest

/// Told by an HTTP status, as over HTTP.
struct No : std::runtime_error
{
    No(int status, const char* why) : std::runtime_error(why), status(status) {}
    int status;
};

QString NewId()
{
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

// A missing member and one of the wrong type both become status 400. Otherwise Hear would take the
// JSON library's exception for a failure of the server and answer 500.
template <class T>
T Get(const Json& request, const char* name)
{
    try
    {
        return request.at(name).get<T>();
    }
    catch (const std::exception&)
    {
        throw No(400, "the request lacks a member");
    }
}

/// Two who write to each other meet in the same place, whoever comes first.
QString ChannelId(const Json& request, const QString& caller)
{
    const QString target = Get<QString>(request, "target");
    switch (Get<int>(request, "type"))
    {
    case 1:
        // The prefixes keep rooms, direct chats and matches apart in the one map of places; match
        // ids are bare UUIDs.
        return "room:" + target;
    case 2:
        // The smaller id goes first: whether "a" writes to "b" or "b" to "a", the result is
        // "direct:a:b".
        return "direct:" + std::min(caller, target) + ':' + std::max(caller, target);
    default:
        throw No(404, "no such channel"); // This server has no groups.
    }
}
}

Meetings::Meetings(GameServer& server) : QObject(&server), server(server)
{
    // More than one connection may be waiting when the signal arrives, so the queue is emptied
    // each time.
    connect(&server, &GameServer::newWebSocketConnection, this, [this] {
        while (auto socket = this->server.nextPendingWebSocketConnection())
            LetIn(std::move(socket));
    });
    auto* ping = new QTimer(this);
    connect(ping, &QTimer::timeout, this, &Meetings::LookWhoIsThere);
    ping->start(pingEveryMs);
}

void Meetings::LetIn(std::unique_ptr<QWebSocket> socket)
{
    // Taken before the socket is moved away; it serves as the key in `guests`, by which SeeOff
    // finds the guest again.
    QWebSocket* const line = socket.get();
    // Later, never inside a word to somebody else: a line may break while it is written to.
    connect(
        line, &QWebSocket::disconnected, this, [this, line] { SeeOff(line); }, Qt::QueuedConnection);
    // Even a connection that is refused below becomes a guest first, so that its socket has an
    // owner until the closing is done and SeeOff removes it.
    const auto guest = guests.emplace(line, std::make_unique<Guest>()).first->second.get();
    guest->socket = std::move(socket);
    const QByteArray authority = line->request().rawHeader("Authorization");
    // "Bearer " has seven characters. Any other header leaves the token empty.
    guest->token = QString::fromLatin1(authority.startsWith("Bearer ") ? authority.mid(7) : QByteArray());
    const auto claims = server.CallerOf(guest->token);
    // Codes from 4000 on are free for applications. A missing sign-in is reported before a wrong
    // path. Returning here leaves the message signal unconnected, so nothing that a refused client
    // sends is heard.
    if (!claims || line->request().url().path() != "/realtime")
    {
        line->close(QWebSocketProtocol::CloseCode(claims ? 4404 : 4401), claims ? "nothing here" : "sign in first");
        return;
    }
    // The session id is new for each connection, so a user who connects twice is two guests who
    // can be addressed separately.
    guest->presence = {{"userId", claims->uid}, {"sessionId", NewId()}, {"username", claims->usn}};
    line->setMaxAllowedIncomingMessageSize(longestMessage);
    line->setMaxAllowedIncomingFrameSize(longestMessage);
    connect(line, &QWebSocket::textMessageReceived, this, [this, guest](const QString& text) { Hear(*guest, text); });
    connect(line, &QWebSocket::pong, this, [guest] { guest->isAwake = true; });
    Say(*guest, {{"name", "welcome"}, {"body", guest->presence}});
}

// Clears the flag and pings; a pong or any text sets it again before the next round. The flag
// begins as true, so a newcomer is not dropped at the first tick. Aborting does not change
// `guests` during this loop, because SeeOff is queued.
void Meetings::LookWhoIsThere()
{
    for (const auto& [line, guest] : guests)
    {
        if (!std::exchange(guest->isAwake, false))
            line->abort();
        else
            line->ping();
    }
}

void Meetings::SeeOff(QWebSocket* socket)
{
    const auto found = guests.find(socket);
    if (found == guests.end())
        return;
    // Taken out of the map but kept alive to the end of this method: Leave still needs the pointer
    // to find him and his presence to announce that he has gone.
    const std::unique_ptr<Guest> guest = std::move(found->second);
    guests.erase(found);
    // The ids are collected first, because Leave may erase a place and would so invalidate the
    // iterator of a loop over `places`.
    QStringList left;
    for (const auto& [id, place] : places)
        if (place.isHidden.contains(guest.get()))
            left << id;
    for (const QString& id : left)
        Leave(*guest, id);
}

void Meetings::Hear(Guest& guest, const QString& text)
{
    guest.isAwake = true;
    // Stays null until the id has been read. A message that fails before that gets no reply, as
    // the client could not tell what it belongs to.
    Json id;
    int status = 200;
    Json answer;
    try
    {
        const Json message = GameServer::ReadRequest(text.toUtf8());
        id = Get<int>(message, "id");
        answer = Do(guest, Get<std::string>(message, "name"), Get<Json>(message, "body"));
    }
    catch (const No& refusal)
    {
        status = refusal.status;
        answer = {{"message", refusal.what()}};
    }
    catch (const std::exception& e)
    {
        // The details go to the log only; the client reads "internal".
        std::fprintf(stderr, "[server] a realtime message failed: %s\n", e.what());
        status = id.is_null() ? 400 : 500;
        answer = {{"message", "internal"}};
    }
    if (!id.is_null())
        Say(guest, {{"id", id}, {"status", status}, {"body", answer}});
}

Json Meetings::Do(Guest& guest, const std::string& operation, const Json& request)
{
    // The list leaves out the guest himself, hence the 1: whoever joins two others gets a size of
    // 3. Nobody enters a match hidden, so the number is complete.
    const auto match = [&guest](const QString& id, const Json& people) -> Json {
        return {{"matchId", id}, {"size", people.size() + 1}, {"presences", people}, {"self", guest.presence}};
    };
    if (operation == "match_create")
    {
        const QString id = NewId();
        return match(id, Enter(guest, id, "match"));
    }
    if (operation == "match_join")
    {
        const QString id = request.contains("matchId") ? Get<QString>(request, "matchId") : QString();
        // Looked up first because Enter creates a place that it does not find; joining must not
        // bring a match into being. Comparing the kind keeps channels from being joined as
        // matches.
        const auto place = places.find(id);
        if (place == places.end() || place->second.kind != std::string("match"))
            throw No(404, "no such match");
        return match(id, Enter(guest, id, "match"));
    }
    if (operation == "match_state_send")
    {
        const QString id = Get<QString>(request, "matchId");
        const Place& place = PlaceOf(guest, "match", id);
        const Json body{{"matchId", id},
                        {"opCode", Get<qint64>(request, "opCode")},
                        {"state", Get<QString>(request, "state")},
                        {"presence", guest.presence}};
        // Without a list, everybody but the sender gets the state. With one, only the listed
        // sessions do, which may include the sender; an empty list reaches nobody.
        if (!request.contains("presences"))
            SayToAll(place, "match_state", body, &guest);
        else
            for (const Json& addressee : Get<std::vector<Json>>(request, "presences"))
                for (const auto& [other, isHidden] : place.isHidden)
                    if (other->presence["sessionId"] == Get<Json>(addressee, "sessionId"))
                        Say(*other, {{"name", "match_state"}, {"body", body}});
        return Json::object();
    }
    if (operation == "channel_join")
    {
        const QString id = ChannelId(request, guest.presence["userId"].get<QString>());
        const Json people = Enter(guest, id, "channel", Get<bool>(request, "hidden"));
        return {{"channelId", id}, {"presences", people}, {"self", guest.presence}};
    }
    if (operation == "channel_message_send")
    {
        const QString id = Get<QString>(request, "channelId");
        const Place& place = PlaceOf(guest, "channel", id);
        const Json receipt{{"channelId", id}, {"messageId", NewId()}};
        Json message = receipt;
        message.update({{"content", Get<QString>(request, "content")},
                        {"senderId", guest.presence["userId"]},
                        {"username", guest.presence["username"]}});
        // Unlike a match state, a chat message also goes back to its sender, who gets the receipt
        // besides.
        SayToAll(place, "channel_message", message);
        return receipt;
    }
    if (operation == "match_leave" || operation == "channel_leave")
    {
        const char* kind = operation == "match_leave" ? "match" : "channel";
        const QString id = Get<QString>(request, operation == "match_leave" ? "matchId" : "channelId");
        // Called for its check alone: Leave expects a guest who is there and would otherwise fail
        // with 500 instead of 404.
        PlaceOf(guest, kind, id);
        Leave(guest, id);
        return Json::object();
    }
    if (operation == "rpc")
    {
        // A payload that is missing or null is passed on as empty text.
        const QString payload = request.value("payload", Json()).is_null() ? "" : Get<QString>(request, "payload");
        // Runs with the token from the connection, so the procedure sees the same caller as over
        // HTTP. Of a refusal only the status is passed on.
        const GameServer::Answer answer =
            server.CallProcedure(Get<QString>(request, "id"), guest.token, {}, payload.toUtf8());
        if (answer.status != 200)
            throw No(answer.status, "the procedure was refused");
        return {{"payload", QString::fromUtf8(answer.body)}};
    }
    throw No(404, "not offered here");
}

// A place that does not exist, one of the other kind and one where the guest is not present all
// give the same 404.
Meetings::Place& Meetings::PlaceOf(Guest& guest, const char* kind, const QString& id)
{
    const auto place = places.find(id);
    if (place == places.end() || place->second.kind != std::string(kind) || !place->second.isHidden.contains(&guest))
        throw No(404, "you are not there");
    return place->second;
}

Json Meetings::Enter(Guest& guest, const QString& id, const char* kind, bool isHidden)
{
    const auto isThere = [&guest](const auto& place) { return place.second.isHidden.contains(&guest); };
    // Counted before entering: the fiftieth place is granted, the next refused. Standing ahead of
    // try_emplace, a refusal leaves no empty place behind.
    if (std::ranges::count_if(places, isThere) >= mostPlaces)
        throw No(429, "too many at once");
    Place& place = places.try_emplace(id, Place{kind}).first->second;
    Json people = Json::array();
    for (const auto& [other, hides] : place.isHidden)
        if (other != &guest && !hides)
            people.push_back(other->presence);
    // Entering again changes nothing: no second announcement is made, and the guest stays hidden
    // or visible as he first came. A hidden guest comes unannounced.
    if (place.isHidden.emplace(&guest, isHidden).second && !isHidden)
        SayToAll(place, std::string(kind) + "_presence",
                 {{std::string(kind) + "Id", id}, {"joins", {guest.presence}}, {"leaves", Json::array()}}, &guest);
    return people;
}

// The guest must be in the place, or at() throws. He is removed before the others are told, so he
// does not hear of his own leaving. A hidden guest goes as quietly as he came.
void Meetings::Leave(Guest& guest, const QString& id)
{
    Place& place = places.at(id);
    const bool wasHidden = place.isHidden.at(&guest);
    place.isHidden.erase(&guest);
    if (!wasHidden)
        SayToAll(place, std::string(place.kind) + "_presence",
                 {{std::string(place.kind) + "Id", id}, {"joins", Json::array()}, {"leaves", {guest.presence}}});
    // Has to come last, since `place` refers to nothing once it is erased.
    if (place.isHidden.empty())
        places.erase(id);
}

// A guest who reads too slowly is cut off and this message dropped, so that his queue does not
// grow without end. SeeOff runs later, so callers may be looping over a place meanwhile.
void Meetings::Say(Guest& guest, const Json& message)
{
    if (guest.socket->bytesToWrite() > Doorman::longestQueue)
        guest.socket->abort();
    else
        guest.socket->sendTextMessage(QString::fromUtf8(WriteJson(message)));
}

void Meetings::SayToAll(const Place& place, const std::string& event, const Json& body, const Guest* but)
{
    for (const auto& [guest, isHidden] : place.isHidden)
        if (guest != but)
            Say(*guest, {{"name", event}, {"body", body}});
}
