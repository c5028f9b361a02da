/*
 * Checks the play tab, and at the end the club tab, against a server whose answers the tests write
 * themselves. The usual course is to fill MenuServer, call ShowsTab, change the answers and call
 * ComesAgain, so that the tab reads them anew. Pages and popups are replaced by Visit, which keeps
 * the model it was opened with; Visits and Last look into that list. Where asking again matters,
 * the tests move the clock and read the counters of the server.
 */
#include "ui/mainmenu/play/PlayTab.h"
#include "doors/LeaguePages.h"
#include "doors/LuckyBox.h"
#include "doors/NextMatch.h"
#include "doors/RewardPopups.h"
#include "engine/text/Isolate.h"
#include "foundation/time/UnixTime.h"
#include "services/league/LeagueApiDummy.h"
#include "tests/support/FakeClubServer.h"
#include "tests/support/FakeConfig.h"
#include "tests/support/FakePictures.h"
#include "tests/support/FakePlatform.h"
#include "tests/support/Payments.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"
#include "ui/mainmenu/club/ClubTab.h"

namespace {
// In milliseconds, while the calendar counts in seconds; hence the division by 1000 wherever
// RefreshAt is set.
constexpr qint64 now = 1'800'000'000'000;

/// Whatever the play tab asks for, as a test wrote it.
struct MenuServer : IQuestsApi, IDailyLoginApi, ILuckyBoxApi, IFeedbackApi, LeagueApiDummy
{
    MenuServer() : LeagueApiDummy("https://content.test") {}
    // A type that no test has filled gives a chain without quests, for the lookup creates it.
    std::map<QString, ChainStatus> chains;
    DailyLoginStatus calendar;
    LuckyBoxList boxes;
    std::optional<ActiveLeagueStatus> season;
    std::optional<NextMatch> match;
    int lost = 0;        // answers about the next match
    bool isDeaf = false; // to questions about quests and the calendar
    // Counts questions by chain type, and those about the calendar under "calendar". Tests set an
    // entry to 0 to leave out what the opening of the tab asked.
    std::map<QString, int> asked;

