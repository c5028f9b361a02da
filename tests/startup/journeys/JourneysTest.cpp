/*
 * Starts the game against a real server process and goes through it as players do, by taps, typing
 * and the back key. The fixture brings the server, and the tests bring one or more Players, which
 * can leave and launch again on the same install. SwitchServer puts the server into the state that
 * a journey needs, mostly before the launch or tap that should meet it. Results are read from the
 * views, from the services of the running game and from the messages that Told has gathered. The
 * last test repeats reloads and compares the memory held along the way.
 */
#include "flows/packs/CardCapPrompt.h"
#include "flows/paying/RewardedAdWatcher.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/popups/loading/LoadingPopup.h"
#include "services/purchases/IInAppPurchaseSystem.h"
#include "tests/startup/journeys/Player.h"
#include "ui/adverts/TestAdvert.h"
#include "ui/cards/sell/SellPlayersPageView.h"
#include "ui/currency/CurrencyHeader.h"
#include "ui/mainmenu/play/PlayTab.h"
#include "ui/onboarding/otp/OtpVerificationPage.h"
#include "ui/popups/connection/NoConnectionPopup.h"
#include "ui/popups/emblems/EmblemSelectionPopups.h"
#include "ui/popups/feedback/FeedbackPopup.h"
#include "ui/popups/maintenance/MaintenancePopup.h"
#include "ui/popups/settings/SettingPopup.h"
#include "ui/popups/update/UpdatePopups.h"
#include "ui/shop/popups/InsufficientBalancePopup.h"
#include "ui/shop/popups/MiniShopPopup.h"

#include <malloc.h>
#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#endif

namespace {
/// Bytes that the program holds at this moment, whatever the allocator keeps in store.
std::size_t HeldMemory()
{
#if __has_feature(address_sanitizer)
    return __sanitizer_get_current_allocated_bytes();
#else
    // Two sums are needed: the first counts blocks in use within the allocator's arenas, the
    // second the large ones mapped on their own, which the first leaves out.
    return mallinfo2().uordblks + mallinfo2().hblkhd;
#endif
}

// The test framework makes a new fixture for each test, and so a new server process. Players are
// locals of the tests and are gone before the server is.
struct JourneyTest : testing::Test
{
    /// The player's phone rings: the server's console says the code.
    QString CodeFor(const QString& phone)
    {
        // The brackets in the pattern catch the four digits: from "989121234567 is 1234" comes
        // "1234". The match stays readable after the output is cleared.
        EXPECT_TRUE(server.WaitFor(phone + " is (\\d{4})"));
        server.output.clear(); // A second code is another one.
        return server.match.captured(1);
    }
    // The number is given without its leading zero: for 9121234567 he types 09121234567, while the
    // server's console speaks of 989121234567. Ends with the tap on confirm; which page follows
    // depends on whether the number has a club, so the caller looks for it.
    void LogsInWithPhone(Player& player, const QString& phone)
    {
        auto* login = player.Sees<AccountLoginPageView>();
        ASSERT_TRUE(login);
        player.TakesPicture("login");
        player.Taps(login->phoneInput);
        player.Types("0" + phone);
        player.Taps(login->loginButton);
        auto* code = player.Sees<OtpVerificationPageView>();
        ASSERT_TRUE(code);
        player.Taps(code->otpInputGroup);
        player.Types(CodeFor("98" + phone));
        player.TakesPicture("code");
        player.Taps(code->confirmButton);
    }
    // Goes to the running game at each call, so it is also right after a new launch.
    static QString ClubOf(Player& player) { return player.host->Running().Get<ClubProfileState>().ClubName(); }
    ServerProcess server{TOLVAR_SERVER};
};
}

