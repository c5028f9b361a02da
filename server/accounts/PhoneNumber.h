#pragma once

#include "engine/json/Json.h"
#include "engine/preferences/IPreferences.h"
#include "server/errors/Result.h"

#include <QString>

#include <optional>

/// An Iranian mobile number in its two written forms. Only the parser makes one.
struct PhoneNumber
{
    QString National; // 09121234567
    QString E164;     // +989121234567
    friend bool operator==(const PhoneNumber&, const PhoneNumber&) = default;
};

class PhoneNumberParser
{
public:
    /// Whatever a player types: "09…", "9…" or "+989…", in three alphabets of digits.
    Result<PhoneNumber> Parse(const QString& input) const;
    /// For log lines: the last four characters at most.
    static QString Mask(const QString& phone);
};

struct OtpInfo
{
    int OtpTtlSeconds = 0;
    int CooldownSeconds = 0;
    static constexpr auto Fields()
    {
        return FieldList(Field("otpTtlSeconds", &OtpInfo::OtpTtlSeconds),
                         Field("cooldownSeconds", &OtpInfo::CooldownSeconds));
    }
};

/// Remembers on the device that a code is on its way, so that a player who comes back finds the same countdown.
class OtpSessionStore
{
public:
    OtpSessionStore(IPreferences& preferences, const PhoneNumberParser& parser)
        : preferences(preferences), parser(parser)
    {
    }

    void Start(const PhoneNumber& phone, const OtpInfo& info);
    std::optional<PhoneNumber> Phone() const;
    /// Seconds; never negative.
    double CodeRemaining() const;
    /// Until another code may be asked for. Never longer than its whole pause, whatever the device's clock did.
    double ResendRemaining() const;
    void Clear();

private:
    double Remaining(const QString& key, int fallback) const;
    IPreferences& preferences;
    const PhoneNumberParser& parser;
};
