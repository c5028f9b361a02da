/*
 * Reckons the pitch pixel by pixel and paints the upright things over it. For each pixel the light
 * is found first, then the grass in that light, then the paint through a mask of lines drawn
 * beforehand, and at last the haze in the air; tunnel, goals and flags follow with a painter. The
 * swept picture starts from a finished one: it gets streaks, is blurred far more along the pitch
 * than across it, and is darkened. Places are metres from the centre spot with y upwards, and the
 * plane turns them into pixels.
 */
#include "simulation/visuals/show/PitchPicture.h"

#include "engine/elements/PicturePainter.h"
#include "simulation/visuals/show/PitchPlane.h"

#include <QPainterPath>

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

namespace {
using Measures = PitchMeasures;
constexpr double halfLength = Measures::Length / 2;
constexpr double halfWidth = Measures::Width / 2;
constexpr double lineWidth = 0.32;
constexpr double boxDepth = 15.75; // As the match reckons a penalty.
constexpr double boxWidth = 40.8;
constexpr double netDepth = 2.7;

// Channels run from 0 to 255 but are not held there: sums may leave the range until they are
// clamped on being written as a pixel.
struct Colour
{
    float red, green, blue;
    friend Colour operator*(Colour c, float by) { return {c.red * by, c.green * by, c.blue * by}; }
    friend Colour operator+(Colour a, Colour b) { return {a.red + b.red, a.green + b.green, a.blue + b.blue}; }
};
Colour Mix(Colour from, Colour to, float part)
{
    return from * (1 - part) + to * part;
}
constexpr Colour Hex(unsigned rgb)
{
    // 0x1e8058 becomes 30, 128, 88.
    return {float(rgb >> 16 & 255), float(rgb >> 8 & 255), float(rgb & 255)};
}

float Smooth(double value)
{
    // Flat at both ends, so no edge shows where a fade begins or stops: 0.25 gives about 0.16, 0.5
    // stays 0.5.
    const double t = std::clamp(value, 0.0, 1.0);
    return float(t * t * (3 - 2 * t));
}
double Bell(double distance, double width)
{
    // 1 in the middle, about 0.61 one width away, and the same on both sides.
    return std::exp(-distance * distance / (2 * width * width));
}

/// Even noise, the same on every machine.
float Noise(unsigned x, unsigned y)
{
    // The products are meant to overflow: unsigned numbers wrap in a defined way, and that mixes
    // the bits. The result lies between -0.5 and 0.5.
    unsigned n = x * 374761393u + y * 668265263u;
    n = (n ^ (n >> 13)) * 1274126177u;
    return float((n ^ (n >> 16)) & 0xffff) / 65535.0f - 0.5f;
}

/// How much light falls on each place, and how much hangs in the air above it.
struct Floodlights
{
    // `ground` is brightness and may exceed 1; `air` is the share of haze laid over the pixel.
    struct Light
    {
        float ground;
        float air;
    };

