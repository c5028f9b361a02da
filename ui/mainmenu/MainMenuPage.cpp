/*
 * Drives the main menu page: makes the tab screens, shows one at a time and keeps currencies,
 * badges, music and the shop poller in step. OnCreated makes the tabs, OnInitialize picks the
 * first one and lends the screens to the tab controller, OnOpen subscribes and starts things, and
 * OnClose stops them. Footer buttons, the navigator and the back key all go through
 * SelectTabAsync, which asks the navigation guards before it calls ShowTab. ShowTab sets activeTab
 * before it refreshes the badges, because they read it.
 */
#include "ui/mainmenu/MainMenuPage.h"

#include "engine/log/EnumName.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/screens/UIFactory.h"
#include "foundation/tasks/JobQueues.h"
#include "foundation/text/TextUtility.h"

const DeclaredScreen<MainMenuPagePresenter> declared;

// OnCreated skips tabs that have no registered screen, so null is a normal result here and callers
// must check for it.
PresenterBase* MainMenuTabController::Find(MainMenuTab tab) const
{
    const auto found = tabPresenters.find(tab);
    return found == tabPresenters.end() ? nullptr : found->second;
}

// Asking for the active tab again changes nothing. activeTab moves even when the new tab has no
// screen: the old tab is then hidden and nothing takes its place.
void MainMenuTabController::ShowTab(MainMenuTab tab)
{
    if (activeTab == tab)
        return;
    if (PresenterBase* before = activeTab ? Find(*activeTab) : nullptr)
        before->Hide();
    activeTab = tab;
    if (PresenterBase* now = Find(tab))
        now->Show();
}

void MainMenuTabController::HideAll()
{
    for (const auto& [tab, presenter] : tabPresenters)
        if (presenter)
            presenter->Hide();
    // Without this reset, ShowTab for the same tab after a reopening would return early and leave
    // the screen hidden.
    activeTab.reset();
}

// The most a tab may show; ShowTab then takes energy or stamina away when they are switched off.
// Squad falls through to the empty list.
std::vector<QString> MainMenuPagePresenter::CurrenciesOf(MainMenuTab tab)
{
    switch (tab)
    {
    case MainMenuTab::Club:
    case MainMenuTab::Play:
        return {"money", "coin", "energy"};
    case MainMenuTab::Pack:
        return {"money", "coin"};
    case MainMenuTab::Store:
        return {"money", "coin", "token", "stamina", "health"};
    case MainMenuTab::Squad:
        break;
    }
    return {};
}

void MainMenuPagePresenter::OnCreated()
{
    MainMenuPageView& view = GetView();
    const std::pair<MainMenuTab, QQuickItem*> places[] = {{MainMenuTab::Club, view.clubTab},
                                                          {MainMenuTab::Squad, view.squadTab},
                                                          {MainMenuTab::Play, view.playTab},
                                                          {MainMenuTab::Pack, view.packTab},
                                                          {MainMenuTab::Store, view.storeTab}};
    // The address comes from the enumerator's name: Club gives "Tab/Club", which is the ADDRESS of
    // ClubTabPresenter. Renaming an enumerator therefore cuts off its screen, and the tab is
    // silently left out.
    for (const auto& [tab, place] : places)
        if (const QString address = "Tab/" + EnumName(tab); services.screens.Has(address))
            tabs[tab] = services.screens.CreateTab(address, place);
}

void MainMenuPagePresenter::OnInitialize()
{
    activeTab = Model().InitialTab.value_or(MainMenuTab::Play);
    pendingStoreScrollRequest = Model().StoreScrollRequest;
    services.logger.Info(QStringLiteral("[MainMenu] Initialize (activeTab=%1, alreadyActive=%2)")
                             .arg(EnumName(activeTab), TrueOrFalse(IsActive())));
    MainMenuTabController::Tabs presenters;
    for (const auto& [tab, presenter] : tabs)
    {
        // Only lent to the controller; the tabs map stays the owner.
        presenters[tab] = presenter.get();
        services.panelVisits.Register(presenter.get(), PanelKind::Tab, EnumName(tab));
        // The controller starts without an active tab and hides nothing on its first ShowTab, so
        // each screen has to be hidden here.
        presenter->View()->Hide();
    }
    tabController.emplace(std::move(presenters));
}

