/*
 * Lets a card gain experience for tokens and rise in rank for money. Activate loads the
 * progression once per card, and Render picks the look for it. Both purchases take the same road:
 * check the balance, take a payment turn, ask the server, update the card, give the turn back, and
 * touch the view only if the showing still lasts. A purchase that ends without an answer sets
 * isUnsettled, and SettleAsync then asks how things stand at the next refresh of the conditions.
 */
#include "ui/cards/detail/UpgradeTab.h"

#include "foundation/popups/confirm/Ask.h"
#include "server/errors/IsAnswer.h"
#include "server/errors/ShowError.h"

PlayerCardDetailUpgradeTabPresenter::PlayerCardDetailUpgradeTabPresenter(
    PresenterBase& popup, PlayerCardDetailUpgradeTabView& view, IPlayerCardDetailCelebrationAnimator& celebration,
    Services services)
    : PlayerCardDetailTabPresenterBase(popup, view),
      view(view),
      celebration(celebration),
      services(services),
      binder(services.affordability, services.wallet)
{
    links += view.AddXpSmallClicked.Subscribe([this] { Forget(AddXpAsync(ADD_XP_SMALL)); });
    links += view.AddXpLargeClicked.Subscribe([this] { Forget(AddXpAsync(ADD_XP_LARGE)); });
    links += view.RankUpClicked.Subscribe([this] { Forget(RankUpAsync()); });
    // The refresh collects questions to wait for, and this tab adds one only while the outcome of
    // a purchase is unknown. It is tied to the popup being shown, so it also runs while another
    // tab is open.
    links += services.conditions.Refreshing.Subscribe([this](PlayerConditionService::Questions& questions) {
        if (isUnsettled)
            questions.push_back(SettleAsync(Now().Shown));
    });
}

void PlayerCardDetailUpgradeTabPresenter::Bind(PopupPointer value)
{
    PlayerCardDetailTabPresenterBase::Bind(std::move(value));
    // Without a progression the next Activate loads one for the new card.
    progression.reset();
    // The doubt was about the former card.
    isUnsettled = false;
    view.StopBursts();
    view.ResetProgressBar();
    // A purchase still running for the former card won't switch the buttons back on, as its
    // showing is over.
    view.SetAddXpButtonsInteractable(true);
    view.SetRankUpButtonInteractable(true);
    RefreshPrices();
}

void PlayerCardDetailUpgradeTabPresenter::Activate()
{
    PlayerCardDetailTabPresenterBase::Activate();
    if (progression)
        Render(false);
    else
        Forget(LoadAsync(Now().Active));
}

bool PlayerCardDetailUpgradeTabPresenter::IsReadyToUpgrade() const
{
    // Until the progression is loaded, the card's own flag answers; without a card the answer is
    // no.
    return progression ? progression->ReadyToUpgrade() : model && model->ReadyToUpgrade;
}

Task<> PlayerCardDetailUpgradeTabPresenter::LoadAsync(Until left)
{
    if (!model)
        co_return;
    const PopupPointer card = model;
    view.ResetProgressBar();
    LoadingHandle overlay = co_await services.loading.ShowAsync();
    const Result<ProgressionState> state = co_await services.progressions.GetState(card->InstanceId, left);
    if (!state.IsSuccess())
    {
        // The overlay goes before the dialog, which is waited for and would otherwise stand under
        // it.
        overlay.Dispose();
        services.logger.Warn("[UpgradeTab] GetState failed: " + state.Error().Key);
        Missing.Raise();
        co_await ShowErrorDialogAsync(state.Error());
        co_return;
    }
    progression = state.Value();
    Render(false);
}

Task<Result<>> PlayerCardDetailUpgradeTabPresenter::SettleAsync(Until closed)
{
    const PopupPointer card = model;
    const Result<ProgressionState> state = co_await services.progressions.GetState(card->InstanceId, closed.Quietly());
    // An error that is itself an answer doesn't fail the refresh, but isUnsettled stays set, so
    // the next refresh asks again.
    if (!state.IsSuccess())
        co_return IsAnswer(state.Error()) ? Result<>::Ok() : Result<>::Fail(state.Error());
    isUnsettled = false;
    // Compared before the progression is replaced. Going from rank 3 to 4 means the rank-up went
    // through after all, so Upgraded is raised and no gain of experience is highlighted.
    const bool hasRisen = progression && state.Value().Rank > progression->Rank;
    progression = state.Value();
    Grow(*card, *progression);
    Render(!hasRisen && IsActive());
    if (hasRisen)
        Upgraded.Raise();
    co_return Result<>::Ok();
}