    static Light At(double x, double y)
    {
        // Each of the four masts throws a long pool across the pitch, with an edge that one can see. They overlap in
        // the middle.
        double pools = 0;
        for (const int side : {-1, 1})
            for (const int end : {-1, 1})
            {
                // Mirroring the place instead of the pool lets one formula serve all four, whose
                // middles lie at 21 m to either side and 6 m up or down.
                const double px = side * x + 21, py = end * y + 6;
                // The place in the pool's own axes, which are turned by about 31 degrees. The pool
                // is full up to 0.52 of its 46 by 25 m ellipse and gone at 1.22. At the centre
                // spot the distance is 0.51, so all four count fully and the light is 0.42 + 0.8 =
                // 1.22.
                const double along = px * 0.86 + py * 0.51, across = py * 0.86 - px * 0.51;
                pools += double(Smooth((1.22 - std::hypot(along / 46, across / 25)) / 0.7));
            }
        const double inside = 0.42 + 0.20 * pools;
        const double ax = std::abs(x), ay = std::abs(y);
        // 0 on the pitch itself; beyond it the distance to the nearest edge or corner. Over 7 m
        // the light falls to 0.26 of what it was.
        const double outside = std::hypot(std::max(ax - halfLength, 0.0), std::max(ay - halfWidth, 0.0));
        const double fall = 1 - 0.74 * double(Smooth(outside / 7));

        // A mast stands beyond each corner. Its beams fan out towards the pitch and fade on their way.
        const double dx = halfLength + 9 - ax, dy = halfWidth + 8 - ay;
        // Since `ax` and `ay` have no sign, this one mast stands for all four corners.
        const double away = std::hypot(dx, dy);
        const double angle = std::atan2(dy, dx);
        double fan = 0;
        // Radians from the long side: about 19, 36 and 54 degrees.
        for (const double beam : {0.34, 0.62, 0.95})
            fan += Bell(angle - beam, 0.075);
        double air = 0.085 * fan * Bell(away, 30) + 0.05 * Bell(away, 17);
        if (y > 0)
            air += 0.75 * Bell(away, 4.6); // The upper two look into the camera.
        return {float(inside * fall), float(air)};
    }
};

Colour Grass(double x, double y, unsigned column, unsigned row, float light)
{
    // Twenty bands from goal line to goal line. Left of the pitch the band is negative and its
    // remainder may be -1, so the test is for not 0: that way the stripes go on alternating out
    // there.
    const int band = int(std::floor((x + halfLength) / (Measures::Length / 20)));
    const bool isBright = band % 2 != 0;
    const Colour lit = isBright ? Hex(0x1e8058) : Hex(0x166749);
    const Colour dim = isBright ? Hex(0x104c36) : Hex(0x0c3d2c);
    // Between 0.35 and 0.95 the light leads from the dim colour to the lit one. Under 0.42 the
    // colour is darkened as well: at 0.21 it is half the dim one.
    Colour grass = Mix(dim, lit, std::clamp((light - 0.35f) / 0.6f, 0.0f, 1.0f)) * std::min(1.0f, light / 0.42f);
    // It was mown across as well, some days ago.
    const int across = int(std::floor((y + halfWidth) / (Measures::Width / 10)));
    grass = grass * (across % 2 ? 1.018f : 0.982f);
    // Blades lie along the mower's way: long noise up and down, short noise for each pixel.
    const float blades = 0.040f * Noise(column, row / 3) + 0.035f * Noise(column + 7919, row);
    // The offsets make the noises differ at the same pixel. The last one is added rather than
    // multiplied, so dark grass has grain too.
    return grass * (1 + blades) + Colour{1, 1, 1} * (1.6f * Noise(column + 104729, row));
}

/// All that is painted on the grass, as a mask.
QImage DrawLines(const PitchPlane& plane, QSize size)
{
    // 0 is bare grass and 255 full paint; the smoothed edges lie between and become thin paint.
    QImage mask(size, QImage::Format_Grayscale8);
    mask.fill(0);
    PicturePainter painter(mask);
    painter.setRenderHint(QPainter::Antialiasing);
    const double metre = plane.Metre();
    // Never thinner than 1.6 pixels, or the lines would fade away in a small picture.
    painter.setPen(QPen(Qt::white, std::max(lineWidth * metre, 1.6), Qt::SolidLine, Qt::FlatCap, Qt::MiterJoin));
    // Takes the lower left corner in metres. A picture's y runs downwards, so the rectangle has to
    // start from the upper one.
    const auto box = [&](double left, double bottom, double width, double height) {
        return QRectF(plane.At({left, bottom + height}), QSizeF(width, height) * metre);
    };
    // The brush is taken away again, or the next box or circle would be filled.
    const auto dot = [&](QPointF place) {
        painter.setBrush(Qt::white);
        painter.drawEllipse(plane.At(place), 0.35 * metre, 0.35 * metre);
        painter.setBrush(Qt::NoBrush);
    };
    painter.drawRect(box(-halfLength, -halfWidth, Measures::Length, Measures::Width));
    painter.drawLine(plane.At({0, halfWidth}), plane.At({0, -halfWidth}));
    painter.drawEllipse(plane.At({0, 0}), 9.15 * metre, 9.15 * metre);
    dot({0, 0});
    for (const int side : {-1, 1})
    {
        const auto area = [&](double depth, double width) {
            painter.drawRect(box(side < 0 ? -halfLength : halfLength - depth, -width / 2, depth, width));
        };
        area(boxDepth, boxWidth);
        area(5.5, 18.32);
        const QPointF spot(side * (halfLength - 11), 0);
        dot(spot);
        // The part of the circle around the spot that lies outside the box.
        const double angle = std::acos((boxDepth - 11) / 9.15) * 180 / M_PI;
        // Qt counts sixteenths of a degree, anticlockwise from the right. The box ends 4.75 m from
        // the spot, so the circle of 9.15 m leaves it at about 58.7 degrees to either side: the
        // left arc runs from -58.7 to 58.7, the right one the same way around 180.
        painter.drawArc(plane.Around(spot, {18.3, 18.3}), int(((side < 0 ? 0 : 180) - angle) * 16),
                        int(2 * angle * 16));
        for (const int end : {-1, 1})
        {
            // Each quarter opens into the pitch: the lower left one from 0 to 90 degrees, the
            // upper left one from 270 to 360.
            const int start = side < 0 ? (end < 0 ? 0 : 270) : (end < 0 ? 90 : 180);
            painter.drawArc(plane.Around({side * halfLength, end * halfWidth}, {3.2, 3.2}), start * 16, 90 * 16);
        }
    }
    return mask;
}

void DrawGoal(QPainter& painter, const PitchPlane& plane, int side)
{
    const double metre = plane.Metre();
    const double half = Measures::GoalWidth / 2;
    const QPointF mouthTop = plane.At({side * halfLength, half}), mouthBottom = plane.At({side * halfLength, -half});
    const QPointF backTop = plane.At({side * (halfLength + netDepth), half});
    const QPointF backBottom = plane.At({side * (halfLength + netDepth), -half});
    // On the left the back lies at a smaller x than the mouth, which would give a negative width.
    const QRectF net = QRectF(mouthTop, backBottom).normalized();

    // The frame's shadow lies on the grass behind it.
    painter.setPen(Qt::NoPen);
    // From the widest to the narrowest, each laid over the last: the middle is covered four times
    // and the rim once, which makes a soft edge.
    for (int i = 4; i > 0; --i)
    {
        painter.setBrush(QColor(2, 12, 10, 34));
        const double spread = i * 0.22 * metre;
        painter.drawRoundedRect(
            net.translated(side * 0.3 * metre, 0.5 * metre).adjusted(-spread, -spread, spread, spread), spread, spread);
    }
    painter.setBrush(QColor(214, 236, 230, 46));
    painter.drawRect(net);
    painter.setPen(QPen(QColor(235, 250, 245, 118), 0.09 * metre));
    for (double x = 0.45; x < netDepth; x += 0.45)
        painter.drawLine(plane.At({side * (halfLength + x), half}), plane.At({side * (halfLength + x), -half}));
    for (double y = -half + 0.4575; y < half - 0.1; y += 0.4575)
        painter.drawLine(plane.At({side * halfLength, y}), plane.At({side * (halfLength + netDepth), y}));
    painter.setPen(QPen(QColor(228, 240, 238, 215), 0.22 * metre, Qt::SolidLine, Qt::FlatCap, Qt::RoundJoin));
    painter.drawPolyline(QPolygonF{mouthTop, backTop, backBottom, mouthBottom});
    // Comes last, so that the goal line between the posts covers the ends of net and frame.
    painter.setPen(QPen(Qt::white, 0.5 * metre, Qt::SolidLine, Qt::RoundCap));
    painter.drawLine(mouthTop, mouthBottom);
}

void DrawCornerFlag(QPainter& painter, const PitchPlane& plane, int side, int end)
{
    const double metre = plane.Metre();
    const QPointF foot = plane.At({side * halfLength, end * halfWidth});
    // Metres from the foot, with y upwards as on the pitch, hence the minus.
    const auto from = [&](double x, double y) { return foot + QPointF(x * metre, -y * metre); };
    // Its shadow falls away from the nearest mast.
    painter.setPen(QPen(QColor(2, 12, 10, 110), 0.22 * metre, Qt::SolidLine, Qt::RoundCap));
    painter.drawLine(foot, from(side * -1.5, end * -0.7));
    painter.setPen(QPen(QColor(244, 250, 248), 0.24 * metre, Qt::SolidLine, Qt::RoundCap));
    painter.drawLine(foot, from(0, 2.5));
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor(255, 178, 56));
    // `-side` points to the middle of the pitch, so the cloth flies inwards at all four corners.
    painter.drawPolygon(QPolygonF{from(side * -0.1, 2.6), from(side * -1.75, 1.9), from(side * -0.1, 1.15)});
}

