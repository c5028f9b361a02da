#pragma once

#include "localserver/core/Procedures.h"
#include "localserver/core/Tokens.h"

/// Who may speak for which club: guests by their install, phones by a code.
class Accounts
{
public:
    struct Session
    {
        QString token;
        QString refreshToken;
    };
    /// Refused before there is a session; told by an HTTP status.
    struct NoSession : std::runtime_error
    {
        NoSession(int status, const char* why) : std::runtime_error(why), status(status) {}
        int status;
    };
    /// `kind`: "custom", "device" or "refresh".
    static Session Open(const QString& kind, Call& call);
    static bool Exists(Call& call);
    /// Test switches that need the data.
    static std::optional<Json> Switch(const QString& name, Call& call);
};
