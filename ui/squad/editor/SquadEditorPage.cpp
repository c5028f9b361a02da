/*
 * Runs the page on which the squad is edited against two line-ups: `working`, which the player
 * changes, and `saved`, the last one known from the server. A swap changes `working`, and the page
 * is dirty while the two differ. Saving sends `working`, and changes of the snapshot are merged in
 * by TakeServerLineup. Cards outside the squad come page by page and join the pool when they are
 * swapped in, because the eleven and the bench are drawn from the pool alone. OnInitialize must
 * run before OnOpen, which draws what it has copied.
 */
#include "ui/squad/editor/SquadEditorPage.h"

#include "server/errors/KeyAndMessage.h"
#include "services/lineup/ClubLineup.h"
#include "ui/common/squad/CardDetailPopupFactory.h"

namespace {
const DeclaredScreen<SquadEditorPagePresenter> declared;

SquadEditorLineup LineupOf(const UserClubResponse& club)
{
    const ClubLineup lineup = ClubLineup::Of(club);
    // The last member is MovedOut: a line-up read from the server starts with nothing moved out.
    return {lineup.Xi, lineup.Bench, lineup.CaptainId, {}};
}

bool IsMarked(const std::unordered_map<int, bool>& marks, int cardId)
{
    // A card without an entry counts as not marked. Looking it up with find also leaves the map as
    // it is, where [] would add an entry.
    const auto mark = marks.find(cardId);
    return mark != marks.end() && mark->second;
}
}

SquadEditorPageDataModel::SquadEditorPageDataModel(const SquadSnapshot& squad, std::optional<FormationModel> formation,
                                                   SavedAction onSaved)
    : DataModelBase(ADDRESS),
      Formation(std::move(formation)),
      SquadPool(squad.PlayersByInstanceId()),
      StatsByInstanceId(squad.StatsByInstanceId()),
      ReadyToUpgradeByInstanceId(squad.ReadyToUpgradeByInstanceId()),
      IsNewByInstanceId(squad.IsNewByInstanceId()),
      Lineup(LineupOf(squad.Club())),
      OnSaved(std::move(onSaved))
{
}

Task<> SquadEditorPagePresenter::PrewarmAsync(CancellationToken token)
{
    constexpr int cardsPerFrame = 5;
    return GetView().PrewarmAsync(cardsPerFrame, std::move(token));
}

void SquadEditorPagePresenter::OnInitialize()
{
    pool = Model().SquadPool;
    readyToUpgrade = Model().ReadyToUpgradeByInstanceId;
    isNew = Model().IsNewByInstanceId;
    // Both start equal, so the page opens without unsaved changes.
    working = saved = Model().Lineup;
}

void SquadEditorPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    SquadEditorPageView& view = GetView();
    whileOpen += view.OutOfSquadFilterSelected.Subscribe([this](PositionCategory category) {
        currentCategory = category;
        // A position chosen under the old category is dropped before loading, or it would go on
        // narrowing the list of the new one.
        currentPosition.reset();
        GetView().positionFilters->SetSelected({});
        StartOosLoad();
    });
    whileOpen += view.PositionFilterSelected.Subscribe([this](std::optional<PositionCode> position) {
        currentPosition = position;
        StartOosLoad();
    });
    whileOpen += view.SwapRequested.Subscribe([this](int source, int target) { HandleSwapRequested(source, target); });
    whileOpen += view.ConfirmClicked.Subscribe([this] { Forget(ConfirmAsync()); });
    whileOpen += view.CancelClicked.Subscribe([this] { DiscardChanges(); });
    whileOpen += view.BackClicked.Subscribe([this] { Forget(BackAsync()); });
    whileOpen += view.OutOfSquadReachedBottom.Subscribe([this] {
        if (outside.HasMore())
            Forget(FetchOosPageAsync());
    });
    whileOpen += services.snapshots.Changed.Subscribe([this] { TakeServerLineup(); });
    whileOpen += services.backKey.Pressed.Subscribe([this] { HandleBackPressed(); });
    services.navigationGuards.Register(this);

    // What belongs to one visit is set back here; `working` and `saved` are left as they are.
    isDirty = progressionChanged = false;
    sent.reset();
    currentCategory = PositionCategory::Striker;
    currentPosition.reset();
    view.positionFilters->BuildChips();
    view.positionFilters->SetSelected({});
    view.SetOutOfSquadFilter(currentCategory);
    view.SetDirtyMode(false);
    const auto isOutside = [this](const auto& card) { return !working.IsInSquad(card.first); };
    view.SetOthersCount(int(std::ranges::count_if(isNew, isOutside))); // Its marks name every card.
    view.RenderHeader({}, Model().Formation ? Model().Formation->DisplayName : QString());
    // MatchesFilter asks the formation service about positions, so the outside list is drawn again
    // when their configuration arrives.
    services.formations.BindPositionConfig([this](const PositionConfig&) { RenderOos(); }, UntilClosed());
    // The eleven and the bench can be drawn at once from the pool; the cards outside follow when
    // their first page has come.
    RenderXI();
    RenderBench();
    StartOosLoad();
    Forget(FetchUnseenByCategoryAsync(UntilClosed()));
}