/// Its lamps only shine while somebody comes or goes.
void DrawTunnel(QPainter& painter, const PitchPlane& plane)
{
    const double metre = plane.Metre();
    constexpr double half = Measures::TunnelWidth / 2, mouth = -halfWidth - 1.2, deep = mouth - 6;
    // The mouth is the upper edge, as the passage leads down and out of the picture.
    const QRectF passage(plane.At({-half, mouth}), plane.At({half, deep}));
    QLinearGradient floor(passage.topLeft(), passage.bottomLeft());
    floor.setColorAt(0, QColor(12, 24, 32));
    floor.setColorAt(0.7, QColor(66, 68, 62));
    painter.fillRect(passage, floor);
    for (const int side : {-1, 1})
    {
        // The wide dark stroke stays visible as a rim around the narrow light one.
        painter.setPen(QPen(QColor(10, 18, 32), 1.1 * metre, Qt::SolidLine, Qt::RoundCap));
        painter.drawLine(plane.At({side * half, mouth}), plane.At({side * half, deep}));
        painter.setPen(QPen(QColor(204, 188, 150), 0.3 * metre, Qt::SolidLine, Qt::RoundCap));
        painter.drawLine(plane.At({side * half, mouth}), plane.At({side * half, deep}));
    }
}

/// Each pixel of a row or column becomes the mean of those around it.
void Average(QRgb* pixels, int count, int step, int reach)
{
    // The pixels are overwritten in place, so the means have to come from a copy. It is kept
    // between calls to save allocations, one for each thread.
    thread_local std::vector<QRgb> before;
    before.resize(std::size_t(count));
    for (int i = 0; i < count; ++i)
        before[std::size_t(i)] = pixels[i * step];
    // Beyond the ends the outermost pixel is repeated, or the borders would darken. This needs a
    // `count` of at least 1.
    const auto at = [count](int i) { return before[std::size_t(std::clamp(i, 0, count - 1))]; };
    int red = 0, green = 0, blue = 0;
    const auto add = [&](QRgb pixel, int sign) {
        red += sign * qRed(pixel);
        green += sign * qGreen(pixel);
        blue += sign * qBlue(pixel);
    };
    for (int i = -reach; i <= reach; ++i)
        add(at(i), 1);
    const int width = 2 * reach + 1;
    for (int i = 0; i < count; ++i)
    {
        // The sum is carried along, so a wide reach costs no more than a narrow one. With a reach
        // of 1, pixel 0 has the sum of -1, 0 and 1; adding 2 and taking -1 away makes it right for
        // pixel 1.
        pixels[i * step] = qRgb(red / width, green / width, blue / width);
        add(at(i + reach + 1), 1);
        add(at(i - reach), -1);
    }
}
}

