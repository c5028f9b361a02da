/*
 * Opens the page on which a league is chosen and checks which card it starts at, what a card
 * shows, and when a tap joins. The fixture joins a real wallet service, spend guard and
 * affordability check to fake answers, so a change of money reaches the cards by the usual way.
 * SetMoney has to run before the page opens if the first card should depend on it. Joins and list
 * requests are read from the server's calls, and where the page leads from the recorded menu
 * openings.
 */
#include "ui/league/choice/LeaguePage.h"
#include "tests/support/FakeMarket.h"
#include "tests/ui/league/LeagueStage.h"

namespace {
struct Wallet : IWalletApi
{
    // The balance that the fake server reports; a conversion leaves it as it is.
    WalletResponse held{.Energy = EnergyState()};
    Task<Result<WalletResponse>> GetWallet(CancellationToken) override
    {
        return Done(Result<WalletResponse>::Ok(held));
    }
    Task<Result<WalletResponse>> Convert(ConvertRequest, CancellationToken) override { return GetWallet({}); }
};
// Gives the answer set beforehand, without a popup, and counts the questions. It does not add
// money, so after a yes the wallet is as poor as before.
struct Shortfall : IInsufficientCurrencyPrompt
{
    bool answer = false;
    int asked = 0;
    Task<bool> ResolveAsync(CurrencyKey, qint64, std::function<void()>) override
    {
        ++asked;
        return Done(answer);
    }
    Task<> ShowAsync(CurrencyKey, std::function<void()>) override { return Done(); }
};
// Keeps what was spent as "amount type id" and drops what was earned, since joining a league is a
// sink.
struct Resources : ICurrencyResourceEventReporter
{
    QStringList told;
    void ReportSource(CurrencyKey, qint64, const QString&, const QString&) override {}
    void ReportSink(CurrencyKey, qint64 amount, const QString& type, const QString& id) override
    {
        told << QStringLiteral("%1 %2 %3").arg(amount).arg(type, id);
    }
};

struct LeaguePageTest : testing::Test, LeagueStage
{
    LeaguePageTest()
    {
        Container& c = world.container;
        c.Instance(affordability);
        c.Instance<IInsufficientCurrencyPrompt>(shortfall);
        c.Instance(wallet);
        payments.facts.Keep(Fact::Wallet, wallet, &WalletService::RefreshAsync);
        c.Instance<ICurrencyResourceEventReporter>(resources);
        c.Instance<ICurrencyGainEffect>(gains);
        // One free league, one for 500, and one that is free but closed to the player. The cards
        // are expected in this order.
        server.offers = {Offer("a", 0, true), Offer("b", 500, true), Offer("c", 0, false)};
    }
    static LeagueEligibility Offer(const QString& code, int fee, bool isEligible)
    {
        LeagueEligibility offer;
        offer.Code = code;
        offer.Name = code;
        offer.EntryFee = fee;
        offer.Eligible = isEligible;
        return offer;
    }
    void SetMoney(qint64 money)
    {
        // The service must refresh after the fake has changed, or the guard would go on with the
        // old balance. The fake answers at once, so there is nothing to wait for.
        api.held.Money = money;
        Forget(wallet.RefreshAsync({}));
    }
    LeaguePageView* OpenWith(qint64 money)
    {
        SetMoney(money);
        return Open<LeaguePageView>(std::make_shared<LeaguePageDataModel>(), 1);
    }
    // Inactive cards are left out, so an index here is the place among the cards shown. The
    // pointers belong to the page and are fetched anew after it has been opened again.
    static std::vector<LeagueElement*> Cards(LeaguePageView* page)
    {
        std::vector<LeagueElement*> cards;
        for (QQuickItem* item : page->listContent->childItems())
            if (auto* card = qobject_cast<LeagueElement*>(item); card && card->IsActive())
                cards.push_back(card);
        return cards;
    }

    // Each of the next three members is built from the one before it, so this order has to stay.
    Wallet api;
    WalletService wallet{api, world.logger};
    CurrencySpendGuard guard{wallet, catalog};
    PurchaseAffordability affordability{guard, catalog};
    Shortfall shortfall;
    Resources resources;
    PurchaseWitness gains;
};
}

