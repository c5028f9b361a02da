/*
 * Paints club crests and league badges with the tools of Canvas, on a field of 512 by 512 units.
 * DrawClub works from back to front: shadow, cloth inside the clipped outline, rims, emblem,
 * scroll and gloss. Only a round crest carries the club's name, in a ring; the other shapes show a
 * founding year on a scroll. DrawLeague builds a badge whose beams depend on the league's id, and
 * DrawLeagueInWhite reduces it to a white drawing. Later layers cover earlier ones, so the order
 * of the calls shapes the result.
 */
#include "localserver/pictures/Crests.h"

#include "localserver/pictures/Canvas.h"

#include <QLocale>

#include <cmath>
#include <numbers>

namespace {
// The middle of the 512 units. Mirroring uses x = 512 - x, so a drawing meant to be symmetric must
// have its axis at 256.
constexpr QPointF centre(256, 256);
const QColor night(0x0A1018);

QPainterPath Polygon(std::initializer_list<QPointF> points)
{
    QPainterPath path;
    path.addPolygon(QPolygonF(QList<QPointF>(points)));
    path.closeSubpath();
    return path;
}

/// The right half from top to bottom, and the same on the left.
QPainterPath Mirrored(const QPainterPath& right)
{
    QPainterPath whole = right;
    // The copy is reversed so that the path runs on from the foot up the left side. The right half
    // must begin and end at x = 256, where the two halves meet without a gap.
    whole.connectPath(QTransform(-1, 0, 0, 1, 512, 0).map(right).toReversed());
    whole.closeSubpath();
    return whole;
}

QPainterPath Outline(CrestShape shape)
{
    QPainterPath path;
    switch (shape)
    {
    case CrestShape::Round:
        path.addEllipse(centre, 226, 226);
        return path;
    case CrestShape::Hexagon:
        return Polygon({{256, 22}, {462, 132}, {462, 380}, {256, 490}, {50, 380}, {50, 132}});
    case CrestShape::Diamond:
        path.moveTo(256, 20);
        path.cubicTo(330, 100, 412, 182, 492, 256);
        path.cubicTo(412, 330, 330, 412, 256, 492);
        return Mirrored(path);
    case CrestShape::Shield:
        path.moveTo(256, 30);
        path.cubicTo(318, 66, 390, 74, 448, 66);
        path.cubicTo(470, 220, 452, 392, 256, 490);
        return Mirrored(path);
    case CrestShape::Heater:
        path.moveTo(256, 36);
        path.lineTo(446, 36);
        path.lineTo(446, 250);
        path.cubicTo(446, 376, 366, 446, 256, 492);
        return Mirrored(path);
    case CrestShape::Swiss:
        path.moveTo(256, 52);
        path.quadTo(330, 78, 400, 24);
        path.quadTo(428, 78, 470, 100);
        path.cubicTo(424, 190, 486, 356, 256, 492);
        return Mirrored(path);
    case CrestShape::Pennant:
        path.moveTo(256, 30);
        path.lineTo(420, 30);
        path.quadTo(444, 30, 444, 54);
        path.lineTo(444, 360);
        path.lineTo(256, 490);
        return Mirrored(path);
    case CrestShape::Cartouche:
        path.moveTo(256, 22);
        path.cubicTo(300, 58, 350, 48, 398, 70);
        path.cubicTo(440, 92, 430, 140, 448, 186);
        path.cubicTo(476, 262, 440, 400, 256, 492);
        return Mirrored(path);
    }
    return path;
}

/// A line of this width along the inside of the clip's shape.
void Rim(QPainter& painter, const QPainterPath& shape, const QBrush& brush, double width)
{
    // The pen is centred on the outline and the clip cuts off its outer half, so it has to be
    // twice as wide. The caller must have clipped to the same shape.
    painter.strokePath(shape, QPen(brush, width * 2, Qt::SolidLine, Qt::FlatCap, Qt::MiterJoin));
}

QString Year(const ProClub& club)
{
    // Clubs of a league in "ir" get Persian digits; the year itself is not converted.
    const bool isPersian = Catalogue::Get().leagues[std::size_t(club.league)].countryShort == "ir";
    QLocale locale(isPersian ? QLocale::Persian : QLocale::English);
    // Without this a year such as 1907 would be written with a separator, as 1,907.
    locale.setNumberOptions(QLocale::OmitGroupSeparator);
    return locale.toString(club.look.founded);
}

/// A name around the field, as on the badge of an old club.
void DrawRing(QPainter& painter, const ProClub& club, const QColor& ring, const QColor& ink)
{
    QPainterPath band;
    band.addEllipse(centre, 208, 208);
    painter.fillPath(band, Canvas::Down(band.boundingRect(), Canvas::Mix(ring, Qt::white, 0.08),
                                        Canvas::Mix(ring, Qt::black, 0.25)));
    const double longest = 400; // more would meet the year
    double size = 52;
    const double length = Canvas::Words(club.name, size, centre).boundingRect().width();
    // Measured at full size first and shrunk only when too long: a name of 500 units gets 52 * 400
    // / 500 = 41.6.
    size = std::min(size, size * longest / length);
    painter.fillPath(Canvas::WordsOnArc(club.name, size, centre, 172 - size * 0.06, false), ink);
    if (club.look.founded)
        painter.fillPath(Canvas::WordsOnArc(Year(club), 42, centre, 190, true), ink);
    else
        for (const double side : {-1.0, 0.0, 1.0})
            painter.fillPath(Canvas::WordsOnArc(QStringLiteral("★"), 34, centre + QPointF(side * 0.001, 0), 190, true),
                             ink);
}

/// The year on a scroll at the foot.
void DrawScroll(QPainter& painter, const ProClub& club, const QColor& cloth, const QColor& ink)
{
    QPainterPath tails;
    for (const double side : {-1.0, 1.0})
    {
        QPainterPath tail = Polygon({{136, 402}, {66, 392}, {88, 424}, {66, 456}, {150, 462}});
        // The right tail is the left one mirrored. Both are drawn before the front, which covers
        // their inner ends.
        tails.addPath(side < 0 ? tail : QTransform(-1, 0, 0, 1, 512, 0).map(tail));
    }
    QPainterPath front;
    front.moveTo(112, 386);
    front.quadTo(256, 428, 400, 386);
    front.lineTo(400, 444);
    front.quadTo(256, 486, 112, 444);
    front.closeSubpath();
    const QColor dark = Canvas::Mix(cloth, Qt::black, 0.72);
    const QPen line(dark, 7, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin);
    painter.setPen(line);
    painter.setBrush(Canvas::Mix(cloth, Qt::black, 0.3));
    painter.drawPath(tails);
    painter.setBrush(Canvas::Down(front.boundingRect(), Canvas::Mix(cloth, Qt::white, 0.2), cloth));
    painter.drawPath(front);
    // At x = 256 the curved edges of the front lie at y = 407 and 465, so 436 is exactly halfway
    // between them.
    painter.fillPath(Canvas::Words(Year(club), 54, {256, 436}), ink);
}
}

