/*
 * Carries numbered requests, their replies and unasked server events as JSON over one web socket.
 * `Send` files a waiting answer under a new id, `Hear` finds it again by the id of the reply, and
 * `WrapSocket` maps the body or turns a failure into a mapped exception. A message without an id
 * is either the `welcome` that `Open` waits for or an event looked up by name. All of this shares
 * `connection`, which `Open` sets and `Drop` empties, so a connect has to succeed before an
 * operation can.
 */
#include "server/realtime/GameServerSocketImpl.h"

#include "engine/tasks/Combine.h"
#include "server/client/ClientMappers.h"
#include "server/errors/GameServerExceptions.h"
#include "server/realtime/RealtimeMappers.h"

namespace {
/// The server closes with this and an HTTP status, where it refuses somebody.
constexpr int refusalCodes = 4000;

QUrl AddressOf(const GameServerEndpoint& endpoint, int bundleCode)
{
    QUrl address(endpoint.BaseUrl() + QStringLiteral("/realtime?lang=en&status=false"));
    // Anything but exactly `http` becomes `wss`, so an unexpected scheme falls to the encrypted
    // side.
    address.setScheme(endpoint.Scheme == QStringLiteral("http") ? QStringLiteral("ws") : QStringLiteral("wss"));
    return QueryVersionTagger(bundleCode).Tag(address);
}

QString Base64(const QByteArray& bytes)
{
    // Base64 is plain ASCII, so Latin-1 loses nothing: the bytes 1, 2, 3 become `AQID`. `Bytes` in
    // the mappers turns it back.
    return QString::fromLatin1(bytes.toBase64());
}

/// Whoever waits hears of a damaged reply, too.
void PassOn(const Json& reply, CompletionSource<Json>& waiting)
{
    // `at` and `get` throw on a missing or mistyped member. Catching that here fails this one
    // request at once instead of leaving its caller to wait for the timeout.
    try
    {
        const int status = reply.at("status").get<int>();
        const Json& body = reply.at("body");
        // This throw, too, is caught below and so reaches the waiter with its type and status: a
        // reply with status 404 ends the wait with `ApiResponseException` 404.
        if (status != 200)
            throw ApiResponseException(status, body.at("message").get<QString>());
        waiting.TryComplete(body);
    }
    catch (const std::exception&)
    {
        waiting.TryFail(std::current_exception());
    }
}

/// The answer, unless the caller gives up or the server keeps silent.
Task<Json> Await(Task<Json> answer, double seconds, CancellationToken token)
{
    // Giving up below leaves the request's entry in `answers`. A late reply still finds it and
    // completes it unheard, and `Fail` settles those that never get one.
    Forget(WhenAny(answer)); // Once nobody waits, its failure is no news.
    const Task<Json> wanted = UntilCancelled(answer, token);
    // The bool says only whether the time sufficed; the reply itself comes from awaiting the same
    // `wanted` once more.
    if (!co_await EndsWithin(wanted, seconds))
        throw std::runtime_error("no answer in time");
    co_return co_await wanted;
}
}

// Everything that belongs to one connect attempt. Each attempt gets its own, so the ids start over
// and the requests of one line never mix with those of the next.
struct GameServerSocketImpl::Connection
{
    explicit Connection(std::unique_ptr<ISocketAdapter> adapter) : adapter(std::move(adapter)) {}

    /// Nobody waits any longer.
    void Fail(const std::exception_ptr& why)
    {
        // Cleared before anybody is told, so a waiter that resumes at once already finds
        // `IsConnected` false.
        isOpen = false;
        // Ends an `Open` that still waits for `welcome`. On a line that did open the source is
        // long completed, hence the `Try` form.
        opened.TryFail(why);
        // The map is emptied before the loop begins, so nothing a resumed waiter does to `answers`
        // can upset the iteration, and a second `Fail` finds nobody left.
        for (auto& [id, answer] : std::exchange(answers, {}))
            answer.TryFail(why);
    }

    std::unique_ptr<ISocketAdapter> adapter;
    bool isOpen = false;
    CompletionSource<Json> opened;
    // Raised before use, so the first request bears id 1.
    int lastId = 0;
    std::map<int, CompletionSource<Json>> answers;
    // Kept for `HearClosed`, which gives it as the reason when the line closes without a refusal
    // code.
    QString lastError;
    // Members are destroyed in reverse order, so the handlers are gone while the adapter and the
    // fields they touch still exist. New members belong above this one.
    Subscriptions heard; // the first to go
};

