/*
 * Shows how tired and injured a card's player is, and lets the user queue stamina steps and a heal
 * before paying with kits or an advert. Bind empties everything for a new card; Activate loads the
 * condition and starts the countdown. Each condition that arrives goes through Take, which
 * replaces the state, empties the queue and draws anew. Clicks only change the queue, until
 * SpendAsync or WatchAdAsync hands a copy of it to RecoverAsync. Work that waits keeps the showing
 * it began in, and checks it before touching the view again.
 */
#include "ui/cards/detail/StatusTab.h"

#include "engine/frames/FrameLoop.h"
#include "server/errors/ShowError.h"

#include <cmath>

PlayerCardDetailStatusTabPresenter::PlayerCardDetailStatusTabPresenter(PresenterBase& popup,
                                                                       PlayerCardDetailStatusTabView& view,
                                                                       Services services)
    : CardCareTab(popup, view, services.loading, services.logger, services.adverts, DefaultAdUnitType::PlayerStats,
                  QStringLiteral("[StatusTab]")),
      view(view),
      services(services),
      binder(services.affordability, services.wallet)
{
    links += view.StaminaActionClicked.Subscribe([this] { HandleStaminaAction(); });
    links += view.HealthActionClicked.Subscribe([this] { HandleHealthAction(); });
    links += view.CancelClicked.Subscribe([this] { HandleCancel(); });
    links += view.AdClicked.Subscribe([this] { Forget(WatchAdAsync()); });
    links += view.SpendClicked.Subscribe([this] { Forget(SpendAsync()); });
    links += view.BigSpendClicked.Subscribe([this] { Forget(SpendAsync()); });
    links += services.conditions.Changed.Subscribe([this] { TakeNews(); });
    // Step size and costs come from the rules, so new config is drawn at once, but only while the
    // popup is shown.
    links += services.config.Changed.Subscribe([this] {
        if (!Now().Shown.IsCancelled())
            Render();
    });
}

void PlayerCardDetailStatusTabPresenter::Bind(PopupPointer value)
{
    CardCareTab::Bind(std::move(value));
    // Without a state the click handlers and Render return early, so the old card's numbers can't
    // be queued against the new one.
    state.reset();
    queue = {};
    busy = {};
    binder.Clear();
    view.Clear();
    view.SetStaminaAvailable(services.energyStamina.IsStaminaEnabled());
}

void PlayerCardDetailStatusTabPresenter::Activate()
{
    CardCareTab::Activate();
    Forget(LoadAsync(Now().Active));
    Forget(TickAsync(Now().Active));
}

Task<> PlayerCardDetailStatusTabPresenter::LoadAsync(Until left)
{
    if (!model)
        co_return;
    // The copy ties the request to the card the load began with, even if another is bound while
    // the overlay opens.
    const PopupPointer card = model;
    LoadingHandle overlay = co_await services.loading.ShowAsync();
    const Result<PlayerConditionState> reply = co_await services.conditions.GetCondition(card->InstanceId, left);
    overlay.Dispose();
    if (reply.IsSuccess())
        Take(reply.Value());
    else
    {
        services.logger.Warn("[StatusTab] GetCondition failed: " + reply.Error().Key);
        ShowError(services.toasts, reply.Error());
        // A failed reload leaves the earlier state on screen; Missing is raised only when there is
        // nothing to show.
        if (!state)
            Missing.Raise();
    }
}

Task<> PlayerCardDetailStatusTabPresenter::TickAsync(CancellationToken token)
{
    // The loop has no exit of its own: it counts on the token given to Delay to end it. Only the
    // recovery lines are redrawn, so prices aren't bound anew on every tick.
    while (true)
    {
        co_await FrameLoop::Current().Delay(1, token);
        if (state)
            RenderRecoveryLines();
    }
}

void PlayerCardDetailStatusTabPresenter::Take(const PlayerConditionState& value)
{
    state = value;
    // The queue was put together against the old state, so it is emptied before drawing.
    queue = {};
    Render();
    SevereInjuryChanged.Raise(state->InjuryLevel == PlayerInjuryLevel::Severe || state->IsSuspended());
}

