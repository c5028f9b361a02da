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

QPainterPath Round(const QRectF& area, double radius)
{
    QPainterPath path;
    path.addRoundedRect(area, radius, radius);
    return path;
}
QPainterPath Disc(QPointF middle, double across, double down)
{
    QPainterPath path;
    path.addEllipse(middle, across, down);
    return path;
}

/// Half of a cup from the rim to the foot: how wide it is at which height.
const std::vector<QPointF>& CupProfile(int league)
{
    static const std::vector<std::vector<QPointF>> cups{
        {{112, 70}, {108, 130}, {84, 210}, {30, 262}, {20, 306}, {34, 346}, {70, 366}},
        {{128, 84}, {124, 150}, {112, 200}, {58, 250}, {18, 280}, {26, 330}, {78, 366}},
        {{62, 52}, {80, 120}, {98, 190}, {72, 252}, {22, 290}, {28, 334}, {66, 366}},
        {{150, 108}, {142, 150}, {110, 196}, {46, 228}, {22, 262}, {24, 322}, {80, 366}},
        {{84, 44}, {70, 110}, {92, 176}, {60, 240}, {18, 280}, {40, 326}, {62, 366}},
        {{120, 60}, {96, 104}, {110, 170}, {80, 236}, {26, 268}, {20, 320}, {84, 366}},
        {{104, 58}, {112, 120}, {104, 196}, {70, 244}, {30, 270}, {30, 330}, {72, 366}},
    };
    return cups[std::size_t(league) % cups.size()];
}

QPainterPath Cup(const std::vector<QPointF>& profile)
{
    // A smooth line through the points of both sides.
    QPainterPath path(QPointF(256 + profile.front().x(), profile.front().y()));
    for (std::size_t i = 0; i + 1 < profile.size(); ++i)
    {
        const QPointF before = profile[i ? i - 1 : 0], from = profile[i], to = profile[i + 1],
                      after = profile[std::min(i + 2, profile.size() - 1)];
        const QPointF middle(256, 0);
        path.cubicTo(middle + from + (to - before) / 6, middle + to - (after - from) / 6, middle + to);
    }
    path.connectPath(QTransform(-1, 0, 0, 1, 512, 0).map(path).toReversed());
    path.closeSubpath();
    return path;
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
            {"pkg_qst_1", {"ماموریت", "youth", 0x1FB5B5, 0x06363C, 0xDFFFFB, "star-formation", 1}},
            {"pkg_qst_2", {"ماموریت", "youth", 0xF08A2C, 0x56220A, 0xFFE9CC, "star-formation", 2}},
            {"pkg_qst_3", {"ماموریت", "youth", 0xD946A8, 0x4A0B3A, 0xFFE1F4, "star-formation", 3}},
        };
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
    const auto text = [](const QString& name) {
        QFile file(name);
        return file.open(QIODevice::ReadOnly) ? QString::fromUtf8(file.readAll()) : QString();
    };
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
    for (const auto& [name, colour] : tones)
        drawing.replace(name, colour.name());
    QSvgRenderer(drawing.toUtf8()).render(&painter, QRectF(0, 0, 480, 640));
    for (int i = 0; i < pack.stars; ++i)
    {
        const double across = 240 + (i - (pack.stars - 1) / 2.0) * 58;
        Canvas::Icon(painter, EmblemFile("round-star"), {across - 27, 503, 54, 54}, pack.trim,
                     Canvas::Mix(pack.deep, night, 0.5), 4);
    }
}

const std::map<QString, Goods::Bundle>& Goods::Bundles()
{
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
    draw(QStringLiteral(":/packs/suitcase-back.svg"), suitcase);
    for (std::size_t i = 0; i < bundle.packs.size(); ++i)
    {
        const double aside = double(i) - double(bundle.packs.size() - 1) / 2;
        painter.save();
        painter.translate(330 + aside * 200, 262);
        painter.rotate(-5 + aside * 12);
        painter.scale(0.74, 0.74);
        painter.translate(-240, -320);
        DrawPack(painter, Packs().at(bundle.packs[i]));
        painter.restore();
    }
    for (std::size_t i = 0; i < bundle.goods.size(); ++i)
        draw(QStringLiteral(":/goods/%1.svg").arg(bundle.goods[i]),
             i == 0 ? QRectF(440, 216, 260, 260) : QRectF(140, 246, 220, 220));
    draw(QStringLiteral(":/packs/suitcase-front.svg"), suitcase);
}

void Goods::DrawTrophy(QPainter& painter, const League& league)
{
    const QColor metal = league.id % 3 == 1 ? silver : gold;
    const QColor dark = Canvas::Mix(metal, night, 0.75);
    const std::vector<QPointF>& profile = CupProfile(league.id - 1);
    const QPainterPath cup = Cup(profile);
    const QRectF bounds = cup.boundingRect();
    const double rim = profile[1].x();
    const double top = profile[1].y();

    QPainterPath handle(QPointF(256 + rim * 0.94, top - 22));
    handle.cubicTo(256 + rim + 92, top - 34, 256 + rim + 62, top + 110, 256 + profile[3].x() + 8, profile[3].y() - 14);
    QPainterPath handles = handle;
    handles.addPath(QTransform(-1, 0, 0, 1, 512, 0).map(handle));
    Canvas::Shadow(painter, cup, 8);
    painter.strokePath(handles, QPen(dark, 30, Qt::SolidLine, Qt::RoundCap));
    painter.strokePath(handles, QPen(Canvas::Metal({60, 0, 392, 10}, metal), 18, Qt::SolidLine, Qt::RoundCap));
    painter.strokePath(cup, QPen(dark, 14, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.fillPath(cup, Canvas::Metal(bounds, metal));
    // The open mouth, and rings where the parts meet.
    const double mouth = profile.front().x();
    painter.fillPath(Disc({256, profile.front().y()}, mouth + 6, 17), dark);
    painter.fillPath(Disc({256, profile.front().y()}, mouth, 12),
                     Canvas::Metal({256 - mouth, 0, 2 * mouth, 1}, Canvas::Mix(metal, night, 0.45)));
    for (const std::size_t ring : {std::size_t(4), profile.size() - 1})
    {
        const QRectF band(256 - profile[ring].x() - 9, profile[ring].y() - 8, profile[ring].x() * 2 + 18, 17);
        painter.fillPath(Round(band.adjusted(-3, -3, 3, 3), 11), dark);
        painter.fillPath(Round(band, 8), Canvas::Metal(band, metal));
    }
    const QRectF foot(150, 378, 212, 84);
    painter.fillPath(Round(foot.adjusted(-7, -5, 7, 7), 18), Canvas::Mix(league.look.dark, night, 0.75));
    painter.fillPath(Round(foot, 13), Canvas::Metal(foot, Canvas::Mix(league.look.dark, night, 0.2)));
    painter.fillPath(Round({180, 396, 152, 48}, 8), Canvas::Metal({180, 396, 152, 48}, metal));
    painter.fillPath(Canvas::Words(league.name, 34, {256, 420}, 138), dark);
    const double size = std::min(rim * 1.16, 128.0);
    const QRectF emblem(256 - size / 2, top - size * 0.32, size, size);
    Canvas::Icon(painter, EmblemFile(league.look.emblem), emblem, Canvas::Mix(league.look.light, night, 0.2),
                 QColor(255, 255, 255, 150), 2.5);
}
