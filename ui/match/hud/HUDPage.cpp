#include "ui/match/hud/HUDPage.h"

#include "doors/MainMenu.h"
#include "foundation/screens/UIFactory.h"
#include "server/errors/ShowError.h"

const DeclaredScreen<HUDPagePresenter> declared;

void HUDPagePresenter::OnCreated()
{
    if (services.pitches)
        services.pitches->SetContainer(GetView().pitchPlace);
    GetView().celebration->Inject(services.orchestrator);
    roster.ShowIn(GetView());
}

void HUDPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    hasLeft = false;
    WireViewEvents();
    const MatchDataPointer& current = services.match.CurrentMatch();
    if (suspendedForSubstitution && suspendedMatch == current)
        return ReturnToMatch();
    CloseMatch(); // One that was left from the line-up's page.

    phase = MatchPhase::PreMatch;
    for (Busy* popup : {&skipPrompt, &severeInjuryPopup, &resumeFailurePopup})
        *popup = {};
    severeInjuryPopupPending = decisionPagePending = false;
    ResetView();
    WireOrchestratorEvents();
    half = CancellationSource{CancellationToken::Of(this)};
    const CancellationToken token = half->Token();
    Forget(services.banners.EnsureLoadedAsync(token));
    Forget(services.audio.PlayMusicAsync(services.sounds.GameStartAmbience(),
                                         services.sounds.MatchMusicCrossfadeSeconds, token, 0));
    RestoreSpeedSelection();
    if (services.orchestrator.IsAwaitingSecondHalf() && services.orchestrator.Match() == current)
        ResumeSecondHalf();
    else
        StartMatch();
}

void HUDPagePresenter::ResetView()
{
    HUDPageView& view = GetView();
    view.SetActiveTab(HUDTab::Players);
    view.bottomBar->ResetToInGame();
    view.speedPopup->Close();
    DismissGoal();
    view.skipProgress->HideProgress();
    view.HideManagePlayersButtonInstant();
    view.ClearEventText();
    commentaryBusyUntil = 0;
}

void HUDPagePresenter::ResumeSecondHalf()
{
    roster.Clear();
    clock = MatchMinutes(SecondHalfStartMinutes);
    GetView().SetTime(clock);
    GetView().SetLeg(SecondHalfLabel);
    Forget(RunSecondHalfIntroAsync(half->Token()));
}

void HUDPagePresenter::StartMatch()
{
    HUDPageView& view = GetView();
    skipped.Begin();
    skippedToResult = false;
    failedSecondHalves = 0;
    roster.Ratings().Reset();
    roster.Clear();
    clock = {};
    view.SetScore(0, 0);
    view.SetTime(clock);
    view.SetLeg(FirstHalfLabel);
    const std::vector<StatElement*> rows = view.statBoard->StatSlots();
    for (std::size_t i = 0; i < rows.size(); ++i)
        rows[i]->SetValue(0, 0, i == StatBoardElement::PossessionStatIndex ? QStringLiteral("%") : QString(), false);
    playing = PlayAsync(playing, half->Token());
}

Task<> HUDPagePresenter::PlayAsync(Task<> before, CancellationToken token)
{
    co_await before;
    token.ThrowIfCancelled();
    if (!services.match.CurrentMatch())
    {
        HandleHalfFailed();
        co_return;
    }
    co_await services.orchestrator.StartMatchAsync(services.match.CurrentMatch(), services.match.CurrentSetup(), token);
}

