#include "engine/elements/TextElement.h"

#include <QRegularExpression>

void TextElement::SetText(const QString& value)
{
    if (text == value)
        return;
    text = value;
    Q_EMIT textChanged();
}

void TextElement::SetColor(const QColor& value)
{
    if (color == value)
        return;
    color = value;
    Q_EMIT colorChanged();
}

QString TextElement::ShownText() const
{
    if (!markup)
        return text;
    // The game writes <color=#RRGGBB>; the renderer knows it as a font's colour.
    static const QRegularExpression opening(QStringLiteral("<color=(#?[0-9A-Fa-f]{3,8})>"));
    return QString(text)
        .replace(opening, QStringLiteral("<font color=\"\\1\">"))
        .replace(QStringLiteral("</color>"), QStringLiteral("</font>"))
        .replace('\n', QStringLiteral("<br>"));
}