void PlayerCardDetailUpgradeTabPresenter::Render(bool highlightGain)
{
    if (!progression)
        return;
    RefreshPrices();
    ReadyToUpgradeChanged.Raise(progression->ReadyToUpgrade());
    // At the highest rank there is no next threshold or cost, and 0 stands in for them.
    const int threshold = progression->NextXpThreshold.value_or(0);
    const int cost = progression->NextRankCost.value_or(0);
    // The highest rank is tested first, as nothing more can be bought there. A ready card shows
    // its experience filling up only right after a gain, and otherwise goes straight to the ready
    // look.
    if (progression->IsMaxRank())
    {
        // A card without a banner is looked up as 0, and a banner that isn't found leaves the
        // outline empty.
        const std::optional<int> frame = model->Card ? model->Card->BannerAssetId : std::nullopt;
        const BannerAssetModel* banner = services.banners.GetById(frame.value_or(0));
        view.RenderLastLevel(progression->Rank, banner ? banner->LargeGemOutlineUrl : QString());
    }
    else if (progression->ReadyToUpgrade() && highlightGain)
        view.RenderGainToReady(progression->Rank, progression->Xp, threshold, cost);
    else if (progression->ReadyToUpgrade())
        view.RenderReady(progression->Rank, cost);
    else
        view.RenderProgress(progression->Rank, progression->Xp, threshold, highlightGain);
}

void PlayerCardDetailUpgradeTabPresenter::RefreshPrices()
{
    view.SetXpCosts(ADD_XP_SMALL, ADD_XP_LARGE);
    // Each drawing binds anew, so the former rank's price must go first. The money price is bound
    // only when the card is ready to rise.
    binder.Clear();
    binder.Bind(CurrencyKey::Token, ADD_XP_SMALL, [this](bool value) { view.SetAddXpSmallAffordable(value); });
    binder.Bind(CurrencyKey::Token, ADD_XP_LARGE, [this](bool value) { view.SetAddXpLargeAffordable(value); });
    if (progression && progression->ReadyToUpgrade())
        binder.Bind(CurrencyKey::Money, progression->NextRankCost.value_or(0),
                    [this](bool value) { view.SetRankUpAffordable(value); });
}

// Training

Task<> PlayerCardDetailUpgradeTabPresenter::AddXpAsync(int tokens)
{
    if (!IsActive())
        co_return;
    // Kept from before the waits, so the reply is credited to the card that was paid for, whatever
    // is bound by then.
    const Showing began = Now();
    if (!services.affordability.CanAfford(CurrencyKey::Token, tokens))
    {
        services.logger.Info(QStringLiteral("[UpgradeTab] AddXp blocked: insufficient token (amount=%1)").arg(tokens));
        const bool canPay = co_await services.shortfall.ResolveAsync(CurrencyKey::Token, tokens, ClosePopup());
        if (!canPay || began.Active.IsCancelled())
            co_return;
    }
    std::optional<PaymentTurn> turn = services.paid.TryBegin({Fact::Wallet, Fact::Squad, Fact::Conditions});
    if (!turn)
        co_return;
    // Only after the turn is won, so that none of the early returns leaves the buttons switched
    // off.
    view.SetAddXpButtonsInteractable(false);
    LoadingHandle overlay = co_await services.loading.ShowAsync();
    // Remembered before the request, so that becoming ready is told only on the change and not
    // again with each later gain.
    const bool wasReady = progression && progression->ReadyToUpgrade();
    const Result<ProgressionState> reply = co_await services.progressions.AddXp(began.Card->InstanceId, tokens, {});
    if (reply.IsSuccess())
    {
        // Done before asking whether the popup is still shown: the tokens are spent and the card
        // has grown even if the user has left.
        const bool isLarge = tokens == ADD_XP_LARGE;
        services.resources.ReportSink(CurrencyKey::Token, tokens, QStringLiteral("player_xp"),
                                      isLarge ? QStringLiteral("xp_large") : QStringLiteral("xp_small"));
        began.Card->ReadyToUpgrade = reply.Value().ReadyToUpgrade();
        if (!wasReady && began.Card->ReadyToUpgrade)
            began.Tell(&Popup::OnCardBecameReadyToUpgradeAsync);
        began.Tell(&Popup::OnCardProgressChangedAsync);
    }
    else
        services.logger.Warn("[UpgradeTab] AddXp failed: " + reply.Error().Key);
    // The turn is given back before any error dialog, so an open dialog doesn't hold up other
    // payments.
    turn.reset();
    if (began.Shown.IsCancelled())
        co_return;
    overlay.Dispose();
    view.SetAddXpButtonsInteractable(true);
    if (!reply.IsSuccess())
    {
        // Without an answer the experience may have been added all the same. An earlier doubt
        // isn't wiped out by a later clear refusal.
        isUnsettled |= !IsAnswer(reply.Error());
        co_await ReportAsync(reply.Error());
        co_return;
    }
    progression = reply.Value();
    // If the tab was left meanwhile, the new numbers are drawn without the highlight and the
    // sound.
    Render(!began.Active.IsCancelled());
    if (!began.Active.IsCancelled())
        services.audio.PlaySfx(services.sounds.IncreaseXp());
}