void PlayerCardDetailStatusTabPresenter::TakeNews()
{
    // While busy, the running recovery brings its own reply, and taking the news as well would
    // empty the queue under it.
    if (!state || busy || Now().Shown.IsCancelled())
        return;
    const PlayerConditionState* news = services.conditions.Find(model->InstanceId);
    if (!news)
        return;
    // Both copies must be made before Take, which overwrites the state and empties the queue.
    const PlayerConditionState before = *state;
    const Queue wanted = queue;
    Take(*news);
    // By himself he recovers more slowly than by a single kit.
    const int withKit = std::min(before.MaxStamina, before.Stamina + services.rules.QuickRecoveryAmount());
    const bool isTreated = (wanted.StaminaSteps > 0 && state->Stamina >= withKit) ||
                           (wanted.HealsInjury && state->InjuryLevel < before.InjuryLevel);
    if (isTreated)
    {
        advert.SetDone();
        if (IsActive())
            PlayRecovery(before, wanted);
        return;
    }
    // The news was not the queued recovery, so the user's choice is put back and drawn again.
    queue = wanted;
    Render();
}

// What is said of him

int PlayerCardDetailStatusTabPresenter::HealUnits() const
{
    // The price follows the present injury level, so it can change with the state while the heal
    // stays queued.
    return state && queue.HealsInjury ? services.rules.InjuryRecoveryCost(state->InjuryLevel) : 0;
}

int PlayerCardDetailStatusTabPresenter::StaminaPercent() const
{
    // A maximum below 1 counts as fully rested, which also avoids dividing by zero.
    if (state->MaxStamina < 1)
        return 100;
    return int(std::nearbyint(float(state->Stamina) * 100.0F / float(state->MaxStamina)));
}

QString PlayerCardDetailStatusTabPresenter::StateText() const
{
    if (state->IsStaminaFull())
        return QStringLiteral("انرژی کامل");
    if (Band() != EnergyBand::Low)
        return QStringLiteral("جای بهبود دارد");
    // Within the low band, 14 percent is already very tired, while 15 is only tired.
    return StaminaPercent() < VERY_TIRED_PERCENT ? QStringLiteral("بسیار خسته") : QStringLiteral("خسته");
}

QString PlayerCardDetailStatusTabPresenter::CountdownText(qint64 target, qint64 now)
{
    if (target <= 0)
        return {};
    // What is left is cut down to whole units: 59 gives 59 seconds, 119 gives 1 minute, 3599 gives
    // 59 minutes and 7199 gives 1 hour. A moment already past says "soon" instead of a negative
    // number.
    const qint64 left = target - now;
    const auto says = [](const QString& when) { return QStringLiteral("بهبود خودکار: ") + when; };
    if (left < 1)
        return says(QStringLiteral("به‌زودی"));
    if (left < 60)
        return says(QStringLiteral("%1 ثانیه").arg(left));
    if (left < 3600)
        return says(QStringLiteral("%1 دقیقه").arg(left / 60));
    return says(QStringLiteral("%1 ساعت").arg(left / 3600));
}

StatusTabWarning PlayerCardDetailStatusTabPresenter::Warning() const
{
    // Only one warning fits, and an injury goes before tiredness. Tiredness counts only while
    // stamina is enabled.
    if (state->InjuryLevel == PlayerInjuryLevel::Minor)
        return StatusTabWarning::MinorInjury;
    if (state->InjuryLevel == PlayerInjuryLevel::Severe)
        return StatusTabWarning::SevereInjury;
    const bool isExhausted = services.energyStamina.IsStaminaEnabled() && Band() == EnergyBand::Low;
    return isExhausted ? StatusTabWarning::Exhausted : StatusTabWarning::None;
}

void PlayerCardDetailStatusTabPresenter::Render()
{
    if (!state)
        return;
    RenderRecoveryLines();
    // The advert is offered for exactly one queued unit, the same condition WatchAdAsync checks.
    // One step alone gives 1; one step with a heal of 2 units gives 3, so only kits will do.
    view.RenderConfirmRow(QueuedUnits() > 0, QueuedUnits() == 1, StaminaCost(), HealUnits(), services.currencies);
    view.RenderWarning(Warning());
    view.RenderBan(state->IsSuspended());
    // Prices come after the confirm row, because their colouring depends on which price the row
    // put on the small button.
    RefreshPrices();
}

