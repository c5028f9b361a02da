/*
 * Renews a player's contract for money or an advert and sells the player, for the tab of one card.
 * Activate loads the condition and the level; Render derives the preview, the price and the
 * warning from them and from the chosen steps, so a change to these is followed by a render.
 * SpendAsync and WatchAdAsync both end in RenewAsync, which sends the request through CareAsync.
 * Renewals and sales take a hold on busy, and after their waits the snapshot from Now() tells
 * whether this card is still shown and the tab still active.
 */
#include "ui/cards/detail/ContractTab.h"

#include "foundation/popups/confirm/Ask.h"
#include "server/errors/ShowError.h"

namespace {
const QString money = QStringLiteral("money");
}

PlayerCardDetailContractTabPresenter::PlayerCardDetailContractTabPresenter(PresenterBase& popup,
                                                                           PlayerCardDetailContractTabView& view,
                                                                           Services services)
    : CardCareTab(popup, view, services.loading, services.logger, services.adverts, DefaultAdUnitType::PlayerContract,
                  QStringLiteral("[ContractTab]")),
      view(view),
      services(services),
      binder(services.affordability, services.wallet)
{
    links += view.RenewClicked.Subscribe([this] { Forget(AddStepAsync(Now().Active)); });
    links += view.CancelClicked.Subscribe([this] { SetSteps(0); });
    links += view.SpendClicked.Subscribe([this] { Forget(SpendAsync()); });
    links += view.BigSpendClicked.Subscribe([this] { Forget(SpendAsync()); });
    links += view.AdClicked.Subscribe([this] { Forget(WatchAdAsync()); });
    links += view.SellClicked.Subscribe([this] { Forget(SellAsync()); });
    links += services.conditions.Changed.Subscribe([this] { TakeNews(); });
    links += services.config.Changed.Subscribe([this] {
        if (Now().Shown.IsCancelled())
            return;
        RefreshSellPrice();
        Render();
    });
}

void PlayerCardDetailContractTabPresenter::Bind(PopupPointer value)
{
    CardCareTab::Bind(std::move(value));
    // What was known belongs to the last card; with condition empty, Render and the paying calls
    // do nothing until LoadAsync brings the new one.
    condition.reset();
    progression.reset();
    steps = 0;
    busy = {};
    binder.Clear();
    view.Clear();
    // A man who can't be sold keeps his sale row, so that SellAsync can say why.
    view.saleRoot->SetActive(model->SellPrice && (model->OnSellRequestedAsync || !model->IsSellable));
    ShowSellPrice();
}

void PlayerCardDetailContractTabPresenter::Activate()
{
    CardCareTab::Activate();
    Forget(LoadAsync(Now().Active));
}

// What is known of him

ContractStatus PlayerCardDetailContractTabPresenter::StatusOf(const PlayerConditionState& state) const
{
    // A retired man can't renew, so his contract raises no alarm.
    return state.IsRetired ? ContractStatus::Ok : state.ContractStatusFor(services.rules.ContractExpiringThreshold());
}

int PlayerCardDetailContractTabPresenter::RenewalCost() const
{
    // Without a level the rank counts as 0 and the tier is empty; AddStepAsync therefore gets the
    // level before it takes the first step.
    return steps * services.rules.RenewCostPerStep(Tier(), progression ? progression->Rank : 0);
}

Task<> PlayerCardDetailContractTabPresenter::LoadAsync(Until left)
{
    if (!model)
        co_return;
    const PopupPointer card = model;
    LoadingHandle overlay = co_await services.loading.ShowAsync();
    const Result<PlayerConditionState> state = co_await services.conditions.GetCondition(card->InstanceId, left);
    if (!state.IsSuccess())
    {
        overlay.Dispose();
        services.logger.Warn("[ContractTab] GetCondition failed: " + state.Error().Key);
        ShowError(services.toasts, state.Error());
        // A failed reload leaves the older condition on view; only a tab with nothing to show
        // reports it missing.
        if (!condition)
            Missing.Raise();
        co_return;
    }
    condition = state.Value();
    co_await LoadLevelAsync(left); // Whoever wants to renew hears when it fails.
    SetSteps(0);
}

Task<Result<>> PlayerCardDetailContractTabPresenter::LoadLevelAsync(Until left)
{
    const Result<ProgressionState> level = co_await services.progressions.GetState(model->InstanceId, left);
    if (!level.IsSuccess())
    {
        services.logger.Warn("[ContractTab] GetState failed: " + level.Error().Key +
                             "; there is no price until it comes");
        co_return Result<>::Fail(level.Error());
    }
    progression = level.Value();
    RefreshSellPrice();
    co_return Result<>::Ok();
}

