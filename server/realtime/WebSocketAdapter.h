#pragma once

#include "engine/events/Event.h"

#include <QByteArray>
#include <QString>
#include <QUrl>

#include <functional>
#include <memory>

class QWebSocket;

/// One connection that carries texts both ways. It opens once; who wants another makes another.
class ISocketAdapter
{
public:
    virtual ~ISocketAdapter() = default;
    virtual void Connect(const QUrl& address, const QString& authToken) = 0;
    virtual void Send(const QByteArray& text) = 0;
    virtual void Close() = 0;

    Event<QByteArray> Received;
    Event<QString> ReceivedError;
    /// The last that is heard, also of a connection that never came about: a code and a reason, both the other side's.
    Event<int, QString> Closed;
};
using MakeSocketAdapter = std::function<std::unique_ptr<ISocketAdapter>()>;

/// Over a real web socket.
class WebSocketAdapter : public ISocketAdapter
{
public:
    static constexpr int LargestMessage = 256 * 1024;

    WebSocketAdapter();
    ~WebSocketAdapter() override;

    void Connect(const QUrl& address, const QString& authToken) override;
    void Send(const QByteArray& text) override;
    void Close() override;

private:
    QWebSocket* socket;
};
