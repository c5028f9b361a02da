#include "foundation/images/AssetCategories.h"
#include "ui/match/hud/HUDPage.h"

// What is told of the match.

void HUDPagePresenter::HandleLineupsReady(const QString& homeName, const QString& awayName)
{
    const MatchOrchestrator& match = services.orchestrator;
    HUDPageView& view = GetView();
    const bool userIsHome = match.UserIsHome();
    const QString& own = services.gameState.GetClubProfile().ClubName();
    view.SetHomeTeam(userIsHome && !own.isEmpty() ? own : homeName);
    view.SetAwayTeam(!userIsHome && !own.isEmpty() ? own : awayName);
    view.SetHomeLogo(services.match.HomeLogoUrl(), userIsHome ? AssetCategories::Logos : AssetCategories::ClubLogos);
    view.SetAwayLogo(services.match.AwayLogoUrl(), userIsHome ? AssetCategories::ClubLogos : AssetCategories::Logos);
    view.SetLeg(match.CurrentHalf() == 2 ? SecondHalfLabel : FirstHalfLabel);
    const auto [home, away] = ShownTeamColors(match);
    view.SetTeamColors(home, away);
    if (phase != MatchPhase::FastForwarding)
        roster.Clear();
}

void HUDPagePresenter::HandleGoalScored(const MatchGoal& goal)
{
    roster.ShowGoal(goal);
    if (phase == MatchPhase::FastForwarding)
        return;
    services.goalOverlayGate.NotifyShown();
    GetView().goalOverlay->Show(goal.Scorer.get(), goal.Team == roster.UserSide(), services.banners);
    Forget(HideGoalAfterDelay(HalfToken()));
}

Task<> HUDPagePresenter::HideGoalAfterDelay(Until left)
{
    const int shown = ++goalsShown;
    co_await FrameLoop::Current().Delay(GoalOverlaySeconds, left); // Whoever closes the match takes it away.
    if (shown == goalsShown)
        DismissGoal();
}

void HUDPagePresenter::DismissGoal()
{
    GetView().goalOverlay->Hide();
    services.goalOverlayGate.NotifyDismissed();
}

void HUDPagePresenter::HandleCommentary(const QString& line, bool isHighlight)
{
    const double now = FrameLoop::Current().GameTime();
    if (phase == MatchPhase::FastForwarding || (!isHighlight && now < commentaryBusyUntil))
        return;
    GetView().SetEventText(line, isHighlight);
    commentaryBusyUntil = now + CommentaryMinOnScreenSeconds;
}
