/*
 * Drives the quest popups and the login calendar from taps on their views down to a server that
 * lives in memory. A test first writes a chain or a calendar into that server, opens a popup on
 * it, and then alternates taps with stretches of passed time. Successful claims change the
 * server's own data, so a later fetch agrees with what was paid. Whatever steers a claim, such as
 * a hold or a refusal, has to be set before the tap that starts it. Results are read from the
 * views, the server's call list and the witness that collects toasts and reward lines.
 */
#include "engine/text/Isolate.h"
#include "foundation/time/UnixTime.h"
#include "tests/support/FakeMarket.h"
#include "tests/support/FakePictures.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"
#include "ui/rewards/login/DailyLoginPopup.h"
#include "ui/rewards/quests/MonthlyQuestsPopup.h"
#include "ui/rewards/quests/OnboardingMissionRow.h"

namespace {
constexpr qint64 now = 1'800'000'000'000;

/// Chains and calendars that a test writes itself. A claim marks what it pays out as taken.
struct RewardServer : IQuestsApi, IDailyLoginApi
{
    // Answers a fetch of whatever type is asked for; the type goes into the call list and nowhere
    // else. A test therefore writes one chain and chooses the popup by the model it opens.
    ChainStatus chain;
    DailyLoginStatus calendar;
    // Paid by both kinds of claim, whatever the quest or the day itself promises. A test that
    // expects 100 coins of money in the lines has to write the 100 here too.
    RewardBucket granted;
    QStringList calls;
    // Stays until a test resets it, so repeated claims fail as well. A refused claim leaves the
    // chain and the calendar as they were.
    std::optional<GameServerError> refusal;
    bool isLineDown = false;                   // Chains do not come.
    std::unique_ptr<CompletionSource<>> holds; // While there is one, claims wait for it.