void HUDPagePresenter::WireViewEvents()
{
    HUDPageView& view = GetView();
    whileOpen += view.tabBar->PlayersClicked.Subscribe([this] { SelectTab(HUDTab::Players, HudTabKind::Players); });
    whileOpen += view.tabBar->StatsClicked.Subscribe([this] { SelectTab(HUDTab::Stats, HudTabKind::Stats); });
    whileOpen += view.speedPopup->OpenClicked.Subscribe([this] {
        GetView().speedPopup->Open();
        services.analytics.SpeedPopupOpened(services.orchestrator.SpeedMultiplier(),
                                            services.orchestrator.CurrentHalf(), AnalyticsPhase(), Minute());
    });
    whileOpen += view.speedPopup->NormalClicked.Subscribe([this] { ApplySpeed(1); });
    whileOpen += view.speedPopup->DoubleClicked.Subscribe([this] { ApplySpeed(2); });
    whileOpen += view.speedPopup->QuadClicked.Subscribe([this] { ApplySpeed(4); });
    whileOpen += view.skipProgress->SkipClicked.Subscribe([this] { HandleSkip(); });
    whileOpen += view.ManagePlayersClicked.Subscribe([this] { HandleManagePlayersClicked(); });
    whileOpen += view.bottomBar->ContinueClicked.Subscribe([this] { HandleContinueClicked(); });
    whileOpen += services.backKey.Pressed.Subscribe([this] {
        if (skipPrompt && !resumeFailurePopup)
            services.popups.TryCloseActive();
        else
            GetView().speedPopup->Close();
    });
}

void HUDPagePresenter::WireOrchestratorEvents()
{
    MatchOrchestrator& match = services.orchestrator;
    matchEvents.Clear();
    matchEvents += match.LineupsReady.Subscribe(
        [this](const QString& home, const QString& away) { HandleLineupsReady(home, away); });
    matchEvents += match.PlayerEnteredPitch.Subscribe([this](Possession side) { roster.Reveal(side); });
    matchEvents += match.MatchStarted.Subscribe([this](const QString&, const QString&) { HandleMatchStarted(); });
    matchEvents += match.ScoreChanged.Subscribe([this](int home, int away) { GetView().SetScore(home, away); });
    matchEvents += match.ClockChanged.Subscribe([this](MatchTime time) { HandleClockChanged(time); });
    matchEvents += match.StatsChanged.Subscribe(
        [this](const TeamStatistics& statistics) { GetView().statBoard->ShowStatistics(statistics, {}); });
    matchEvents += match.GoalScored.Subscribe([this](const MatchGoal& goal) { HandleGoalScored(goal); });
    matchEvents += match.HalfTimeReached.Subscribe([this] { HandleHalfTimeReached(); });
    matchEvents += match.MatchFinished.Subscribe([this] { HandleMatchFinished(); });
    matchEvents += match.ResultReady.Subscribe([this](bool isFullTime) { HandleResultReady(isFullTime); });
    matchEvents += match.Commentary.Subscribe(
        [this](const QString& line, bool isHighlight) { HandleCommentary(line, isHighlight); });
    matchEvents +=
        match.IncidentOccurred.Subscribe([this](const MatchIncident& incident) { HandleIncident(incident); });
    matchEvents += match.HalfFailed.Subscribe([this] { HandleHalfFailed(); });
    matchEvents +=
        services.inMatchInjuries.SevereInjuryOccurred.Subscribe([this](int cardId) { HandleSevereInjury(cardId); });
    matchEvents += services.match.DecisionRequired.Subscribe([this](int cardId) { HandleDecisionRequired(cardId); });
    matchEvents +=
        services.match.ResumeFailed.Subscribe([this](const GameServerError& error) { HandleResumeFailed(error); });
    matchEvents += services.match.SubstitutionsReverted.Subscribe([this] { HandleSubstitutionsReverted(); });
    matchEvents += services.match.EarlierChangeHeld.Subscribe([this] { Forget(roster.RefreshAsync(HalfToken())); });
}

void HUDPagePresenter::HandleMatchStarted()
{
    const MatchOrchestrator& match = services.orchestrator;
    const bool isFirstHalf = match.CurrentHalf() == 1;
    if (isFirstHalf)
    {
        UserProfileStateUpdater& profile = services.gameState.GetUserProfileState();
        profile.SetMatchCount(profile.MatchCount() + 1);
        services.gameState.GetUserGameState().SetLastGameStartTime(float(FrameLoop::Current().RealTime()));
        services.analytics.MatchStarted(match.SpeedMultiplier(), match.UserIsHome());
    }
    if (phase != MatchPhase::PreMatch && phase != MatchPhase::FastForwarding)
        return;
    roster.RevealTheRest();
    if (phase == MatchPhase::PreMatch)
    {
        phase = MatchPhase::Playing;
        GetView().ShowManagePlayersButtonAnimated();
    }
    roster.Ratings().BeginHalf(isFirstHalf ? MatchTime::zero() : MatchMinutes(SecondHalfStartMinutes),
                               match.MatchDuration());
}

