/*
 * Turns hex colour text into a QColor, checking length and digits first so that the conversions
 * after them meet only hex.
 */
#include "engine/text/ParseColor.h"

#include <algorithm>

QColor ParseColor(const QString& text, const QColor& otherwise)
{
    QString digits = text.trimmed();
    if (digits.startsWith('#'))
        digits.remove(0, 1);
    const bool isShort = digits.size() == 3 || digits.size() == 4;
    if (!isShort && digits.size() != 6 && digits.size() != 8)
        return otherwise;
    const bool isHex = std::ranges::all_of(
        digits, [](QChar c) { return (c >= u'0' && c <= u'9') || (c.toLower() >= u'a' && c.toLower() <= u'f'); });
    if (!isHex)
        return otherwise;
    // A short digit times 17 stands doubled: "8" gives 136, as "88" would. Missing alpha gives
    // 255, opaque.
    const auto channel = [&](int index) {
        if (isShort)
            return index < digits.size() ? digits.mid(index, 1).toInt(nullptr, 16) * 17 : 255;
        return index * 2 < digits.size() ? digits.mid(index * 2, 2).toInt(nullptr, 16) : 255;
    };
    return QColor(channel(0), channel(1), channel(2), channel(3));
}
