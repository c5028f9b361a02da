/*
 * Paints the small pictures used on the pitch, such as discs, balls, shadows and lights, into one
 * image, and records which pixels each one took and how many metres it covers. PitchSprites::Draw
 * hands every picture to a Sheet as a size, a resolution and a paint function. The Sheet settles
 * the place at once but paints only in its own Draw, when the height of the whole image is known,
 * so that call has to come last. The paint functions work in metres around the picture's middle;
 * the Sheet moves, scales and clips the painter for them.
 */
#include "simulation/visuals/show/PitchSprites.h"

#include "engine/elements/PicturePainter.h"
#include "simulation/visuals/PitchFrame.h"

#include <QFont>
#include <QPainterPath>
#include <QSvgRenderer>

#include <cmath>
#include <functional>
#include <vector>

namespace {
constexpr double disc = PitchMeasures::DiscRadius;
constexpr QColor ink(0x05, 0x0e, 0x16), accent(0xff, 0xb2, 0x38), gold(0xf6, 0xc4, 0x53);

QColor WithAlpha(QColor colour, double alpha)
{
    colour.setAlphaF(float(alpha));
    return colour;
}
// Mixes channel by channel: part 0 gives the first colour and 1 the second. From accent to white
// with 0.35, green goes from 178 to 205 and blue from 56 to 126. Alpha is not carried over, so the
// result is opaque.
QColor Toward(const QColor& from, const QColor& to, double part)
{
    const auto mix = [part](int a, int b) { return int(std::lround(a + (b - a) * part)); };
    return QColor(mix(from.red(), to.red()), mix(from.green(), to.green()), mix(from.blue(), to.blue()));
}

/// Puts pictures side by side into one, each with a clear pixel around it, or its neighbours would shine in.
class Sheet
{
public:
    /// `paint` works in metres around the picture's middle, with y downwards.
    void Add(PitchSprite& sprite, QSizeF size, double pixelsPerMetre, std::function<void(QPainter&)> paint)
    {
        const QSize pixels(int(std::ceil(size.width() * pixelsPerMetre)),
                           int(std::ceil(size.height() * pixelsPerMetre)));
        // Two pixels more than the picture, for the clear one on each side. Pictures 100 pixels
        // wide take 102 each, so twenty fill 2040 of the 2048 and the next one starts a new row.
        // One wider than 2046 fits in no row.
        if (next.x() + pixels.width() + 2 > width)
            next = {0, bottom};
        const QRect place(next + QPoint(1, 1), pixels);
        next.rx() += pixels.width() + 2;
        // The tallest picture so far decides where the next row begins, so rows cannot overlap.
        bottom = std::max(bottom, next.y() + pixels.height() + 2);
        // The size comes from the rounded pixels, not from the size asked for, or the picture
        // would be slightly squeezed when drawn on the pitch.
        sprite = {place, QSizeF(pixels) / pixelsPerMetre};
        parts.push_back({place, pixelsPerMetre, std::move(paint)});
    }
    /// A plain colour that may be stretched to any size.
    void AddPlain(PitchSprite& sprite, const QColor& colour)
    {
        Add(sprite, {8, 8}, 1, [colour](QPainter& painter) { painter.fillRect(QRectF(-4, -4, 8, 8), colour); });
        // Only the middle 2 by 2 of the 8 by 8 pixels are used, so smoothing at their edges still
        // meets the same colour when they are stretched.
        sprite.from.adjust(3, 3, -3, -3);
        sprite.size = {1, 1};
    }
    QImage Draw() const
    {
        QImage picture(width, bottom, QImage::Format_ARGB32_Premultiplied);
        // A new QImage has undefined pixels, and the gaps between the pictures must be clear.
        picture.fill(Qt::transparent);
        PicturePainter painter(picture);
        painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
        for (const Part& part : parts)
        {
            painter.save();
            // Set before the painter moves, because the place is in pixels of the whole image.
            // Whatever a paint function draws beyond its size is cut off here instead of reaching
            // a neighbour.
            painter.setClipRect(part.place);
            // A QRect's own centre is in whole pixels: for one that starts at 0 and is 10 wide it
            // is 4, while the middle lies at 5.
            painter.translate(QRectF(part.place).center());
            painter.scale(part.pixelsPerMetre, part.pixelsPerMetre);
            painter.setPen(Qt::NoPen);
            part.paint(painter);
            painter.restore();
        }
        return picture;
    }

private:
    // A picture that has its place but is not painted yet. Its paint function runs after Add has
    // returned, so whatever it refers to must live until the sheet is drawn.
    struct Part
    {
        QRect place;
        double pixelsPerMetre;
        std::function<void(QPainter&)> paint;
    };
    static constexpr int width = 2048;
    // The upper left corner of the next cell, clear border included.
    QPoint next;
    int bottom = 0;
    std::vector<Part> parts;
};

// Draws with the painter's current pen, which Sheet has turned off; with one, the circle would
// grow by half the pen's width.
void Circle(QPainter& painter, double radius, const QBrush& brush)
{
    painter.setBrush(brush);
    painter.drawEllipse(QPointF(), radius, radius);
}

/// Full up to `inner`, and gone at `outer`.
QRadialGradient SoftLight(const QColor& colour, double inner, double outer, double strength)
{
    QRadialGradient light(QPointF(), outer);
    for (int i = 0; i <= 8; ++i)
    {
        // Nine stops follow a curve that falls with the square of what is left. From 1.5 to 6.5
        // with strength 0.5, the alpha at 4 is 0.5 * 0.5 * 0.5 = 0.125. Nearer than the first
        // stop, the gradient keeps that stop's colour.
        const double part = i / 8.0, left = 1 - part;
        light.setColorAt((inner + (outer - inner) * part) / outer, WithAlpha(colour, strength * left * left));
    }
    return light;
}

/// The number as a shape of that height around the origin.
QPainterPath Digits(int number, double height)
{
    QFont font(QStringLiteral("Vazirmatn"));
    font.setWeight(QFont::Black);
    // This size does not show in the result: the outline is measured and scaled to the wanted
    // height below.
    font.setPixelSize(100);
    QPainterPath text;
    text.addText({}, font, QString::number(number));
    const QRectF box = text.boundingRect();
    const double scale = height / box.height();
    // Two digits get closer together, or they would touch the rim.
    const double narrower = number > 9 ? 0.92 : 1;
    // The text is centred before it is scaled, and by its drawn outline rather than the font's
    // metrics, so its middle stays at the origin.
    return QTransform::fromScale(scale * narrower, scale).map(text.translated(-box.center()));
}

// Lays full circles on each other, each smaller than the last, so that what remains visible of the
// lower ones forms the rims. The order of the calls is therefore the order from the outside
// inwards.
void DrawDisc(QPainter& painter, const Kit& kit, bool isOwn, int number)
{
    const bool isLight = kit.Fill.lightnessF() > 0.8f;
    double radius = disc;
    if (isOwn)
    {
        // The glow ends at disc + 0.75, exactly the half size that PitchSprites::Draw reserves for
        // these discs. A wider one would be cut off.
        Circle(painter, disc + 0.75, SoftLight(kit.Ring, disc - 0.1, disc + 0.75, 0.55));
        Circle(painter, disc, ink);
        Circle(painter, disc - 0.06, kit.Ring);
        Circle(painter, disc - 0.36, ink);
        radius = disc - 0.44;
    }
    else
    {
        Circle(painter, disc, ink);
        Circle(painter, disc - 0.14, Toward(kit.Fill, Qt::white, isLight ? 0.6 : 0.42));
        radius = disc - 0.25;
    }
    // The lamps stand high: the upper edge is bright, the lower one lies in its own shade.
    QLinearGradient body(0, -radius, 0, radius);
    body.setColorAt(0, Toward(kit.Fill, Qt::white, 0.26));
    body.setColorAt(0.42, kit.Fill);
    body.setColorAt(1, Toward(kit.Fill, ink, isLight ? 0.22 : 0.36));
    Circle(painter, radius, body);
    // The shine is centred near the upper edge and is gone a tenth of the radius below the middle.
    QRadialGradient shine(QPointF(0, -radius * 0.95), radius * 1.05);
    shine.setColorAt(0, QColor(255, 255, 255, 105));
    shine.setColorAt(1, QColor(255, 255, 255, 0));
    Circle(painter, radius, shine);

    const QPainterPath digits = Digits(number, 1.8);
    const bool isBright = kit.Digits.lightnessF() > 0.5f;
    const QColor edge = isBright ? Toward(kit.Fill, ink, 0.72) : Toward(kit.Fill, Qt::white, 0.4);
    // The outline is stroked before the digits are filled, so the fill covers its inner half and
    // 0.17 m remain around the number. It is dark around bright digits and light around dark ones,
    // which sets them off from a kit of similar colour.
    painter.setPen(QPen(WithAlpha(edge, isBright ? 0.85 : 0.55), 0.34, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.setBrush(Qt::NoBrush);
    painter.drawPath(digits);
    painter.setPen(Qt::NoPen);
    painter.setBrush(kit.Digits);
    painter.drawPath(digits);
}

/// One soft arm for each of the four masts, and a dark core where all of them are hidden.
void DrawShadow(QPainter& painter, double radius)
{
    // The angles are 33 degrees mirrored at both axes. An arm is pushed out by 0.7 of the radius
    // and stretched by 1.1, so it ends 0.7 + 1.25 * 1.1 = 2.075 radii from the middle, and the
    // sprite needs room for that.
    for (const double angle : {33.0, 147.0, 213.0, 327.0})
    {
        painter.save();
        painter.rotate(angle);
        painter.translate(radius * 0.7, 0);
        painter.scale(1.1, 0.72);
        Circle(painter, radius * 1.25, SoftLight(QColor(1, 10, 8), radius * 0.3, radius * 1.25, 0.42));
        painter.restore();
    }
    Circle(painter, radius * 1.3, SoftLight(QColor(1, 10, 8), radius * 0.72, radius * 1.3, 0.6));
}

/// A ball with its twelve dark patches, rolling in a direction, after some turn. Angles in degrees.
QImage DrawBall(int pixels, double direction, double turn)
{
    QImage picture(pixels, pixels, QImage::Format_ARGB32_Premultiplied);
    const double along = direction * M_PI / 180, radius = pixels / 2.0;
    const double dx = std::cos(along), dy = std::sin(along);
    for (int row = 0; row < pixels; ++row)
        for (int column = 0; column < pixels; ++column)
        {
            // Pixel centres on a ball of radius 1, with y upwards, unlike the painter's.
            const double x = (column + 0.5 - radius) / radius, y = (radius - row - 0.5) / radius;
            const double out = std::hypot(x, y);
            // How far the surface rises towards the eye. Outside the ball the lower bound of 0
            // avoids the root of a negative number.
            const double height = std::sqrt(std::max(0.0, 1 - out * out));
            // Seen along its way, across it and upwards: it turns around the axis across.
            const double ahead = x * dx + y * dy, across = y * dx - x * dy;
            // The angle around the axis is 0 ahead and 90 towards the eye. Adding the turn makes
            // the pattern move ahead: a patch seen at 90 is seen at 78 after a turn of 12.
            const double angle = std::atan2(height, ahead) * 180 / M_PI + turn;
            // A patch at each end of the axis, and two rings of five.
            double nearest = std::abs(across);
            for (const int ring : {-1, 1})
            {
                // The distance to the nearest of five patches 72 degrees apart, from -36 to 36.
                // One ring is shifted by 36, so its patches lie between those of the other.
                const double offset = std::remainder(angle - (ring > 0 ? 36 : 0), 72.0) * M_PI / 180;
                const double around = std::sqrt(std::max(0.0, 1 - across * across));
                // This is the cosine of the angle to the closest patch's middle, so larger means
                // nearer. The two factors place a ring along the axis and away from it; their
                // squares add up to 1.
                nearest = std::max(nearest, ring * across * 0.4472 + around * 0.8944 * std::cos(offset));
            }
            const double edge = 2.2 / radius;
            // A patch ends at a cosine of 0.935, about 21 degrees from its middle. The soft edge
            // narrows as pixels are added: with a radius of 20 pixels it runs from 0.916 to 0.954.
            const double patch = std::clamp((nearest - 0.935) / (edge * 0.35) + 0.5, 0.0, 1.0);
            // Full in the middle, 0.84 at the upper rim and 0.52 at the lower one.
            const double light = std::clamp(0.90 + 0.16 * y - 0.22 * out * out * out * out + 0.12 * height, 0.0, 1.0);
            const double value = light * (255 * (1 - patch) + 22 * patch);
            const double seen = std::clamp((1 - out) * radius + 0.5, 0.0, 1.0);
            // The format is premultiplied, so the colour has to carry its coverage already. A
            // value of 200 on a pixel that is half covered becomes 100, with an alpha of 128.
            const int byte = int(std::lround(value * seen));
            picture.setPixel(column, row,
                             qRgba(byte, byte, std::min(255, int(byte * 1.02)), int(std::lround(255 * seen))));
        }
    return picture;
}

void DrawWhistle(QPainter& painter)
{
    Circle(painter, 4, SoftLight(Qt::white, 2.8, 4, 0.55));
    Circle(painter, 3, QColor(0xf4, 0xf7, 0xfb));
    QLinearGradient night(0, -2.7, 0, 2.7);
    night.setColorAt(0, QColor(0x2a, 0x3d, 0x66));
    night.setColorAt(1, QColor(0x0f, 0x19, 0x29));
    Circle(painter, 2.72, night);
    QSvgRenderer whistle(QStringLiteral(":/icons/whistle.svg"));
    whistle.render(&painter, QRectF(-1.95, -1.95, 3.9, 3.9));
}

void DrawCard(QPainter& painter, const QColor& colour)
{
    painter.rotate(8);
    const QRectF card(-1.9, -2.65, 3.8, 5.3);
    // Eight layers, the largest and faintest first, add up to a glow that is strongest at the
    // card. Tilted, the outermost reaches about 3.5 m sideways and 4.1 m up, just within the
    // sprite's 7.2 by 8.4.
    for (int i = 8; i > 0; --i)
    {
        const double out = i * 0.16;
        painter.setBrush(WithAlpha(colour, 0.011 * (9 - i)));
        painter.drawRoundedRect(card.adjusted(-out, -out, out, out), 0.4 + out, 0.4 + out);
    }
    painter.setBrush(QColor(2, 10, 8, 130));
    painter.drawRoundedRect(card.translated(0.28, 0.4), 0.45, 0.45);
    // The face drawn on top is 0.2 m smaller on each side, which leaves this lighter card as a
    // bright rim.
    painter.setBrush(Toward(colour, Qt::white, 0.55));
    painter.drawRoundedRect(card, 0.45, 0.45);
    QLinearGradient face(card.topLeft(), card.bottomRight());
    face.setColorAt(0, Toward(colour, Qt::white, 0.12));
    face.setColorAt(1, Toward(colour, ink, 0.12));
    painter.setBrush(face);
    painter.drawRoundedRect(card.adjusted(0.2, 0.2, -0.2, -0.2), 0.3, 0.3);
}

/// An assistant referee's flag, on its pole.
void DrawFlag(QPainter& painter)
{
    constexpr double foot = 2.1, top = -1.7;
    const QRectF cloth(0.1, top + 0.12, 3.1, 2.2);
    painter.setBrush(ink);
    painter.drawRoundedRect(cloth.adjusted(-0.15, -0.15, 0.15, 0.15), 0.15, 0.15);
    const QColor red(0xe5, 0x38, 0x3c), yellow(0xff, 0xd2, 0x2e);
    const QSizeF half = cloth.size() / 2;
    for (int i = 0; i < 4; ++i)
        painter.fillRect(QRectF(cloth.topLeft() + QPointF(i % 2 * half.width(), i / 2 * half.height()), half),
                         (i == 0 || i == 3) ? red : yellow);
    // The round cap adds half the pen's width, 0.31 m, to a line that stops 0.3 m short. So the
    // pole ends at its foot, on the lower edge of a sprite 4.2 m high.
    painter.setPen(QPen(ink, 0.62, Qt::SolidLine, Qt::RoundCap));
    painter.drawLine(QPointF(0, foot - 0.3), QPointF(0, top + 0.3));
    painter.setPen(QPen(Qt::white, 0.36, Qt::SolidLine, Qt::RoundCap));
    painter.drawLine(QPointF(0, foot - 0.3), QPointF(0, top + 0.3));
}

void DrawOffsideLine(QPainter& painter)
{
    QLinearGradient glow(-1.76, 0, 1.76, 0);
    for (int i = 0; i <= 8; ++i)
    {
        // The two stops move from the edges to the middle together. A quarter of the way across,
        // part is 0.5 and the alpha 0.5 * 0.25 = 0.125.
        const double part = i / 8.0;
        glow.setColorAt(part / 2, WithAlpha(accent, 0.5 * part * part));
        glow.setColorAt(1 - part / 2, WithAlpha(accent, 0.5 * part * part));
    }
    painter.fillRect(QRectF(-1.76, -2, 3.52, 4), glow);
    painter.fillRect(QRectF(-0.26, -2, 0.52, 4), Toward(accent, Qt::white, 0.35));
}
}

PitchSprites PitchSprites::Draw(const std::array<Kit, 2>& kits, int playersTeam, double pixelsPerMetre)
{
    // Twice as fine as the screen: at its own size numbers lose their edge as soon as a man moves.
    const double fine = 2 * pixelsPerMetre;
    PitchSprites all;
    Sheet sheet;
    for (int team = 0; team < 2; ++team)
        for (int number = 1; number <= Numbers; ++number)
        {
            const bool isOwn = team == playersTeam;
            // Leaves 0.75 m on each side for the glow, or 0.05 m for the smoothed edge of a disc
            // without one.
            const double size = 2 * disc + (isOwn ? 1.5 : 0.1);
            sheet.Add(all.Discs[std::size_t(team)][std::size_t(number - 1)], {size, size}, fine,
                      [kit = kits[std::size_t(team)], isOwn, number](QPainter& painter) {
                          DrawDisc(painter, kit, isOwn, number);
                      });
        }
    constexpr double ball = PitchMeasures::BallRadius;
    // The directions are 15 degrees apart and cover half a round. Rolling the opposite way looks
    // the same with the turns in reverse.
    for (int direction = 0; direction < BallDirections; ++direction)
        for (int turn = 0; turn < BallTurns; ++turn)
            sheet.Add(all.Balls[std::size_t(direction)][std::size_t(turn)], {2 * ball + 0.1, 2 * ball + 0.1}, fine,
                      [=](QPainter& painter) {
                          constexpr double inside = ball - 0.3;
                          Circle(painter, ball, ink);
                          Circle(painter, ball - 0.04, Toward(accent, Qt::white, 0.12));
                          Circle(painter, inside + 0.05, ink);
                          // One pixel of the ball for each of the sheet's: 2 * inside metres at
                          // twice pixelsPerMetre.
                          const QImage picture = DrawBall(int(std::ceil(4 * inside * pixelsPerMetre)),
                                                          180.0 * direction / BallDirections, turn * BallTurn);
                          painter.drawImage(QRectF(-inside, -inside, 2 * inside, 2 * inside), picture);
                      });
    sheet.Add(all.Whistle, {8, 8}, fine, DrawWhistle);
    const std::array cards{QColor::fromRgbF(1, 0.85f, 0.1f), QColor::fromRgbF(0.9f, 0.1f, 0.1f)};
    for (std::size_t i = 0; i < cards.size(); ++i)
        sheet.Add(all.Cards[i], {7.2, 8.4}, fine,
                  [colour = cards[i]](QPainter& painter) { DrawCard(painter, colour); });
    sheet.Add(all.Flag, {7, 4.2}, fine, DrawFlag);

    // What is soft needs fewer pixels than the screen has.
    sheet.Add(all.Shadow, {8.4, 8.4}, pixelsPerMetre, [](QPainter& painter) { DrawShadow(painter, disc); });
    sheet.Add(all.BallShadow, {5, 5}, pixelsPerMetre, [](QPainter& painter) { DrawShadow(painter, ball * 0.9); });
    sheet.Add(all.BallLight, {9, 9}, pixelsPerMetre,
              [](QPainter& painter) { Circle(painter, 4.5, SoftLight(QColor(0xff, 0xd2, 0x86), 0.9, 4.5, 0.74)); });
    // The alpha in the middle of a dot climbs from 0.035 for the first to 0.42 for the last.
    for (std::size_t i = 0; i < all.Trail.size(); ++i)
        sheet.Add(all.Trail[i], {2.3, 2.3}, pixelsPerMetre, [strength = double(i + 1) / 12](QPainter& painter) {
            Circle(painter, 1.15, SoftLight(QColor(0xff, 0xf0, 0xd0), 0.1, 1.15, 0.42 * strength));
        });
    sheet.Add(all.Spotlight, {13, 13}, pixelsPerMetre,
              [](QPainter& painter) { Circle(painter, 6.5, SoftLight(QColor(0xe8, 0xff, 0xf6), 1.5, 6.5, 0.5)); });
    // Four pixels a metre whatever the screen, 192 in all: so wide a gradient has no detail to
    // lose.
    sheet.Add(all.GoldenLight, {48, 48}, 4,
              [](QPainter& painter) { Circle(painter, 24, SoftLight(QColor(0xff, 0xcf, 0x6a), 0, 24, 0.85)); });
    sheet.Add(all.OffsideLine, {3.52, 4}, fine, DrawOffsideLine);
    // This has to follow Add, which sets the rectangle. The size in metres stays as it was.
    all.OffsideLine.from.adjust(0, 4, 0, -4); // It is stretched along its way, and its ends must not fade.
    sheet.AddPlain(all.Night, QColor(2, 8, 10));
    // The order fixes what each index of Paper means: gold, white, then fill and ring of either
    // team.
    const std::array papers{gold, QColor(Qt::white), kits[0].Fill, kits[0].Ring, kits[1].Fill, kits[1].Ring};
    for (std::size_t i = 0; i < papers.size(); ++i)
        sheet.AddPlain(all.Paper[i], papers[i]);
    all.Picture = sheet.Draw();
    return all;
}