    Task<Result<ChainStatus>> GetChain(QString type, CancellationToken) override
    {
        // Counted before the answer is chosen, so a question that gets no good answer counts as
        // well.
        ++asked[type];
        return Done(isDeaf ? Result<ChainStatus>::Fail(GameServerError::Client("client.unexpected_response"))
                           : Result<ChainStatus>::Ok(chains[type]));
    }
    // Claims succeed but change nothing here; a test that wants to see the effect has to rewrite
    // chains itself.
    Task<Result<ClaimResponse>> Claim(QString, std::optional<QString>, CancellationToken) override
    {
        return Done(Result<ClaimResponse>::Ok({}));
    }
    Task<Result<DailyLoginStatus>> GetStatus(CancellationToken) override
    {
        ++asked["calendar"];
        return Done(isDeaf ? Result<DailyLoginStatus>::Fail(GameServerError::Client("client.unexpected_response"))
                           : Result<DailyLoginStatus>::Ok(calendar));
    }
    Task<Result<DailyLoginClaimResult>> Claim(int, DailyLoginRewardKind, CancellationToken) override
    {
        return Done(Result<DailyLoginClaimResult>::Ok({}));
    }
    Task<Result<LuckyBoxList>> List(CancellationToken) override { return Done(Result<LuckyBoxList>::Ok(boxes)); }
    Task<Result<LuckyBoxClaimResult>> Claim(qint64, CancellationToken) override
    {
        return Done(Result<LuckyBoxClaimResult>::Ok({}));
    }
    Task<Result<SubmitFeedbackResponse>> Submit(SubmitFeedbackRequest, CancellationToken) override
    {
        return Done(Result<SubmitFeedbackResponse>::Ok({}));
    }
    Task<Result<std::optional<ActiveLeagueStatus>>> GetActiveLeague(CancellationToken) override
    {
        return Done(Result<std::optional<ActiveLeagueStatus>>::Ok(season));
    }
    Task<Result<std::optional<NextMatch>>> GetNextMatch(CancellationToken) override
    {
        // Each failure uses up one: with 3, the fourth question is the first to get the match.
        if (lost > 0)
        {
            --lost;
            return Done(Result<std::optional<NextMatch>>::Fail(GameServerError::Client("client.unexpected_response")));
        }
        // An empty match is a good answer too and means that there is none, which the tab must
        // tell apart from a lost one.
        return Done(Result<std::optional<NextMatch>>::Ok(match));
    }
    Task<Result<TableView>> GetTable(CancellationToken) override { return Done(Result<TableView>::Ok({})); }
};

/// A screen that only remembers what it was opened with.
struct Visit : PresenterBase
{
    // Static, because the registry makes the visits and a test has no other way to reach them. It
    // outlives a test, so the fixture empties it.
    static inline std::vector<DataModelPointer> models;
    void Initialize(DataModelPointer model) override { models.push_back(std::move(model)); }
};

struct PlayTabTest : testing::Test, ScreenStage
{
    // The launcher of the store review needs some store; no test here depends on which.
    struct Stores : IStoreTargetSelector
    {
        const AppStore& GetStore() const override { return AppStore::Myket; }
    };
    PlayTabTest()
    {
        // The tab and the chains come later, so they start from this known instant.
        world.frames.SetWallTime(now);
        Visit::models.clear();
        Container& c = world.container;
        c.Instance(leagues);
        payments.facts.Keep(Fact::League, leagues, &LeagueService::RefreshAsync, &LeagueService::Outdate);
        c.Instance(payments.facts);
        c.Instance(boxes);
        c.Instance(autoOpen);
        c.Instance(offers);
        c.Instance(world.popups);
        c.Instance(world.pages);
        c.Instance(world.factory);
        c.Instance<IRestLogger>(world.logger);
        c.Instance<IToastService>(toasts);
        c.Instance(feedback);
        c.Instance(review);
        c.Instance<ClubProfileState>(club);
        c.Instance(navigator);
        c.Instance(newPlayers);
        c.Instance(upgrades);
        c.Instance(quests);
        c.Instance(items);
        c.Instance(boxArt);
        c.Instance(currencies);
        c.Instance(logins);
        c.Instance<IPreferences>(preferences);
        c.Instance(reminder);
        ScreensInstaller::InstallBindings(c);
        // Replaces what ScreensInstaller has just bound, so it has to follow it. A plain template
        // goes with each, since a Visit needs nothing from a view.
        for (const char* address :
             {NextMatchPageDataModel::ADDRESS, LeaguePageDataModel::ADDRESS, LeagueOverviewPageDataModel::ADDRESS,
              LuckyBoxOpenPageDataModel::ADDRESS, DailyLoginPopupDataModel::ADDRESS, DailyRewardPopupDataModel::ADDRESS,
              MonthlyQuestsPopupDataModel::ADDRESS, OnboardingPopupDataModel::ADDRESS})
        {
            world.registry.Replace<Visit>(address);
            templates.plain.insert(address);
        }
        // Put in before any tab, so the tab, a later child of the same layer, is drawn above it.
        stage.Load(QUrl::fromLocalFile(TOLVAR_SOURCE "/tests/ui/mainmenu/EmptyGround.qml"))
            ->setParentItem(&world.pageLayer);
        // An hour ahead, so that no new day begins in a test that does not ask for one.
        server.calendar.RefreshAt = now / 1000 + 3600;
    }
    void ShowsTab(double seconds = 1.5)
    {
        // Made at the first call and kept, so later calls show the same tab again with all that it
        // remembers.
        if (!tab)
            tab = world.factory.CreateTab(QString::fromLatin1(PlayTabPresenter::ADDRESS), &world.pageLayer);
        // The league is asked for here, with the season and match that the test has set by now.
        Forget(leagues.RefreshAsync({}));
        tab->Show();
        Pass(seconds);
    }
    // Leaves the tab and returns to it, which makes it ask the server again. ShowsTab must have
    // run before, since it makes the tab.
    void ComesAgain()
    {
        tab->Hide();
        Pass(0.5);
        ShowsTab();
    }
    PlayTabView& Tab() { return *tab->GetView<PlayTabView>(); }
    void ClosesPopup()
    {
        // A failed assertion leaves only this helper; the test goes on after it.
        ASSERT_TRUE(world.popups.TryCloseActive());
        Pass(0.5);
    }
    // Counts since the start of the test or the last clearing, not since the last call: a second
    // opening gives 2.
    template <class Model>
    static int Visits()
    {
        return int(std::ranges::count_if(Visit::models,
                                         [](const auto& model) { return bool(dynamic_cast<Model*>(model.get())); }));
    }
    // The newest model of all. The cast throws if that is of another type, and the list must not
    // be empty, so tests check Visits first.
    template <class Model>
    static Model& Last()
    {
        return dynamic_cast<Model&>(*Visit::models.back());
    }
    /// "c" is claimed, "d" done, "." still to do.
    static ChainStatus Chain(const char* states, double endsInSeconds = 0)
    {
        // "cd." gives three quests with the codes 0, 1 and 2: the first completed and claimed, the
        // second only completed, the third open. AllClaimed is false then, and true for "ccc".
        ChainStatus chain;
        for (const char* state = states; *state; ++state)
        {
            QuestStatus quest;
            quest.OrderIndex = int(chain.Quests.size());
            quest.QuestCode = QString::number(quest.OrderIndex);
            // A claimed quest passes here too, so it is completed as well.
            if (*state != '.')
                quest.CompletedAt = "before";
            if (*state == 'c')
                quest.ClaimedAt = "before";
            chain.Quests.push_back(quest);
        }
        chain.AllClaimed = std::ranges::all_of(chain.Quests, &QuestStatus::IsClaimed);
        // Zero leaves the end unset, which stands for a chain without a countdown.
        if (endsInSeconds != 0)
            chain.CycleEndsAt = UnixTime::FromUnixMs(UnixTime::NowMs() + qint64(endsInSeconds * 1000));
        return chain;
    }
    void PlaysALeague()
    {
        // This changes only the server; the tab learns of it at the next ShowsTab or ComesAgain.
        server.season = ActiveLeagueStatus{.LeagueCode = "azadegan", .MatchReward = RewardBucket{.Money = 80}};
        // The player's club is the one away. One colour is written with a # and one without, so
        // both forms get read.
        server.match = NextMatch{.Home = {.Name = "خانه", .PrimaryColorHex = "0a7d3c", .Strength = 672},
                                 .Away = {.Name = "ما", .PrimaryColorHex = "#222222"}};
    }

