/*
 * Shows balances in the currency header and checks how they count up, refresh themselves and are
 * laid out. The fake source hands the header new amounts through its event, and the stage's frames
 * move time on, so a text changes only as far as the test has advanced the clock. Which sections
 * stand in the header is decided separately, by the enabled keys, and a hidden section still
 * follows its balance.
 */
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"
#include "ui/header/CurrencyHeader.h"

namespace {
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
        // Replaced before the event is raised, so that a listener which reads Current() finds the
        // same amounts that it was handed.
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
    // Runs before the members are destroyed, so the header goes while the balances and catalog it
    // was given still exist.
    ~CurrencyHeaderTest() override { delete header; }
    QString Text(const char* key) { return header->TryGetHoldTarget(key)->valueText->Text(); }
    Balances balances;
    CurrencyCatalog catalog;
    CurrencyHeaderView* header = nullptr;
    // Starts as true, so the false expected before the foreground is set must come from the
    // header's own report.
    bool isInFront = true;
};
}

TEST_F(CurrencyHeaderTest, TheFirstValueIsThereAtOnceAndLaterOnesCount)
{
    balances.Set({{"coin", {1000}}, {"health", {7}}});
    EXPECT_EQ(Text("coin"), "1,000");
    balances.Set({{"coin", {2000}}, {"health", {9}}});
    // The count from 1,000 to 2,000 is still running after 0.2 seconds and has ended after 0.45.
    world.frames.Advance(0.2);
    EXPECT_NE(Text("coin"), "2,000");
    world.frames.Advance(0.25);
    EXPECT_EQ(Text("coin"), "2,000");
    EXPECT_FALSE(header->TryGetGainTarget("health")); // hidden, but up to date
    EXPECT_EQ(Text("health"), "9");

    CurrencySectionView& coin = *header->TryGetHoldTarget("coin");
    coin.SetGainAnimating(true);
    // While a gain is animating the text stays at 2,000, whatever arrives. Once that ends it goes
    // to the latest value, 2,300.
    for (const qint64 value : {2100, 2200, 2300})
        balances.Set({{"coin", {value}}});
    world.frames.Advance(1);
    EXPECT_EQ(Text("coin"), "2,000");
    coin.SetGainAnimating(false);
    world.frames.Advance(1);
    EXPECT_EQ(Text("coin"), "2,300");
}

TEST_F(CurrencyHeaderTest, APointThatFallsDueIsAskedForOnce)
{
    const qint64 now = 1'700'000'000'000;
    world.frames.SetWallTime(now);
    balances.refreshes = 0;
    balances.Set({{"energy", {5, 6, now}}}); // due already: the server's own matter
    world.frames.Advance(3);
    EXPECT_EQ(balances.refreshes, 0);
    // Wall time is in milliseconds: the point falls due after 5 seconds, and the 6 second step
    // passes it.
    balances.Set({{"energy", {5, 6, now + 5000}}});
    world.frames.Advance(6);
    EXPECT_EQ(balances.refreshes, 1);
}

TEST_F(CurrencyHeaderTest, FourBalancesStandInAGridAndPopupsDecideWhoIsInFront)
{
    EXPECT_FALSE(isInFront);
    world.headerForeground.Set(true);
    EXPECT_TRUE(isInFront);
    balances.Set({{"coin", {1000}}, {"money", {1250000}}, {"token", {500, 900}}, {"health", {20}}, {"energy", {5, 6, {}}}});
    Pass(0.1);
    const double rowY = header->TryGetHoldTarget("coin")->y();
    EXPECT_EQ(header->TryGetHoldTarget("energy")->y(), rowY);
    // The three keys of the constructor stand in one row; a fourth makes a second row, with health
    // below money.
    world.currencies.Set({"money", "coin", "token", "health"});
    Pass(0.1);
    EXPECT_GT(header->TryGetHoldTarget("health")->y(), header->TryGetHoldTarget("money")->y());
    Save("currency-header");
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
    // The row ends at 1000 - 20 = 980. From there, 980 - 180 = 800 for the last child, then with
    // gaps of 40, 800 - 40 - 150 = 610 and 610 - 40 - 200 = 370.
    EXPECT_EQ(children[0]->x(), 370);
    EXPECT_EQ(children[1]->x(), 610);
    EXPECT_EQ(children[2]->x(), 800);
}
