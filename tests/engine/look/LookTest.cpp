#include "tests/support/Picture.h"

#include <QSet>

TEST(LookTest, TheThemeDrawsEveryPart)
{
    FrameLoop frames;
    Stage stage;
    ASSERT_TRUE(stage.Load(QUrl::fromLocalFile(TOLVAR_SOURCE "/tests/engine/look/LookSheet.qml")));
    stage.Advance(0.3);
    const QImage picture = stage.Save("theme");
    QSet<QRgb> colours;
    for (int y = 0; y < picture.height(); y += 7)
        for (int x = 0; x < picture.width(); x += 7)
            colours.insert(picture.pixel(x, y));
    EXPECT_GT(colours.size(), 500) << "an empty or broken sheet has hardly any colours";
}