TEST_F(JourneyTest, ANewPlayerFoundsAClubWithHisPhoneAndComesBackToIt)
{
    Player player(server.Url(), "first-run");
    player.Launch();
    // Without something slow the splash page is gone before anybody can look at it.
    player.SwitchServer("next", {{"procedure", "assets_get_manifest"}, {"delayMs", 1500}});
    ASSERT_TRUE(player.Sees<SplashPageView>());
    player.TakesPicture("splash");
    LogsInWithPhone(player, "9121234567");
    auto* contract = player.Sees<ContractPageView>();
    ASSERT_TRUE(contract);
    // He has come with a phone number, so the contract does not offer him to go on as a guest.
    EXPECT_FALSE(contract->guestSection->IsActive());
    // Signed too early on purpose: the name is still missing, and the page must say so instead of
    // founding a club.
    player.Taps(contract->signBtn);
    EXPECT_EQ(contract->validationText->Text(), QStringLiteral("نام سرمربی باید حداقل 3 کاراکتر باشد."));
    player.Taps(contract->kitSelectionBtn);
    auto* kits = player.Sees<EmblemSelectionPopupView>();
    ASSERT_TRUE(kits);
    player.TakesPicture("kits");
    player.Taps(kits->cellContainer->childItems().at(2));
    ASSERT_TRUE(player.SeesNo<EmblemSelectionPopupView>());
    player.FoundsClub(QStringLiteral("سارا امینی"), QStringLiteral("ستاره شمال"));

    auto* menu = player.Sees<MainMenuPageView>();
    ASSERT_TRUE(menu);
    ASSERT_TRUE(player.SeesNo<SplashPageView>());
    player.ClosesCalendar();
    EXPECT_EQ(ClubOf(player), QStringLiteral("ستاره شمال"));
    auto* header = player.Sees<CurrencyHeaderView>();
    ASSERT_TRUE(header);
    // The balance arrives some time after the header, so it is awaited and not just compared.
    EXPECT_TRUE(player.Waits([&] { return header->TryGetGainTarget("money")->valueText->Text() == "600"; }));
    Game& game = player.host->Running();
    const AudioCue* menuMusic = game.Get<SoundCatalog>().MenuMusic();
    EXPECT_TRUE(player.Waits([&] { return game.Get<IAudioService>().CurrentMusicCue() == menuMusic; }));
    player.TakesPicture("menu");
    player.Taps(menu->storeTabButton);
    EXPECT_FALSE(header->settingsButton->IsActive());
    QTest::qWait(400);
    player.TakesPicture("menu-store");
    // The back key is tried in three situations: on another tab it leads to the play tab, over a
    // popup it closes that, and on the play tab with nothing open it asks about leaving.
    player.PressesBack(); // to the play tab
    EXPECT_TRUE(header->settingsButton->IsActive());
    player.Taps(header->settingsButton);
    ASSERT_TRUE(player.Sees<SettingPopupView>());
    player.TakesPicture("settings");
    player.PressesBack();
    ASSERT_TRUE(player.SeesNo<SettingPopupView>());
    player.PressesBack();
    auto* question = player.Sees<ConfirmPopupView>();
    ASSERT_TRUE(question);
    player.TakesPicture("exit");
    player.Taps(question->noButton);
    EXPECT_EQ(player.platform.quits, 1);
    player.Leave();

    player.name = "returning";
    // The same Player with the same install: this time nobody logs in, so what was remembered
    // there must lead straight to the club.
    player.Launch();
    ASSERT_TRUE(player.Sees<MainMenuPageView>());
    ASSERT_TRUE(player.SeesNo<SplashPageView>());
    EXPECT_EQ(ClubOf(player), QStringLiteral("ستاره شمال"));
    player.TakesPicture("menu");
}

TEST_F(JourneyTest, TheCalendarWaitsUntilTheSplashPageHasGone)
{
    Player player(server.Url(), "calendar");
    player.Launch();
    auto* login = player.Sees<AccountLoginPageView>();
    ASSERT_TRUE(login);
    player.Taps(login->guestButton);
    player.FoundsClub(QStringLiteral("آرش نیک"), QStringLiteral("یاران باد"));
    const auto depth = [&](WindowLayer layer) { return player.window->Layer(layer)->z(); };
    // The header rising above the popups marks the moment at which the balances would cover a
    // splash page that is still there.
    ASSERT_TRUE(player.Waits([&] { return depth(WindowLayer::Header) > depth(WindowLayer::Popups); }));
    // Find looks once and does not wait. Waiting for the page to go would hide the very overlap
    // that this is about.
    EXPECT_FALSE(Player::Find<SplashPageView>(player.window->Canvas())) << "the balances would stand over it";
    player.TakesPicture("comes");
    player.ClosesCalendar();
}

