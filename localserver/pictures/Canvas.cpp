/*
 * Holds the drawing tools that pictures are built from: a smooth canvas, colour mixing, gradients,
 * shadows, tinted icons and text as outlines. Paint sets up the scale and hands its painter to the
 * caller's function, and Icon reads that scale back to render at the right resolution. Both text
 * functions start from the same centred outline and then bend or place it.
 */
#include "localserver/pictures/Canvas.h"

#include <QFontDatabase>
#include <QSvgRenderer>

#include <cmath>
#include <numbers>

namespace {
// Loaded once, at the first use. The 100 pixels are a unit of measure: the text functions divide
// the wanted size by 100 to get their scale.
const QFont& Heavy()
{
    static const QFont font = [] {
        const int id = QFontDatabase::addApplicationFont(QStringLiteral(":/fonts/Vazirmatn-Black.ttf"));
        QFont found(QFontDatabase::applicationFontFamilies(id).value(0));
        found.setWeight(QFont::Black);
        found.setPixelSize(100);
        return found;
    }();
    return font;
}

/// Around the origin, at the font's own size.
QPainterPath Plain(const QString& words)
{
    QPainterPath path;
    path.addText(0, 0, Heavy(), words);
    // Only x is centred; y = 0 remains the baseline, which WordsOnArc lays on its circle.
    return path.translated(-path.boundingRect().center().x(), 0);
}
}

