/*
 * Opens real windows and counts the frames they present, to see that drawing never stalls and that
 * items are laid out before they are drawn. The last two tests need no visible window: they check
 * the arithmetic of where the window stands on a desktop and where the canvas lies inside it. The
 * drawing tests depend on real time, so their waits are limits and not exact durations.
 */
#include "engine/window/GameWindow.h"
#include "engine/frames/FrameLoop.h"
#include "engine/window/WindowPlace.h"

#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>
#include <gtest/gtest.h>

TEST(GameWindowTest, GoesOnDrawingAfterAPictureWasTaken)
{
    const QTemporaryDir folder;
    GameWindow window;
    window.resize(90, 195);
    window.show();
    window.Run();
    ASSERT_TRUE(QTest::qWaitForWindowExposed(&window));
    QTest::qWait(100); // Nothing is being drawn any more.
    EXPECT_TRUE(window.SavePicture(folder.filePath("picture.png")));
    // Created only after the picture was taken, so frames from before it cannot satisfy the wait.
    QSignalSpy drawn(&window, &QQuickWindow::frameSwapped);
    window.setColor(Qt::white);
    window.update();
    EXPECT_TRUE(drawn.wait(3000));
}

TEST(GameWindowTest, WhatAFrameChangesHoldsUpNoLaterDrawing)
{
    FrameLoop frames;
    GameWindow window;
    window.resize(90, 195);
    window.show();
    window.Run();
    ASSERT_TRUE(QTest::qWaitForWindowExposed(&window));
    bool isMoving = false;
    const Subscription motion = frames.Updating.Subscribe([&](double) {
        // Flips the opacity between 1 and 0.5 (1.5 - 1 = 0.5, 1.5 - 0.5 = 1), so each frame really
        // changes something.
        if (isMoving)
            window.Canvas()->setOpacity(1.5 - window.Canvas()->opacity());
    });
    for (int round = 0; round < 5; ++round)
    {
        isMoving = true;
        QTest::qWait(60);
        isMoving = false;
        QTest::qWait(60);
        QSignalSpy drawn(&window, &QQuickWindow::frameSwapped);
        window.setColor(round % 2 ? Qt::black : Qt::white);
        window.update();
        // The short limit is the point: a drawing held up by the earlier movement would miss 150
        // ms, although it might still come later.
        EXPECT_TRUE(drawn.wait(150));
    }
}

TEST(GameWindowTest, WhatAFrameChangesIsInOrderBeforeItIsDrawn)
{
    struct Shelf : QQuickItem
    {
        using QQuickItem::QQuickItem;
        // Qt Quick calls this for items that asked for polish() before it synchronizes the scene
        // for drawing.
        void updatePolish() override { isInOrder = true; }
        // Atomic, because with a threaded render loop the check below runs on the render thread
        // while the game thread sets the flag.
        std::atomic<bool> isInOrder = true;
    };
    FrameLoop frames;
    GameWindow window;
    Shelf shelf(window.Canvas());
    const Subscription news = frames.Updating.Subscribe([&](double) {
        shelf.isInOrder = false;
        shelf.polish();
    });
    std::atomic<int> drawn = 0;
    std::atomic<int> disorderly = 0;
    // The direct connection runs the check inside the signal, on whichever thread emits it. A
    // queued one would look later, when the flag may have changed again.
    QObject::connect(
        &window, &QQuickWindow::beforeSynchronizing, &window,
        [&] {
            ++drawn;
            disorderly += shelf.isInOrder ? 0 : 1;
        },
        Qt::DirectConnection);
    window.resize(90, 195);
    window.show();
    window.Run();
    EXPECT_TRUE(QTest::qWaitFor([&] { return drawn > 5; }));
    EXPECT_EQ(disorderly, 0);
}

TEST(GameWindowTest, StandsWholeOnEveryDesktop)
{
    for (const QRect& free : {QRect(0, 0, 1366, 728), QRect(0, 27, 1920, 1053), QRect(0, 0, 900, 1950),
                              QRect(1920, 0, 3840, 2160), QRect(0, 0, 600, 1900)})
    {
        const QRect place = WindowPlace::In(free);
        EXPECT_TRUE(free.contains(place)) << free.width() << " x " << free.height();
        EXPECT_NEAR(place.width() / double(place.height()), 900 / 1950., 0.002);
        // 1299 comes from the narrowest desktop: 600 wide at 900 to 1950 allows a height of 1300,
        // less one for rounding. On 1366 x 728 the other bound counts, 728 - 40 = 688.
        EXPECT_GE(place.height(), std::min(free.height() - 40, 1299));

        // Smaller than the default and of another shape, but still inside the desktop, so it must
        // come back exactly as it was noted.
        const QRect left = place.adjusted(5, 60, -30, -20);
        EXPECT_EQ(WindowPlace::In(free, WindowPlace::Note(left)), left);
        // Besides text that cannot be read as four numbers, a place far off the desktop and one of
        // a single pixel also fall back to the default.
        for (const char* broken : {"", "1 2", "a b c d", "-3000 0 450 975", "0 0 1 1"})
            EXPECT_EQ(WindowPlace::In(free, broken), place) << broken;
    }
}

TEST(GameWindowTest, AWideWindowHasTheNightBesideTheGame)
{
    GameWindow window;
    const auto canvas = [&](int width, int height) {
        window.resize(width, height);
        // The window is never shown here, so the resize event is sent by hand, and sendEvent has
        // handled it before it returns.
        QResizeEvent event({width, height}, {});
        QCoreApplication::sendEvent(&window, &event);
        return window.Canvas()->mapRectToScene({{}, window.Canvas()->size()});
    };
    EXPECT_EQ(canvas(900, 1950), QRectF(0, 0, 900, 1950));
    EXPECT_EQ(canvas(900, 1400), QRectF(0, 0, 900, 1400));
    // The canvas stays 900 wide and is centred: 1900 - 900 leaves 1000, which is 500 on each side.
    EXPECT_EQ(canvas(1900, 1400), QRectF(500, 0, 900, 1400));
}
