#include "doors/Popups.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "server/errors/ShowError.h"
#include "ui/match/hud/HUDPage.h"

// Straight to the result. The page then decides all that the match would otherwise ask its player, one job after
// another.

void HUDPagePresenter::HandleSkip()
{
    if (skipPrompt || (phase != MatchPhase::PreMatch && phase != MatchPhase::Playing))
        return;
    const MatchOrchestrator& match = services.orchestrator;
    services.analytics.SkipOpened(AnalyticsPhase(), match.CurrentHalf(), UserScore(), OpponentScore(),
                                  match.SpeedMultiplier(), Minute());
    Forget(ShowSkipPromptAsync(HalfToken()));
}

Task<> HUDPagePresenter::ShowSkipPromptAsync(CancellationToken token)
{
    Busy::Hold open = skipPrompt.Begin();
    ConfirmPopupBuilder question;
    question.SetTitle(QStringLiteral("شبیه‌سازی سریع"))
        .SetMessage(QStringLiteral("مدیریت بازی رو بسپار به دستیارت و تو فقط نتیجه رو ببین"))
        .AsYesNo(
            QStringLiteral("باشه"),
            [this, token] {
                if (!token.IsCancelled())
                    OnFastSimConfirmed();
            },
            QStringLiteral("نه"),
            [this, token] {
                if (!token.IsCancelled())
                    OnFastSimDeclined();
            });
    const Task<> asking = services.popups.ShowAsync(question.Build());
    co_await asking;
    open.reset();
    token.ThrowIfCancelled();
    ShowPendingSevereInjuryPopup();
    const bool isDecisionOwed = std::exchange(decisionPagePending, false);
    if (isDecisionOwed && phase == MatchPhase::Playing && services.match.IsAwaitingDecision())
        OpenDecisionPage(services.match.DecisionCardId());
}

void HUDPagePresenter::OnFastSimDeclined()
{
    const MatchOrchestrator& match = services.orchestrator;
    services.analytics.SkipCancelled(AnalyticsPhase(), match.CurrentHalf(), UserScore(), OpponentScore(),
                                     match.SpeedMultiplier(), Minute());
}

void HUDPagePresenter::OnFastSimConfirmed()
{
    if (phase != MatchPhase::PreMatch && phase != MatchPhase::Playing)
        return; // The half has ended under the question.
    MatchOrchestrator& match = services.orchestrator;
    services.analytics.SkipConfirmed(AnalyticsPhase(), match.CurrentHalf(), UserScore(), OpponentScore(),
                                     match.SpeedMultiplier(), Minute());
    phase = MatchPhase::FastForwarding;
    skipStartProgress = MatchProgress(clock);
    HUDPageView& view = GetView();
    DismissGoal();
    view.ClearEventText();
    view.HideManagePlayersButtonInstant();
    view.skipProgress->ShowProgress();
    match.SkipToEnd();
    const CancellationToken token = HalfToken();
    if (match.CurrentHalf() == 1)
        Forget(match.PrewarmFieldAsync(token));
    if (services.match.IsAwaitingDecision())
        Forget(ResolveSkippedDecisionAsync(services.match.DecisionCardId(), token));
    else
        Forget(QueueSkipMinorRemovalsAsync(token));
}

double HUDPagePresenter::MatchProgress(MatchTime time) const
{
    const bool isFirstHalf = services.orchestrator.CurrentHalf() == 1;
    const double begin = isFirstHalf ? 0 : SecondHalfStartMinutes;
    const double length = ToMinutes(services.orchestrator.MatchDuration()) - begin;
    const double part = length > 0 ? std::clamp((ToMinutes(time) - begin) / length, 0.0, 1.0) : 0;
    return part * 0.5 + (isFirstHalf ? 0 : 0.5);
}

void HUDPagePresenter::UpdateSkipProgress(MatchTime time)
{
    const double left = 1 - skipStartProgress;
    const double done = left <= 0 ? 1 : std::clamp((MatchProgress(time) - skipStartProgress) / left, 0.0, 1.0);
    SkipProgress& bar = *GetView().skipProgress;
    if (done > bar.Value())
        bar.SetProgress(done);
}

// Half time.

