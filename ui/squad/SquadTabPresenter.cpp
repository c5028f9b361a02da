/*
 * Runs the squad tab: the player rearranges the club's line-up locally, and saving sends it to the
 * server. The editor holds the saved line-up beside the working one, and the handlers change it,
 * compare the two for the dirty state and redraw. Events of the snapshot, the conditions, the
 * wallet and the configuration bring redraws too. While `changing` is held, snapshot events leave
 * the board alone, and the method that holds it decides what to show once its request has ended.
 * Each opening starts over in StartBindings.
 */
#include "ui/squad/SquadTabPresenter.h"

#include "foundation/text/TextUtility.h"
#include "server/errors/IsAnswer.h"
#include "server/errors/KeyAndMessage.h"
#include "server/errors/ShowError.h"
#include "ui/squad/editor/SquadEditorPage.h"

namespace {
const DeclaredScreen<SquadTabPresenter> declared;
}

void SquadTabPresenter::OnCreated()
{
    Initialize(std::make_shared<SquadTabDataModel>()); // The menu has nothing to say.
}

Task<> SquadTabPresenter::PrewarmAsync(CancellationToken token)
{
    constexpr int cardsPerFrame = 5;
    return GetView().board->PrewarmAsync(cardsPerFrame, std::move(token));
}

void SquadTabPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    SquadTabView& view = GetView();
    SquadBoardView& board = *view.board;
    whileOpen += board.FormationSelected.Subscribe([this](int formationId) { HandleFormationSelected(formationId); });
    whileOpen +=
        board.BenchFilterSelected.Subscribe([this](PositionCategory category) { HandleBenchFilterSelected(category); });
    whileOpen += board.PlayerSelected.Subscribe([this](int cardId) { Forget(ShowPlayerCardDetailAsync(cardId)); });
    whileOpen += board.SwapRequested.Subscribe([this](int cardA, int cardB) { HandleSwapRequested(cardA, cardB); });
    // The editor decides whether the card may go there, and React turns its outcome into a message
    // or a redraw.
    whileOpen += board.FillRequested.Subscribe([this](int cardId, int slot) { React(editor.TryFill(cardId, slot)); });
    whileOpen += view.ConfirmClicked.Subscribe([this] { Forget(SaveChangesAsync(UntilClosed())); });
    whileOpen += view.CancelClicked.Subscribe([this] { DiscardChanges(); });
    whileOpen += view.OptimizeClicked.Subscribe([this] { Forget(OptimizeAsync(UntilClosed())); });
    whileOpen += view.EditorClicked.Subscribe([this] { Forget(OpenEditorAsync()); });
    whileOpen += view.BackClicked.Subscribe([this] {
        // Where there is no way back the button is hidden below, and the empty function must not
        // be called either.
        if (Model().OnBack)
            Model().OnBack();
    });
    whileOpen += view.displayFilter->ModeSelected.Subscribe(
        [this](SquadCardDisplayMode mode) { HandleDisplayModeSelected(mode); });
    whileOpen += services.snapshots.Changed.Subscribe([this] { HandleSnapshotChanged(); });
    whileOpen += services.conditions.Changed.Subscribe([this] { TakeCondition(); });
    whileOpen += services.wallet.Changed().Subscribe([this](const CurrencyState&) { RenderOptimizePrice(); });
    // The price needs no squad and is drawn at once. The counter reads the snapshot, which is
    // certain to be there only once the editor has been loaded from it.
    whileOpen += services.config.Changed.Subscribe([this] {
        RenderOptimizePrice();
        if (editor.IsLoaded())
            RenderCapacity();
    });
    view.backButton->SetActive(Model().OnBack != nullptr);
    ApplyDisplayMode(LoadDisplayMode());
    RenderOptimizePrice();
    StartBindings(UntilClosed());
    // Registered last, when the editor has already been reset, so that a navigation check meets
    // the state of this opening.
    services.navigationGuards.Register(this);
}

void SquadTabPresenter::OnClose()
{
    GetView().board->CancelDrags();
    GetView().HideInfoPanel();
    // Reads the saved eleven and the cards shown as new, which the next opening resets, so it has
    // to happen on closing.
    MarkVisitedCardsSeen();
    services.navigationGuards.Unregister(this);
    // Unsaved changes end with the tab: the flag goes here, and the next opening replaces the
    // editor.
    isDirty = false;
    GetView().SetDirtyMode(false);
    PresenterBase::OnClose();
}

