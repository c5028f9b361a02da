#pragma once

#include "engine/events/Event.h"
#include "engine/preferences/IPreferences.h"
#include "engine/tasks/Task.h"

struct PushMessage
{
    QString MessageId;
    QString From;
};

/// The phone's service for messages that arrive while the game is closed. It belongs to the app cloud, whose
/// dependencies it shares, and may call back on any thread.
class IPushMessagingClient
{
public:
    virtual ~IPushMessagingClient() = default;
    /// Ends when the player has answered.
    virtual Task<> RequestPermissionAsync() = 0;
    /// Hears this phone's token soon, and again whenever it changes.
    virtual Subscription OnTokenReceived(std::function<void(QString token)> handler) = 0;
    virtual Subscription OnMessageReceived(std::function<void(PushMessage)> handler) = 0;
};

/// For a machine without such a service: it has a token, and no message ever comes.
class LocalPushMessagingClient : public IPushMessagingClient
{
public:
    explicit LocalPushMessagingClient(IPreferences& preferences) : preferences(preferences) {}
    ~LocalPushMessagingClient() override { life.Cancel(); }

    Task<> RequestPermissionAsync() override { return Done(); }
    Subscription OnTokenReceived(std::function<void(QString token)> handler) override;
    Subscription OnMessageReceived(std::function<void(PushMessage)> handler) override
    {
        return messageReceived.Subscribe(std::move(handler));
    }

private:
    Task<> TellTokenAsync();
    QString Token();

    IPreferences& preferences;
    Event<QString> tokenReceived;
    Event<PushMessage> messageReceived;
    CancellationSource life;
};