QImage DrawPitch(QSize size)
{
    const PitchPlane plane(size);
    const QImage lines = DrawLines(plane, size);
    QImage picture(size, QImage::Format_RGB32);
    const Colour paint = Hex(0xedfff7), haze = Hex(0xcfeee2);
    // The metres at which the picture's upper edge lies.
    const double boardEdge = plane.PlaceAt({0, 0}).y();
    for (int row = 0; row < size.height(); ++row)
    {
        auto* out = reinterpret_cast<QRgb*>(picture.scanLine(row));
        const uchar* line = lines.constScanLine(row);
        for (int column = 0; column < size.width(); ++column)
        {
            // Half a pixel on, to reckon for the pixel's middle and not its corner.
            const QPointF place = plane.PlaceAt({column + 0.5, row + 0.5});
            const Floodlights::Light light = Floodlights::At(place.x(), place.y());
            Colour colour = Grass(place.x(), place.y(), unsigned(column), unsigned(row), light.ground);
            // Paint dims with the light like the grass, and covers at most 0.86 of it, so that the
            // blades still show through.
            colour =
                Mix(colour, paint * std::min(1.0f, 0.32f + 0.62f * light.ground), float(line[column]) / 255 * 0.86f);
            // The light board above the pitch shines on the first metres of grass.
            const float board = 0.10f * float(Bell(boardEdge - place.y(), 1.3) * Bell(place.x(), 34));
            // The cap leaves a little of the scene even in the glare of a lamp.
            colour = Mix(colour, haze, std::min(light.air + board, 0.92f));
            const auto byte = [](float value) { return int(std::clamp(value + 0.5f, 0.0f, 255.0f)); };
            out[column] = qRgb(byte(colour.red), byte(colour.green), byte(colour.blue));
        }
    }
    // Opened only when all rows are written, as these things stand on the finished grass.
    PicturePainter painter(picture);
    painter.setRenderHint(QPainter::Antialiasing);
    DrawTunnel(painter, plane);
    for (const int side : {-1, 1})
    {
        DrawGoal(painter, plane, side);
        for (const int end : {-1, 1})
            DrawCornerFlag(painter, plane, side, end);
    }
    return picture;
}

