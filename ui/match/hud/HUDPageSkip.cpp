#include "doors/Popups.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "server/errors/ShowError.h"
#include "ui/match/hud/HUDPage.h"

// Straight to the result.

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
    co_await services.popups.ShowAsync(question.Build(), token);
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
        Forget(skipped.ReplaceInjuredAsync(services.match.DecisionCardId(), token));
    else
        Forget(skipped.TakeOffMinorInjuredAsync(token));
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
    const CancellationToken alive = CancellationToken::Of(this);
    try
    {
        Result<> started = co_await skipped.StartSecondHalfAsync(token);
        token.ThrowIfCancelled();
        if (!started.IsSuccess() && started.Error().IsNetwork())
        {
            services.logger.Warn(QStringLiteral("[HUD] skipped half time hit a network failure; offering retry"));
            const std::optional<Result<>> retried = co_await RetrySecondHalfAsync(token);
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
        const HUDRoster::Slots changed = co_await roster.ApplyAsync(token);
        Forget(roster.ShowOneByOneAsync(changed, token)); // The result does not wait for it.
        services.orchestrator.ActivatePrewarmedField();
        playing = services.orchestrator.ContinueSecondHalfAsync(services.match.CurrentSecondHalf(), token);
        co_return;
    }
    catch (const Cancelled&)
    {
        alive.ThrowIfCancelled();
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

Task<std::optional<Result<>>> HUDPagePresenter::RetrySecondHalfAsync(CancellationToken token)
{
    const auto outcome = std::make_shared<std::optional<Result<>>>();
    const auto question = std::make_shared<NoConnectionPopupDataModel>();
    question->Title = NoConnectionTitle;
    question->Body = NoConnectionBody;
    const auto answered = std::make_shared<CancellationSource>(std::initializer_list<CancellationToken>{token});
    question->OnRetryAsync = [this, outcome, answered, token] {
        return RetrySecondHalfStartAsync(outcome, answered, token);
    };
    question->OnExit = [this, answered] {
        services.logger.Info(QStringLiteral("[HUD] second half retry declined; leaving the match"));
        answered->Cancel();
    };
    const Busy::Hold open = resumeFailurePopup.Begin();
    co_await services.popups.ShowAsync(question, answered->Token());
    co_return *outcome;
}

Task<bool> HUDPagePresenter::RetrySecondHalfStartAsync(std::shared_ptr<std::optional<Result<>>> outcome,
                                                       std::shared_ptr<CancellationSource> answered,
                                                       CancellationToken token)
{
    const Result<> started = co_await services.match.StartSecondHalfAsync({}, token);
    if (token.IsCancelled())
        co_return false;
    if (!started.IsSuccess() && started.Error().IsNetwork())
    {
        services.logger.Info(QStringLiteral("[HUD] second half retry still offline"));
        co_return false;
    }
    *outcome = started;
    answered->Cancel();
    co_return true;
}