void SquadTabPresenter::StartBindings(CancellationToken token)
{
    // A fresh editor is not loaded yet, so the handlers that ask IsLoaded do nothing until
    // FillAsync has taken the server's line-up.
    editor = LineupEditor();
    isDirty = false;
    GetView().SetDirtyMode(false);
    recoveryAtUnix = 0;
    RenderRecoveryCountdown();
    // The filter stays as it was at the last opening. Its cards are on screen from the start, so
    // its category counts as visited and gets no mark for new cards.
    visitedCategories = {benchFilter};
    shownAsNew.clear();
    condition = services.conditions.Current();
    // The four tasks run independently and may end in any order. That is why the drawing methods
    // check for themselves whether enough has come.
    Forget(FillAsync(token));
    Forget(RefreshProgressionAsync(token));
    Forget(RefreshConditionAsync(token, true));
    Forget(RecoveryCountdownAsync(token));
}

Task<> SquadTabPresenter::FillAsync(Until closed)
{
    const Busy::Hold hold = filling.Begin();
    // Both loads are asked for before either is awaited. The line-up is taken as soon as the squad
    // is there, and HandleFormationsResult draws it again if the formations come later.
    const Task<> squad = services.snapshots.EnsureLoadedAsync(closed);
    const Task<> formations = services.formations.EnsureLoadedAsync(closed);
    co_await squad;
    if (services.snapshots.GetSnapshot())
        TakeServerLineup();
    co_await formations;
    if (services.formations.Formations())
        HandleFormationsResult(*services.formations.Formations());
    // The offer repeats the whole method, and it takes a new token at the time of the press
    // instead of keeping this one.
    if (IsFilled())
        GetView().retry->SetActive(false);
    else
        GetView().retry->Offer([this] { return FillAsync(UntilClosed()); });
}

// The server's line-up and what the player makes of it

void SquadTabPresenter::HandleSnapshotChanged()
{
    // `filling` matters here: a fill brings a snapshot itself, and without the check that event
    // would start a second fill while the first is running.
    if (GetView().retry->IsActive() && !filling)
        return Forget(FillAsync(UntilClosed())); // What was missing may have come by another way.
    if (!editor.IsLoaded() || changing)
        return; // Whoever is changing something decides what the board shows afterwards.
    RenderCapacity();
    const ClubLineup server = ClubLineup::Of(services.snapshots.GetSnapshot()->Club());
    // The server's line-up is the one the editor already counts as saved, so only facts about the
    // cards can be new. The player's unsaved arrangement stays and is just drawn again.
    if (editor.IsSaved(server))
    {
        TryRenderLineup();
        TryRenderBench();
        return;
    }
    Reconcile();
}

void SquadTabPresenter::TakeServerLineup()
{
    // Starts again from the server's line-up, for use after loading or after an accepted change.
    // Where the player's own changes may still stand, Reconcile is used instead. The snapshot must
    // be there.
    editor.Load(ClubLineup::Of(services.snapshots.GetSnapshot()->Club()));
    RenderCapacity();
    UpdateDirtyState();
    TryRenderLineup();
    TryRenderBench();
    Forget(RefreshRecommendationAsync(UntilClosed()));
}

void SquadTabPresenter::Reconcile()
{
    const ClubLineup server = ClubLineup::Of(services.snapshots.GetSnapshot()->Club());
    // Kept in a variable because Rebase changes what IsSaved would answer, and the last step needs
    // the answer from before. The recommendation is asked for again only when the server's line-up
    // is another one.
    const bool isAnother = !editor.IsSaved(server);
    if (isAnother)
        editor.Rebase(server);
    UpdateDirtyState();
    TryRenderLineup();
    TryRenderBench();
    if (isAnother)
        Forget(RefreshRecommendationAsync(UntilClosed()));
}

void SquadTabPresenter::React(SwapOutcome outcome)
{
    // An ignored move changes nothing, and a rejected one only shows the editor's reason. The
    // remaining outcomes count as a change: they redraw the eleven, play the sound and update the
    // dirty state, while the bench is redrawn only if it took part.
    if (outcome == SwapOutcome::Ignored)
        return;
    if (outcome == SwapOutcome::Rejected)
        return ShowError(services.toasts, GameServerError::Client(editor.LastRejectionKey()));
    TryRenderLineup();
    if (outcome == SwapOutcome::SwappedWithBench)
        TryRenderBench();
    services.audio.PlaySfx(services.sounds.CardPlacement());
    UpdateDirtyState();
}

void SquadTabPresenter::HandleFormationSelected(int formationId)
{
    if (!editor.IsLoaded())
        return;
    // An unknown formation is refused before the editor takes it, because TryRenderLineup could
    // not draw it and the board would go on showing the old one.
    if (!services.formations.FindFormation(formationId))
        return services.logger.Error("Formation load failed: " + FormationNotFound(formationId).DebugMessage);
    editor.SetFormation(formationId);
    UpdateDirtyState();
    TryRenderLineup();
}