void PlayerCardDetailStatusTabPresenter::RenderRecoveryLines()
{
    // The recovery moments are in seconds, so the wall time is brought down from milliseconds.
    // Callers make sure there is a state.
    const qint64 now = FrameLoop::Current().WallTimeMs() / 1000;
    // At 80 of 100 with two steps of 25 this is 130; the preview below caps it at 100.
    const int recovered = state->Stamina + queue.StaminaSteps * services.rules.QuickRecoveryAmount();
    view.RenderStamina({.Current = state->Stamina,
                        .Max = state->MaxStamina,
                        .Preview = std::min(state->MaxStamina, recovered),
                        .Steps = queue.StaminaSteps,
                        .StateText = StateText(),
                        .RecoveryText = CountdownText(state->StaminaFullAtUnix, now),
                        .Band = Band()});
    view.RenderHealth(state->InjuryLevel, CountdownText(state->InjuryHealsAtUnix, now), HealUnits());
    if (IsActive())
        AskWhatHasHealed();
}

void PlayerCardDetailStatusTabPresenter::AskWhatHasHealed()
{
    // Both moments are asked before the test, so that one being due doesn't skip the other. One
    // refresh then serves both.
    const bool isRested = fullStamina.IsTimeToAsk(state->StaminaFullAtUnix * 1000);
    const bool isHealed = healing.IsTimeToAsk(state->InjuryHealsAtUnix * 1000);
    if (isRested || isHealed)
        Forget(services.conditions.RefreshAsync(Now().Active.Quietly()));
}

void PlayerCardDetailStatusTabPresenter::RefreshPrices()
{
    // Bindings for the former costs go first, or they would go on colouring the new prices.
    binder.Clear();
    if (StaminaCost() > 0)
        binder.Bind(CurrencyKey::Stamina, StaminaCost(), [this](bool value) { view.SetStaminaCostAffordable(value); });
    if (HealUnits() > 0)
        binder.Bind(CurrencyKey::Health, HealUnits(), [this](bool value) { view.SetHealthCostAffordable(value); });
}

// Putting it together

void PlayerCardDetailStatusTabPresenter::HandleStaminaAction()
{
    if (!state || busy)
        return;
    // Steps are rounded up so that the last may be a partial one: 55 missing at 25 a step gives
    // 2.2, so 3 steps are allowed and a fourth click adds nothing. At full stamina none is added.
    const float missing = float(state->MaxStamina - state->Stamina);
    if (queue.StaminaSteps < int(std::ceil(missing / float(services.rules.QuickRecoveryAmount()))))
        ++queue.StaminaSteps;
    Render();
}

void PlayerCardDetailStatusTabPresenter::HandleHealthAction()
{
    if (!state || state->IsHealthy() || busy)
        return;
    // A flag and not a count, so pressing again doesn't raise the price.
    queue.HealsInjury = true;
    Render();
}

void PlayerCardDetailStatusTabPresenter::HandleCancel()
{
    // A recovery under way carries its own copy of the queue, so this changes only what is offered
    // next.
    queue = {};
    Render();
}

// Paying

Task<bool> PlayerCardDetailStatusTabPresenter::CanPayAsync(CurrencyKey currency, int cost, QString kits)
{
    // A cost of nothing counts as payable, so SpendAsync can ask for both currencies without
    // looking at which is queued.
    if (cost < 1 || services.affordability.CanAfford(currency, cost))
        co_return true;
    const Showing began = Now();
    services.logger.Info(QStringLiteral("[StatusTab] Spend blocked: insufficient %1 (cost=%2)").arg(kits).arg(cost));
    const bool canPay = co_await services.shortfall.ResolveAsync(currency, cost, ClosePopup());
    // Resolving the shortfall can take a while: the tab may have been left, the state dropped or
    // another recovery begun.
    co_return canPay && !began.Active.IsCancelled() && state && !busy;
}

