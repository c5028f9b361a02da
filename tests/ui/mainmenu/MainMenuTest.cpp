/*
 * Drives the main menu page on a stage with fake servers, and the poller that watches the shop on
 * a bare frame loop. The fixture fills the container, puts bare presenters in the place of the
 * tabs and shows the page; the tests then tap, press back and let time pass, and read which tab is
 * open and which currencies show. The poller tests advance the frames by seconds and count the
 * "list" calls that reach the fake shop.
 */
#include "engine/log/EnumName.h"
#include "services/league/LeagueApiDummy.h"
#include "tests/support/FakeConfig.h"
#include "tests/support/FakeMarket.h"
#include "tests/support/FakePlatform.h"
#include "tests/support/Payments.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"
#include "ui/mainmenu/MainMenuPage.h"

namespace {
struct Wallet : IWalletApi
{
    bool isFirstLost = true;
    Task<Result<WalletResponse>> GetWallet(CancellationToken) override
    {
        // exchange hands out the old value and clears it in one step, so the first request alone
        // fails. Convert comes through here too and would use up that failure.
        if (std::exchange(isFirstLost, false))
            return Done(Result<WalletResponse>::Fail(GameServerError::Client("client.unexpected_response")));
        return Done(Result<WalletResponse>::Ok({.Money = 1660, .Energy = EnergyState{1, 6}}));
    }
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
    // The guard claims unsaved changes at all times; this is its answer when someone wants to
    // leave, and false holds him back.
    bool mayGo = false;
    bool HasUnsavedChanges() const override { return true; }
    Task<bool> TryProceedAsync() override { return Done(mayGo); }
};

struct MainMenuTest : testing::Test, ScreenStage
{
    MainMenuTest()
    {
        Container& c = world.container;
        world.Bind(toasts, loading);
        c.Instance(world.guards);
        c.Instance<ICurrencyVisibility>(world.currencies);
        c.Instance<ISettingsButtonVisibility>(world.settingsButton);
        c.Instance(wallet);
        payments.facts.Keep(Fact::Wallet, wallet, &WalletService::RefreshAsync);
        c.Instance<IPanelVisitTracker>(world.visits);
        c.Instance(maintenance);
        c.Instance<ClubProfileState>(club);
        c.Instance<IPlatform>(platform);
        c.Instance(backKey);
        c.Instance<IPreferences>(preferences);
        // The general cost of a match. The test of the currencies sets the next match's own cost
        // against it.
        config.Set(R"({"leagues":{"economy":{"matchEnergyCost":1}}})");
        c.Instance(energyVisibility);
        c.Instance(energyStamina);
        c.Instance(league);
        c.Instance(tabFactory);
        c.Instance<IShopApi>(market);
        c.Instance(shop);
        c.Instance(packs);
        MainMenuServicesInstaller::InstallBindings(c);
        ScreensInstaller::InstallBindings(c);
        // This has to come after ScreensInstaller, whose tabs it replaces, and before the page is
        // shown. The presenter goes to whoever asked the factory for it; tabs keeps a bare
        // pointer, good only while the presenter lives.
        for (const auto tab :
             {MainMenuTab::Club, MainMenuTab::Squad, MainMenuTab::Play, MainMenuTab::Pack, MainMenuTab::Store})
            world.registry.Replace("Tab/" + EnumName(tab), [this, tab](Container&) {
                auto made = std::make_unique<PresenterBase>();
                tabs[tab] = made.get();
                return made;
            });
        // Nobody waits for the task, so the half second after it gives the page time to appear
        // before it is looked for.
        Forget(world.pages.ShowAsync(std::make_shared<MainMenuPageDataModel>()));
        Pass(0.5);
        view = Find<MainMenuPageView>();
    }
    // Empty when no tab is open. Two open tabs fail the test here, so each test that asks also
    // checks that the old tab was closed.
    std::optional<MainMenuTab> OpenTab() const
    {
        std::optional<MainMenuTab> open;
        for (const auto& [tab, presenter] : tabs)
            if (presenter->IsOpen())
            {
                EXPECT_FALSE(open) << "two at once";
                open = tab;
            }
        return open;
    }
    std::set<QString> Shown() { return world.currencies.EnabledKeys(); }
    // The half second lets a popup finish closing or opening before the test looks for it.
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
    // The order of these members counts: experiments feeds energyStamina, which feeds
    // energyVisibility, and each is built from the ones above it.
    ExperimentsService experiments{experimentsApi, world.logger};
    EnergyStaminaExperiment energyStamina{experiments, world.logger};
    EnergyVisibility energyVisibility{energyStamina, config.service};
    Wallet api;
    Payments payments;
    WalletService wallet{api, world.logger, &payments.facts};
    struct FreeLeague : LeagueApiDummy
    {
        FreeLeague() : LeagueApiDummy("https://content.test") {}
        // Read at the moment of the answer, so a test sets it and then refreshes the league.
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
    FakeShopServer market;
    ShopService shop{market, world.logger};
    PacksService packs{market, world.logger};
    UIFactory tabFactory{world.fakeTemplates, world.registry, world.container}; // plain views
    std::map<MainMenuTab, PresenterBase*> tabs;
    MainMenuPageView* view = nullptr;
};
}

TEST_F(MainMenuTest, EachTabHasItsCurrenciesAndItsPlaceInTheFooter)
{
    ASSERT_TRUE(view);
    SaveShortAndLong("menu");
    EXPECT_EQ(OpenTab(), MainMenuTab::Play);
    EXPECT_EQ(Shown(), (std::set<QString>{"money", "coin", "energy"}));
    for (const int cost : {0, 1})
    {
        // Cost 0 must hide the energy although the config says 1, and cost 1 must bring it back.
        leagueApi.energyCost = cost;
        Forget(league.RefreshAsync({}));
        Tap(view->playTabButton);
        EXPECT_EQ(Shown().contains("energy"), cost > 0) << "the next match's own cost counts";
    }
    EXPECT_TRUE(world.settingsButton.IsVisible());
    EXPECT_TRUE(view->clubTabNotif->IsActive()); // a club without a phone number
    // The visit alone clears the mark: the number is still missing when it is checked below.
    Tap(view->clubTabButton);
    Pass(0.3);
    EXPECT_FALSE(view->clubTabNotif->IsActive());
    auto& navigator = world.container.Get<MainMenuNavigator>();
    navigator.RequestTab(MainMenuTab::Squad);
    Pass(0.3);
    EXPECT_EQ(OpenTab(), MainMenuTab::Squad);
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
    // The shine was an invitation to this tab, and opening it takes the shine away.
    Tap(view->packTabButton);
    Pass(0.3);
    EXPECT_FALSE(view->packTabShine->IsActive());
}

TEST_F(MainMenuTest, BalancesThatGotLostAreAskedForUntilTheyCome)
{
    // The first answer of Wallet is a failure, so 1660 can only come from a later request, which
    // nothing in this test makes itself.
    Pass(3);
    EXPECT_EQ(wallet.Current()->TryGet("money")->Value, 1660);
}

TEST_F(MainMenuTest, BackClosesThePopupThenLeadsToThePlayTabThenAsksOnce)
{
    Tap(view->storeTabButton);
    Pass(0.2);
    Forget(world.popups.ShowAsync(ConfirmPopupBuilder().SetTitle("x").AsInfo("y", {}).Build()));
    Pass(0.5);
    // The popup takes this press, so the tab behind it must not change.
    PressBack();
    EXPECT_FALSE(Find<ConfirmPopupView>());
    EXPECT_EQ(OpenTab(), MainMenuTab::Store);

    UnsavedChanges changes;
    // The guard lives on the stack and is registered by its address, hence the Unregister before
    // the test ends.
    world.guards.Register(&changes);
    // The guard refuses, and the store stays open; the next press finds it willing.
    PressBack();
    EXPECT_EQ(OpenTab(), MainMenuTab::Store);
    changes.mayGo = true;
    PressBack();
    EXPECT_EQ(OpenTab(), MainMenuTab::Play);
    world.guards.Unregister(&changes);

    // On the play tab back brings up a question, a second press closes it, and a third asks again.
    PressBack();
    ASSERT_TRUE(Find<ConfirmPopupView>());
    PressBack();
    EXPECT_FALSE(Find<ConfirmPopupView>());
    PressBack();
    Tap(Find<ConfirmPopupView>()->noButton);
    // The button tapped here is the one that quits. A count of 1 also shows that closing the
    // question with back did not.
    EXPECT_EQ(platform.quits, 1);
}

TEST(MainMenuPollerTest, TheShopIsLookedAtOnceAMinuteAndReadAnewWhenItChanged)
{
    FrameLoop frames;
    FakeLogger logger;
    FakeShopServer market;
    ShopService shop{market, logger};
    MainMenuPoller poller(market, shop, logger);
    const auto asked = [&market] { return market.calls.count("list"); };
    poller.Start();
    // A second start must not add a second round of looks; the counts below would come out higher.
    poller.Start();
    frames.Advance(59);
    EXPECT_EQ(asked(), 0);
    // At 61 s there is one call for the look and one for the reading. The look at 121 s adds one,
    // and the new price makes the look at 181 s cost two again.
    frames.Advance(2);
    EXPECT_EQ(asked(), 2) << "the first look always counts as a change";
    frames.Advance(60);
    EXPECT_EQ(asked(), 3) << "nothing has changed";
    market.product.Price = 5;
    frames.Advance(60);
    EXPECT_EQ(asked(), 5);
    poller.Stop();
    frames.Advance(120);
    EXPECT_EQ(asked(), 5);
}

TEST(MainMenuPollerTest, AChangeThatCouldNotBeReadIsReadAtTheNextLook)
{
    struct : FakeShopServer
    {
        Task<Result<ShopListResponse>> ListAsync(std::vector<QString> wanted, CancellationToken token) override
        {
            // The base has not counted this call yet, so 1 means that it is the second: the first
            // look sees 0 and the next look sees 2.
            isShopClosed = calls.count("list") == 1; // The look goes well, the reading after it does not.
            return FakeShopServer::ListAsync(std::move(wanted), std::move(token));
        }
    } market;
    FakeLogger logger; // The poller's last word comes when the frames end.
    FrameLoop frames;
    ShopService shop{market, logger};
    MainMenuPoller poller(market, shop, logger);
    poller.Start();
    frames.Advance(61);
    EXPECT_FALSE(shop.IsLoaded());
    // The shop is the same as at the first look, yet it must be read: a change counts as seen only
    // once its reading went well.
    frames.Advance(60);
    EXPECT_TRUE(shop.IsLoaded());
    // Two calls in the first round, two in the second and a single look in the third make 5.
    frames.Advance(60);
    EXPECT_EQ(market.calls.count("list"), 5) << "and then only looked at";
}
