/*
 * Hands notifications to the phone, or only writes them to the log where the null handler stands
 * in. Initialize comes first: it keeps the configuration from which Schedule takes channel and
 * icons, registers the channel and asks for permission. The bindings at the end load that
 * configuration from the assets and let a factory choose the handler.
 */
#include "services/notifications/Notifications.h"

#include "engine/assets/AssetCatalog.h"

namespace {
QString ScheduledLine(int id, const QString& title, const QDateTime& fireAt, bool repeatDaily)
{
    // One call with all four values fills the places in a single pass, so a title that itself
    // contains %1 stays as it is.
    return QStringLiteral("[Notification] scheduled id=%1 '%2' at %3%4")
        .arg(QString::number(id), title, fireAt.toString(QStringLiteral("yyyy-MM-dd HH:mm:ss")),
             repeatDaily ? QStringLiteral(", repeating daily") : QString());
}
}

void AndroidNotificationHandler::Initialize(const NotificationConfig& value)
{
    config = value;
    phone.CancelAllDisplayed();
    // The phone keeps the name and sound of a channel that it knows.
    phone.DeleteChannel(config.channelId);
    phone.RegisterChannel(
        {config.channelId, config.channelName, config.channelDescription, NotificationChannel::Importance::High});
    AskForPermission();
}

void AndroidNotificationHandler::AskForPermission()
{
    const QString permission = QStringLiteral("android.permission.POST_NOTIFICATIONS");
    // Who has already agreed is not asked again.
    if (phone.HasPermission(permission))
        return;
    // The answer comes after this method has returned, so the callbacks copy the pointer and the
    // text and do not hold the handler. The logger must outlive them. The answer is only logged;
    // Schedule does not ask for it.
    IRestLogger* log = &logger;
    phone.RequestPermission(permission,
                            {.Granted = [=] { log->Debug(permission + " PermissionCallbacks_PermissionGranted"); },
                             .Denied = [=] { log->Warn(permission + " PermissionCallbacks_PermissionDenied"); },
                             .DeniedForGood = [=] { log->Warn(permission + " PermissionDeniedAndDontAskAgain"); }});
}

void AndroidNotificationHandler::Schedule(int id, const QString& title, const QString& body, const QDateTime& fireAt,
                                          bool repeatDaily, const QString& data)
{
    PhoneNotification notification{.Title = title,
                                   .Text = body,
                                   .FireTime = fireAt,
                                   .Color = Qt::white,
                                   .SmallIcon = config.smallIconName,
                                   .LargeIcon = config.largeIconName,
                                   .IntentData = data};
    // Otherwise the interval keeps its default, and the notification is sent without a repeat.
    if (repeatDaily)
        notification.RepeatInterval = std::chrono::hours(24);
    // The id is the caller's own, so the log line and the phone speak of the same notification.
    phone.SendWithExplicitId(notification, config.channelId, id);
    logger.Info(ScheduledLine(id, title, fireAt, repeatDaily));
}

void NullNotificationHandler::Schedule(int id, const QString& title, const QString&, const QDateTime& fireAt,
                                       bool repeatDaily, const QString&)
{
    // Writes the same line as the Android handler but sends nothing, so body and data go unused.
    logger.Info(ScheduledLine(id, title, fireAt, repeatDaily));
}

void NotificationInstaller::InstallBindings(Container& container)
{
    container.Single<NotificationScheduleGameServerApi, RpcServices>().As<INotificationScheduleApi>();
    container.Single<NotificationConfig>([](Container&) {
        // Without the asset an empty object is read in its place, so the conversion below still
        // has an object to work on.
        const Json data = AssetCatalog::LoadData(QStringLiteral("NotificationConfig")).value_or(Json::object());
        return std::make_unique<NotificationConfig>(data.get<NotificationConfig>());
    });
    container.Single<LocalPhoneNotifications>().As<IPhoneNotifications>();
    // Made by a function because the factory picks the type; whoever asks for the interface does
    // not learn which handler he got.
    container.Single<INotificationHandler>(
        [](Container& c) { return NotificationFactory(c.Get<IPhoneNotifications>()).GetNotify(c.Get<IRestLogger>()); });
}