TEST_F(JourneyTest, APhoneOpensItsClubOnASecondInstallAndStaysLinkedToIt)
{
    Player first(server.Url(), "first-phone");
    first.Launch();
    LogsInWithPhone(first, "9351112233");
    first.FoundsClub(QStringLiteral("کیان راد"), QStringLiteral("موج جنوب"));
    ASSERT_TRUE(first.Sees<MainMenuPageView>());
    // The same number asks for a second code right away, which a pause between codes would hold
    // up.
    first.SwitchServer("lifetimes", {{"otpCooldown", 0}});
    first.Leave();

    Player second(server.Url(), "second-phone");
    second.Launch();
    LogsInWithPhone(second, "9351112233");
    // The menu comes directly after the code, without a contract, because the number already has
    // its club.
    ASSERT_TRUE(second.Sees<MainMenuPageView>());
    ASSERT_TRUE(second.SeesNo<SplashPageView>());
    EXPECT_EQ(ClubOf(second), QStringLiteral("موج جنوب"));
    second.TakesPicture("menu");
    second.Leave();

    // Without its session the install still leads to the same club.
    {
        // Done after Leave and closed before Launch, so that the game does not share the file with
        // this second holder.
        FilePreferences remembered(second.install.filePath("preferences.json"));
        SessionStore(remembered).Clear();
    }
    second.Launch();
    ASSERT_TRUE(second.Sees<MainMenuPageView>());
    // The menu can be there before the club's name is, hence the wait.
    EXPECT_TRUE(second.Waits([&] { return ClubOf(second) == QStringLiteral("موج جنوب"); }));
}

TEST_F(JourneyTest, AnAdvertWatchedToItsEndIsRewarded)
{
    Player player(server.Url(), "advert");
    player.JoinsAsGuest();
    Game& game = player.host->Running();
    // Watching begins only when the advert is ready, or there would be nothing to show.
    ASSERT_TRUE(player.Waits([&] { return game.Get<IVideoAdSystem>().IsReadyToShow(DefaultAdUnitType::PlayerStats); }));
    // The task is kept, not forgotten: it is asked below whether it has ended, and whether without
    // an error.
    const Task<bool> watching = game.Get<RewardedAdWatcher>().WatchAsync(DefaultAdUnitType::PlayerStats, {});
    auto* advert = player.Sees<TestAdvertPopupView>();
    ASSERT_TRUE(advert);
    player.TakesPicture("running");
    // The advert must run down to zero before it is closed, as this is the journey of one watched
    // to its end.
    ASSERT_TRUE(player.Waits([&] { return advert->secondsText->Text() == "0"; }));
    player.Taps(advert->closeButton);
    ASSERT_TRUE(player.Waits([&] { return watching.IsDone(); }));
    player.TakesPicture("rewarded");
    EXPECT_FALSE(watching.HasFailed());
    EXPECT_EQ(player.Told(R"("appStats":"adRevenue")").size(), 1);
    EXPECT_FALSE(Player::Find<TestAdvertPopupView>(player.window->Canvas()));
}

