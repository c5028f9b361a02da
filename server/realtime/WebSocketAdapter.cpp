#include "server/realtime/WebSocketAdapter.h"

#include <QNetworkRequest>
#include <QWebSocket>

WebSocketAdapter::WebSocketAdapter() : socket(new QWebSocket)
{
    socket->setMaxAllowedIncomingMessageSize(LargestMessage);
    socket->setMaxAllowedIncomingFrameSize(LargestMessage);
    QObject::connect(socket, &QWebSocket::textMessageReceived, socket,
                     [this](const QString& text) { Received(text.toUtf8()); });
    QObject::connect(socket, qOverload<QAbstractSocket::SocketError>(&QWebSocket::error), socket,
                     [this] { ReceivedError(socket->errorString()); });
    // Qt says so also of a connection that never came about.
    QObject::connect(socket, &QWebSocket::disconnected, socket,
                     [this] { Closed(socket->closeCode(), socket->closeReason()); });
}

WebSocketAdapter::~WebSocketAdapter()
{
    // It may be the socket's own message that ends it.
    socket->disconnect();
    socket->close();
    socket->deleteLater();
}

void WebSocketAdapter::Connect(const QUrl& address, const QString& authToken)
{
    QNetworkRequest request(address);
    // Not in the address, which ends up in logs.
    request.setRawHeader("Authorization", "Bearer " + authToken.toUtf8());
    socket->open(request);
}

void WebSocketAdapter::Send(const QByteArray& text)
{
    socket->sendTextMessage(QString::fromUtf8(text));
}

void WebSocketAdapter::Close()
{
    socket->close();
}
