/*
 * Sends the client's requests as HTTP posts and reads the replies. Sign-ins go through
 * `SignInAsync`, which shows the server key and has `RestoreSession` make a session of the two
 * tokens in the reply; calls made with a session show its token instead. Both ways meet in
 * `PostAsync`, which tags the address, sets the headers, tries again after passing failures and
 * throws for the rest. The code here stores no session, so the caller hands in the token with each
 * call.
 */
#include "server/client/GameServerTransport.h"

#include "engine/frames/FrameLoop.h"
#include "engine/json/Nesting.h"
#include "foundation/time/UnixTime.h"
#include "server/client/ClientMappers.h"
#include "server/errors/GameServerExceptions.h"

#include <QUuid>

#include <cmath>

namespace {
struct Claims
{
    QString uid;
    QString usn;
    qint64 exp = 0;
    static constexpr auto Fields()
    {
        return FieldList(Field("uid", &Claims::uid), Field("usn", &Claims::usn), Field("exp", &Claims::exp));
    }
};

Claims ReadClaims(const QString& token)
{
    const QByteArray part = token.toUtf8().split('.').first();
    // With the abort flag a character outside the alphabet fails the decoding; Qt would otherwise
    // skip it and decode the rest.
    const auto decoded =
        QByteArray::fromBase64Encoding(part, QByteArray::Base64UrlEncoding | QByteArray::AbortOnBase64DecodingErrors);
    if (!decoded)
        throw std::runtime_error("the token cannot be read");
    const Claims claims = ParseJson(*decoded).get<Claims>();
    // Holds for refresh tokens too, since `RestoreSession` reads both kinds through here.
    if (claims.uid.isEmpty())
        throw std::runtime_error("the token names no user");
    return claims;
}
}

QByteArray NewRequestId()
{
    return QUuid::createUuid().toByteArray(QUuid::WithoutBraces);
}

// Doubles with each attempt, then takes between half and the whole of that for a chance from 0 to
// 1, which spreads clients that failed together. A first delay of 1 s, attempt 2 and a chance of
// 0.5 give 1 * 4 * 0.75 = 3 s.
double RetryDelay(double firstDelay, int attempt, double chance)
{
    return firstDelay * std::pow(2, attempt) * (0.5 + chance / 2);
}

GameServerTransport::GameServerTransport(IHttp& http, const GameServerEndpoint& endpoint,
                                         const IBundleVersionProvider& version, IRandom& random)
    : http(http), endpoint(endpoint), tagger(version.GetBundleCode()), random(random)
{
}

SessionPointer GameServerTransport::RestoreSession(const QString& authToken, const QString& refreshToken)
{
    const Claims claims = ReadClaims(authToken);
    auto session = std::make_shared<GameServerSession>();
    session->AuthToken = authToken;
    session->RefreshToken = refreshToken;
    session->UserId = claims.uid;
    session->Username = claims.usn;
    // `exp` counts seconds: 1700000000 becomes 1700000000000 ms.
    session->ExpireTime = UnixTime::FromUnixMs(claims.exp * 1000);
    // Without a refresh token the time is 0, the start of 1970, and so long past.
    session->RefreshExpireTime = UnixTime::FromUnixMs(refreshToken.isEmpty() ? 0 : ReadClaims(refreshToken).exp * 1000);
    return session;
}

Task<SessionPointer> GameServerTransport::AuthenticateCustomAsync(QString id, bool create, QString username,
                                                                  std::map<QString, QString> vars,
                                                                  CancellationToken token)
{
    Json sent = Json::object();
    for (const auto& [name, value] : vars)
        sent[name.toStdString()] = value;
    // When there are no vars, null goes out and not an empty object.
    return SignInAsync(
        QStringLiteral("/session/custom"),
        {{"id", id}, {"create", create}, {"username", TextOrNull(username)}, {"vars", vars.empty() ? Json() : sent}},
        std::move(token));
}

Task<SessionPointer> GameServerTransport::AuthenticateDeviceAsync(QString id, bool create, QString username,
                                                                  CancellationToken token)
{
    return SignInAsync(QStringLiteral("/session/device"),
                       {{"id", id}, {"create", create}, {"username", TextOrNull(username)}}, std::move(token));
}

