#pragma once

#include "engine/text/Isolate.h"
#include "engine/text/ParseColor.h"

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

    static QString Isolate(const QString& text) { return ::Isolate(text); }
};

/// As log lines write a switch.
inline QString TrueOrFalse(bool value)
{
    return value ? QStringLiteral("True") : QStringLiteral("False");
}

class ColorLegibilityExtensions
{
public:
    /// Lightens a dark team colour until text drawn in it can be read.
    static QColor ToLegibleTextColor(const QColor& color);
};
