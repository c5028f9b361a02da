/*
 * Tests a pool of QML rows and a singleton base. The pool makes rows from a component, hands them
 * out, takes them back for reuse and can make them ahead over several frames. LogCapture shows
 * which misuse is reported.
 */
#include "foundation/pool/Pool.h"
#include "engine/elements/Element.h"
#include "foundation/pool/Singleton.h"
#include "tests/support/LogCapture.h"

#include <QQmlEngine>

#include <gtest/gtest.h>

namespace {
struct PoolTest : testing::Test
{
    PoolTest()
    {
        // The type has to be registered before the component's text, which imports it, is
        // compiled.
        qmlRegisterType<VisualElement>("Test", 1, 0, "VisualElement");
        row.setData("import Test\nVisualElement {}", {});
    }
    FrameLoop frames;
    QQmlEngine engine;
    // Declared after the engine it depends on, so it is destroyed first.
    QQmlComponent row{&engine};
    QQuickItem parent;
    LogCapture log;
};
struct Whistle : Singleton<Whistle>
{
};
}

TEST_F(PoolTest, ARefreshedListReusesItsRowsInTheOrderOfTheirMaking)
{
    Pool<VisualElement> pool(&row, 0, &parent);
    std::vector<VisualElement*> first;
    for (int i = 0; i < 3; ++i)
        first.push_back(pool.RequestActive());
    EXPECT_EQ(first[0]->objectName(), "VisualElement_1");
    // Rows go back in the order they were made, so a list filled again gets the same row in each
    // place.
    pool.DeactivateAllItems();
    EXPECT_EQ(pool.RequestActive(), first[0]);
    EXPECT_EQ(pool.RequestActive(), first[1]);
    EXPECT_EQ(pool.ActiveCount(), 2);
    EXPECT_EQ(pool.AvailableCount(), 1);
    EXPECT_EQ(pool.ActiveItems(), (std::vector{first[0], first[1]}));
    EXPECT_TRUE(log.lines.isEmpty()) << log.lines.join('\n').toStdString();
}

TEST_F(PoolTest, GivingBackTwiceOrNothingIsRefused)
{
    Pool<VisualElement> pool(&row, 0, &parent);
    VisualElement* item = pool.Request();
    EXPECT_FALSE(item->IsActive());
    EXPECT_TRUE(pool.Release(item));
    EXPECT_FALSE(pool.Release(item));
    EXPECT_FALSE(pool.Release(nullptr));
    // The first release is silent, and the two refused ones log a line each.
    EXPECT_EQ(log.lines.size(), 2);
    EXPECT_TRUE(log.lines[0].contains("already in the available queue. Ignoring release request."));
}

TEST_F(PoolTest, DestroyedRowsAreNeverHandedOutAgain)
{
    Pool<VisualElement> pool(&row, 2, &parent);
    // Deletes a row behind the pool's back. The pool has to notice and skip it, both when handing
    // out and when counting.
    delete pool.Items()[0].get();
    VisualElement* second = pool.Items()[1];
    EXPECT_EQ(pool.RequestActive(), second);
    pool.DeactivateAllItems();
    EXPECT_EQ(pool.AvailableCount(), 1);
}

TEST_F(PoolTest, WarmingMakesAFewRowsAFrame)
{
    Pool<VisualElement> pool(&row, 0, &parent);
    const Task<> warm = pool.WarmAsync(10, 3, {});
    // The first batch is made within the call, then one a frame: 3, 6, 9, and a last one of a
    // single row.
    EXPECT_EQ(pool.TotalCount(), 3);
    frames.Update(0.01);
    frames.Update(0.01);
    EXPECT_EQ(pool.TotalCount(), 9);
    frames.Update(0.01);
    EXPECT_EQ(pool.TotalCount(), 10);
    EXPECT_TRUE(warm.IsDone());
    pool.ClearPool();
    EXPECT_EQ(pool.TotalCount(), 0);
    // A cleared pool still serves requests, but it logs that it was not initialized.
    EXPECT_TRUE(pool.RequestActive());
    EXPECT_TRUE(log.lines.last().contains("accessed before explicit initialization"));
}

TEST(SingletonTest, IsMadeOnceAndADuplicateChangesNothing)
{
    LogCapture log;
    Whistle* whistle = Whistle::Instance();
    {
        // Neither making the duplicate nor destroying it may replace or clear the instance. It
        // costs one log line.
        Whistle duplicate;
    }
    EXPECT_EQ(Whistle::Instance(), whistle);
    EXPECT_EQ(log.lines.size(), 1);
}
