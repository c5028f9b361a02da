/*
 * Fills the half-time show and closes it when both the show and the preparations are done.
 * OnInitialize puts names, logos, goals and colours into the view; OnOpen joins the caller's gate
 * with the prewarming of the pitch and starts either the animation or a plain progress bar. Both
 * ways end in Finish, which brings up the pitch and hides the page. Closing the page cancels the
 * token that all of this runs under.
 */
#include "ui/match/intro/MatchIntroScreenPage.h"

#include "engine/tasks/Combine.h"
#include "foundation/images/AssetCategories.h"
#include "foundation/screens/UIFactory.h"
#include "foundation/text/TextUtility.h"

const DeclaredScreen<MatchIntroScreenPagePresenter> declared;

void MatchIntroScreenPagePresenter::OnInitialize()
{
    struct Side
    {
        QString name;
        QString logoUrl;
        QString logoCategory = AssetCategories::ClubLogos;
        int goals = 0;
    };
    // A missing team gives an empty name, no logo and 0 goals, so the page can still be filled.
    const auto sideOf = [](const std::shared_ptr<const MatchIntroScreenTeamInfo>& team) {
        return team ? Side{.name = team->Name, .logoUrl = team->LogoUrl, .goals = team->Goals} : Side();
    };
    Side home = sideOf(Model().Home);
    Side away = sideOf(Model().Away);
    // The club may have changed since the server wrote the fixture.
    Side& own = Model().IsUserHome ? home : away;
    if (!services.club.ClubName().isEmpty())
        own.name = services.club.ClubName();
    // The address and its category change together, because the club's own logo belongs to another
    // category than the one in the fixture. Without a logo here, the fixture's pair stays.
    if (const QString logo = services.logos.GetLogoUrl(services.club.LogoId()); !logo.isEmpty())
    {
        own.logoUrl = logo;
        own.logoCategory = AssetCategories::Logos;
    }
    MatchIntroScreenPageView& view = GetView();
    view.SetLeagueLogo(Model().LeagueLogoUrl);
    view.SetHomeTeam(home.name, home.logoUrl, home.logoCategory, home.goals);
    view.SetAwayTeam(away.name, away.logoUrl, away.logoCategory, away.goals);
    view.SetArrowColors(services.orchestrator.HomeColor(), services.orchestrator.AwayColor());
    if (IMatchIntroScreenAnimator* animator = view.Animator())
        animator->Prepare(home.goals, away.goals);
}

void MatchIntroScreenPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    isFinished = false;
    const CancellationToken token = UntilClosed();
    // Started at once, so the pitch is prepared while the show runs, not after it.
    const Task<> ready = WhenAll({Model().ReadyGate, services.orchestrator.PrewarmFieldAsync(token)});
    tips.emplace(services.config, services.random, services.logger, SplashHintType::Halftime);
    MatchIntroScreenPageView& view = GetView();
    const bool isAnimated = view.Animator() != nullptr;
    tips->StartMessageUpdates([&view](const QString& tip) { view.SetMessage(tip); }, MessageIntervalSeconds, token);
    if (isAnimated)
        Forget(RunShowAsync(ready, token));
    else
    {
        // Subscribed before the progress starts, so its completion cannot be missed. The gate is
        // awaited only then, which keeps the page up for the full duration even if everything is
        // ready early.
        whileOpen +=
            view.ProgressCompleted.Subscribe([this, ready, token] { Forget(WaitGateThenFinishAsync(ready, token)); });
        view.PlayProgress(DurationSeconds);
    }
    services.logger.Info(QStringLiteral("[MatchIntro] started (duration=%1s, animated=%2)")
                             .arg(DurationSeconds, 0, 'f', 1)
                             .arg(TrueOrFalse(isAnimated)));
}

void MatchIntroScreenPagePresenter::OnClose()
{
    if (IMatchIntroScreenAnimator* animator = GetView().Animator())
        animator->Stop();
    PresenterBase::OnClose();
}

// A failed animation still finishes the page, so that the match can go on; a cancelled one does
// not.
Task<> MatchIntroScreenPagePresenter::RunShowAsync(Task<> ready, CancellationToken token)
{
    try
    {
        co_await GetView().Animator()->PlayAsync(DurationSeconds, ready, token);
    }
    catch (const Cancelled&)
    {
        if (!token.IsCancelled())
            services.logger.Debug(QStringLiteral("[MatchIntro] animation canceled"));
        co_return;
    }
    catch (...)
    {
        token.ThrowIfCancelled();
        services.logger.Error(std::current_exception(),
                              QStringLiteral("[MatchIntro] animation failed; finishing anyway"));
    }
    // PlayAsync may also end normally when it is cancelled. Without this check, closing the page
    // early would go on to Finish.
    token.ThrowIfCancelled();
    Finish();
}

Task<> MatchIntroScreenPagePresenter::WaitGateThenFinishAsync(Task<> ready, CancellationToken token)
{
    try
    {
        co_await ready;
    }
    catch (const Cancelled&)
    {
        co_return; // Whoever opened the page closes it.
    }
    catch (...)
    {
        token.ThrowIfCancelled();
        services.logger.Error(std::current_exception(),
                              QStringLiteral("[MatchIntro] ready gate failed; finishing anyway"));
    }
    token.ThrowIfCancelled();
    Finish();
}

void MatchIntroScreenPagePresenter::Finish()
{
    // Lets the pitch be activated and the page hidden only once for each opening.
    if (std::exchange(isFinished, true))
        return;
    // Done before hiding, so the pitch is there when the page goes.
    services.orchestrator.ActivatePrewarmedField();
    services.logger.Info(QStringLiteral("[MatchIntro] complete; hiding"));
    Hide();
}
