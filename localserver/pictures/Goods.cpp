#include "localserver/pictures/Goods.h"

#include "localserver/pictures/Canvas.h"

#include <cmath>
#include <numbers>

namespace {
const QColor gold(0xF2B632);
const QColor silver(0xC4CFDC);
const QColor bronze(0xC98252);
const QColor night(0x0A1220);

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

/// Paper cut with a saw, as packs are.
QPainterPath PackOutline(const QRectF& area)
{
    constexpr int teeth = 26;
    const double step = area.width() / teeth;
    QPainterPath path(area.topLeft());
    for (int i = 0; i < teeth; ++i)
    {
        path.lineTo(area.left() + (i + 0.5) * step, area.top() - 9);
        path.lineTo(area.left() + (i + 1) * step, area.top());
    }
    for (int i = teeth; i > 0; --i)
    {
        path.lineTo(area.left() + i * step, area.bottom());
        path.lineTo(area.left() + (i - 0.5) * step, area.bottom() + 9);
    }
    path.lineTo(area.bottomLeft());
    path.closeSubpath();
    return path;
}

// Every piece stands in a square of 100 units.

void DrawDisc(QPainter& painter, const QColor& colour, const QString& emblem)
{
    const QColor dark = Canvas::Mix(colour, night, 0.6);
    painter.fillPath(Disc({50, 57}, 46, 42), dark);
    painter.fillPath(Disc({50, 55}, 45, 41), Canvas::Metal({5, 0, 90, 100}, Canvas::Mix(colour, night, 0.25)));
    painter.fillPath(Disc({50, 46}, 45, 41), dark);
    painter.fillPath(Disc({50, 46}, 43, 39),
                     Canvas::Down({0, 6, 100, 80}, Canvas::Mix(colour, Qt::white, 0.62), colour));
    painter.fillPath(Disc({50, 46}, 35, 31), Canvas::Mix(colour, night, 0.32));
    painter.fillPath(Disc({50, 47}, 34, 30),
                     Canvas::Down({0, 16, 100, 62}, colour, Canvas::Mix(colour, Qt::white, 0.3)));
    Canvas::Icon(painter, EmblemFile(emblem), {28, 24, 44, 44}, Canvas::Mix(colour, Qt::white, 0.85),
                 Canvas::Mix(colour, night, 0.5), 1.6);
    painter.fillPath(Disc({36, 26}, 14, 6), QColor(255, 255, 255, 120));
}

void DrawNotes(QPainter& painter)
{
    const QColor green(0x2FA866);
    const QColor dark = Canvas::Mix(green, night, 0.65);
    for (int i = 4; i >= 0; --i)
    {
        const QRectF note(4, 28 + i * 5, 92, 44);
        painter.fillPath(Round(note.adjusted(-1.5, -1.5, 1.5, 1.5), 6), dark);
        painter.fillPath(Round(note, 5), Canvas::Down(note, Canvas::Mix(green, Qt::white, 0.5 - i * 0.05), green));
    }
    painter.setPen(QPen(Canvas::Mix(green, night, 0.35), 2));
    painter.setBrush(Qt::NoBrush);
    painter.drawRoundedRect(QRectF(10, 34, 80, 32), 3, 3);
    painter.setPen(Qt::NoPen);
    painter.fillPath(Disc({50, 50}, 12, 12), Canvas::Mix(green, night, 0.3));
    Canvas::Icon(painter, EmblemFile("soccer-ball"), {40, 40, 20, 20}, QColor(0xE9FFF2));
    painter.fillRect(QRectF(70, 27, 12, 46), QColor(0xF3E7C2));
    painter.fillRect(QRectF(70, 73, 12, 20), QColor(0xD8C48F));
}

void DrawBottle(QPainter& painter)
{
    const QColor green(0x27B57A);
    const QColor dark = Canvas::Mix(green, night, 0.72);
    const QPainterPath body = Round({28, 26, 44, 70}, 13);
    painter.fillPath(Round({25, 23, 50, 76}, 15), dark);
    painter.fillPath(body, Canvas::Metal({28, 26, 44, 70}, green));
    painter.fillPath(Round({34, 8, 32, 18}, 5), dark);
    painter.fillPath(Round({37, 10, 26, 16}, 4), Canvas::Metal({37, 10, 26, 16}, QColor(0xF4F7FB)));
    painter.fillPath(Round({44, 1, 12, 11}, 4), dark);
    painter.fillPath(Round({46, 3, 8, 8}, 3), QColor(0xFFB238));
    painter.fillPath(Round({28, 42, 44, 34}, 2), QColor(255, 255, 255, 235));
    Canvas::Icon(painter, EmblemFile("sprint"), {35, 44, 30, 30}, Canvas::Mix(green, night, 0.3));
}

void DrawKit(QPainter& painter)
{
    const QColor red(0xE5484D);
    const QColor dark = Canvas::Mix(red, night, 0.7);
    painter.setPen(QPen(dark, 9));
    painter.setBrush(Qt::NoBrush);
    painter.drawRoundedRect(QRectF(34, 12, 32, 24), 8, 8);
    painter.setPen(QPen(silver, 4));
    painter.drawRoundedRect(QRectF(34, 12, 32, 24), 8, 8);
    painter.setPen(Qt::NoPen);
    painter.fillPath(Round({3, 23, 94, 70}, 14), dark);
    painter.fillPath(Round({6, 26, 88, 64}, 11),
                     Canvas::Down({6, 26, 88, 64}, Canvas::Mix(red, Qt::white, 0.25), Canvas::Mix(red, night, 0.2)));
    painter.fillPath(Disc({50, 58}, 24, 24), QColor(Qt::white));
    painter.fillRect(QRectF(44.5, 42, 11, 32), red);
    painter.fillRect(QRectF(34, 52.5, 32, 11), red);
    painter.fillPath(Round({12, 30, 76, 9}, 4), QColor(255, 255, 255, 70));
}

void DrawSpark(QPainter& painter)
{
    const QColor yellow(0xFFC93C);
    QRadialGradient glow(50, 50, 50);
    glow.setColorAt(0, QColor(255, 224, 130, 190));
    glow.setColorAt(1, QColor(255, 190, 60, 0));
    painter.fillPath(Disc({50, 50}, 50, 50), glow);
    Canvas::Icon(painter, EmblemFile("power-lightning"), {10, 6, 80, 88},
                 Canvas::Down({10, 6, 80, 88}, QColor(0xFFF6C9), yellow), QColor(0x5A3200), 3.4);
}

void DrawPiece(QPainter& painter, Goods::Kind kind)
{
    using enum Goods::Kind;
    painter.setPen(Qt::NoPen);
    switch (kind)
    {
    case Coin:
        return DrawDisc(painter, QColor(0xFFB238), "round-star");
    case Token:
        return DrawDisc(painter, QColor(0x3F97F0), "soccer-ball");
    case Money:
        return DrawNotes(painter);
    case Stamina:
        return DrawBottle(painter);
    case Health:
        return DrawKit(painter);
    case Energy:
        return DrawSpark(painter);
    }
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
            {"pkg_ad_1", {"برنزی", bronze, brown, 0xFFD9B8, "soccer-ball", 1}},
            {"pkg_ad_2", {"نقره‌ای", silver, grey, 0xFFFFFF, "soccer-ball", 2}},
            {"pkg_ad_3", {"طلایی", gold, amber, 0xFFF3C0, "soccer-ball", 3}},
            {"pkg_perm_1", {"جوانان", 0x2FB67C, 0x07402E, 0xEAFFF4, "eagle-head", 1}},
            {"pkg_perm_2", {"حرفه‌ای‌ها", 0x3F8CFF, 0x0B2560, 0xE6F0FF, "lion", 2}},
            {"pkg_perm_3", {"قهرمانان", 0xE0485C, 0x4A0B1C, 0xFFE3B0, "crown", 3}},
            {"pkg_spc_1", {"ستاره‌ها", 0x8B5CF6, 0x1E0F4E, 0xFFD65A, "polar-star", 3}},
            {"pkg_rwd_1", {"جایزهٔ برنزی", bronze, brown, 0xFFD9B8, "laurels", 1}},
            {"pkg_rwd_2", {"جایزهٔ نقره‌ای", silver, grey, 0xFFFFFF, "laurels", 2}},
            {"pkg_rwd_3", {"جایزهٔ طلایی", gold, amber, 0xFFF3C0, "laurels", 3}},
            {"pkg_qst_1", {"ماموریت", 0x1FB5B5, 0x06363C, 0xDFFFFB, "star-formation", 1}},
            {"pkg_qst_2", {"ماموریت", 0xF08A2C, 0x56220A, 0xFFE9CC, "star-formation", 2}},
            {"pkg_qst_3", {"ماموریت", 0xD946A8, 0x4A0B3A, 0xFFE1F4, "star-formation", 3}},
        };
        for (const League& league : Catalogue::Get().leagues)
            all["pkg_league_" + league.code] = {
                league.name,      league.look.light,  Canvas::Mix(league.look.dark, night, 0.3),
                league.look.trim, league.look.emblem, 1 + league.id / 3};
        return all;
    }();
    return packs;
}

