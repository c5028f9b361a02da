/*
 * Fills a two-level map, category then name, with functions that each draw one picture, and turns
 * the result into PNG bytes on request. The constructor only registers these functions. Png looks
 * one up, runs it and encodes the image, keeping nothing, so a second request draws again. Many
 * functions hold references into the catalogue, the packs and the bundles, so those entries must
 * stay in place as long as the gallery lives. After construction the map is only read.
 */
#include "localserver/pictures/Gallery.h"

#include "localserver/pictures/Canvas.h"
#include "localserver/pictures/Crests.h"
#include "localserver/pictures/Goods.h"
#include "localserver/pictures/Portraits.h"

#include <QBuffer>
#include <QDir>
#include <QSvgRenderer>

namespace {
constexpr QSize badgeSize(256, 256);
constexpr QSize goodSize(320, 320);
constexpr QSize photoSize(360, 540);
constexpr QSize flagSize(256, 192);

// File and size are captured by value because the function runs long after this call has returned.
// A renderer is made for each drawing, so no two requests share one.
Gallery::Draw FromFile(const QString& file, QSize size)
{
    return [file, size] {
        return Canvas::Paint(size, size, [&](QPainter& painter) {
            QSvgRenderer drawing(file);
            drawing.setAspectRatioMode(Qt::KeepAspectRatio);
            drawing.render(&painter, QRectF({0, 0}, size));
        });
    };
}

Gallery::Draw Badge(std::function<void(QPainter&)> draw)
{
    // Drawn in 512 units on 256 pixels, so two units make one pixel: a line thinner than 2 units
    // covers less than a pixel.
    return [draw = std::move(draw)] { return Canvas::Paint(badgeSize, {512, 512}, draw); };
}

QImage Flag(const QString& file)
{
    return Canvas::Paint(flagSize, flagSize, [&](QPainter& painter) {
        // The inset of 3 leaves room for the border: half of its 4-wide pen, 2 pixels, falls
        // outside the outline.
        const QRectF cloth = QRectF({0, 0}, flagSize).adjusted(3, 3, -3, -3);
        QPainterPath outline;
        outline.addRoundedRect(cloth, 22, 22);
        painter.setClipPath(outline);
        QSvgRenderer(file).render(&painter, cloth);
        QLinearGradient light(cloth.topLeft(), cloth.bottomRight());
        light.setColorAt(0, QColor(255, 255, 255, 60));
        light.setColorAt(0.5, QColor(255, 255, 255, 0));
        light.setColorAt(1, QColor(0, 0, 0, 50));
        painter.fillRect(cloth, light);
        // With the clip still on, the outer half of the border would be cut away.
        painter.setClipping(false);
        painter.strokePath(outline, QPen(QColor(8, 14, 26, 150), 4));
    });
}
}

const Gallery& Gallery::Get()
{
    static const Gallery gallery;
    return gallery;
}

QByteArray Gallery::Png(const QString& category, const QString& name) const
{
    // Searched with find, since the map is const here and an unknown name must not add an entry.
    const auto pictures = categories.find(category);
    if (pictures == categories.end())
        return {};
    const auto draw = pictures->second.find(name);
    if (draw == pictures->second.end())
        return {};
    QByteArray png;
    QBuffer buffer(&png);
    // PNG is lossless, so 70 changes no pixel: it asks for light compression, quicker to write but
    // larger.
    draw->second().save(&buffer, "PNG", 70);
    return png;
}

Gallery::Gallery()
{
    const Catalogue& world = Catalogue::Get();
    for (const CatalogueCard& card : world.cards)
        categories["playerPhotos"][QString::number(card.id)] = [&card] {
            return Canvas::Paint(photoSize, {400, 600}, [&](QPainter& painter) { Portraits::Draw(painter, card); });
        };
    for (const ProClub& club : world.clubs)
        categories["clubLogos"][QString::number(club.id)] =
            Badge([&club](QPainter& painter) { Crests::DrawClub(painter, club); });
    for (const League& league : world.leagues)
    {
        const QString id = QString::number(league.id);
        Pictures& logos = categories["leagueLogos"];
        // The plain and the small name get the same drawing at the same size.
        logos[id] = logos[id + "-small"] = Badge([&league](QPainter& painter) { Crests::DrawLeague(painter, league); });
        logos[id + "-white"] = Badge([&league](QPainter& painter) { Crests::DrawLeagueInWhite(painter, league); });
        categories["trophies"][league.code] =
            Badge([&league](QPainter& painter) { Goods::DrawTrophy(painter, league); });
    }

    const auto files = [](const QString& folder) { return QDir(folder).entryInfoList({"*.svg"}); };
    for (const QFileInfo& flag : files(":/flags"))
        categories["countryFlags"][flag.baseName()] = [file = flag.filePath()] { return Flag(file); };
    for (const char* own : {"kits", "logos"})
        for (const QFileInfo& file : files(QStringLiteral(":/club/%1").arg(own)))
            categories[own][file.baseName()] = FromFile(file.filePath(), badgeSize);

    // Names join tier, size and part, as in "bronze-small-banner" at 210 by 300. The punished
    // frames and the shadows use one file for all three tiers.
    for (const char* tier : {"bronze", "silver", "gold"})
        for (const auto& [size, pixels] : {std::pair("small", QSize(210, 300)), std::pair("large", QSize(420, 600))})
        {
            Pictures& frames = categories["banners"];
            const QString name = QStringLiteral("%1-%2-").arg(tier, size);
            frames[name + "banner"] = FromFile(QStringLiteral(":/cards/%1.svg").arg(tier), pixels);
            frames[name + "outline"] = FromFile(QStringLiteral(":/cards/%1-outline.svg").arg(tier), pixels);
            frames[name + "banner-punished"] = FromFile(":/cards/punished.svg", pixels);
            frames[name + "outline-punished"] = FromFile(":/cards/punished-outline.svg", pixels);
            frames[name + "shadow"] = frames[name + "shadow-punished"] = FromFile(":/cards/shadow.svg", pixels);
        }

    // Packs, goods and bundles share this category, so their codes must differ: a later entry
    // replaces an earlier one.
    Pictures& products = categories["shopProducts"];
    for (const auto& [code, pack] : Goods::Packs())
        products[code] = [&pack] {
            return Canvas::Paint({480, 640}, {480, 640}, [&](QPainter& painter) { Goods::DrawPack(painter, pack); });
        };
    for (const QFileInfo& good : files(":/goods"))
        products[good.baseName()] = FromFile(good.filePath(), goodSize);
    for (const auto& [code, bundle] : Goods::Bundles())
        products[code] = [&bundle] {
            return Canvas::Paint({840, 680}, {840, 680},
                                 [&](QPainter& painter) { Goods::DrawBundle(painter, bundle); });
        };
}
