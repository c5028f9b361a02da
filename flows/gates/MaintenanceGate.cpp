/*
 * Keeps the player behind a popup while the server reports maintenance. After a first check, one
 * task keeps the popup open while another polls the status, and both share the model. The end of
 * the polling cancels the showing task and closes its popup.
 */
#include "flows/gates/MaintenanceGate.h"

#include "engine/frames/FrameLoop.h"

Task<> MaintenanceGate::WaitUntilClearAsync(CancellationToken token)
{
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
    const auto popup = std::make_shared<Popup>();
    CancellationSource cleared;
    // Started but not awaited, so that the popup stands while the polling below runs.
    const Task<> showing = ShowUntilClearAsync(model, popup, cleared.Token());
    co_await PollUntilClearAsync(model, token);
    // Must come before the hiding: otherwise ShowUntilClearAsync would take the closed popup for a
    // back key and open it again.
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
    // `isShown` is cleared before each attempt and set once a popup is made. If none can be made,
    // the loop ends instead of spinning.
    while (isShown && !cleared.IsCancelled())
    {
        isShown = false;
        co_await popups.ShowAsync(model, nullptr, 0, [popup, &isShown](PresenterBase& made) {
            *popup = &made;
            isShown = true;
        });
    }
}

Task<> MaintenanceGate::PollUntilClearAsync(std::shared_ptr<MaintenancePopupDataModel> model, CancellationToken token)
{
    for (;;)
    {
        // Spread out, or all players would ask in the same second.
        co_await FrameLoop::Current().Delay(random.Range(25.0, 35.0), token);
        const Result<ServerStatusResponse> status = co_await api.GetStatus(token);
        // Unlike the first check, a failed poll does not let the player on, since maintenance is
        // already known.
        if (!status.IsSuccess())
        {
            logger.Warn("[MaintenanceGate] poll failed (" + status.Error().Key + ") — staying blocked, retrying.");
            continue;
        }
        if (!status.Value().MaintenanceActive)
            co_return;
        // Written into the model that is shown, so a popup opened again after the back key carries
        // the latest message and end.
        model->Message = status.Value().Message;
        model->EndsAt = status.Value().EndsAt;
    }
}
