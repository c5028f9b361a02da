/*
 * Drives the currency header with a hand-fed wallet and checks its counting, its layout, its
 * requests for energy points and the icons that fly in when a currency is gained. A new wallet
 * value raises a change that the header follows; a hold on a balance keeps the old number on
 * screen until it is released. Gains hold the balance in the same way while their icons fly, so
 * several tests turn on the order in which a hold, a wallet change and a gain come.
 */
#include "ui/currency/CurrencyHeader.h"
#include "tests/support/Payments.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"
#include "ui/currency/CurrencyGainEffect.h"

namespace {
// Stands in for the wallet. RefreshAsync only counts the requests and reports success without
// changing any amount, so a test decides by Set when new values arrive.
struct Balances : ICurrencySource
{
    CurrencyStatePointer current = CurrencyState::Empty();
    Event<const CurrencyState&> changed;
    int refreshes = 0;
    const CurrencyStatePointer& Current() const override { return current; }
    Event<const CurrencyState&>& Changed() override { return changed; }
    Task<bool> RefreshAsync(CancellationToken) override
    {
        ++refreshes;
        return Done(true);
    }
    void Set(CurrencyState::Amounts amounts)
    {
        // The new state is stored before the event is raised, so a listener that reads Current()
        // sees the same values as the one it is handed.
        current = std::make_shared<CurrencyState>(std::move(amounts));
        changed.Raise(*current);
    }
};

struct CurrencyHeaderTest : testing::Test, ScreenStage
{
    CurrencyHeaderTest()
    {
        ScreensInstaller::InstallBindings(world.container);
        header = qobject_cast<CurrencyHeaderView*>(templates.Create("Currency", &world.pageLayer));
        header->Follow({balances, catalog, world.currencies, world.headerForeground, world.logger,
                        [this](bool value) { isInFront = value; }});
        world.currencies.Set({"money", "coin", "energy"});
    }
    // The destructor's body runs before the members go, so the header is gone before the balances
    // and catalog it was given.
    ~CurrencyHeaderTest() override { delete header; }
    QString Text(const char* key) { return header->TryGetHoldTarget(key)->valueText->Text(); }
    Balances balances;
    CurrencyCatalog catalog;
    CurrencyHeaderView* header = nullptr;
    // Starts as true so that the false expected later can come only from the header's callback.
    bool isInFront = true;
};
}

TEST_F(CurrencyHeaderTest, TheFirstValueIsThereAtOnceAndLaterOnesCount)
{
    balances.Set({{"coin", {1000}}, {"health", {7}}});
    EXPECT_EQ(Text("coin"), "1,000");
    balances.Set({{"coin", {2000}}, {"health", {9}}});
    // Counting from 1,000 to 2,000 is still under way after 0.2 seconds and done by 0.45.
    world.frames.Advance(0.2);
    EXPECT_NE(Text("coin"), "2,000");
    world.frames.Advance(0.25);
    EXPECT_EQ(Text("coin"), "2,000");
    EXPECT_FALSE(header->TryGetGainTarget("health")); // hidden, but up to date
    EXPECT_EQ(Text("health"), "9");

    CurrencySectionView& coin = *header->TryGetHoldTarget("coin");
    // Under the hold the wallet moves three times while the label stays at 2,000; on release it
    // counts straight to the latest value, 2,300.
    std::optional<BalanceHold> hold = coin.Hold();
    for (const qint64 value : {2100, 2200, 2300})
        balances.Set({{"coin", {value}}});
    world.frames.Advance(1);
    EXPECT_EQ(Text("coin"), "2,000");
    hold.reset();
    world.frames.Advance(1);
    EXPECT_EQ(Text("coin"), "2,300");
}

TEST_F(CurrencyHeaderTest, APointIsAskedForWhenItIsDueAndLaterAgainIfItWasNotGranted)
{
    const qint64 now = 1'700'000'000'000;
    world.frames.SetWallTime(now);
    balances.refreshes = 0;
    balances.Set({{"energy", {5, 6, now}}}); // due already: the server's own matter
    world.frames.Advance(3);
    EXPECT_EQ(balances.refreshes, 0);
    balances.Set({{"energy", {5, 6, now + 8500}}});
    // With the 3 seconds before, 8.2 have passed and the point is due at 8.5, so nothing may be
    // asked yet. The next second passes that mark and brings one request.
    world.frames.Advance(5.2); // Its clock reads 00:00, and the server would not grant it yet.
    EXPECT_EQ(balances.refreshes, 0);
    world.frames.Advance(1);
    EXPECT_EQ(balances.refreshes, 1);
    balances.Set({{"energy", {5, 6, now + 8500}}}); // The phone's clock is ahead of the server's.
    // The same due time comes back, now in the past. Asking at once would repeat on every answer,
    // so the second request must stay away for these 25 seconds and come within the following 10.
    world.frames.Advance(25);
    EXPECT_EQ(balances.refreshes, 1);
    world.frames.Advance(10);
    EXPECT_EQ(balances.refreshes, 2);
}

