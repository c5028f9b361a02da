#pragma once

#include <QString>

/// Persian keyboards type ۰۹۱۲ or ٠٩١٢ where the server expects 0912.
class DigitNormalizer
{
public:
    static QString ToAsciiDigits(const QString& input);
    /// Only the digits, in their order.
    static QString DigitsOnly(const QString& input);
    static bool IsAsciiDigit(QChar c) { return c >= u'0' && c <= u'9'; }
};
