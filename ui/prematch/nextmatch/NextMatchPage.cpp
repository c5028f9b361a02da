/*
 * Asks the server whether the team may play, draws the answer and leads on to the match. LoadAsync
 * fetches the verdict and RenderState draws it, or its absence, and then loads the player rows.
 * Wallet, league, squad tab and a clock of one second cause partial redraws or a new verdict. A
 * start passes the position check, the energy check and the server call in that order. `busy`
 * keeps it from overlapping with other taps, and two request counters drop answers that have been
 * overtaken.
 */
#include "ui/prematch/nextmatch/NextMatchPage.h"

#include "doors/EconomyPopupModels.h"
#include "doors/MainMenu.h"
#include "doors/SquadTab.h"
#include "foundation/screens/PrewarmBudget.h"
#include "foundation/text/TextUtility.h"
#include "foundation/time/UnixTime.h"
#include "server/errors/ShowError.h"
#include "services/lineup/RecoveryCountdownFormatter.h"
#include "ui/prematch/matchmaking/MatchMakingPage.h"
#include "ui/prematch/warning/OutOfPositionWarningPopup.h"

const DeclaredScreen<NextMatchPagePresenter> declared;

namespace {
constexpr double CLOCK_SECONDS = 1;
}

Task<> NextMatchPagePresenter::PrewarmAsync(CancellationToken token)
{
    return GetView().PrewarmAsync(PrewarmBudget::PER_FRAME, std::move(token));
}

void NextMatchPagePresenter::OnCreated()
{
    binder.emplace(services.affordability, services.wallet);
    // The loader goes in as a callback, so that care can ask for a new verdict by the same path as
    // the page.
    care.emplace(
        GetView(), busy, [this](const CancellationToken& closed) { return LoadAsync(closed); }, services.care);
    squadTab = services.screens.CreateTab(SquadTabDataModel::ADDRESS, GetView().squadTabPlace);
    // There may be no tab; the page then works without one, which is why the later methods test
    // the pointer.
    if (squadTab)
    {
        const auto model = std::make_shared<SquadTabDataModel>();
        model->ShowLoadingWhileFetching = true;
        model->OnBack = [this] { HandleBack(); };
        squadTab->Initialize(model);
        services.visits.Register(squadTab.get(), PanelKind::Tab, QStringLiteral("Squad"));
        squadTab->View()->Hide();
    }
}

void NextMatchPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    services.currencies.Set({}); // The page has its own.
    NextMatchPageView& view = GetView();
    whileOpen += view.startButton->Clicked.Subscribe([this] { HandleStartClicked(); });
    whileOpen += view.backButton->Clicked.Subscribe([this] { HandleBack(); });
    whileOpen += view.teamManagementButton->Clicked.Subscribe([this] { OpenSquadTab(true); });
    whileOpen += view.startTabButton->Clicked.Subscribe([this] { Forget(ReturnToMatchTabAsync(UntilClosed())); });
    whileOpen +=
        view.FixClicked.Subscribe([this](const IssueRowModel& row) { care->HandleFixClicked(row, UntilClosed()); });
    whileOpen += care->Mended.Subscribe([this](const PreMatchState& verdict) {
        verdicts.Ask(); // What is still on its way is older.
        RenderState(verdict);
    });
    whileOpen +=
        view.drawer->Toggled.Subscribe([this] { GetView().drawer->SetOpen(!GetView().drawer->IsOpen(), true); });
    whileOpen += view.PlayerClicked.Subscribe(
        [this](const NextMatchPlayerRowModel& row) { Forget(care->ShowPlayerCardDetailAsync(row, UntilClosed())); });
    // Each handler keeps its own QString of the key, since it outlives the loop that made it.
    for (const auto& [button, key] :
         {std::pair(view.moneyPillButton, "money"), std::pair(view.healthPillButton, "health"),
          std::pair(view.staminaPillButton, "stamina"), std::pair(view.energyPillButton, "energy")})
        whileOpen += button->Clicked.Subscribe([this, key = QString::fromLatin1(key)] { HandleCurrencyClicked(key); });
    // The back key closes an open popup first, and acts like the back button when there was none
    // to close.
    whileOpen += services.backKey.Pressed.Subscribe([this] {
        if (!services.popups.TryCloseActive())
            HandleBack();
    });
    whileOpen +=
        services.wallet.Changed().Subscribe([this](const CurrencyState& balances) { HandleWalletChanged(balances); });
    whileOpen += services.league.Changed.Subscribe([this] { FollowLeague(); });

    // Begins the visit unblocked, whatever an earlier opening left behind.
    busy = Busy();
    view.SetStaminaPillVisible(services.experiment.IsStaminaEnabled());
    // The wallet has to be loaded before the page opens, as its current state is used without a
    // test.
    HandleWalletChanged(*services.wallet.Current());
    view.ShowMatchContent();
    // No other step of OnOpen draws the league and the teams, so this binding matters for more
    // than the power.
    services.club.BindTeamPower([this](int) { RenderFixture(); }, UntilClosed());
    view.drawer->SetOpen(false, false);
    view.animator->PlayEntrance();
    JudgeAnew();
    Forget(RunClockAsync(UntilClosed()));
    // With false, back leads to the menu, because the visit began in the squad tab and not in the
    // match tab.
    if (Model().OpenOnSquadTab)
        OpenSquadTab(false);
    // The show follows the start at once.
    Forget(services.pages.PrewarmAsync(MatchMakingPageDataModel::ADDRESS, UntilClosed()));
}

