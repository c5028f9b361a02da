#pragma once

#include "engine/frames/FrameLoop.h"

#include <QDateTime>

#include <algorithm>

/// The server names moments as milliseconds since 1970 in UTC.
class UnixTime
{
public:
    static qint64 NowMs() { return FrameLoop::Current().WallTimeMs(); }
    static QDateTime FromUnixMs(qint64 unixMs) { return QDateTime::fromMSecsSinceEpoch(unixMs, Qt::UTC); }
    static qint64 ToUnixMs(const QDateTime& value) { return value.toMSecsSinceEpoch(); }
    /// 0 once the target has passed.
    static qint64 RemainingMs(qint64 targetUnixMs, qint64 nowUnixMs)
    {
        return std::max<qint64>(targetUnixMs - nowUnixMs, 0);
    }
    static qint64 RemainingMs(qint64 targetUnixMs) { return RemainingMs(targetUnixMs, NowMs()); }
};