void SquadEditorPagePresenter::OnClose()
{
    GetView().CancelDrags();
    outside.End();
    unseenByCategory.clear();
    viewedUnseenByCategory.clear();
    // Ids gathered while drawing are sent together on closing, not one by one as the cards appear.
    MarkShownCardsSeen();
    // Once closed, the page must not count as having unsaved changes. SaveChangesAsync has to
    // allow for this reset when it reads the flag.
    isDirty = false;
    GetView().SetDirtyMode(false);
    services.navigationGuards.Unregister(this);
    PresenterBase::OnClose();
}

// Drawing

SquadEditorPlayerCardModel SquadEditorPagePresenter::BuildModel(int instanceId, const PlayerCardModel& card,
                                                                std::optional<PositionCode> assigned)
{
    const std::vector<PositionCode> preferred = card.PreferredPositions();
    // Without an assigned slot, as on the bench or outside, a card loses no points for its
    // position.
    const int pointsLoss = assigned ? services.affinity.Evaluate(card.BaseOverall, *assigned, preferred).PointsLoss : 0;
    // Building a model also notes that the card was shown as new, so this is to be called for
    // cards that are really drawn.
    if (IsMarked(isNew, instanceId))
        shownAsNewThisVisit.insert(instanceId);
    return {.CardId = instanceId,
            .Name = card.DisplayName,
            .PhotoUrl = card.PhotoUrl,
            .BannerAssetId = card.BannerAssetId,
            .Rating = services.affinity.EffectiveOverall(card.BaseOverall, card.AdditionalActiveScore, pointsLoss),
            .AvailablePositions = FormationService::DeduplicateByDisplayGroup(preferred),
            .AssignedPosition = assigned,
            .IsCaptain = instanceId == working.CaptainId,
            .PointsLoss = pointsLoss,
            .AdditionalActiveScore = services.affinity.ZeroIfOutOfPosition(card.AdditionalActiveScore, pointsLoss),
            .ReadyToUpgrade = IsMarked(readyToUpgrade, instanceId),
            .IsNew = IsMarked(isNew, instanceId)};
}

void SquadEditorPagePresenter::RenderAll()
{
    RenderXI();
    RenderBench();
    RenderOos();
}

void SquadEditorPagePresenter::RenderXI()
{
    if (!Model().Formation)
        return;
    const std::vector<FormationSlot>& slots = Model().Formation->Slots;
    SquadEditorPageView::Models cards;
    // Slot and card belong together by index, and the shorter list sets the limit. An id missing
    // from the pool is skipped without moving the rest: with {7, 0, 9}, card 9 still gets the
    // position of slots[2].
    for (std::size_t i = 0; i < std::min(slots.size(), working.Xi.size()); ++i)
        if (const auto card = pool.find(working.Xi[i]); card != pool.end())
            cards.push_back(BuildModel(card->first, *card->second, slots[i].Code));
    GetView().RenderStartingXI(cards, services.banners, [this](int id) { Forget(ShowCardAsync(id)); });
}