void NextMatchPagePresenter::OnClose()
{
    if (squadTab)
        squadTab->Hide();
    GetView().animator->Stop();
    binder->Clear();
    PresenterBase::OnClose();
}

// The verdict.

Task<> NextMatchPagePresenter::LoadAsync(Until closed)
{
    // Takes a number before waiting. If the player comes back from the squad tab while a slow
    // first request is still out, a second one takes a newer number, and the first reply is
    // dropped even when it arrives last.
    const int question = verdicts.Ask();
    const Result<PreMatchState> reply = co_await services.preMatch.Get(closed);
    if (!verdicts.IsLast(question))
    {
        services.logger.Debug(QStringLiteral("[NextMatch] dropping a superseded prematch response"));
        co_return;
    }
    if (reply.IsSuccess())
    {
        RenderState(reply.Value());
        co_return;
    }
    services.logger.Warn("[NextMatch] prematch fetch failed (key=" + reply.Error().Key + ")");
    ShowError(services.toasts, reply.Error());
    // RenderState turns start off when there is no verdict, so start has to be turned on after it
    // and not before.
    RenderState(std::nullopt);
    SetCanStart(true); // The server still has the last word.
}

void NextMatchPagePresenter::JudgeAnew()
{
    // Clears the old verdict at once. LoadAsync alone would leave it, and its start button, in
    // place until the reply came.
    RenderState(std::nullopt);
    Forget(LoadAsync(UntilClosed()));
}

// Stores the verdict and draws all that depends on it. Without one the readiness is 0, the band is
// Unknown and start is off.
void NextMatchPagePresenter::RenderState(std::optional<PreMatchState> verdict)
{
    state = std::move(verdict);
    care->SetArmedFix({});
    NextMatchPageView& view = GetView();
    view.RenderIssues(PreMatchCheckRowBuilder().Build(state, services.experiment.IsStaminaEnabled()));
    RenderRecoveryCountdown();
    const auto refresh = [this] {
        GetView().RefreshAffordability(
            [this](const IssueRowModel& row) { return services.affordability.CanAfford(row.Currency, row.Cost); });
    };
    // Clearing first keeps a single refresh bound, however many verdicts arrive. The direct call
    // then marks what can be paid for on the rows just built.
    binder->Clear();
    binder->BindRefresh(refresh);
    refresh();
    const ReadinessBand band = state ? vocabulary.BandOf(state->Band) : ReadinessBand::Unknown;
    // Turns a percentage into a share: 85 becomes 0.85. The cast keeps the fraction, since 85 /
    // 100 in whole numbers is 0.
    view.readinessBar->SetReadiness(state ? double(state->Readiness) / 100 : 0, band, vocabulary.LabelOf(band));
    SetCanStart(state && state->CanStart);
    // Bans come with the verdict, so the player rows are loaded again for each one drawn while the
    // page is open.
    if (IsOpen())
        Forget(LoadPlayersAsync(UntilClosed()));
}