void MainMenuPagePresenter::OnOpen()
{
    // Not awaited: the page goes on opening while this check runs.
    Forget(services.maintenance.WaitUntilClearAsync());
    PresenterBase::OnOpen();
    const CancellationToken open = UntilClosed();
    MainMenuPageView& view = GetView();
    view.BindTabButtons();
    whileOpen +=
        view.OnTabSelected.Subscribe([this](MainMenuTab tab) { Forget(SelectTabAsync(tab, {}, UntilClosed())); });
    whileOpen += view.EventsSelected.Subscribe([this] { services.toasts.Show(COMING_SOON_MESSAGE, ToastType::Info); });
    whileOpen += services.navigator.TabRequested.Subscribe(
        [this](MainMenuTab tab, const std::optional<StoreScrollRequest>& request) {
            Forget(SelectTabAsync(tab, request, UntilClosed()));
        });
    // Set after the subscription to TabRequested, so that whoever sees the menu open also finds it
    // listening.
    services.navigator.SetOpen(true);
    whileOpen += services.backKey.Pressed.Subscribe([this] { OnBackPressed(); });
    whileOpen += services.storeClaim.Changed.Subscribe(
        [this] { GetView().SetStoreTabClaimHighlight(services.storeClaim.HasUnseenClaim()); });
    whileOpen += services.packFooter.Changed.Subscribe([this] { RefreshPackFooter(); });
    Forget(RefreshWalletAsync(CancellationToken::Of(this)));
    // The subscriptions above only report changes, so the state at the time of opening is applied
    // by hand.
    view.SetStoreTabClaimHighlight(services.storeClaim.HasUnseenClaim());
    RefreshPackFooter();
    // Keeps clubNeedsPhone up to date while the page is open; the badge is worked out again with
    // each number that arrives.
    services.clubProfile.BindMobileNumber(
        [this](const QString& number) {
            clubNeedsPhone = number.isEmpty();
            RefreshClubBadge();
        },
        open);
    // Goes straight to ShowTab, so the guards are not asked about the first tab.
    ShowTab(activeTab, pendingStoreScrollRequest);
    StartMenuMusic();
    services.poller.Start();
}

// Needs OnInitialize to have run, since tabController is used without a check. The tabs are hidden
// before the base class closes the page.
void MainMenuPagePresenter::OnClose()
{
    services.navigator.SetOpen(false);
    GetView().UnbindTabButtons();
    tabController->HideAll();
    services.poller.Stop();
    PresenterBase::OnClose();
}

void MainMenuPagePresenter::ShowTab(MainMenuTab tab, const std::optional<StoreScrollRequest>& storeScrollRequest)
{
    activeTab = tab;
    services.energyStamina.Resolve(); // No match runs here.
    // The store gets its request before it is shown, so it already knows the target when Show
    // runs. An empty request is handed over too.
    if (const auto shown = tabs.find(tab); tab == MainMenuTab::Store && shown != tabs.end())
        if (auto* store = dynamic_cast<IStoreScrollTarget*>(shown->second.get()))
            store->RequestScrollTo(storeScrollRequest);
    tabController->ShowTab(tab);
    GetView().SetActiveTab(FooterTabFor(tab));
    const std::vector<QString> keys = CurrenciesOf(tab);
    std::set<QString> shown(keys.begin(), keys.end());
    const std::optional<NextMatch>& nextMatch = services.league.NextMatch();
    // Without a next match the cost is passed as empty and the service decides. If it says no on
    // the Play tab, money, coin and energy become money and coin. Erasing a key that the tab does
    // not list does nothing, so the tab needs no check.
    if (!services.energyVisibility.ShowsEnergy(nextMatch ? std::optional(nextMatch->EnergyCost) : std::nullopt))
        shown.erase("energy");
    if (!services.energyStamina.IsStaminaEnabled())
        shown.erase("stamina");
    services.currencies.Set(shown);
    services.settingsButton.Set(tab != MainMenuTab::Squad && tab != MainMenuTab::Store);
    RefreshPackBadge();
    RefreshClubBadge();
}

// The request is taken by value because the caller's reference may be gone once the guards have
// answered. If they refuse, the page stays as it is.
Task<> MainMenuPagePresenter::SelectTabAsync(MainMenuTab tab, std::optional<StoreScrollRequest> storeScrollRequest,
                                             Until)
{
    if (co_await services.navigationGuards.CanNavigateAsync())
        ShowTab(tab, storeScrollRequest);
}