void SquadEditorPagePresenter::RenderBench()
{
    SquadEditorPageView::Models cards;
    for (const int id : working.Bench)
        if (const auto card = pool.find(id); card != pool.end())
            cards.push_back(BuildModel(id, *card->second, {}));
    GetView().RenderBench(cards, services.banners, [this](int id) { Forget(ShowCardAsync(id)); });
}

void SquadEditorPagePresenter::RenderOos()
{
    SquadEditorPageView::Models cards;
    // Looks at `cards` while it is being filled, so a card that is both moved out and in a fetched
    // page is listed once. Cards already taken into the squad are left out.
    const auto isListed = [&](int id) {
        return working.IsInSquad(id) ||
               std::ranges::find(cards, id, &SquadEditorPlayerCardModel::CardId) != cards.end();
    };
    // Cards moved out here come first and from the pool, since the server does not know of the
    // move yet. They are filtered by hand, while the fetched ones were requested by category and
    // position.
    for (const int id : working.MovedOut)
        if (const auto card = pool.find(id); card != pool.end() && !isListed(id) && MatchesFilter(*card->second))
            cards.push_back(BuildModel(id, *card->second, {}));
    for (const OutOfSquadCardModel& item : outside.Cards())
    {
        if (isListed(item.InstanceId))
            continue;
        // Has to come before BuildModel, which reads this mark.
        isNew[item.InstanceId] = item.IsNew;
        // A set, so drawing the same card again does not count it twice.
        if (item.IsNew)
            viewedUnseenByCategory[currentCategory].insert(item.InstanceId);
        // FindCard prefers the pool, so a card upgraded on this page is shown in its new state
        // rather than as it was fetched.
        cards.push_back(BuildModel(item.InstanceId, *FindCard(item.InstanceId), {}));
    }
    RefreshCategoryNotifs();
    GetView().RenderOutOfSquad(cards, services.banners, [this](int id) { Forget(ShowCardAsync(id)); });
}

bool SquadEditorPagePresenter::MatchesFilter(const PlayerCardModel& card) const
{
    const std::vector<PositionCode> preferred = card.PreferredPositions();
    return services.formations.PlaysIn(currentCategory, preferred) &&
           (!currentPosition || std::ranges::find(preferred, *currentPosition) != preferred.end());
}

// Those outside

void SquadEditorPagePresenter::StartOosLoad()
{
    // Both filters are handed over when paging begins; later pages are fetched without naming them
    // again.
    outside.Begin(currentCategory, currentPosition, UntilClosed());
    GetView().SetOutOfSquadLoading(true);
    Forget(FetchOosPageAsync());
}

Task<> SquadEditorPagePresenter::FetchOosPageAsync()
{
    const Task<Result<>> next = outside.NextAsync();
    const LoadingHandle overlay = co_await services.loading.ShowAsync();
    const Result<> reply = co_await next;
    GetView().SetOutOfSquadLoading(false);
    if (!reply.IsSuccess())
    {
        services.logger.Error("Failed to load out-of-squad " + KeyAndMessage(reply.Error()));
        // Retry is offered when there is no fetched card to show. If a later page fails, the
        // earlier ones stay and the failure is just logged.
        if (outside.Cards().empty())
            GetView().retry->Offer([this] {
                StartOosLoad();
                return Done();
            });
    }
    // Drawn after a failure too, because moved-out cards and earlier pages can still be shown.
    RenderOos();
}

Task<> SquadEditorPagePresenter::FetchUnseenByCategoryAsync(Until closed)
{
    const Result<UnseenByCategoryResponse> reply = co_await services.outOfSquad.GetUnseenByCategoryAsync(closed);
    if (!reply.IsSuccess())
    {
        services.logger.Error("Failed to load unseen-by-category " + KeyAndMessage(reply.Error()));
        co_return;
    }
    unseenByCategory = reply.Value().Counts;
    RefreshCategoryNotifs();
}

