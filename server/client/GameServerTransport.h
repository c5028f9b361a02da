#pragma once

#include "engine/http/IHttp.h"
#include "engine/json/Json.h"
#include "engine/random/Random.h"
#include "server/client/GameServerEndpoint.h"
#include "server/session/GameServerSession.h"

#include <map>

/// The server did not answer in time. Nobody gave up; the caller goes on.
struct RequestTimedOut : Cancelled
{
    const char* what() const noexcept override { return "Request timed out."; }
};

/// How the game speaks with its server: sign-in, refresh and remote procedures over HTTP. Throws `ApiResponseException`
/// for an answer with an error status and `std::runtime_error` when there is none. `localserver/README.md` has the form
/// on the wire.
class GameServerTransport
{
public:
    static constexpr double TimeoutSec = 10;
    static constexpr double RetryBaseSeconds = 0.3;
    static constexpr int MaxRetries = 2;
    static constexpr qint64 MaxBytes = 4 << 20; // of an answer
    static constexpr int MaxDepth = 64;

    GameServerTransport(IHttp& http, const GameServerEndpoint& endpoint, const IBundleVersionProvider& version,
                        IRandom& random);

    /// Reads user, name and expiry out of the tokens. Throws on a token that cannot be read.
    static SessionPointer RestoreSession(const QString& authToken, const QString& refreshToken);

    Task<SessionPointer> AuthenticateCustomAsync(QString id, bool create, QString username,
                                                 std::map<QString, QString> vars, CancellationToken token);
    Task<SessionPointer> AuthenticateDeviceAsync(QString id, bool create, QString username, CancellationToken token);
    /// "email", "apple" or "google", with what that kind asks for.
    Task<SessionPointer> AuthenticateAsync(QString kind, Json request, CancellationToken token);
    Task<SessionPointer> RefreshSessionAsync(QString refreshToken, CancellationToken token);
    Task<QByteArray> RpcAsync(QString authToken, QString rpcId, QByteArray payload, CancellationToken token,
                              QByteArray requestId = {});
    /// What the server offers besides remote procedures.
    Task<Json> AskAsync(QString authToken, QString operation, Json request, CancellationToken token);

private:
    struct Authority
    {
        QByteArray header;
        QByteArray value;
    };
    Task<SessionPointer> SignInAsync(QString path, Json body, CancellationToken token);
    Task<QByteArray> PostAsync(QString path, QByteArray body, Authority authority, CancellationToken token,
                               QByteArray requestId = {});

    IHttp& http;
    GameServerEndpoint endpoint;
    QueryVersionTagger tagger;
    IRandom& random;
};

QByteArray NewRequestId();

/// After an outage all phones would otherwise come back in the same instant.
double RetryDelay(double firstDelay, int attempt, double chance);