    FakePictures pictures{true};
    MenuServer server;
    FakeClubServer clubServer;
    MemoryPreferences preferences;
    FakeConfig config;
    FakePlatform platform;
    Stores stores;
    NoOtherApps apps;
    ClubProfileStateUpdater club;
    // The services hold on to what is declared above them, so the server and the logger have to
    // come first.
    LeagueService leagues{server, world.logger};
    Payments payments;
    LuckyBoxService boxes{server, world.logger};
    LuckyBoxAutoOpenQueue autoOpen;
    LuckyBoxOffers offers{boxes};
    FeedbackService feedback{server, config.service, preferences, world.logger};
    StoreReviewLauncher review{stores, apps, platform, world.logger};
    MainMenuNavigator navigator;
    ClubService clubs{clubServer, world.logger};
    OwnedCardService ownedCards{clubServer};
    PlayerCardService playerCards{clubServer, world.logger};
    SquadSnapshotService snapshots{clubs, ownedCards, playerCards, world.logger};
    NewPlayersNotifier newPlayers{snapshots, world.logger};
    SquadUpgradesNotifier upgrades{snapshots, world.logger};
    QuestsService quests{server, payments.facts};
    RewardItems items;
    LuckyBoxArt boxArt;
    CurrencyCatalog currencies;
    DailyLoginService logins{server, payments.facts};
    ClubPhoneReminder reminder{preferences, world.logger};
    // Declared last and so destroyed first, while the services that it uses still exist.
    std::unique_ptr<PresenterBase> tab;
};
}

