#pragma once

#include "engine/preferences/IPreferences.h"

#include <QDateTime>
#include <QString>

#include <memory>
#include <optional>

/// The right to speak for one account, for a time.
class GameServerSession
{
public:
    /// A token is renewed this long before it ends.
    static constexpr int REFRESH_GRACE_SECONDS = 600;

    QString AuthToken;
    QString RefreshToken; // may be empty
    QString UserId;
    QString Username; // may be empty
    QDateTime ExpireTime;
    QDateTime RefreshExpireTime;

    bool IsExpired() const { return Now() >= ExpireTime; }
    bool NeedsRefresh() const { return Now() >= ExpireTime.addSecs(-REFRESH_GRACE_SECONDS); }

private:
    static QDateTime Now();
};
using SessionPointer = std::shared_ptr<const GameServerSession>;

class ISessionStore
{
public:
    virtual ~ISessionStore() = default;
    /// Null when there is no session.
    virtual SessionPointer Load() = 0;
    virtual void Save(SessionPointer session) = 0;
    virtual void Clear() = 0;
};

/// Keeps the session over restarts, in the preferences, which only their owner can read.
class SessionStore : public ISessionStore
{
public:
    explicit SessionStore(IPreferences& preferences) : preferences(preferences) {}
    SessionPointer Load() override;
    void Save(SessionPointer session) override;
    void Clear() override;

private:
    SessionPointer Read() const;

    IPreferences& preferences;
    SessionPointer cached;
    bool loaded = false;
};