Task<> HUDPagePresenter::RunSkippedHalfTimeAsync(CancellationToken token)
{
    try
    {
        // After every change that was begun before.
        const Task<Result<>> preparing =
            skipLane.RunAsync<Result<>>([this, token] { return ResolveSkippedHalfTimeAsync(token); });
        Result<> started = co_await preparing;
        token.ThrowIfCancelled();
        if (!started.IsSuccess() && started.Error().IsNetwork())
        {
            services.logger.Warn(QStringLiteral("[HUD] skipped half time hit a network failure; offering retry"));
            const std::optional<Result<>> retried = co_await RetrySkippedSecondHalfAsync(token);
            token.ThrowIfCancelled();
            if (!retried)
            {
                LeaveMatch();
                co_return;
            }
            started = *retried;
        }
        if (!started.IsSuccess())
        {
            services.logger.Warn("[HUD] skipped half time failed (key=" + started.Error().Key +
                                 "); returning to the main menu");
            ShowError(services.toasts, started.Error());
            LeaveMatch();
            co_return;
        }
        const Slots changed = co_await ApplyUserRosterAsync(token);
        Forget(RevealUserSlotsOneByOneAsync(changed, token)); // The result does not wait for it.
        services.orchestrator.ActivatePrewarmedField();
        playing = services.orchestrator.ContinueSecondHalfAsync(services.match.CurrentSecondHalf(), token);
        co_return;
    }
    catch (const Cancelled&)
    {
        // Also when somebody else's wait ended: then nobody would go on.
        if (token.IsCancelled())
        {
            services.logger.Debug(QStringLiteral("[HUD] skipped half time canceled"));
            throw;
        }
    }
    catch (...)
    {
        token.ThrowIfCancelled();
        services.logger.Error(std::current_exception(), QStringLiteral("[HUD] skipped half time failed"));
    }
    HandleHalfFailed();
}

Task<Result<>> HUDPagePresenter::ResolveSkippedHalfTimeAsync(CancellationToken token)
{
    const AutoSubstitutionPlanner::Plan plan = co_await services.autoSubPlanner.PlanAsync(token);
    token.ThrowIfCancelled();
    if (plan)
    {
        services.logger.Info(QStringLiteral("[HUD] skip: applying %1 automatic substitution(s)").arg(plan->Count));
        const Result<> applied = co_await ApplyPlanAsync(*plan, token);
        if (!applied.IsSuccess() && applied.Error().IsNetwork())
            co_return applied;
        if (!applied.IsSuccess())
            services.logger.Warn("[HUD] skip: automatic substitutions rejected (key=" + applied.Error().Key +
                                 "); finishing without them");
    }
    if (services.match.IsSecondHalfReady())
        co_return Result<>::Ok();
    co_return co_await services.match.StartSecondHalfAsync({}, token);
}

Task<Result<>> HUDPagePresenter::ApplyPlanAsync(AutoSubstitutionPlan plan, CancellationToken token)
{
    const Result<> applied = co_await services.match.ApplyInMatchLineupChangeAsync(
        plan.FinalXi, plan.FinalBench, services.match.CurrentCaptainId(), services.match.CurrentFormationId(), token,
        true);
    token.ThrowIfCancelled();
    co_return applied;
}

Task<std::optional<Result<>>> HUDPagePresenter::RetrySkippedSecondHalfAsync(CancellationToken token)
{
    const auto outcome = std::make_shared<std::optional<Result<>>>();
    const auto question = std::make_shared<NoConnectionPopupDataModel>();
    question->Title = NoConnectionTitle;
    question->Body = NoConnectionBody;
    question->OnRetryAsync = [this, outcome, token] { return RetrySecondHalfStartAsync(outcome, token); };
    question->OnExit = [this] {
        services.logger.Info(QStringLiteral("[HUD] skipped half time retry declined; leaving the match"));
        services.popups.TryCloseActive();
    };
    const Busy::Hold open = resumeFailurePopup.Begin();
    const Task<> asking = services.popups.ShowAsync(question);
    co_await asking;
    co_return *outcome;
}

Task<bool> HUDPagePresenter::RetrySecondHalfStartAsync(std::shared_ptr<std::optional<Result<>>> outcome,
                                                       CancellationToken token)
{
    const Result<> started = co_await services.match.StartSecondHalfAsync({}, token);
    if (token.IsCancelled())
        co_return false;
    if (!started.IsSuccess() && started.Error().IsNetwork())
    {
        services.logger.Info(QStringLiteral("[HUD] skipped half time retry still offline"));
        co_return false;
    }
    *outcome = started;
    services.popups.TryCloseActive();
    co_return true;
}

