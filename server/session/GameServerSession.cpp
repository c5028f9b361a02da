/*
 * Keeps one session in the preferences and a copy of it in memory. Load reads the preferences
 * once, through Read, and then answers from the copy; Save and Clear change the preferences first
 * and the copy after. Both times are stored as UTC text, written by RoundTrip and read back by
 * FromRoundTrip.
 */
#include "server/session/GameServerSession.h"

#include "foundation/time/UnixTime.h"

#include <QRegularExpression>

namespace {
const QString keyAuth = QStringLiteral("gameserver_auth_token");
const QString keyRefresh = QStringLiteral("gameserver_refresh_token");
const QString keyUserId = QStringLiteral("gameserver_user_id");
const QString keyUsername = QStringLiteral("gameserver_username");
const QString keyExpire = QStringLiteral("gameserver_expire_time");
const QString keyRefreshExpire = QStringLiteral("gameserver_refresh_expire_time");

/// 2026-01-02T03:04:05.6780000+00:00, as stored by every version of the game.
QString RoundTrip(const QDateTime& time)
{
    // The format gives three digits of fraction and the fixed text four zeros, so 678 ms becomes
    // .6780000. The offset is fixed text too, which holds only because toUTC comes first.
    return time.toUTC().toString(QStringLiteral("yyyy-MM-ddTHH:mm:ss.zzz")) + QStringLiteral("0000+00:00");
}

QDateTime FromRoundTrip(const QString& text)
{
    // Qt reads milliseconds, no finer parts.
    static const QRegularExpression finer(QStringLiteral("(\\.\\d{3})\\d+"));
    // Cuts .6780000+00:00 to .678+00:00 before parsing. Unreadable text gives an invalid time,
    // which Read tests for.
    return QDateTime::fromString(QString(text).replace(finer, QStringLiteral("\\1")), Qt::ISODateWithMs).toUTC();
}
}

QDateTime GameServerSession::Now()
{
    return UnixTime::FromUnixMs(UnixTime::NowMs());
}

SessionPointer SessionStore::Load()
{
    // The flag is set whatever Read finds, so a null result is remembered as well.
    if (!std::exchange(loaded, true))
        cached = Read();
    return cached;
}

SessionPointer SessionStore::Read() const
{
    GameServerSession session;
    session.AuthToken = preferences.GetString(keyAuth);
    session.ExpireTime = FromRoundTrip(preferences.GetString(keyExpire));
    // A token and a readable end are required. An end in the past still gives a session; IsExpired
    // is the caller's question.
    if (session.AuthToken.isEmpty() || !session.ExpireTime.isValid())
        return nullptr;
    session.RefreshToken = preferences.GetString(keyRefresh);
    session.UserId = preferences.GetString(keyUserId);
    session.Username = preferences.GetString(keyUsername);
    session.RefreshExpireTime = FromRoundTrip(preferences.GetString(keyRefreshExpire));
    if (!session.RefreshExpireTime.isValid())
        session.RefreshExpireTime = UnixTime::FromUnixMs(0); // unreadable counts as over
    return std::make_shared<GameServerSession>(session);
}

void SessionStore::Save(SessionPointer session)
{
    // The session must not be null. It is moved into the copy only after its fields have been
    // written.
    preferences.SetString(keyAuth, session->AuthToken);
    preferences.SetString(keyRefresh, session->RefreshToken);
    preferences.SetString(keyUserId, session->UserId);
    preferences.SetString(keyUsername, session->Username);
    preferences.SetString(keyExpire, RoundTrip(session->ExpireTime));
    preferences.SetString(keyRefreshExpire, RoundTrip(session->RefreshExpireTime));
    preferences.Save();
    cached = std::move(session);
    loaded = true;
}

void SessionStore::Clear()
{
    for (const QString& key : {keyAuth, keyRefresh, keyUserId, keyUsername, keyExpire, keyRefreshExpire})
        preferences.DeleteKey(key);
    preferences.Save();
    cached = nullptr;
    // Makes the next Load return null without reading the preferences.
    loaded = true;
}