TEST_F(JourneyTest, WhoRunsOutOfCoinsBuysSomeForMoney)
{
    Player player(server.Url(), "coins");
    player.JoinsAsGuest();
    Game& game = player.host->Running();
    // Reads the balance anew at each call, so the same lambda serves for before and after.
    const auto coins = [&] { return game.Get<ICurrencySource>().Current()->TryGet("coin")->Value; };
    const qint64 before = coins();
    ASSERT_TRUE(player.Waits([&] { return game.Get<IInAppPurchaseSystem>().IsInitialized(); }));
    // The amount grows with the coins he starts with, so that they can't cover it and the first
    // tap on pay leads to the shop. With 100 coins it is 50,000 + 150 * 20 = 53,000.
    const qint64 beyondReach = 50'000 + (before + 50) * 20;
    const Task<bool> resolving = game.Get<IInsufficientCurrencyPrompt>().ResolveAsync(CurrencyKey::Money, beyondReach);
    auto* offer = player.Sees<InsufficientBalancePopupView>();
    ASSERT_TRUE(offer);
    player.TakesPicture("offer");
    player.Taps(offer->payButton);
    ASSERT_TRUE(player.Sees<MiniShopPopupView>());
    auto* product = player.Sees<ShopElementView>();
    ASSERT_TRUE(product);
    player.TakesPicture("mini-shop");
    // Searched within the product that was found, so the price tapped belongs to it and not to its
    // neighbour.
    auto* price = player.Find<PurchaseControl>(product);
    ASSERT_TRUE(price);
    player.Taps(price->button);
    EXPECT_TRUE(player.Waits([&] { return coins() > before; }));
    player.TakesPicture("bought");
    EXPECT_TRUE(player.SeesNo<MiniShopPopupView>());
    // Looked up again, because the offer comes back after the shop and the earlier pointer may no
    // longer be good.
    offer = player.Sees<InsufficientBalancePopupView>();
    ASSERT_TRUE(offer);
    player.TakesPicture("enough");
    player.Taps(offer->payButton);
    // The question asked at the beginning is answered only now, after the shop and the second
    // offer.
    ASSERT_TRUE(player.Waits([&] { return resolving.IsDone(); }));
    EXPECT_EQ(player.Told(R"("appStats":"revenue")").size(), 1);
}

TEST_F(JourneyTest, WhatHappensReachesTheAnalyticsAndAReloadBeginsASessionOfItsOwn)
{
    Player player(server.Url(), "analytics");
    player.JoinsAsGuest();
    // The splash page is there before the analytics are: it is told all the same, and first.
    const QStringList visits = player.Told(R"("appStats":"event","name":"panel_time")");
    ASSERT_GE(visits.size(), 4);
    EXPECT_TRUE(visits[0].contains(R"({"status":"start","progression01":"page","progression02":"splash"})"));
    QStringList milestones;
    for (const QString& event : player.Told(R"("appStats":"event","name":"onboarding")"))
        milestones << event.section('"', -2, -2);
    EXPECT_EQ(milestones, (QStringList{"01_launched", "02_login", "03_contract", "04_menu"}));
    const QString id = SessionStore(*player.preferences).Load()->UserId;
    // Comparing the whole list also proves that the user was named once and no more.
    EXPECT_EQ(player.Told(R"("appCloud":"user")"), QStringList{R"({"appCloud":"user","id":")" + id + "\"}"});
    EXPECT_EQ(player.Told(R"({"gameMetrics":"initialize"})").size(), 1);

    // Fifty events make a batch for the game server.
    const auto look = [&] {
        // The reporter is fetched at each call, so after the reload the event goes to the new
        // game's one.
        player.host->Running().Get<IAnalyticsReporter>().Track(
            AnalyticsEventBuilder("screen_view").With("screen", "Menu").Build());
    };
    for (int i = 0; i < 50; ++i)
        look();
    const auto arrived = [&] {
        // Reads the log that the database writes ahead of its main file, where fresh rows show up
        // first. The screen was reported as "Menu" and is looked for as "menu".
        QFile data(server.dataFile + "-wal");
        return data.open(QFile::ReadOnly) && data.readAll().contains(R"(screen_view{"screen":"menu"})");
    };
    EXPECT_TRUE(player.Waits(arrived));

    player.host->Reload();
    const QPointer<MainMenuPageView> old = player.Find<MainMenuPageView>(player.window->Canvas());
    // The pointer turns null when the old menu is destroyed. Without this wait the next line could
    // be content with the old page.
    ASSERT_TRUE(player.Waits([&] { return !old; }));
    ASSERT_TRUE(player.Sees<MainMenuPageView>());
    ASSERT_TRUE(player.SeesNo<SplashPageView>());
    // A reload is no new start of the program: initializing and the four milestones must not be
    // told again.
    EXPECT_EQ(player.Told(R"({"gameMetrics":"initialize"})").size(), 1);
    EXPECT_EQ(player.Told(R"("appStats":"event","name":"onboarding")").size(), 4);
    // Counted just before one more event. If a listener of the old game were still there, the same
    // event would be told twice and the count would rise by two.
    const qsizetype views = player.Told(R"("appStats":"event","name":"screen_view")").size();
    look();
    EXPECT_EQ(player.Told(R"("appStats":"event","name":"screen_view")").size(), views + 1) << "somebody old listens";
}

