#pragma once

#include <QColor>
#include <QDateTime>

#include <chrono>
#include <functional>
#include <map>
#include <optional>
#include <set>

/// How the phone's settings list a kind of notifications.
struct NotificationChannel
{
    enum class Importance
    {
        Low,
        Default,
        High, // It makes a sound and comes up on the screen.
    };
    QString Id;
    QString Name;
    QString Description;
    Importance Importance = Importance::Default;
};

struct PhoneNotification
{
    QString Title;
    QString Text;
    QDateTime FireTime;
    std::optional<std::chrono::seconds> RepeatInterval;
    QColor Color;
    QString SmallIcon; // names of icons that belong to the app
    QString LargeIcon;
    QString IntentData; // handed to the game that is opened by a tap on it
};

/// A phone's own notifications, as far as the game uses them. They come also while the game is closed.
class IPhoneNotifications
{
public:
    struct PermissionAnswer
    {
        std::function<void()> Granted;
        std::function<void()> Denied;
        std::function<void()> DeniedForGood; // "don't ask again"
    };

    virtual ~IPhoneNotifications() = default;
    virtual bool HasPermission(const QString& permission) const = 0;
    /// Exactly one of the three is called, on the main thread.
    virtual void RequestPermission(const QString& permission, PermissionAnswer answer) = 0;
    virtual void DeleteChannel(const QString& channelId) = 0;
    virtual void RegisterChannel(const NotificationChannel& channel) = 0;
    /// One with the same id takes the place of the earlier one.
    virtual void SendWithExplicitId(const PhoneNotification& notification, const QString& channelId, int id) = 0;
    virtual void CancelAllDisplayed() = 0;
    virtual void CancelAllScheduled() = 0;
};

/// For a machine that isn't a phone: it keeps what a phone would show, and its owner allows everything.
class LocalPhoneNotifications : public IPhoneNotifications
{
public:
    struct Scheduled
    {
        QString ChannelId;
        PhoneNotification Notification;
    };
    const std::map<QString, NotificationChannel>& Channels() const { return channels; }
    const std::map<int, Scheduled>& Waiting() const { return waiting; }

    bool HasPermission(const QString& permission) const override { return permissions.contains(permission); }
    void RequestPermission(const QString& permission, PermissionAnswer answer) override
    {
        permissions.insert(permission);
        answer.Granted();
    }
    void DeleteChannel(const QString& channelId) override { channels.erase(channelId); }
    void RegisterChannel(const NotificationChannel& channel) override { channels[channel.Id] = channel; }
    void SendWithExplicitId(const PhoneNotification& notification, const QString& channelId, int id) override
    {
        waiting[id] = {channelId, notification};
    }
    void CancelAllDisplayed() override {}
    void CancelAllScheduled() override { waiting.clear(); }

private:
    std::map<QString, NotificationChannel> channels;
    std::map<int, Scheduled> waiting;
    std::set<QString> permissions;
};