// Connects nothing; it only builds the table from wire names to events. The events are members of
// the base class, so they exist before `To` takes references to them.
GameServerSocketImpl::GameServerSocketImpl(const GameServerEndpoint& endpoint, const IBundleVersionProvider& version,
                                           IRestLogger& logger, MakeSocketAdapter makeAdapter)
    : endpoint(endpoint),
      version(version),
      logger(logger),
      makeAdapter(std::move(makeAdapter)),
      events{
          {"notification", To(OnNotification, SocialMapper::ToNotification)},
          {"matchmaker_matched", To(OnMatchmakerMatched, MatchMapper::ToMatchmakerMatched)},
          {"match_presence", To(OnMatchPresence, MatchMapper::ToMatchPresenceEvent)},
          {"match_state", To(OnMatchState, MatchMapper::ToMatchState)},
          {"channel_message", To(OnChannelMessage, ChatMapper::ToChannelMessage)},
          {"channel_presence", To(OnChannelPresence, ChatMapper::ToChannelPresenceEvent)},
          {"status_presence", To(OnStatusPresence, StatusMapper::ToStatusPresenceEvent)},
          {"party", To(OnPartyReceived, PartyMapper::ToParty)},
          {"party_presence", To(OnPartyPresence, PartyMapper::ToPartyPresenceEvent)},
          {"party_data", To(OnPartyData, PartyMapper::ToPartyData)},
          {"party_leader", To(OnPartyLeader, PartyMapper::ToPartyLeader)},
          {"party_join_request", To(OnPartyJoinRequest, PartyMapper::ToPartyJoinRequest)},
          {"party_matchmaker_ticket", To(OnPartyMatchmakerTicket, PartyMapper::ToPartyMatchmakerTicket)},
          {"stream_presence", To(OnStreamPresence, StreamMapper::ToStreamPresenceEvent)},
          {"stream_state", To(OnStreamState, StreamMapper::ToStreamState)},
      }
{
}

GameServerSocketImpl::~GameServerSocketImpl()
{
    // Comes before `Drop`, so that work bound to `Life` is told to stop before its waiting
    // requests fail.
    life.Cancel();
    Drop();
}

template <class T>
std::function<void(const Json&)> GameServerSocketImpl::To(const Event<T>& event, T (*map)(const Json&)) const
{
    return [this, &event, map](const Json& body) {
        // Without a subscriber the body is not even mapped, so a malformed one goes unnoticed.
        // With one, a failing mapper throws through `Hear` to the catch in `Open`, which logs it.
        if (event.HasSubscribers())
            event.RaiseToEach([this] { LogFailure(); }, map(body));
    };
}

void GameServerSocketImpl::LogFailure() const
{
    // Takes the exception in flight, so it is of use only while one is being handled.
    logger.Error(std::current_exception(), QStringLiteral("GameServer socket error"));
}

bool GameServerSocketImpl::IsConnected() const
{
    // A connection that is still opening exists already but does not count until its `welcome`.
    return connection && connection->isOpen;
}

Task<> GameServerSocketImpl::ConnectAsync(SessionPointer session, CancellationToken token)
{
    const auto failed = [this] {
        logger.Error(std::current_exception(), QStringLiteral("GameServer socket connect failed"));
    };
    try
    {
        co_await Open(session, token);
    }
    catch (const Cancelled&)
    {
        // Caught first, so that a cancel is neither logged nor mapped to a network error.
        throw;
    }
    catch (const ApiResponseException& refusal)
    {
        // This catch stands above the general one so that a refusal keeps its status and does not
        // pass for a network failure.
        failed();
        ExceptionMapper::Throw(refusal);
    }
    catch (const std::exception& e)
    {
        failed();
        throw ExceptionMapper::MapNetwork(QString::fromUtf8(e.what()), std::current_exception());
    }
}

