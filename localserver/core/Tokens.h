#pragma once

#include "localserver/core/Database.h"

/// Made at random when it is first asked for, and kept with the data.
class SecretKey
{
public:
    SecretKey(Database& data, const char* name);
    /// In base64url.
    QByteArray Sign(const QByteArray& text) const;
    bool HasSigned(const QByteArray& text, const QByteArray& signature) const;

private:
    QByteArray key;
};

/// Claims that only this server can have written: base64url(claims) "." base64url(signature).
class Tokens
{
public:
    explicit Tokens(Database& data) : key(data, "tokens") {}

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
            return FieldList(Field("uid", &C::uid), Field("usn", &C::usn), Field("exp", &C::exp), Field("use", &C::use),
                             Field("device", &C::device));
        }
    };
    QString Write(const Claims& claims) const;
    /// Nothing for a token that is forged, over, or meant for another use.
    std::optional<Claims> Read(const QString& token, const char* use, qint64 nowMs) const;

private:
    SecretKey key;
};