void PlayerCardDetailContractTabPresenter::TakeNews()
{
    // During a renewal the reply itself brings the new condition, and RenewAsync plays it.
    if (!condition || busy || Now().Shown.IsCancelled())
        return;
    const PlayerConditionState* news = services.conditions.Find(model->InstanceId);
    if (!news)
        return;
    // A higher count means that a renewal went through: from 3 to 13, say, the debt for an advert
    // is cleared, the steps go back to 0 and the count plays from 3 if the tab is active. An equal
    // or lower one is just drawn, and the chosen steps stay.
    const int before = condition->ContractMatchesRemaining;
    condition = *news;
    if (condition->ContractMatchesRemaining <= before)
        return Render();
    advert.SetDone();
    SetSteps(0);
    if (IsActive())
        view.PlayRenewed(before);
}

Task<> PlayerCardDetailContractTabPresenter::ProbeExpiringAsync(Until closed)
{
    if (!model)
        co_return;
    const Result<PlayerConditionState> state = co_await services.conditions.GetCondition(model->InstanceId, closed);
    if (condition)
        co_return; // The open tab knows more by now.
    if (state.IsSuccess())
        ExpiringChanged.Raise(StatusOf(state.Value()) != ContractStatus::Ok);
    else
        services.logger.Warn("[ContractTab] Expiry probe failed: " + state.Error().Key);
}

void PlayerCardDetailContractTabPresenter::RefreshSellPrice()
{
    // The price follows the rank, so it waits for the level; a card that came without a price gets
    // none.
    if (!progression || !model->SellPrice || !model->Card)
        return;
    const int price = services.pricing.PriceFor(model->Card->BaseOverall, progression->Rank);
    if (price == *model->SellPrice)
        return;
    services.logger.Info(QStringLiteral("[ContractTab] Sell price updated for rank %1: %2 -> %3")
                             .arg(progression->Rank)
                             .arg(*model->SellPrice)
                             .arg(price));
    model->SellPrice = price;
    ShowSellPrice();
}

void PlayerCardDetailContractTabPresenter::ShowSellPrice()
{
    const CurrencyDefinition* currency = services.currencies.TryGet(CurrencyKey::Money);
    view.sellPrice->SetActive(currency && model->SellPrice);
    if (view.sellPrice->IsActive())
        view.sellPrice->BindCurrency(currency->Icon, QString::number(*model->SellPrice));
}

void PlayerCardDetailContractTabPresenter::Render()
{
    if (!condition)
        return;
    const ContractStatus status = StatusOf(*condition);
    ExpiringChanged.Raise(status != ContractStatus::Ok);
    const int matches = condition->ContractMatchesRemaining;
    const int cost = RenewalCost();
    // With 7 matches left, 2 steps and 5 matches a step, the preview is 7 + 2 * 5 = 17.
    view.RenderContract(
        {matches, matches + steps * services.rules.RenewStepMatches(), steps, condition->IsRetired, status});
    view.RenderConfirmRow(steps, cost);
    // The binding for the old cost goes first; when there is nothing to pay, none replaces it.
    binder.Clear();
    if (cost > 0)
        binder.Bind(CurrencyKey::Money, cost, [this](bool isAffordable) { view.SetCostAffordable(isAffordable); });
}

// Renewing

void PlayerCardDetailContractTabPresenter::SetSteps(int value)
{
    steps = value;
    Render();
}

Task<> PlayerCardDetailContractTabPresenter::AddStepAsync(Until left)
{
    if (!condition || busy || condition->IsRetired)
        co_return;
    // LoadAsync lets a failed level pass, so it is asked for again here, where a price is about to
    // be needed.
    if (!progression)
    {
        LoadingHandle overlay = co_await services.loading.ShowAsync();
        const Result<> level = co_await LoadLevelAsync(left);
        overlay.Dispose();
        if (!level.IsSuccess())
            co_return ShowError(services.toasts, level.Error());
    }
    const int matches = condition->ContractMatchesRemaining;
    const int most = services.rules.MaxContractMatchesFor(Tier());
    // The step to be added counts too. With 12 left, 10 a step and a cap of 30, the first step
    // gives 22 and passes; the second would give 32 and is refused.
    if (matches + services.rules.RenewStepMatches() * (steps + 1) <= most)
        co_return SetSteps(steps + 1);
    services.logger.Info(
        QStringLiteral("[ContractTab] Renew blocked: would exceed cap (remaining=%1, max=%2)").arg(matches).arg(most));
    services.toasts.Show(CONTRACT_CAP_MESSAGE, ToastType::Error);
}

Task<> PlayerCardDetailContractTabPresenter::SpendAsync()
{
    // Taken before the first wait, so that the checks after it concern the card and tab on which
    // the button was pressed.
    const Showing began = Now();
    if (!condition || busy || steps == 0 || !IsActive())
        co_return;
    const int cost = RenewalCost();
    if (!services.affordability.CanAfford(CurrencyKey::Money, cost))
    {
        services.logger.Info(QStringLiteral("[ContractTab] Renew blocked: insufficient money (cost=%1)").arg(cost));
        const bool canPay = co_await services.shortfall.ResolveAsync(CurrencyKey::Money, cost, ClosePopup());
        // While the shortfall is being resolved the tab may be left, the steps dropped or another
        // payment begun, so all of it is checked again.
        if (!canPay || began.Active.IsCancelled() || !condition || busy || steps == 0)
            co_return;
    }
    std::optional<PaymentTurn> turn = services.paid.TryBegin({Fact::Wallet, Fact::Conditions});
    if (!turn)
        co_return;
    view.SetSpendInteractable(false);
    co_await RenewAsync(began, ConditionRecoverSource::Item, steps, std::move(*turn), busy.Begin());
}

