#include "engine/window/GameWindow.h"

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
    QSignalSpy drawn(&window, &QQuickWindow::frameSwapped);
    window.setColor(Qt::white);
    window.update();
    EXPECT_TRUE(drawn.wait(3000));
}