void SquadEditorPagePresenter::RefreshCategoryNotifs()
{
    // With 3 unseen cards reported and 2 of them already listed, 3 > 2 keeps the mark; listing the
    // third makes it 3 > 3 and removes it.
    for (const PositionCategory category : CategoryFilters::All)
        GetView().SetCategoryNotif(category, unseenByCategory[category] > int(viewedUnseenByCategory[category].size()));
}

// Changes

void SquadEditorPagePresenter::HandleSwapRequested(int sourceId, int targetId)
{
    // A card from outside must be in the pool before it moves. Otherwise RenderXI and RenderBench
    // would leave it out and OverallOf would rate it 0.
    for (const int id : {sourceId, targetId})
        if (!pool.contains(id))
            if (const PlayerCardPointer card = FindCard(id))
                pool[id] = card;
    if (!working.TrySwap(sourceId, targetId))
        return;
    services.audio.PlaySfx(services.sounds.CardPlacement());
    // Sorted before the comparison in UpdateDirty, so exchanging two bench cards of different
    // overall in a sorted bench changes nothing.
    working.SortBench([this](int id) { return OverallOf(id); });
    RenderAll();
    UpdateDirty();
}

void SquadEditorPagePresenter::UpdateDirty()
{
    // Compared rather than set, so moving back can make the page clean again. The captain counts:
    // if captain 7 goes to the bench and returns, nobody is captain any more and the page stays
    // dirty.
    isDirty = working != saved;
    GetView().SetDirtyMode(isDirty);
}

void SquadEditorPagePresenter::TakeServerLineup()
{
    const SquadSnapshotPointer squad = services.snapshots.GetSnapshot();
    SquadEditorLineup server = LineupOf(squad->Club());
    // Other news in the snapshot, such as a changed card, does not touch the player's work.
    if (server == saved)
        return;
    // Of the cards moved out, those the server has in its squad are dropped: with {7, 8} moved out
    // and 8 in the server's squad, 7 remains. Kept in `saved`, they stay listed outside even after
    // DiscardChanges.
    std::ranges::copy_if(working.MovedOut, std::back_inserter(server.MovedOut),
                         [&](int id) { return !server.IsInSquad(id); });
    // What he did after an attempt to save counts from there, if it arrived.
    const bool isMine = isDirty || server == sent;
    saved = std::move(server);
    // insert leaves existing entries alone, so a card upgraded on this page is not replaced, and
    // cards new to the page are added.
    pool.insert(squad->PlayersByInstanceId().begin(), squad->PlayersByInstanceId().end());
    if (isMine)
        return UpdateDirty();
    // The player has nothing of his own to lose here, so the page simply takes over the server's
    // line-up.
    DiscardChanges();
}

void SquadEditorPagePresenter::DiscardChanges()
{
    working = saved;
    sent.reset();
    UpdateDirty();
    RenderAll();
}

Task<bool> SquadEditorPagePresenter::SaveChangesAsync(CancellationToken token)
{
    // A second confirm while a save is running is refused and not queued.
    if (changing)
        co_return false;
    // Held until the coroutine ends, including the wait for OnSaved. Until then HasUnsavedChanges
    // stays true and TryProceedAsync waits.
    const Busy::Hold change = changing.Begin();
    const LoadingHandle overlay = co_await services.loading.ShowAsync();
    const Result<bool> reply =
        co_await services.saving.SaveAsync([page = QPointer(this)]() -> std::optional<LineupSaving::Change> {
            if (!page)
                return {};
            page->sent = page->working;
            return page->BuildChange();
        });
    if (!reply.IsSuccess())
    {
        services.logger.Error("Failed to save squad " + KeyAndMessage(reply.Error()));
        // While waiting, TakeServerLineup may have found the sent line-up on the server and
        // cleared isDirty; then the failed reply still counts as saved. The token is needed as
        // well, because OnClose also clears isDirty and closing would otherwise look like success.
        if (token.IsCancelled() || isDirty)
            co_return false;
    }
    services.logger.Info(QStringLiteral("Squad saved from editor")); // Perhaps only the answer was lost.
    // The save went through, so the answer is true, but a closed page is neither changed nor
    // drawn.
    if (token.IsCancelled())
        co_return true;
    // Cleared before `working` is copied, so neither line-up carries these cards into the next
    // save.
    working.MovedOut.clear();
    saved = working;
    sent.reset();
    UpdateDirty();
    if (Model().OnSaved)
        co_await Model().OnSaved();
    co_return true;
}

