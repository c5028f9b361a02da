/*
 * Caps ad views per time window with two stored values, the count and the second at which the
 * window began. CanWatch starts a new window when the old one is over and then compares the count
 * with the cap; the caller reports each view through Increase.
 */
#include "services/ads/VideoAdRepository.h"

#include "foundation/time/UnixTime.h"

namespace {
const QString countKey = QStringLiteral("Ad_CurrentVideoCount");
const QString timeKey = QStringLiteral("Ad_LastCheckVideoTime");

qint64 NowSeconds()
{
    return UnixTime::NowMs() / 1000;
}
}

bool VideoAdRepository::CanWatch()
{
    // With 24 hours the window lasts 86400 seconds, and the count drops to 0 from exactly that
    // second on.
    if (NowSeconds() >= GetLastCheckTime() + windowDurationHours * qint64(3600))
        Reset();
    return GetCurrentCount() < maxVideoViewCount;
}

void VideoAdRepository::Increase()
{
    SetCurrentCount(GetCurrentCount() + 1);
    preferences.Save();
}

void VideoAdRepository::Reset()
{
    SetCurrentCount(0);
    UpdateLastCheckTime();
    preferences.Save();
}

int VideoAdRepository::GetCurrentCount() const
{
    return preferences.GetInt(countKey);
}

void VideoAdRepository::SetCurrentCount(int count)
{
    preferences.SetInt(countKey, count);
}

qint64 VideoAdRepository::GetLastCheckTime()
{
    // The first question starts the window.
    if (!preferences.HasKey(timeKey))
    {
        UpdateLastCheckTime();
        preferences.Save();
    }
    bool isNumber = false;
    const qint64 time = preferences.GetString(timeKey).toLongLong(&isNumber);
    return isNumber ? time : NowSeconds();
}

void VideoAdRepository::UpdateLastCheckTime()
{
    preferences.SetString(timeKey, QString::number(NowSeconds()));
}