void Goods::DrawPack(QPainter& painter, const Pack& pack)
{
    const QRectF area(44, 30, 392, 580);
    const QPainterPath outline = PackOutline(area);
    Canvas::Shadow(painter, outline, 12);
    painter.save();
    painter.setClipPath(outline);
    QLinearGradient foil(area.topLeft(), area.bottomRight());
    foil.setColorAt(0, Canvas::Mix(pack.light, Qt::white, 0.35));
    foil.setColorAt(0.38, pack.light);
    foil.setColorAt(1, pack.deep);
    painter.fillRect(area.adjusted(0, -10, 0, 10), foil);
    // Beams from behind the emblem, and creases that catch the light.
    const QPointF heart(240, 268);
    for (int i = 0; i < 18; ++i)
    {
        const double angle = std::numbers::pi * i / 9;
        const auto at = [&](double more) {
            return heart + QPointF(std::cos(angle + more), std::sin(angle + more)) * 700;
        };
        painter.setBrush(QColor(255, 255, 255, i % 2 ? 26 : 12));
        painter.setPen(Qt::NoPen);
        painter.drawPolygon(QPolygonF({heart, at(0), at(0.17)}));
    }
    QRadialGradient glow(heart, 210);
    glow.setColorAt(0, QColor(255, 255, 255, 190));
    glow.setColorAt(0.5, QColor(255, 255, 255, 60));
    glow.setColorAt(1, QColor(255, 255, 255, 0));
    painter.fillRect(area, glow);
    painter.setBrush(QColor(0, 0, 0, 40));
    painter.drawPolygon(QPolygonF({{44, 470}, {436, 396}, {436, 640}, {44, 640}}));
    painter.setBrush(Canvas::Mix(pack.deep, night, 0.25));
    painter.drawPolygon(QPolygonF({{44, 492}, {436, 418}, {436, 640}, {44, 640}}));
    painter.setPen(QPen(Canvas::Metal(area, pack.trim), 7));
    painter.drawLine(QPointF(40, 489), QPointF(440, 414));
    painter.setPen(Qt::NoPen);

    // Sealed above and below.
    for (const double y : {22.0, 572.0})
    {
        painter.fillRect(QRectF(area.left(), y, area.width(), 46), QColor(0, 0, 0, 60));
        for (double x = area.left(); x < area.right(); x += 12)
            painter.fillRect(QRectF(x, y, 4, 46), QColor(255, 255, 255, 50));
        painter.fillRect(QRectF(area.left(), y < 100 ? y + 46 : y - 3, area.width(), 3), QColor(0, 0, 0, 90));
    }
    QLinearGradient round(area.topLeft(), area.topRight());
    round.setColorAt(0, QColor(0, 0, 0, 110));
    round.setColorAt(0.07, QColor(255, 255, 255, 90));
    round.setColorAt(0.16, QColor(255, 255, 255, 0));
    round.setColorAt(0.86, QColor(0, 0, 0, 0));
    round.setColorAt(1, QColor(0, 0, 0, 130));
    painter.fillRect(area.adjusted(0, -10, 0, 10), round);
    painter.restore();

    const QRectF emblem(122, 150, 236, 236);
    Canvas::Icon(painter, EmblemFile(pack.emblem), emblem,
                 Canvas::Down(emblem, Qt::white, Canvas::Mix(pack.trim, pack.light, 0.25)),
                 Canvas::Mix(pack.deep, night, 0.5), 9);
    for (int i = 0; i < pack.stars; ++i)
    {
        const double across = 240 + (i - (pack.stars - 1) / 2.0) * 58;
        Canvas::Icon(painter, EmblemFile("round-star"), {across - 26, i % 2 ? 82.0 : 92.0, 52, 52}, pack.trim,
                     Canvas::Mix(pack.deep, night, 0.5), 4);
    }
    painter.fillPath(Canvas::Words(pack.title, 66, {240, 520}, 330), pack.trim);
}