void SquadTabPresenter::UpdateDirtyState()
{
    // The view is told only when the state turns: a second swap on a line-up that is already dirty
    // ends here.
    if (isDirty == editor.IsDirty())
        return;
    isDirty = editor.IsDirty();
    GetView().SetDirtyMode(isDirty);
}

void SquadTabPresenter::DiscardChanges()
{
    editor.Discard();
    UpdateDirtyState();
    TryRenderLineup();
    TryRenderBench();
}

Task<bool> SquadTabPresenter::SaveChangesAsync(CancellationToken token)
{
    // The result tells whether the changes are settled: false when nothing is loaded or another
    // change is running, true after a save or when there was nothing to send.
    if (!editor.IsLoaded() || changing)
        co_return false;
    // Held to the end, so a snapshot that comes with the answer is not drawn before this method
    // has judged the reply. It also keeps out a second save and an optimization.
    const Busy::Hold change = changing.Begin();
    const LoadingHandle overlay = co_await services.loading.ShowAsync();
    // Noted before saving starts, since a newer snapshot may have come by the time the change is
    // built. The player's changes must then be moved onto that one first.
    const bool wasOutdated = services.snapshots.IsOutdated();
    const Result<bool> reply =
        co_await services.saving.SaveAsync([this, token, wasOutdated]() -> std::optional<LineupSaving::Change> {
            // An empty answer means that there is nothing to send, here because the tab closed
            // while the save was waiting.
            if (token.IsCancelled())
                return {};
            if (wasOutdated)
                Reconcile();
            // After the rebase the server may already have what the player wanted. This is asked
            // only for an outdated snapshot; otherwise the line-up is sent as it stands.
            if (wasOutdated && !isDirty)
                return {};
            // Marked right before the change is built, with no wait in between, so the mark and
            // the rows describe the same line-up.
            editor.MarkSent();
            return BuildChange();
        });
    if (!reply.IsSuccess())
        services.logger.Error("Failed to save squad lineup " + KeyAndMessage(reply.Error()));
    else if (reply.Value())
        services.logger.Info(
            QStringLiteral("Squad lineup saved (clubId=%1)").arg(services.snapshots.GetSnapshot()->Club().Club.Id));
    // From here on the board is touched, so a closed tab leaves with the bare result. The logging
    // above does not need an open tab.
    if (token.IsCancelled())
        co_return reply.Value();
    if (!reply.IsSuccess())
    {
        // The formation may have been accepted, or only the answer was lost.
        Reconcile();
        // If the server took the line-up after all, the rebase leaves nothing dirty and the save
        // counts as done.
        co_return !isDirty;
    }
    if (!reply.Value())
        co_return true; // Nothing was left to save.
    TakeServerLineup();
    co_return true;
}

LineupSaving::Change SquadTabPresenter::BuildChange() const
{
    LineupSaving::Change change{.Rows = BuildSquadMembersRequest()};
    // The formation goes along only when it differs from the saved one; otherwise the field stays
    // empty.
    if (editor.WorkingFormationId() != editor.SavedFormationId())
        change.Formation = editor.WorkingFormationId();
    services.logger.Info(QStringLiteral("Saving squad lineup (clubId=%1, formationChanged=%2, members=%3)")
                             .arg(QString::number(services.snapshots.GetSnapshot()->Club().Club.Id),
                                  TrueOrFalse(change.Formation.has_value()))
                             .arg(change.Rows.size()));
    return change;
}

std::vector<SetSquadMemberRequest> SquadTabPresenter::BuildSquadMembersRequest() const
{
    std::vector<SetSquadMemberRequest> rows;
    // The slot also counts on over empty places, which hold 0: an eleven that begins 7, 0, 9 gives
    // rows for slots 0 and 2, so card 9 keeps its place.
    for (int slot = 0; const int cardId : editor.WorkingXi())
    {
        if (cardId != 0)
            rows.push_back({cardId, SquadStatus::Xi, slot, 0, cardId == editor.WorkingCaptainId()});
        ++slot;
    }
    // Bench cards carry no slot, only their order from 0: cards 12 and 15 get seats 0 and 1.
    for (int seat = 0; const int cardId : editor.WorkingBench())
        rows.push_back({cardId, SquadStatus::Bench, {}, seat++, false});
    // Cards outside the squad are sent too, with the sort order the snapshot has for them.
    for (const SquadMember& member : services.snapshots.GetSnapshot()->Club().Squad)
        if (member.SquadStatus == SquadStatus::OutOfSquad)
            rows.push_back({member.CardId, SquadStatus::OutOfSquad, {}, member.SortOrder, false});
    return rows;
}