LineupSaving::Change SquadEditorPagePresenter::BuildChange() const
{
    const auto& owned = services.snapshots.GetSnapshot()->IsNewByInstanceId(); // It names every card.
    LineupSaving::Change change;
    // Cards the club no longer owns get no row, and neither does the 0 of an empty place.
    const auto add = [&](SetSquadMemberRequest row) {
        if (owned.contains(row.CardId))
            change.Rows.push_back(row);
    };
    // The slot number goes up even when the row is dropped, so the others keep their places: {7,
    // 0, 9} gives rows for slots 0 and 2.
    for (int slot = 0; const int id : working.Xi)
        add({id, SquadStatus::Xi, slot++, 0, id == working.CaptainId});
    for (int seat = 0; const int id : working.Bench)
        add({id, SquadStatus::Bench, {}, seat++, false});
    // These rows tell the server who leaves the squad. Outside cards that were not moved are not
    // mentioned.
    for (const int id : working.MovedOut)
        add({id, SquadStatus::OutOfSquad, {}, 0, false});
    services.logger.Info(QStringLiteral("Saving squad from editor (members=%1, captain=%2)")
                             .arg(change.Rows.size())
                             .arg(working.CaptainId));
    return change;
}

Task<> SquadEditorPagePresenter::ConfirmAsync()
{
    const CancellationToken token = UntilClosed();
    const bool isSaved = co_await SaveChangesAsync(token);
    // If the page was closed while saving, going back now would leave whatever page is open
    // instead.
    if (isSaved && !token.IsCancelled())
        services.pages.GoBack();
}

void SquadEditorPagePresenter::HandleBackPressed()
{
    // An open popup takes the key first; the page is left when there was none to close.
    if (!services.popups.TryCloseActive())
        Forget(BackAsync());
}

Task<> SquadEditorPagePresenter::BackAsync()
{
    const CancellationToken token = UntilClosed();
    // This page is one of the registered guards, so its own TryProceedAsync can ask about unsaved
    // changes here.
    const bool mayGo = co_await services.navigationGuards.CanNavigateAsync();
    if (!mayGo || token.IsCancelled())
        co_return;
    // An upgrade does not make the line-up dirty, so without this call OnSaved would not run when
    // cards were upgraded but no line-up was saved.
    if (progressionChanged && Model().OnSaved)
        co_await Model().OnSaved();
    // Asked again because the page may have been closed during the wait for OnSaved.
    if (!token.IsCancelled())
        services.pages.GoBack();
}

// Cards

PlayerCardPointer SquadEditorPagePresenter::FindCard(int instanceId) const
{
    // The pool comes first since it holds the newer state of cards changed here; the fetched pages
    // serve cards that have not been moved yet.
    if (const auto card = pool.find(instanceId); card != pool.end())
        return card->second;
    const OutOfSquadCardModel* item = outside.Find(instanceId);
    return item ? item->ToPlayerCardModel() : nullptr;
}

int SquadEditorPagePresenter::OverallOf(int instanceId) const
{
    const auto card = pool.find(instanceId);
    // An unknown card is rated 0 and so sinks towards the end of the bench. The loss is given as 0
    // because the bench has no assigned positions.
    return card == pool.end()
               ? 0
               : services.affinity.EffectiveOverall(card->second->BaseOverall, card->second->AdditionalActiveScore, 0);
}

