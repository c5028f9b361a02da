#include "services/feedback/FeedbackApiDummy.h"
#include "services/league/LeagueApiDummy.h"
#include "tests/support/FakeConfig.h"
#include "tests/support/FakePlatform.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"
#include "ui/mainmenu/MainMenuPage.h"

namespace {
struct Wallet : IWalletApi
{
    Task<Result<WalletResponse>> GetWallet(CancellationToken) override { return Done(Result<WalletResponse>::Ok({})); }
    Task<Result<WalletResponse>> Convert(ConvertRequest, CancellationToken) override { return GetWallet({}); }
};
struct NoMaintenance : IServerStatusApi
{
    Task<Result<ServerStatusResponse>> GetStatus(CancellationToken) override
    {
        return Done(Result<ServerStatusResponse>::Ok({}));
    }
};
struct UnsavedChanges : INavigationGuard
{
    bool mayGo = false;
    bool HasUnsavedChanges() const override { return true; }
    Task<bool> TryProceedAsync() override { return Done(mayGo); }
};

struct MainMenuTest : testing::Test, ScreenStage
{
    MainMenuTest()
    {
        Container& c = world.container;
        c.Instance(world.guards);
        c.Instance<ICurrencyVisibility>(world.currencies);
        c.Instance<ISettingsButtonVisibility>(world.settingsButton);
        c.Instance<IAudioService>(world.audio);
        c.Instance(world.sounds);
        c.Instance(wallet);
        c.Instance<IRestLogger>(world.logger);
        c.Instance<IToastService>(toasts);
        c.Instance(world.popups);
        c.Instance<IPanelVisitTracker>(world.visits);
        c.Instance(maintenance);
        c.Instance<ClubProfileState>(club);
        c.Instance<IPlatform>(platform);
        c.Instance(backKey);
        c.Instance<IPreferences>(preferences);
        config.Set(R"({"leagues":{"economy":{"matchEnergyCost":1}},
                        "feedback":{"feedback_settings":{"enabled":true,"cooldownSeconds":600,"maxCount":9}}})");
        c.Instance(energyVisibility);
        c.Instance(energyStamina);
        c.Instance(feedback);
        c.Instance(storeReview);
        c.Instance(league);
        MainMenuServicesInstaller::InstallBindings(c);
        ScreensInstaller::InstallBindings(c);
        Forget(world.pages.ShowAsync(std::make_shared<MainMenuPageDataModel>()));
        Pass(0.5);
        view = Find<MainMenuPageView>();
    }
    std::set<QString> Shown() { return world.currencies.EnabledKeys(); }
    void PressBack()
    {
        backKey.Pressed.Raise();
        Pass(0.5);
    }
    struct NoExperiments : IExperimentsApi
    {
        Task<Result<ExperimentAssignments>> GetAssignments(CancellationToken) override
        {
            return Done(Result<ExperimentAssignments>::Ok({}));
        }
    };
    FakeConfig config;
    NoExperiments experimentsApi;
    ExperimentsService experiments{experimentsApi, world.logger};
    EnergyStaminaExperiment energyStamina{experiments, world.logger};
    EnergyVisibility energyVisibility{energyStamina, config.service};
    Wallet api;
    WalletService wallet{api, world.logger};
    struct FreeLeague : LeagueApiDummy
    {
        FreeLeague() : LeagueApiDummy("https://content.test") {}
        int energyCost = 1;
        Task<Result<std::optional<NextMatch>>> GetNextMatch(CancellationToken) override
        {
            return Done(Result<std::optional<NextMatch>>::Ok(NextMatch{.EnergyCost = energyCost}));
        }
    };
    FreeLeague leagueApi;
    LeagueService league{leagueApi, world.logger};
    NoMaintenance status;
    MaintenanceGate maintenance{status, world.popups, world.random, world.logger};
    ClubProfileStateUpdater club;
    FakePlatform platform;
    BackKey backKey;
    MemoryPreferences preferences;
    FeedbackApiDummy feedbackApi;
    FeedbackService feedback{feedbackApi, config.service, preferences, world.logger};
    TolvarStoreTargetSelector stores;
    NoOtherApps apps;
    StoreReviewLauncher storeReview{stores, apps, platform, world.logger};
    MainMenuPageView* view = nullptr;
};
}

TEST_F(MainMenuTest, EachTabHasItsCurrenciesAndItsPlaceInTheFooter)
{
    ASSERT_TRUE(view);
    SaveShortAndLong("menu");
    EXPECT_TRUE(view->playTab->IsActive());
    EXPECT_EQ(Shown(), (std::set<QString>{"money", "coin", "energy"}));
    for (const int cost : {0, 1})
    {
        leagueApi.energyCost = cost;
        Forget(league.RefreshAsync({}));
        Tap(view->playTabButton);
        EXPECT_EQ(Shown().contains("energy"), cost > 0) << "the next match's own cost counts";
    }
    EXPECT_TRUE(world.settingsButton.IsVisible());
    EXPECT_TRUE(view->clubTabNotif->IsActive()); // a club without a phone number
    Tap(view->clubTabButton);
    Pass(0.3);
    EXPECT_FALSE(view->clubTabNotif->IsActive());
    auto& navigator = world.container.Get<MainMenuNavigator>();
    navigator.RequestTab(MainMenuTab::Squad);
    Pass(0.3);
    EXPECT_TRUE(view->squadTab->IsActive());
    EXPECT_FALSE(view->clubTab->IsActive());
    EXPECT_TRUE(Shown().empty());
    EXPECT_FALSE(world.settingsButton.IsVisible());
    EXPECT_GT(view->playTabImage->width(), view->clubTabImage->width()); // the squad belongs to the play button
    club.SetMobileNumber("0912");
    EXPECT_FALSE(view->clubTabNotif->IsActive());
    view->SetPackTabFooterState(PackFooterState::Special);
    view->SetStoreTabClaimHighlight(true);
    Pass(0.3);
    Save("menu-offers");
    EXPECT_TRUE(view->packTabShine->IsActive());
    Tap(view->packTabButton);
    Pass(0.3);
    EXPECT_FALSE(view->packTabShine->IsActive());
}

TEST_F(MainMenuTest, BackClosesThePopupThenLeadsToThePlayTabThenAsksOnce)
{
    Tap(view->storeTabButton);
    Pass(0.2);
    Forget(world.popups.ShowAsync(ConfirmPopupBuilder().SetTitle("x").AsInfo("y", {}).Build()));
    Pass(0.5);
    PressBack();
    EXPECT_FALSE(Find<ConfirmPopupView>());
    EXPECT_TRUE(view->storeTab->IsActive());

    UnsavedChanges changes;
    world.guards.Register(&changes);
    PressBack();
    EXPECT_TRUE(view->storeTab->IsActive());
    changes.mayGo = true;
    PressBack();
    EXPECT_TRUE(view->playTab->IsActive());
    world.guards.Unregister(&changes);

    PressBack();
    ASSERT_TRUE(Find<ConfirmPopupView>());
    PressBack();
    EXPECT_FALSE(Find<ConfirmPopupView>());
    PressBack();
    Tap(Find<ConfirmPopupView>()->noButton);
    EXPECT_EQ(platform.quits, 1);
}