TEST_F(CurrencyHeaderTest, FourBalancesShareALineAFifthBeginsAnotherAndPopupsDecideWhoIsInFront)
{
    EXPECT_FALSE(isInFront);
    world.headerForeground.Set(true);
    EXPECT_TRUE(isInFront);
    balances.Set(
        {{"coin", {1000}}, {"money", {1250000}}, {"token", {1234567, 900}}, {"health", {20}}, {"energy", {5, 6, {}}}});
    Pass(0.1);
    const double rowY = header->TryGetHoldTarget("coin")->y();
    EXPECT_EQ(header->TryGetHoldTarget("energy")->y(), rowY);
    header->settingsButton->SetActive(false);
    world.currencies.Set({"money", "coin", "token", "health"});
    Pass(0.1);
    double free = 1800;
    for (const char* key : {"money", "coin", "token", "health"})
    {
        const QQuickItem* balance = header->TryGetHoldTarget(key);
        EXPECT_EQ(balance->y(), rowY);
        free -= balance->width();
    }
    // Four balances on one line have three gaps between them; what is left of 1800 must give each
    // more than 30.
    EXPECT_GT(free, 3 * 30);
    Save("currency-header");
    world.currencies.Set({"money", "coin", "token", "stamina", "health"});
    Pass(0.1);
    EXPECT_GT(header->TryGetHoldTarget("health")->y(), header->TryGetHoldTarget("money")->y());
}

TEST(CurrencyHeaderLayoutTest, ARowEndsOnTheRight)
{
    QQuickWindow window;
    CurrencyHeaderLayout layout(window.contentItem());
    layout.setProperty("rightPadding", 20);
    layout.setWidth(1000);
    std::vector<std::unique_ptr<VisualElement>> children;
    for (const double width : {200.0, 150.0, 180.0})
    {
        children.push_back(std::make_unique<VisualElement>(&layout));
        children.back()->setSize({width, 50});
    }
    layout.ensurePolished();
    // Children are placed back from the right edge, 1000 - 20 = 980. The last, 180 wide, starts at
    // 800; with gaps of 40 the middle one starts at 800 - 40 - 150 = 610 and the first at 610 - 40
    // - 200 = 370.
    EXPECT_EQ(children[0]->x(), 370);
    EXPECT_EQ(children[1]->x(), 610);
    EXPECT_EQ(children[2]->x(), 800);
}

namespace {
struct CurrencyGainTest : CurrencyHeaderTest
{
    CurrencyGainTest()
    {
        gains->Bind(world.logger, chance, payments.facts);
        balances.Set({{"coin", {1000}}, {"money", {500}}, {"health", {7}}});
        world.frames.Advance(1);
    }
    // Counts active icons only, since inactive ones may still be children of the effect.
    int Flying()
    {
        return int(std::ranges::count_if(gains->findChildren<CurrencyFlyIcon*>(), &VisualElement::IsActive));
    }
    Payments payments;
    SeededRandom chance{7};
    // The base constructor has already created the header when this initializer runs.
    CurrencyGainEffect* gains = header->findChild<CurrencyGainEffect*>();
};
}

TEST_F(CurrencyGainTest, MoreIconsCarryMoreAndTheCountClimbsWithEachLanding)
{
    struct Case
    {
        qint64 amount;
        int icons;
    };
    // Both sides of each step are tried: up to 50 gives 3 icons, up to 2000 gives 6, and more
    // gives 10.
    for (const auto [amount, icons] : {Case{1, 3}, {50, 3}, {51, 6}, {2000, 6}, {2001, 10}})
    {
        const qint64 before = header->TryGetHoldTarget("coin")->DisplayedValue();
        gains->Play("coin", amount, nullptr);
        balances.Set({{"coin", {before + amount}}});
        EXPECT_EQ(Flying(), icons) << amount;
        // No icon has landed yet, so the shown value has not moved although the wallet already has
        // the gain.
        world.frames.Advance(0.54);
        EXPECT_EQ(header->TryGetHoldTarget("coin")->DisplayedValue(), before);
        world.frames.Advance(1);
        EXPECT_EQ(header->TryGetHoldTarget("coin")->DisplayedValue(), before + amount);
        EXPECT_EQ(Flying(), 0);
    }
}

