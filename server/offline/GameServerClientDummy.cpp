/*
 * Makes up the replies that depend on what the caller passed in. The sign-ins and the refresh all
 * end in SignIn, which hands MakeSession to AfterShortWait; account, procedure, leaderboard and
 * group replies are built in the same way from copies of the arguments. No call leaves anything
 * behind for a later one, so continuity exists only in the session that the caller holds.
 */
#include "server/offline/GameServerClientDummy.h"

#include "foundation/time/UnixTime.h"
#include "server/offline/ShortWait.h"

#include <QUuid>

namespace {
// The mark is followed by 32 hexadecimal digits without braces or hyphens, new on each call.
QString NewToken(const char* mark)
{
    return QString::fromLatin1(mark) + QUuid::createUuid().toString(QUuid::Id128);
}

// The user id is random, so signing in twice with one name gives two different users.
SessionPointer MakeSession(const QString& username)
{
    // Read once, so that both expiry times count from the same moment.
    const QDateTime now = UnixTime::FromUnixMs(UnixTime::NowMs());
    auto session = std::make_shared<GameServerSession>();
    session->AuthToken = NewToken("no-server.a");
    session->RefreshToken = NewToken("no-server.next");
    session->UserId = QUuid::createUuid().toString(QUuid::WithoutBraces);
    session->Username = username;
    // 24 * 3600 is 86400 seconds, one day; the refresh token lasts thirty.
    session->ExpireTime = now.addSecs(24 * 3600);
    session->RefreshExpireTime = now.addDays(30);
    return session;
}

// The lambda owns a copy of the name, and the session's times count from when it runs, not from
// the request.
Task<SessionPointer> SignIn(QString username, CancellationToken token)
{
    return AfterShortWait(std::move(token), [username] { return MakeSession(username); });
}

/// What was not given is replaced; an empty text was given.
QString Given(const QString& text, const QString& otherwise)
{
    return text.isNull() ? otherwise : text;
}
}

// Both tokens are ignored, and the session returned carries new ones. It comes at once, without
// the wait of the sign-ins.
SessionPointer GameServerClientDummy::SessionFromToken(const QString&, const QString&)
{
    return MakeSession(QStringLiteral("restored_user"));
}

Task<SessionPointer> GameServerClientDummy::AuthenticateDeviceAsync(QString, bool, QString username,
                                                                    CancellationToken token)
{
    // A username left out is null and becomes "guest"; an empty one stays empty.
    return SignIn(Given(username, QStringLiteral("guest")), token);
}

Task<SessionPointer> GameServerClientDummy::AuthenticateEmailAsync(QString email, QString, bool,
                                                                   CancellationToken token)
{
    // Takes what precedes the first '@'. Text without one becomes the name whole.
    return SignIn(email.section('@', 0, 0), token);
}

Task<SessionPointer> GameServerClientDummy::AuthenticateCustomAsync(QString id, bool, QString username,
                                                                    std::map<QString, QString>, CancellationToken token)
{
    // Without a username, the id itself serves as the name.
    return SignIn(Given(username, id), token);
}

Task<SessionPointer> GameServerClientDummy::AuthenticateAppleAsync(QString, bool, CancellationToken token)
{
    return SignIn(QStringLiteral("apple_user"), token);
}

Task<SessionPointer> GameServerClientDummy::AuthenticateGoogleAsync(QString, bool, CancellationToken token)
{
    return SignIn(QStringLiteral("google_user"), token);
}

// Only the name carries over: user id, tokens and expiry times are new. The session is read right
// here, so it must not be null.
Task<SessionPointer> GameServerClientDummy::RefreshSessionAsync(SessionPointer session, CancellationToken token)
{
    return SignIn(session->Username, token);
}

Task<AccountData> GameServerClientDummy::GetAccountAsync(SessionPointer session, CancellationToken token)
{
    // The captured pointer keeps the session alive until the reply is built, and its fields are
    // read only then.
    return AfterShortWait(token, [session] {
        return AccountData{.UserId = session->UserId, .Username = session->Username, .DisplayName = session->Username};
    });
}

Task<RpcResponse> GameServerClientDummy::RpcAsync(SessionPointer, QString rpcId, QByteArray payload,
                                                  CancellationToken token, QByteArray)
{
    return AfterShortWait(token, [rpcId, payload] {
        // A null payload is answered with "{}", so that a caller who sent nothing still gets a
        // JSON object to parse. An empty payload that isn't null comes back empty.
        return RpcResponse{rpcId, payload.isNull() ? QByteArray("{}") : payload};
    });
}

Task<LeaderboardRecord> GameServerClientDummy::WriteLeaderboardRecordAsync(SessionPointer session,
                                                                           QString leaderboardId, qint64 score,
                                                                           qint64 subscore, CancellationToken token)
{
    // Everything is captured by value, since the arguments may be gone when the lambda runs. The
    // owner is read from the session, which must not be null.
    return AfterShortWait(token, [=] {
        return LeaderboardRecord{
            .LeaderboardId = leaderboardId, .OwnerId = session->UserId, .Score = score, .Subscore = subscore};
    });
}

Task<Group> GameServerClientDummy::CreateGroupAsync(SessionPointer, QString name, QString description, int maxCount,
                                                    bool open, CancellationToken token)
{
    return AfterShortWait(token, [=] {
        // Each call gives a new id, even for a name used before.
        return Group{.Id = QUuid::createUuid().toString(QUuid::WithoutBraces),
                     .Name = name,
                     .Description = description,
                     .MaxCount = maxCount,
                     .Open = open};
    });
}
