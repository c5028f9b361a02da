/*
 * Shows the player's running or finished league with its table and fixtures, and lets him leave
 * it. On opening, the header is drawn from what is known, then the table, which is drawn again if
 * the facts were stale. Club name and logo arrive on their own path and are laid over the user's
 * row, whichever comes first. Leaving asks for confirmation, takes a payment turn and ends in the
 * main menu.
 */
#include "ui/league/overview/LeagueOverviewPage.h"

#include "doors/MainMenu.h"
#include "foundation/popups/confirm/Ask.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/screens/PrewarmBudget.h"
#include "foundation/screens/UIFactory.h"
#include "server/errors/ErrorCatalog.h"
#include "server/errors/ShowError.h"
#include "ui/league/prize/LeaguePrizePopup.h"
#include "ui/league/result/LeagueResultPage.h"

const DeclaredScreen<LeagueOverviewPagePresenter> declared;

Task<> LeagueOverviewPagePresenter::PrewarmAsync(CancellationToken token)
{
    return GetView().PrewarmAsync(PrewarmBudget::PER_FRAME, std::move(token));
}

void LeagueOverviewPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    LeagueOverviewPageView& view = GetView();
    whileOpen += view.backButton->Clicked.Subscribe([this] { HandleBack(); });
    whileOpen += view.onwardButton->Clicked.Subscribe([this] { HandleBack(); });
    whileOpen += view.continueButton->Clicked.Subscribe([this] { HandleContinue(); });
    whileOpen += view.prizeButton->Clicked.Subscribe(
        [this] { Forget(services.popups.ShowAsync(std::make_shared<LeaguePrizePopupDataModel>())); });
    whileOpen += view.leaveButton->Clicked.Subscribe([this] { Forget(LeaveAsync(UntilClosed())); });
    whileOpen += view.standingsTabButton->Clicked.Subscribe([this] { SelectTab(LeagueOverviewTab::Standings); });
    whileOpen += view.fixturesTabButton->Clicked.Subscribe([this] { SelectTab(LeagueOverviewTab::Fixtures); });
    whileOpen += services.backKey.Pressed.Subscribe([this] {
        // An open popup takes the key first. Without one, the key works only while the back button
        // is active, so it cannot leave where the button is not offered.
        if (!services.popups.TryCloseActive() && GetView().backButton->IsActive())
            HandleBack();
    });

    leaving = false;
    // Set directly and not by SelectTab, which would return early if this tab was still active
    // from the last opening.
    activeTab = LeagueOverviewTab::Standings;
    view.SetActiveTab(activeTab);
    RenderHeader();
    services.clubProfile.BindClubName(
        [this](const QString& name) {
            // Stored as well as applied: the table may be drawn later, and ApplyTable then needs
            // the name again.
            identity.LiveName = name;
            ApplyUserRowOverrides();
        },
        UntilClosed());
    services.clubProfile.BindLogoId(
        [this](int id) {
            identity.LiveLogoUrl = services.logos.GetLogoUrl(id);
            ApplyUserRowOverrides();
        },
        UntilClosed());
    Forget(ShowTableAsync(UntilClosed()));
}

Task<> LeagueOverviewPagePresenter::ShowTableAsync(Until)
{
    const Facts league{Fact::League};
    // A known table is shown at once, even if stale, so the player does not wait before an empty
    // page. With no table, the retry element does the waiting.
    if (services.leagues.Table())
    {
        ApplyTable(services.leagues.Table());
        if (services.facts.AreFresh(league))
            co_return;
        // His last match may be missing in it. He climbs once it has been counted.
        co_await services.facts.UntilFreshAsync(league);
    }
    else
        co_await GetView().retry->UntilFreshAsync(services.facts, league);
    // State and week may have changed with the refresh, so the header is drawn a second time.
    RenderHeader();
    ApplyTable(services.leagues.Table());
}

