/*
 * Signs in guests and phones. Accounts::Open turns a custom id, a linked device or a refresh token
 * into a new pair of tokens. A phone takes three calls: RequestOtp stores the digest of a code,
 * VerifyOtp trades the right code for a verification token, and Login or UpgradeGuest uses that
 * token up. The calls share the codes and verifications tables and measure every time limit
 * against call.nowMs.
 */
#include "localserver/accounts/Accounts.h"

#include "localserver/core/ServerSettings.h"

#include <QCryptographicHash>
#include <QRandomGenerator>
#include <QRegularExpression>
#include <QUuid>

#include <cstdio>

namespace {
constexpr int codeLength = 4;
constexpr int maxAttempts = 5;
constexpr qint64 verificationLifeMs = 3600 * 1000;

// Codes and verification tokens are stored only in this form. Callers put the phone before a code,
// so that the same code for two phones gives two digests.
QString Digest(const QString& secret)
{
    return QString::fromLatin1(QCryptographicHash::hash(secret.toUtf8(), QCryptographicHash::Sha256).toHex());
}

// The account must already have a row, as its name goes into the token. The end of life is in
// seconds, while the tables here count in milliseconds.
QString WriteToken(Call& call, const QString& account, const char* use, qint64 lifeSeconds, bool device)
{
    const Row row = *call.data.First("SELECT name FROM accounts WHERE id = ?", account);
    return call.tokens.Write(
        {account, row.Text("name"), call.nowMs / 1000 + lifeSeconds, QString::fromLatin1(use), device});
}

// Each token carries its use, which Open names when it reads a refresh token, and the device mark,
// which thus lasts through later refreshes.
Accounts::Session SessionFor(Call& call, const QString& account, bool device)
{
    return {WriteToken(call, account, "auth", call.settings.authTokenSeconds, device),
            WriteToken(call, account, "refresh", call.settings.refreshTokenSeconds, device)};
}

// The number comes from an AUTOINCREMENT table of its own, so none is given out twice. Number 1
// makes the id u-1001 and the name player1001.
QString CreateAccount(Call& call)
{
    call.data.Run("INSERT INTO account_numbers DEFAULT VALUES");
    const QString id = QStringLiteral("u-%1").arg(1000 + call.data.LastId());
    call.data.Run("INSERT INTO accounts (id, name, createdAt) VALUES (?, ?, ?)", id, "player" + id.mid(2), call.nowMs);
    // The features must act for the new account and not for the caller, so they get a Call with
    // the new id. Its row is written by now.
    Call own{call.data, call.settings, call.random, call.nowMs, id, call.request, call.address, call.tokens};
    for (const Feature::Parts& feature : Feature::All())
        if (feature.onNewAccount)
            feature.onNewAccount(own);
    return id;
}

// The phone procedures read the number through this check, and the string it returns is the key in
// codes, verifications and accounts.
QString PhoneOf(Call& call)
{
    static const QRegularExpression form(QStringLiteral("^\\+989\\d{9}$"));
    const QString phone = call.Get<QString>("phone");
    if (!form.match(phone).hasMatch())
        throw Refusal("VALIDATION_ERROR", "auth.phone_invalid");
    return phone;
}

// The account type is not stored: an account without a phone is a guest. The row is read here, so
// a new phone must be written before this is called.
Json LoginReply(Call& call, const QString& account, bool deviceLinked)
{
    const Row row = *call.data.First("SELECT phone FROM accounts WHERE id = ?", account);
    const bool isRegistered = !row.IsNull("phone");
    return {{"userId", account},
            {"token", WriteToken(call, account, "auth", call.settings.authTokenSeconds, deviceLinked)},
            {"accountType", isRegistered ? "registered" : "guest"},
            {"phone", isRegistered ? row.Text("phone") : QString()},
            {"deviceLinked", deviceLinked}};
}

Json RequestOtp(Call& call)
{
    const QString phone = PhoneOf(call);
    // A code from the future was sent before the clock was set back.
    if (const auto sent =
            call.data.First("SELECT sentAt FROM codes WHERE phone = ? AND sentAt <= ?", phone, call.nowMs))
    {
        // Milliseconds, told to the player as whole seconds rounded up: 1500 left become 2, so
        // that nobody is sent back too early.
        const qint64 left = sent->Number("sentAt") + call.settings.otpCooldownSeconds * 1000 - call.nowMs;
        if (left > 0)
            throw Refusal("RESOURCE_EXHAUSTED", "auth.otp_cooldown", {{"seconds", (left + 999) / 1000}});
    }
    // Filled up with zeros on the left: 42 becomes 0042.
    const QString code =
        QStringLiteral("%1").arg(QRandomGenerator::system()->bounded(10000), codeLength, 10, QLatin1Char('0'));
    // The phone is the key, so a new code puts an end to the old one and to its count of attempts.
    call.data.Run("INSERT OR REPLACE INTO codes (phone, code, sentAt, attempts) VALUES (?, ?, ?, 0)", phone,
                  Digest(phone + code), call.nowMs);
    // There is no telephone here: whoever runs the server reads the code from its console.
    std::printf("[server] The code for %s is %s\n", qPrintable(phone), qPrintable(code));
    // Output to a pipe or a file is buffered, and the code would show up late.
    std::fflush(stdout);
    return {{"otpTtlSeconds", call.settings.otpTtlSeconds}, {"cooldownSeconds", call.settings.otpCooldownSeconds}};
}

/// A number can be attached, and the connection lost before the club is founded. There is nothing to come back to then,
/// and who verifies the number again founds a club.
bool LeadsToAClub(Call& call, const QString& phone)
{
    return call.data
        .First("SELECT 1 FROM accounts JOIN clubs ON clubs.account = accounts.id WHERE phone = ? AND clubs.name <> ''",
               phone)
        .has_value();
}

Json VerifyOtp(Call& call)
{
    const QString phone = PhoneOf(call);
    const auto pending =
        call.data.First("SELECT code, sentAt, attempts FROM codes WHERE phone = ? AND sentAt <= ?", phone, call.nowMs);
    // An empty code is one that was used up below. A code is too old from the very millisecond in
    // which its time is over.
    if (!pending || pending->Text("code").isEmpty() ||
        pending->Number("sentAt") + call.settings.otpTtlSeconds * 1000 <= call.nowMs)
        throw Refusal("VALIDATION_ERROR", "auth.otp_expired");
    // Asked before the code is compared: after five misses even the right one is refused, until
    // another is requested.
    if (pending->Number("attempts") >= maxAttempts)
        throw Refusal("RESOURCE_EXHAUSTED", "auth.otp_max_attempts");
    if (pending->Text("code") != Digest(phone + call.Get<QString>("code")))
    {
        // The count must stay, or a robot could guess for ever.
        call.data.Run("UPDATE codes SET attempts = attempts + 1 WHERE phone = ?", phone);
        // The row was read before the update, so this miss is added here. At the fifth one it
        // still says 4, and the player hears at once that no attempt is left.
        const bool isLast = pending->Number("attempts") + 1 >= maxAttempts;
        throw Refusal(isLast ? "RESOURCE_EXHAUSTED" : "VALIDATION_ERROR",
                      isLast ? "auth.otp_max_attempts" : "auth.otp_incorrect", Json::object(), true);
    }
    // Used up, but the pause before the next one goes on.
    call.data.Run("UPDATE codes SET code = '' WHERE phone = ?", phone);
    // Two UUIDs without dashes, 64 hexadecimal digits. The table gets the digest; the token itself
    // goes out only in the reply.
    const QString token = QUuid::createUuid().toString(QUuid::Id128) + QUuid::createUuid().toString(QUuid::Id128);
    call.data.Run("INSERT OR REPLACE INTO verifications (account, phone, token, until) VALUES (?, ?, ?, ?)",
                  call.account, phone, Digest(token), call.nowMs + verificationLifeMs);
    return {{"verificationToken", token}, {"isExistingUser", LeadsToAClub(call, phone)}};
}

/// A token counts for this phone, from this caller, once.
void UseVerification(Call& call, const QString& phone)
{
    const QString token = call.Get<QString>("verificationToken", QString());
    const auto known =
        call.data.First("SELECT 1 FROM verifications WHERE account = ? AND phone = ? AND token = ? AND until > ?",
                        call.account, phone, Digest(token), call.nowMs);
    // A call without a token reads as an empty string and is refused whatever the table holds.
    if (token.isEmpty() || !known)
        throw Refusal("PERMISSION_DENIED", "auth.verification_required");
    call.data.Run("DELETE FROM verifications WHERE account = ? AND phone = ?", call.account, phone);
}

Json Login(Call& call)
{
    const QString phone = PhoneOf(call);
    UseVerification(call, phone);
    // Looked up after the verification, so only a caller who has proved the number learns whether
    // it is registered.
    const auto owner = call.data.First("SELECT id FROM accounts WHERE phone = ?", phone);
    if (!owner)
        throw Refusal("NOT_FOUND", "auth.phone_not_registered");
    const QString deviceId = call.Get<QString>("deviceId", QString());
    // A device leads to one account at a time: logging in to another one moves the link. Open
    // finds it again under "device".
    if (!deviceId.isEmpty())
        call.data.Run("INSERT OR REPLACE INTO device_links (device, account) VALUES (?, ?)", deviceId,
                      owner->Text("id"));
    return LoginReply(call, owner->Text("id"), !deviceId.isEmpty());
}

Json UpgradeGuest(Call& call)
{
    const QString phone = PhoneOf(call);
    UseVerification(call, phone); // A refusal below undoes this, so that the player can ask again.
    if (const auto owner = call.data.First("SELECT id FROM accounts WHERE phone = ? AND id <> ?", phone, call.account))
    {
        // An owner without a club gives up the number unasked; one with a club only if the caller
        // sends replaceExisting.
        if (LeadsToAClub(call, phone) && !call.Get<bool>("replaceExisting", false))
            throw Refusal("CONFLICT", "auth.phone_conflict");
        // The phone column is UNIQUE, so the old owner must lose the number before the caller can
        // take it. That account stays, as a guest.
        call.data.Run("UPDATE accounts SET phone = NULL WHERE id = ?", owner->Text("id"));
    }
    call.data.Run("UPDATE accounts SET phone = ? WHERE id = ?", phone, call.account);
    return LoginReply(call, call.account, false);
}

// Gives a new auth token to a caller who already has a session; a refresh token is exchanged in
// Open instead.
Json RefreshToken(Call& call)
{
    return LoginReply(call, call.account, call.isByDeviceLink);
}

const Feature accounts{{
    .schema = "CREATE TABLE IF NOT EXISTS account_numbers (number INTEGER PRIMARY KEY AUTOINCREMENT);"
              "CREATE TABLE IF NOT EXISTS accounts (id TEXT PRIMARY KEY, name TEXT NOT NULL, phone TEXT UNIQUE, "
              "createdAt INTEGER);"
              "CREATE TABLE IF NOT EXISTS custom_ids (id TEXT PRIMARY KEY, account TEXT NOT NULL, vars TEXT);"
              "CREATE TABLE IF NOT EXISTS device_links (device TEXT PRIMARY KEY, account TEXT NOT NULL);"
              "CREATE TABLE IF NOT EXISTS codes (phone TEXT PRIMARY KEY, code TEXT, sentAt INTEGER, attempts INTEGER);"
              "CREATE TABLE IF NOT EXISTS verifications (account TEXT, phone TEXT, token TEXT, until INTEGER, "
              "PRIMARY KEY (account, phone))",
    .order = 0,
    .procedures = {{"auth_request_otp", RequestOtp},
                   {"auth_verify_otp", VerifyOtp},
                   {"auth_login", Login},
                   {"auth_upgrade_guest", UpgradeGuest},
                   {"auth_refresh_token", RefreshToken}},
}};
}