// Drawing

LineupFacts SquadTabPresenter::Facts(const SquadSnapshot& squad) const
{
    // Some fields point into the snapshot, so the facts must not outlive it. The callers keep the
    // snapshot's pointer in a local variable while they use them.
    return {.PlayersByInstanceId = squad.PlayersByInstanceId(),
            .ConditionLookup = condition,
            .ReadyToUpgradeByInstanceId = &squad.ReadyToUpgradeByInstanceId(),
            .IsNewByInstanceId = &squad.IsNewByInstanceId(),
            .ProgressionByInstanceId = &squad.ProgressionByInstanceId()};
}

void SquadTabPresenter::TryRenderLineup()
{
    const FormationModel* formation = services.formations.FindFormation(editor.WorkingFormationId());
    // Callers need not check first: whatever is missing when this returns calls for another
    // drawing once it comes.
    if (!CanRender() || !formation)
        return;
    const SquadSnapshotPointer squad = services.snapshots.GetSnapshot();
    SquadLineupModel lineup{formation->Id, formation->DisplayName};
    lineup.Players =
        services.lineup.BuildLineup(*formation, editor.WorkingXi(), editor.WorkingCaptainId(), Facts(*squad));
    // A place without a card, or with one the snapshot does not know, becomes an empty slot. The
    // shorter list ends the loop: 11 slots and 10 cards give indices 0 to 9.
    for (std::size_t i = 0; i < formation->Slots.size() && i < editor.WorkingXi().size(); ++i)
        if (!squad->PlayersByInstanceId().contains(editor.WorkingXi()[i]))
            lineup.EmptySlots.push_back(
                {int(i), formation->Slots[i].Code, formation->Slots[i].X, formation->Slots[i].Y});
    const TeamStrength strength = services.lineup.AggregateStrength(lineup.Players);
    lineup.TeamRating = strength.FinalTeamStrength;
    SquadTabView& view = GetView();
    view.RenderLineup(lineup, services.banners);
    // The reduction is a positive number that is subtracted: with base 80, additions 5 and
    // reduction 3, the view gets 80, 5 and -3, and the additional overall is 5 - 3 = 2.
    view.RenderPowerInfo(
        {strength.BaseTeamStrength, strength.AdditionalTotal, -strength.TotalReduction, strength.FinalTeamStrength});
    view.RenderAdditionalOverall(strength.AdditionalTotal - strength.TotalReduction);
    // The countdown follows the working eleven, so taking out the card that recovers last can
    // shorten it. That is why it is worked out at each drawing.
    recoveryAtUnix = condition.LatestRecoveryAtUnix(editor.WorkingXi(), services.energyStamina.IsStaminaEnabled());
    RenderRecoveryCountdown();
}

void SquadTabPresenter::TryRenderBench()
{
    if (!CanRender())
        return;
    // The whole bench is built before the filter applies, because the category marks below need
    // the players that the filter hides.
    const SquadSnapshotPointer squad = services.snapshots.GetSnapshot();
    const std::vector<SquadPlayerModel> bench =
        services.lineup.BuildBench(editor.WorkingBench(), editor.WorkingCaptainId(), Facts(*squad));
    std::vector<SquadPlayerModel> shown;
    std::ranges::copy_if(bench, std::back_inserter(shown), [this](const SquadPlayerModel& player) {
        return services.formations.PlaysIn(benchFilter, player.PreferredPositions);
    });
    // Only new cards that passed the filter are remembered, so closing the tab does not report
    // cards that were never drawn.
    for (const SquadPlayerModel& player : shown)
        if (player.IsNew)
            shownAsNew.insert(player.CardId);
    GetView().board->RenderBenchPlayers(shown, services.banners);
    RefreshCategoryMarks(bench);
}

void SquadTabPresenter::RenderCapacity()
{
    GetView().SetCapCounter(services.snapshots.GetSnapshot()->OwnedCardCount(), services.cap.MaxOwnedCards());
}

void SquadTabPresenter::RenderOptimizePrice()
{
    const std::optional<qint64> price = services.optimizer.Price();
    // Without a price there is nothing to offer and the button goes. Wallet changes lead here too,
    // because they can change whether the price is affordable.
    GetView().optimizeButton->SetActive(price.has_value());
    if (price)
        GetView().SetOptimizePrice(*price, services.affordability.CanAfford(CurrencyKey::Money, *price));
}