TEST_F(PlayTabTest, BadgesSayWhatCanBeTaken)
{
    config.Set(R"({"feedback":{"feedback_settings":{"enabled":true,"cooldownSeconds":600,"maxCount":9}}})");
    server.calendar.Visible = server.calendar.HasClaimable = true;
    // Marks the calendar of day 0 as already opened, so it does not come up over the badges.
    preferences.SetString(DailyLoginAutoOpenGate::PREFS_KEY, "daily_login@0");
    server.chains["daily"] = Chain("cc...", 3600);
    // The 5 hours on top keep the seconds that ShowsTab lets pass from turning two whole days into
    // one.
    server.chains["monthly"] = Chain("cd.", 2 * 24 * 3600 + 5 * 3600);
    server.chains["onboarding"] = Chain("cdd.");
    ShowsTab();
    // Two quests of five are done. The chain of the first steps has two prizes to take, so its
    // badge names the prize instead of a count.
    EXPECT_EQ(Tab().dailyRewardBadge->PillText(), Isolate("2/5"));
    EXPECT_EQ(Tab().onboardingBadge->PillText(), QuestChainBadge::PRIZE);
    EXPECT_TRUE(Tab().monthlyQuestsBadge->IsClaimReady());
    EXPECT_EQ(Tab().monthlyQuestsBadge->property("remainingValue"), "2");
    EXPECT_EQ(Tab().monthlyQuestsBadge->property("remainingUnit"), QStringLiteral("روز مانده"));
    Save("play-badges");
    SaveShortAndLong("play-badges");

    server.chains["onboarding"] = Chain("cccc");
    // Also all claimed, but unlike the first steps this badge has to stay.
    server.chains["monthly"] = Chain("ccc");
    server.calendar.Visible = false;
    ComesAgain();
    EXPECT_FALSE(Tab().onboardingBadge->IsActive()) << "the first steps are done for good";
    EXPECT_FALSE(Tab().dailyLoginBadge->IsActive());
    EXPECT_TRUE(Tab().monthlyQuestsBadge->IsActive());
    EXPECT_FALSE(Tab().monthlyQuestsBadge->remainingRoot->IsActive()) << "without an end nothing counts down";
    Tap(Tab().monthlyQuestsBadge->button);
    // No time passes between the two taps, so the second comes before the popup has opened.
    Tap(Tab().monthlyQuestsBadge->button);
    Pass(0.5);
    EXPECT_EQ(Visits<MonthlyQuestsPopupDataModel>(), 1) << "a fast finger opens it once";
    // Taken while the popup is open, so the difference is what its closing alone asks for.
    const int asked = server.asked["monthly"];
    ClosesPopup();
    EXPECT_EQ(server.asked["monthly"], asked + 1) << "what was claimed there shows here";
}

TEST_F(PlayTabTest, ACycleThatHasEndedIsAskedForUntilTheNextIsThere)
{
    PlaysALeague();
    // Both cycles end after the tab has opened, which takes 1.5 s, and within the 10 s that
    // follow.
    server.chains["monthly"] = Chain("c..", 5);
    server.chains["daily_match"] = Chain("c..", 5);
    ShowsTab();
    // The opening has asked already; from here on only the questions after the end count.
    for (const char* chain : {"monthly", "daily_match"})
        server.asked[chain] = 0;
    // The answer is still the old chain with its end in the past. One question in this time shows
    // that the tab waits between tries and does not ask at every frame.
    world.frames.Advance(10);
    EXPECT_EQ(server.asked["monthly"], 1) << "the server is a little late";
    EXPECT_EQ(server.asked["daily_match"], 1);
    server.chains["monthly"] = Chain("...", 30 * 24 * 3600);
    server.chains["daily_match"] = Chain("...", 24 * 3600);
    // The next try finds the new cycle. The two minutes after it must bring no further question,
    // for its end is far away.
    world.frames.Advance(30);
    EXPECT_EQ(server.asked["monthly"], 2);
    EXPECT_EQ(server.asked["daily_match"], 2);
    world.frames.Advance(120);
    EXPECT_EQ(server.asked["monthly"], 2);
    EXPECT_EQ(server.asked["daily_match"], 2);
}

