/*
 * Replaces the phone's reminders with those the server sends. The old ones are cancelled only
 * after a successful reply, so a failed fetch leaves them standing. In any mode but the local one
 * they are cancelled and none takes their place.
 */
#include "startup/steps/NotificationSteps.h"

#include "engine/frames/FrameLoop.h"

Task<> NotificationScheduleStartupStep::ScheduleAsync()
{
    const Result<NotificationScheduleResponse> reply = co_await api.GetSchedule(QStringLiteral("android"), {});
    if (!reply.IsSuccess())
    {
        logger.Warn("[Notification] schedule fetch failed: " + reply.Error().Key);
        co_return;
    }
    handler.CancelAllScheduled();
    if (reply.Value().Mode != QLatin1String(NotificationScheduleResponse::LocalMode))
    {
        logger.Info(QStringLiteral("[Notification] delivery mode push; nothing scheduled"));
        co_return;
    }
    int count = 0;
    for (const ScheduledNotification& notification : reply.Value().Notifications)
    {
        // Only the distance counts: the device's clock may be wrong.
        const qint64 delay = notification.FireAtMs - reply.Value().ServerNowMs;
        // With FireAtMs 10000 and ServerNowMs 4000 the delay is 6000 ms, which is then added to
        // the phone's own time. A moment that is now or past gives 0 or less and is left out of
        // the count, too.
        if (delay < 1)
            continue;
        handler.Schedule(notification.Id, notification.Title, notification.Body,
                         QDateTime::fromMSecsSinceEpoch(FrameLoop::Current().WallTimeMs() + delay),
                         notification.Repeat == QLatin1String(NotificationScheduleResponse::DailyRepeat),
                         QString::fromUtf8(WriteJson(Json(notification.Data))));
        ++count;
    }
    logger.Info(QStringLiteral("[Notification] scheduled %1 local notifications").arg(count));
}
