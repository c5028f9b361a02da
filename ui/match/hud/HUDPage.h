#pragma once

#include "doors/Match.h"
#include "engine/tasks/Busy.h"
#include "foundation/screens/BackKey.h"
#include "foundation/screens/Everyday.h"
#include "server/state/GameState.h"
#include "services/analytics/MatchAnalytics.h"
#include "services/cards/BannerAssets.h"
#include "simulation/match/GoalOverlayGate.h"
#include "simulation/match/MatchOrchestrator.h"
#include "simulation/visuals/MatchFieldViewerLoader.h"
#include "ui/match/MatchPages.h"
#include "ui/match/hud/HUDPageView.h"
#include "ui/match/hud/HUDRoster.h"
#include "ui/match/hud/SkippedMatch.h"

/// The page on which a match is watched. The orchestrator plays it and the match service speaks with the server; this
/// page stands between them and the player.
///
/// It is opened three times in a match: for each half, and when the page with the line-up hands back. What it kept from
/// the last time tells which it is. Its code stands in several files: opening and leaving here, then goals, halves,
/// changes, and the way to the result without watching.
class HUDPagePresenter : public Presenter<HUDPageView, HUDPageDataModel>
{
public:
    static constexpr double GoalOverlaySeconds = 3;
    static constexpr double CommentaryMinOnScreenSeconds = 1.5;
    static constexpr int SecondHalfStartMinutes = 45;
    static constexpr double HalfTimeCreepAmount = 0.04;
    static constexpr double HalfTimeCreepSeconds = 12;
    static inline const QString FirstHalfLabel = QStringLiteral("نیمه اول");
    static inline const QString SecondHalfLabel = QStringLiteral("نیمه دوم");
    static inline const QString HalfTimeTitle = QStringLiteral("پایان نیمه اول");
    static inline const QString FullTimeTitle = QStringLiteral("پایان بازی");
    static inline const QString NoConnectionTitle = QStringLiteral("اتصال برقرار نیست");
    static inline const QString NoConnectionBody = QStringLiteral("برای ادامه بازی به اینترنت نیاز است.");

    enum class MatchPhase
    {
        PreMatch = 0,
        Playing = 1,
        FastForwarding = 2,
        Finished = 3,
    };

    struct Services : Everyday
    {
        MatchOrchestrator& orchestrator;
        MatchService& match;
        const LeagueService& league;
        BannerAssetService& banners;
        GameStateMain& gameState;
        MatchSetupFactory& setupFactory;
        GoalOverlayGate& goalOverlayGate;
        AutoSubstitutionPlanner& autoSubPlanner;
        MatchAnalytics& analytics;
        InMatchInjuryTracker& inMatchInjuries;
        IRandom& random;
        BackKey& backKey;
        MatchFieldViewerLoader* pitches;
    };
    explicit HUDPagePresenter(Services services) : services(services) {}

protected:
    void OnCreated() override;
    void OnOpen() override;
    void OnClose() override;

private:
    // Opening, phases and leaving.
    void WireViewEvents();
    void WireOrchestratorEvents();
    void ResetView();
    void StartMatch();
    void ResumeSecondHalf();
    /// A half that was left takes a moment to go.
    Task<> PlayAsync(Task<> before, CancellationToken token);
    void HandleMatchStarted();
    void HandleClockChanged(MatchTime time);
    void HandleHalfFailed();
    void ApplySpeed(float multiplier);
    static QString SpeedLabel(float multiplier);
    void RestoreSpeedSelection();
    void SelectTab(HUDTab tab, HudTabKind reportedTab);
    /// To the menu, once, from whatever stands in front.
    void LeaveMatch();
    /// Reports, gives back, and ends all that runs for this match.
    void CloseMatch();
    CancellationToken HalfToken() const { return half ? half->Token() : CancellationToken(); }
    MatchPhaseKind AnalyticsPhase() const;
    int Minute() const { return int(ToMinutes(clock)); }
    int UserScore() const;
    int OpponentScore() const;

