#pragma once

#include <QString>

/// The file of a sound that the build has made, as a path that QFile opens.
QString SoundFile(const QString& name);
