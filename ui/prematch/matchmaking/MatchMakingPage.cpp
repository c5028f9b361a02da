/*
 * Runs the screen between a started match and its pitch. Initialising draws both teams, the user's
 * side from the live club state where that has values. Opening starts the show and the prewarming
 * of page and field side by side. Both ways of playing the show end in ShowHudAsync, which waits
 * for the prewarming, activates the field and changes to the match page.
 */
#include "ui/prematch/matchmaking/MatchMakingPage.h"

#include "doors/MainMenu.h"
#include "doors/Match.h"
#include "foundation/screens/UIFactory.h"
#include "foundation/text/TextUtility.h"

const DeclaredScreen<MatchMakingPagePresenter> declared;

void MatchMakingPagePresenter::OnInitialize()
{
    const MatchMakingPageDataModel& model = Model();
    // Copies, because the model is const here and the user's side is changed below.
    MatchMakingTeamInfo home = model.Home;
    MatchMakingTeamInfo away = model.Away;
    // The club may have changed since the server wrote the fixture.
    MatchMakingTeamInfo& own = model.IsUserHome ? home : away;
    // An empty name or a power of 0 counts as unknown and leaves the fixture's value. With 70 in
    // the fixture, a club power of 74 shows 74, and a club power of 0 shows 70.
    if (!services.club.ClubName().isEmpty())
        own.Name = services.club.ClubName();
    if (services.club.TeamPower() > 0)
        own.Power = services.club.TeamPower();
    const QString logo = services.logos.GetLogoUrl(services.club.LogoId());
    if (!logo.isEmpty())
        own.LogoUrl = logo;
    // The category follows the source of the URL. If the club's logo was not found, the user's
    // side still has the fixture's URL and stays in "clubLogos".
    const auto categoryOf = [&](bool isUser) {
        return isUser && !logo.isEmpty() ? QStringLiteral("logos") : QStringLiteral("clubLogos");
    };
    MatchMakingPageView& view = GetView();
    view.SetLeagueLogo(model.LeagueLogoUrl);
    view.SetHomeTeam(home.Name, home.LogoUrl, categoryOf(model.IsUserHome), home.Power);
    view.SetAwayTeam(away.Name, away.LogoUrl, categoryOf(!model.IsUserHome), away.Power);
    view.SetPowerColors(model.HomeColor, model.AwayColor);
    if (IMatchMakingAnimator* animator = view.Animator())
        animator->Prepare(home.Power, away.Power, model.HomeColor, model.AwayColor);
}

void MatchMakingPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    services.analytics.MatchQueued();
    const CancellationToken token = UntilClosed();
    // Not awaited here, so that the show can begin meanwhile. It has to be assigned before the
    // show starts, since ShowHudAsync awaits it.
    prepared = PrewarmMatchAsync(token);
    const double duration = services.random.Range(MinDurationSeconds, MaxDurationSeconds);
    tips.emplace(services.config, services.random, services.logger, SplashHintType::Matchmaking);
    MatchMakingPageView& view = GetView();
    const bool isAnimated = view.Animator() != nullptr;
    tips->StartMessageUpdates([&view](const QString& tip) { view.SetMessage(tip); }, MessageIntervalSeconds, token);
    if (isAnimated)
        Forget(RunShowAsync(duration, token));
    else
    {
        // Without an animator the progress bar times the show. Subscribing comes before
        // PlayProgress, so its completion cannot be missed.
        whileOpen += view.ProgressCompleted.Subscribe([this, token] { Forget(ShowHudAsync(token)); });
        view.PlayProgress(duration);
    }
    services.logger.Info(QStringLiteral("[MatchMaking] started (duration=%1s, animated=%2)")
                             .arg(duration, 0, 'f', 1)
                             .arg(TrueOrFalse(isAnimated)));
}

void MatchMakingPagePresenter::OnClose()
{
    if (IMatchMakingAnimator* animator = GetView().Animator())
        animator->Stop();
    PresenterBase::OnClose();
}

Task<> MatchMakingPagePresenter::RunShowAsync(double duration, CancellationToken token)
{
    try
    {
        co_await GetView().Animator()->PlayAsync(duration, token);
    }
    catch (...)
    {
        // The match has begun on the server: nobody may be kept from it by its show.
        token.ThrowIfCancelled();
        services.logger.Error(std::current_exception(),
                              QStringLiteral("[MatchMaking] show failed; going on to the match"));
    }
    // PlayAsync also ends normally when cancelled, so a closed page is noticed here and not by an
    // exception.
    token.ThrowIfCancelled();
    co_await ShowHudAsync(token);
}

Task<> MatchMakingPagePresenter::ShowHudAsync(CancellationToken token)
{
    co_await prepared;
    // The prewarming can return normally after a cancellation too; without this test a closed page
    // would still change to the HUD.
    token.ThrowIfCancelled();
    services.orchestrator.ActivatePrewarmedField();
    services.logger.Info(QStringLiteral("[MatchMaking] show complete; showing match HUD"));
    // Nobody is kept in a show that has ended: the match can be begun again, for nothing.
    if (!co_await services.pages.ShowAsync(HUDPageBuilder().Build()))
        Forget(services.pages.ShowAsync(std::make_shared<MainMenuPageDataModel>(MainMenuTab::Play)));
}

Task<> MatchMakingPagePresenter::PrewarmMatchAsync(CancellationToken token)
{
    try
    {
        // Making a page takes longer than a frame. The show's first picture comes before it.
        for (int frame = 0; frame < 2; ++frame)
            co_await FrameLoop::Current().NextFrame(token);
        // The pitch stands on the page.
        (void)co_await services.pages.PrewarmAsync(HUDPageDataModel::ADDRESS, token);
        co_await services.orchestrator.PrewarmFieldAsync(token);
    }
    catch (const Cancelled&)
    {
        // A cancellation while the page is still open came from elsewhere and is logged. Closing
        // the page is the ordinary case and passes in silence.
        if (!token.IsCancelled())
            services.logger.Debug(QStringLiteral("[MatchMaking] match prewarm canceled"));
    }
    catch (...)
    {
        token.ThrowIfCancelled();
        services.logger.Warn(std::current_exception(),
                             QStringLiteral("[MatchMaking] match prewarm failed; the HUD will load on demand."));
    }
}