void SquadTabPresenter::HandleFormationsResult(const std::vector<FormationModel>& formations)
{
    std::vector<FormationOptionModel> options;
    for (const FormationModel& formation : formations)
        options.push_back({formation.Id, formation.DisplayName});
    GetView().board->RenderFormations(std::move(options));
    // Both need the formations, the eleven for its slots and the bench for its filter. If the
    // squad came first, this is the drawing that shows them.
    TryRenderLineup();
    TryRenderBench();
}

void SquadTabPresenter::HandleBenchFilterSelected(PositionCategory category)
{
    benchFilter = category;
    // Noted before the drawing, so the mark for new cards disappears from this category in the
    // same pass.
    visitedCategories.insert(category);
    TryRenderBench();
}

SquadCardDisplayMode SquadTabPresenter::LoadDisplayMode() const
{
    // Compares instead of casting, so an unknown stored number reads as Energy and cannot become
    // an invalid mode.
    return services.preferences.GetInt(DISPLAY_MODE_KEY, 0) == int(SquadCardDisplayMode::Level)
               ? SquadCardDisplayMode::Level
               : SquadCardDisplayMode::Energy;
}

void SquadTabPresenter::HandleDisplayModeSelected(SquadCardDisplayMode mode)
{
    services.preferences.SetInt(DISPLAY_MODE_KEY, int(mode));
    services.preferences.Save();
    ApplyDisplayMode(mode);
}

void SquadTabPresenter::ApplyDisplayMode(SquadCardDisplayMode filterMode)
{
    GetView().SetDisplayMode(filterMode, CardModeFor(filterMode));
}

SquadCardDisplayMode SquadTabPresenter::CardModeFor(SquadCardDisplayMode filterMode) const
{
    // With stamina switched off the cards show None instead of Energy, while the filter and the
    // stored choice keep Energy. Level passes through unchanged.
    const bool hidesEnergy = filterMode == SquadCardDisplayMode::Energy && !services.energyStamina.IsStaminaEnabled();
    return hidesEnergy ? SquadCardDisplayMode::None : filterMode;
}

bool SquadTabPresenter::HasUpgradable(const std::vector<SquadPlayerModel>& bench, PositionCategory category) const
{
    return std::ranges::any_of(bench, [&](const SquadPlayerModel& player) {
        return player.ReadyToUpgrade && services.formations.PlaysIn(category, player.PreferredPositions);
    });
}

bool SquadTabPresenter::HasUnviewedNew(const std::vector<SquadPlayerModel>& bench, PositionCategory category) const
{
    // A visited category stays without the mark until the next opening, even when another new card
    // arrives meanwhile.
    return !visitedCategories.contains(category) && std::ranges::any_of(bench, [&](const SquadPlayerModel& player) {
        return player.IsNew && services.formations.PlaysIn(category, player.PreferredPositions);
    });
}

void SquadTabPresenter::RefreshCategoryMarks(const std::vector<SquadPlayerModel>& bench)
{
    SquadTabView& view = GetView();
    for (const PositionCategory category : CategoryFilters::All)
    {
        const bool hasNew = HasUnviewedNew(bench, category);
        // The two marks exclude each other: a category with both an upgradable card and an unseen
        // new one shows only the mark for new.
        view.board->SetCategoryUpgradeIcon(category, HasUpgradable(bench, category) && !hasNew);
        view.board->SetCategoryNotif(category, hasNew);
    }
    const SquadSnapshotPointer squad = services.snapshots.GetSnapshot();
    const auto& ready = squad->ReadyToUpgradeByInstanceId();
    // Looks at the cards of the whole snapshot, so one in the eleven counts here, whereas the
    // category marks look at the bench alone.
    view.displayFilter->SetHasUpgradable(std::ranges::any_of(ready, [](const auto& card) { return card.second; }));
    // A new man for whom the bench had no room waits behind the editor's door.
    const auto& isNew = squad->IsNewByInstanceId();
    view.editorNotif->SetActive(std::ranges::any_of(squad->Club().Squad, [&](const SquadMember& member) {
        const auto mark = isNew.find(member.CardId);
        return member.SquadStatus == SquadStatus::OutOfSquad && mark != isNew.end() && mark->second;
    }));
}

void SquadTabPresenter::RenderRecoveryCountdown()
{
    // The clock gives milliseconds, the target seconds: a target of 1000090 and a clock of
    // 1000000500 leave 1000090 - 1000000 = 90 seconds.
    const qint64 left = recoveryAtUnix - FrameLoop::Current().WallTimeMs() / 1000;
    // This runs about once a second, but the view is written only when the text has changed.
    if (const QString text = recoveryFormatter.Format(left); text != recoveryCountdown)
    {
        recoveryCountdown = text;
        GetView().SetRecoveryCountdown(text);
    }
    // The target goes over in milliseconds here. The refresh shows no loading overlay, as the
    // player did not ask for it.
    if (IsOpen() && recovery.IsTimeToAsk(recoveryAtUnix * 1000))
    {
        services.logger.Info(QStringLiteral("[SquadTab] natural recovery reached; refreshing squad condition"));
        Forget(RefreshConditionAsync(UntilClosed(), false));
    }
}

