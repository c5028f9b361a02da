#include "server/errors/ShowError.h"
#include "ui/match/hud/HUDPage.h"

// The end of a half, and the second one.

void HUDPagePresenter::ReportHalfEnded()
{
    const MatchOrchestrator& match = services.orchestrator;
    services.analytics.HalfEnded(match.CurrentHalf(), phase == MatchPhase::FastForwarding, match.SpeedMultiplier(),
                                 UserScore(), OpponentScore(), Minute());
}

void HUDPagePresenter::HandleHalfTimeReached()
{
    services.match.MarkHalfTimeSeen(); // Changes travel with the start of the second half from now on.
    roster.Ratings().EndHalf();
    ReportHalfEnded();
    if (phase == MatchPhase::FastForwarding)
    {
        SkipProgress& bar = *GetView().skipProgress;
        bar.Creep(bar.Value() + HalfTimeCreepAmount, HalfTimeCreepSeconds);
        Forget(RunSkippedHalfTimeAsync(HalfToken()));
        return;
    }
    EndWatchedHalf();
}

void HUDPagePresenter::EndWatchedHalf()
{
    phase = MatchPhase::Finished;
    GetView().skipProgress->HideProgress();
    if (skipPrompt)
        services.popups.TryCloseActive(); // Nothing is left to skip.
}

void HUDPagePresenter::HandleMatchFinished()
{
    roster.Complete();
    ReportHalfEnded();
    if (phase == MatchPhase::FastForwarding)
        return; // until the result is there
    EndWatchedHalf();
}

void HUDPagePresenter::HandleResultReady(bool isFullTime)
{
    const bool isSkipped = phase == MatchPhase::FastForwarding;
    pendingResultMode = isFullTime ? ResultPageMode::FullTime : ResultPageMode::HalfTime;
    if (isFullTime)
        services.analytics.MatchEnded(isSkipped, services.orchestrator.SpeedMultiplier(), UserScore(), OpponentScore());
    skippedToResult = isSkipped;
    phase = MatchPhase::Finished;
    HUDPageView& view = GetView();
    view.skipProgress->SetProgress(1);
    view.skipProgress->HideProgress();
    view.speedPopup->Close();
    view.bottomBar->ShowResult(isFullTime ? FullTimeTitle : HalfTimeTitle);
}

void HUDPagePresenter::HandleContinueClicked()
{
    if (std::exchange(hasLeft, true))
        return;
    services.analytics.ContinueClicked(pendingResultMode == ResultPageMode::FullTime, skippedToResult, UserScore(),
                                       OpponentScore());
    Forget(services.pages.ShowAsync(std::make_shared<ResultPageDataModel>(pendingResultMode)));
}

Task<> HUDPagePresenter::RunSecondHalfIntroAsync(Until left)
{
    // It is there already when changes were made at half time.
    const Task<Result<>> request = services.match.StartSecondHalfAsync({}, left);
    const Task<> preparing = PrepareSecondHalfRosterAsync(request, left);
    const MatchOrchestrator& match = services.orchestrator;
    const auto nameOf = [](const MatchTeamData* team) { return team ? team->Name : QString(); };
    const auto& league = services.league.Current();
    const DataModelPointer intro =
        MatchIntroScreenPageBuilder()
            .SetLeagueLogo(league ? league->WhiteIconUrl : QString())
            .SetHomeTeam(nameOf(match.Home()), services.match.HomeLogoUrl(), match.HomeScore())
            .SetAwayTeam(nameOf(match.Away()), services.match.AwayLogoUrl(), match.AwayScore())
            .SetIsUserHome(match.UserIsHome())
            .SetReadyGate(preparing)
            .Build();
    co_await services.popups.ShowAsync(intro);
    const Result<> started = co_await request;
    if (!started.IsSuccess())
    {
        HandleSecondHalfRefused(started.Error());
        co_return;
    }
    failedSecondHalves = 0;
    co_await preparing;
    playing = services.orchestrator.ContinueSecondHalfAsync(services.match.CurrentSecondHalf(), left);
}

Task<> HUDPagePresenter::PrepareSecondHalfRosterAsync(Task<Result<>> request, CancellationToken token)
{
    try
    {
        const Result<> started = co_await request;
        if (started.IsSuccess() && !token.IsCancelled())
            co_await roster.RefreshAsync(token);
    }
    catch (const Cancelled&)
    {
    }
    catch (...)
    {
        if (!token.IsCancelled())
            services.logger.Warn(std::current_exception(), QStringLiteral("[HUD] second-half roster prep failed"));
    }
}

void HUDPagePresenter::HandleSecondHalfRefused(const GameServerError& error)
{
    services.logger.Warn("[HUD] second half failed (key=" + error.Key + ")");
    ShowError(services.toasts, error);
    // The half-time page has no other way than the one that has just failed.
    const bool isAgain = ++failedSecondHalves > 1;
    if (isAgain && error.IsNetwork())
        return Forget(AskForSecondHalfAsync(HalfToken()));
    phase = MatchPhase::Finished; // It stands at half time, and nobody has given it up.
    if (isAgain)
        return LeaveMatch();
    hasLeft = true;
    Forget(services.pages.ShowAsync(std::make_shared<ResultPageDataModel>(ResultPageMode::HalfTime)));
}

Task<> HUDPagePresenter::AskForSecondHalfAsync(CancellationToken token)
{
    const std::optional<Result<>> started = co_await RetrySecondHalfAsync(token);
    token.ThrowIfCancelled();
    if (!started)
        LeaveMatch();
    else if (started->IsSuccess())
        Forget(RunSecondHalfIntroAsync(token));
    else
        HandleSecondHalfRefused(started->Error());
}
