/*
 * Shows the days of the login calendar and claims their presents. Clicks rise from cell to row to
 * view to presenter, while statuses come down the same path through Render and Bind. Drawing
 * follows the login service's latest status and its StatusChanged event, so a successful fetch
 * draws nothing itself. One claim runs at a time, guarded by `isClaiming`, and a claim that grants
 * lucky boxes closes the popup.
 */
#include "ui/rewards/login/DailyLoginPopup.h"

#include "foundation/screens/UIFactory.h"
#include "server/errors/ShowError.h"

const DeclaredScreen<DailyLoginPopupPresenter> declared;

void DailyLoginRewardCell::Bind(const DailyLoginSlot& slot, const CurrencyCatalog& catalog, const LuckyBoxArt& boxArt)
{
    // Built on the first Bind and kept, so later binds only draw a new reward with the same
    // catalog and art.
    if (!rewards)
        rewards.emplace(rewardContainer, prizeTemplate, catalog, boxArt, packFallbackSprite, RewardItems());
    rewards->Render(slot.Reward);
    // Set before the label, the opacity and the signal, since IsClaimed and IsClaimable read it.
    state = slot.RewardState();
    claimLabel->SetText(IsClaimed() ? CLAIMED_LABEL : CLAIM_LABEL);
    adGlyph->SetActive(showAdGlyph && !IsClaimed());
    rewardGroup->setOpacity(IsClaimed() ? claimedRewardAlpha : 1);
    // This undoes an earlier SetInteractable(false), which is why the presenter locks the cells
    // again when it renders during a claim.
    claimButton->SetInteractable(IsClaimable());
    Q_EMIT bound();
}

void DailyLoginDayRow::OnCreated()
{
    // Subscribed once per row. `day` is read at the click, so a row reused for another day reports
    // the right one.
    clicks += freeCell->Clicked.Subscribe([this] { ClaimRequested.Raise(day, DailyLoginRewardKind::Free); });
    clicks += adCell->Clicked.Subscribe([this] { ClaimRequested.Raise(day, DailyLoginRewardKind::Ad); });
}

void DailyLoginDayRow::Bind(const DailyLoginDay& value, bool isCurrentDay, const CurrencyCatalog& catalog,
                            const LuckyBoxArt& boxArt)
{
    day = value.Day;
    isCurrent = isCurrentDay;
    dayNumber->SetText(QString::number(day));
    for (TextElement* text : {dayLabel, dayNumber})
        text->SetColor(isCurrent ? currentDayColor : otherDayColor);
    Q_EMIT bound();
    freeCell->Bind(value.Free, catalog, boxArt);
    adCell->Bind(value.Ad, catalog, boxArt);
}

void DailyLoginDayRow::SetInteractable(bool value)
{
    freeCell->SetInteractable(value);
    adCell->SetInteractable(value);
}

void DailyLoginPopupView::Render(const std::vector<DailyLoginDay>& days, int currentDay, const CurrencyCatalog& catalog,
                                 const LuckyBoxArt& boxArt)
{
    if (!pool)
        pool.emplace(rowTemplate, 0, rowContainer);
    retry->SetActive(false); // The menu asks as well.
    // Rows are reused, so old subscriptions must go first. Otherwise a second Render would raise
    // each claim twice.
    clicks = {};
    pool->Fill(days, [&](DailyLoginDayRow& row, const DailyLoginDay& day) {
        row.Bind(day, day.Day == currentDay, catalog, boxArt);
        clicks += row.ClaimRequested.Subscribe(
            [this](int chosen, DailyLoginRewardKind kind) { ClaimRequested.Raise(chosen, kind); });
    });
}

void DailyLoginPopupView::SetClaimsInteractable(bool value)
{
    for (DailyLoginDayRow* row : Rows())
        row->SetInteractable(value);
}

void DailyLoginPopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    // A claim that ended with the popup closed leaves this true, so it is reset at each opening.
    isClaiming = false;
    whileOpen += GetView().backButton->Clicked.Subscribe([this] { Hide(); });
    whileOpen += GetView().ClaimRequested.Subscribe([this](int day, DailyLoginRewardKind kind) {
        if (!isClaiming)
            Forget(ClaimAsync(day, kind, UntilClosed()));
    });
    // Subscribed before the fetch below, whose result reaches the view only by this event.
    whileOpen += services.logins.StatusChanged.Subscribe([this](const DailyLoginStatus& status) { Render(status); });
    services.headerForeground.Set(true);
    if (const std::optional<DailyLoginStatus> known = services.logins.Latest())
        Render(*known);
    Forget(FetchAsync(UntilClosed()));
}

void DailyLoginPopupPresenter::OnClose()
{
    services.headerForeground.Set(false);
    PresenterBase::OnClose();
}

void DailyLoginPopupPresenter::Render(const DailyLoginStatus& status)
{
    if (!status.Visible)
        return Hide();
    GetView().Render(status.Days, status.CurrentDay, services.catalog, services.boxArt);
    // Binding has just enabled the claimable cells again, so the lock is put back while a claim is
    // on its way.
    if (isClaiming)
        GetView().SetClaimsInteractable(false);
}

Task<> DailyLoginPopupPresenter::FetchAsync(CancellationToken token)
{
    const Result<DailyLoginStatus> reply = co_await services.logins.GetStatusAsync(token);
    if (token.IsCancelled() || reply.IsSuccess())
        co_return;
    ShowError(services.toasts, reply.Error());
    // With rows already on show, the toast is enough. The retry asks for a new token when it is
    // pressed.
    if (GetView().Rows().empty())
        GetView().retry->Offer([this] { return FetchAsync(UntilClosed()); });
}

Task<> DailyLoginPopupPresenter::ClaimAsync(int day, DailyLoginRewardKind kind, CancellationToken token)
{
    isClaiming = true;
    GetView().SetClaimsInteractable(false);
    try
    {
        co_await TakeAsync(day, kind, token);
    }
    catch (const Cancelled&)
    {
        throw; // The popup has gone, and this with it.
    }
    catch (...)
    {
        services.logger.Error(std::current_exception(), QStringLiteral("[DailyLoginPopup] Claim failed"));
    }
    // In both cases the popup is closing, so its cells stay locked. After any other failure, even
    // a logged exception, they are unlocked below.
    if (token.IsCancelled() || Model().ClosedForLuckyBox)
        co_return;
    isClaiming = false;
    GetView().SetClaimsInteractable(true);
}

Task<> DailyLoginPopupPresenter::TakeAsync(int day, DailyLoginRewardKind kind, CancellationToken token)
{
    // The claim gets no token, so closing the popup is noticed only after it returns.
    const std::optional<DailyLoginClaims::Claim> claim = co_await services.claims.ClaimAsync(day, kind);
    if (token.IsCancelled())
        services.logger.Debug(QStringLiteral("[DailyLoginPopup] Claim cancelled"));
    if (token.IsCancelled() || !claim)
        co_return;
    if (!claim->reply.IsSuccess())
    {
        ShowError(services.toasts, claim->reply.Error());
        // Asks for the status again, because the refused claim suggests that the rows are out of
        // date.
        co_await services.logins.GetStatusAsync(token);
        co_return;
    }
    const std::optional<RewardBucket>& granted = claim->reply.Value().Granted;
    services.rewards.PlayGains(granted);
    // The gains play before this wait. The popup stays open until the refresh is done, even when
    // lucky boxes will close it.
    co_await claim->refreshed;
    if (token.IsCancelled() || !granted || granted->LuckyBoxes.empty())
        co_return;
    services.logger.Info(QStringLiteral("[DailyLoginPopup] Day %1 granted %2 Lucky Box reward(s), closing to open the "
                                        "Lucky Box page")
                             .arg(day)
                             .arg(granted->LuckyBoxes.size()));
    // Set before Hide, so that whatever runs on closing already finds it. ClaimAsync reads it too
    // and leaves the cells locked.
    Model().ClosedForLuckyBox = true;
    Hide();
}