Task<> SquadTabPresenter::RecoveryCountdownAsync(CancellationToken token)
{
    IRestLogger& log = services.logger; // It outlives the tab.
    // The loop has no exit of its own: cancelling the delay throws, and the handler then uses the
    // local logger instead of reaching through the presenter.
    try
    {
        for (;;)
        {
            co_await FrameLoop::Current().Delay(1, token);
            RenderRecoveryCountdown();
        }
    }
    catch (const Cancelled&)
    {
        log.Debug(QStringLiteral("[SquadTab] recovery countdown stopped"));
    }
}

void SquadTabPresenter::MarkVisitedCardsSeen()
{
    const SquadSnapshotPointer squad = services.snapshots.GetSnapshot();
    if (!squad)
        return;
    // Starts with the new cards drawn on the bench.
    std::vector<int> ids(shownAsNew.begin(), shownAsNew.end());
    const auto& isNew = squad->IsNewByInstanceId();
    // New cards of the saved eleven are added, as no filter hides them. A card that was drawn on
    // the bench is already in the list, and the last check keeps its id from being sent twice.
    for (const int cardId : editor.SavedXi())
        if (const auto mark = isNew.find(cardId); mark != isNew.end() && mark->second && !shownAsNew.contains(cardId))
            ids.push_back(cardId);
    if (ids.empty())
        return;
    Forget(MarkSeenAsync(std::move(ids)));
}

Task<> SquadTabPresenter::MarkSeenAsync(std::vector<int> instanceIds)
{
    // Joined before the ids are moved into the request. The list of names also gives the count for
    // the log afterwards.
    QStringList names;
    for (const int id : instanceIds)
        names << QString::number(id);
    // Taken before the wait, because the request goes out while the tab is closing and the answer
    // comes later.
    IRestLogger& logger = services.logger;
    logger.Info("[SquadTab] cards_owned_mark_seen request (ids=" + names.join(',') + ")");
    const Result<> reply = co_await services.snapshots.MarkSeenAsync(std::move(instanceIds));
    if (reply.IsSuccess())
        logger.Info(QStringLiteral("[SquadTab] cards_owned_mark_seen ok (count=%1)").arg(names.size()));
    else
        logger.Error("[SquadTab] cards_owned_mark_seen failed " + KeyAndMessage(reply.Error()));
}

// Fetching

Task<LoadingHandle> SquadTabPresenter::ShowFetchLoadingAsync()
{
    // Otherwise the caller gets a finished task with an empty handle, so it can await and release
    // the overlay the same way in both cases.
    if (Model().ShowLoadingWhileFetching)
        return services.loading.ShowAsync();
    return Done(LoadingHandle());
}

Task<> SquadTabPresenter::RefreshConditionAsync(Until closed, bool showLoading)
{
    // Declared outside the condition, so that an overlay shown inside it stays until the request
    // has ended.
    LoadingHandle overlay;
    if (showLoading)
        overlay = co_await ShowFetchLoadingAsync();
    co_await services.conditions.GetSquad(closed); // `Changed` tells what has come, also when that takes longer.
}

void SquadTabPresenter::TakeCondition()
{
    // Drawing reads this member and not the service, so it has to be replaced before the two calls
    // below.
    condition = services.conditions.Current();
    TryRenderLineup();
    TryRenderBench();
}

Task<> SquadTabPresenter::RefreshProgressionAsync(CancellationToken token)
{
    const LoadingHandle overlay = co_await ShowFetchLoadingAsync();
    co_await services.snapshots.RefreshProgressionAsync(token); // The snapshot tells of its new levels.
}

Task<> SquadTabPresenter::RefreshRecommendationAsync(Until closed)
{
    // Each request gets a number. If a second one starts while the first is waiting, the first
    // answer is no longer the last question's and is dropped, whichever comes back first.
    const int question = recommendationQuestions.Ask();
    LoadingHandle overlay = co_await ShowFetchLoadingAsync();
    const Result<LineupRecommendationResponse> reply = co_await services.clubs.GetLineupRecommendationAsync(closed);
    if (!recommendationQuestions.IsLast(question))
        co_return;
    // Released by hand, so the overlay is gone before the button changes or an error is shown.
    overlay.Dispose();
    // Where nobody knows, the player may try: what is no better costs nothing.
    GetView().SetOptimizeAvailable(reply.IsSuccess() ? reply.Value().HasBetterLineup : !IsAnswer(reply.Error()));
    if (reply.IsSuccess())
        co_return;
    // A missing formation is something the player can mend, so it is shown. Other failures only go
    // to the log.
    if (reply.Error().Key == QStringLiteral("userclub.formation_not_set"))
        ShowError(services.toasts, reply.Error());
    else
        services.logger.Error("Failed to load lineup recommendation " + KeyAndMessage(reply.Error()));
}

