/*
 * Describes the packs and bundles of the shop and paints them, along with the league cups. Packs
 * and Bundles build their tables on the first call and hand out the same map afterwards, so
 * references to entries stay valid. DrawPack fills a text template with an emblem and colours
 * before rendering it as SVG, and DrawBundle calls it for each pack in the case. The painters work
 * in fixed units, and the caller scales these to pixels.
 */
#include "localserver/pictures/Goods.h"

#include "localserver/pictures/Canvas.h"

#include <QFile>
#include <QRegularExpression>
#include <QSvgRenderer>

namespace {
const QColor gold(0xF2B632);
const QColor silver(0xC4CFDC);
const QColor bronze(0xC98252);
const QColor night(0x0A1220);
const QColor slate(0x4A5872);

QString EmblemFile(const QString& name)
{
    return QStringLiteral(":/emblems/%1.svg").arg(name);
}
}

const std::map<QString, Goods::Pack>& Goods::Packs()
{
    static const std::map<QString, Pack> packs = [] {
        const QColor brown(0x5A2C16), grey(0x3C4A5E), amber(0x8A4B06);
        std::map<QString, Pack> all{
            {"pkg_ad_1", {"برنزی", "daily", bronze, brown, 0xFFD9B8, "soccer-ball", 1}},
            {"pkg_ad_2", {"نقره‌ای", "daily", silver, grey, 0xFFFFFF, "soccer-ball", 2}},
            {"pkg_ad_3", {"طلایی", "daily", gold, amber, 0xFFF3C0, "soccer-ball", 3}},
            {"pkg_perm_1", {"جوانان", "youth", 0x2FB67C, 0x07402E, 0xEAFFF4, "eagle-head", 1}},
            {"pkg_perm_2", {"حرفه‌ای‌ها", "pros", 0x3F8CFF, 0x0B2560, 0xE6F0FF, "lion", 2}},
            {"pkg_perm_3", {"قهرمانان", "champions", 0xE0485C, 0x4A0B1C, 0xFFE3B0, "crown", 3}},
            {"pkg_spc_1", {"ستاره‌ها", "stars", 0x9B72FF, 0x1E0F4E, 0xFFFFFF, "polar-star", 3}},
            {"pkg_rwd_1", {"جایزهٔ برنزی", "prize", slate, night, 0xE8A87C, "laurels", 1}},
            {"pkg_rwd_2", {"جایزهٔ نقره‌ای", "prize", slate, night, 0xE3ECF8, "laurels", 2}},
            {"pkg_rwd_3", {"جایزهٔ طلایی", "prize", slate, night, 0xFFD65A, "laurels", 3}},
            {"pkg_qst_1", {"ماموریت 30", "youth", 0x1FB5B5, 0x06363C, 0xDFFFFB, "star-formation", 1}},
            {"pkg_qst_2", {"ماموریت 50", "youth", 0xF08A2C, 0x56220A, 0xFFE9CC, "star-formation", 2}},
            {"pkg_qst_3", {"ماموریت 100", "youth", 0xD946A8, 0x4A0B3A, 0xFFE1F4, "star-formation", 3}},
        };
        // Integer division sets the stars: league 2 gets 1 + 0 = 1, league 4 gets 1 + 1 = 2. Ids
        // from 0 to 8 keep within the 1 to 3 that a pack may have.
        for (const League& league : Catalogue::Get().leagues)
            all["pkg_league_" + league.code] = {
                league.name,      "pros",           league.look.light,  Canvas::Mix(league.look.dark, night, 0.3),
                league.look.trim, league.look.emblem, 1 + league.id / 3};
        return all;
    }();
    return packs;
}

void Goods::DrawPack(QPainter& painter, const Pack& pack)
{
    // A file that can't be opened gives an empty text, not an error.
    const auto text = [](const QString& name) {
        QFile file(name);
        return file.open(QIODevice::ReadOnly) ? QString::fromUtf8(file.readAll()) : QString();
    };
    // Takes off the emblem's outer svg tags so that its shapes can sit inside the wrapper's
    // drawing, and its white fills so that they inherit the colour set around them. The emblem
    // file must begin with its svg tag, as the pattern is tied to the start of the text.
    static const QRegularExpression frame("^<svg[^>]*>|</svg>$| fill=\"#ffffff\"");
    QString drawing = text(QStringLiteral(":/packs/%1.svg").arg(pack.shape));
    drawing.replace("@emblem", text(EmblemFile(pack.emblem)).remove(frame));
    // The longer name first.
    const std::pair<const char*, QColor> tones[] = {
        {"@trimDeep", Canvas::Mix(pack.trim, Canvas::Mix(pack.light, pack.deep, 0.3), 0.42)},
        {"@trim", pack.trim},
        {"@shine", Canvas::Mix(pack.light, Qt::white, 0.45)},
        {"@light", pack.light},
        {"@middle", Canvas::Mix(pack.light, pack.deep, 0.4)},
        {"@deep", Canvas::Mix(pack.light, pack.deep, 0.78)},
        {"@dark", Canvas::Mix(pack.deep, night, 0.45)},
    };
    // Replaced in the order of the array: with "@trim" first, "@trimDeep" would turn into
    // something like "#f2b632Deep", which is no colour.
    for (const auto& [name, colour] : tones)
        drawing.replace(name, colour.name());
    QSvgRenderer(drawing.toUtf8()).render(&painter, QRectF(0, 0, 480, 640));
    for (int i = 0; i < pack.stars; ++i)
    {
        // Centres the row on 240, with 58 from star to star: three stand at 182, 240 and 298, two
        // at 211 and 269. Dividing by 2.0 keeps the half step that an even number needs.
        const double across = 240 + (i - (pack.stars - 1) / 2.0) * 58;
        Canvas::Icon(painter, EmblemFile("round-star"), {across - 27, 503, 54, 54}, pack.trim,
                     Canvas::Mix(pack.deep, night, 0.5), 4);
    }
}

