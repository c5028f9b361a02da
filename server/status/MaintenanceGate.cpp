/*
 * Asks the server whether maintenance is on and holds the caller until it is over.
 * WaitUntilClearAsync asks once through GetStatus and returns if the answer is no or there is
 * none. Otherwise ShowUntilClearAsync keeps a popup open while PollUntilClearAsync repeats the
 * question; they share one model, which the polling changes and the popup shows. The end of the
 * polling cancels the showing, and the popup is then hidden.
 */
#include "server/status/MaintenanceGate.h"

#include "engine/frames/FrameLoop.h"

namespace {
// Gives each failure of GetStatus the same key, with the reason as text beside it.
Result<ServerStatusResponse> Unreachable(const QString& why)
{
    return Result<ServerStatusResponse>::Fail(
        GameServerError::Client(QStringLiteral("client.server_status_unreachable"), why));
}

ServerStatusResponse Decode(const Json& json)
{
    ServerStatusResponse status;
    // An absent field and a null one both read as an empty text.
    const auto text = [&](const char* name) {
        const auto found = json.find(name);
        return found != json.end() && !found->is_null() ? found->get<QString>() : QString();
    };
    // A missing flag counts as no maintenance.
    status.MaintenanceActive = json.value("maintenanceActive", false);
    status.Message = text("message");
    QDateTime endsAt = QDateTime::fromString(text("endsAt"), Qt::ISODateWithMs);
    // Sets the label without moving the clock: 03:00 with no zone becomes 03:00 UTC, while
    // 05:00+02:00 keeps its offset and is converted to 03:00 UTC below.
    if (endsAt.timeSpec() == Qt::LocalTime)
        endsAt.setTimeSpec(Qt::UTC); // The document speaks UTC, also where it does not say so.
    if (endsAt.isValid())
        status.EndsAt = endsAt.toUTC();
    return status;
}
}

Task<Result<ServerStatusResponse>> ServerStatusEngineApi::GetStatus(CancellationToken token)
{
    // Copied before the wait, because this object may be destroyed during it. Its destructor
    // cancels life, and the copy still tells of that.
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
        // The end of this object goes on as an exception; any other cancelling becomes an ordinary
        // failure.
        alive.ThrowIfCancelled();
        co_return Unreachable(QStringLiteral("canceled"));
    }
    // Must come before logger is used, which is a member of an object that may be gone.
    alive.ThrowIfCancelled();
    if (!reply.IsSuccess())
    {
        const QString why = reply.errorText.isEmpty() ? QStringLiteral("HTTP %1").arg(reply.status) : reply.errorText;
        logger.Warn("[ServerStatus] request failed: " + why);
        co_return Unreachable(why);
    }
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

Task<> MaintenanceGate::WaitUntilClearAsync(CancellationToken token)
{
    // A failure here lets the player on, whereas a failure during the polling keeps him waiting.
    const Result<ServerStatusResponse> status = co_await api.GetStatus(token);
    if (!status.IsSuccess())
    {
        logger.Warn("[MaintenanceGate] status check failed (" + status.Error().Key + ") — continuing (fail-open).");
        co_return;
    }
    if (!status.Value().MaintenanceActive)
        co_return;

    logger.Info(QStringLiteral("[MaintenanceGate] Maintenance active — showing gate."));
    const auto model = std::make_shared<MaintenancePopupDataModel>();
    model->Message = status.Value().Message;
    model->EndsAt = status.Value().EndsAt;
    // Shared with the showing task, which fills it each time a popup is made. The QPointer inside
    // turns null when that popup is destroyed.
    const auto popup = std::make_shared<Popup>();
    CancellationSource cleared;
    // Not awaited here, so that the showing and the polling run side by side.
    const Task<> showing = ShowUntilClearAsync(model, popup, cleared.Token());
    co_await PollUntilClearAsync(model, token);
    // Comes before the hiding: once the popup closes, the showing task must find the token
    // cancelled, or it would open another.
    cleared.Cancel();
    // Its own popup is closed in the end, whatever else has opened over it meanwhile.
    for (; !showing.IsDone(); co_await FrameLoop::Current().NextFrame(token))
        if (*popup)
            (*popup)->Hide();
    logger.Info(QStringLiteral("[MaintenanceGate] Maintenance cleared — gate dismissed."));
}

Task<> MaintenanceGate::ShowUntilClearAsync(std::shared_ptr<MaintenancePopupDataModel> model,
                                            std::shared_ptr<Popup> popup, CancellationToken cleared)
{
    // The back key closes any popup, but there is nothing to play behind this one.
    bool isShown = true;
    // A popup closed by the player is opened again on the next turn.
    while (isShown && !cleared.IsCancelled())
    {
        // Only the callback sets this back to true. If ShowAsync returns without having made a
        // popup, the loop ends and does not spin.
        isShown = false;
        co_await popups.ShowAsync(model, nullptr, 0, [popup, &isShown](PresenterBase& made) {
            *popup = &made;
            isShown = true;
        });
    }
}

Task<> MaintenanceGate::PollUntilClearAsync(std::shared_ptr<MaintenancePopupDataModel> model, CancellationToken token)
{
    // Waits first, since the caller has only just had an answer. A failed question leaves the
    // model as it was and tries again after another 25 to 35 seconds.
    for (;;)
    {
        // Spread out, or all players would ask in the same second.
        co_await FrameLoop::Current().Delay(random.Range(25.0, 35.0), token);
        const Result<ServerStatusResponse> status = co_await api.GetStatus(token);
        if (!status.IsSuccess())
        {
            logger.Warn("[MaintenanceGate] poll failed (" + status.Error().Key + ") — staying blocked, retrying.");
            continue;
        }
        if (!status.Value().MaintenanceActive)
            co_return;
        // Changes the shared model in place, so a new message or end time reaches the open popup.
        model->Message = status.Value().Message;
        model->EndsAt = status.Value().EndsAt;
    }
}