// Cards

Task<> SquadTabPresenter::ShowPlayerCardDetailAsync(int cardId)
{
    // Held through the method, since the iterator found below points into this snapshot's map.
    const SquadSnapshotPointer squad = services.snapshots.GetSnapshot();
    if (showingCard || !editor.IsLoaded() || !squad)
        co_return;
    const auto card = squad->PlayersByInstanceId().find(cardId);
    if (card == squad->PlayersByInstanceId().end())
    {
        services.logger.Warn(QStringLiteral("PlayerCard %1 not found in club pool for detail popup").arg(cardId));
        co_return;
    }
    const bool isInXI = editor.FindSlot(cardId) >= 0;
    auto builder = services.cardDetails.CreateBuilder(cardId, ResolveCurrentPosition(cardId, *card->second), isInXI,
                                                      cardId == editor.WorkingCaptainId());
    if (!builder)
    {
        services.logger.Warn(
            QStringLiteral("PlayerCard %1 not found in the squad snapshot for detail popup").arg(cardId));
        co_return;
    }
    services.audio.PlaySfx(services.sounds.CardSelect());
    // The working eleven and the saved one can differ: a starter moved to the bench but not saved
    // gives isInXI false and wasInXI true, and he cannot be sold yet.
    const bool wasInXI = std::ranges::find(editor.SavedXi(), cardId) != editor.SavedXi().end();
    builder->SetInjury(condition.InjuryFor(cardId))
        .SetIsBanned(condition.IsSuspended(cardId))
        .SetContract(condition.ContractStatusFor(cardId, services.conditionConfig.ContractExpiringThreshold()))
        .SetEnergy(services.conditionConfig.EnergyBandFor(condition.StaminaFor(cardId)))
        .SetPreferUpgradeTab(LoadDisplayMode() == SquadCardDisplayMode::Level)
        // For the server he starts until the change is saved.
        .SetIsSellable(!isInXI && !wasInXI)
        .SetOnSellRequestedAsync([this](int id) { return HandleSellRequestedAsync(id); })
        .SetOnCaptainChangedAsync([this](int id) { return HandleCaptainChangedAsync(id); })
        .SetOnCardUpgradedAsync([this](int id) { return HandleCardUpgradedAsync(id); })
        .SetOnCardBecameReadyToUpgradeAsync([this](int id) { return HandleCardBecameReadyToUpgradeAsync(id); })
        .SetOnCardProgressChangedAsync([this](int id) { return HandleCardProgressChangedAsync(id); })
        .SetOnConditionChangedAsync([this](int id) { return HandleConditionChangedAsync(id); });
    // No wait lies between the check of `showingCard` above and this hold, so two quick taps
    // cannot both open a popup.
    const Busy::Hold showing = showingCard.Begin();
    co_await services.popups.ShowAsync(builder->Build());
}

PositionCode SquadTabPresenter::ResolveCurrentPosition(int cardId, const PlayerCardModel& card) const
{
    const FormationModel* formation = services.formations.FindFormation(editor.WorkingFormationId());
    const int slot = editor.FindSlot(cardId);
    // In the eleven the slot's position counts, even if it is not one the player prefers. The size
    // check covers a slot that the formation does not have.
    if (formation && slot >= 0 && slot < int(formation->Slots.size()))
        return formation->Slots[std::size_t(slot)].Code;
    const std::vector<PositionCode> preferred = card.PreferredPositions();
    // Off the pitch his first preferred position is used, and goalkeeper if he has none.
    return preferred.empty() ? PositionCode::GK : preferred.front();
}