Task<> NextMatchPagePresenter::LoadPlayersAsync(Until closed)
{
    // Has a counter of its own, so that a newer line-up request overtakes older rows without
    // discarding a verdict still on its way.
    const int question = lineups.Ask();
    const std::vector<StarterInfo> starters = co_await services.lineup.GetStartersAsync(closed);
    if (!lineups.IsLast(question))
        co_return;
    GetView().RenderPlayers(
        NextMatchPlayerRowBuilder().Build(starters, state ? state->BannedInstanceIds : std::vector<qint64>()),
        services.experiment.IsStaminaEnabled());
    // No starters at all is treated as a failed load. The retry goes through LoadAsync, whose
    // RenderState comes back to this method.
    if (starters.empty())
        GetView().retry->Offer([this] { return LoadAsync(UntilClosed()); });
    // The rows above may rest on old player conditions. They serve as a first picture and are
    // loaded once more when the conditions are fresh, unless a newer request has taken over.
    if (services.conditions.AreFresh())
        co_return;
    co_await services.conditions.UntilFreshAsync();
    if (lineups.IsLast(question))
        Forget(LoadPlayersAsync(closed));
}

void NextMatchPagePresenter::SetCanStart(bool value)
{
    canStart = value;
    GetView().SetStartEnabled(value);
    RenderPrice();
}

void NextMatchPagePresenter::RenderPrice()
{
    // For display alone: with energy hidden the button gets 0, while ProceedWithEnergyCheck still
    // uses the real cost.
    GetView().SetStartCost(ShowsEnergy() ? MatchEnergyCost() : 0);
    GetView().SetEnergyPillVisible(ShowsEnergy());
    RenderEnergyTimer();
}

void NextMatchPagePresenter::RenderRecoveryCountdown()
{
    const std::optional<qint64> recoveryAt = state ? state->NaturalRecoveryAt : std::nullopt;
    // The recovery moment is in seconds and the clock in milliseconds. With recovery at 1000 and
    // the clock at 940500, that is 1000 - 940 = 60 seconds left. Without a moment it is 0, and
    // after the moment it turns negative.
    const qint64 secondsLeft = recoveryAt ? *recoveryAt - UnixTime::NowMs() / 1000 : 0;
    GetView().drawer->SetCountdown(RecoveryCountdownFormatter().Format(secondsLeft));
    // The fetch below ends in RenderState, which calls this method again. The page therefore
    // relies on DueMoment not saying yes over and over for the same moment.
    if (!IsOpen() || !recovery.IsTimeToAsk(recoveryAt.value_or(0) * 1000))
        return;
    services.logger.Info(QStringLiteral("[NextMatch] natural recovery reached; refreshing prematch"));
    Forget(LoadAsync(UntilClosed()));
}

// Whom we meet, and what we have.

bool NextMatchPagePresenter::ShowsEnergy() const
{
    return Model().Match && services.energy.ShowsEnergy(MatchEnergyCost());
}

int NextMatchPagePresenter::MatchEnergyCost() const
{
    const std::optional<NextMatch>& shown = Model().Match;
    const std::optional<NextMatch>& known = services.league.NextMatch();
    // A match that was paid for and left costs nothing more: the league has heard of it since this page was opened.
    if (shown && known && known->IsSameFixture(*shown))
        return known->EnergyCost;
    // Used when the league knows no next match or a different one; without any match the cost is
    // 0.
    return shown ? shown->EnergyCost : 0;
}

