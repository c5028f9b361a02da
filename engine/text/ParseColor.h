#pragma once

#include <QColor>
#include <QString>

/// Colours from outside: "#RGB", "#RGBA", "#RRGGBB", "#RRGGBBAA", with alpha last and "#" optional.
QColor ParseColor(const QString& text, const QColor& otherwise = {});
