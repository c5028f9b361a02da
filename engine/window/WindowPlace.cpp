/*
 * Computes a window's rectangle within the free area, and writes it as four numbers that the
 * second In reads back or drops for a computed place.
 */
#include "engine/window/WindowPlace.h"

#include <QStringList>

namespace {
constexpr int titleBar = 40; // The window manager tells its true height only once the window is shown.
constexpr QSize least{240, 400};
}

QRect WindowPlace::In(const QRect& free)
{
    const bool hasRoom = free.width() >= usual.width() && free.height() >= usual.height();
    const QSize room(free.width(), free.height() - titleBar);
    // With 1920 x 1040 free, the room is 1920 x 1000 and the size becomes 461 x 1000.
    QRect place({}, hasRoom ? usual : usual.scaled(room, Qt::KeepAspectRatio));
    place.moveCenter(free.center());
    // Centred, the title bar would push the bottom edge out of the free area.
    if (!hasRoom)
        place.moveTop(free.top());
    return place;
}

QRect WindowPlace::In(const QRect& free, const QString& left)
{
    const QStringList parts = left.split(' ');
    if (parts.size() != 4)
        return In(free);
    const QRect place(parts[0].toInt(), parts[1].toInt(), parts[2].toInt(), parts[3].toInt());
    // An unreadable width or height became 0 and fails here.
    const bool isWhole = place.width() >= least.width() && place.height() >= least.height() && free.contains(place);
    return isWhole ? place : In(free);
}

QString WindowPlace::Note(const QRect& place)
{
    return QStringLiteral("%1 %2 %3 %4").arg(place.x()).arg(place.y()).arg(place.width()).arg(place.height());
}
