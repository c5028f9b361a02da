#pragma once

#include <QImage>

/// The empty pitch on a floodlit evening: striped grass, lines, goals. Light and grass are reckoned for each pixel,
/// which takes about a third of a second: not for the main thread.
QImage DrawPitch(QSize size);
/// The same evening swept along the pitch, as it flies past while a match is skipped. White text can be read on it.
QImage SweepPitch(const QImage& pitch);
