/*
 * Answers the game over HTTP and runs each handler inside one database transaction. A request
 * passes the checks in `handleRequest`, may meet a mishap from the settings, and is routed by
 * `Respond` to a session, a procedure or a local path. `Perform` keeps the answers of calls by
 * account and request id, so that a repeated call gets the old answer instead of a second effect.
 * Pictures take a path of their own: they are drawn on other threads and cached here. A `Refusal`
 * turns into an answer, while other exceptions that reach `handleRequest` become a status 500.
 */
#include "localserver/core/GameServer.h"

#include "engine/json/Nesting.h"
#include "localserver/accounts/Accounts.h"
#include "localserver/core/Doorman.h"
#include "localserver/realtime/Meetings.h"

#include <QDateTime>
#include <QFutureWatcher>
#include <QHttpServerRequest>
#include <QHttpServerResponder>
#include <QRegularExpression>
#include <QTcpSocket>
#include <QTimer>
#include <QtConcurrent>

#include <cstdio>
#include <memory>

namespace {
// 2,592,000,000 ms don't fit into 32 bits, so the product has to start as a `long long`.
constexpr qint64 answersKeptMs = 30ll * 24 * 3600 * 1000; // A phone may sleep for days before it asks again.
constexpr int answersKeptEach = 200;                      // of one account
constexpr int deepestNesting = 64;                        // Each level costs a call within a call.

// `Perform` sends this with status 200, so a refusal shows only in the body, by its `__error`
// member.
Json Envelope(const Refusal& refusal)
{
    Json error{{"code", refusal.code}, {"key", refusal.what()}, {"message", refusal.what()}};
    if (!refusal.params.empty())
        error["params"] = refusal.params;
    return {{"__error", error}};
}

GameServer::Answer Status(int status, const char* why)
{
    return {status, WriteJson({{"message", why}})};
}

/// Any page that is open in a browser on this machine can ask this server. Browsers say so, also for a mere picture;
/// the game sends neither header.
bool IsFromAPage(const QHttpServerRequest& request)
{
    // Browsers send "none" when the user typed the address or took a bookmark. That passes; any
    // other value is turned away, even "same-origin".
    const QByteArray site = request.value("Sec-Fetch-Site");
    return !request.value("Origin").isEmpty() || (!site.isEmpty() && site != "none");
}

Json BodyOf(const QHttpServerRequest& request)
{
    return GameServer::ReadRequest(request.body());
}
}

// The depth is checked on the raw bytes, before the parser sees them. An empty or blank body
// counts as `{}`, so a call without arguments needs none.
Json GameServer::ReadRequest(const QByteArray& body)
{
    if (IsNestedBeyond(deepestNesting, body))
        throw std::runtime_error("the request is nested too deep");
    return body.trimmed().isEmpty() ? Json::object() : ParseJson(body);
}

// Members are made in the order of their declaration: `tokens` needs `data`, and `random` reads
// `settings`, because `given` has been moved from by then.
GameServer::GameServer(const QString& dataFile, ServerSettings given)
    : data(dataFile),
      settings(std::move(given)),
      tokens(data),
      random(settings.seed ? SeededRandom(*settings.seed) : UnseededRandom())
{
    // `answers_at` serves the deletion by age across all accounts, `answers_by_age` the search for
    // the newest answers of one account.
    data.Define(QStringLiteral("CREATE TABLE IF NOT EXISTS answers (account TEXT NOT NULL, request TEXT NOT NULL, "
                               "body TEXT NOT NULL, at INTEGER NOT NULL, PRIMARY KEY (account, request)) WITHOUT ROWID;"
                               "CREATE INDEX IF NOT EXISTS answers_at ON answers (at);"
                               "CREATE INDEX IF NOT EXISTS answers_by_age ON answers (account, at);"
                               "CREATE TABLE IF NOT EXISTS started (feature TEXT PRIMARY KEY)"));
    // All tables are made before the first `onFirstStart` runs, so that one may use the tables of
    // any feature, whatever their order.
    for (const Feature::Parts& feature : Feature::All())
        data.Define(QString::fromUtf8(feature.schema));
    const Json nothing = Json::object();
    for (const Feature::Parts& feature : Feature::All())
    {
        // The whole schema text is the mark in `started`. When it is edited, the feature counts as
        // not started, and `onFirstStart` runs again on an existing data file.
        const QString name = QString::fromUtf8(feature.schema);
        if (!feature.onFirstStart || data.First("SELECT 1 FROM started WHERE feature = ?", name))
            continue;
        // The work and its mark are committed together, so a start that breaks off leaves neither
        // and is repeated next time.
        data.InTransaction([&] {
            Call call = MakeCall(nothing, {});
            feature.onFirstStart(call);
            data.Run("INSERT INTO started VALUES (?)", name);
            // `InTransaction` keeps the result in a variable, so the work must return something.
            return true;
        });
    }
}

