/*
 * Carries the player's reminders from the server's schedule to the phone. An
 * INotificationScheduleApi asks the server for a NotificationScheduleResponse, whose mode says who
 * is to send the reminders. Behind INotificationHandler, one implementation works on the phone's
 * own notifications and another only logs. Both handlers keep references to what they are given,
 * so the phone and the logger must outlive them.
 */
#pragma once

#include "engine/container/Container.h"
#include "server/rpc/GameServerRpcCaller.h"
#include "services/notifications/PhoneNotifications.h"

/// One reminder.
struct ScheduledNotification
{
    int Id = 0;
    QString Key;
    QString Title;
    QString Body;
    // Read it against ServerNowMs of the same response, since the device's clock may differ:
    // 5000000 here with 2000000 there means 3000 seconds, or 50 minutes, after the server
    // answered.
    qint64 FireAtMs = 0; // on the server's clock
    QString Repeat;
    std::map<std::string, QString> Data;
    // The strings are the names in the data and the pointers say where each value goes, so a
    // member can be renamed freely but a string must match the sender.
    static constexpr auto Fields()
    {
        using N = ScheduledNotification;
        return FieldList(Field("id", &N::Id), Field("key", &N::Key), Field("title", &N::Title), Field("body", &N::Body),
                         Field("fireAtMs", &N::FireAtMs), Field("repeat", &N::Repeat), Field("data", &N::Data));
    }
};

struct NotificationScheduleResponse
{
    static constexpr const char* LocalMode = "local"; // Anything else: the server sends them itself.
    // A value for ScheduledNotification::Repeat. The handlers know no other interval: their
    // Schedule takes just a yes or no for daily.
    static constexpr const char* DailyRepeat = "daily";

    QString Mode;
    qint64 ServerNowMs = 0;
    std::vector<ScheduledNotification> Notifications;
    static constexpr auto Fields()
    {
        using R = NotificationScheduleResponse;
        return FieldList(Field("mode", &R::Mode), Field("serverNowMs", &R::ServerNowMs),
                         Field("notifications", &R::Notifications));
    }
};

class INotificationScheduleApi
{
public:
    virtual ~INotificationScheduleApi() = default;
    virtual Task<Result<NotificationScheduleResponse>> GetSchedule(QString platform, CancellationToken token) = 0;
};
class NotificationScheduleGameServerApi : public INotificationScheduleApi
{
public:
    explicit NotificationScheduleGameServerApi(const RpcServices& services) : caller(services) {}
    Task<Result<NotificationScheduleResponse>> GetSchedule(QString platform, CancellationToken token) override
    {
        // The platform goes in twice: "android" becomes the JSON {"platform":"android"} and the
        // plain text "platform=android".
        return caller.CallAsync<NotificationScheduleResponse>(QStringLiteral("notifications_get_schedule"),
                                                              WriteJson({{"platform", platform}}),
                                                              "platform=" + platform, token.Quietly());
    }

private:
    GameServerRpcCaller caller;
};

/// The data asset "NotificationConfig": how reminders are listed in the phone's own settings, and their icons.
struct NotificationConfig
{
    // Android keeps the player's choices per channel id, so another id counts as a new channel
    // there.
    QString channelId = QStringLiteral("default");
    QString channelName = QStringLiteral("Game Notifications");
    QString channelDescription = QStringLiteral("Generic notifications");
    // Both icon names must be those of icons that belong to the app.
    QString largeIconName = QStringLiteral("app_icon_l");
    QString smallIconName = QStringLiteral("app_icon_s");
    static constexpr auto Fields()
    {
        using C = NotificationConfig;
        return FieldList(Field("channelId", &C::channelId), Field("channelName", &C::channelName),
                         Field("channelDescription", &C::channelDescription), Field("largeIconName", &C::largeIconName),
                         Field("smallIconName", &C::smallIconName));
    }
};

/// The phone's reminders, which come also while the game is closed.
class INotificationHandler
{
public:
    virtual ~INotificationHandler() = default;
    virtual void Initialize(const NotificationConfig& config) = 0;
    virtual void CancelAllScheduled() = 0;
    virtual void Schedule(int id, const QString& title, const QString& body, const QDateTime& fireAt, bool repeatDaily,
                          const QString& data) = 0;
};

class AndroidNotificationHandler : public INotificationHandler
{
public:
    AndroidNotificationHandler(IPhoneNotifications& phone, IRestLogger& logger) : phone(phone), logger(logger) {}
    void Initialize(const NotificationConfig& config) override;
    void CancelAllScheduled() override { phone.CancelAllScheduled(); }
    void Schedule(int id, const QString& title, const QString& body, const QDateTime& fireAt, bool repeatDaily,
                  const QString& data) override;

private:
    void AskForPermission();

    IPhoneNotifications& phone;
    IRestLogger& logger;
    // A copy of its own. Until it is written it holds the defaults, such as the channel id
    // "default".
    NotificationConfig config;
};

/// For who wants no reminders: it only says what a phone would show.
class NullNotificationHandler : public INotificationHandler
{
public:
    explicit NullNotificationHandler(IRestLogger& logger) : logger(logger) {}
    // Nothing is shown, so there is no channel or icon to prepare.
    void Initialize(const NotificationConfig&) override {}
    void CancelAllScheduled() override { logger.Info(QStringLiteral("[Notification] cancel all scheduled")); }
    void Schedule(int id, const QString& title, const QString& body, const QDateTime& fireAt, bool repeatDaily,
                  const QString& data) override;

private:
    IRestLogger& logger;
};

class NotificationFactory
{
public:
    explicit NotificationFactory(IPhoneNotifications& phone) : phone(phone) {}
    // Makes a new handler on each call, and the caller owns it. They all share one phone, so
    // CancelAllScheduled on one also clears what another has scheduled.
    std::unique_ptr<INotificationHandler> GetNotify(IRestLogger& logger) const
    {
        return std::make_unique<AndroidNotificationHandler>(phone, logger);
    }

private:
    IPhoneNotifications& phone;
};

struct NotificationInstaller
{
    static void InstallBindings(Container& container);
};
