/*
 * Shows the result of a finished season and follows a claim from the tap to the menu: the prize is
 * claimed, balances are held, the wallet is read again, the gains fly and the holds are released.
 * The fixture puts real services and reward effects on top of fakes that answer at once with next
 * to nothing, while Gains and Resources write down what they are told in order. SetSeason must
 * come before OpenPage, which takes the season from the server's state.
 */
#include "ui/league/result/LeagueResultPage.h"
#include "services/economy/WalletService.h"
#include "services/packs/PacksService.h"
#include "tests/ui/league/LeagueStage.h"

namespace {
struct Wallet : IWalletApi
{
    // When set, a wallet request waits until the test completes it, which leaves a claim hanging
    // between the server's yes and the new balance.
    std::unique_ptr<CompletionSource<>> holds;
    Task<Result<WalletResponse>> GetWallet(CancellationToken) override
    {
        // Checked when the request starts, so a test can open the page first and hold back later
        // requests.
        if (holds)
            co_await holds->Task();
        co_return Result<WalletResponse>::Ok({.Energy = EnergyState()});
    }
    Task<Result<WalletResponse>> Convert(ConvertRequest, CancellationToken) override { return GetWallet({}); }
};
struct Boxes : ILuckyBoxApi
{
    Task<Result<LuckyBoxList>> List(CancellationToken) override { return Done(Result<LuckyBoxList>::Ok({})); }
    Task<Result<LuckyBoxClaimResult>> Claim(qint64, CancellationToken) override
    {
        return Done(Result<LuckyBoxClaimResult>::Ok({}));
    }
};
struct Packs : IPacksApi
{
    Task<Result<OpenPackResponse>> OpenPack(QString, CancellationToken) override
    {
        return Done(Result<OpenPackResponse>::Ok({}));
    }
    Task<Result<PackInventory>> Inventory(CancellationToken) override { return Done(Result<PackInventory>::Ok({})); }
    Task<Result<PackDetailResponse>> GetPack(QString, CancellationToken) override
    {
        return Done(Result<PackDetailResponse>::Ok({}));
    }
};
struct NoExperiments : IExperimentsApi
{
    Task<Result<ExperimentAssignments>> GetAssignments(CancellationToken) override
    {
        return Done(Result<ExperimentAssignments>::Ok({}));
    }
};
/// "hold coin", "fly coin 500 from 500", "release coin"
struct Gains : ICurrencyGainEffect
{
    QStringList told;
    BalanceHold BeginHold(const QString& key) override
    {
        told << "hold " + key;
        // The pointer owns nothing: its deleter just writes the release when the last copy of the
        // hold goes. The key is copied into it, because the hold outlives this call.
        return BalanceHold(std::shared_ptr<void>(this, [this, key](void*) { told << "release " + key; }));
    }
    void Play(const QString& key, qint64 amount, QQuickItem* source) override
    {
        // The text of the source shows that the gain flew from the element with the right prize,
        // and "nowhere" stands for a source of another kind.
        auto* from = qobject_cast<RewardCurrencyElement*>(source);
        told << QStringLiteral("fly %1 %2 from %3")
                    .arg(key)
                    .arg(amount)
                    .arg(from ? from->amountText->Text() : "nowhere");
    }
};
// The counterpart of a spending report: keeps what was earned and drops what was spent.
struct Resources : ICurrencyResourceEventReporter
{
    QStringList told;
    void ReportSource(CurrencyKey, qint64 amount, const QString& type, const QString& id) override
    {
        told << QStringLiteral("%1 %2 %3").arg(amount).arg(type, id);
    }
    void ReportSink(CurrencyKey, qint64, const QString&, const QString&) override {}
};

struct LeagueResultTest : testing::Test, LeagueStage
{
    LeagueResultTest()
    {
        // Tells the facts how wallet, packs and boxes are read again, so that a claim can renew
        // what its prize has changed.
        payments.facts.Keep(Fact::Wallet, wallet, &WalletService::RefreshAsync);
        payments.facts.Keep(Fact::Packs, packs, &PacksService::RefreshInventoryAsync);
        payments.facts.Keep(Fact::LuckyBoxes, boxes, &LuckyBoxService::RefreshAsync);
        Container& c = world.container;
        c.Instance(effects);
        c.Instance<IAnalyticsReporter>(analytics);
        c.Instance<IPreferences>(preferences);
        c.Instance(items);
    }
    // `prizes` is the reward spec as JSON, keyed by rank with a default. The season number tells
    // one result from another, so a test changes it to get a new season.
    void SetSeason(int rank, int season, const char* prizes)
    {
        ActiveLeagueStatus league;
        league.LeagueName = QStringLiteral("لیگ نقره‌ای");
        league.WhiteIconUrl = ":/icons/laurel.svg";
        league.Status = LeagueStatus::Finished;
        league.UserRow = RankedTeam{.SeasonId = season, .Rank = rank};
        league.RewardSpec = ParseJson(QByteArray(prizes)).get<RewardSpec>();
        server.status = league;
        Load();
    }
    LeagueResultPageView* OpenPage()
    {
        // Coming from the menu lets a test open the page several times. The openings recorded so
        // far are dropped, so what is left was caused by the page.
        Open<MainMenuPageView>(std::make_shared<MainMenuPageDataModel>());
        menuOpenings.clear();
        return Open<LeagueResultPageView>(std::make_shared<LeagueResultPageDataModel>());
    }
    QStringList Events() const
    {
        QStringList names;
        for (const AnalyticsEvent& event : analytics.events)
            names << event.EventName;
        return names;
    }