// Tokens, kept answers and handlers all take their time from here, so the offset moves them
// together.
qint64 GameServer::NowMs() const
{
    return QDateTime::currentMSecsSinceEpoch() + settings.clockOffsetMs;
}

quint16 GameServer::Start(quint16 port, bool everywhere)
{
    auto* doorman = new Doorman(this);
    if (!doorman->listen(everywhere ? QHostAddress::Any : QHostAddress::LocalHost, port))
        return 0;
    bind(doorman);
    new Meetings(*this);
    // Port 0 lets the system choose, so the real port is known only after listening.
    const quint16 taken = doorman->serverPort();
    isForEverybody = everywhere;
    address = QStringLiteral("http://127.0.0.1:%1").arg(taken);
    return taken;
}

// The `Call` refers to `request` without copying it, so the JSON must outlive the call. The time
// is taken once, and the handler sees the same `nowMs` from start to end.
Call GameServer::MakeCall(const Json& request, const QString& account)
{
    return {data, settings, random, NowMs(), account, request, address, tokens};
}

// Every path returns true, also those that send nothing: false would tell Qt that nobody took the
// request.
bool GameServer::handleRequest(const QHttpServerRequest& request, QTcpSocket* socket)
{
    Doorman::BeginRequest(*socket);
    if (socket->bytesToWrite() > Doorman::longestQueue)
    {
        socket->abort();
        return true;
    }
    if (request.value("Upgrade").compare("websocket", Qt::CaseInsensitive) == 0)
        return true; // It goes on to `Meetings`, which wants a token in a header that no page can write.
    if (IsFromAPage(request))
    {
        makeResponder(request, socket).write(QHttpServerResponder::StatusCode::Forbidden);
        return true;
    }
    // While silent, requests are swallowed and their connections stay open. Paths under `/test/`
    // still get through, which leaves a way to reach `settings.Switch`.
    if (settings.silent && !request.url().path().startsWith("/test/"))
        return true;
    const QStringList path = request.url().path().split('/', Qt::SkipEmptyParts);
    // Pictures go out before the mishaps are drawn, so they neither suffer one nor use one up.
    // Without a source the path goes on to `Respond` like any other.
    if (path.size() == 3 && path[0] == "images" && ImageSource::Current())
    {
        SendImage(path[1], path[2], request, socket);
        return true;
    }
    // The name ends up in links, so only word characters, dots and hyphens with an optional port
    // are taken, as in "myhost:80". Anything else, such as an IPv6 address in brackets, leaves
    // `address` as it was.
    static const QRegularExpression hostForm(QStringLiteral("^[\\w.-]+(:\\d+)?$"));
    if (const QString host = QString::fromUtf8(request.value("Host"));
        isForEverybody && hostForm.match(host).hasMatch())
        address = "http://" + host; // Another machine knows this one by another name.
    // A procedure is looked up by its bare name: "/rpc/wallet_get" gives "wallet_get". Elsewhere
    // the first two parts count: "/test/x" gives "test/x".
    auto mishap = settings.TakeMishap(path.value(0) == "rpc" ? path.value(1) : path.mid(0, 2).join('/'));
    // All that players ask carries an id. Who tests them looks after the truth without one, and has a good line.
    if (!mishap && !request.value("X-Request-Id").isEmpty())
        mishap = settings.TakeBadLuck();
    Answer answer;
    try
    {
        // These two take the place of the call: no handler runs, and nothing is changed.
        if (mishap && mishap->status)
            answer = Status(mishap->status, "as the test wished");
        else if (mishap && mishap->error)
            answer.body = WriteJson({{"__error", *mishap->error}});
        else
            answer = Respond(request);
    }
    catch (const std::exception& e)
    {
        std::fprintf(stderr, "[server] %s failed: %s\n", qPrintable(request.url().path()), e.what());
        answer = Status(500, "internal");
    }
    // From here on the call has already run and its changes are committed; only the answer
    // suffers. A repeat with the same request id then gets the kept answer from `Perform`.
    if (mishap && mishap->drop)
    {
        socket->abort();
        return true;
    }
    if (mishap && mishap->silent)
        return true;
    if (mishap && mishap->damaged)
        answer.body.truncate(answer.body.size() / 2);
    if (mishap && mishap->gateway)
        answer = Status(502, "the answer got lost on the way");
    // Shared, because the lambda is copied into the timer and outlives this method there.
    const auto responder = std::make_shared<QHttpServerResponder>(makeResponder(request, socket));
    const auto send = [responder, answer] {
        responder->write(answer.body, answer.type, QHttpServerResponder::StatusCode(answer.status));
    };
    // With the socket as context, the timer sends nothing once the socket is deleted.
    if (mishap && mishap->delayMs > 0)
        QTimer::singleShot(mishap->delayMs, socket, send); // Others are served meanwhile.
    else
        send();
    return true;
}