// Positions are shares of the area, so one pattern fits a cloth of any size. The first colour
// covers everything and the pattern is laid over it in the second. The sash reaches beyond the
// sides, so the caller has to clip, and some patterns leave the painter's pen and brush changed.
void Crests::DrawCloth(QPainter& painter, const ClubLook& look, const QRectF& area)
{
    const QColor second(look.second);
    const double width = area.width();
    const double height = area.height();
    const auto strip = [&](double x, double y, double w, double h) {
        painter.fillRect(QRectF(area.x() + x * width, area.y() + y * height, w * width, h * height), second);
    };
    const auto shape = [&](std::initializer_list<QPointF> points) {
        QPolygonF polygon;
        for (const QPointF& point : points)
            polygon << QPointF(area.x() + point.x() * width, area.y() + point.y() * height);
        painter.setPen(Qt::NoPen);
        painter.setBrush(second);
        painter.drawPolygon(polygon);
    };
    painter.fillRect(area, QColor(look.first));
    switch (look.pattern)
    {
    case ShirtPattern::Plain:
        break;
    case ShirtPattern::Stripes:
        // Seven equal stripes, of which the second, fourth and sixth are painted; both edges keep
        // the first colour.
        for (const int i : {1, 3, 5})
            strip(i / 7.0, 0, 1 / 7.0, 1);
        break;
    case ShirtPattern::Pinstripes:
        for (int i = 1; i < 10; ++i)
            strip(i / 10.0 - 0.008, 0, 0.016, 1);
        break;
    case ShirtPattern::Hoops:
        for (const int i : {1, 3, 5})
            strip(0, i / 7.0, 1, 1 / 7.0);
        break;
    case ShirtPattern::Halves:
        strip(0.5, 0, 0.5, 1);
        break;
    case ShirtPattern::Quarters:
        strip(0.5, 0, 0.5, 0.5);
        strip(0, 0.5, 0.5, 0.5);
        break;
    case ShirtPattern::Sash:
        shape({{-0.05, 0.02}, {0.2, 0}, {1.05, 0.76}, {1.05, 1}, {0.85, 1}, {-0.05, 0.3}});
        break;
    case ShirtPattern::Chevron:
        shape({{0, 0.2}, {0.5, 0.58}, {1, 0.2}, {1, 0.45}, {0.5, 0.83}, {0, 0.45}});
        break;
    case ShirtPattern::Band:
        strip(0, 0.36, 1, 0.28);
        break;
    case ShirtPattern::Cross:
        // 0.39 plus half of 0.22 is 0.5, so both bars run through the middle.
        strip(0.39, 0, 0.22, 1);
        strip(0, 0.39, 1, 0.22);
        break;
    }
}