PositionCode SquadEditorPagePresenter::ResolveCurrentPosition(int instanceId, const PlayerCardModel& card) const
{
    // If the card is not in the eleven, this is the size of Xi, so the test below fails. The first
    // preferred position is used then, or GK if there is none.
    const auto slot = std::size_t(std::ranges::find(working.Xi, instanceId) - working.Xi.begin());
    if (Model().Formation && slot < working.Xi.size() && slot < Model().Formation->Slots.size())
        return Model().Formation->Slots[slot].Code;
    const std::vector<PositionCode> preferred = card.PreferredPositions();
    return preferred.empty() ? PositionCode::GK : preferred.front();
}

Task<> SquadEditorPagePresenter::ShowCardAsync(int instanceId)
{
    const PlayerCardPointer card = FindCard(instanceId);
    // showingCard keeps a second tap from opening another popup while one is still up.
    if (!card || showingCard || !IsOpen())
        co_return;
    const Busy::Hold showing = showingCard.Begin();
    services.audio.PlaySfx(services.sounds.CardSelect());
    const PositionCode position = ResolveCurrentPosition(instanceId, *card);
    const int pointsLoss =
        services.affinity.Evaluate(card->BaseOverall, position, card->PreferredPositions()).PointsLoss;
    PlayerCardDetailPopupBuilder builder;
    // Weak, so the upgrade handler below does not keep the popup's model alive; it takes over the
    // card only while that model exists.
    const std::weak_ptr<DataModelBase> popup = builder.Build();
    builder.SetCard(card)
        .SetInstanceId(instanceId)
        .SetIsCaptain(instanceId == working.CaptainId)
        .SetIsInXI(working.IsInXi(instanceId))
        .SetCurrentPosition(position)
        .SetAdditionalOverall(services.affinity.NetAdditionalScore(card->AdditionalActiveScore, pointsLoss))
        .SetPositionPenaltyPoints(pointsLoss)
        .SetReadyToUpgrade(IsMarked(readyToUpgrade, instanceId))
        .SetOnCardUpgradedAsync([this, popup](int id) {
            // The popup has put the card's new state into its own model.
            if (const auto model = std::dynamic_pointer_cast<PlayerCardDetailPopupDataModel>(popup.lock()))
                pool[id] = model->Card;
            // Cleared at once, so the redraw below drops the mark. The other handler sets it again
            // if the card becomes ready for its next upgrade.
            readyToUpgrade[id] = false;
            progressionChanged = true;
            services.snapshots.MarkOutdated();
            RenderAll();
            return Done();
        })
        .SetOnCardBecameReadyToUpgradeAsync([this](int id) {
            readyToUpgrade[id] = true;
            progressionChanged = true;
            services.snapshots.MarkReadyToUpgrade(id);
            RenderAll();
            return Done();
        });
    // The stats are those the page was opened with; a card without an entry is shown without them.
    if (const auto stats = Model().StatsByInstanceId.find(instanceId); stats != Model().StatsByInstanceId.end())
        builder.SetStats(CardDetailPopupFactory::ToPlayerStats(stats->second));
    co_await services.popups.ShowAsync(builder.Build());
}

void SquadEditorPagePresenter::MarkShownCardsSeen()
{
    if (shownAsNewThisVisit.empty())
        return;
    std::vector<int> ids(shownAsNewThisVisit.begin(), shownAsNewThisVisit.end());
    // Emptied before the request runs, so the next visit gathers its own ids. If the request
    // fails, these are logged as an error and not sent again from here.
    shownAsNewThisVisit.clear();
    Forget(MarkSeenAsync(std::move(ids)));
}

Task<> SquadEditorPagePresenter::MarkSeenAsync(std::vector<int> instanceIds)
{
    const Result<> reply = co_await services.snapshots.MarkSeenAsync(std::move(instanceIds));
    if (!reply.IsSuccess())
        services.logger.Error("Failed to mark cards seen " + KeyAndMessage(reply.Error()));
}
