/*
 * Runs the league choice from opening to a paid entry. A list already at hand is drawn at once and
 * compared with a newer one afterwards; otherwise the page waits for the server and offers a retry
 * on failure. Selecting a league leads through the affordability check, a payment turn and the
 * join request to the main menu. The flag joining keeps a second join out, and the token of the
 * opening ends work that outlasts the page.
 */
#include "ui/league/choice/LeaguePage.h"

#include "doors/MainMenu.h"
#include "foundation/screens/PrewarmBudget.h"
#include "foundation/screens/UIFactory.h"
#include "server/errors/ErrorCatalog.h"
#include "server/errors/ShowError.h"

// A const at namespace scope is private to its source file, so other screens can use the same name
// for theirs.
const DeclaredScreen<LeaguePagePresenter> declared;

Task<> LeaguePagePresenter::PrewarmAsync(CancellationToken token)
{
    return GetView().PrewarmAsync(PrewarmBudget::PER_FRAME, std::move(token));
}

void LeaguePagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    services.currencies.Set({QStringLiteral("money"), QStringLiteral("coin")});
    GetView().ClearError();
    whileOpen += GetView().backButton->Clicked.Subscribe([this] { ShowMenu(); });
    whileOpen += services.backKey.Pressed.Subscribe([this] {
        // Whoever has paid should see his league.
        if (!services.popups.TryCloseActive() && !joining)
            ShowMenu();
    });
    // Started after the subscriptions, so the player can go back while the list is still on its
    // way.
    Forget(FetchAsync(UntilClosed()));
}

void LeaguePagePresenter::OnClose()
{
    // A join that is under way ends without a word, so the next opening may start its own.
    joining = false;
    GetView().ClearList();
    GetView().ClearError();
    // The next opening draws from nothing, so no comparison with these cards may survive.
    renderedSignature.clear();
    affordabilityBinder.Clear();
    PresenterBase::OnClose();
}

Task<> LeaguePagePresenter::FetchAsync(Until closed)
{
    // An empty list counts as none: it is fetched in the open, with the loading display, instead
    // of showing a bare page.
    if (services.leagues.Eligible() && !services.leagues.Eligible()->empty())
    {
        RenderFirst(*services.leagues.Eligible());
        co_return co_await RefreshInBackgroundAsync(closed);
    }
    const LoadingHandle loading = co_await services.loading.ShowAsync();
    const Result<Leagues> reply = co_await services.leagues.RefreshEligibleAsync(closed);
    if (reply.IsSuccess())
        co_return RenderFirst(reply.Value());
    ShowError(services.toasts, reply.Error());
    // The retry asks for UntilClosed anew when it is pressed and goes through the whole fetch
    // again.
    GetView().retry->Offer([this] { return FetchAsync(UntilClosed()); });
}

void LeaguePagePresenter::RenderFirst(const Leagues& leagues)
{
    renderedSignature = BuildSignature(leagues);
    GetView().RenderLeagues(
        leagues, ResolveLandingIndex(leagues), [this](const LeagueEligibility& league) { HandleSelect(league); },
        [this](qint64 money) { return CanAfford(money); });
    FollowBalances();
}

Task<> LeaguePagePresenter::RefreshInBackgroundAsync(Until)
{
    // The cards may be those of last season.
    const Facts offers{Fact::LeagueOffers};
    // The list is declared outdated before the wait, so that the wait is for a newer one and not
    // for the one already drawn.
    services.facts.Outdate(offers);
    co_await services.facts.UntilFreshAsync(offers);
    const Leagues& leagues = *services.leagues.Eligible();
    const QString signature = BuildSignature(leagues);
    // Equal signatures leave the cards untouched under the player's finger. If they differ, the
    // cards are bound again without moving to the landing card.
    if (signature == renderedSignature)
        co_return;
    renderedSignature = signature;
    GetView().RefreshLeagues(
        leagues, [this](const LeagueEligibility& league) { HandleSelect(league); },
        [this](qint64 money) { return CanAfford(money); });
    FollowBalances();
}