void NextMatchPagePresenter::FollowLeague()
{
    const std::optional<NextMatch>& known = services.league.NextMatch();
    // A missing next match means the end of the season only once the league's state is known.
    // While busy the page stays, so that the menu does not replace a start under way.
    if (!known && services.league.IsStateKnown() && !busy)
        return ShowMenu(); // That was the last match of the season.
    // Another fixture changes the whole page; for the same one it is enough to draw the price
    // again.
    if (known && Model().Match && !known->IsSameFixture(*Model().Match))
        MoveOnTo(*known);
    RenderPrice();
}

void NextMatchPagePresenter::MoveOnTo(const NextMatch& match)
{
    NextMatchPageDataModel& model = Model();
    // Both colours have to be read before the match is replaced, as its side tells which is whose.
    // If the user was home in red against blue and is next away against green, home becomes green
    // and away red. Blue would stay for the opponent if the new colour could not be read.
    const QColor own = model.Match->IsHome ? model.HomeColor : model.AwayColor;
    const QColor last = model.Match->IsHome ? model.AwayColor : model.HomeColor;
    const QColor opponent = ParseColor(match.Opponent().PrimaryColorHex.trimmed(), last);
    model.HomeColor = match.IsHome ? own : opponent;
    model.AwayColor = match.IsHome ? opponent : own;
    model.Match = match;
    RenderFixture();
    JudgeAnew(); // The last match has tired, hurt or banned some.
}

void NextMatchPagePresenter::RenderFixture()
{
    const NextMatch match = Model().Match.value_or(NextMatch());
    GetView().SetLeague(Model().LeagueLogoUrl, match.LeagueName);
    GetView().SetTeams(TeamOf(match.Home, match.IsHome, Model().HomeColor),
                       TeamOf(match.Away, !match.IsHome, Model().AwayColor));
}

// Lays the live club over the user's side as the matchmaking page does, so both pages show the
// same name, logo and power. URL and category change together, because the category belongs to the
// source of the logo.
NextMatchTeamInfo NextMatchPagePresenter::TeamOf(const MatchTeam& team, bool isUser, const QColor& color) const
{
    NextMatchTeamInfo info{team.Name, team.LogoUrl,   QStringLiteral("clubLogos"), team.Strength, color,
                           team.Rank, team.RecentForm};
    if (!isUser)
        return info;
    // The club may have changed since the server wrote the fixture.
    if (const QString logo = services.logos.GetLogoUrl(services.club.LogoId()); !logo.isEmpty())
    {
        info.LogoUrl = logo;
        info.LogoCategory = QStringLiteral("logos");
    }
    if (!services.club.ClubName().isEmpty())
        info.Name = services.club.ClubName();
    if (services.club.TeamPower() > 0)
        info.Power = services.club.TeamPower();
    return info;
}

void NextMatchPagePresenter::HandleWalletChanged(const CurrencyState& balances)
{
    const auto balance = [&](const char* key) {
        const CurrencyAmount* amount = balances.TryGet(QString::fromLatin1(key));
        return amount ? *amount : CurrencyAmount();
    };
    GetView().SetKits(balance("health").Value, balance("stamina").Value);
    GetView().SetMoney(balance("money").Value);
    // Kept because the clock needs it each second, for the timer and for noticing that a
    // regeneration is due.
    energy = balance("energy");
    GetView().SetEnergy(energy.Value, energy.Max.value_or(0));
    RenderEnergyTimer();
}

void NextMatchPagePresenter::RenderEnergyTimer()
{
    // Energy without a maximum does not count as full. At 5 of 5 the timer is blank; at 4 of 5 it
    // counts down, provided the next moment is known and energy is shown.
    const bool isFull = energy.Max && energy.Value >= *energy.Max;
    const std::optional<qint64> seconds = RegenClock::SecondsToNext(energy.NextRegenAtUtcMs, UnixTime::NowMs());
    GetView().SetEnergyTimer(isFull || !seconds || !ShowsEnergy() ? QString() : CountdownFormatter::Format(*seconds));
}

void NextMatchPagePresenter::RefreshWalletIfRegenElapsed()
{
    // Adds no energy itself. It asks the wallet to refresh, and a changed balance comes back
    // through HandleWalletChanged.
    if (!nextEnergy.IsTimeToAsk(energy.NextRegenAtUtcMs.value_or(0)))
        return;
    services.logger.Info(QStringLiteral("[NextMatch] energy regen elapsed; refreshing wallet"));
    Forget(services.wallet.RefreshAsync(UntilClosed()));
}