Task<> GameServerSocketImpl::Open(SessionPointer session, CancellationToken token)
{
    // Nobody would hear the earlier connection any more, and the server would count the player twice.
    Drop();
    // Checked after `Drop`, so even a connect without a session ends the earlier connection.
    if (!session)
        throw std::runtime_error("no session");
    // The local pointer keeps this connection alive across the wait below, even if `Drop` or
    // another connect empties `connection` meanwhile.
    const auto line = std::make_shared<Connection>(makeAdapter());
    connection = line;
    // The handlers hold a raw pointer because a shared one, stored in the connection's own
    // `heard`, would keep the connection alive for good.
    line->heard += line->adapter->Received.Subscribe([this, line = line.get()](const QByteArray& text) {
        try
        {
            Hear(*line, ParseJson(text));
        }
        catch (const std::exception&)
        {
            LogFailure(); // One message that cannot be read is no reason to lose the others.
        }
    });
    line->heard += line->adapter->ReceivedError.Subscribe([this, line = line.get()](const QString& error) {
        // An error by itself ends nothing: requests wait on until the line closes or their time
        // runs out.
        line->lastError = error;
        OnError.RaiseToEach([this] { LogFailure(); }, std::make_exception_ptr(std::runtime_error(error.toStdString())));
    });
    line->heard += line->adapter->Closed.Subscribe(
        [this, line = line.get()](int code, const QString& reason) { HearClosed(*line, code, reason); });
    // Comes after the subscriptions, so that nothing the adapter reports early is missed.
    line->adapter->Connect(AddressOf(endpoint, version.GetBundleCode()), session->AuthToken);
    try
    {
        (void)co_await Await(line->opened.Task(), ConnectTimeoutSec, token);
    }
    catch (const Cancelled&)
    {
        // A cancel ends only the wait. The attempt goes on, and a later `welcome` still opens the
        // line and raises `OnConnected`, unless `Drop` comes first.
        throw;
    }
    catch (const std::exception&)
    {
        line->adapter->Close(); // What comes too late may not come at all.
        throw;
    }
}

Task<> GameServerSocketImpl::DisconnectAsync(CancellationToken token)
{
    // Done before the token is looked at, so a call that is already cancelled disconnects all the
    // same.
    Drop();
    token.ThrowIfCancelled();
    co_return;
}

void GameServerSocketImpl::Drop()
{
    // The member is emptied first, so code that `Fail` resumes sees no line any more, and a second
    // `Drop` does nothing.
    if (const auto last = std::exchange(connection, nullptr))
    {
        // The handlers go before the close, so a drop from this side never reaches `HearClosed`
        // and raises no `OnDisconnected`.
        last->heard.Clear();
        last->Fail(std::make_exception_ptr(std::runtime_error("disconnected")));
        last->adapter->Close();
    }
}

void GameServerSocketImpl::Hear(Connection& line, const Json& message)
{
    if (const auto id = message.find("id"); id != message.end())
    {
        // `extract` removes the entry before its waiter is settled, so an id is answered at most
        // once. A reply to an unknown id is ignored.
        if (const auto waiting = line.answers.extract(id->get<int>()))
            PassOn(message, waiting.mapped());
        return;
    }
    // An unasked message needs both members; if one is missing, `at` throws and the handler in
    // `Open` logs it. A name that is not in `events` is ignored.
    const Json& body = message.at("body");
    const std::string name = message.at("name").get<std::string>();
    if (name == "welcome")
    {
        // Set before anybody is told, so that the waiting connect and the subscribers of
        // `OnConnected` can send at once.
        line.isOpen = true;
        line.opened.TryComplete(body);
        OnConnected.RaiseToEach([this] { LogFailure(); });
    }
    else if (const auto event = events.find(name); event != events.end())
        event->second(body);
}

void GameServerSocketImpl::HearClosed(Connection& line, int code, const QString& reason)
{
    // Read before `Fail` clears it. A line that closes before its `welcome` is reported by the
    // failing connect alone, not by `OnDisconnected`.
    const bool wasOpen = line.isOpen;
    // Close code 4401 becomes status 401. 4000 itself and ordinary codes such as 1006 do not pass
    // the test and end as a plain `runtime_error`.
    if (code > refusalCodes)
        line.Fail(std::make_exception_ptr(ApiResponseException(code - refusalCodes, reason)));
    else
        line.Fail(std::make_exception_ptr(
            std::runtime_error(line.lastError.isEmpty() ? "the connection was closed" : line.lastError.toStdString())));
    if (wasOpen)
        OnDisconnected.RaiseToEach([this] { LogFailure(); }, true);
}

// This is no coroutine: it has sent the request, or thrown, by the time it returns its task.
Task<Json> GameServerSocketImpl::Send(const char* operation, Json request)
{
    if (!IsConnected())
        throw std::runtime_error("not connected");
    const int id = ++connection->lastId;
    // Filed before the message goes out, so that even an immediate reply finds its waiter.
    const Task<Json> answer = connection->answers[id].Task();
    connection->adapter->Send(WriteJson({{"id", id}, {"name", operation}, {"body", std::move(request)}}));
    return answer;
}

