/*
 * Renders parts of the look in a Stage and checks the pixels that come out. The sheet tests load a
 * QML file, save its picture and only make sure that something rich was drawn. The light tests
 * place a light by hand, let a short time pass so that the scene is drawn anew, and read single
 * pixels from the grabbed window.
 */
#include "engine/light/Lights.h"
#include "tests/support/Picture.h"

#include <QSet>

/// Each sheet shows parts of the look side by side; their pictures are for looking at.
class LookTest : public testing::TestWithParam<std::pair<const char*, const char*>>
{
};

TEST_P(LookTest, TheThemeDrawsEveryPart)
{
    const auto& [sheet, name] = GetParam();
    FrameLoop frames;
    Stage stage;
    ASSERT_TRUE(stage.Load(QUrl::fromLocalFile(QStringLiteral(TOLVAR_SOURCE "/tests/engine/look/%1.qml").arg(sheet))));
    stage.Advance(0.6);
    const QImage picture = stage.Save(name);
    QSet<QRgb> colours;
    // Every seventh pixel each way is enough to count colours, at about a fiftieth of the work.
    for (int y = 0; y < picture.height(); y += 7)
        for (int x = 0; x < picture.width(); x += 7)
            colours.insert(picture.pixel(x, y));
    EXPECT_GT(colours.size(), 500) << "an empty or broken sheet has hardly any colours";
}
// The first of each pair is the QML file and also names the test; the second names the picture and
// has a hyphen in three cases, which a test name may not contain.
INSTANTIATE_TEST_SUITE_P(Sheets, LookTest,
                         testing::Values(std::pair("LookSheet", "theme"), std::pair("PartsSheet", "theme-parts"),
                                         std::pair("LightSheet", "theme-light"),
                                         std::pair("FrameSheet", "theme-frame")),
                         [](const auto& info) { return std::string(info.param.first); });

TEST(LightTest, ALightThatSlidIntoTheWindowIsWholeAtRest)
{
    FrameLoop frames;
    Stage stage({400, 400});
    SoftLight light(&stage.canvas);
    light.setSize(2 * stage.canvas.size());
    const auto edge = [&] {
        stage.Advance(0.05);
        return stage.window.grabWindow().pixel(395, 200);
    };
    // The light is 800 wide, so at 600 its left side is at 400, just outside the window. At 0 it
    // spans -200 to 600 and is centred.
    for (const double left : {600, 200, 60, 0})
    {
        light.setPosition({left - light.width() / 4, -light.height() / 4});
        edge();
    }
    const QRgb slid = edge();
    EXPECT_NE(slid, qRgb(0, 0, 0));
    light.setVisible(false);
    // Draws a frame without the light, so that showing it again gives a fresh picture to compare
    // the slid one with.
    edge();
    light.setVisible(true);
    EXPECT_NEAR(qRed(slid), qRed(edge()), 3);
}

TEST(LightTest, ALightBeyondItsListIsNotSeen)
{
    FrameLoop frames;
    Stage stage({400, 400});
    QQuickItem list(&stage.canvas);
    list.setSize({stage.canvas.width() / 2, stage.canvas.height()});
    list.setClip(true);
    SoftLight light(&list);
    light.setSize(list.size());
    const auto brightest = [&] {
        stage.Advance(0.05);
        const QImage picture = stage.window.grabWindow();
        // The first pixel lies inside the list, which ends at 200, the second beyond it.
        return std::pair(qRed(picture.pixel(100, 200)), qRed(picture.pixel(300, 200)));
    };
    EXPECT_GT(brightest().first, 50);
    // Now the light covers only the right half, where the list clips it away.
    light.setX(list.width());
    EXPECT_EQ(brightest(), std::pair(0, 0));
}

TEST(LightTest, ASlantedStreakHasNoSteps)
{
    FrameLoop frames;
    Stage stage({1200, 600});
    RunningLight light(&stage.canvas);
    light.setSize(stage.canvas.size());
    light.setProperty("thickness", 200);
    light.setProperty("place", 0.5);
    stage.Advance(0.05);
    const QImage picture = stage.window.grabWindow();
    // The column follows the slant: 738 at y 150, 633 at y 300, 528 at y 450. A step in the streak
    // would break the even red along it.
    for (int y = 10; y < 590; ++y) // along a line beside its middle
        EXPECT_NEAR(qRed(picture.pixel(633 + int(210 * (1 - y / 300.0)), y)), 49, 5) << y;
}
