#pragma once

#include "engine/preferences/IPreferences.h"

#include <QStringList>

#include <optional>

/// Remembers on this device which offers the player has seen. An offer that resets, or comes again, is a new
/// occurrence.
class SeenOccurrenceStore
{
public:
    SeenOccurrenceStore(QString prefsKey, IPreferences& preferences);

    static QString OccurrenceKey(const QString& code, std::optional<qint64> stamp)
    {
        return QStringLiteral("%1@%2").arg(code).arg(stamp.value_or(0));
    }
    bool HasUnseen(const QStringList& keys) const;
    /// True when one of them was new.
    bool MarkSeen(const QStringList& keys);
    /// Forgets all others, for good with the next save.
    void PruneTo(const QStringList& activeKeys);

private:
    QString prefsKey;
    IPreferences& preferences;
    QStringList seenKeys;
};
