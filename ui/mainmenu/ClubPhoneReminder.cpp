/*
 * Writes the current day into the preferences, which turns the due check false until the date text
 * changes.
 */
#include "ui/mainmenu/ClubPhoneReminder.h"

#include "engine/frames/FrameLoop.h"

#include <QDateTime>

QString ClubPhoneReminder::Today() const
{
    return QDateTime::fromMSecsSinceEpoch(FrameLoop::Current().WallTimeMs()).toString(DayFormat);
}

void ClubPhoneReminder::MarkSeenToday()
{
    if (!IsDueToday())
        return;
    // Read once, so that the stored and the logged day agree even across midnight.
    const QString today = Today();
    preferences.SetString(SeenDayPrefsKey, today);
    preferences.Save();
    logger.Info("[ClubPhoneReminder] Seen for " + today + ".");
}