TEST_F(PlayTabTest, ANewDayIsAskedForUntilItsCalendarIsThere)
{
    // The new day begins 5 s from now, but the server keeps giving the old calendar until its time
    // is moved on below.
    server.calendar.RefreshAt = now / 1000 + 5;
    ShowsTab();
    server.asked["calendar"] = 0;
    world.frames.Advance(10);
    EXPECT_EQ(server.asked["calendar"], 1) << "the server is a little late";
    server.calendar.RefreshAt += 24 * 3600;
    // The second question gets a calendar that holds for another day, so it has to be the last
    // one.
    world.frames.Advance(120);
    EXPECT_EQ(server.asked["calendar"], 2);
}

TEST_F(PlayTabTest, APhoneThatSleptOverMidnightShowsTheNewDayWhenItWakes)
{
    PlaysALeague();
    // Six hours of the sleep lie behind this end, yet the frames that are counted add up to a few
    // seconds. Only a look at the wall clock can notice it.
    server.chains["daily_match"] = Chain("c..", 2 * 3600);
    server.calendar.RefreshAt = now / 1000 + 2 * 3600;
    ShowsTab();
    server.asked["daily_match"] = server.asked["calendar"] = 0;
    world.frames.SetWallTime(now + 8 * 3600 * 1000); // No frame has passed.
    world.frames.Advance(2);
    EXPECT_EQ(server.asked["daily_match"], 1);
    EXPECT_EQ(server.asked["calendar"], 1);
}

TEST_F(PlayTabTest, TheCalendarOpensByItselfOnceADay)
{
    server.calendar.Visible = true;
    server.calendar.DayKey = 20'000;
    // Any open popup will do; it holds the calendar back.
    Forget(world.popups.ShowAsync(ConfirmPopupBuilder().AsInfo("باشه", {}).Build()));
    Pass(0.5);
    ShowsTab();
    EXPECT_EQ(Visits<DailyLoginPopupDataModel>(), 0) << "something else is being said";
    ClosesPopup();
    // The calendar comes now, so the day was not written down as greeted when the popup stood in
    // its way.
    ComesAgain();
    EXPECT_EQ(Visits<DailyLoginPopupDataModel>(), 1);
    ClosesPopup();
    ComesAgain();
    EXPECT_EQ(Visits<DailyLoginPopupDataModel>(), 1);
    // The day key decides, not the time that has passed: 20'001 is a new day, and the preference
    // keeps it.
    ++server.calendar.DayKey;
    ComesAgain();
    EXPECT_EQ(Visits<DailyLoginPopupDataModel>(), 2);
    EXPECT_EQ(preferences.GetString(DailyLoginAutoOpenGate::PREFS_KEY), "daily_login@20001");
}

TEST_F(PlayTabTest, ACalendarThatMadeWayForAChestComesBack)
{
    server.calendar.Visible = true;
    ShowsTab();
    ASSERT_EQ(Visits<DailyLoginPopupDataModel>(), 1);
    server.boxes.Boxes = {{.Id = 7}};
    // A real calendar would set this itself when it closes for a chest; Visit does not, so the
    // test does.
    Last<DailyLoginPopupDataModel>().ClosedForLuckyBox = true;
    autoOpen.Request();
    // Two requests must still open a single page.
    autoOpen.Request();
    ClosesPopup();
    ASSERT_EQ(Visits<LuckyBoxOpenPageDataModel>(), 1);
    EXPECT_EQ(Last<LuckyBoxOpenPageDataModel>().Box.Id, 7);

    // With the chest gone nothing stands before the calendar. Its day is already written down, so
    // only the flag can bring it back.
    server.boxes.Boxes.clear();
    world.pages.GoBack();
    ComesAgain();
    EXPECT_EQ(Visits<DailyLoginPopupDataModel>(), 2);
    ClosesPopup();
    ComesAgain();
    EXPECT_EQ(Visits<DailyLoginPopupDataModel>(), 2) << "once";
}