    // Names, goals and commentary.
    void HandleLineupsReady(const QString& homeName, const QString& awayName);
    void HandleGoalScored(const MatchGoal& goal);
    Task<> HideGoalAfterDelay(Until left);
    void DismissGoal();
    void HandleCommentary(const QString& line, bool isHighlight);

    // The end of a half, and the second one.
    void ReportHalfEnded();
    void HandleHalfTimeReached();
    void EndWatchedHalf();
    void HandleMatchFinished();
    void HandleResultReady(bool isFullTime);
    void HandleContinueClicked();
    Task<> RunSecondHalfIntroAsync(Until left);
    Task<> PrepareSecondHalfRosterAsync(Task<Result<>> request, CancellationToken token);
    void HandleSecondHalfRefused(const GameServerError& error);
    Task<> AskForSecondHalfAsync(CancellationToken token);

    // Changes, injuries, and a server that does not answer.
    void HandleManagePlayersClicked();
    void OpenMatchSquad(MatchSquadMode mode);
    Task<bool> ConfirmSubstitutionsAsync(std::vector<int> finalXi, std::vector<int> finalBench, int captainId,
                                         int formationId, CancellationToken token);
    void ReturnFromSubstitution();
    void ReturnToMatch();
    void HandleIncident(const MatchIncident& incident);
    void HandleSevereInjury(int cardId);
    bool ShouldShowNoSubstitutionsPopup() const;
    void ShowPendingSevereInjuryPopup();
    Task<> ShowNoSubstitutionsPopupAsync(CancellationToken token);
    void HandleDecisionRequired(int cardId);
    void OpenDecision(int cardId);
    void OpenDecisionPage(int cardId);
    void HandleSubstitutionsReverted();
    void HandleResumeFailed(const GameServerError& error);
    Task<> ShowResumeRetryAsync(CancellationToken token);
    void TakePause(bool& isHeld);
    void GivePauseBack(bool& isHeld);

    // Straight to the result.
    void HandleSkip();
    Task<> ShowSkipPromptAsync(CancellationToken token);
    void OnFastSimConfirmed();
    void OnFastSimDeclined();
    double MatchProgress(MatchTime time) const;
    void UpdateSkipProgress(MatchTime time);
    Task<> RunSkippedHalfTimeAsync(CancellationToken token);
    /// Nothing when the player has given up.
    Task<std::optional<Result<>>> RetrySecondHalfAsync(CancellationToken token);
    Task<bool> RetrySecondHalfStartAsync(std::shared_ptr<std::optional<Result<>>> outcome,
                                         std::shared_ptr<CancellationSource> answered, CancellationToken token);

    Services services;
    HUDRoster roster{services.orchestrator, services.match, services.setupFactory, services.random, services.logger};
    SkippedMatch skipped{services.match, services.orchestrator, services.autoSubPlanner, roster, services.logger};
    Subscriptions matchEvents;              // They stay while the line-up's page is in front.
    std::optional<CancellationSource> half; // from an opening to its close, beyond the line-up's page
    Task<> playing = Done();                // the half that the orchestrator has last been given
    MatchPhase phase = MatchPhase::Finished;
    MatchTime clock{};
    double commentaryBusyUntil = 0;
    int goalsShown = 0;

    bool suspendedForSubstitution = false;
    bool isReturning = false;
    MatchDataPointer suspendedMatch;
    bool hasLeft = false; // One opening is left once.
    bool squadPause = false;
    bool noticePause = false;

    ResultPageMode pendingResultMode = ResultPageMode::HalfTime;
    int failedSecondHalves = 0; // in a row

    Busy skipPrompt;
    Busy severeInjuryPopup;
    Busy resumeFailurePopup;
    bool severeInjuryPopupPending = false;
    int severeInjuryPopupCardId = 0;
    bool decisionPagePending = false;

    double skipStartProgress = 0;
    bool skippedToResult = false;
};