TEST_F(LeaguePageTest, ItBeginsWithTheLastLeagueThatThePlayerCanPay)
{
    LeaguePageView* page = OpenWith(300);
    ASSERT_TRUE(page);
    // With 300 the second league is too dear, and the third is free but not open to the player,
    // which leaves the first.
    EXPECT_EQ(page->pager->CurrentIndex(), 0);
    EXPECT_EQ(world.currencies.EnabledKeys(), (std::set<QString>{"money", "coin"}));
    LeagueElement* dear = Cards(page).at(1);
    EXPECT_EQ(dear->entryFeeTxt->Color(), QColor(Qt::red));
    EXPECT_FALSE(Cards(page).at(0)->entryFeeRoot->IsActive());
    // The open page recolours the fee as soon as the balance covers it.
    SetMoney(500);
    EXPECT_EQ(dear->entryFeeTxt->Color(), QColor(Qt::white));

    Open<MainMenuPageView>(std::make_shared<MainMenuPageDataModel>());
    page = OpenWith(600);
    EXPECT_EQ(page->pager->CurrentIndex(), 1);
    // The page must open at the second card, not travel there: the position is exactly 1 and the
    // icons are already in their final state.
    EXPECT_DOUBLE_EQ(page->pager->FractionalIndex(), 1);
    EXPECT_DOUBLE_EQ(Cards(page).at(1)->leagueIcon->opacity(), 1);
    EXPECT_DOUBLE_EQ(Cards(page).at(0)->leagueIconWhite->opacity(), 1);
}

TEST_F(LeaguePageTest, ATapAtTheSideOnlyTurnsToThatLeague)
{
    LeaguePageView* page = OpenWith(600);
    ASSERT_TRUE(page);
    // The page stands at the second league, so the first click on the first card turns to it and
    // sends no request. A tap on the card in the middle joins.
    Cards(page).at(0)->selectButton->Click();
    Pass(0.4);
    EXPECT_EQ(page->pager->CurrentIndex(), 0);
    EXPECT_FALSE(server.calls.join(' ').contains("join"));

    server.errors["join"] = GameServerError("leagues.already_in_league", "CONFLICT", "");
    Tap(Cards(page).at(0)->selectButton);
    Pass(0.4);
    EXPECT_TRUE(page->errorText->IsActive());
    EXPECT_FALSE(page->errorText->Text().isEmpty());
    server.errors.clear();
    Tap(Cards(page).at(0)->selectButton);
    Pass(0.4);
    // The fake writes a join as "join" and the league's code: one entry for the refused try, one
    // for the accepted.
    EXPECT_EQ(server.calls.filter("join"), (QStringList{"joina", "joina"}));
    EXPECT_EQ(menuOpenings, std::vector{std::optional(MainMenuTab::Play)});
}

TEST_F(LeaguePageTest, WhoCannotPayIsAskedFirst)
{
    LeaguePageView* page = OpenWith(600);
    ASSERT_TRUE(page);
    // Lowered after opening, so that the page already stands at the league that is now too dear.
    SetMoney(10);
    Cards(page).at(1)->selectButton->Click();
    Pass(0.2);
    EXPECT_EQ(shortfall.asked, 1);
    EXPECT_FALSE(server.calls.join(' ').contains("join"));
    shortfall.answer = true;
    // The balance is still 10 here. The page joins on the prompt's yes alone, and the spending is
    // reported once, for the join that went through.
    Cards(page).at(1)->selectButton->Click();
    Pass(0.4);
    EXPECT_TRUE(server.calls.contains("joinb"));
    EXPECT_EQ(resources.told, QStringList{"500 league_entry b"});
}