Task<SessionPointer> GameServerTransport::AuthenticateAsync(QString kind, Json request, CancellationToken token)
{
    return SignInAsync("/session/" + kind, std::move(request), std::move(token));
}

Task<SessionPointer> GameServerTransport::RefreshSessionAsync(QString refreshToken, CancellationToken token)
{
    return SignInAsync(QStringLiteral("/session/refresh"), {{"refreshToken", refreshToken}}, std::move(token));
}

Task<QByteArray> GameServerTransport::RpcAsync(QString authToken, QString rpcId, QByteArray payload,
                                               CancellationToken token, QByteArray requestId)
{
    // Encoded so that the id stays one step of the path: `a/b` becomes `a%2Fb`.
    return PostAsync("/rpc/" + QString::fromLatin1(QUrl::toPercentEncoding(rpcId)), std::move(payload),
                     {"Authorization", "Bearer " + authToken.toUtf8()}, std::move(token), std::move(requestId));
}

Task<Json> GameServerTransport::AskAsync(QString authToken, QString operation, Json request, CancellationToken token)
{
    const QByteArray reply = co_await PostAsync("/client/" + operation, WriteJson(request),
                                                {"Authorization", "Bearer " + authToken.toUtf8()}, std::move(token));
    // A blank body gives null, which is enough for `Tell`; a mapper that needs a list in it fails.
    co_return reply.trimmed().isEmpty() ? Json() : ParseJson(reply);
}

Task<SessionPointer> GameServerTransport::SignInAsync(QString path, Json body, CancellationToken token)
{
    const QByteArray reply =
        co_await PostAsync(path, WriteJson(body), {"X-Server-Key", endpoint.ServerKey.toUtf8()}, token);
    const Json tokens = ParseJson(reply);
    // `at` throws if either key is missing, so there is no session with half its tokens.
    co_return RestoreSession(tokens.at("token").get<QString>(), tokens.at("refreshToken").get<QString>());
}

Task<QByteArray> GameServerTransport::PostAsync(QString path, QByteArray body, Authority authority,
                                                CancellationToken token, QByteArray requestId)
{
    // All tries carry one id, so that the server answers a repeated one and does not act on it again.
    if (requestId.isEmpty())
        requestId = NewRequestId();
    HttpRequest request;
    request.method = "POST";
    request.url = tagger.Tag(QUrl(endpoint.BaseUrl() + path));
    request.headers = {
        {"Content-Type", "application/json"}, {"X-Request-Id", requestId}, {authority.header, authority.value}};
    request.body = std::move(body);
    request.timeoutSeconds = TimeoutSec;
    request.maxBytes = MaxBytes;
    // The loop reaches `http` and `random` through these pointers and not through `this`, so both
    // objects must live until the call ends.
    IHttp* line = &http;
    IRandom* chance = &random;
    for (int attempt = 0;; ++attempt)
    {
        const HttpReply reply = co_await line->SendAsync(request, token);
        if (reply.IsSuccess())
        {
            // Checked on the raw bytes, before the callers parse them; rpc replies are held to it
            // too.
            if (IsNestedBeyond(MaxDepth, reply.body))
                throw std::runtime_error("an answer nested beyond reading");
            co_return reply.body;
        }
        if (reply.outcome == HttpOutcome::TimedOut)
            throw RequestTimedOut{};
        // A 503 is tried again, a 404 isn't, and a timeout has already thrown above. With a
        // `MaxRetries` of 2, attempts 0 and 1 may be repeated and attempt 2 throws.
        const bool isPassing = reply.outcome == HttpOutcome::ConnectionError || reply.status >= 500;
        if (isPassing && attempt < MaxRetries)
        {
            co_await FrameLoop::Current().Delay(RetryDelay(RetryBaseSeconds, attempt, chance->Value()), token,
                                                TimeKind::Real);
            continue;
        }
        if (reply.outcome == HttpOutcome::ConnectionError)
            throw std::runtime_error(reply.errorText.toStdString());
        // Reached at once by a refusal such as 404, and by a 5xx when the tries are used up. The
        // cut is made in bytes, before the decoding.
        throw ApiResponseException(reply.status, QString::fromUtf8(reply.body.left(500)));
    }
}