Task<> MainMenuPagePresenter::RefreshWalletAsync(CancellationToken token)
{
    // Fetched before the wait, so that the catch blocks need not reach through the presenter
    // afterwards.
    IRestLogger& logger = services.logger;
    try
    {
        // A match may have brought money; the menu must not show the old balance until the next payment.
        co_await services.wallet.RefreshAsync(token);
    }
    catch (const Cancelled&)
    {
        // Passed on, so that a cancelled refresh is not logged as a failure.
        throw;
    }
    catch (...)
    {
        logger.Error(std::current_exception(), QStringLiteral("Wallet refresh failed after purchase."));
    }
}

// Opening the club tab marks the day as seen, so the badge stays off after leaving that tab, until
// the date changes. Called both when the number and when the tab changes, as either can turn the
// result.
void MainMenuPagePresenter::RefreshClubBadge()
{
    GetView().SetClubTabNotif(clubNeedsPhone && activeTab != MainMenuTab::Club && services.phoneReminder.IsDueToday());
}

void MainMenuPagePresenter::RefreshPackFooter()
{
    GetView().SetPackTabFooterState(services.packFooter.State());
    RefreshPackBadge();
}

// Depends on the notifier and on activeTab, so both RefreshPackFooter and ShowTab call it.
void MainMenuPagePresenter::RefreshPackBadge()
{
    GetView().SetPackTabNotif(services.packFooter.HasUnopenedPacks() && activeTab != MainMenuTab::Pack);
}

// Steps back one level at a time: an open popup first, then any other tab to Play, and only from
// Play to the question about leaving.
void MainMenuPagePresenter::OnBackPressed()
{
    if (services.popups.TryCloseActive())
        return;
    if (activeTab == MainMenuTab::Play)
    {
        Forget(ConfirmExitAsync());
        return;
    }
    services.logger.Info("[MainMenu] Back pressed on " + EnumName(activeTab) + " — switching to Play tab.");
    Forget(SelectTabAsync(MainMenuTab::Play, {}, UntilClosed()));
}

Task<> MainMenuPagePresenter::ConfirmExitAsync()
{
    // The exchange sets the flag and returns its old value, so a second call while the question is
    // open ends here.
    if (std::exchange(exitConfirmOpen, true))
        co_return;
    services.logger.Info(QStringLiteral("[MainMenu] Back pressed on Play tab — showing exit confirm."));
    // The continue button has an empty action and merely ends the question; the exit button quits
    // through the platform.
    co_await services.popups.ShowAsync(
        ConfirmPopupBuilder()
            .SetTitle(EXIT_CONFIRM_TITLE)
            .SetMessage(EXIT_CONFIRM_BODY)
            .AsYesNo(EXIT_CONFIRM_CONTINUE, {}, EXIT_CONFIRM_EXIT, [&platform = services.platform] { platform.Quit(); })
            .Build(),
        UntilClosed());
    exitConfirmOpen = false;
}

void MainMenuPagePresenter::StartMenuMusic()
{
    // Cancels the token of the previous start, so that an older request cannot go on beside the
    // new one.
    CancellationTokenGenerator::CancelAndCreateNew(music);
    // After the loading music the menu's takes over in the same beat.
    const AudioCue* playing = services.audio.CurrentMusicCue();
    // If the loading cue is playing at 12.5 seconds, the menu music starts at 12.5; after any
    // other cue, or silence, it starts at 0. The null check comes first, so silence never counts
    // as the loading cue.
    const double start = playing && playing == services.sounds.LoadingMusic() ? services.audio.MusicPlaybackTime() : 0;
    Forget(services.audio.PlayMusicAsync(services.sounds.MenuMusic(), MenuMusicFade, music->Token(), start));
}

// Single instances matter here: the page listens to the same navigator that others raise, and the
// page and the club tab must share one reminder.
void MainMenuServicesInstaller::InstallBindings(Container& container)
{
    container.Single<MainMenuNavigator>();
    container.Single<ClubPhoneReminder>(&Wire<ClubPhoneReminder>);
    container.Single<MainMenuPoller>(&Wire<MainMenuPoller>);
    NotifiersInstaller::InstallBindings(container);
}
