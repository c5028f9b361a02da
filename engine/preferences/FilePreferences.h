#pragma once

#include "engine/preferences/IPreferences.h"

#include <QStringList>

/// Preferences in one file that only its owner can read. Every write is whole or not at all. A damaged file is set
/// aside under another name, and the game starts with its defaults and with what is `irreplaceable`: those keys stand
/// in a second file, too.
class FilePreferences : public MemoryPreferences
{
public:
    explicit FilePreferences(QString path, QStringList irreplaceable = {});
    bool Save() override;

private:
    /// False when there is nothing to read.
    bool Load(const QString& from);
    QByteArray Written(QStringList keys) const;
    static bool Write(const QString& to, const QByteArray& text);

    QString path;
    QStringList irreplaceable;
    QByteArray secured; // what the second file holds
};