void Crests::DrawClub(QPainter& painter, const ProClub& club)
{
    const ClubLook& look = club.look;
    const QPainterPath outline = Outline(look.crest);
    const QRectF bounds = outline.boundingRect();
    const QColor first(look.first);
    const QColor trim(look.trim);
    const QColor dark = Canvas::Mix(first, night, 0.78);
    const bool isRound = look.crest == CrestShape::Round;
    const bool hasScroll = look.founded && !isRound;

    // Drawn before the clip is set, because the shadow falls outside the outline.
    Canvas::Shadow(painter, outline, 12);
    painter.save();
    painter.setClipPath(outline);
    // The inset equals the widest rim below, so the cloth's pattern is fitted to the part that
    // stays visible.
    QRectF heart = bounds.adjusted(36, 36, -36, -36);
    if (isRound)
    {
        // The ring reaches out to 208 and the outline to 226, so trim shows between them as a
        // border.
        painter.fillRect(bounds, trim);
        DrawRing(painter, club, dark, Canvas::Clearer(dark, trim, Qt::white));
        QPainterPath inner;
        inner.addEllipse(centre, 146, 146);
        heart = inner.boundingRect();
        painter.fillPath(inner, trim);
        inner = {};
        inner.addEllipse(centre, 136, 136);
        // Cloth is now confined to a radius of 136, which leaves ten units of the trim disc around
        // it.
        painter.setClipPath(inner, Qt::IntersectClip);
    }
    // Four units more on each side let the cloth run under the rim, so no gap opens between them.
    DrawCloth(painter, look, heart.adjusted(-4, -4, 4, 4));
    QLinearGradient light = Canvas::Down(heart, QColor(255, 255, 255, 46), QColor(0, 0, 0, 92));
    // The light fades out by 45 percent of the height and the shade begins there; without this
    // stop the two would blend across the middle.
    light.setColorAt(0.45, QColor(0, 0, 0, 0));
    painter.fillRect(bounds, light);
    painter.restore();

    painter.save();
    painter.setClipPath(outline);
    if (!isRound)
    {
        // The widest goes first and narrower ones cover its outer part. From the edge inwards this
        // shows dark up to 11 units, metal up to 29 and a dark line up to 36.
        Rim(painter, outline, dark, 36);
        Rim(painter, outline, Canvas::Metal(bounds, trim), 29);
    }
    Rim(painter, outline, dark, isRound ? 8 : 11);
    painter.restore();

    // On busy cloth the emblem stands on a disc of its own.
    const bool isBusy = look.pattern != ShirtPattern::Plain && look.pattern != ShirtPattern::Pinstripes;
    const double size = isRound ? 176 : hasScroll ? 216 : 244;
    // A scroll starts at y = 386 at its ends, so the emblem moves up to make room. The outlines
    // that are the same above and below keep it at 256 when there is no scroll.
    const QPointF middle(256, isRound ? 256
                              : look.crest == CrestShape::Hexagon || look.crest == CrestShape::Diamond
                                  ? (hasScroll ? 226 : 256)
                              : hasScroll ? 222
                                          : 240);
    QColor ground = first;
    if (isBusy)
    {
        // A light colour would turn to mud in the shade.
        for (const QRgb colour : {look.trim, look.second, look.first})
            if (Canvas::Brightness(colour) < 0.55)
                ground = Canvas::Mix(colour, night, 0.3);
        QPainterPath disc;
        disc.addEllipse(middle, size * 0.62, size * 0.62);
        // Three discs, each smaller than the last, leave a dark edge and a metal ring around the
        // ground.
        painter.fillPath(disc, dark);
        disc = {};
        disc.addEllipse(middle, size * 0.6, size * 0.6);
        painter.fillPath(disc, Canvas::Metal(disc.boundingRect(), trim));
        disc = {};
        disc.addEllipse(middle, size * 0.55, size * 0.55);
        painter.fillPath(disc, Canvas::Down(disc.boundingRect(), Canvas::Mix(ground, Qt::white, 0.12),
                                            Canvas::Mix(ground, Qt::black, 0.3)));
    }
    // At 0.76 of the size the corners of the emblem's square lie 0.54 sizes from the middle, just
    // inside the inner disc of 0.55.
    const double shown = isBusy ? size * 0.76 : size;
    const QRectF place(middle - QPointF(shown, shown) / 2, QSizeF(shown, shown));
    // The trim is used unless white or dark stands out more against the ground.
    const QColor ink = Canvas::Clearer(ground, trim, Canvas::Clearer(ground, Qt::white, dark));
    // The emblem gets a line around it only when it lies straight on the cloth; on a disc the
    // ground was picked for it.
    Canvas::Icon(painter, QStringLiteral(":/emblems/%1.svg").arg(look.emblem), place,
                 Canvas::Down(place, Canvas::Mix(ink, Qt::white, 0.25), ink), Canvas::Clearer(ink, dark, Qt::white),
                 isBusy ? 0 : 6);

    if (hasScroll)
        DrawScroll(painter, club, trim, Canvas::Clearer(trim, dark, Qt::white));

    // Enamel catches the light.
    painter.save();
    painter.setClipPath(outline);
    QPainterPath gloss;
    // The ellipse ends at y = 230, so only the upper part shines. It comes last and covers emblem
    // and rims as well.
    gloss.addEllipse(QPointF(200, 40), 330, 190);
    painter.fillPath(gloss, Canvas::Down(gloss.boundingRect(), QColor(255, 255, 255, 70), QColor(255, 255, 255, 8)));
    painter.restore();
}

