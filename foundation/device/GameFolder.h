#pragma once

#include <QString>

/// Where this install keeps its files.
struct GameFolder
{
    QString path;
};
