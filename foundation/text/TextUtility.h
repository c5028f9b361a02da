#pragma once

#include <QColor>
#include <QString>

/// Markup for texts that the game composes; an element shows it only where its template asks for markup. The pieces can
/// be put into each other, so they take markup too: whatever comes from outside goes through `Escape` first.
class TextUtility
{
public:
    /// `color` without its leading "#".
    static QString GetColorRichText(const QString& text, const QString& color);
    static QString GetColorRichText(const QString& text, const QColor& color);
    static QString GetBoldRichText(const QString& text);
    static QString Escape(const QString& text) { return text.toHtmlEscaped(); }

    /// Keeps a clock or a score in its own order inside Persian text.
    static QString Isolate(const QString& text) { return QChar(0x2066) + text + QChar(0x2069); }
};

/// As log lines write a switch.
inline QString TrueOrFalse(bool value)
{
    return value ? QStringLiteral("True") : QStringLiteral("False");
}

/// Colours from outside: "#RGB", "#RGBA", "#RRGGBB", "#RRGGBBAA", with alpha last and "#" optional.
QColor ParseColor(const QString& text, const QColor& otherwise = {});

class ColorLegibilityExtensions
{
public:
    /// Lightens a dark team colour until text drawn in it can be read.
    static QColor ToLegibleTextColor(const QColor& color);
};