    Task<Result<ChainStatus>> GetChain(QString type, CancellationToken) override
    {
        // Noted before the line is looked at, so a fetch that fails is counted too.
        calls << "get " + type;
        if (isLineDown)
            return Done(
                Result<ChainStatus>::Fail(GameServerError("client.no_internet", GameServerError::CODE_NETWORK)));
        return Done(Result<ChainStatus>::Ok(chain));
    }
    Task<Result<ClaimResponse>> Claim(QString code, std::optional<QString> period, CancellationToken) override
    {
        // A claim without a period is noted with a dash: "claim open today" against "claim win -".
        calls << "claim " + code + ' ' + period.value_or("-");
        if (holds)
            co_await holds->Task();
        if (refusal)
            co_return Result<ClaimResponse>::Fail(*refusal);
        // Comes after the hold and the refusal, so a chain fetched while a claim waits still shows
        // the quest as unclaimed. A code that is not in the chain changes nothing and still gets a
        // successful answer.
        for (QuestStatus& quest : chain.Quests)
            if (quest.QuestCode == code)
                quest.ClaimedAt = "now";
        co_return Result<ClaimResponse>::Ok({code, "now", granted, {}});
    }
    Task<Result<DailyLoginStatus>> GetStatus(CancellationToken) override
    {
        calls << "calendar";
        return Done(Result<DailyLoginStatus>::Ok(calendar));
    }
    Task<Result<DailyLoginClaimResult>> Claim(int day, DailyLoginRewardKind kind, CancellationToken) override
    {
        // The kind is written as its number, so "take 2 1" is the ad present of day 2.
        calls << QStringLiteral("take %1 %2").arg(day).arg(int(kind));
        if (holds)
            co_await holds->Task();
        if (refusal)
            co_return Result<DailyLoginClaimResult>::Fail(*refusal);
        // Days count from 1 and the list from 0. A day outside the filled calendar makes at()
        // throw, so FillCalendar has to come before a claim.
        DailyLoginDay& taken = calendar.Days.at(std::size_t(day - 1));
        (kind == DailyLoginRewardKind::Ad ? taken.Ad : taken.Free).State = "claimed";
        // The answer carries the calendar as it stands after the claim, with the taken present
        // already marked.
        co_return Result<DailyLoginClaimResult>::Ok({granted, calendar});
    }
};

// Answers at once with empty assignments, so the energy experiment that RewardEffects needs can be
// built without a test having to write anything.
struct NoExperiments : IExperimentsApi
{
    Task<Result<ExperimentAssignments>> GetAssignments(CancellationToken) override
    {
        return Done(Result<ExperimentAssignments>::Ok({}));
    }
};
struct NoBoxes : ILuckyBoxApi
{
    Task<Result<LuckyBoxList>> List(CancellationToken) override { return Done(Result<LuckyBoxList>::Ok({})); }
    Task<Result<LuckyBoxClaimResult>> Claim(qint64, CancellationToken) override
    {
        return Done(Result<LuckyBoxClaimResult>::Ok({}));
    }
};

struct RewardsPopupsTest : testing::Test, ScreenStage
{
    RewardsPopupsTest()
    {
        // Sets the clock before the bindings are installed and a page is shown, so nothing built
        // here starts from another time.
        world.frames.SetWallTime(now);
        // The market is built from wallet, shop and packs alone, so the refresh of the lucky boxes
        // has to be tied to its fact here.
        market.facts.Keep(Fact::LuckyBoxes, boxes, &LuckyBoxService::RefreshAsync);
        Container& c = world.container;
        c.Instance(quests);
        c.Instance(logins);
        c.Instance(market.paid);
        c.Instance(effects);
        c.Instance(claims);
        c.Instance(catalog);
        c.Instance(boxArt);
        c.Instance<ICurrencyHeaderForeground>(world.headerForeground);
        c.Instance<ICurrencyVisibility>(world.currencies);
        c.Instance<IToastService>(witness);
        c.Instance<IRestLogger>(world.logger);
        ScreensInstaller::InstallBindings(c);
        ShowSomePage();
    }
    // Does not wait for the task of ShowAsync but lets 0.8 seconds pass, which tests with a
    // countdown must reckon with. A view that is not found fails the expectation without ending
    // the test, and null goes back to the caller.
    template <class View, class Model>
    View* Open(std::shared_ptr<Model> model)
    {
        Forget(world.popups.ShowAsync(model));
        Pass(0.8);
        View* view = Find<View>();
        EXPECT_TRUE(view);
        return view;
    }
    // Completion follows from the numbers: 52 of 50 is completed, 0 of 2 is not. The claimed mark
    // is set apart from them. The order index is the place at which the quest was added, counted
    // from 1, and it stays with the quest when a test reorders the chain afterwards.
    void AddQuest(const char* code, const char* title, const char* description, int progress, int target,
                  RewardBucket reward, bool isClaimed = false)
    {
        QuestStatus quest;
        quest.QuestCode = code;
        quest.Title = title;
        quest.Description = description;
        quest.ProgressCount = progress;
        quest.TargetCount = target;
        quest.OrderIndex = int(server.chain.Quests.size()) + 1;
        quest.RewardBucket = std::move(reward);
        quest.PeriodKey = "today";
        if (progress >= target)
            quest.CompletedAt = "before";
        if (isClaimed)
            quest.ClaimedAt = "before";
        server.chain.Quests.push_back(quest);
    }
    static QString TimeLeft(const QuestsPopupView& view)
    {
        return view.property("remainingTimeText").value<TextElement*>()->Text();
    }
    void EndCycleIn(int seconds)
    {
        // The long long factor makes the product 64 bits wide. Twelve days are 1,036,800,000
        // milliseconds and would fit an int, but twenty-five days would not.
        server.chain.CycleEndsAt = UnixTime::FromUnixMs(UnixTime::NowMs() + seconds * 1000LL);
    }
    // Appends seven days to whatever the calendar holds. A test that fills it a second time has to
    // empty it first, or the old days stay in front.
    void FillCalendar(int today)
    {
        server.calendar.Visible = true;
        server.calendar.CurrentDay = today;
        const RewardBucket free[] = {{.Pack = "PKG_RWD_1", .PackImageUrl = ":/prizes/pack.svg"},
                                     {.Money = 200, .HealthPoint = 5},
                                     {.LuckyBoxes = {{2, 1}}},
                                     {.Pack = "PKG_RWD_1", .PackImageUrl = ":/prizes/pack.svg"},
                                     {.Token = 25},
                                     {.LuckyBoxes = {{4, 1}}},
                                     {.Pack = "PKG_RWD_3", .PackImageUrl = ":/prizes/pack.svg"}};
        for (int day = 1; day <= 7; ++day)
        {
            // For today = 2 this gives day 1 "claimed", day 2 "claimable" and days 3 to 7
            // "locked".
            const char* const state = day == today ? "claimable" : day < today ? "claimed" : "locked";
            // The ad present is 5 coins, and 15 on the seventh day. That of day 1 is forfeited
            // whatever today is, which gives the tests a missed present to look at.
            server.calendar.Days.push_back({day,
                                            {free[day - 1], state},
                                            {RewardBucket{.Coin = day == 7 ? 15 : 5}, day == 1 ? "forfeited" : state}});
        }
    }