TEST_F(JourneyTest, AServerThatDiesOnTheWayHoldsThePlayerUntilItIsBack)
{
    Player player(server.Url(), "lost-server");
    player.JoinsAsGuest();
    player.Leave();
    // Kept because the player knows the server by its address: it has to come back on the same
    // port to be found.
    const quint16 port = server.port;
    server.Kill();
    player.Launch();
    auto* gate = player.Sees<NoConnectionPopupView>();
    ASSERT_TRUE(gate);
    player.TakesPicture("gate");
    player.Taps(gate->retryButton);
    // The button works again once the attempt is over. Only then does it mean something that the
    // gate still stands.
    ASSERT_TRUE(player.Waits([&] { return gate->retryButton->IsInteractable(); }));
    EXPECT_TRUE(player.Sees<NoConnectionPopupView>());
    server.Start(TOLVAR_SERVER, port);
    player.Taps(gate->retryButton);
    ASSERT_TRUE(player.Sees<MainMenuPageView>());
    ASSERT_TRUE(player.SeesNo<SplashPageView>());
    player.TakesPicture("menu");
}

TEST_F(JourneyTest, OperatorsHoldPlayersForMaintenanceAndUpdates)
{
    Player player(server.Url(), "gates");
    player.JoinsAsGuest();
    // A newer build exists but none is demanded, so the player may put the update off. Raising the
    // minimum as well, further down, leaves him no choice.
    player.SwitchServer("builds", {{"minimum", 0}, {"latest", 100000}});
    player.Leave();

    player.Launch();
    auto* soft = player.Sees<SoftUpdatePopupView>();
    ASSERT_TRUE(soft);
    player.TakesPicture("soft-update");
    player.Taps(soft->laterButton);
    ASSERT_TRUE(player.Sees<MainMenuPageView>());
    player.SwitchServer("builds", {{"minimum", 100000}, {"latest", 100000}});
    player.Leave();

    player.Launch();
    auto* hard = player.Sees<HardUpdatePopupView>();
    ASSERT_TRUE(hard);
    EXPECT_EQ(hard->currentVersionText->Text(), QCoreApplication::applicationVersion());
    player.Taps(hard->updateButton);
    // Time enough for the popup to close wrongly: going to the store must not open the way into
    // the game.
    QTest::qWait(500);
    EXPECT_TRUE(hard->isVisible());
    // The whole list is compared, so the store must have been opened exactly once.
    EXPECT_EQ(player.platform.opened, QStringList{"https://store.example/tolvar"});
    player.TakesPicture("hard-update");
    // The demand for an update is taken back first, so that the maintenance gate is the one he
    // meets.
    player.SwitchServer("builds", {{"minimum", 0}, {"latest", 0}});
    player.SwitchServer("maintenance", {{"active", true}, {"message", "به زودی برمی‌گردیم."}});
    player.Leave();

    player.Launch();
    ASSERT_TRUE(player.Sees<MaintenancePopupView>());
    player.TakesPicture("maintenance");
}

