/*
 * Shows the quests of one chain in pooled rows, pays out claims and counts down to the end of the
 * cycle. A click travels from the row's button through ClaimClicked and the view's ClaimRequested
 * to ClaimAsync. FetchAsync draws nothing itself: rows are drawn when ChainChanged brings a status
 * of this chain, which is why OnOpen subscribes before it fetches. isClaiming spans a claim and
 * the fetch after it, and keeps the claim buttons off across redraws in between.
 */
#include "ui/rewards/quests/QuestsPopup.h"

#include "server/errors/ShowError.h"
#include "services/quests/QuestTimes.h"

void QuestElement::OnCreated()
{
    clicks = ClaimButton().Clicked.Subscribe([this] { ClaimClicked.Raise(quest); });
}

void QuestElement::Bind(const QuestStatus& value, const RewardArt& art)
{
    quest = value;
    // True only for a row that was already filled since it came into sight and is visible now: the
    // first Bind gives false, a second one while it stays in view gives true. itemChange starts
    // this over when the row is hidden.
    wasSeen = std::exchange(isFilled, true) && isVisible();
    Q_EMIT seen(); // Before anything changes its height.
    ClaimButton().SetInteractable(quest.IsClaimable());
    Q_EMIT bound(); // The template's colours for this form come first.
    Render(art);
}

void QuestElement::itemChange(ItemChange change, const ItemChangeData& data)
{
    VisualElement::itemChange(change, data);
    if (change == ItemVisibleHasChanged && !data.boolValue)
        isFilled = false;
}

void QuestElement::SetClaimInteractable(bool value)
{
    if (quest.IsClaimable())
        ClaimButton().SetInteractable(value);
}

void QuestsPopupView::Render(const std::vector<QuestStatus>& quests, const RewardArt& art)
{
    if (!pool)
        pool.emplace(missionTemplate, 0, missionContainer);
    // Rows are reused, so a subscription left from the last drawing would raise ClaimRequested
    // twice for one click.
    clicks = {};
    retry->SetActive(false); // The menu asks as well.
    pool->Fill(quests, [&](QuestElement& row, const QuestStatus& quest) {
        row.Bind(quest, art);
        clicks += row.ClaimClicked.Subscribe([this](const QuestStatus& done) { ClaimRequested.Raise(done); });
    });
    Q_EMIT rendered();
}

void QuestsPopupView::SetClaimsInteractable(bool value)
{
    for (QuestElement* row : Rows())
        row->SetClaimInteractable(value);
}

void QuestsPopupView::SetRemainingTime(const QString& text)
{
    if (!remainingTimeText)
        return;
    remainingTimeText->SetText(text);
    Q_EMIT timedChanged();
}

void QuestsPopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    whileOpen += GetView().backButton->Clicked.Subscribe([this] { Hide(); });
    whileOpen += GetView().ClaimRequested.Subscribe([this](const QuestStatus& quest) {
        if (!isClaiming)
            Forget(ClaimAsync(quest, UntilClosed()));
    });
    whileOpen += services.quests.ChainChanged.Subscribe([this](const QString& chainType, const ChainStatus& status) {
        if (chainType == chain.type)
            Render(status);
    });
    services.headerForeground.Set(true);
    // A claim cut off by closing returns without lowering the flag, so an opening has to start
    // with it down.
    isClaiming = false;
    Forget(FetchAsync(UntilClosed()));
}

void QuestsPopupPresenter::OnClose()
{
    services.headerForeground.Set(false);
    countdown.reset();
    PresenterBase::OnClose();
}

Task<> QuestsPopupPresenter::FetchAsync(CancellationToken token)
{
    const Result<ChainStatus> reply = co_await services.quests.GetChainAsync(chain.type, token);
    if (token.IsCancelled() || reply.IsSuccess())
        co_return;
    ShowError(services.toasts, reply.Error());
    // Rows drawn earlier stay in use and the toast is enough; the retry is offered only where the
    // list would be blank.
    if (GetView().Rows().empty())
        GetView().retry->Offer([this] { return FetchAsync(UntilClosed()); });
}

void QuestsPopupPresenter::Render(const ChainStatus& status)
{
    if (status.Quests.empty() && chain.closesWhenEmpty)
        return Hide();
    GetView().Render(status.InOrder(), {services.catalog, services.boxArt});
    // Bind has just enabled the button of any claimable quest, so a redraw in the middle of a
    // claim must turn them off again.
    GetView().SetClaimsInteractable(!isClaiming);
    StartCountdown(status.CycleEndsAt);
}

void QuestsPopupPresenter::StartCountdown(const std::optional<QDateTime>& end)
{
    countdown.reset();
    ticks = {};
    if (!end)
        return GetView().SetRemainingTime({});
    const double remaining = CycleTimeFormatter::Remaining(*end);
    GetView().SetRemainingTime(Describe(remaining));
    // A cycle already over gets its text but no countdown: its completion would fetch, and a
    // status with the same end would lead straight back here.
    if (remaining <= 0)
        return;
    countdown = std::make_unique<CountdownTimer>(CountdownTimer::Duration(remaining));
    ticks += countdown->OnTick.Subscribe(
        [this](CountdownTimer::Duration left) { GetView().SetRemainingTime(Describe(left.count())); });
    ticks += countdown->OnCompleted.Subscribe([this] { Forget(FetchAsync(UntilClosed())); });
    countdown->Start();
}

Task<> QuestsPopupPresenter::ClaimAsync(QuestStatus quest, CancellationToken token)
{
    std::optional<PaymentTurn> turn = services.paid.TryBegin({Fact::Wallet, Fact::Packs, Fact::LuckyBoxes});
    if (!turn)
        co_return; // Two taps are one.
    isClaiming = true;
    GetView().SetClaimsInteractable(false);
    const Task<Result<ClaimResponse>> claim =
        services.quests.ClaimAsync(quest.QuestCode, chain.hasPeriods ? quest.PeriodKey : std::nullopt, {});
    // The balances follow also when the popup has closed meanwhile.
    const std::function<RewardEffects::Bucket(const ClaimResponse&)> reward = &ClaimResponse::RewardBucket;
    const RewardEffects::Claim<ClaimResponse> claimed =
        co_await services.rewards.ClaimAsync(claim, reward, chain.rewardSource, quest.QuestCode);
    turn.reset();
    if (token.IsCancelled())
    {
        // Its badge may have been told before the server knew of the claim.
        Forget(services.quests.GetChainAsync(chain.type, CancellationToken().Quietly()));
        co_return;
    }
    if (claimed.reply.IsSuccess())
    {
        OnGaining(claimed.reply.Value().RewardBucket);
        services.rewards.PlayGains(claimed.reply.Value().RewardBucket);
    }
    else
        ShowError(services.toasts, claimed.reply.Error());
    // Runs after a failed claim too. The buttons stay off until the fetch is answered, so a quest
    // just claimed can't be tapped again from its old row.
    co_await FetchAsync(token);
    // A run from an earlier opening must not lower a flag that may by now belong to a newer one.
    if (token.IsCancelled())
        co_return;
    isClaiming = false;
    GetView().SetClaimsInteractable(true);
}
