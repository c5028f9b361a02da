/*
 * Makes up a push token for this machine, keeps it in the preferences and raises it one frame
 * after each subscription.
 */
#include "services/push/PushMessaging.h"

#include "engine/frames/FrameLoop.h"

#include <QUuid>

Subscription LocalPushMessagingClient::OnTokenReceived(std::function<void(QString token)> handler)
{
    // The wait for the next frame lets the handler below be subscribed before the token is raised.
    Forget(TellTokenAsync());
    return tokenReceived.Subscribe(std::move(handler));
}

Task<> LocalPushMessagingClient::TellTokenAsync()
{
    co_await FrameLoop::Current().NextFrame(life.Token());
    tokenReceived.Raise(Token());
}

QString LocalPushMessagingClient::Token()
{
    const QString key = QStringLiteral("tolvar.push.local_token");
    QString token = preferences.GetString(key);
    if (token.isEmpty())
    {
        token = "local-" + QUuid::createUuid().toString(QUuid::Id128);
        preferences.SetString(key, token);
        preferences.Save();
    }
    return token;
}
