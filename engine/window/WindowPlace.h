#pragma once

#include <QRect>
#include <QString>

/// Where the game's window stands on a desktop: upright like a phone, and no larger than what the screen has free. The
/// place is the corner of its frame, and the size without it.
class WindowPlace
{
public:
    static constexpr QSize usual{900, 1950};

    /// Into the middle of what is free, with room for the frame that a window manager puts around it.
    static QRect In(const QRect& free);
    /// As the player left it, if that is still on the screen.
    static QRect In(const QRect& free, const QString& left);
    static QString Note(const QRect& place);
};