const std::map<QString, Goods::Bundle>& Goods::Bundles()
{
    // Each pack must be a key of Packs(), and each of the goods the name of a drawing under
    // ":/goods".
    static const std::map<QString, Bundle> bundles{
        {"bundle_start", {{"pkg_perm_1", "pkg_perm_1"}, {"money-2", "health-2"}}},
        {"bundle_form", {{"pkg_perm_2"}, {"token-2"}}},
    };
    return bundles;
}

void Goods::DrawBundle(QPainter& painter, const Bundle& bundle)
{
    const QRectF suitcase(0, 80, 840, 600);
    const auto draw = [&painter](const QString& file, const QRectF& place) {
        QSvgRenderer(file).render(&painter, place);
    };
    // The back goes first and the front last, so that the contents seem to stand inside the case.
    draw(QStringLiteral(":/packs/suitcase-back.svg"), suitcase);
    for (std::size_t i = 0; i < bundle.packs.size(); ++i)
    {
        // Steps from the middle of the row: two packs get -0.5 and 0.5, so they stand at 230 and
        // 430, turned by -11 and 1 degrees. A single pack gets 0 and stands at 330.
        const double aside = double(i) - double(bundle.packs.size() - 1) / 2;
        painter.save();
        painter.translate(330 + aside * 200, 262);
        painter.rotate(-5 + aside * 12);
        painter.scale(0.74, 0.74);
        // Applied to the pack first, though written last: it puts the middle of the 480 by 640
        // paper at the origin, so that scaling and turning happen about that middle.
        painter.translate(-240, -320);
        // An unknown code makes at() throw.
        DrawPack(painter, Packs().at(bundle.packs[i]));
        painter.restore();
    }
    // There are two places only: a third thing would be drawn over the second.
    for (std::size_t i = 0; i < bundle.goods.size(); ++i)
        draw(QStringLiteral(":/goods/%1.svg").arg(bundle.goods[i]),
             i == 0 ? QRectF(440, 216, 260, 260) : QRectF(140, 246, 220, 220));
    draw(QStringLiteral(":/packs/suitcase-front.svg"), suitcase);
}

void Goods::DrawTrophy(QPainter& painter, const League& league)
{
    // The game's own cup, with the league's badge where its star is.
    const bool isSilver = league.id % 3 == 1;
    painter.save();
    // The cup's 800 by 1000 shrinks to about 410 by 512, and 51 on the left centres it in the
    // square.
    painter.translate(51, 0);
    painter.scale(0.512, 0.512);
    QSvgRenderer(isSilver ? QStringLiteral(":/prizes/cup-silver.svg") : QStringLiteral(":/prizes/cup-gold.svg"))
        .render(&painter, QRectF(0, 0, 800, 1000));
    // The two cup drawings have this spot at different heights.
    const QPointF middle(400, isSilver ? 360 : 330);
    const auto disc = [&](double radius, const QBrush& fill) {
        painter.setBrush(fill);
        painter.drawEllipse(middle, radius, radius);
    };
    painter.setPen(Qt::NoPen);
    // Painted from large to small, so each disc leaves a ring of the one below: 12 units of night,
    // then 18 of metal. Another order would hide the smaller ones.
    disc(142, night);
    disc(130, isSilver ? silver : gold);
    disc(112, Canvas::Mix(league.look.dark, night, 0.4));
    const QRectF face(middle - QPointF(104, 104), QSizeF(208, 208));
    disc(104, Canvas::Down(face, league.look.light, league.look.dark));
    Canvas::Icon(painter, EmblemFile(league.look.emblem), face.adjusted(26, 26, -26, -26), QColor(Qt::white),
                 Canvas::Mix(league.look.dark, night, 0.5), 4);
    painter.restore();
}