TEST_F(JourneyTest, AHappyPlayerWritesToUsAndRatesTheGame)
{
    Player player(server.Url(), "feedback");
    player.JoinsAsGuest();
    const auto* tab = player.Sees<PlayTabView>();
    ASSERT_TRUE(tab);
    player.TakesPicture("badge");
    player.Taps(tab->feedbackBadge);
    auto* popup = player.Sees<FeedbackPopupView>();
    ASSERT_TRUE(popup);
    player.Taps(popup->findChild<FeedbackFaceButton*>()); // the happiest comes first
    player.Taps(popup->messageInput);
    player.Types(QStringLiteral("بازی خیلی خوبی است. دستتان درد نکند!"));
    player.TakesPicture("popup");
    player.Taps(popup->submitButton);
    auto* question = player.Sees<ConfirmPopupView>();
    ASSERT_TRUE(question);
    player.TakesPicture("rating");
    player.Taps(question->yesButton);
    EXPECT_EQ(player.platform.opened, QStringList{"https://myket.ir/app/game.tolvar"});
    ASSERT_TRUE(player.SeesNo<ConfirmPopupView>());
    // Once he has written, the badge shows the time until he may do so again.
    EXPECT_TRUE(tab->feedbackBadge->timerText->IsActive());
    player.TakesPicture("pause");
}

TEST_F(JourneyTest, AFullClubSellsCardsForItsNextPack)
{
    Player player(server.Url(), "card-cap");
    player.JoinsAsGuest();
    auto* header = player.Sees<CurrencyHeaderView>();
    ASSERT_TRUE(player.Waits([&] { return header->TryGetGainTarget("money")->valueText->Text() == "600"; }));
    // Three states are told apart: no answer yet, refused and sold. The first matters below, while
    // he is still on the page.
    std::optional<bool> hasSold;
    // What the coroutine needs comes as parameters, which are kept in its frame. Captures would
    // lie in the lambda, a temporary that is gone while the coroutine still waits.
    Forget([](CardCapPrompt& prompt, std::optional<bool>* hasSold) -> Task<> {
        const bool answer = co_await prompt.ShowAsync();
        *hasSold = answer;
    }(player.host->Running().Get<CardCapPrompt>(), &hasSold));
    auto* question = player.Sees<ConfirmPopupView>();
    ASSERT_TRUE(question);
    player.Taps(question->yesButton);
    auto* page = player.Sees<SellPlayersPageView>();
    ASSERT_TRUE(page);
    const auto firstCard = [&] { return player.Find<SellPlayerCardElement>(page->gridContainer); };
    // Whoever does not play: his place differs from club to club.
    for (const PositionCategory line : CategoryFilters::All)
    {
        player.Taps(page->categoryFilters->Button(line));
        // The cards are looked for only after loading has ended; before that an empty grid would
        // say nothing about the category.
        ASSERT_TRUE(player.SeesNo<LoadingPopupView>());
        if (firstCard())
            break;
    }
    ASSERT_TRUE(firstCard());
    player.Taps(firstCard());
    player.TakesPicture("picked");
    player.Taps(page->sellButton);
    player.TakesPicture("question");
    player.Taps(page->confirmButton);
    EXPECT_TRUE(player.Waits([&] { return page->capCounterText->Text().contains("19/32"); }));
    player.TakesPicture("sold");
    EXPECT_TRUE(player.Waits([&] { return header->TryGetGainTarget("money")->valueText->Text() != "600"; }));
    // Selling a card does not answer the prompt by itself. The answer comes when he leaves the
    // page with the back key.
    EXPECT_EQ(hasSold, std::nullopt);
    player.PressesBack();
    EXPECT_TRUE(player.Waits([&] { return hasSold == true; }));
    EXPECT_TRUE(player.Sees<MainMenuPageView>());
}

