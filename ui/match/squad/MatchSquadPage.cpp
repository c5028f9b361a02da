/*
 * Lets the player rearrange a copy of the match's line-up and hands it over only on confirmation.
 * Opening loads the editor from the match and binds formations, positions and conditions, each of
 * which draws again when it arrives. Swaps and formation choices change the editor, then the
 * board, then the dirty flag that decides which buttons show. Confirming asks the opener, and the
 * answer either marks the copy as saved and leaves, or keeps it for another try. The rule must be
 * renewed before the editor is loaded or rebased, since the count of substitutions reads both.
 */
#include "ui/match/squad/MatchSquadPage.h"

#include "foundation/screens/UIFactory.h"
#include "server/errors/ShowError.h"

namespace {
const DeclaredScreen<MatchSquadPagePresenter> declared;

/// Marks who stands in only one of both elevens. A mark that is there already stays.
void MergeXiDiff(std::unordered_map<int, bool>& flags, const std::vector<int>& baseline,
                 const std::vector<int>& current)
{
    const auto isIn = [](const std::vector<int>& xi, int card) { return std::ranges::find(xi, card) != xi.end(); };
    // Against an empty eleven each card of the other would count as a change.
    if (baseline.empty() || current.empty())
        return;
    // With 1, 2, 3 before and 1, 2, 4 now, cards 3 and 4 are marked and 1 and 2 are not. A 0 is a
    // place without a card.
    for (const std::vector<int>* xi : {&baseline, &current})
        for (const int card : *xi)
            if (card != 0)
                flags[card] |= isIn(baseline, card) != isIn(current, card);
}
}

void MatchSquadPagePresenter::OnInitialize()
{
    const bool isForced = Model().Mode == MatchSquadMode::ForcedSubstitution;
    GetView().SetTitle(isForced ? FORCED_SUBSTITUTION_TITLE : TITLE);
    GetView().SetSubtitle(isForced ? FORCED_SUBSTITUTION_SUBTITLE : QString());
    GetView().SetHalfTime(IsHalfTime());
}

void MatchSquadPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    MatchSquadPageView& view = GetView();
    SquadBoardView& board = *view.board;
    whileOpen += view.BackClicked.Subscribe([this] { HandleBackClicked(); });
    whileOpen += view.ConfirmClicked.Subscribe([this] { HandleConfirmClicked(); });
    whileOpen += view.CancelClicked.Subscribe([this] { HandleCancelClicked(); });
    whileOpen += board.FormationSelected.Subscribe([this](int formationId) { HandleFormationSelected(formationId); });
    whileOpen +=
        board.BenchFilterSelected.Subscribe([this](PositionCategory category) { HandleBenchFilterSelected(category); });
    whileOpen += board.SwapRequested.Subscribe([this](int cardA, int cardB) { HandleSwapRequested(cardA, cardB); });
    whileOpen += services.backKey.Pressed.Subscribe([this] {
        // At half time the only way leads on, and nobody means that by "back". The one popup over this page asks
        // whether to leave the match, and only its buttons answer.
        if (!services.popups.HasActivePopup() && !IsHalfTime())
            HandleBackClicked();
    });
    whileOpen += services.match.SubstitutionsReverted.Subscribe(
        [this] { HandleMatchLineupChanged(QStringLiteral("leagues.invalid_substitution")); });
    whileOpen += services.match.EarlierChangeHeld.Subscribe(
        [this] { HandleMatchLineupChanged(MatchService::EarlierChangeHolds); });
    board.SetDisplayMode(SquadCardDisplayMode::None);
    for (const PositionCategory category : CategoryFilters::All)
    {
        board.SetCategoryUpgradeIcon(category, false);
        board.SetCategoryNotif(category, false);
    }
    // The bindings may draw, so they start after the board has been set up above.
    StartBindings(UntilClosed());
}

void MatchSquadPagePresenter::OnClose()
{
    GetView().board->CancelDrags();
    PresenterBase::OnClose();
}