    // Members are built from top to bottom and destroyed the other way round. The services hold on
    // to the fakes and to one another, so a new member belongs below whatever its constructor is
    // given.
    FakePictures pictures{true};
    RewardServer server;
    FakeShopServer shopServer;
    PurchaseWitness witness;
    WalletService wallet{shopServer, world.logger};
    ShopService shop{shopServer, world.logger};
    PacksService packs{shopServer, world.logger};
    NoBoxes boxesApi;
    LuckyBoxService boxes{boxesApi, world.logger};
    LuckyBoxAutoOpenQueue autoOpen;
    FreshMarket market{wallet, shop, packs};
    NoExperiments experimentsApi;
    ExperimentsService experiments{experimentsApi, world.logger};
    EnergyStaminaExperiment experiment{experiments, world.logger};
    RewardItems items;
    RewardEffects effects{witness, witness, market.facts, autoOpen, experiment, items, world.logger};
    CurrencyCatalog catalog;
    LuckyBoxArt boxArt;
    QuestsService quests{server, market.facts};
    DailyLoginService logins{server, market.facts};
    FakeAdverts adverts;
    VideoAdRewardHandler handler{adverts, adverts, adverts.preferences, adverts.sessions};
    RewardedAdWatcher watcher{handler, witness, world.audio, world.sounds, world.logger};
    // Takes the watcher by pointer and the others as they are; the watcher above is what leads an
    // ad present through FakeAdverts before the server is asked.
    DailyLoginClaims claims{{logins, &watcher, market.paid, effects, world.logger}};
};
}

TEST_F(RewardsPopupsTest, AFinishedQuestIsPaidOutAndFoldsUp)
{
    AddQuest("play", "دو بازی کن", "هر بازی لیگ حساب می‌شود، چه ببری چه ببازی.", 2, 2,
             {.Coin = 10}, true);
    AddQuest("open", "یک بسته باز کن", "هر بسته‌ای که داری یا می‌خری.", 1, 1, {.Money = 100});
    AddQuest("goals", "سه گل بزن", "گل‌های همهٔ بازی‌های امروز حساب می‌شود.", 1, 3,
             {.Token = 5});
    // The spare 20 seconds keep the display within the minute 05:41 while the popup opens, and the
    // seconds are left out of the comparison.
    EndCycleIn(5 * 3600 + 41 * 60 + 20);
    server.granted = {.Money = 100};
    auto* view = Open<QuestsPopupView>(std::make_shared<DailyRewardPopupDataModel>());
    ASSERT_EQ(view->Rows().size(), 3U);
    EXPECT_TRUE(world.headerForeground.IsForeground());
    EXPECT_TRUE(TimeLeft(*view).startsWith("05:41:"));
    // The cast is unchecked and holds because the daily popup builds its rows from this type. Row
    // 1 is the quest that is completed but not yet claimed.
    auto* open = static_cast<OnboardingMissionRow*>(view->Rows()[1]);
    EXPECT_EQ(open->rewardLabel->Text(), OnboardingMissionRow::CLAIM_LABEL);
    EXPECT_FALSE(open->progressText->IsActive()) << "one of one says nothing";
    Save("rewards-daily");
    SaveShortAndLong("rewards-daily");

    // Keeps the first claim on its way, so the second tap falls into the time in which a double
    // claim could be sent.
    server.holds = std::make_unique<CompletionSource<>>();
    Tap(open->rewardButton);
    Pass(0.1);
    Tap(open->rewardButton);
    EXPECT_EQ(server.calls, (QStringList{"get daily", "claim open today"})) << "two taps are one";
    EXPECT_FALSE(open->rewardButton->IsInteractable());
    server.holds->TryComplete();
    // The waiting claim has been released by now; without the source, later claims would go
    // straight through.
    server.holds.reset();
    Pass(0.4);
    // A line names the amount, then where it came from and the code of the quest. A single line
    // also shows that the reward was counted once.
    EXPECT_EQ(witness.lines, QStringList("source 100 quest open"));
    EXPECT_TRUE(open->IsClaimed());
    EXPECT_TRUE(open->claimedMarker->IsActive() && !open->rewardButton->IsActive() &&
                !open->descriptionText->IsActive());
    Save("rewards-daily-claimed");
}