void Goods::DrawHeap(QPainter& painter, Kind kind, int size)
{
    // From the back to the front, as rows that grow.
    static const std::vector<std::vector<int>> rows{{1},       {1, 2},          {1, 2, 3},
                                                    {2, 3, 4}, {1, 2, 3, 4, 5}, {1, 2, 3, 4, 5, 6}};
    const std::vector<int>& heap = rows.at(std::size_t(std::clamp(size, 1, 6) - 1));
    const int widest = heap.back();
    const double piece = widest == 1 ? 380 : std::min(500.0 / (0.78 * widest + 0.22), 300.0);
    const double rise = piece * 0.5;
    const double height = piece + rise * double(heap.size() - 1);
    QRadialGradient floor(256, 0, 230);
    floor.setColorAt(0, QColor(0, 0, 0, 130));
    floor.setColorAt(1, QColor(0, 0, 0, 0));
    painter.save();
    painter.translate(0, 256 + height / 2 - 8);
    painter.scale(1, 0.16);
    painter.fillRect(QRectF(0, -240, 512, 480), floor);
    painter.restore();
    for (std::size_t row = 0; row < heap.size(); ++row)
        for (int i = 0; i < heap[row]; ++i)
        {
            painter.save();
            painter.translate(256 + (i - (heap[row] - 1) / 2.0) * piece * 0.78 - piece / 2,
                              256 - height / 2 + rise * double(row));
            painter.scale(piece / 100, piece / 100);
            DrawPiece(painter, kind);
            painter.restore();
        }
}

void Goods::DrawBundle(QPainter& painter)
{
    const char* const codes[] = {"pkg_perm_2", "pkg_perm_3", "pkg_spc_1"};
    const double turns[] = {-14, 14, 0};
    const QPointF places[] = {{142, 214}, {370, 214}, {256, 200}};
    for (int i = 0; i < 3; ++i)
    {
        painter.save();
        painter.translate(places[i]);
        painter.rotate(turns[i]);
        painter.scale(0.6, 0.6);
        painter.translate(-240, -320);
        DrawPack(painter, Packs().at(codes[i]));
        painter.restore();
    }
    painter.save();
    painter.translate(106, 252);
    painter.scale(0.58, 0.58);
    DrawHeap(painter, Kind::Coin, 5);
    painter.restore();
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
