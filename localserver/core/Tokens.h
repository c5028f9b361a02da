#pragma once

#include "localserver/core/Database.h"

/// Claims that only this server can have written: base64url(claims) "." base64url(signature).
class Tokens
{
public:
    explicit Tokens(Database& data);

    struct Claims
    {
        QString uid;
        QString usn;
        qint64 exp = 0;      // Unix seconds
        QString use;         // "auth" or "refresh"
        bool device = false; // the session began through a device link
        static constexpr auto Fields()
        {
            using C = Claims;
            return std::tuple(Field("uid", &C::uid), Field("usn", &C::usn), Field("exp", &C::exp),
                              Field("use", &C::use), Field("device", &C::device));
        }
    };
    QString Write(const Claims& claims) const;
    /// Nothing for a token that is forged, over, or meant for another use.
    std::optional<Claims> Read(const QString& token, const char* use, qint64 nowMs) const;

private:
    QByteArray Sign(const QByteArray& part) const;
    QByteArray key; // made at random on the first start
};