void GameServer::SendImage(const QString& category, const QString& file, const QHttpServerRequest& request,
                           QTcpSocket* socket)
{
    const auto responder = std::make_shared<QHttpServerResponder>(makeResponder(request, socket));
    const auto send = [responder](const QByteArray& png) {
        if (png.isEmpty())
            responder->write(QHttpServerResponder::StatusCode::NotFound);
        else
            responder->write(png, "image/png");
    };
    const QString key = category + '/' + file;
    // The cache counts bytes, up to 64 MiB, and drops what was least recently used.
    if (const QByteArray* known = images.object(key))
        return send(*known);
    // Drawing takes longer than any call, and nobody shall wait for it but who asked.
    auto* drawn = new QFutureWatcher<QByteArray>(socket);
    // The result arrives in the socket's thread, not in the one that drew it, so the cache isn't
    // touched by the drawing threads. The watcher belongs to the socket: if that goes first,
    // nothing is sent.
    connect(drawn, &QFutureWatcherBase::finished, socket, [this, drawn, key, send] {
        const QByteArray png = drawn->result();
        // Empty results stay out of the cache. The cache owns its copy and deletes one that is too
        // large at once, so `send` gets `png` and not the cached object.
        if (!png.isEmpty())
            images.insert(key, new QByteArray(png), png.size());
        send(png);
        drawn->deleteLater();
    });
    // "tile.png" asks for "tile"; a file without the ending asks for an empty name.
    const QString name = file.endsWith(".png") ? file.chopped(4) : QString();
    // Set only after the connection above, so that a quick result isn't missed.
    drawn->setFuture(QtConcurrent::run(ImageSource::Current(), category, name));
}

void GameServer::missingHandler(const QHttpServerRequest& request, QTcpSocket* socket)
{
    makeResponder(request, socket).write(QHttpServerResponder::StatusCode::NotFound);
}