TEST_F(JourneyTest, EveryScreenFindsItsServicesAndItsTemplate)
{
    Player player(server.Url(), "every-screen");
    player.JoinsAsGuest();
    Game& game = player.host->Running();
    auto& screens = game.Get<UIFactory>();
    const std::vector<QString> addresses = game.Get<ScreenRegistry>().Addresses();
    // An empty or nearly empty registry would let the loop below pass without having tried much.
    EXPECT_GT(addresses.size(), 20U);
    // A bare item on the page layer to build the screens in. Being declared after the player, it
    // is gone before the window is.
    QQuickItem place(game.Get<GameWindow>().Layer(WindowLayer::Pages));
    for (const QString& address : addresses)
    {
        if (address.startsWith("Tab/"))
        {
            EXPECT_TRUE(screens.CreateTab(address, &place)) << qUtf8Printable(address);
            continue;
        }
        PresenterBase* screen = screens.CreateDormant(&place, address);
        // An EXPECT, so that one broken screen does not keep the others from being tried.
        EXPECT_TRUE(screen) << qUtf8Printable(address);
        screens.Destroy(screen);
    }
}

TEST_F(JourneyTest, FiftyReloadsLeaveNothingBehind)
{
    Player player(server.Url(), "reload");
    player.JoinsAsGuest();
    // The least of many moments counts: pictures and replies are on their way all the time. And what is made once for
    // the whole program may come late on a busy machine: only what grows in both halves of the way is left behind.
    std::size_t early = SIZE_MAX, midway = SIZE_MAX, late = SIZE_MAX;
    constexpr int warmUps = 5; // What is made once for the whole program is there then.
    // Runs 55 rounds, which gives reloads -5 to 49; the negative ones are the warm-up and are not
    // measured.
    for (int i = 0; i < 50 + warmUps; ++i)
    {
        const QPointer<MainMenuPageView> old = player.Find<MainMenuPageView>(player.window->Canvas());
        ASSERT_TRUE(old) << "reload " << i;
        bool cameBack = false;
        // As with the card prompt, parameters and not captures, since the lambda does not outlive
        // this statement.
        Forget([](AppRestarter& restarter, bool* cameBack) -> Task<> {
            co_await restarter.RestartAsync();
            *cameBack = true;
        }(player.host->Running().Get<AppRestarter>(), &cameBack));
        ASSERT_TRUE(player.Waits([&] { return !old; }));
        ASSERT_TRUE(player.Waits([&] {
            return player.Find<MainMenuPageView>(player.window->Canvas()) &&
                   !player.Find<SplashPageView>(player.window->Canvas());
        }));
        // The coroutine waited on behalf of a game that has been replaced, and must not be resumed
        // after that.
        EXPECT_FALSE(cameBack);
        const int reload = i - warmUps;
        if (reload < 0 || reload % 23 > 2)
            continue; // Three reloads each are looked at: 0 to 2, 23 to 25 and 46 to 48.
        // The menu's music comes when it comes.
        ASSERT_TRUE(player.Waits([&] { return player.host->Running().Get<IAudioService>().MusicPlaybackTime() > 0; }));
        std::size_t& least = reload < 23 ? early : reload < 46 ? midway : late;
        // Twenty looks, 50 ms apart, take at least a second. With three reloads to a group, each
        // least value is drawn from 60 looks.
        for (int moment = 0; moment < 20; ++moment)
        {
            QTest::qWait(50);
            ImageElement::ForgetDrawings(); // Which of them are kept is a matter of chance.
            least = std::min(least, HeldMemory());
        }
    }
    // On a busy machine the menu is still fetching and decoding by now. What is only on its way comes down again.
    const auto growth = [&] { return std::min(double(midway) - double(early), double(late) - double(midway)) / 23; };
    // In bytes for each reload; over the 23 reloads of a half that makes 942,080.
    constexpr double allowed = 40 * 1024;
    // The result is not used, as the check at the end decides. Since late can only fall here,
    // waiting longer never makes the growth look bigger, and it ends as soon as the limit is met.
    player.Waits([&] {
        ImageElement::ForgetDrawings();
        late = std::min(late, HeldMemory());
        return growth() < allowed;
    });
    std::printf("50 reloads: %.1f KB each (%.1f, %.1f and %.1f MB held)\n", growth() / 1024, double(early) / 1048576,
                double(midway) / 1048576, double(late) / 1048576);
    EXPECT_LT(growth(), allowed);
}