TEST_F(PlayTabTest, TodaysPrizesGiveWayToWhatEveryMatchBrings)
{
    PlaysALeague();
    ChainStatus chain = Chain("ccc", 3600);
    // The chest wins over the coins beside it in the same prize, as the pack does in the next one.
    chain.Quests[0].RewardBucket = {.Coin = 10, .LuckyBoxes = {{2, 1}}};
    chain.Quests[1].RewardBucket = {.Coin = 10, .Pack = "PKG_RWD_1", .PackImageUrl = ":/prizes/pack.svg"};
    chain.Quests[2].RewardBucket = {.Token = 5};
    // The order index moves along with the quest, so the server's list now runs 2, 1, 0. The strip
    // has to sort: the chest, of index 0, is expected in the first cell.
    std::swap(chain.Quests[0], chain.Quests[2]);
    server.chains["daily_match"] = chain;
    server.boxes.Boxes = {{.Id = 7}};
    Visit::models.clear();
    ShowsTab();
    DailyMatchRewardStrip& strip = *Tab().activeSection->rewardStrip;
    std::vector<DailyMatchRewardCell*> cells;
    // The container may hold other items than cells, so those are passed over.
    for (QQuickItem* item : strip.cellContainer->childItems())
        if (auto* cell = qobject_cast<DailyMatchRewardCell*>(item))
            cells.push_back(cell);
    ASSERT_EQ(cells.size(), 3U);
    EXPECT_TRUE(cells[0]->chestImage->IsActive()) << "the rarest thing speaks for a prize";
    EXPECT_TRUE(cells[1]->packImage->IsActive() && !cells[1]->starsRow->IsActive());
    EXPECT_TRUE(cells[1]->divider->IsActive() && !cells[2]->divider->IsActive());
    EXPECT_TRUE(strip.panel->IsActive()) << "a chest still waits";
    // The quests were all claimed before; the waiting chest alone kept the panel. Without it the
    // bubble shows the money that a match brings, 80 here.
    server.boxes.Boxes.clear();
    Forget(boxes.RefreshAsync({}));
    Pass(0.3);
    EXPECT_TRUE(strip.rewardBubble->IsActive() && !strip.panel->IsActive());
    EXPECT_EQ(strip.rewardBubbleIcon->Source(), currencies.TryGet(CurrencyKey::Money)->Icon);
    Save("play-all-claimed");
}

TEST_F(PlayTabTest, EachStateOfTheLeagueHasItsOwnWayOn)
{
    ShowsTab();
    Save("play-no-league");
    Tap(Tab().noLeagueSection->selectLeagueButton);
    Pass(0.3);
    EXPECT_EQ(Visits<LeaguePageDataModel>(), 1);
    // Leaves the page, so that the tab is in front again for the next state.
    world.pages.GoBack();

    PlaysALeague();
    club.SetTeamColorHex("1e5ad9");
    ComesAgain();
    Save("play-season");
    SaveShortAndLong("play-season");
    Tap(Tab().activeSection->view->nextMatchButton);
    Pass(0.3);
    ASSERT_EQ(Visits<NextMatchPageDataModel>(), 1);
    // The opponent is at home, so 0a7d3c from the server is the home colour. The away colour is
    // the club's own 1e5ad9, not the #222222 that the server sent for it.
    EXPECT_EQ(Last<NextMatchPageDataModel>().HomeColor, QColor(0x0a, 0x7d, 0x3c)) << "he plays away";
    EXPECT_EQ(Last<NextMatchPageDataModel>().AwayColor, QColor(0x1e, 0x5a, 0xd9));

    // The season goes on without a next match: the section stays, but its button must not work.
    server.match.reset();
    ComesAgain();
    Save("play-no-match");
    EXPECT_FALSE(Tab().activeSection->view->nextMatchButton->IsInteractable());
    // Declared before the subscription that writes to it, so it outlives it. No menu page is there
    // to change the tab; the request itself is what counts.
    std::optional<MainMenuTab> asked;
    const Subscription listening =
        navigator.TabRequested.Subscribe([&](MainMenuTab wanted, const auto&) { asked = wanted; });
    Tap(Tab().manageLineupCard->button);
    EXPECT_EQ(asked, MainMenuTab::Squad);

    server.season->Status = LeagueStatus::Finished;
    ComesAgain();
    Save("play-finished");
    SaveShortAndLong("play-finished");
    Tap(Tab().finishedSection->resultButton);
    Pass(0.3);
    ASSERT_EQ(Visits<LeagueOverviewPageDataModel>(), 1);
    EXPECT_FALSE(Last<LeagueOverviewPageDataModel>().AutoScrollToRelevant);
}

