#pragma once

#include <QFont>
#include <QQuickItem>
#include <QRegularExpression>
#include <QStringList>

#include <cmath>

/// Words that hardly anybody reads on a phone: drawn smaller than 40 units of the canvas, which are 8 points. Numbers
/// and the short name of a position may be smaller, since one knows them by their place, and a long name may shrink to
/// fit.
inline QStringList SmallTexts(const QQuickItem& item, const QQuickItem& canvas)
{
    static const QRegularExpression word(QStringLiteral("\\p{L}{3}"));
    QStringList found;
    if (!item.isVisible() || item.opacity() < 0.05)
        return found;
    const QString text = item.property("text").toString();
    if (const QVariant font = item.property("font"); font.isValid() && text.contains(word))
    {
        const QPointF unit = item.mapToItem(&canvas, QPointF(1, 0)) - item.mapToItem(&canvas, QPointF(0, 0));
        const double size = font.value<QFont>().pixelSize() * std::hypot(unit.x(), unit.y());
        if (size > 1 && size < 39.5) // What pops up begins with nothing.
            found << QStringLiteral("%1 (%2)").arg(text).arg(size, 0, 'f', 1);
    }
    for (const QQuickItem* child : item.childItems())
        found += SmallTexts(*child, canvas);
    return found;
}