void LeaguePagePresenter::FollowBalances()
{
    // Both the first drawing and a refresh come through here; clearing first keeps one binding
    // instead of two.
    affordabilityBinder.Clear();
    affordabilityBinder.BindRefresh([this] { GetView().RefreshAffordability(); });
}

QString LeaguePagePresenter::BuildSignature(const Leagues& leagues)
{
    // Code "A", eligible, no lock reason, fee 500 and power 0 give "A|1||500|0;". Order counts as
    // well. A change in a field left out, such as Name, does not redraw the cards by itself.
    QString signature;
    for (const LeagueEligibility& league : leagues)
        signature += league.Code + '|' + QString::number(league.Eligible) + '|' + league.LockReason + '|' +
                     QString::number(league.EntryFee) + '|' + QString::number(league.RequiredPower) + ';';
    return signature;
}

int LeaguePagePresenter::ResolveLandingIndex(const Leagues& leagues) const
{
    // Searches from the end and stops before index 0, which is the answer anyway when nothing else
    // fits or the list is empty. With eligible leagues at fees 0, 500 and 2000 and a balance of
    // 800, the result is 1.
    for (int i = int(leagues.size()) - 1; i > 0; --i)
        if (const LeagueEligibility& league = leagues[std::size_t(i)];
            league.Eligible && (league.EntryFee < 1 || CanAfford(league.EntryFee)))
            return i;
    return 0;
}

void LeaguePagePresenter::HandleSelect(const LeagueEligibility& league)
{
    if (!joining)
        Forget(JoinAsync(league, UntilClosed()));
}

Task<bool> LeaguePagePresenter::CanPayAsync(qint64 fee)
{
    // A free league never asks about money. Only a fee beyond the balance opens the prompt, whose
    // answer decides whether the join goes on.
    if (fee < 1 || CanAfford(fee))
        return Done(true);
    return services.shortfall.ResolveAsync(CurrencyKey::Money, fee);
}

// Takes the league by value: the view may replace or clear its list while this waits, and a
// reference would then dangle.
Task<> LeaguePagePresenter::JoinAsync(LeagueEligibility league, CancellationToken token)
{
    const bool canPay = co_await CanPayAsync(league.EntryFee);
    token.ThrowIfCancelled();
    // Looked at again because another join may have begun while the prompt was open; the flag is
    // not set until a turn is won.
    if (!canPay || joining)
        co_return;
    std::optional<PaymentTurn> turn = services.paid.TryBegin({Fact::Wallet, Fact::League});
    if (!turn)
        co_return;
    joining = true;
    GetView().ClearError();
    const LoadingHandle loading = co_await services.loading.ShowAsync();
    token.ThrowIfCancelled();
    // The page's token is not passed on, so closing the page does not cancel the request through
    // it. The check below then ends what would follow.
    const Result<LeagueJoinResult> joined = co_await services.leagues.JoinLeagueAsync(league.Code, {});
    token.ThrowIfCancelled();
    if (!joined.IsSuccess())
    {
        // Released before the wait below, so the player can try again meanwhile. That is why the
        // flag is tested once more before leaving the page.
        joining = false;
        if (!joined.Error().IsNetwork())
            GetView().ShowError(ErrorCatalog::ToMessage(joined.Error()));
        turn.reset();
        co_await services.facts.UntilFreshAsync({Fact::League});
        token.ThrowIfCancelled();
        if (!joining && services.leagues.State() == LeagueDisplayState::Active)
            ShowMenu(); // He is in one: only the answer was lost.
        co_return;
    }
    services.resources.ReportSink(CurrencyKey::Money, league.EntryFee, QStringLiteral("league_entry"), league.Code);
    // The turn refreshes while joining is still set, so the back key cannot leave the page before
    // the new state is in.
    co_await turn->RefreshAsync();
    token.ThrowIfCancelled();
    joining = false;
    ShowMenu();
}

void LeaguePagePresenter::ShowMenu()
{
    Forget(services.pages.ShowAsync(std::make_shared<MainMenuPageDataModel>(MainMenuTab::Play)));
}