void Crests::DrawLeague(QPainter& painter, const League& league)
{
    const QColor light(league.look.light);
    const QColor dark(league.look.dark);
    const QColor trim(league.look.trim);
    // A badge with soft corners, turned a little differently in each league.
    QPainterPath outline;
    outline.addRoundedRect(QRectF(40, 40, 432, 432), 128, 128);
    Canvas::Shadow(painter, outline, 12);
    painter.fillPath(outline, trim);
    QPainterPath field;
    // Inset by 14 on each side, with corners smaller by the same 14, so the border of trim is
    // equally wide all round.
    field.addRoundedRect(QRectF(54, 54, 404, 404), 114, 114);
    painter.save();
    painter.setClipPath(field);
    painter.fillRect(field.boundingRect(), Canvas::Down(field.boundingRect(), light, dark));
    // Beams rise behind the emblem, each league's in its own number.
    const int beams = 7 + league.id * 2;
    // Each beam is half as wide as the step to the next, so light and gap are equal. An id of 1
    // gives 9 beams, 40 degrees apart and 20 wide, turned by 0.3 radians.
    for (int i = 0; i < beams; ++i)
    {
        const double from = std::numbers::pi * 2 * i / beams + league.id * 0.3;
        const double width = std::numbers::pi / beams;
        // A reach of 400 passes even the field's farthest corner, about 318 away; the clip cuts
        // off the rest.
        const auto at = [](double angle) { return QPointF(256 + std::cos(angle) * 400, 300 + std::sin(angle) * 400); };
        painter.fillPath(Polygon({{256, 300}, at(from), at(from + width)}), QColor(255, 255, 255, 22));
    }
    painter.setPen(QPen(trim, 9));
    painter.setBrush(Canvas::Mix(dark, Qt::black, 0.35));
    // Only the top of this ellipse shows, a hill rising to y = 362 at the foot of the field.
    painter.drawEllipse(QPointF(256, 552), 230, 190);
    painter.restore();
    const QRectF emblem(142, 84, 228, 228);
    Canvas::Icon(painter, QStringLiteral(":/emblems/%1.svg").arg(league.look.emblem), emblem,
                 Canvas::Down(emblem, Qt::white, Canvas::Mix(trim, Qt::white, 0.4)), Canvas::Mix(dark, Qt::black, 0.3),
                 6);
    const QRectF ball(206, 336, 100, 100);
    painter.setPen(Qt::NoPen);
    painter.setBrush(Canvas::Mix(dark, Qt::black, 0.6));
    // A dark disc slightly smaller than the ball shows wherever the icon is open, and its edge
    // does not stick out.
    painter.drawEllipse(ball.adjusted(4, 4, -4, -4));
    Canvas::Icon(painter, QStringLiteral(":/emblems/soccer-ball.svg"), ball, QColor(Qt::white));
}

void Crests::DrawLeagueInWhite(QPainter& painter, const League& league)
{
    painter.setPen(QPen(Qt::white, 20));
    // Half of the 20 unit pen falls outside, so the frame spans 40 to 472 like the coloured badge.
    // The painter must come without a brush, or the frame would be filled.
    painter.drawRoundedRect(QRectF(50, 50, 412, 412), 118, 118);
    Canvas::Icon(painter, QStringLiteral(":/emblems/%1.svg").arg(league.look.emblem), {136, 96, 240, 240},
                 QColor(Qt::white));
    Canvas::Icon(painter, QStringLiteral(":/emblems/soccer-ball.svg"), {210, 346, 92, 92}, QColor(Qt::white));
}