// The way every operation takes: send, wait at most `SendTimeoutSec`, map the body. `map` runs
// inside the try, so a reply it cannot read is logged and becomes a mapped network error as well.
template <class Map>
auto GameServerSocketImpl::WrapSocket(const char* operation, Json request, Map map, CancellationToken token)
    -> Task<std::invoke_result_t<Map, const Json&>>
{
    try
    {
        // On its way before anybody looks at the token: who gives up waiting has asked all the same.
        co_return map(co_await Await(Send(operation, std::move(request)), SendTimeoutSec, token));
    }
    catch (const Cancelled&)
    {
        // Passed on unlogged, since giving up is the caller's choice and no failure of the line.
        throw;
    }
    catch (const ApiResponseException& refusal)
    {
        LogFailure();
        ExceptionMapper::Throw(refusal);
    }
    catch (const std::exception& e)
    {
        LogFailure();
        throw ExceptionMapper::MapNetwork(QString::fromUtf8(e.what()), std::current_exception());
    }
}

Task<> GameServerSocketImpl::WrapSocketVoid(const char* operation, Json request, CancellationToken token)
{
    // The reply is still awaited, so a refusal reaches the caller. Its content is ignored, but
    // `PassOn` insists that a `body` is there.
    return WrapSocket(
        operation, std::move(request), [](const Json&) {}, std::move(token));
}

Task<Realtime::MatchmakerTicket> GameServerSocketImpl::AddMatchmakerAsync(QString query, qint32 minCount,
                                                                          qint32 maxCount, CancellationToken token)
{
    return WrapSocket("matchmaker_add", {{"query", query}, {"minCount", minCount}, {"maxCount", maxCount}},
                      MatchMapper::ToTicket, token);
}

Task<> GameServerSocketImpl::RemoveMatchmakerAsync(QString ticket, CancellationToken token)
{
    return WrapSocketVoid("matchmaker_remove", {{"ticket", ticket}}, token);
}

Task<Realtime::Match> GameServerSocketImpl::CreateMatchAsync(CancellationToken token)
{
    return WrapSocket("match_create", Json::object(), MatchMapper::ToMatch, token);
}

Task<Realtime::Match> GameServerSocketImpl::JoinMatchAsync(QString matchId, CancellationToken token)
{
    return WrapSocket("match_join", {{"matchId", matchId}}, MatchMapper::ToMatch, token);
}

Task<Realtime::Match> GameServerSocketImpl::JoinMatchByTokenAsync(QString matchToken, CancellationToken token)
{
    // Shares its operation with `JoinMatchAsync`; the member sent, `token` or `matchId`, tells the
    // two apart.
    return WrapSocket("match_join", {{"token", matchToken}}, MatchMapper::ToMatch, token);
}

Task<> GameServerSocketImpl::LeaveMatchAsync(QString matchId, CancellationToken token)
{
    return WrapSocketVoid("match_leave", {{"matchId", matchId}}, token);
}

Task<> GameServerSocketImpl::SendMatchStateAsync(QString matchId, qint64 opCode, QByteArray state,
                                                 std::optional<Presences> presences, CancellationToken token)
{
    Json request{{"matchId", matchId}, {"opCode", opCode}, {"state", Base64(state)}};
    // No value leaves the member out, while an empty list is sent as `[]`, so the two stay
    // distinct on the wire.
    if (presences)
    {
        request["presences"] = Json::array();
        for (const Realtime::UserPresence& presence : *presences)
            request["presences"].push_back(MatchMapper::ToSdkPresence(presence));
    }
    return WrapSocketVoid("match_state_send", std::move(request), token);
}

Task<Realtime::GameServerChannel> GameServerSocketImpl::JoinChatAsync(QString target, Realtime::ChannelType type,
                                                                      bool persistence, bool hidden,
                                                                      CancellationToken token)
{
    // The type travels as its enum number, which makes the values of `ChannelType` part of the
    // wire form.
    return WrapSocket("channel_join",
                      {{"target", target}, {"type", int(type)}, {"persistence", persistence}, {"hidden", hidden}},
                      ChatMapper::ToChannel, token);
}