void MatchSquadPagePresenter::StartBindings(CancellationToken token)
{
    // A page may be opened again, so nothing of the last opening may stay: neither a lock nor an
    // edited line-up. The editor is replaced before the rule is renewed, because the renewal puts
    // the pointer to the rule into it.
    isConfirming = false;
    isLeaving = false;
    editor = LineupEditor();
    RenewRule();
    const ClubLineup lineup = MatchLineup();
    editor.Load(lineup);
    // The match may have no formation to give. Then both stay empty, the line-up is not drawn and
    // swaps are ignored until the binding below brings one.
    formation = savedFormation = services.match.CurrentFormation();
    SetDirty(false);
    GetView().SetConfirmInteractable(true);
    UpdateRemainingSubstitutions();
    squad = services.snapshots.GetSnapshot();
    if (!squad)
        services.logger.Warn(QStringLiteral("[MatchSquad] squad snapshot not loaded; the board stays empty"));
    services.formations.BindFormations(
        [this](const std::vector<FormationModel>& formations) {
            std::vector<FormationOptionModel> options;
            for (const FormationModel& option : formations)
                options.push_back({option.Id, option.DisplayName});
            GetView().board->RenderFormations(std::move(options));
            RenderLineup();
        },
        token);
    services.formations.BindPositionConfig([this](const PositionConfig&) { RenderAll(); }, token);
    // What is found becomes the saved formation only if there is none yet, so a saved one is not
    // overwritten here.
    if (!formation)
        services.formations.BindFormation(
            lineup.FormationId,
            [this](const FormationModel& found) {
                formation = found;
                if (!savedFormation)
                    savedFormation = found;
                RenderLineup();
            },
            token);
    // The board is drawn at once with the conditions known so far; the refresh draws it again when
    // there is more.
    condition = services.conditions.Current();
    Forget(RefreshConditionAndRenderAsync(token));
    RenderAll();
}

// Draws once after the squad's conditions were asked for, and a second time only if they were not
// fresh by then.
Task<> MatchSquadPagePresenter::RefreshConditionAndRenderAsync(Until closed)
{
    co_await services.conditions.GetSquad(closed);
    condition = services.conditions.Current();
    RenderAll();
    if (services.conditions.AreFresh())
        co_return;
    co_await services.conditions.UntilFreshAsync();
    condition = services.conditions.Current();
    RenderAll();
}

// The match's line-up, and what the player makes of it

ClubLineup MatchSquadPagePresenter::MatchLineup() const
{
    const MatchService& match = services.match;
    return {match.CurrentXi(), match.CurrentBench(), match.CurrentCaptainId(), match.CurrentFormationId()};
}

void MatchSquadPagePresenter::RenewRule()
{
    // The rule copies the starting eleven, the limit and the used count, so it goes stale when the
    // match takes a substitution. Who has left the pitch or was sent off is asked of the match at
    // each test.
    MatchService& match = services.match;
    rule.emplace(
        match.MatchStartXi(), match.MaxSubstitutions(), match.UsedSubstitutions(),
        [&match](int card) { return match.HasLeftPitch(card); }, [&match](int card) { return match.IsSentOff(card); });
    editor.Rule = &*rule;
}

void MatchSquadPagePresenter::HandleMatchLineupChanged(const QString& reason)
{
    if (isConfirming)
        return; // Its answer tells what to do.
    RenewRule();
    // The player's edits are carried over to the new line-up of the match instead of being loaded
    // away, so the dirty flag has to be asked for again.
    editor.Rebase(MatchLineup());
    SetDirty(editor.IsDirty());
    UpdateRemainingSubstitutions();
    RenderAll();
    ShowError(services.toasts, GameServerError::Client(reason));
}

void MatchSquadPagePresenter::HandleSwapRequested(int cardA, int cardB)
{
    // Once a confirmation is under way the editor must stay as it was sent.
    if (isConfirming || !formation || !CanRender())
        return;
    const SwapOutcome outcome = editor.TrySwap(cardA, cardB);
    if (outcome == SwapOutcome::Ignored)
        return;
    if (outcome == SwapOutcome::Rejected)
        return ShowError(services.toasts, GameServerError::Client(editor.LastRejectionKey()));
    RenderLineup();
    // A swap within the eleven changes neither the bench nor the count, so only an exchange with
    // the bench renews them.
    if (outcome == SwapOutcome::SwappedWithBench)
    {
        RenderBench();
        UpdateRemainingSubstitutions();
    }
    services.audio.PlaySfx(services.sounds.CardPlacement());
    SetDirty(editor.IsDirty());
}

void MatchSquadPagePresenter::HandleBenchFilterSelected(PositionCategory category)
{
    benchFilter = category;
    RenderBench();
}

