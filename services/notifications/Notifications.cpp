#include "services/notifications/Notifications.h"

void NullNotificationHandler::Schedule(int id, const QString& title, const QString&, const QDateTime& fireAt,
                                       bool repeatDaily, const QString&)
{
    logger.Info(QStringLiteral("[Notification] scheduled id=%1 '%2' at %3%4")
                    .arg(QString::number(id), title, fireAt.toString(QStringLiteral("yyyy-MM-dd HH:mm:ss")),
                         repeatDaily ? QStringLiteral(", repeating daily") : QString()));
}

void NotificationInstaller::InstallBindings(Container& container)
{
    container.Single<NotificationScheduleGameServerApi, RpcServices>().As<INotificationScheduleApi>();
    container.Single<NotificationConfig>();
    container.Single<NullNotificationHandler, IRestLogger>().As<INotificationHandler>();
}
