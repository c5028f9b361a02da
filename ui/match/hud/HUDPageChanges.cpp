#include "doors/Popups.h"
#include "engine/log/EnumName.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "server/errors/ShowError.h"
#include "ui/match/hud/HUDPage.h"

// Changes of the line-up, injuries, and a server that does not answer.

namespace {
const QString SevereInjuryTitle = QStringLiteral("اتفاق ناگوار");
const QString NoSubstitutionsMessage =
    QStringLiteral("یکی از بازیکنان شما شدیدا <b><color=#EC2E1A>مصدوم</color></b> شده و\n"
                   "شما دیگر <b><color=#EC2E1A>تعویض ندارید!</color></b>");
const QString SevereInjuryOkLabel = QStringLiteral("باشه");
}

void HUDPagePresenter::TakePause(bool& isHeld)
{
    if (!std::exchange(isHeld, true))
        services.orchestrator.Pause();
}

void HUDPagePresenter::GivePauseBack(bool& isHeld)
{
    if (std::exchange(isHeld, false))
        services.orchestrator.Resume();
}

void HUDPagePresenter::HandleManagePlayersClicked()
{
    services.logger.Info("[HUD] ManagePlayers clicked (phase=" + EnumName(phase) + ")");
    if (suspendedForSubstitution || (phase != MatchPhase::PreMatch && phase != MatchPhase::Playing))
        return;
    services.analytics.SwitchOpened(SwitchSource::Hud, services.orchestrator.CurrentHalf());
    OpenMatchSquad(MatchSquadMode::InMatch);
}

void HUDPagePresenter::OpenMatchSquad(MatchSquadMode mode)
{
    if (std::exchange(suspendedForSubstitution, true))
        return; // Two taps in one frame.
    isReturning = false;
    suspendedMatch = services.match.CurrentMatch();
    TakePause(squadPause);
    services.logger.Info("[HUD] Navigating to Match Squad (mode=" + EnumName(mode) + ")");
    const CancellationToken token = HalfToken();
    MatchSquadPageBuilder page;
    page.SetMode(mode)
        .SetConfirmChangesAsync([this, token](std::vector<int> xi, std::vector<int> bench, int captain, int formation) {
            return token.IsCancelled()
                       ? Done(false)
                       : ConfirmSubstitutionsAsync(std::move(xi), std::move(bench), captain, formation, token);
        })
        .SetReturnToMatch([this, token] {
            if (!token.IsCancelled())
                ReturnFromSubstitution();
        });
    Forget(services.pages.ShowAsync(page.Build()));
}

Task<bool> HUDPagePresenter::ConfirmSubstitutionsAsync(std::vector<int> finalXi, std::vector<int> finalBench,
                                                       int captainId, int formationId, CancellationToken token)
{
    MatchService& match = services.match;
    const bool formationChanged = formationId != match.CurrentFormationId();
    const bool captainChanged = captainId != match.CurrentCaptainId();
    const std::vector<int> previousXi = match.CurrentXi();
    const int substitutions = CountChangedSlots(finalXi, previousXi);
    const int playedHalf = services.orchestrator.CurrentHalf();
    const Result<> changed =
        co_await match.ApplyInMatchLineupChangeAsync(finalXi, finalBench, captainId, formationId, token);
    if (token.IsCancelled())
        co_return false;
    if (!changed.IsSuccess())
    {
        const GameServerError& error = changed.Error();
        services.logger.Warn("[HUD] In-match substitution failed (key=" + error.Key + ")");
        services.analytics.SwitchFailed(error.IsNetwork(), SwitchSource::Hud, playedHalf, error.Key);
        ShowError(services.toasts, error);
        if (error.Key == MatchService::EarlierChangeHolds)
            co_await roster.RefreshAsync(token);
        co_return false;
    }
    services.analytics.SwitchApplied(substitutions, formationChanged, captainChanged, SwitchSource::Hud, playedHalf);
    co_await roster.RefreshAsync(token);
    services.orchestrator.SendOnUserSlots(match.ReplacementSlots(previousXi));
    if (formationChanged && match.CurrentFormation())
        co_await services.orchestrator.RepositionFormationAsync(*match.CurrentFormation(), token);
    co_return true;
}

void HUDPagePresenter::ReturnFromSubstitution()
{
    if (!std::exchange(isReturning, true)) // A second opening would close the first.
        Forget(services.pages.ShowAsync(HUDPageBuilder().Build()));
}

void HUDPagePresenter::ReturnToMatch()
{
    suspendedForSubstitution = false;
    suspendedMatch.reset();
    if (services.match.IsAwaitingDecision())
        services.match.ResolveDecisionWithoutSubstitution(); // He plays on.
    GivePauseBack(squadPause);
    ShowPendingSevereInjuryPopup();
}

// What happens to the user's men.

void HUDPagePresenter::HandleIncident(const MatchIncident& incident)
{
    services.match.ApplyPlayedIncident(incident);
    if (incident.IsUserSide && incident.CardId)
        roster.ShowStateOf(*incident.CardId);
    if (phase == MatchPhase::FastForwarding && incident.IsUserSide && incident.Kind == MatchIncidentKind::MinorInjury)
        Forget(skipped.TakeOffMinorInjuredAsync(HalfToken()));
}