TEST_F(RewardsPopupsTest, AQuestHasItsHeightAtOnceAndMovesOnlyWhenItWasSeenBefore)
{
    AddQuest("open", "یک بسته باز کن", "", 1, 1, {.Money = 100});
    auto* view = Open<QuestsPopupView>(std::make_shared<DailyRewardPopupDataModel>());
    QuestElement* row = view->Rows()[0];
    QuestStatus quest = row->Quest();
    // Binds a changed copy of the quest and compares heights before a frame can run. True means
    // that the row jumped to its wanted height, false that it is still moving there. The
    // comparison is exact, so the smallest remaining distance counts as moving.
    const auto shows = [&](std::optional<QString> completed) {
        quest.CompletedAt = std::move(completed);
        row->Bind(quest, {catalog, boxArt});
        return row->height() == row->property("wanted").toDouble();
    };
    EXPECT_FALSE(shows({})) << "he sees it fold up";
    // Switching the row off and on makes the next binding count as a first one, which is why it
    // jumps.
    row->SetActive(false);
    row->SetActive(true);
    EXPECT_TRUE(shows("now"));
    EXPECT_FALSE(shows({}));
}

TEST_F(RewardsPopupsTest, AChainIsFetchedAgainWhenItEnds)
{
    AddQuest("play", "دو بازی کن", "", 0, 2, {.Coin = 10});
    EndCycleIn(3);
    auto* view = Open<QuestsPopupView>(std::make_shared<DailyRewardPopupDataModel>());
    // The first fetch is already done, so this is what the second one finds. With the end removed
    // as well, the popup has no further moment to wait for.
    server.chain.Quests.clear();
    server.chain.CycleEndsAt.reset();
    // With the 0.8 seconds of opening this makes 3.3, just past the end at 3. Exactly two fetches
    // show that the end is acted upon once.
    Pass(2.5);
    EXPECT_EQ(server.calls, (QStringList{"get daily", "get daily"}));
    EXPECT_TRUE(view->Rows().empty());
    EXPECT_FALSE(view->IsTimed());
}

TEST_F(RewardsPopupsTest, ARewardThatComesAfterThePopupHasClosedIsStillCounted)
{
    AddQuest("open", "یک بسته باز کن", "", 1, 1, {.Money = 100});
    server.granted = {.Money = 100, .LuckyBoxes = {{2, 1}}};
    auto* view = Open<QuestsPopupView>(std::make_shared<DailyRewardPopupDataModel>());
    // Set after the popup has loaded and before the tap, so the claim is still waiting when the
    // popup closes.
    server.holds = std::make_unique<CompletionSource<>>();
    Tap(static_cast<OnboardingMissionRow*>(view->Rows()[0])->rewardButton);
    Tap(view->backButton);
    Pass(0.6);
    ASSERT_FALSE(world.popups.HasActivePopup());
    int opened = 0;
    const Subscription listening = autoOpen.Requested.Subscribe([&] { ++opened; });
    // Opening may have asked for the wallet already. After clearing, a "wallet" in the list can
    // only come from the reward.
    shopServer.calls.clear();
    server.holds->TryComplete();
    Pass(0.3);
    EXPECT_EQ(witness.lines, QStringList("source 100 quest open"));
    EXPECT_TRUE(shopServer.calls.contains("wallet"));
    EXPECT_EQ(opened, 1) << "its chest opens by itself";
}

TEST_F(RewardsPopupsTest, AQuestThatWasPaidOutUnheardFoldsUpOnceItsChainComes)
{
    AddQuest("open", "یک بسته باز کن", "", 1, 1, {.Money = 100});
    auto* view = Open<QuestsPopupView>(std::make_shared<DailyRewardPopupDataModel>());
    auto* row = static_cast<OnboardingMissionRow*>(view->Rows()[0]);
    server.refusal = GameServerError("client.no_internet", GameServerError::CODE_NETWORK);
    // With the line down, the fetch that follows a failed claim fails too, so the row cannot learn
    // anything yet and stays claimable.
    server.isLineDown = true;
    Tap(row->rewardButton);
    Pass(0.3);
    EXPECT_TRUE(row->IsClaimable());
    EXPECT_EQ(witness.toasts, QStringList()) << "the road has told it";
    server.chain.Quests[0].ClaimedAt = "now";
    server.isLineDown = false;
    // The refusal is still in force, so a repeated claim could not have succeeded. The row folds
    // up because the popup fetches the chain again by itself within these five seconds.
    Pass(5);
    EXPECT_TRUE(row->IsClaimed());

    // The same for who has closed the popup and opened it again before the server knew of his claim.
    server.refusal.reset();
    server.chain.Quests[0].ClaimedAt.reset();
    Tap(view->backButton);
    Pass(0.6);
    view = Open<QuestsPopupView>(std::make_shared<DailyRewardPopupDataModel>());
    server.holds = std::make_unique<CompletionSource<>>();
    Tap(static_cast<OnboardingMissionRow*>(view->Rows()[0])->rewardButton);
    Tap(view->backButton);
    Pass(0.6);
    // This chain is fetched while the claim of the closed popup still waits, so it arrives
    // unclaimed. Releasing the claim must then reach the view that is open now.
    view = Open<QuestsPopupView>(std::make_shared<DailyRewardPopupDataModel>());
    EXPECT_TRUE(view->Rows()[0]->IsClaimable());
    server.holds->TryComplete();
    Pass(0.3);
    EXPECT_TRUE(view->Rows()[0]->IsClaimed());
}