Task<> PlayerCardDetailContractTabPresenter::WatchAdAsync()
{
    const Showing began = Now();
    if (!condition || busy || steps != 1 || !IsActive())
        co_return;
    // An advert spends nothing, so no balance changes.
    std::optional<PaymentTurn> turn = services.paid.TryBegin({Fact::Conditions});
    if (!turn)
        co_return;
    // Held through the film and then handed to RenewAsync, so there is no gap in which another
    // renewal or a sale could start.
    Busy::Hold hold = busy.Begin();
    view.SetSpendInteractable(false);
    const bool isWatched = co_await advert.WatchAsync(QStringLiteral("renew"), began.Active);
    if (isWatched)
        co_await RenewAsync(began, ConditionRecoverSource::Ad, 1, std::move(*turn), std::move(hold));
    else if (!began.Shown.IsCancelled())
        view.SetSpendInteractable(true);
}

// The unnamed hold does its work by living: as a parameter of the coroutine it keeps busy until
// the request and what follows are over.
Task<> PlayerCardDetailContractTabPresenter::RenewAsync(Showing began, ConditionRecoverSource source, int wanted,
                                                        PaymentTurn turn, Busy::Hold)
{
    // Copies the id and the count, and passes no token of this showing: leaving the tab does not
    // call the request back.
    const Asking ask = [this, id = began.Card->InstanceId, wanted, source] {
        return services.conditions.RenewContract({id, wanted, source}, {});
    };
    const auto [reply, wasDoneBefore] =
        co_await CareAsync(began, source, ask, QStringLiteral("RenewContract"), std::move(turn));
    // By now the view may show another card, so it is left alone; Bind sets the buttons afresh for
    // the next one.
    if (began.Shown.IsCancelled())
        co_return;
    view.SetSpendInteractable(true);
    if (!reply.IsSuccess())
    {
        // When the server had done this favour before, the current state is loaded instead of an
        // error shown.
        if (!wasDoneBefore)
            ShowError(services.toasts, reply.Error());
        else if (!began.Active.IsCancelled())
            co_await LoadAsync(began.Active);
        co_return;
    }
    const int before = condition ? condition->ContractMatchesRemaining : 0;
    condition = reply.Value();
    // Comes before PlayRenewed, which counts up to the preview drawn here; a render afterwards
    // would stop the count.
    SetSteps(0);
    if (!began.Active.IsCancelled() && before < condition->ContractMatchesRemaining)
        view.PlayRenewed(before);
}

// Selling

Task<> PlayerCardDetailContractTabPresenter::SellAsync()
{
    if (!model || !model->SellPrice || busy)
        co_return;
    const Showing began = Now();
    if (!began.Card->IsSellable)
    {
        services.logger.Info(QStringLiteral("[ContractTab] Sell blocked: player is in the starting XI"));
        ShowError(services.toasts, GameServerError::Client(QStringLiteral("owned_cards.cannot_sell_squadded"),
                                                           QStringLiteral("cannot sell a squadded player")));
        co_return;
    }
    if (!began.Card->OnSellRequestedAsync)
        co_return;
    // Also covers the question, so that a second press can't ask it twice.
    const Busy::Hold hold = busy.Begin();
    const bool isSure =
        co_await AskAsync(services.popups, QStringLiteral("فروش بازیکن"),
                          QStringLiteral("آیا می‌خواهید این بازیکن را بفروشید؟"),
                          QStringLiteral("بله"), QStringLiteral("خیر"));
    if (!isSure)
        co_return;
    // Without a gain that flies, the header shows the balance as soon as this is over.
    const BalanceHold balance = services.gains.BeginHold(money);
    const std::optional<int> brought = co_await began.Card->OnSellRequestedAsync(began.Card->InstanceId);
    if (!brought)
        co_return;
    // The sale stands even when the popup has gone; then the gain plays without a button to start
    // from.
    const bool isSeen = !began.Shown.IsCancelled();
    services.gains.Play(money, *brought, isSeen ? view.sellButton : nullptr);
    services.audio.PlaySfx(services.sounds.Purchase());
    if (!isSeen)
        co_return;
    Sold.Raise();
    // Also when he looks at another tab meanwhile: the card is no longer his.
    if (!began.Active.IsCancelled())
        co_await FrameLoop::Current().Delay(CLOSE_AFTER_SALE_SECONDS, began.Shown);
    if (!began.Shown.IsCancelled())
        popup.Hide();
}
