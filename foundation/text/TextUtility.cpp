#include "foundation/text/TextUtility.h"

#include <algorithm>

QString TextUtility::GetColorRichText(const QString& text, const QString& color)
{
    return "<color=#" + color + '>' + text + "</color>";
}

QString TextUtility::GetColorRichText(const QString& text, const QColor& color)
{
    return GetColorRichText(text, color.name(QColor::HexRgb).mid(1).toUpper());
}

QString TextUtility::GetBoldRichText(const QString& text)
{
    return "<b>" + text + "</b>";
}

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
    const auto channel = [&](int index) {
        if (isShort)
            return index < digits.size() ? digits.mid(index, 1).toInt(nullptr, 16) * 17 : 255;
        return index * 2 < digits.size() ? digits.mid(index * 2, 2).toInt(nullptr, 16) : 255;
    };
    return QColor(channel(0), channel(1), channel(2), channel(3));
}

QColor ColorLegibilityExtensions::ToLegibleTextColor(const QColor& color)
{
    constexpr float enough = 0.35f;
    const float luminance = 0.299f * color.redF() + 0.587f * color.greenF() + 0.114f * color.blueF();
    if (luminance >= enough)
        return color;
    const float part = std::clamp((enough - luminance) / enough, 0.0f, 1.0f);
    const auto lighten = [part](float channel) { return std::min(channel + (1 - channel) * part, 1.0f); };
    return QColor::fromRgbF(lighten(color.redF()), lighten(color.greenF()), lighten(color.blueF()),
                            lighten(color.alphaF()));
}
