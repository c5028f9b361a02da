/*
 * Lets him pick cards outside his squad and sell them together. The filters restart a paged list
 * in outside, and RenderGrid draws it with the prices and marks from selectedPrices, which
 * outlives a change of filter. A sale runs from the selection through a confirmation to SellAsync,
 * which sends the ids and then loads the list again. While isSelling is set, squad changes are
 * ignored, because the sale's own answer brings the new count and tells the model's listener.
 */
#include "ui/cards/sell/SellPlayersPage.h"

#include "foundation/screens/UIFactory.h"
#include "server/errors/ErrorCatalog.h"
#include "server/errors/IsAnswer.h"
#include "server/errors/ShowError.h"
#include "services/formation/FormationService.h"

const DeclaredScreen<SellPlayersPagePresenter> declared;

namespace {
const QString money = QStringLiteral("money");
}

void SellPlayersPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    // An earlier opening may have left a filter, a selection or an unfinished sale behind, so all
    // of it starts afresh.
    category = PositionCategory::Striker;
    position.reset();
    selectedPrices.clear();
    isOwnedCountLoaded = false;
    isSelling = false;

    SellPlayersPageView& view = GetView();
    whileOpen +=
        view.categoryFilters->Selected.Subscribe([this](PositionCategory value) { HandleCategorySelected(value); });
    whileOpen += view.positionFilters->Selected.Subscribe(
        [this](std::optional<PositionCode> value) { HandlePositionSelected(value); });
    whileOpen += view.SelectionToggled.Subscribe([this](int instanceId) { HandleSelectionToggled(instanceId); });
    whileOpen += view.ReachedBottom.Subscribe([this] { HandleReachedBottom(); });
    whileOpen += view.SellClicked.Subscribe([this] { HandleSellClicked(); });
    whileOpen += view.SellConfirmed.Subscribe([this] {
        // The confirmation closes first, so it does not stay up while the sale runs.
        SetConfirmingSell(false);
        Forget(SellAsync(UntilClosed()));
    });
    whileOpen += view.SellCancelled.Subscribe([this] { SetConfirmingSell(false); });
    whileOpen += view.BackClicked.Subscribe([this] { services.pages.GoBack(); });
    whileOpen += services.backKey.Pressed.Subscribe([this] { HandleBackPressed(); });

    services.header.Set({money});
    view.categoryFilters->SetChosen(category);
    view.positionFilters->BuildChips();
    view.positionFilters->SetSelected({});
    RefreshSellBar();
    SetConfirmingSell(false);
    view.SetCapCounter(ownedCount, services.cap.MaxOwnedCards());
    whileOpen += services.squad.Changed.Subscribe([this] { HandleSquadChanged(); });
    whileOpen += services.config.Changed.Subscribe([this] { RenewPrices(); });
    if (!services.squad.GetSnapshot())
        services.facts.Outdate({Fact::Squad}); // Then it is asked for until it comes.
    // Takes the count at once when a squad is already known; otherwise the Changed event brings it
    // later. It comes before the load, as the subscription above reports only later changes.
    HandleSquadChanged();
    StartLoad();
}

void SellPlayersPagePresenter::OnClose()
{
    outside.End();
    PresenterBase::OnClose();
}

void SellPlayersPagePresenter::HandleBackPressed()
{
    // An open popup takes the key first, even during a sale. With none open, a running sale
    // swallows it, then an open confirmation closes, and only then does the page go back.
    if (services.popups.TryCloseActive() || isSelling)
        return;
    if (isConfirmingSell)
        SetConfirmingSell(false);
    else
        services.pages.GoBack();
}

void SellPlayersPagePresenter::HandleSquadChanged()
{
    const SquadSnapshotPointer squad = services.squad.GetSnapshot();
    if (!squad || isSelling)
        return; // The sale's own answer tells.
    ownedCount = squad->OwnedCardCount();
    isOwnedCountLoaded = true;
    GetView().SetCapCounter(ownedCount, services.cap.MaxOwnedCards());
    const auto& owned = squad->IsNewByInstanceId();
    // Drops selected cards that are no longer owned. With 7 and 9 selected and only 9 still owned,
    // 7 goes, the list reloads and the listener is told. When nothing was dropped, the grid stays
    // as it is.
    if (std::erase_if(selectedPrices, [&owned](const auto& man) { return !owned.contains(man.first); }) == 0)
        return;
    SetConfirmingSell(false);
    StartLoad();
    if (Model().OnSold)
        Forget(Model().OnSold());
}