QImage SweepPitch(const QImage& pitch)
{
    const int width = pitch.width(), height = pitch.height();
    const PitchPlane plane(pitch.size());
    // A deep copy: the pixels are changed directly below, and the caller's picture must stay as it
    // is.
    QImage picture = pitch.copy();
    // Lights of the stands, shirts and the ball, as they would look from a fast train.
    PicturePainter painter(picture);
    painter.setPen(Qt::NoPen);
    const std::array colours{QColor(236, 250, 246), QColor(255, 190, 90), QColor(110, 170, 255), QColor(236, 250, 246)};
    for (unsigned i = 0; i < 34; ++i)
    {
        // The second number picks another noise for each property of streak `i`. Places reach 0.46
        // of the length to either side, lengths run from 5 to 14 m.
        const QPointF place((double(Noise(i, 1)) * 0.92) * Measures::Length, double(Noise(i, 2)) * Measures::Width);
        const double length = 5 + 9 * (double(Noise(i, 3)) + 0.5);
        QColor colour = colours[i % colours.size()];
        colour.setAlphaF(0.55f + 0.45f * Noise(i, 4));
        painter.setBrush(colour);
        painter.drawRect(plane.Around(place, {length, 0.62}));
    }
    // The painter has to let go before the pixels are written by hand.
    painter.end();

    // At least one pixel, so that a small picture is blurred too. At 1800 pixels a metre is 15.4,
    // which makes 52 pixels along and 3 across.
    const auto reach = [&plane](double metres) { return std::max(1, int(metres * plane.Metre())); };
    // Steps from row to row in pixels, as rows are `bytesPerLine` apart; this counts on four bytes
    // for each pixel.
    const int lineStep = int(picture.bytesPerLine() / 4);
    auto* const pixels = reinterpret_cast<QRgb*>(picture.bits());
    // Three running means make a soft one.
    for (int turn = 0; turn < 3; ++turn)
    {
        for (int row = 0; row < height; ++row)
            Average(pixels + row * lineStep, width, 1, reach(3.4));
        for (int column = 0; column < width; ++column)
            Average(pixels + column, height, lineStep, reach(0.22));
    }

    // A veil of night, thickest where the texts stand.
    const Colour night = Hex(0x0a1220);
    for (int row = 0; row < height; ++row)
    {
        for (int column = 0; column < width; ++column)
        {
            const QPointF place = plane.PlaceAt({column + 0.5, row + 0.5});
            // From 0.30 far out to 0.58 in the middle.
            const float veil = 0.30f + 0.28f * float(Bell(place.x(), 26) * Bell(place.y(), 17));
            QRgb& pixel = pixels[row * lineStep + column];
            const Colour seen = Mix({float(qRed(pixel)), float(qGreen(pixel)), float(qBlue(pixel))}, night, veil);
            // The noise keeps the soft light from breaking into steps.
            const float grain = 1.2f * Noise(unsigned(column), unsigned(row));
            const auto byte = [grain](float value) { return int(std::clamp(value + grain + 0.5f, 0.0f, 255.0f)); };
            pixel = qRgb(byte(seen.red), byte(seen.green), byte(seen.blue));
        }
    }
    return picture;
}