TEST_F(LeaguePageTest, APageThatClosesWhileJoiningLeadsNowhereAndCanJoinAgain)
{
    LeaguePageView* page = OpenWith(0);
    // Holds back the server's answer to the join, so the page can be used and closed while it
    // waits.
    server.holds = std::make_unique<CompletionSource<>>();
    Cards(page).at(0)->selectButton->Click();
    Cards(page).at(0)->selectButton->Click();
    Pass(0.1);
    // The second click falls into the running request and must not send another.
    EXPECT_EQ(server.calls.filter("join").size(), 1);
    // The back key does nothing during a join, unlike at the end of this test, where it opens the
    // menu.
    backKey.Pressed.Raise();
    Pass(0.3);
    EXPECT_TRUE(menuOpenings.empty());
    page->Presenter()->Hide();
    // The late answer reaches a page that has gone, and it must not lead to the menu. Afterwards
    // the hold is removed, so that the next join is answered at once.
    server.holds->TryComplete();
    server.holds.reset();
    Pass(0.3);
    EXPECT_TRUE(menuOpenings.empty());
    page = OpenWith(0);
    Cards(page).at(0)->selectButton->Click();
    Pass(0.3);
    EXPECT_EQ(menuOpenings.size(), 1u);
    OpenWith(0);
    backKey.Pressed.Raise();
    Pass(0.3);
    EXPECT_EQ(menuOpenings.size(), 2u);
}

TEST_F(LeaguePageTest, OnlyWhatMattersRedrawsTheCards)
{
    OpenWith(600);
    Open<MainMenuPageView>(std::make_shared<MainMenuPageDataModel>());
    // A new name alone is not reason enough to redraw, so the old one stays until something that
    // counts has changed.
    server.offers[0].Name = "renamed";
    LeaguePageView* page = OpenWith(600);
    EXPECT_EQ(Cards(page).at(0)->leagueNameTxt->Text(), "a");
    Open<MainMenuPageView>(std::make_shared<MainMenuPageDataModel>());
    server.offers[2].Eligible = true;
    page = OpenWith(600);
    EXPECT_EQ(Cards(page).at(0)->leagueNameTxt->Text(), "renamed");
    // The third league is now free and open, so a fresh choice would give index 2; a redraw keeps
    // the place instead.
    EXPECT_EQ(page->pager->CurrentIndex(), 1); // where the player was
}

TEST_F(LeaguePageTest, OffersOfAnotherTimeAreRenewedWhenTheLineIsBack)
{
    OpenWith(600);
    Open<MainMenuPageView>(std::make_shared<MainMenuPageDataModel>());
    server.offers[0].EntryFee = 70;
    // The list fails, so the page falls back on the offers it read before, in which the first
    // league was still free.
    server.errors["list"] = GameServerError("client.no_internet", GameServerError::CODE_NETWORK);
    LeaguePageView* page = OpenWith(600);
    EXPECT_FALSE(Cards(page).at(0)->entryFeeRoot->IsActive());
    server.errors.clear();
    Pass(3);
    // The fee of 70 shows that the new list has come. After that no more requests may follow, even
    // in ten seconds.
    EXPECT_TRUE(Cards(page).at(0)->entryFeeRoot->IsActive());
    const qsizetype asked = server.calls.count("list");
    Pass(10);
    EXPECT_EQ(server.calls.count("list"), asked);
}

TEST_F(LeaguePageTest, AListThatAloneFailsIsAskedForLessAndLess)
{
    OpenWith(600);
    Open<MainMenuPageView>(std::make_shared<MainMenuPageDataModel>());
    server.errors["list"] = GameServerError("client.unexpected_response", GameServerError::CODE_CLIENT);
    // Drops the calls of the first opening, so the count below covers the failing requests alone.
    server.calls.clear();
    OpenWith(600);
    Pass(60);
    // Tries go on, but with growing pauses: between 4 and 11 in a minute.
    EXPECT_GT(server.calls.count("list"), 3);
    EXPECT_LT(server.calls.count("list"), 12);
}