GameServer::Answer GameServer::Respond(const QHttpServerRequest& request)
{
    const QStringList path = request.url().path().split('/', Qt::SkipEmptyParts);
    const QString place = path.value(0);
    const bool isPost = request.method() == QHttpServerRequest::Method::Post;
    if (place == "healthcheck")
        return {};
    if (place == "status")
        return {200, WriteJson(settings.maintenance)};
    if (place == "session" && path.size() == 2 && isPost)
        return OpenSession(path[1], request);
    if (place == "rpc" && path.size() == 2 && isPost)
    {
        const QString authority = QString::fromUtf8(request.value("Authorization"));
        // Without "Bearer " in front the token stays empty, and `CallProcedure` decides on that.
        return CallProcedure(path[1], authority.startsWith("Bearer ") ? authority.mid(7) : QString(),
                             QString::fromUtf8(request.value("X-Request-Id")), request.body());
    }
    if (place == "test" && path.size() == 2 && isPost && request.remoteAddress().isLoopback())
    {
        const Json body = BodyOf(request);
        // The settings are asked first, then the accounts. If neither knows the switch, the
        // request goes on to the local paths and from there to the 404.
        if (const auto done = settings.Switch(path[1], body))
            return {200, WriteJson(*done)};
        Call call = MakeCall(body, {});
        if (const auto done = data.InTransaction([&] { return Accounts::Switch(path[1], call); }))
            return {200, WriteJson(*done)};
    }
    // Empty parts were skipped, so "/store//buy" also finds "store/buy".
    if (const Feature::Handler* handler = Feature::FindLocal(path.join('/'));
        handler && request.remoteAddress().isLoopback())
        return AskLocally(*handler, request);
    return Status(404, "nothing here");
}

GameServer::Answer GameServer::AskLocally(const Feature::Handler& handler, const QHttpServerRequest& request)
{
    Json question = BodyOf(request);
    // Values from the query are text, and replace members of the same name from the body.
    for (const auto& [name, value] : request.query().queryItems(QUrl::FullyDecoded))
        question[name.toStdString()] = value;
    try
    {
        // Whether a GET has written is known only after the handler ran, so the check stands
        // inside the transaction: its refusal rolls the change back and ends as a 409.
        // `keepChanges` has no effect here, since `InTransaction` rolls back on any exception.
        return data.InTransaction([&] {
            Call call = MakeCall(question, {});
            const Answer answer{200, WriteJson(handler(call))};
            // Whatever loads a picture can send a GET.
            if (request.method() == QHttpServerRequest::Method::Get && data.HasWritten())
                throw Refusal("VALIDATION_ERROR", "a change needs a POST");
            return answer;
        });
    }
    catch (const Refusal& refusal)
    {
        return Status(409, refusal.what());
    }
}

GameServer::Answer GameServer::OpenSession(const QString& kind, const QHttpServerRequest& request)
{
    // The key is asked for only when the settings hold one.
    if (!settings.serverKey.isEmpty() && QString::fromUtf8(request.value("X-Server-Key")) != settings.serverKey)
        return Status(401, "wrong server key");
    Json body;
    try
    {
        body = BodyOf(request);
    }
    catch (const std::exception&)
    {
        return Status(400, "the request is no JSON");
    }
    try
    {
        // Whatever `Accounts::Open` throws undoes its changes. `NoSession` brings its own status,
        // a `Refusal` becomes a 400, and the rest goes up to `handleRequest` as a 500.
        const Accounts::Session session = data.InTransaction([&] {
            Call call = MakeCall(body, {});
            return Accounts::Open(kind, call);
        });
        return {200, WriteJson({{"token", session.token}, {"refreshToken", session.refreshToken}})};
    }
    catch (const Accounts::NoSession& e)
    {
        return Status(e.status, e.what());
    }
    catch (const Refusal&)
    {
        return Status(400, "the request lacks a member");
    }
}

