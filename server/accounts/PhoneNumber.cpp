#include "server/accounts/PhoneNumber.h"

#include "foundation/text/DigitNormalizer.h"
#include "foundation/time/UnixTime.h"

#include <algorithm>

namespace {
const QString countryCode = QStringLiteral("+98");
const QString phoneKey = QStringLiteral("tolvar.otp.phone");
const QString timestampKey = QStringLiteral("tolvar.otp.timestamp");
const QString ttlKey = QStringLiteral("tolvar.otp.ttl");
const QString cooldownKey = QStringLiteral("tolvar.otp.cooldown");
constexpr int ttlFallbackSeconds = 300;
constexpr int cooldownFallbackSeconds = 60;

// Stored as ticks of 100 ns since the year 1, as earlier versions of the game did.
constexpr qint64 ticksPerMs = 10000;
constexpr qint64 ticksAtUnixStart = 621355968000000000;
}

Result<PhoneNumber> PhoneNumberParser::Parse(const QString& input) const
{
    QString digits = DigitNormalizer::ToAsciiDigits(input.trimmed());
    if (digits.startsWith(countryCode))
        digits.replace(0, countryCode.size(), QStringLiteral("0"));
    if (!std::ranges::all_of(digits, DigitNormalizer::IsAsciiDigit))
        return Result<PhoneNumber>::Fail(GameServerError::Client(QStringLiteral("client.validation.phone_digits")));
    if (digits.size() == 10 && digits.startsWith('9'))
        digits.prepend('0');
    if (digits.size() != 11 || !digits.startsWith(QStringLiteral("09")))
        return Result<PhoneNumber>::Fail(GameServerError::Client(QStringLiteral("client.validation.phone_format")));
    return Result<PhoneNumber>::Ok({digits, countryCode + digits.mid(1)});
}

QString PhoneNumberParser::Mask(const QString& phone)
{
    return QStringLiteral("***") + (phone.size() > 4 ? phone.right(4) : QString());
}

void OtpSessionStore::Start(const PhoneNumber& phone, const OtpInfo& info)
{
    preferences.SetString(phoneKey, phone.National);
    preferences.SetString(timestampKey, QString::number(UnixTime::NowMs() * ticksPerMs + ticksAtUnixStart));
    preferences.SetInt(ttlKey, info.OtpTtlSeconds < 1 ? ttlFallbackSeconds : info.OtpTtlSeconds);
    preferences.SetInt(cooldownKey, info.CooldownSeconds < 1 ? cooldownFallbackSeconds : info.CooldownSeconds);
    preferences.Save();
}

std::optional<PhoneNumber> OtpSessionStore::Phone() const
{
    const Result<PhoneNumber> parsed = parser.Parse(preferences.GetString(phoneKey));
    return parsed.IsSuccess() ? std::optional(parsed.Value()) : std::nullopt;
}

double OtpSessionStore::CodeRemaining() const
{
    return Remaining(ttlKey, ttlFallbackSeconds);
}

double OtpSessionStore::ResendRemaining() const
{
    return Remaining(cooldownKey, cooldownFallbackSeconds);
}

double OtpSessionStore::Remaining(const QString& key, int fallback) const
{
    bool isNumber = false;
    const qint64 ticks = preferences.GetString(timestampKey).toLongLong(&isNumber);
    if (!isNumber)
        return 0;
    const qint64 sentAtMs = (ticks - ticksAtUnixStart) / ticksPerMs;
    const double total = preferences.GetInt(key, fallback);
    // A clock that was set back must not lock the player out for longer than was agreed.
    return std::clamp(total - double(UnixTime::NowMs() - sentAtMs) / 1000, 0.0, total);
}

void OtpSessionStore::Clear()
{
    for (const QString& key : {phoneKey, timestampKey, ttlKey, cooldownKey})
        preferences.DeleteKey(key);
    preferences.Save();
}