Accounts::Session Accounts::Open(const QString& kind, Call& call)
{
    if (kind == "custom")
    {
        const QString id = call.Get<QString>("id");
        if (id.size() < 8 || id.size() > 128)
            throw NoSession(400, "an id has 8 to 128 characters");
        if (const auto known = call.data.First("SELECT account FROM custom_ids WHERE id = ?", id))
            return SessionFor(call, known->Text("account"), false);
        if (!call.Get<bool>("create", true))
            throw NoSession(404, "unknown id");
        // Only the first visit creates an account and stores vars; a known id has returned above.
        const QString account = CreateAccount(call);
        call.data.Run("INSERT INTO custom_ids VALUES (?, ?, ?)", id, account, call.request.value("vars", Json()));
        return SessionFor(call, account, false);
    }
    if (kind == "device")
    {
        // A device never creates an account here; the link has to come from an earlier Login.
        const auto link = call.data.First("SELECT account FROM device_links WHERE device = ?", call.Get<QString>("id"));
        if (!link)
            throw NoSession(404, "this device is linked to no account");
        return SessionFor(call, link->Text("account"), true);
    }
    if (kind == "refresh")
    {
        // A token can outlive its account, and WriteToken needs the account's row, so both are
        // checked.
        const auto claims = call.tokens.Read(call.Get<QString>("refreshToken"), "refresh", call.nowMs);
        if (!claims || !call.data.First("SELECT 1 FROM accounts WHERE id = ?", claims->uid))
            throw NoSession(401, "the refresh token does not hold");
        return SessionFor(call, claims->uid, claims->device);
    }
    throw NoSession(404, "no such way in");
}

bool Accounts::Exists(Call& call)
{
    return call.data.First("SELECT 1 FROM accounts WHERE id = ?", call.account).has_value();
}

std::optional<Json> Accounts::Switch(const QString& name, Call& call)
{
    // An empty result says that the name is no switch of this class.
    if (name != "unlink")
        return {};
    call.data.Run("DELETE FROM device_links WHERE device = ?", call.Get<QString>("deviceId"));
    return Json{{"removed", call.data.Changed()}};
}