void MatchSquadPagePresenter::HandleFormationSelected(int formationId)
{
    if (!isConfirming)
        Forget(SelectFormationAsync(formationId, UntilClosed()));
}

Task<> MatchSquadPagePresenter::SelectFormationAsync(int formationId, Until closed)
{
    // Until the formation is there the old one stays in use, and a failure leaves editor and board
    // untouched.
    const Result<FormationModel> chosen = co_await services.formations.GetFormationAsync(formationId, closed);
    if (!chosen.IsSuccess())
    {
        services.logger.Error("[MatchSquad] formation load failed: " + chosen.Error().DebugMessage);
        co_return;
    }
    // Asked a second time, because a confirmation may have begun while the formation was loading.
    if (isConfirming)
        co_return;
    formation = chosen.Value();
    editor.SetFormation(formationId);
    SetDirty(editor.IsDirty());
    RenderLineup();
}

void MatchSquadPagePresenter::SetDirty(bool value)
{
    // The flag here guards the handlers and the one in the view picks the buttons. Both are set in
    // this place to keep them equal.
    isDirty = value;
    GetView().SetDirty(value);
}

// Drawing

void MatchSquadPagePresenter::RenderAll()
{
    RenderLineup();
    RenderBench();
}

std::unordered_map<int, bool> MatchSquadPagePresenter::BuildSubstitutionFlags() const
{
    std::unordered_map<int, bool> flags;
    // First come the changes the match has taken, then those still open in the editor. If 12 came
    // on for 7 and the player now wants 15 for 9, all four are marked: the second pass finds 12 in
    // both elevens but leaves its mark.
    MergeXiDiff(flags, services.match.MatchStartXi(), services.match.CurrentXi());
    MergeXiDiff(flags, editor.SavedXi(), editor.WorkingXi());
    return flags;
}

LineupFacts MatchSquadPagePresenter::Facts(const std::unordered_map<int, bool>& substituted) const
{
    // The squad must be there, which CanRender has to tell beforehand. The facts point to the
    // caller's map, so it must live until they have been used.
    MatchService& match = services.match;
    return {.PlayersByInstanceId = squad->PlayersByInstanceId(),
            .ConditionLookup = condition,
            .WasSubstitutedByInstanceId = &substituted,
            .ProgressionByInstanceId = &squad->ProgressionByInstanceId(),
            .IsSentOff = [&match](int card) { return match.IsSentOff(card); },
            .InjuryFor = [&match](int card) { return match.InjuryFor(card); },
            .HasYellowCard = [&match](int card) { return match.CardStateFor(card) == MatchCardState::Yellow; }};
}

void MatchSquadPagePresenter::RenderLineup()
{
    if (!formation || !CanRender())
        return;
    const std::unordered_map<int, bool> substituted = BuildSubstitutionFlags();
    SquadLineupModel model{.FormationId = formation->Id, .FormationName = formation->DisplayName};
    model.Players =
        services.lineup.BuildLineup(*formation, editor.WorkingXi(), editor.WorkingCaptainId(), Facts(substituted));
    // The rating is taken from the players just built, so it follows each unsaved swap and
    // formation.
    model.TeamRating = services.lineup.AggregateStrength(model.Players).FinalTeamStrength;
    GetView().board->RenderLineup(model, services.banners);
}

void MatchSquadPagePresenter::RenderBench()
{
    if (!CanRender())
        return;
    std::vector<SquadPlayerModel> players = BuildBenchPlayers();
    // The filter needs the preferred positions, which only the built players carry, so it comes
    // after the building.
    std::erase_if(players, [this](const SquadPlayerModel& player) {
        return !services.formations.PlaysIn(benchFilter, player.PreferredPositions);
    });
    GetView().board->RenderBenchPlayers(players, services.banners);
}

std::vector<SquadPlayerModel> MatchSquadPagePresenter::BuildBenchPlayers() const
{
    std::vector<int> offered;
    for (const int card : editor.WorkingBench())
    {
        // Whoever the match no longer lets on is left out silently; a card missing from the squad
        // is left out with a warning.
        if (!services.match.CanSubstituteOn(card))
            continue;
        if (squad->PlayersByInstanceId().contains(card))
            offered.push_back(card);
        else
            services.logger.Warn(QStringLiteral("[MatchSquad] PlayerCard %1 not found for the bench").arg(card));
    }
    const std::unordered_map<int, bool> substituted = BuildSubstitutionFlags();
    return services.lineup.BuildBench(offered, editor.WorkingCaptainId(), Facts(substituted));
}