QImage Canvas::Paint(QSize pixels, QSizeF units, const std::function<void(QPainter&)>& draw)
{
    // Drawn twice as large: clipped edges come out smooth.
    QImage large(pixels * 2, QImage::Format_ARGB32_Premultiplied);
    large.fill(Qt::transparent);
    QPainter painter(&large);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    // For 128 pixels and 512 units the large image has 256 pixels, so one unit becomes half a
    // pixel there.
    painter.scale(large.width() / units.width(), large.height() / units.height());
    draw(painter);
    painter.end();
    return large.scaled(pixels, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

// A share of 0 gives `a` and 1 gives `b`; alpha is mixed as well.
QColor Canvas::Mix(const QColor& a, const QColor& b, double share)
{
    const auto between = [share](double from, double to) { return float(from + (to - from) * share); };
    return QColor::fromRgbF(between(a.redF(), b.redF()), between(a.greenF(), b.greenF()), between(a.blueF(), b.blueF()),
                            between(a.alphaF(), b.alphaF()));
}

double Canvas::Brightness(const QColor& colour)
{
    return 0.3 * colour.redF() + 0.59 * colour.greenF() + 0.11 * colour.blueF();
}

QColor Canvas::Clearer(const QColor& ground, const QColor& a, const QColor& b)
{
    const auto distance = [&](const QColor& colour) { return std::abs(Brightness(colour) - Brightness(ground)); };
    // When both are equally far from the ground, the first wins, so callers put the colour they
    // prefer first.
    return distance(a) >= distance(b) ? a : b;
}

QLinearGradient Canvas::Down(const QRectF& area, const QColor& top, const QColor& bottom)
{
    QLinearGradient gradient(area.topLeft(), area.bottomLeft());
    gradient.setColorAt(0, top);
    gradient.setColorAt(1, bottom);
    return gradient;
}

QLinearGradient Canvas::Metal(const QRectF& area, const QColor& colour)
{
    QLinearGradient gradient(area.topLeft(), area.topRight());
    const auto tone = [&](double at, const QColor& towards, double share) {
        gradient.setColorAt(at, Mix(colour, towards, share));
    };
    tone(0, Qt::black, 0.42);
    tone(0.14, Qt::black, 0.08);
    tone(0.3, Qt::white, 0.72);
    tone(0.42, Qt::white, 0.12);
    tone(0.66, Qt::black, 0.28);
    tone(0.86, Qt::white, 0.22);
    tone(1, Qt::black, 0.45);
    return gradient;
}

void Canvas::Shadow(QPainter& painter, const QPainterPath& shape, double softness, QPointF offset)
{
    constexpr int steps = 7;
    const QPainterPath moved = shape.translated(offset);
    // Each stroke is centred on the outline and wider than the one before. With softness 12 they
    // reach from about 1.7 to 12 units outwards; near the shape all seven overlap, at the rim only
    // one is left, and so the shadow fades.
    for (int i = 1; i <= steps; ++i)
        painter.strokePath(
            moved, QPen(QColor(0, 0, 0, 15), softness * 2 * i / steps, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.fillPath(moved, QColor(0, 0, 0, 90));
}

void Canvas::Icon(QPainter& painter, const QString& file, const QRectF& place, const QBrush& fill, const QColor& edge,
                  double edgeWidth)
{
    // The length of a unit step in device pixels, which holds for a turned painter too. The icon
    // is rendered at that size and so stays sharp; width and height must be scaled alike.
    const double scale = std::hypot(painter.worldTransform().m11(), painter.worldTransform().m12());
    const QSize size = (place.size() * scale).toSize();
    const auto coloured = [&](const QBrush& brush) {
        QImage image(size, QImage::Format_ARGB32_Premultiplied);
        image.fill(Qt::transparent);
        QPainter onto(&image);
        onto.setRenderHint(QPainter::Antialiasing);
        QSvgRenderer(file).render(&onto, QRectF({0, 0}, size));
        // From here on paint stays only where the icon already has some, which turns its shape
        // into a stencil for the brush.
        onto.setCompositionMode(QPainter::CompositionMode_SourceIn);
        // The brush is given in the coordinates of `place`, so these are mapped onto the image;
        // otherwise a gradient would miss the icon.
        onto.scale(size.width() / place.width(), size.height() / place.height());
        onto.translate(-place.topLeft());
        onto.fillRect(place, brush);
        return image;
    };
    if (edgeWidth > 0)
    {
        const QImage dark = coloured(edge);
        constexpr int directions = 16;
        // Sixteen copies shifted around a circle make up the line. They lie under the icon, which
        // is drawn last.
        for (int i = 0; i < directions; ++i)
        {
            const double angle = 2 * std::numbers::pi * i / directions;
            painter.drawImage(place.translated(std::cos(angle) * edgeWidth, std::sin(angle) * edgeWidth), dark);
        }
    }
    painter.drawImage(place, coloured(fill));
}

QPainterPath Canvas::WordsOnArc(const QString& words, double size, QPointF centre, double radius, bool isBelow)
{
    QPainterPath path = Plain(words);
    const double scale = size / 100;
    // Moves every point of the outline, curve controls included, instead of turning whole letters,
    // so joined letters bend together. The distance along the baseline becomes an angle: x = 100
    // at size 50 and radius 200 gives 50 / 200 = 0.25 radians.
    for (int i = 0; i < path.elementCount(); ++i)
    {
        const QPainterPath::Element point = path.elementAt(i);
        const double angle = point.x * scale / radius;
        // Letter tops have negative y: above the centre they point outwards, below it inwards, so
        // both read upright.
        const double away = isBelow ? radius + point.y * scale : radius - point.y * scale;
        path.setElementPositionAt(i, centre.x() + std::sin(angle) * away,
                                  centre.y() + (isBelow ? 1 : -1) * std::cos(angle) * away);
    }
    return path;
}

QPainterPath Canvas::Words(const QString& words, double size, QPointF middle, double longest)
{
    const QPainterPath path = Plain(words);
    const QRectF bounds = path.boundingRect();
    // Shrinks words that would be too long: at size 50 a width of 1200 would take 600 units, so a
    // limit of 400 lowers the scale from 0.5 to 0.33. The lower bound of 1 keeps empty words from
    // dividing by zero.
    const double scale = std::min(size / 100, longest / std::max(bounds.width(), 1.0));
    QTransform place;
    place.translate(middle.x(), middle.y());
    place.scale(scale, scale);
    // The transform added last is applied first: the words are centred on their height, then
    // scaled, then moved to `middle`.
    place.translate(0, -bounds.center().y());
    return place.map(path);
}
