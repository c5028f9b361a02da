#include "engine/elements/GlowElement.h"

#include <QHash>

#include <algorithm>
#include <cmath>

namespace {
constexpr int side = 48; // of a corner, in pixels: a soft light needs no more

/// All in pixels of the picture.
struct Shape
{
    int spread = 1;
    int radius = 0;
    int drop = 0;
    bool hollow = true;
    friend bool operator==(const Shape&, const Shape&) = default;
    friend size_t qHash(const Shape& s, size_t seed) { return qHashMulti(seed, s.spread, s.radius, s.drop, s.hollow); }
};

/// How far a point is outside a rounded corner; less than 0 within. The corner's middle lies at (`x`, `y`) from it.
double Outside(double x, double y, double radius)
{
    return std::hypot(std::max(x, 0.0), std::max(y, 0.0)) + std::min(std::max(x, y), 0.0) - radius;
}

/// Four corners around a middle that stretches.
QImage Draw(const Shape& shape)
{
    constexpr int size = 2 * side + 2;
    QImage picture(size, size, QImage::Format_ARGB32_Premultiplied);
    const double middle = shape.spread + shape.radius;
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x)
        {
            const double across = middle - std::min(x, size - 1 - x) - 0.5;
            const double down = middle - std::min(y, size - 1 - y) - 0.5;
            const double light = 1 - std::clamp(Outside(across, down, shape.radius) / double(shape.spread), 0.0, 1.0);
            const double lifted = down + (y < size / 2 ? -shape.drop : shape.drop);
            // It reaches a little under the shape, so that no gap shows.
            const double seen = shape.hollow ? std::clamp(Outside(across, lifted, shape.radius) + 2, 0.0, 1.0) : 1;
            const int value = int(std::lround(255 * light * light * seen));
            picture.setPixel(x, y, qRgba(value, value, value, value));
        }
    return picture;
}

/// The same few shapes stand on every screen.
QImage Picture(const Shape& shape)
{
    static QHash<Shape, QImage> known;
    QImage& picture = known[shape];
    if (picture.isNull())
        picture = Draw(shape);
    return picture;
}
}

GlowElement::GlowElement(QQuickItem* parent) : ImageElement(parent)
{
    connect(this, &GlowElement::shapeChanged, this, &GlowElement::Redraw);
}

void GlowElement::Redraw()
{
    if (spread <= 0)
        return SetImage({});
    const double corner = spread + std::abs(drop) + radius;
    const auto pixels = [corner](double units) { return int(std::lround(units / corner * side)); };
    SetNineParts(Picture({std::max(pixels(spread), 1), pixels(radius), pixels(drop), hollow}), side, corner, !hollow);
}