void MatchSquadPagePresenter::UpdateRemainingSubstitutions()
{
    // With 5 allowed, 2 confirmed and 1 open in the editor, 2 remain. The rule and the editor must
    // both be up to date.
    GetView().SetRemainingSubstitutions(rule->MaxSubstitutions() - rule->UsedSubstitutions(editor));
}

// Leaving

void MatchSquadPagePresenter::HandleConfirmClicked()
{
    if (!isConfirming && isDirty)
        Forget(ConfirmAsync(UntilClosed()));
}

Task<> MatchSquadPagePresenter::ConfirmAsync(Until closed)
{
    // The lock is set before the first wait, so a second click finds it. It also keeps swaps,
    // formations, cancel and back away from the line-up that is being sent.
    isConfirming = true;
    GetView().SetConfirmInteractable(false);
    GetView().board->CancelDrags();
    const bool isAccepted = co_await AskOpenerAsync(closed);
    isConfirming = false;
    GetView().SetConfirmInteractable(true);
    if (isAccepted)
    {
        // Saved before leaving, so that the page counts as clean if it stays open.
        editor.MarkSaved();
        savedFormation = formation;
        SetDirty(false);
        co_await LeaveAsync(closed);
        co_return;
    }
    // What was wanted stays on the board, unless the match has moved on meanwhile.
    if (editor.IsSaved(MatchLineup()))
        co_return;
    // The match has a different line-up than the one the edits began from. They are dropped, and
    // rule, editor, formation and count start again from the match.
    RenewRule();
    editor.Load(MatchLineup());
    formation = savedFormation = services.match.CurrentFormation();
    SetDirty(false);
    UpdateRemainingSubstitutions();
    RenderAll();
}

Task<bool> MatchSquadPagePresenter::AskOpenerAsync(CancellationToken token)
{
    try
    {
        // The handle is held until the opener has answered.
        const LoadingHandle overlay = co_await services.loading.ShowAsync();
        co_return co_await Model().ConfirmChangesAsync(editor.WorkingXi(), editor.WorkingBench(),
                                                       editor.WorkingCaptainId(), editor.WorkingFormationId());
    }
    catch (...)
    {
        // A closed page ends the task here, so only a real failure is logged and told as a
        // refusal.
        token.ThrowIfCancelled();
        services.logger.Warn(std::current_exception(), QStringLiteral("[MatchSquad] confirmation failed"));
    }
    co_return false;
}

void MatchSquadPagePresenter::HandleCancelClicked()
{
    if (isConfirming || isLeaving)
        return;
    // Reported first, because the discard below clears the dirty flag that goes with it.
    services.analytics.SwitchClosed(isDirty, SwitchExit::Cancel, Source(), services.orchestrator.CurrentHalf());
    editor.Discard();
    formation = savedFormation;
    SetDirty(false);
    RenderAll();
    UpdateRemainingSubstitutions();
    // At half time cancelling only takes the edits back; the page is left by the button that leads
    // on.
    if (!IsHalfTime())
        Forget(LeaveAsync(UntilClosed()));
}

void MatchSquadPagePresenter::HandleBackClicked()
{
    // Unsaved edits must be confirmed or cancelled first. At half time this same handler leads on
    // to the second half, which is not reported as a closing.
    if (isDirty || isConfirming || isLeaving)
        return;
    if (!IsHalfTime())
        services.analytics.SwitchClosed(false, SwitchExit::Back, SwitchSource::Hud,
                                        services.orchestrator.CurrentHalf());
    Forget(LeaveAsync(UntilClosed()));
}

Task<> MatchSquadPagePresenter::LeaveAsync(CancellationToken token)
{
    // Tests and sets the flag in one step, so a second call while leaving does nothing.
    if (std::exchange(isLeaving, true))
        co_return;
    if (IsHalfTime())
        co_await Model().ContinueToSecondHalfAsync();
    else
        Model().ReturnToMatch();
    // The next page comes at the end of the frame. Should it not, there is still a way out.
    co_await FrameLoop::Current().NextFrame(token);
    co_await FrameLoop::Current().NextFrame(token);
    isLeaving = false;
}