Task<> NextMatchPagePresenter::RunClockAsync(Until closed)
{
    // The loop has no exit of its own and relies on the token given to Delay. The recovery
    // countdown comes before the energy test because it also runs when energy is hidden.
    while (true)
    {
        co_await FrameLoop::Current().Delay(CLOCK_SECONDS, closed);
        RenderRecoveryCountdown();
        if (!ShowsEnergy())
            continue;
        RenderEnergyTimer();
        RefreshWalletIfRegenElapsed();
    }
}

void NextMatchPagePresenter::HandleCurrencyClicked(const QString& key)
{
    if (busy)
        return;
    services.logger.Info("[NextMatch] currency pill '" + key + "' tapped");
    Forget(services.store.GoToAsync(key, CURRENCY_TAP_ENTRY));
}

// Its two tabs.

void NextMatchPagePresenter::OpenSquadTab(bool backReturnsToMatch)
{
    if (busy || !squadTab || squadTab->IsActive())
        return;
    // Read by HandleBack: true leads back to the match tab, false straight to the menu.
    squadBackReturnsToMatch = backReturnsToMatch;
    services.logger.Info(QStringLiteral("[NextMatch] showing the squad tab (backReturnsToMatch=%1)")
                             .arg(TrueOrFalse(backReturnsToMatch)));
    GetView().ShowSquadContent();
    squadTab->Show();
}

Task<> NextMatchPagePresenter::ReturnToMatchTabAsync(Until)
{
    if (!squadTab || !squadTab->IsActive())
        co_return;
    // The guards may refuse to let the player leave the tab, and asking them can take time.
    if (co_await services.guards.CanNavigateAsync())
        ShowMatchTab();
}

void NextMatchPagePresenter::ShowMatchTab()
{
    // Tested again, because the tab may have been closed while the guards were being asked.
    if (!squadTab || !squadTab->IsActive())
        return;
    services.logger.Info(QStringLiteral("[NextMatch] showing the match tab"));
    squadTab->Hide();
    GetView().ShowMatchContent();
    JudgeAnew(); // The line-up may be another.
}

void NextMatchPagePresenter::HandleBack()
{
    if (squadTab && squadTab->IsActive() && squadBackReturnsToMatch)
        Forget(ReturnToMatchTabAsync(UntilClosed()));
    else
        ShowMenu();
}

void NextMatchPagePresenter::ShowMenu()
{
    Forget(services.pages.ShowAsync(std::make_shared<MainMenuPageDataModel>(MainMenuTab::Play)));
}

// The way to the match: the verdict, men out of position, energy, and the server.

void NextMatchPagePresenter::HandleStartClicked()
{
    if (busy || !Model().Match)
        return;
    if (canStart)
        return Forget(CheckLineupThenStartAsync(UntilClosed()));
    // FlashBlockingPlayers does the flashing as well as telling whether there was someone to
    // flash, so the call has to stay even if the log line goes.
    services.logger.Info(GetView().FlashBlockingPlayers()
                             ? QStringLiteral("[NextMatch] start tapped while blocked; flashing the blocking starters")
                             : QStringLiteral("[NextMatch] start tapped while blocked; no blocking starter to flash"));
}

