#pragma once

#include "engine/tasks/Task.h"

#include <QByteArray>
#include <QString>
#include <QUrl>

#include <utility>
#include <vector>

struct HttpRequest
{
    QByteArray method = "GET";
    QUrl url;
    std::vector<std::pair<QByteArray, QByteArray>> headers;
    QByteArray body;
    double timeoutSeconds = 10; // Real time, for the whole exchange; 0 waits without limit.
    qint64 maxBytes = 8 << 20;  // A longer answer is none.
};

enum class HttpOutcome
{
    Success,         // 2xx
    ProtocolError,   // The server answered with another status.
    ConnectionError, // No answer: no route, refused, broken off, or without end.
    TimedOut,
};

struct HttpReply
{
    HttpOutcome outcome = HttpOutcome::ConnectionError;
    int status = 0; // 0 without an answer
    std::vector<std::pair<QByteArray, QByteArray>> headers;
    QByteArray body;
    QString errorText; // For the log, never for the player.

    bool IsSuccess() const { return outcome == HttpOutcome::Success; }
};

/// The one way out of the device. Never throws for what the network does; ends as cancelled when its token fires.
class IHttp
{
public:
    virtual ~IHttp() = default;
    virtual Task<HttpReply> SendAsync(HttpRequest request, CancellationToken token = {}) = 0;
    /// What the device believes: is there any route to a network at all?
    virtual bool IsInternetReachable() const = 0;
};
