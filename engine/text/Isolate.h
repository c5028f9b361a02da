#pragma once

#include <QString>

/// Keeps a clock or a score in its own order inside Persian text.
inline QString Isolate(const QString& text)
{
    return QChar(0x2066) + text + QChar(0x2069);
}
