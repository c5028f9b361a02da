/*
 * Wraps text in colour and bold tags by plain concatenation, and lightens colours too dark for
 * text.
 */
#include "foundation/text/TextUtility.h"

#include <algorithm>

QString TextUtility::GetColorRichText(const QString& text, const QString& color)
{
    return "<color=#" + color + '>' + text + "</color>";
}

QString TextUtility::GetColorRichText(const QString& text, const QColor& color)
{
    // `name` gives "#rrggbb"; the hash is cut because the string overload adds its own.
    return GetColorRichText(text, color.name(QColor::HexRgb).mid(1).toUpper());
}

QString TextUtility::GetBoldRichText(const QString& text)
{
    return "<b>" + text + "</b>";
}

QColor ColorLegibilityExtensions::ToLegibleTextColor(const QColor& color)
{
    constexpr float enough = 0.35f;
    const float luminance = 0.299f * color.redF() + 0.587f * color.greenF() + 0.114f * color.blueF();
    if (luminance >= enough)
        return color;
    // The darker the colour, the larger the step towards white: luminance 0.175 gives 0.5, which
    // lifts a channel of 0.2 to 0.6. Black becomes white.
    const float part = std::clamp((enough - luminance) / enough, 0.0f, 1.0f);
    const auto lighten = [part](float channel) { return std::min(channel + (1 - channel) * part, 1.0f); };
    return QColor::fromRgbF(lighten(color.redF()), lighten(color.greenF()), lighten(color.blueF()),
                            lighten(color.alphaF()));
}
