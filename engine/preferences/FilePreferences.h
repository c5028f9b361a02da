#pragma once

#include "engine/preferences/IPreferences.h"

/// Preferences in one file that only its owner can read. Every write is whole or not at all. A damaged file is set aside
/// under another name, and the game starts with its defaults.
class FilePreferences : public MemoryPreferences
{
public:
    explicit FilePreferences(QString path);
    bool Save() override;

private:
    void Load();
    QString path;
};
