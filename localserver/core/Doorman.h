#pragma once

#include <QTcpServer>

class QTcpSocket;

/// Takes the connections, and hangs up on who sends too much: before it is read, and so before it is kept.
class Doorman : public QTcpServer
{
public:
    static constexpr qint64 longestRequest = 1024 * 1024;
    static constexpr qint64 longestQueue = 4 * 1024 * 1024; // of answers for one who doesn't read

    using QTcpServer::QTcpServer;
    /// What comes now belongs to the next request of this connection.
    static void BeginRequest(QTcpSocket& socket);

protected:
    void incomingConnection(qintptr descriptor) override;
};