Task<bool> SquadTabPresenter::HandleCaptainChangedAsync(int cardId)
{
    // The popup calls this, and the tab may have closed since it was opened.
    if (!IsOpen() || !editor.IsLoaded())
        co_return false;
    if (isDirty)
    {
        // He may start only here so far: the armband travels with the line-up.
        editor.SetCaptain(cardId);
        TryRenderLineup();
        UpdateDirtyState();
        co_return true;
    }
    // Taken before the first wait, so it belongs to this opening and still tells of its closing if
    // the tab is opened again meanwhile.
    const CancellationToken token = UntilClosed();
    const Busy::Hold change = changing.Begin();
    const LoadingHandle overlay = co_await services.loading.ShowAsync();
    // Sent without the tab's token, so closing the tab does not cut the request off and the
    // snapshot can still follow the answer.
    const Result<UserClubResponse> reply =
        co_await services.snapshots.FollowAsync(services.clubs.SetCaptainAsync(cardId, {}));
    if (!reply.IsSuccess())
    {
        services.logger.Error("Failed to set captain " + KeyAndMessage(reply.Error()));
        ShowError(services.toasts, reply.Error());
    }
    if (token.IsCancelled())
        co_return false;
    reply.IsSuccess() ? TakeServerLineup() : Reconcile();
    co_return editor.SavedCaptainId() == cardId; // Perhaps only the answer was lost.
}

Task<std::optional<int>> SquadTabPresenter::HandleSellRequestedAsync(int cardId)
{
    // Without a turn nothing is sold and the popup gets an empty answer. The turn names the wallet
    // and the squad, the two things a sale changes.
    const std::optional<PaymentTurn> turn = services.paid.TryBegin({Fact::Wallet, Fact::Squad});
    if (!turn)
        co_return std::nullopt;
    const CancellationToken token = UntilClosed();
    const Busy::Hold change = changing.Begin();
    const LoadingHandle overlay = co_await services.loading.ShowAsync();
    const std::vector<int> sold{cardId};
    const Result<SellCardsResponse> reply = co_await services.ownedCards.SellAsync(sold, {});
    // Refreshes after a failure too, since only the answer may have been lost. It has to end
    // before the line-up is taken or reconciled, because both read the snapshot.
    co_await turn->RefreshAsync();
    if (!reply.IsSuccess())
    {
        services.logger.Error("[SquadTab] sell failed " + KeyAndMessage(reply.Error()));
        ShowError(services.toasts, reply.Error());
        if (!token.IsCancelled())
            Reconcile();
        co_return std::nullopt;
    }
    if (!token.IsCancelled())
        TakeServerLineup();
    // Reported after each successful sale, also when the tab has closed meanwhile.
    services.resources.ReportSource(CurrencyKey::Money, reply.Value().TotalPayout, QStringLiteral("card_sell"),
                                    QStringLiteral("single"));
    co_return reply.Value().TotalPayout;
}

Task<> SquadTabPresenter::HandleCardUpgradedAsync(int)
{
    // The board takes the server's line-up. It comes with what was paid for, and meanwhile the player may go on.
    if (IsOpen())
    {
        // Unsaved changes are given up here, so the upgraded card appears in the line-up that was
        // last saved.
        DiscardChanges();
        Forget(RefreshRecommendationAsync(UntilClosed()));
    }
    return Done();
}

Task<> SquadTabPresenter::HandleCardBecameReadyToUpgradeAsync(int cardId)
{
    services.snapshots.MarkReadyToUpgrade(cardId); // The snapshot tells of it.
    return Done();
}

Task<> SquadTabPresenter::HandleCardProgressChangedAsync(int)
{
    // Started but not awaited, so the popup that called does not wait for the levels to arrive.
    if (IsOpen())
        Forget(RefreshProgressionAsync(UntilClosed()));
    return Done();
}

Task<> SquadTabPresenter::HandleConditionChangedAsync(int)
{
    if (IsOpen())
        Forget(RefreshConditionAsync(UntilClosed(), true));
    return Done();
}

Task<> SquadTabPresenter::OptimizeAsync(CancellationToken token)
{
    const std::optional<qint64> price = services.optimizer.Price();
    // Unsaved changes rule this out, because the result comes with the snapshot and would collide
    // with them. The two holds keep it from overlapping with itself or with another change.
    if (!price || optimizing || isDirty || changing)
        co_return;
    const Busy::Hold hold = optimizing.Begin();
    co_await services.optimizer.OptimizeAsync(*price, token); // The new eleven comes with the snapshot.
}

Task<> SquadTabPresenter::OpenEditorAsync()
{
    // The editor begins with the line-up that was saved, so whoever has changes is asked before it reads it.
    const bool mayGo = co_await services.navigationGuards.CanNavigateAsync();
    // Looked up after the question, because the player may have saved another formation while
    // answering it. For the same reason the tab and the editor are checked again below.
    const FormationModel* formation = services.formations.FindFormation(editor.SavedFormationId());
    if (!mayGo || !IsOpen() || !editor.IsLoaded() || !formation)
        co_return;
    co_await services.pages.ShowAsync(
        std::make_shared<SquadEditorPageDataModel>(*services.snapshots.GetSnapshot(), *formation));
}