void HUDPagePresenter::HandleClockChanged(MatchTime time)
{
    clock = time;
    GetView().SetTime(time);
    roster.Ratings().OnClockChanged(time);
    if (phase == MatchPhase::FastForwarding)
        UpdateSkipProgress(time);
}

void HUDPagePresenter::HandleHalfFailed()
{
    services.logger.Warn(QStringLiteral("[HUD] the half ended before its time; returning to the main menu"));
    services.toasts.Show(ErrorCatalog::Generic, ToastType::Error);
    LeaveMatch();
}

// Speed and tabs.

void HUDPagePresenter::ApplySpeed(float multiplier)
{
    MatchOrchestrator& match = services.orchestrator;
    if (phase == MatchPhase::FastForwarding)
        RestoreSpeedSelection(); // The tap has coloured the label.
    else
    {
        services.analytics.SpeedChanged(multiplier, match.SpeedMultiplier(), match.CurrentHalf(), AnalyticsPhase(),
                                        Minute());
        match.SetSpeedMultiplier(multiplier);
        GetView().speedPopup->SetLabel(SpeedLabel(multiplier));
    }
    GetView().speedPopup->Close();
}

QString HUDPagePresenter::SpeedLabel(float multiplier)
{
    return multiplier >= 4   ? QStringLiteral("چهار برابر")
           : multiplier >= 2 ? QStringLiteral("دو برابر")
                             : QStringLiteral("عادی");
}

void HUDPagePresenter::RestoreSpeedSelection()
{
    const float multiplier = services.orchestrator.SpeedMultiplier();
    GetView().speedPopup->SetLabel(SpeedLabel(multiplier));
    GetView().speedPopup->SetColor(multiplier);
}

void HUDPagePresenter::SelectTab(HUDTab tab, HudTabKind reportedTab)
{
    GetView().SetActiveTab(tab);
    services.analytics.TabSelected(reportedTab, services.orchestrator.CurrentHalf(), AnalyticsPhase(), Minute());
}

MatchPhaseKind HUDPagePresenter::AnalyticsPhase() const
{
    return phase == MatchPhase::PreMatch         ? MatchPhaseKind::PreMatch
           : phase == MatchPhase::FastForwarding ? MatchPhaseKind::FastForward
                                                 : MatchPhaseKind::Playing;
}

int HUDPagePresenter::UserScore() const
{
    const MatchOrchestrator& match = services.orchestrator;
    return match.UserIsHome() ? match.HomeScore() : match.AwayScore();
}

int HUDPagePresenter::OpponentScore() const
{
    const MatchOrchestrator& match = services.orchestrator;
    return match.UserIsHome() ? match.AwayScore() : match.HomeScore();
}

// Leaving.

void HUDPagePresenter::OnClose()
{
    if (!suspendedForSubstitution)
        CloseMatch();
    PresenterBase::OnClose();
}

void HUDPagePresenter::LeaveMatch()
{
    if (!half)
        return;
    CloseMatch();
    services.match.Leave();
    hasLeft = true;
    Forget(services.pages.ShowAsync(std::make_shared<MainMenuPageDataModel>(MainMenuTab::Play)));
}

void HUDPagePresenter::CloseMatch()
{
    suspendedForSubstitution = false;
    suspendedMatch.reset();
    if (!half)
        return;
    const bool isLeft = phase != MatchPhase::Finished;
    if (isLeft)
        services.analytics.MatchAbandoned(AnalyticsPhase(), services.orchestrator.CurrentHalf(),
                                          phase == MatchPhase::FastForwarding, UserScore(), OpponentScore(), Minute());
    phase = MatchPhase::Finished;
    matchEvents.Clear();
    GivePauseBack(squadPause);
    GivePauseBack(noticePause);
    GetView().skipProgress->HideProgress();
    DismissGoal();
    CancellationSource ending = std::move(*half);
    half.reset();
    ending.Cancel();
    if (isLeft)
        services.match.Leave();
}