Task<> PlayerCardDetailStatusTabPresenter::SpendAsync()
{
    if (!state || busy || QueuedUnits() == 0 || !IsActive())
        co_return;
    const Showing began = Now();
    const bool hasStamina = co_await CanPayAsync(CurrencyKey::Stamina, StaminaCost(), QStringLiteral("stamina kits"));
    if (!hasStamina)
        co_return;
    const bool hasHealth = co_await CanPayAsync(CurrencyKey::Health, HealUnits(), QStringLiteral("med kits"));
    // The queue may have been cancelled or emptied while a shortfall was being resolved.
    if (!hasHealth || QueuedUnits() == 0)
        co_return;
    // Kits change both the wallet and the condition. Without a turn nothing is sent, and the
    // buttons are still untouched.
    std::optional<PaymentTurn> turn = services.paid.TryBegin({Fact::Wallet, Fact::Conditions});
    if (!turn)
        co_return;
    view.SetSpendInteractable(false);
    co_await RecoverAsync(began, ConditionRecoverSource::Item, queue, std::move(*turn), busy.Begin());
}

Task<> PlayerCardDetailStatusTabPresenter::WatchAdAsync()
{
    if (!state || busy || QueuedUnits() != 1 || !IsActive())
        co_return;
    const Showing began = Now();
    // Cancel still works during the advert, so what was promised for watching is copied first.
    const Queue wanted = queue;
    // An advert spends nothing, so no balance changes.
    std::optional<PaymentTurn> turn = services.paid.TryBegin({Fact::Conditions});
    if (!turn)
        co_return;
    // The hold covers the advert and then moves into RecoverAsync, leaving no gap in which a
    // second recovery could start.
    Busy::Hold hold = busy.Begin();
    view.SetSpendInteractable(false);
    const bool isWatched = co_await advert.WatchAsync(QStringLiteral("recover"), began.Active);
    if (isWatched)
        co_await RecoverAsync(began, ConditionRecoverSource::Ad, wanted, std::move(*turn), std::move(hold));
    else if (!began.Shown.IsCancelled())
        view.SetSpendInteractable(true);
}

// The nameless hold lives in the coroutine's frame, so the tab stays busy until this method has
// finished.
Task<> PlayerCardDetailStatusTabPresenter::RecoverAsync(Showing began, ConditionRecoverSource source, Queue wanted,
                                                        PaymentTurn turn, Busy::Hold)
{
    // Card id and queue are captured by value, so the request stays the same whatever is queued or
    // bound later. No token of this showing goes with it: leaving doesn't call off a recovery
    // already sent.
    const Asking ask = [this, id = began.Card->InstanceId, wanted, source] {
        return services.conditions.Recover({id, wanted.StaminaSteps, wanted.HealsInjury, source}, {});
    };
    const auto [reply, wasDoneBefore] =
        co_await CareAsync(began, source, ask, QStringLiteral("Recover"), std::move(turn));
    // From here on the view may already belong to another card.
    if (began.Shown.IsCancelled())
        co_return;
    view.SetSpendInteractable(true);
    if (reply.IsSuccess())
    {
        // Take overwrites the state, and PlayRecovery needs the old one to see what changed.
        const std::optional<PlayerConditionState> before = state;
        Take(reply.Value());
        if (before && !began.Active.IsCancelled())
            PlayRecovery(*before, wanted);
    }
    else if (!wasDoneBefore)
        ShowError(services.toasts, reply.Error()); // What was put together stays, for another try.
    else if (!began.Active.IsCancelled())
        co_await LoadAsync(began.Active);
}

void PlayerCardDetailStatusTabPresenter::PlayRecovery(const PlayerConditionState& before, const Queue& wanted)
{
    // A burst plays only for what was both queued and really improved.
    if (wanted.StaminaSteps > 0 && state->Stamina > before.Stamina)
        view.PlayStaminaRecovered();
    if (wanted.HealsInjury && state->InjuryLevel != before.InjuryLevel)
        view.PlayHealthRecovered();
}