Task<> GameServerSocketImpl::LeaveChatAsync(QString channelId, CancellationToken token)
{
    return WrapSocketVoid("channel_leave", {{"channelId", channelId}}, token);
}

Task<Realtime::ChannelMessageAck> GameServerSocketImpl::WriteChatMessageAsync(QString channelId, QString content,
                                                                              CancellationToken token)
{
    return WrapSocket("channel_message_send", {{"channelId", channelId}, {"content", content}}, ChatMapper::ToAck,
                      token);
}

Task<Realtime::Status> GameServerSocketImpl::FollowUsersAsync(Texts userIds, Texts usernames, CancellationToken token)
{
    return WrapSocket("status_follow", {{"userIds", userIds}, {"usernames", usernames}}, StatusMapper::ToStatus, token);
}

Task<> GameServerSocketImpl::UnfollowUsersAsync(Texts userIds, CancellationToken token)
{
    return WrapSocketVoid("status_unfollow", {{"userIds", userIds}}, token);
}

Task<> GameServerSocketImpl::UpdateStatusAsync(QString status, CancellationToken token)
{
    return WrapSocketVoid("status_update", {{"status", TextOrNull(status)}}, token);
}

Task<Realtime::Party> GameServerSocketImpl::CreatePartyAsync(bool open, qint32 maxSize, CancellationToken token)
{
    // `hidden` and `label` are fixed here; callers choose only whether the party is open and how
    // large it may grow.
    return WrapSocket("party_create", {{"open", open}, {"hidden", false}, {"maxSize", maxSize}, {"label", ""}},
                      PartyMapper::ToParty, token);
}

Task<> GameServerSocketImpl::JoinPartyAsync(QString partyId, CancellationToken token)
{
    return WrapSocketVoid("party_join", {{"partyId", partyId}}, token);
}

Task<> GameServerSocketImpl::LeavePartyAsync(QString partyId, CancellationToken token)
{
    return WrapSocketVoid("party_leave", {{"partyId", partyId}}, token);
}

Task<> GameServerSocketImpl::ClosePartyAsync(QString partyId, CancellationToken token)
{
    return WrapSocketVoid("party_close", {{"partyId", partyId}}, token);
}

Task<> GameServerSocketImpl::AcceptPartyMemberAsync(QString partyId, Realtime::UserPresence presence,
                                                    CancellationToken token)
{
    return WrapSocketVoid("party_accept", {{"partyId", partyId}, {"presence", MatchMapper::ToSdkPresence(presence)}},
                          token);
}

Task<> GameServerSocketImpl::RemovePartyMemberAsync(QString partyId, Realtime::UserPresence presence,
                                                    CancellationToken token)
{
    return WrapSocketVoid("party_remove", {{"partyId", partyId}, {"presence", MatchMapper::ToSdkPresence(presence)}},
                          token);
}

Task<> GameServerSocketImpl::PromotePartyMemberAsync(QString partyId, Realtime::UserPresence presence,
                                                     CancellationToken token)
{
    return WrapSocketVoid("party_promote", {{"partyId", partyId}, {"presence", MatchMapper::ToSdkPresence(presence)}},
                          token);
}

Task<> GameServerSocketImpl::AddMatchmakerPartyAsync(QString partyId, QString query, qint32 minCount, qint32 maxCount,
                                                     CancellationToken token)
{
    return WrapSocketVoid("party_matchmaker_add",
                          {{"partyId", partyId}, {"query", query}, {"minCount", minCount}, {"maxCount", maxCount}},
                          token);
}

Task<> GameServerSocketImpl::SendPartyDataAsync(QString partyId, qint64 opCode, QByteArray data,
                                                CancellationToken token)
{
    return WrapSocketVoid("party_data_send", {{"partyId", partyId}, {"opCode", opCode}, {"data", Base64(data)}}, token);
}

Task<RpcResponse> GameServerSocketImpl::RpcAsync(QString rpcId, QByteArray payload, CancellationToken token)
{
    // The payload is a text of its own, as it is over HTTP.
    return WrapSocket(
        "rpc", {{"id", rpcId}, {"payload", TextOrNull(QString::fromUtf8(payload))}},
        [rpcId](const Json& reply) {
            // The id is that of the request, captured by value because this runs after `RpcAsync`
            // may have returned. A reply without `payload` throws here and ends as a mapped
            // network error.
            return RpcResponse{rpcId, reply.at("payload").get<QString>().toUtf8()};
        },
        token);
}
