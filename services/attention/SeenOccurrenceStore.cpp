/*
 * Keeps the seen keys in memory as a list and stores them under one preference as text joined by
 * commas, so a key must not contain a comma.
 */
#include "services/attention/SeenOccurrenceStore.h"

#include <algorithm>

// The preference is read through prefsKey, since key has been moved from by then; prefsKey must
// therefore stay declared before seenKeys.
SeenOccurrenceStore::SeenOccurrenceStore(QString key, IPreferences& preferences)
    : prefsKey(std::move(key)),
      preferences(preferences),
      seenKeys(preferences.GetString(prefsKey).split(',', Qt::SkipEmptyParts))
{
}

bool SeenOccurrenceStore::HasUnseen(const QStringList& keys) const
{
    return std::ranges::any_of(keys, [this](const QString& key) { return !seenKeys.contains(key); });
}

bool SeenOccurrenceStore::MarkSeen(const QStringList& keys)
{
    if (!HasUnseen(keys))
        return false;
    for (const QString& key : keys)
        if (!seenKeys.contains(key))
            seenKeys << key;
    preferences.SetString(prefsKey, seenKeys.join(','));
    preferences.Save();
    return true;
}

void SeenOccurrenceStore::PruneTo(const QStringList& activeKeys)
{
    seenKeys.removeIf([&](const QString& key) { return !activeKeys.contains(key); });
}
