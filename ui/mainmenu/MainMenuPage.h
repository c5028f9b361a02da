/*
 * Declares the menu page's presenter, the controller that switches its tabs and the installer of
 * its shared services. The presenter owns the tab screens and decides what goes with each tab,
 * while the controller only borrows them to show and hide. ShowTab switches at once; the private
 * SelectTabAsync asks the guards first and is the way for requests made by the player.
 */
#pragma once

#include "flows/gates/MaintenanceGate.h"
#include "foundation/device/Platform.h"
#include "foundation/screens/BackKey.h"
#include "foundation/screens/Everyday.h"
#include "server/state/GameState.h"
#include "services/economy/WalletService.h"
#include "services/experiments/Experiments.h"
#include "services/league/LeagueService.h"
#include "ui/mainmenu/ClubPhoneReminder.h"
#include "ui/mainmenu/MainMenuPageView.h"
#include "ui/mainmenu/MainMenuPoller.h"

/// Shows one of several tabs at a time.
class MainMenuTabController
{
public:
    using Tabs = std::map<MainMenuTab, PresenterBase*>;
    // Keeps plain pointers, so the screens must outlive the controller. A null entry is allowed
    // and is treated like a missing one.
    explicit MainMenuTabController(Tabs tabPresenters) : tabPresenters(std::move(tabPresenters)) {}
    void ShowTab(MainMenuTab tab);
    void HideAll();
    std::optional<MainMenuTab> ActiveTab() const { return activeTab; }

private:
    PresenterBase* Find(MainMenuTab tab) const;
    Tabs tabPresenters;
    // Empty before the first ShowTab and after HideAll, which lets the next ShowTab show any tab,
    // including the last one.
    std::optional<MainMenuTab> activeTab;
};

/// The page that the player comes back to between matches.
class MainMenuPagePresenter : public Presenter<MainMenuPageView, MainMenuPageDataModel>
{
public:
    static constexpr double MenuMusicFade = 1.5;
    static inline const QString EXIT_CONFIRM_TITLE = QStringLiteral("خروج از بازی");
    static inline const QString EXIT_CONFIRM_BODY =
        QStringLiteral("آیا می‌خواهید از بازی خارج شوید؟");
    static inline const QString EXIT_CONFIRM_CONTINUE = QStringLiteral("ادامه بازی");
    static inline const QString EXIT_CONFIRM_EXIT = QStringLiteral("خروج");
    static inline const QString COMING_SOON_MESSAGE = QStringLiteral("به‌زودی ...");

    // Holds references only, so copying it is cheap and each service has to outlive the page.
    struct Services : Everyday
    {
        UIFactory& screens;
        NavigationGuardRegistry& navigationGuards;
        ICurrencyVisibility& currencies;
        ISettingsButtonVisibility& settingsButton;
        MainMenuNavigator& navigator;
        WalletService& wallet;
        IPanelVisitTracker& panelVisits;
        MaintenanceGate& maintenance;
        ClubProfileState& clubProfile;
        ClubPhoneReminder& phoneReminder;
        IPlatform& platform;
        BackKey& backKey;
        EnergyVisibility& energyVisibility;
        EnergyStaminaExperiment& energyStamina;
        LeagueService& league;
        StoreClaimNotifier& storeClaim;
        PackFooterNotifier& packFooter;
        MainMenuPoller& poller;
    };
    explicit MainMenuPagePresenter(Services services) : services(services) {}
    bool IsHome() const override { return true; }

    /// At once, without asking whoever has unsaved changes.
    void ShowTab(MainMenuTab tab, const std::optional<StoreScrollRequest>& storeScrollRequest = {});
    /// The squad has no button of its own.
    static MainMenuTab FooterTabFor(MainMenuTab tab) { return tab == MainMenuTab::Squad ? MainMenuTab::Play : tab; }
    // Squad has no currencies, so its list is empty.
    static std::vector<QString> CurrenciesOf(MainMenuTab tab);

protected:
    void OnCreated() override;
    void OnInitialize() override;
    void OnOpen() override;
    void OnClose() override;

private:
    /// Whoever has unsaved changes is asked first, also on his way to the store.
    Task<> SelectTabAsync(MainMenuTab tab, std::optional<StoreScrollRequest> storeScrollRequest, Until closed);
    Task<> RefreshWalletAsync(CancellationToken token);
    Task<> ConfirmExitAsync();
    void OnBackPressed();
    void RefreshClubBadge();
    void RefreshPackFooter();
    void RefreshPackBadge();
    void StartMenuMusic();

    Services services;
    // Owns the screens. Holds only tabs whose address is registered, so look a tab up with find
    // and expect it to be absent.
    std::map<MainMenuTab, std::unique_ptr<PresenterBase>> tabs;
    // Filled by OnInitialize and used unchecked by ShowTab and OnClose. Declared after tabs, so it
    // is destroyed before the screens it points to.
    std::optional<MainMenuTabController> tabController;
    // The tab really shown: Squad stays Squad here, although the footer marks Play for it.
    MainMenuTab activeTab = MainMenuTab::Play;
    std::optional<StoreScrollRequest> pendingStoreScrollRequest;
    std::unique_ptr<CancellationSource> music;
    // True while the exit question is shown; keeps a second one from opening on top.
    bool exitConfirmOpen = false;
    // Set from the profile's number while the page is open. False at first, so no badge appears
    // before the number is known.
    bool clubNeedsPhone = false;
};

struct MainMenuServicesInstaller
{
    static void InstallBindings(Container& container);
};