Task<> PlayerCardDetailUpgradeTabPresenter::RankUpAsync()
{
    if (!IsActive() || !progression)
        co_return;
    const Showing began = Now();
    // Read once, so the amount checked, offered in the shortfall and reported is the same even if
    // the progression changes while waiting.
    const int cost = progression->NextRankCost.value_or(0);
    if (!services.affordability.CanAfford(CurrencyKey::Money, cost))
    {
        services.logger.Info(QStringLiteral("[UpgradeTab] RankUp blocked: insufficient money (cost=%1)").arg(cost));
        const bool canPay = co_await services.shortfall.ResolveAsync(CurrencyKey::Money, cost, ClosePopup());
        // Binding another card during the shortfall drops the progression, so it is tested again.
        if (!canPay || began.Active.IsCancelled() || !progression)
            co_return;
    }
    std::optional<PaymentTurn> turn = services.paid.TryBegin({Fact::Wallet, Fact::Squad, Fact::Conditions});
    if (!turn)
        co_return;
    view.SetRankUpButtonInteractable(false);
    LoadingHandle overlay = co_await services.loading.ShowAsync();
    const Result<ProgressionState> reply = co_await services.progressions.RankUp(began.Card->InstanceId, {});
    if (reply.IsSuccess())
    {
        // Card, squad and wallet first: he may leave in the middle of the celebration.
        services.resources.ReportSink(CurrencyKey::Money, cost, QStringLiteral("player_rank_up"),
                                      QStringLiteral("rank_up"));
        Grow(*began.Card, reply.Value());
        turn->Outdate();
        began.Tell(&Popup::OnCardUpgradedAsync);
    }
    else
        services.logger.Warn("[UpgradeTab] RankUp failed: " + reply.Error().Key);
    turn.reset();
    if (began.Shown.IsCancelled())
        co_return;
    overlay.Dispose();
    view.SetRankUpButtonInteractable(true);
    if (!reply.IsSuccess())
    {
        isUnsettled |= !IsAnswer(reply.Error());
        co_await ReportAsync(reply.Error());
        co_return;
    }
    progression = reply.Value();
    Render(false);
    if (!began.Active.IsCancelled())
    {
        services.audio.PlaySfx(services.sounds.LevelUp());
        view.PlayRankUp();
        // The celebration is bound to the active tab, while Upgraded below waits for it and needs
        // only the popup to be shown still.
        co_await celebration.PlayRankUpAsync(progression->IsMaxRank(), began.Active);
    }
    if (!began.Shown.IsCancelled())
        Upgraded.Raise();
}

// Brings the card in line with a server state. It works on the card passed in and not on the bound
// one, which may have changed.
void PlayerCardDetailUpgradeTabPresenter::Grow(Popup& card, const ProgressionState& state) const
{
    card.ReadyToUpgrade = state.ReadyToUpgrade();
    if (!card.Card)
        return;
    // The gain is what the effective overall adds to the base: 84 over a base of 80 gives 4.
    // Taking it from the base each time means that applying the same state twice doesn't add it
    // twice.
    const int score = state.EffectiveOverall - card.Card->BaseOverall;
    card.Card = WithAdditionalActiveScore(card.Card, score);
    // The number beside the card also takes the penalty for his position into account, so it can
    // differ from the gain above.
    card.AdditionalOverall = services.affinity.NetAdditionalScore(score, card.PositionPenaltyPoints);
}

// What goes wrong

Task<> PlayerCardDetailUpgradeTabPresenter::ReportAsync(GameServerError error)
{
    // Too little money gets a brief toast; other errors go to a dialog, which the caller waits
    // for.
    if (error.Key == QStringLiteral("economy.insufficient_funds"))
        ShowError(services.toasts, error);
    else
        co_await ShowErrorDialogAsync(error);
}

Task<> PlayerCardDetailUpgradeTabPresenter::ShowErrorDialogAsync(GameServerError error)
{
    // Returning here also skips the error sound, so a network error isn't announced twice.
    if (error.IsNetwork())
        co_return; // The road to the server has told it.
    services.errorSound.Play();
    co_await TellAsync(services.popups, QStringLiteral("ارتقا"), ErrorCatalog::ToMessage(error),
                       QStringLiteral("باشه"));
}