void SellPlayersPagePresenter::StartLoad()
{
    // Begin sets the filter and starts the paging over, so it must come before the fetch that asks
    // for the next page.
    outside.Begin(category, position, UntilClosed());
    GetView().ClearGrid();
    Forget(FetchPageAsync(true));
}

Task<> SellPlayersPagePresenter::FetchPageAsync(bool showLoading)
{
    LoadingHandle overlay;
    if (showLoading)
        overlay = co_await services.loading.ShowAsync();
    const Result<> reply = co_await outside.NextAsync();
    if (!reply.IsSuccess())
    {
        services.logger.Error("[SellPlayers] out-of-squad load failed (key=" + reply.Error().Key + ")");
        // Retry is for an empty list. When a later page fails, the cards already loaded stay in
        // view.
        if (outside.Cards().empty())
            GetView().retry->Offer([this] {
                StartLoad();
                return Done();
            });
    }
    RenderGrid(); // After a failure too: cards that were sold must not stay.
}

void SellPlayersPagePresenter::HandleReachedBottom()
{
    if (outside.HasMore())
        Forget(FetchPageAsync(false));
}

void SellPlayersPagePresenter::HandleCategorySelected(PositionCategory value)
{
    category = value;
    // The old position would still narrow the new category's list, so it is dropped here and in
    // the chips before the single load.
    position.reset();
    GetView().positionFilters->SetSelected({});
    StartLoad();
}

void SellPlayersPagePresenter::HandlePositionSelected(std::optional<PositionCode> value)
{
    position = value;
    StartLoad();
}

void SellPlayersPagePresenter::HandleSelectionToggled(int instanceId)
{
    const OutOfSquadCardModel* card = outside.Find(instanceId);
    // A card that was selected is erased and the block is skipped. One that was not is added,
    // provided the list has it, since its price comes from there.
    if (selectedPrices.erase(instanceId) == 0 && card)
    {
        // Counts what would remain with this card sold too: 20 owned and 3 selected leave 16,
        // which a minimum of 17 refuses. Until the owned count is known, nothing is refused.
        const int left = ownedCount - int(selectedPrices.size()) - 1;
        if (isOwnedCountLoaded && left < services.cap.MinOwnedCards())
        {
            const auto refusal = GameServerError::Client(QStringLiteral("owned_cards.min_reached"));
            services.toasts.Show(ErrorCatalog::ToMessage(refusal), ToastType::Error);
            return;
        }
        selectedPrices[instanceId] = PriceOf(*card);
    }
    services.audio.PlaySfx(services.sounds.CardSelect());
    // The confirmation was for another selection, so he has to ask for it again.
    if (isConfirmingSell)
        SetConfirmingSell(false);
    RenderGrid();
}

int SellPlayersPagePresenter::PriceOf(const OutOfSquadCardModel& card) const
{
    // A card without progression is priced as rank 0.
    return services.pricing.PriceFor(card.BaseOverall, card.Progression ? card.Progression->Rank : 0);
}

void SellPlayersPagePresenter::RenewPrices()
{
    // Cards that the present filter has not loaded cannot be priced here and keep their stored
    // price.
    for (auto& [instanceId, price] : selectedPrices)
        if (const OutOfSquadCardModel* card = outside.Find(instanceId))
            price = PriceOf(*card);
    RenderGrid();
}

void SellPlayersPagePresenter::RenderGrid()
{
    std::vector<SellPlayerCardModel> cells;
    for (const OutOfSquadCardModel& card : outside.Cards())
        cells.push_back({.InstanceId = card.InstanceId,
                         .Name = card.DisplayName,
                         .PhotoUrl = card.PhotoUrl,
                         .BannerAssetId = card.BannerAssetId,
                         .Rating = services.affinity.EffectiveOverall(card.BaseOverall, card.AdditionalActiveScore, 0),
                         .PreferredPositions = FormationService::DeduplicateByDisplayGroup(card.PreferredPositions()),
                         .SellPrice = PriceOf(card),
                         .IsNew = card.IsNew,
                         .IsSelected = selectedPrices.contains(card.InstanceId),
                         .AdditionalActiveScore = card.AdditionalActiveScore});
    GetView().RenderGrid(cells, services.banners);
    GetView().SetCapCounter(ownedCount, services.cap.MaxOwnedCards());
    RefreshSellBar();
}

