#pragma once

#include <QDir>

/// Whether no other game runs with this folder. Two would overwrite what the other remembers, the id of a guest's club
/// included. The folder is this process's own until it ends, in whatever way.
bool ClaimFolder(const QDir& folder);
