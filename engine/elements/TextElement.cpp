/*
 * Keeps a text and its colour and turns the text's own markup into the rich text tags that Qt
 * draws. The setters signal only a real change, so a binding that writes the same value back stops
 * there.
 */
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
    static const QRegularExpression color(QStringLiteral("<color=(#?[0-9A-Fa-f]{3,8})>"));
    static const QRegularExpression anySize(QStringLiteral("<size=([0-9]+)(%?)>"));
    QString shown = text;
    shown.replace(color, QStringLiteral("<font color=\"\\1\">"))
        .replace(QStringLiteral("</color>"), QStringLiteral("</font>"))
        .replace('\n', QStringLiteral("<br>"));
    // Each pass rewrites the first size tag left, and what takes its place no longer matches, so
    // the loop ends. With size 40, a tag of 62% gives 40 * 62 / 100 = 24 pixels.
    for (auto found = anySize.match(shown); found.hasMatch(); found = anySize.match(shown))
    {
        const int number = found.captured(1).toInt();
        const int pixels = found.captured(2).isEmpty() ? number : size * number / 100;
        shown.replace(found.capturedStart(), found.capturedLength(),
                      QStringLiteral("<span style=\"font-size:%1px\">").arg(pixels));
    }
    return shown.replace(QStringLiteral("</size>"), QStringLiteral("</span>"));
}