void HUDPagePresenter::HandleSevereInjury(int cardId)
{
    services.logger.Info(QStringLiteral("[HUD] severe injury: card %1 (phase=%2, substitutions left=%3)")
                             .arg(cardId)
                             .arg(EnumName(phase))
                             .arg(services.match.RemainingSubstitutions()));
    roster.ShowStateOf(cardId);
    if (services.match.IsDecisionFor(cardId))
        return OpenDecision(cardId);
    severeInjuryPopupCardId = cardId;
    if (!ShouldShowNoSubstitutionsPopup())
        return;
    severeInjuryPopupPending = true;
    if (!skipPrompt && !suspendedForSubstitution)
        ShowPendingSevereInjuryPopup();
}

bool HUDPagePresenter::ShouldShowNoSubstitutionsPopup() const
{
    // He may have been taken off since.
    const bool stillPlays =
        std::ranges::find(services.match.CurrentXi(), severeInjuryPopupCardId) != services.match.CurrentXi().end();
    return phase == MatchPhase::Playing && !severeInjuryPopup && stillPlays &&
           !services.match.CanReplace(severeInjuryPopupCardId);
}

void HUDPagePresenter::ShowPendingSevereInjuryPopup()
{
    if (std::exchange(severeInjuryPopupPending, false) && ShouldShowNoSubstitutionsPopup())
        Forget(ShowNoSubstitutionsPopupAsync(HalfToken()));
}

Task<> HUDPagePresenter::ShowNoSubstitutionsPopupAsync(CancellationToken token)
{
    Busy::Hold open = severeInjuryPopup.Begin();
    TakePause(noticePause);
    ConfirmPopupBuilder notice;
    notice.SetTitle(SevereInjuryTitle)
        .SetMessage(NoSubstitutionsMessage)
        .AsInfo(SevereInjuryOkLabel, {})
        .WithDangerOk()
        .WithoutBackdrop();
    co_await services.popups.ShowAsync(notice.Build(), token);
    open.reset();
    if (!token.IsCancelled())
        GivePauseBack(noticePause);
}

void HUDPagePresenter::HandleDecisionRequired(int cardId)
{
    services.logger.Info(
        QStringLiteral("[HUD] substitution decision required for card %1 (phase=%2)").arg(cardId).arg(EnumName(phase)));
    OpenDecision(cardId);
}

void HUDPagePresenter::OpenDecision(int cardId)
{
    if (!services.match.IsDecisionFor(cardId))
        return;
    if (phase == MatchPhase::FastForwarding)
        Forget(skipped.ReplaceInjuredAsync(cardId, HalfToken()));
    else if (skipPrompt)
        decisionPagePending = true;
    else
        OpenDecisionPage(cardId);
}

void HUDPagePresenter::OpenDecisionPage(int cardId)
{
    // From the line-up's page the way back settles it.
    if (suspendedForSubstitution || !services.match.IsDecisionFor(cardId))
        return;
    services.logger.Info(
        QStringLiteral("[HUD] severe injury to card %1: opening Match Squad for the substitution").arg(cardId));
    services.analytics.SwitchOpened(SwitchSource::Hud, services.orchestrator.CurrentHalf());
    OpenMatchSquad(MatchSquadMode::ForcedSubstitution);
}

// What the server says.

void HUDPagePresenter::HandleSubstitutionsReverted()
{
    services.logger.Warn(QStringLiteral("[HUD] queued substitutions were undone by the server"));
    if (phase != MatchPhase::FastForwarding && !suspendedForSubstitution)
        ShowError(services.toasts, GameServerError::Client(QStringLiteral("leagues.invalid_substitution")));
    if (half)
        Forget(roster.RefreshAsync(half->Token()));
}

void HUDPagePresenter::HandleResumeFailed(const GameServerError& error)
{
    if (error.IsNetwork())
    {
        if (!resumeFailurePopup)
            Forget(ShowResumeRetryAsync(HalfToken()));
        return;
    }
    services.logger.Warn("[HUD] match could not continue (key=" + error.Key + "); returning to the main menu");
    ShowError(services.toasts, error);
    LeaveMatch();
}

Task<> HUDPagePresenter::ShowResumeRetryAsync(CancellationToken token)
{
    Busy::Hold open = resumeFailurePopup.Begin();
    const auto retried = std::make_shared<bool>(false);
    const auto question = std::make_shared<NoConnectionPopupDataModel>();
    question->Title = NoConnectionTitle;
    question->Body = NoConnectionBody;
    const auto answered = std::make_shared<CancellationSource>(std::initializer_list<CancellationToken>{token});
    question->OnRetryAsync = [retried, answered] {
        *retried = true;
        answered->Cancel();
        return Done(true);
    };
    question->OnExit = [this, answered] {
        services.logger.Info(QStringLiteral("[HUD] resume retry declined; leaving the match"));
        answered->Cancel();
    };
    co_await services.popups.ShowAsync(question, answered->Token());
    open.reset();
    token.ThrowIfCancelled();
    if (*retried)
    {
        // Only now: a failure that follows at once shows the popup again.
        services.match.RetryResume();
        co_return;
    }
    LeaveMatch();
}