TEST_F(RewardsPopupsTest, TheMonthsQuestsGrowTowardsTheirPacks)
{
    const auto pack = [] { return RewardBucket{.Pack = "PKG_QST_1", .PackImageUrl = ":/prizes/pack.svg"}; };
    AddQuest("30", "30 بسته باز کن", "", 30, 30, pack(), true);
    AddQuest("50", "50 بسته باز کن", "", 52, 50, pack());
    AddQuest("100", "100 بسته باز کن", "", 0, 100, pack());
    // The chain arrives as 100, 50, 30 while the order indexes remain 3, 2, 1. The cards below are
    // read as 30, 50, 100, so they must follow the index and not the order of arrival.
    std::swap(server.chain.Quests[0], server.chain.Quests[2]);
    // Five seconds more than twelve days, so that opening the popup does not bring the display
    // down to eleven.
    EndCycleIn(12 * 24 * 3600 + 5);
    auto* view = Open<QuestsPopupView>(std::make_shared<MonthlyQuestsPopupDataModel>());
    EXPECT_EQ(TimeLeft(*view), "12 روز");
    std::vector<MonthlyQuestCardElement*> cards;
    for (QuestElement* row : view->Rows())
        cards.push_back(static_cast<MonthlyQuestCardElement*>(row));
    // Progress was 52, and both the text and the bar stop at the target.
    EXPECT_EQ(cards[1]->progressText->Text(), Isolate("50/50"));
    EXPECT_EQ(cards[1]->Fill(), 1);
    EXPECT_NEAR(cards[2]->Fill(), 0.05102041, 1e-7) << "an empty bar still shows where it grows from";
    EXPECT_TRUE(cards[0]->claimedBadge->IsActive() && !cards[0]->claimButton->IsActive());
    EXPECT_TRUE(cards[1]->claimButton->IsInteractable() && !cards[2]->claimButton->IsInteractable());
    Save("rewards-month");
    SaveShortAndLong("rewards-month");

    // Unlike a lost connection, a refusal by the server is told in a toast. The chain is then
    // fetched again, and as it has not changed, the button can be tapped once more.
    server.refusal = GameServerError("quests.expired", "CONFLICT");
    Tap(cards[1]->claimButton);
    Pass(0.2);
    EXPECT_EQ(witness.toasts, QStringList("مهلت دریافت این جایزه تمام شده است."));
    EXPECT_EQ(server.calls.last(), "get monthly");
    EXPECT_TRUE(cards[1]->claimButton->IsInteractable());

    Tap(view->backButton);
    Pass(0.6);
    server.chain.Quests.clear();
    // Shown directly and not through Open, which would count the absent view as a failure.
    Forget(world.popups.ShowAsync(std::make_shared<MonthlyQuestsPopupDataModel>()));
    Pass(1);
    EXPECT_FALSE(world.popups.HasActivePopup()) << "there is nothing to show";
}

