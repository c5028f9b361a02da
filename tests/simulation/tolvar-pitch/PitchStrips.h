#pragma once

#include <QStringList>

/// Plays halves until each of these moments has come, and writes a strip of pictures of each into the folder: what a
/// player sees of it, a few frames apart.
class PitchStrips
{
public:
    /// All that it knows: "kick-off", "pass", "goal"…
    static QStringList Names();
    /// Those that never came. `rate`: pictures a second; 0: as many as tell the moment.
    static QStringList Write(QStringList wanted, const QString& folder, int seed, float speed, int rate);
};
