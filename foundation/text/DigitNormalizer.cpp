/*
 * Rewrites Persian and Arabic-Indic digits as ASCII ones, and can drop everything else.
 */
#include "foundation/text/DigitNormalizer.h"

QString DigitNormalizer::ToAsciiDigits(const QString& input)
{
    QString result = input;
    for (QChar& c : result)
    {
        // U+06F5 lies 5 above U+06F0 and becomes '5'; characters outside both ranges stay as they
        // are.
        const char16_t unit = c.unicode();
        for (const char16_t zero : {u'\u06F0', u'\u0660'})
            if (unit >= zero && unit <= zero + 9)
                c = QChar(char16_t(u'0' + (unit - zero)));
    }
    return result;
}

QString DigitNormalizer::DigitsOnly(const QString& input)
{
    QString digits;
    for (const QChar c : ToAsciiDigits(input))
        if (IsAsciiDigit(c))
            digits += c;
    return digits;
}
