/*
 * Fetches the server status document and turns it into a ServerStatusResponse. GetStatus sends the
 * request, checks that its object still lives, and passes the parsed body to Decode. Failed
 * requests and unreadable bodies come back as a failed Result made by Unreachable, while the end
 * of the object itself is thrown as a cancellation.
 */
#include "server/status/ServerStatus.h"

namespace {
Result<ServerStatusResponse> Unreachable(const QString& why)
{
    return Result<ServerStatusResponse>::Fail(
        GameServerError::Client(QStringLiteral("client.server_status_unreachable"), why));
}

ServerStatusResponse Decode(const Json& json)
{
    ServerStatusResponse status;
    const auto text = [&](const char* name) {
        const auto found = json.find(name);
        return found != json.end() && !found->is_null() ? found->get<QString>() : QString();
    };
    status.MaintenanceActive = json.value("maintenanceActive", false);
    status.Message = text("message");
    QDateTime endsAt = QDateTime::fromString(text("endsAt"), Qt::ISODateWithMs);
    // An end without a zone keeps its clock time, so 03:00 is taken as 03:00 UTC; one with an
    // offset is converted below.
    if (endsAt.timeSpec() == Qt::LocalTime)
        endsAt.setTimeSpec(Qt::UTC); // The document speaks UTC, also where it does not say so.
    if (endsAt.isValid())
        status.EndsAt = endsAt.toUTC();
    return status;
}
}

Task<Result<ServerStatusResponse>> ServerStatusEngineApi::GetStatus(CancellationToken token)
{
    // Lives in the coroutine, so it can be asked after the wait even if this object is gone.
    const CancellationToken alive = life.Token();
    HttpRequest request;
    request.url = statusUrl;
    request.timeoutSeconds = TimeoutSeconds;
    HttpReply reply;
    try
    {
        reply = co_await http.SendAsync(request, token);
    }
    catch (const Cancelled&)
    {
        alive.ThrowIfCancelled();
        co_return Unreachable(QStringLiteral("canceled"));
    }
    // Stands before the first use of a member after the wait.
    alive.ThrowIfCancelled();
    if (!reply.IsSuccess())
    {
        // The transport's own text comes first; without it a status of 503 gives "HTTP 503".
        const QString why = reply.errorText.isEmpty() ? QStringLiteral("HTTP %1").arg(reply.status) : reply.errorText;
        logger.Warn("[ServerStatus] request failed: " + why);
        co_return Unreachable(why);
    }
    // Covers Decode as well, so a field of the wrong type also ends as a failed Result.
    try
    {
        const Json json = ParseJson(reply.body);
        if (json.is_null())
            co_return Unreachable(QStringLiteral("empty body"));
        co_return Result<ServerStatusResponse>::Ok(Decode(json));
    }
    catch (const std::exception& e)
    {
        const QString why = QString::fromUtf8(e.what());
        logger.Warn("[ServerStatus] parse failed: " + why);
        co_return Unreachable(why);
    }
}
