/*
 * Adds up the bytes that reach a connection during one request, in a property of the socket, and
 * hangs up with a 413 when they pass the limit. The count goes on until `BeginRequest` sets it
 * back to 0, so that must happen for each request.
 */
#include "localserver/core/Doorman.h"

#include <QTcpSocket>

namespace {
constexpr const char* taken = "taken"; // bytes of the running request
}

void Doorman::BeginRequest(QTcpSocket& socket)
{
    socket.setProperty(taken, 0);
}

void Doorman::incomingConnection(qintptr descriptor)
{
    auto* socket = new QTcpSocket(this);
    if (!socket->setSocketDescriptor(descriptor))
    {
        delete socket;
        return;
    }
    // Connected first, so that it looks before the HTTP server reads.
    connect(socket, &QTcpSocket::readyRead, socket, [socket] {
        // What is waiting counts as new, which holds as long as the HTTP server empties the buffer
        // at each signal. 600 KiB and then 500 KiB make 1100, over the 1024 allowed.
        const qint64 size = socket->property(taken).toLongLong() + socket->bytesAvailable();
        socket->setProperty(taken, size);
        if (size <= longestRequest)
            return;
        socket->write("HTTP/1.1 413 Payload Too Large\r\nConnection: close\r\nContent-Length: 0\r\n\r\n");
        // `abort` throws away what is still unsent, so the answer is pushed out first.
        socket->flush();
        socket->abort();
    });
    addPendingConnection(socket);
}