std::optional<Tokens::Claims> GameServer::CallerOf(const QString& token) const
{
    return tokens.Read(token, "auth", NowMs());
}

GameServer::Answer GameServer::CallProcedure(const QString& procedure, const QString& token, const QString& requestId,
                                             const QByteArray& question)
{
    // The token comes first, so a caller without a valid one gets a 401 whether or not the
    // procedure exists.
    const auto caller = CallerOf(token);
    if (!caller)
        return Status(401, "sign in first");
    const Feature::Handler* handler = Feature::Find(procedure);
    if (!handler)
        return Status(404, "no such procedure");
    Json body;
    try
    {
        body = ReadRequest(question);
    }
    catch (const std::exception&)
    {
        return Status(400, "the request is no JSON");
    }
    return Perform(procedure, *handler, *caller, requestId, body);
}

GameServer::Answer GameServer::Perform(const QString& procedure, const Feature::Handler& handler,
                                       const Tokens::Claims& caller, const QString& requestId, const Json& body)
{
    // Must run inside the open transaction, so that the changes and the kept answer are committed
    // together or not at all. If the account's newest answer is from 5000 and the clock says 4000,
    // the new one gets 5001.
    const auto remember = [&](const QByteArray& answer) {
        if (requestId.isEmpty())
            return;
        // The newest is the last to go, also after the clock was set back.
        data.Run("INSERT INTO answers VALUES (?, ?, ?, "
                 "max(?, (SELECT coalesce(max(at), 0) + 1 FROM answers WHERE account = ?)))",
                 caller.uid, requestId, QString::fromUtf8(answer), NowMs(), caller.uid);
        // With an offset of 200 the subquery finds the 201st newest answer, and what is older
        // goes. With fewer answers it yields null, and nothing is deleted.
        data.Run("DELETE FROM answers WHERE account = ? AND at < "
                 "(SELECT at FROM answers WHERE account = ? ORDER BY at DESC LIMIT 1 OFFSET ?)",
                 caller.uid, caller.uid, answersKeptEach);
        data.Run("DELETE FROM answers WHERE at < ?", NowMs() - answersKeptMs);
    };
    QByteArray answer;
    // Begun by hand instead of through `InTransaction`, because a refusal may keep its changes. It
    // stands before the `try`, since a failed BEGIN leaves nothing to roll back.
    data.Begin();
    try
    {
        // The player has paid; only our answer was lost.
        const auto earlier =
            requestId.isEmpty()
                ? std::nullopt
                : data.First("SELECT body FROM answers WHERE account = ? AND request = ?", caller.uid, requestId);
        // Found by account and id alone, without a look at the procedure or the body, so an id
        // must not be used again for a different call.
        if (earlier)
        {
            data.Commit();
            return {200, earlier->Text("body").toUtf8()};
        }
        Call call = MakeCall(body, caller.uid);
        call.isByDeviceLink = caller.device;
        // A token can still be valid after its account is gone.
        if (!Accounts::Exists(call))
            throw Refusal("UNAUTHENTICATED", "auth.login_required");
        answer = WriteJson(handler(call));
        // What changed nothing may be asked again.
        if (data.HasWritten())
            remember(answer);
        data.Commit();
    }
    catch (const Refusal& refusal)
    {
        answer = WriteJson(Envelope(refusal));
        // Normally the handler's changes are undone, and a fresh transaction holds only the kept
        // answer. With `keepChanges` the first one stays open, and both are committed.
        if (!refusal.keepChanges)
        {
            data.Rollback();
            data.Begin();
        }
        // A refusal is kept even if nothing was written, so a repeat with the same id gets the
        // same no.
        remember(answer);
        data.Commit();
        std::printf("[server] %s refused: %s\n", qPrintable(procedure), refusal.what());
        std::fflush(stdout);
    }
    catch (...)
    {
        // Nothing is kept for this id, so the same request may be tried again.
        data.Rollback();
        throw;
    }
    return {200, answer};
}