void LeagueOverviewPagePresenter::RenderHeader()
{
    // AfterMatch takes precedence: a page opened after a match does not go into finished mode even
    // when the league is over.
    const bool isFinished = services.leagues.State() == LeagueDisplayState::Finished && !Model().AfterMatch;
    // Comes before the status check, so the mode is right even when there is no status to fill the
    // header.
    GetView().SetFinishedMode(isFinished, Model().AfterMatch);
    const std::optional<ActiveLeagueStatus>& status = services.leagues.Current();
    if (!status)
        return services.logger.Warn(QStringLiteral("[LeagueOverview] No active league status; header not rendered"));
    GetView().SetLeagueIcon(status->WhiteIconUrl);
    GetView().SetLeagueName(status->LeagueName);
    GetView().SetWeek(status->CurrentWeek, status->TotalWeeks);
}

void LeagueOverviewPagePresenter::ApplyTable(const std::optional<TableView>& table)
{
    // Without standings the view is left as it is; an earlier table is not wiped.
    if (!table || table->Standings.empty())
        return services.logger.Info(QStringLiteral("[LeagueOverview] No standings to display"));
    // A copy, because sorting must not reorder the service's own table. Teams of equal rank keep
    // the order they came in.
    std::vector<RankedTeam> rows = table->Standings;
    std::ranges::stable_sort(rows, {}, &RankedTeam::Rank);
    const auto user = std::ranges::find_if(rows, &RankedTeam::IsUser);
    // The table's own name and logo serve as fallback. If no row is the user's, both become empty,
    // which also drops the values of an earlier table.
    identity.SnapshotName = user == rows.end() ? QString() : user->Name;
    identity.SnapshotLogoUrl = user == rows.end() ? QString() : user->LogoUrl;
    GetView().RenderStandings(rows, Model().PreviousUserRank);
    GetView().RenderFixtures(table->UserFixtures, identity);
    // Has to follow the drawing, so that the newly drawn rows take the live name and logo.
    ApplyUserRowOverrides();
    if (Model().AutoScrollToRelevant)
        GetView().ScrollToRelevant(activeTab);
}

void LeagueOverviewPagePresenter::ApplyUserRowOverrides()
{
    // Name and logo are chosen separately: with a live name but no live logo yet, the row shows
    // the new name beside the table's logo.
    GetView().SetUserName(identity.LiveName.isEmpty() ? identity.SnapshotName : identity.LiveName);
    GetView().SetUserLogoUrl(identity.LiveLogoUrl.isEmpty() ? identity.SnapshotLogoUrl : identity.LiveLogoUrl);
}

void LeagueOverviewPagePresenter::SelectTab(LeagueOverviewTab tab)
{
    // The exchange stores the new tab and yields the old one; a tap on the tab already open
    // therefore neither redraws nor scrolls.
    if (std::exchange(activeTab, tab) == tab)
        return;
    GetView().SetActiveTab(tab);
    if (Model().AutoScrollToRelevant)
        GetView().ScrollToRelevant(tab);
}

void LeagueOverviewPagePresenter::HandleBack()
{
    Forget(services.pages.ShowAsync(std::make_shared<MainMenuPageDataModel>()));
}

void LeagueOverviewPagePresenter::HandleContinue()
{
    Forget(services.pages.ShowAsync(std::make_shared<LeagueResultPageDataModel>()));
}

Task<> LeagueOverviewPagePresenter::LeaveAsync(Until closed)
{
    if (leaving)
        co_return;
    const bool wantsToLeave = co_await WarnAsync(services.popups, LEAVE, LEAVE_QUESTION, LEAVE, STAY);
    // The flag is tested again, since a second request may have gone ahead while the question
    // stood open.
    if (!wantsToLeave || leaving)
        co_return;
    std::optional<PaymentTurn> turn = services.paid.TryBegin({Fact::League});
    // Without a free turn nothing is sent and the player stays in the league.
    if (!turn)
        co_return;
    leaving = true;
    const Result<LeaveLeagueResult> left = co_await services.leagues.LeaveLeagueAsync({});
    leaving = false;
    // The turn is given back before either outcome goes on, so it is not held during the wait for
    // fresh facts below.
    turn.reset();
    if (left.IsSuccess())
        co_return HandleBack();
    services.logger.Warn("[LeagueOverview] leave failed (key=" + left.Error().Key + ")");
    ShowError(services.toasts, left.Error());
    co_await services.facts.UntilFreshAsync({Fact::League});
    if (services.leagues.State() == LeagueDisplayState::NoLeague)
        HandleBack(); // He has left: only the answer was lost.
}