    // Services are declared after the fakes they are built from, and the effects after the parts
    // they use; moving them would hand over members that do not exist yet.
    Wallet walletApi;
    WalletService wallet{walletApi, world.logger};
    Packs packsApi;
    PacksService packs{packsApi, world.logger};
    Boxes boxesApi;
    LuckyBoxService boxes{boxesApi, world.logger};
    LuckyBoxAutoOpenQueue autoOpen;
    NoExperiments experimentsApi;
    ExperimentsService experiments{experimentsApi, world.logger};
    EnergyStaminaExperiment experiment{experiments, world.logger};
    RewardItems items;
    Gains gains;
    Resources resources;
    RewardEffects effects{gains, resources, payments.facts, autoOpen, experiment, items, world.logger};
    FakeAnalytics analytics;
    MemoryPreferences preferences;
};
// The first rank holds five kinds of prize: coins, money, tokens, a pack and a box. The pack is
// named twice, alone and in the list, but is shown once.
constexpr const char* prizes =
    R"({"1":{"coin":1500,"money":120000,"token":10,"pack":"A","packImageUrl":":/prizes/pack.svg",
    "packs":[{"code":"A","count":2}],"luckyBoxes":[{"level":4,"count":1}]},"2":{"coin":400,"money":60000},"default":{"money":5000}})";
}

TEST_F(LeagueResultTest, EachRankSeesItsPlaceAndItsPrize)
{
    const struct
    {
        int rank;
        const char* word;
        std::size_t prizes;
    } cases[] = {{1, "", 5}, {2, "", 2}, {3, "", 1}, {4, "چهارم", 1}, {21, "21", 1}};
    // The first three ranks have an icon and no text, so their word is left empty. Rank 4 is
    // written as a word and 21 in digits. Ranks 3, 4 and 21 have no entry and get the one default
    // prize.
    for (const auto& [rank, word, count] : cases)
    {
        SetSeason(rank, 1, prizes);
        LeagueResultPageView* page = OpenPage();
        ASSERT_TRUE(page);
        EXPECT_EQ(page->rankIcon->IsActive(), rank <= 3) << rank;
        EXPECT_EQ(page->rankTxt->IsActive(), rank > 3) << rank;
        if (rank > 3)
            EXPECT_EQ(page->rankTxt->Text(), QString::fromUtf8(word));
        const QList<QQuickItem*> shown = page->rewardContainer->childItems();
        // Counts the visible children alone, as hidden ones may stand in the container too.
        EXPECT_EQ(std::size_t(std::ranges::count_if(shown, &QQuickItem::isVisible)), count) << rank;
        if (rank == 1 || rank == 4)
            Save(QStringLiteral("league-result-%1").arg(rank));
    }
}

TEST_F(LeagueResultTest, AClaimLetsThePrizeFlyAndLeadsToTheMenu)
{
    SetSeason(2, 1, prizes);
    LeagueResultPageView* page = OpenPage();
    EXPECT_EQ(world.currencies.EnabledKeys(), (std::set<QString>{"coin", "money"}));
    server.errors["claim"] = GameServerError("leagues.not_finished", "CONFLICT", "");
    Tap(page->claimButton);
    Pass(0.3);
    // After a refusal the button must work again, or the prize could not be claimed on this page.
    EXPECT_TRUE(page->claimButton->IsInteractable());
    EXPECT_TRUE(Find<ToastPopupView>());
    server.errors.clear();

    page->claimButton->Click();
    page->claimButton->Click();
    Pass(0.3);
    // One call was refused and one succeeded; the second of the two quick clicks added none.
    EXPECT_EQ(server.calls.filter("claim").size(), 2);
    // Both balances are held before the first gain flies and released after the last. The refused
    // claim has left no trace in the list.
    EXPECT_EQ(gains.told, (QStringList{"hold coin", "hold money", "fly coin 400 from 400",
                                       "fly money 60000 from 60,000", "release coin", "release money"}));
    EXPECT_EQ(resources.told, (QStringList{"400 league_prize league_result", "60000 league_prize league_result"}));
    EXPECT_EQ(menuOpenings, std::vector{std::optional(MainMenuTab::Play)});
}

TEST_F(LeagueResultTest, APageThatClosesWhileClaimingReleasesTheBalances)
{
    SetSeason(4, 1, prizes);
    LeagueResultPageView* page = OpenPage();
    // Set after the page has opened, so that it is the refresh after the claim that waits.
    walletApi.holds = std::make_unique<CompletionSource<>>();
    page->claimButton->Click();
    Pass(0.1);
    // The hold is there before the wallet has answered, so the new balance cannot show ahead of
    // the gain.
    EXPECT_EQ(gains.told, QStringList{"hold money"});
    page->Presenter()->Hide();
    walletApi.holds->TryComplete();
    Pass(0.1);
    // Nothing flies from a page that has gone, but the hold must still end, or the balance in the
    // header would stay frozen.
    EXPECT_EQ(gains.told, (QStringList{"hold money", "release money"}));
    EXPECT_TRUE(menuOpenings.empty());
    EXPECT_EQ(resources.told, QStringList("5000 league_prize league_result")) << "won all the same";
}

TEST_F(LeagueResultTest, ASeasonIsToldOnceAndTheFirstWinOnceForEver)
{
    SetSeason(1, 7, prizes);
    OpenPage();
    // The same season a second time adds no event.
    OpenPage();
    EXPECT_EQ(Events(), (QStringList{"league_result", "onboarding_league_won"}));
    // A new season is reported again, while the first win is not, although the rank is 1 once
    // more.
    SetSeason(1, 8, prizes);
    OpenPage();
    EXPECT_EQ(Events(), (QStringList{"league_result", "onboarding_league_won", "league_result"}));
}
