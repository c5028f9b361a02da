#include "engine/elements/GlowElement.h"

#include <QHash>

#include <algorithm>
#include <cmath>

namespace {
constexpr int side = 48; // of a corner, in pixels: a soft light needs no more

/// A corner of `spread` and `radius` pixels, and its three mirror images around a hollow middle.
QImage Draw(double spread, double radius)
{
    constexpr int size = 2 * side + 2;
    QImage picture(size, size, QImage::Format_ARGB32_Premultiplied);
    const double middle = spread + radius;
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x)
        {
            const double across = middle - std::min(x, size - 1 - x) - 0.5;
            const double down = middle - std::min(y, size - 1 - y) - 0.5;
            const double fromMiddle = across > 0 && down > 0 ? std::hypot(across, down) : std::max({across, down, 0.0});
            const double light = 1 - std::clamp((fromMiddle - radius) / spread, 0.0, 1.0);
            const int value = int(std::lround(255 * light * light));
            picture.setPixel(x, y, qRgba(value, value, value, value));
        }
    return picture;
}

/// The same few shapes stand on every screen.
QImage Picture(double spreadShare, double radiusShare)
{
    static QHash<std::pair<int, int>, QImage> known;
    const std::pair key(std::max(int(std::lround(spreadShare * side)), 1), int(std::lround(radiusShare * side)));
    QImage& picture = known[key];
    if (picture.isNull())
        picture = Draw(key.first, key.second);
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
    // Wide enough that a shadow moved to one side shows no gap at the shape's edge.
    const double corner = spread + std::max(radius, spread);
    SetNineParts(Picture(spread / corner, radius / corner), side, corner);
}
