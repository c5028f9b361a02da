/*
 * Issues and checks signed tokens, with an HMAC-SHA256 key that lives in the database. Write signs
 * the encoded claims, not the raw JSON, and Read checks that signature before it decodes or parses
 * anything. Only then do the use and the expiry count.
 */
#include "localserver/core/Tokens.h"

#include <QCryptographicHash>
#include <QMessageAuthenticationCode>
#include <QRandomGenerator>

namespace {
constexpr auto form = QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals;

/// Takes as long for a near miss as for a wild guess.
bool IsSame(const QByteArray& a, const QByteArray& b)
{
    if (a.size() != b.size())
        return false;
    // Gathers the differing bits of all bytes without leaving the loop early; a single one makes
    // the result nonzero.
    char difference = 0;
    for (int i = 0; i < a.size(); ++i)
        difference |= char(a[i] ^ b[i]);
    return difference == 0;
}
}

SecretKey::SecretKey(Database& data, const char* name)
{
    data.Define(QStringLiteral("CREATE TABLE IF NOT EXISTS secrets (name TEXT PRIMARY KEY, value TEXT NOT NULL)"));
    std::optional<Row> known = data.First("SELECT value FROM secrets WHERE name = ?", name);
    // Only the first start makes a key. Later ones read the same row, so tokens written before a
    // restart still verify.
    if (!known)
    {
        QByteArray made(32, 0);
        // Fills the 32 bytes as eight 32-bit numbers, so the size must stay a multiple of four.
        QRandomGenerator::system()->generate(reinterpret_cast<quint32*>(made.data()),
                                             reinterpret_cast<quint32*>(made.data() + made.size()));
        data.Run("INSERT INTO secrets VALUES (?, ?)", name, QString::fromLatin1(made.toHex()));
        known = data.First("SELECT value FROM secrets WHERE name = ?", name);
    }
    key = QByteArray::fromHex(known->Text("value").toLatin1());
}

QByteArray SecretKey::Sign(const QByteArray& text) const
{
    return QMessageAuthenticationCode::hash(text, key, QCryptographicHash::Sha256).toBase64(form);
}

bool SecretKey::HasSigned(const QByteArray& text, const QByteArray& signature) const
{
    return IsSame(signature, Sign(text));
}

QString Tokens::Write(const Claims& claims) const
{
    const QByteArray part = WriteJson(Json(claims)).toBase64(form);
    return QString::fromLatin1(part + '.' + key.Sign(part));
}

std::optional<Tokens::Claims> Tokens::Read(const QString& token, const char* use, qint64 nowMs) const
{
    const QByteArray text = token.toUtf8();
    const int point = int(text.indexOf('.'));
    // The first point is the right place to split, since base64url has no point in its alphabet.
    if (point < 0 || !key.HasSigned(text.left(point), text.mid(point + 1)))
        return {};
    const Claims claims = ParseJson(QByteArray::fromBase64(text.left(point), form)).get<Claims>();
    // Seconds against milliseconds: a token with exp 100 is refused from nowMs 100000 on.
    if (claims.use != QString::fromLatin1(use) || claims.exp * 1000 <= nowMs)
        return {};
    return claims;
}