void SellPlayersPagePresenter::RefreshSellBar()
{
    GetView().SetSellBar(int(selectedPrices.size()), SelectedTotal(), services.currencies);
}

qint64 SellPlayersPagePresenter::SelectedTotal() const
{
    // These prices are for display; the payout that is played and reported comes from the sale's
    // answer.
    qint64 sum = 0;
    for (const auto& [instanceId, price] : selectedPrices)
        sum += price;
    return sum;
}

void SellPlayersPagePresenter::HandleSellClicked()
{
    if (!selectedPrices.empty())
        SetConfirmingSell(true);
}

void SellPlayersPagePresenter::SetConfirmingSell(bool value)
{
    isConfirmingSell = value;
    GetView().SetConfirmingSell(value);
}

Task<> SellPlayersPagePresenter::SellAsync(CancellationToken open)
{
    if (isSelling || selectedPrices.empty())
        co_return;
    // Without a turn nothing has been changed yet, so leaving here needs no clean-up.
    const std::optional<PaymentTurn> turn = services.paid.TryBegin({Fact::Wallet, Fact::Squad});
    if (!turn)
        co_return;
    // Set before the first wait, so a second confirmation meets the check above and squad changes
    // hold still. If the page closes during the sale, the cancellation skips the resets below, and
    // OnOpen clears the flag.
    isSelling = true;
    std::vector<int> ids;
    for (const auto& [instanceId, price] : selectedPrices)
        ids.push_back(instanceId);
    const LoadingHandle overlay = co_await services.loading.ShowAsync();
    // The page may have closed during a wait. The check is repeated after the waits below, before
    // the view or the selection is touched.
    open.ThrowIfCancelled();
    const BalanceHold hold = services.gains.BeginHold(money);
    const Result<SellCardsResponse> reply = co_await services.ownedCards.SellAsync(ids, {});
    open.ThrowIfCancelled();
    if (!reply.IsSuccess())
    {
        services.logger.Error("[SellPlayers] sell failed (key=" + reply.Error().Key + ")");
        ShowError(services.toasts, reply.Error());
        // Without a real answer the sale may still have gone through, so the wallet and squad are
        // fetched again.
        if (!IsAnswer(reply.Error()))
            co_await turn->RefreshAsync(); // The squad tells whether they are sold.
        open.ThrowIfCancelled();
        // This must come before HandleSquadChanged, which returns at once during a sale. If the
        // refreshed squad lacks the cards, that method drops them, reloads and tells the listener.
        isSelling = false;
        HandleSquadChanged();
        co_return;
    }
    const SellCardsResponse& sale = reply.Value();
    services.resources.ReportSource(CurrencyKey::Money, sale.TotalPayout, QStringLiteral("card_sell"),
                                    QStringLiteral("bulk"));
    // The refresh comes while isSelling is still set. Otherwise HandleSquadChanged would find the
    // sold cards missing, load the list itself and tell the listener a second time.
    co_await turn->RefreshAsync();
    open.ThrowIfCancelled();
    services.gains.Play(money, sale.TotalPayout, GetView().sellButton);
    // The squad handler was silent during the sale, so the count is taken from the answer, before
    // the grid draws it.
    ownedCount = sale.NewOwnedCount;
    // Cleared before the fetch, whose RenderGrid also refreshes the sell bar.
    selectedPrices.clear();
    services.audio.PlaySfx(services.sounds.Purchase());
    outside.Begin(category, position, open);
    co_await FetchPageAsync(false); // The overlay keeps the filter as it is.
    open.ThrowIfCancelled();
    // Squad changes count again from here, with the selection empty and the list renewed.
    isSelling = false;
    if (Model().OnSold)
        co_await Model().OnSold();
}