TEST_F(RewardsPopupsTest, TheFirstStepsShowTheBalancesThatTheyFill)
{
    AddQuest("join", "وارد یک لیگ شو", "از صفحهٔ بازی، لیگت را انتخاب کن.", 1, 1, {.Coin = 20}, true);
    AddQuest("win", "اولین بردت را بگیر", "ترکیبت را بچین و حریف بعدی را ببر.", 1, 1, {.Coin = 30});
    AddQuest("three", "سه بازی را ببر", "هر برد در لیگ یک قدم است.", 1, 3,
             {.Coin = 100, .Pack = "PKG_RWD_1", .PackImageUrl = ":/prizes/pack.svg"});
    // The quest promises coins alone. The money on top shows that the header adds a balance once a
    // claim has paid into it.
    server.granted = {.Coin = 30, .Money = 50};
    // What the header showed before. The popup puts the currencies of its quests in its place and
    // must bring this set back when it closes.
    world.currencies.Set({"energy", "token"});
    auto* view = Open<QuestsPopupView>(std::make_shared<OnboardingPopupDataModel>());
    EXPECT_EQ(world.currencies.EnabledKeys(), std::set<QString>{"coin"});
    Save("rewards-first-steps");
    Tap(static_cast<OnboardingMissionRow*>(view->Rows()[1])->rewardButton);
    Pass(0.4);
    EXPECT_TRUE(server.calls.contains("claim win -")) << "first steps have no period";
    EXPECT_EQ(world.currencies.EnabledKeys(), (std::set<QString>{"coin", "money"}));
    EXPECT_EQ(witness.lines, (QStringList{"source 30 onboarding win", "source 50 onboarding win"}));
    // Both dates are set and the progress is left alone, so the third quest counts as done at 1 of
    // 3.
    for (QuestStatus& quest : server.chain.Quests)
        quest.CompletedAt = quest.ClaimedAt = "before";
    Tap(view->backButton);
    Pass(0.6);
    EXPECT_EQ(world.currencies.EnabledKeys(), (std::set<QString>{"energy", "token"}));
    Open<QuestsPopupView>(std::make_shared<OnboardingPopupDataModel>());
    Save("rewards-first-steps-done");
}

TEST_F(RewardsPopupsTest, ADayGivesItsPresentsOnceAndAChestClosesTheCalendar)
{
    FillCalendar(2);
    server.granted = {.Money = 200, .HealthPoint = 5};
    auto* view = Open<DailyLoginPopupView>(std::make_shared<DailyLoginPopupDataModel>());
    ASSERT_EQ(view->Rows().size(), 7U);
    DailyLoginDayRow& today = *view->Rows()[1];
    EXPECT_FALSE(view->Rows()[0]->adCell->claimButton->IsInteractable()) << "missed";
    EXPECT_FALSE(today.freeCell->adGlyph->IsActive());
    EXPECT_TRUE(today.adCell->adGlyph->IsActive());
    Save("rewards-login");
    SaveShortAndLong("rewards-login");
    Tap(today.freeCell->claimButton);
    Pass(0.3);
    EXPECT_EQ(witness.lines, (QStringList{"source 200 daily_login day_2_free", "source 5 daily_login day_2_free"}));
    EXPECT_EQ(today.freeCell->claimLabel->Text(), DailyLoginRewardCell::CLAIMED_LABEL);
    EXPECT_DOUBLE_EQ(today.freeCell->rewardGroup->opacity(), 0.4);
    Save("rewards-login-claimed");

    // An ad that is broken off must not reach the server, and its present stays open for another
    // try.
    adverts.isWatchedToTheEnd = false;
    Tap(today.adCell->claimButton);
    Pass(0.3);
    EXPECT_FALSE(server.calls.contains("take 2 1"));
    EXPECT_TRUE(today.adCell->claimButton->IsInteractable());
    adverts.isWatchedToTheEnd = true;
    server.refusal = GameServerError("daily_login.day_locked", "CONFLICT");
    Tap(today.adCell->claimButton);
    Pass(0.3);
    // The last two calls: after a refusal the calendar is fetched anew, since the refusal shows
    // that the popup's idea of the day is out of date.
    EXPECT_EQ(server.calls.mid(server.calls.size() - 2), (QStringList{"take 2 1", "calendar"}));
    server.refusal.reset();

    server.calendar = {};
    FillCalendar(3);
    // Matches the free present of day 3, a lucky box, which is what makes the calendar give way.
    server.granted = {.LuckyBoxes = {{2, 1}}};
    Tap(view->backButton);
    Pass(0.6);
    // Kept by the test because ClosedForLuckyBox is read after the popup is gone.
    const auto model = std::make_shared<DailyLoginPopupDataModel>();
    view = Open<DailyLoginPopupView>(model);
    Tap(view->Rows()[2]->freeCell->claimButton);
    Pass(0.8);
    EXPECT_TRUE(model->ClosedForLuckyBox);
    EXPECT_FALSE(world.popups.HasActivePopup());
}