// Injuries.

Task<> HUDPagePresenter::QueueSkipMinorRemovalsAsync(CancellationToken token)
{
    if (skipMinorRemovals)
    {
        skipMinorRemovalsPending = true; // The running one may take it along.
        co_return;
    }
    const Busy::Hold running = skipMinorRemovals.Begin();
    try
    {
        bool hasChanged = true;
        for (skipMinorRemovalsPending = true; hasChanged && skipMinorRemovalsPending;)
        {
            skipMinorRemovalsPending = false;
            const Task<bool> removing =
                skipLane.RunAsync<bool>([this, token] { return RemoveMinorInjuredAsync(token); });
            hasChanged = co_await removing;
        }
    }
    catch (const Cancelled&)
    {
        services.logger.Debug(QStringLiteral("[HUD] skip: level-1 substitutions canceled"));
        throw;
    }
    catch (...)
    {
        services.logger.Error(std::current_exception(), QStringLiteral("[HUD] skip: level-1 substitutions failed"));
    }
}

Task<bool> HUDPagePresenter::RemoveMinorInjuredAsync(CancellationToken token)
{
    MatchService& match = services.match;
    if (match.IsAwaitingDecision() || match.IsLocked() || match.IsAtHalfTime())
        co_return false;
    const AutoSubstitutionPlanner::Plan plan = co_await services.autoSubPlanner.PlanMinorInjuryRemovalsAsync(token);
    token.ThrowIfCancelled();
    if (!plan || match.IsAwaitingDecision())
        co_return false;
    const Result<> applied = co_await ApplyPlanAsync(*plan, token);
    if (!applied.IsSuccess())
    {
        services.logger.Warn("[HUD] skip: level-1 substitutions rejected (key=" + applied.Error().Key + ")");
        co_return true;
    }
    const Slots changed = co_await ApplyUserRosterAsync(token);
    Forget(RevealUserSlotsOneByOneAsync(changed, token));
    co_return true;
}

Task<> HUDPagePresenter::ResolveSkippedDecisionAsync(int cardId, CancellationToken token)
{
    try
    {
        const Task<Slots> replacing =
            skipLane.RunAsync<Slots>([this, cardId, token] { return ReplaceInjuredAsync(cardId, token); });
        const Slots changed = co_await replacing;
        co_await RevealUserSlotsOneByOneAsync(changed, token);
    }
    catch (const Cancelled&)
    {
        services.logger.Debug(QStringLiteral("[HUD] skipped injury decision for card %1 canceled").arg(cardId));
        throw;
    }
    catch (...)
    {
        services.logger.Error(std::current_exception(),
                              QStringLiteral("[HUD] skipped injury decision for card %1 failed").arg(cardId));
        services.match.ResolveDecisionWithoutSubstitution(); // The match would wait for ever.
    }
}

Task<HUDPagePresenter::Slots> HUDPagePresenter::ReplaceInjuredAsync(int cardId, CancellationToken token)
{
    MatchService& match = services.match;
    if (!match.IsDecisionFor(cardId))
        co_return Slots();
    const AutoSubstitutionPlanner::Plan plan =
        co_await services.autoSubPlanner.PlanInjuryReplacementAsync(cardId, token);
    token.ThrowIfCancelled();
    if (!match.IsDecisionFor(cardId))
        co_return Slots();
    if (!plan)
    {
        services.logger.Info(
            QStringLiteral("[HUD] skip: no valid replacement for injured card %1; playing on").arg(cardId));
        match.ResolveDecisionWithoutSubstitution();
        co_return Slots();
    }
    const std::vector<int> previousXi = match.CurrentXi();
    const Result<> applied = co_await ApplyPlanAsync(*plan, token);
    if (!applied.IsSuccess())
    {
        services.logger.Warn("[HUD] skip: injury replacement rejected (key=" + applied.Error().Key + "); playing on");
        match.ResolveDecisionWithoutSubstitution();
        co_return Slots();
    }
    const Slots changed = co_await ApplyUserRosterAsync(token);
    services.orchestrator.SendOnUserSlots(match.ReplacementSlots(previousXi));
    co_return changed;
}