TEST_F(PlayTabTest, ANextMatchThatGotLostIsAskedForUntilItComes)
{
    PlaysALeague();
    // Half a second is too short to get past three failures, and ten more seconds must be enough
    // for the fourth question.
    server.lost = 3;
    ShowsTab(0.5);
    EXPECT_FALSE(Tab().activeSection->view->HasOpponent());
    Pass(10);
    EXPECT_TRUE(Tab().activeSection->view->HasOpponent());
    Tap(Tab().activeSection->view->nextMatchButton);
    Pass(0.3);
    EXPECT_EQ(Visits<NextMatchPageDataModel>(), 1);
}

TEST_F(PlayTabTest, QuestsAndCalendarThatGotLostAreAskedForUntilTheyCome)
{
    PlaysALeague();
    server.chains["daily"] = Chain("cc...", 3600);
    server.chains["monthly"] = Chain("cd.", 24 * 3600);
    server.chains["daily_match"] = Chain("c..", 3600);
    server.calendar.Visible = true;
    server.isDeaf = true;
    // Long enough for more than a first try, and all of them fail.
    ShowsTab(20);
    // The content of the strip and not the strip itself, since it is what hides while the quests
    // are unknown.
    const VisualElement* const strip = Tab().activeSection->rewardStrip->content;
    // Looks anew at each call, in the order daily quests, monthly quests, strip, calendar.
    const auto areThere = [&] {
        return std::vector<bool>{Tab().dailyRewardBadge->IsActive(), Tab().monthlyQuestsBadge->IsActive(),
                                 strip->IsActive(), Tab().dailyLoginBadge->IsActive()};
    };
    EXPECT_EQ(areThere(), std::vector<bool>(4, false));
    server.isDeaf = false;
    Pass(40);
    EXPECT_EQ(areThere(), std::vector<bool>(4, true));
    EXPECT_EQ(Visits<DailyLoginPopupDataModel>(), 1) << "today's greeting comes late, and once";
    ClosesPopup();

    // A failure after good answers must not take away what is shown already.
    server.isDeaf = true;
    ComesAgain();
    EXPECT_EQ(areThere(), std::vector<bool>(4, true)) << "what is known stays";
}

TEST_F(PlayTabTest, TheClubRemindsOfItsMissingPhoneOnceADay)
{
    // The club tab takes the place of the play tab here, so ShowsTab, which would keep it, is not
    // used.
    tab = world.factory.CreateTab(QString::fromLatin1(ClubTabPresenter::ADDRESS), &world.pageLayer);
    // One visit. It hides first, so each call counts as a new opening.
    const auto comes = [this] {
        tab->Hide();
        tab->Show();
        Pass(0.3);
    };
    const VisualElement* dot =
        tab->GetView<ClubTabView>()->managementTile->property("notifDot").value<VisualElement*>();
    comes();
    EXPECT_TRUE(dot->IsActive());
    Save("club-tab");
    SaveShortAndLong("club-tab");
    club.SetMobileNumber("+989123456789");
    EXPECT_FALSE(dot->IsActive());
    // Taking the number away again brings the mark back at once, without a new visit.
    club.SetMobileNumber({});
    EXPECT_TRUE(dot->IsActive()) << "it is still today's first visit";
    // The number is still missing, but this is the second visit of the same day.
    comes();
    EXPECT_FALSE(dot->IsActive());
    auto* plan = tab->GetView<ClubTabView>()->comingSoonBoard->findChild<ClubFacilityTile*>();
    // A tile for something that is not there yet answers with a message.
    Tap(plan);
    Pass(0.3);
    EXPECT_EQ(Find<ToastPopupView>()->messageText->Text(), ClubTabPresenter::COMING_SOON_MESSAGE);
}
