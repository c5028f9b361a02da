/*
 * Shows the way to the daily login calendar and keeps its claim mark in step with the server.
 * Statuses from the service's event or from RefreshAsync meet in ApplyState, which draws them and
 * sets a wait for the next refresh. Clicks, the daily greeting and the return after a lucky box
 * share OpenPopupAsync, which fetches again afterwards. Follow must come first, because the other
 * methods use services unchecked.
 */
#include "ui/mainmenu/play/DailyLoginBadge.h"

#include "doors/RewardPopups.h"
#include "foundation/time/DueMoment.h"

void DailyLoginBadge::Follow(const Services& value)
{
    services = &value;
    autoOpenGate.emplace(value.preferences);
    SetActive(false); // until the calendar is known
    links.Clear();
    links += button->Clicked.Subscribe([this] { Forget(OpenPopupAsync()); });
    links += value.dailyLogin.StatusChanged.Subscribe([this](const DailyLoginStatus& status) { ApplyState(status); });
}

void DailyLoginBadge::ApplyState(const DailyLoginStatus& status)
{
    refresh.Cancel();
    refresh = CancellationSource();
    Forget(RefreshLaterAsync(status.RefreshAt, refresh.Token())); // also while it is hidden
    SetActive(status.Visible);
    claimReady = status.HasClaimable;
    Q_EMIT changed();
}

Task<> DailyLoginBadge::RefreshLaterAsync(qint64 refreshAt, Until stopped)
{
    if (refreshAt <= 0)
        co_return;
    // RefreshAt is in seconds and the wait takes milliseconds: 1700000000 becomes 1700000000000.
    co_await DueMoment::UntilPassedAsync(refreshAt * 1000, stopped);
    // Not the token of this wait: ApplyState cancels that one as soon as a new status arrives.
    Forget(RefreshAsync(false, CancellationToken::Of(this)));
}

Task<> DailyLoginBadge::RefreshAsync(bool allowAutoOpen, Until closed)
{
    const Result<DailyLoginStatus> reply = co_await services->dailyLogin.GetStatusAsync(closed.Quietly());
    if (!reply.IsSuccess())
    {
        services->logger.Warn("[DailyLoginBadge] Failed to fetch status: " + reply.Error().DebugMessage);
        co_return;
    }
    ApplyState(reply.Value());
    if (!allowAutoOpen)
        co_return;
    if (reopenAfterLuckyBox)
        co_await ReopenPendingAsync();
    else
        co_await TryAutoOpenAsync(reply.Value());
}

Task<> DailyLoginBadge::TryAutoOpenAsync(DailyLoginStatus status)
{
    if (isOpeningPopup || services->popups.HasActivePopup() || !autoOpenGate->ShouldOpen(status))
        return Done();
    // Before it opens: whatever becomes of it, one greeting a day is enough.
    autoOpenGate->MarkOpened(status);
    return OpenPopupAsync();
}

Task<> DailyLoginBadge::ReopenPendingAsync()
{
    // When something is in the way the flag stays set, so a later call can try again.
    if (!reopenAfterLuckyBox || isOpeningPopup || services->popups.HasActivePopup())
        return Done();
    reopenAfterLuckyBox = false;
    services->logger.Info(QStringLiteral("[DailyLoginBadge] Reopening the Daily Login popup after the Lucky Box"));
    return OpenPopupAsync();
}

Task<> DailyLoginBadge::OpenPopupAsync()
{
    // The exchange returns the old value, so a second click while the popup is open ends here.
    if (std::exchange(isOpeningPopup, true))
        co_return;
    const auto model = std::make_shared<DailyLoginPopupDataModel>();
    co_await services->popups.ShowAsync(model); // It never throws to its caller.
    reopenAfterLuckyBox = model->ClosedForLuckyBox;
    isOpeningPopup = false;
    Forget(RefreshAsync(false, CancellationToken::Of(this)));
}