TEST_F(CurrencyGainTest, GainsOfOneCurrencyQueueAndTheWalletsValueWaitsForTheLast)
{
    std::optional<BalanceHold> hold = gains->BeginHold("coin");
    balances.Set({{"coin", {1150}}});
    gains->Play("coin", 100, nullptr);
    // Play comes before the release, so the gain already holds the balance and the label does not
    // jump to 1,150.
    hold.reset();
    gains->Play("coin", 50, nullptr);
    gains->Play("money", 5, nullptr);
    EXPECT_EQ(Flying(), 6 + 3); // Money does not wait for the coins.
    EXPECT_EQ(Text("coin"), "1,000");
    world.frames.Advance(0.9);
    EXPECT_EQ(Flying(), 3); // the second handful
    EXPECT_TRUE(header->TryGetHoldTarget("coin")->IsHeld());
    world.frames.Advance(2);
    EXPECT_EQ(Text("coin"), "1,150");
    EXPECT_FALSE(header->TryGetHoldTarget("coin")->IsHeld());
}

TEST_F(CurrencyGainTest, ASecondPurchaseKeepsItsHoldWhileTheGainOfTheFirstLands)
{
    balances.Set({{"coin", {500}}});
    world.frames.Advance(1);
    std::optional<BalanceHold> first = gains->BeginHold("coin");
    balances.Set({{"coin", {600}}});
    gains->Play("coin", 100, nullptr);
    first.reset();
    world.frames.Advance(0.3);
    std::optional<BalanceHold> second = gains->BeginHold("coin");
    balances.Set({{"coin", {700}}});
    // The first gain lands and adds its 100 to the 500 shown, but the second hold keeps the
    // wallet's 700 from appearing before its own gain is played.
    world.frames.Advance(2);
    EXPECT_EQ(Text("coin"), "600");
    gains->Play("coin", 100, nullptr);
    second.reset();
    world.frames.Advance(2);
    EXPECT_EQ(Text("coin"), "700");
}

TEST_F(CurrencyGainTest, AGainThatLandsBeforeTheWalletComesStays)
{
    CompletionSource<bool> answer;
    struct Slow
    {
        CompletionSource<bool>& answer;
        Task<bool> RefreshAsync(CancellationToken) { return answer.Task(); }
    } slow{answer};
    payments.facts.Keep(Fact::Wallet, slow, &Slow::RefreshAsync);
    // The wallet is marked outdated, and its refresh cannot finish until the answer is completed
    // below. Until then the label must keep the landed gain, 1,000 + 100, rather than fall back to
    // the wallet's old 1,000.
    payments.facts.Outdate({Fact::Wallet});
    gains->Play("coin", 100, nullptr);
    world.frames.Advance(3);
    EXPECT_EQ(Text("coin"), "1,100");
    balances.Set({{"coin", {1099}}}); // a point was spent meanwhile
    // Once the refresh is done the wallet's value counts again, even though it is lower than what
    // the gain had shown.
    answer.TryComplete(true);
    world.frames.Advance(1);
    EXPECT_EQ(Text("coin"), "1,099");
}

TEST_F(CurrencyGainTest, NoGainLeavesABalanceHeld)
{
    balances.Set({{"coin", {1234}}, {"health", {9}}});
    // A gain of nothing and a gain of a currency that is not on show must both leave the label
    // free to follow the wallet.
    gains->Play("coin", 0, nullptr);
    gains->Play("health", 2, nullptr); // hidden
    world.frames.Advance(1);
    EXPECT_EQ(Text("coin"), "1,234");
    EXPECT_EQ(Text("health"), "9");

    // Icons that are taken away on their flight have landed.
    gains->Play("coin", 100, nullptr);
    // Far too early for a landing, so the header is hidden with the icons in mid-air.
    world.frames.Advance(0.3);
    header->SetActive(false);
    world.frames.Advance(1);
    header->SetActive(true);
    EXPECT_FALSE(header->TryGetHoldTarget("coin")->IsHeld());
    EXPECT_EQ(Flying(), 0);
}

TEST_F(CurrencyGainTest, LooksLikeThis)
{
    ShowSomePage();
    header->setZ(1);
    Pass(0.1);
    gains->Play("coin", 5000, nullptr);
    // At this moment the ten icons of a large gain have begun to arrive or are about to, which
    // makes the saved picture worth looking at; the test itself expects nothing of it.
    Pass(0.65);
    Save("currency-gain");
}