Task<> NextMatchPagePresenter::CheckLineupThenStartAsync(CancellationToken token)
{
    std::vector<SquadPlayerModel> misplaced;
    // A failure of this check does not stop the match: it is logged, the list stays empty and the
    // start goes on. Cancellation is passed on, so that it is not logged as an error.
    try
    {
        // Hold and overlay end with this block. That is needed, since ProceedWithEnergyCheck
        // returns at once while the page is busy.
        const Busy::Hold hold = busy.Begin();
        const LoadingHandle overlay = co_await services.loading.ShowAsync();
        misplaced = co_await services.lineup.GetOutOfPositionStartersAsync({});
    }
    catch (const Cancelled&)
    {
        throw;
    }
    catch (...)
    {
        token.ThrowIfCancelled();
        services.logger.Error(std::current_exception(), QStringLiteral("[NextMatch] out-of-position pre-check failed"));
    }
    token.ThrowIfCancelled();
    if (misplaced.empty())
    {
        ProceedWithEnergyCheck();
        co_return;
    }
    // The popup's answer comes after this coroutine has ended, perhaps after the page has closed,
    // so each callback tests the token first.
    Forget(services.popups.ShowAsync(OutOfPositionWarningPopupBuilder()
                                         .SetPlayers(std::move(misplaced))
                                         .SetOnStartMatch([this, token] {
                                             if (!token.IsCancelled())
                                                 ProceedWithEnergyCheck();
                                         })
                                         .SetOnManageSquad([this, token] {
                                             if (!token.IsCancelled())
                                                 OpenSquadTab(true);
                                         })
                                         .Build()));
}

void NextMatchPagePresenter::ProceedWithEnergyCheck()
{
    if (busy)
        return;
    // Read anew, as the league may have changed the cost while the warning was open.
    const int cost = MatchEnergyCost();
    // Spares a request that is bound to fail. If the server finds too little energy after all,
    // StartMatchAsync shows the same popup.
    if (services.affordability.CanAfford(CurrencyKey::Energy, cost))
        Forget(StartMatchAsync(cost, UntilClosed()));
    else
        Forget(services.popups.ShowAsync(std::make_shared<EnergyPopupDataModel>()));
}

Task<> NextMatchPagePresenter::StartMatchAsync(int energyCost, CancellationToken token)
{
    Busy::Hold hold = busy.Begin();
    LoadingHandle overlay = co_await services.loading.ShowAsync();
    // Gets an empty token and not the page's: the server may begin the match even if the page
    // closes, and the result is still needed for the bookkeeping below.
    const Result<> started = co_await services.match.StartNextMatchAsync({});
    overlay.Dispose();
    if (started.IsSuccess())
    {
        services.resources.ReportSink(CurrencyKey::Energy, energyCost, QStringLiteral("match_start"),
                                      QStringLiteral("match_start"));
        Forget(services.wallet.RefreshAsync({}));
    }
    // Stands after the energy report and the wallet refresh, because a started match has been paid
    // for even when the page is gone.
    token.ThrowIfCancelled();
    // Lets taps through again before the next steps; otherwise the hold would last through the
    // reload at the end.
    hold.reset();
    if (started.IsSuccess())
    {
        ShowMatchmaking();
        co_return;
    }
    const QString& key = started.Error().Key;
    if (key == INSUFFICIENT_FUNDS)
    {
        Forget(services.popups.ShowAsync(std::make_shared<EnergyPopupDataModel>()));
        co_return;
    }
    ShowError(services.toasts, started.Error());
    // A refusal leads to a new fetch in two cases: no verdict is on screen although the server
    // could be reached, or the key has the kickoff prefix, so the verdict shown no longer fits the
    // team.
    const bool lacksVerdict = !state && !started.Error().IsNetwork(); // It did not come when the page was opened.
    if (lacksVerdict || key.startsWith(KICKOFF_GATE_PREFIX))
        co_await LoadAsync(token);
}

void NextMatchPagePresenter::ShowMatchmaking()
{
    // There is a match here, since HandleStartClicked lets no start through without one. The
    // fixture's own values are passed on, and the matchmaking page lays the live club over them
    // itself.
    const NextMatch& match = *Model().Match;
    Forget(services.pages.ShowAsync(MatchMakingPageBuilder()
                                        .SetLeagueLogo(Model().LeagueLogoUrl)
                                        .SetHomeTeam(match.Home.Name, match.Home.LogoUrl, match.Home.Strength)
                                        .SetAwayTeam(match.Away.Name, match.Away.LogoUrl, match.Away.Strength)
                                        .SetUserIsHome(match.IsHome)
                                        .SetColors(Model().HomeColor, Model().AwayColor)
                                        .Build()));
}