TEST_F(LeaguePageTest, ALeagueSaysWhatItAsksAndWhatItGives)
{
    LeagueEligibility& first = server.offers[0];
    LeagueEligibility& second = server.offers[1];
    first.Name = QStringLiteral("لیگ برتر باشگاه‌های جوانان استان‌های شمالی");
    first.RequiredPower = 0;
    first.RewardSpec = {{"default", ParseJson(QByteArray(R"({"coin":5})")).get<RewardBucket>()}};
    second.Name = QStringLiteral("لیگ نقره‌ای");
    second.RequiredPower = 900;
    second.LockReason = "power";
    // No offer has this code, and the card must still show that another league is required.
    second.PrereqLeagueCode = "nowhere";
    second.MatchReward =
        ParseJson(QByteArray(R"({"coin":20,"luckyBoxes":[{"level":2,"count":1}]})")).get<RewardBucket>();
    second.RewardSpec["1"] =
        ParseJson(QByteArray(R"({"coin":800,"money":120000,"token":10,"energy":4,"packImageUrl":":/prizes/pack.svg"})"))
            .get<RewardBucket>();
    second.WhiteIconUrl = ":/icons/laurel.svg";
    LeaguePageView* page = OpenWith(600);
    ASSERT_TRUE(page);
    const auto prizes = [](const QQuickItem* row) {
        QStringList amounts;
        for (QQuickItem* item : row->childItems())
            if (auto* prize = qobject_cast<CurrencyPrizeElement*>(item); prize && prize->IsActive())
                amounts << prize->amountText->Text();
        return amounts;
    };
    LeagueElement* plain = Cards(page).at(0);
    EXPECT_FALSE(plain->requiredPowerRoot->IsActive() || plain->prereqRoot->IsActive() ||
                 plain->matchRewardRoot->IsActive());
    // The first league has a default prize of 5 coins, yet the row stays empty, as there is no
    // prize for rank 1.
    EXPECT_EQ(prizes(plain->rewardContainer), QStringList());
    LeagueElement* card = Cards(page).at(1);
    EXPECT_EQ(card->requiredPowerTxt->Text(), "900");
    EXPECT_EQ(card->requiredPowerTxt->Color(), QColor(Qt::red));
    EXPECT_TRUE(card->prereqRoot->IsActive());
    EXPECT_EQ(prizes(card->matchRewardContainer), (QStringList{"20", "1"}));
    // The amounts are coins, money, tokens and the pack, counted as 1. The 4 energy are not among
    // them.
    EXPECT_EQ(prizes(card->rewardContainer), (QStringList{"800", "120,000", "10", "1"}));
    Save("league-choice-21-9");
    SetWindow({900, 1600});
    page->pager->SnapTo(0);
    Pass(0.5);
    Save("league-choice-16-9");
}

TEST_F(LeaguePageTest, TheWheelLeafsThroughTheLeaguesAndLeavesThePageTheRest)
{
    LeaguePageView* page = OpenWith(600);
    ASSERT_TRUE(page);
    page->pager->SnapTo(0);
    Pass(0.5);
    const QPointF middle = page->pager->mapToScene({page->pager->width() / 2, page->pager->height() / 2});
    // A wheel notch is 120. Two halves of 60 add up to one turn, and both are taken, though the
    // first moves nothing. Sideways turns, and turns past the first or last league, are left to
    // the page; 240 goes back two leagues.
    const struct
    {
        QPoint turn;
        int league;
        bool isForPage;
    } turns[] = {{{0, 120}, 0, true},  {{0, -120}, 1, false}, {{-120, 0}, 1, true}, {{0, -60}, 1, false},
                 {{0, -60}, 2, false}, {{0, -120}, 2, true},  {{0, 240}, 0, false}};
    // By reference, because the trace gets the number of the case from the address of `turn`.
    for (const auto& turn : turns)
    {
        QWheelEvent event(middle, middle, {}, turn.turn, Qt::NoButton, {}, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(&stage.window, &event);
        SCOPED_TRACE(&turn - turns);
        // The index changes with the event itself; the cards need the half second after the loop
        // to settle in the middle.
        EXPECT_EQ(page->pager->CurrentIndex(), turn.league);
        EXPECT_EQ(event.isAccepted(), !turn.isForPage);
    }
    Pass(0.5);
    const QQuickItem* first = Cards(page).at(0);
    EXPECT_NEAR(first->mapToScene({first->width() / 2, 0}).x(), middle.x(), 1);
}
