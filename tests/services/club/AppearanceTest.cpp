/*
 * Renders all kits and logos of the appearance library and checks that the drawings are valid,
 * have a transparent corner and differ from one another. It also saves them on one sheet for
 * viewing, kits in the upper row and logos in the lower.
 */
#include "engine/assets/AssetCatalog.h"
#include "services/club/ClubAppearanceLibrary.h"
#include "services/club/KitService.h"
#include "services/club/LogoService.h"

#include <QDir>
#include <QPainter>
#include <QSet>
#include <QSvgRenderer>

#include <gtest/gtest.h>

TEST(AppearanceTest, EveryKitAndLogoHasAPictureOfItsOwn)
{
    const std::optional<Json> data = AssetCatalog::LoadData("ClubAppearanceLibrary");
    ASSERT_TRUE(data);
    const auto library = data->get<ClubAppearanceLibrary>();
    // The defaults are checked by id, since a club without a choice of its own depends on them.
    EXPECT_FALSE(library.GetKit(KitService::DEFAULT_KIT_ID).isEmpty());
    EXPECT_FALSE(library.GetLogo(LogoService::DEFAULT_LOGO_ID).isEmpty());
    constexpr int size = 200;
    QImage sheet(9 * size, 2 * size, QImage::Format_ARGB32_Premultiplied);
    sheet.fill(QColor(24, 40, 58));
    QPainter painter(&sheet);
    QSet<QByteArray> seen;
    int row = 0;
    for (const auto* entries : {&library.kits, &library.logos})
    {
        ASSERT_EQ(entries->size(), 9U);
        for (int column = 0; column < 9; ++column)
        {
            QSvgRenderer drawing((*entries)[std::size_t(column)].Sprite);
            ASSERT_TRUE(drawing.isValid());
            QImage picture(size, size, QImage::Format_ARGB32_Premultiplied);
            picture.fill(Qt::transparent);
            QPainter one(&picture);
            drawing.render(&one, QRectF(10, 10, size - 20, size - 20));
            // Painting has to be finished before the pixels are read.
            one.end();
            EXPECT_EQ(picture.pixelColor(0, 0).alpha(), 0) << "the picture has a background";
            // Compares the drawn pixels, not the SVG source, so two entries written differently
            // that look the same count as one and the total falls below 18.
            seen.insert(QByteArray(reinterpret_cast<const char*>(picture.constBits()), picture.sizeInBytes()));
            painter.drawImage(column * size, row * size, picture);
        }
        ++row;
    }
    painter.end();
    EXPECT_EQ(seen.size(), 18);
    QDir().mkpath(TOLVAR_PICTURES);
    EXPECT_TRUE(sheet.save(TOLVAR_PICTURES "/kits-and-logos.png"));
}
