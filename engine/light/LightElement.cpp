/*
 * Builds light as a flat list of triangle corners and hands it to a scene graph node. A subclass
 * fills the list in `Shine`; whichever shape it calls, the corners end up in `Add`. `Redraw` only
 * marks the list as stale: it is rebuilt in the next `updatePaintNode` that finds the item
 * visible, so several calls before that cost one `Shine`. A subscription to the frame loop drives
 * `OnFrame` while the item moves by itself.
 */
#include "engine/light/LightElement.h"

#include "engine/frames/FrameLoop.h"
#include "engine/light/LightNodes.h"

#include <QQuickWindow>
#include <QSGRendererInterface>

#include <algorithm>
#include <array>
#include <cmath>

LightElement::LightElement(QQuickItem* parent) : VisualElement(parent)
{
    setFlag(ItemHasContents);
}

void LightElement::Redraw()
{
    stale = true;
    update();
}

void LightElement::SetMoving(bool value)
{
    moving = value;
    Follow();
}

void LightElement::Follow()
{
    // Can be called repeatedly: the subscription is held only while the item moves, is visible and
    // has a window, and an attached one is not made again.
    if (!moving || !isVisible() || !window() || !FrameLoop::Exists())
        frames.Detach();
    else if (!frames.IsAttached())
        frames = FrameLoop::Current().Drawing.Subscribe([this](double seconds) { OnFrame(seconds); });
}

void LightElement::itemChange(ItemChange change, const ItemChangeData& data)
{
    VisualElement::itemChange(change, data);
    if (change == ItemVisibleHasChanged || change == ItemSceneChange)
        Follow();
    if (change == ItemVisibleHasChanged)
        update();
}

void LightElement::geometryChange(const QRectF& now, const QRectF& before)
{
    VisualElement::geometryChange(now, before);
    // The corners are in units of the item, so a mere move keeps them.
    if (now.size() != before.size())
        Redraw();
}

void LightElement::Add(QPointF at, QPointF place, const QColor& color, double solid)
{
    const double alpha = color.alphaF();
    // Red 1 at an alpha of 0.5 becomes 128. `solid` is scaled likewise, so 0 gives an alpha byte
    // of 0.
    const auto part = [alpha](double value) { return uchar(std::lround(255 * value * alpha)); };
    vertices.push_back({float(at.x()),
                        float(at.y()),
                        float(place.x()),
                        float(place.y()),
                        {part(color.redF()), part(color.greenF()), part(color.blueF()), part(solid)}});
}

void LightElement::Glow(QPointF middle, QSizeF radius, const QColor& color)
{
    const QPointF corners[] = {{-1, -1}, {1, -1}, {-1, 1}, {1, 1}};
    for (const int i : {0, 1, 2, 2, 1, 3})
        Add(middle + QPointF(corners[i].x() * radius.width(), corners[i].y() * radius.height()), corners[i], color);
}

void LightElement::Strip(const std::vector<Point>& points, double softness)
{
    if (points.size() < 2)
        return;
    const std::size_t last = points.size() - 1;
    const bool ring = points.front().At == points.back().At;
    // With points of its own in the middle, or a strip that widens leans to one side.
    std::array<QPointF, 3> before;
    for (std::size_t i = 0; i <= last; ++i)
    {
        // The direction runs from the previous point to the next. In a ring of five points, whose
        // last repeats the first, both ends use points 3 and 1 and so get the same direction at
        // the seam.
        const QPointF way = points[i < last ? i + 1 : ring ? 1 : last].At - points[i ? i - 1 : ring ? last - 1 : 0].At;
        const double length = std::max(std::hypot(way.x(), way.y()), 1e-6);
        const QPointF side = QPointF(-way.y(), way.x()) * points[i].Width / 2 / length;
        const std::array now{points[i].At - side, points[i].At, points[i].At + side};
        for (int half = 0; i && half < 2; ++half)
            for (const int k : {0, 1, 2, 2, 1, 3})
                Add((k < 2 ? before : now)[std::size_t(half + k % 2)], {(half + k % 2 - 1) * softness, 0},
                    points[k < 2 ? i - 1 : i].Color);
        before = now;
    }
}

void LightElement::Band(const std::vector<Cut>& cuts, double width, const QColor& color)
{
    const double half = width / 2;
    const auto corner = [&](const Cut& cut, double side) {
        // The place is taken from the clamped x: with a middle of 0 and a half width of 10, a
        // limit at -5 gives -0.5, so a cut band keeps its brightness there.
        const double x = std::clamp(cut.Middle + side * half, cut.Left, cut.Right);
        Add({x, cut.Y}, {(x - cut.Middle) / half, 0}, color);
    };
    for (std::size_t i = 1; i < cuts.size(); ++i)
        for (const int k : {0, 1, 2, 2, 1, 3})
            corner(cuts[i - 1 + std::size_t(k / 2)], k % 2 ? 1 : -1);
}

void LightElement::Piece(const QPointF (&corners)[4], const QColor& color)
{
    // Corners 1 and 2 are the shared diagonal, so the four go in zigzag, not around.
    for (const int i : {0, 1, 2, 2, 1, 3})
        Add(corners[i], {0, 0}, color, 1);
}

QSGNode* LightElement::updatePaintNode(QSGNode* old, UpdatePaintNodeData*)
{
    const bool isPainted = window()->rendererInterface()->graphicsApi() == QSGRendererInterface::Software;
    // A hidden item keeps its node, and `stale` stays set until it is seen again.
    if (!isVisible())
    {
        if (old && isPainted)
            static_cast<PaintedLightNode*>(old)->Hide();
        return old;
    }
    if (stale)
    {
        stale = false;
        vertices.clear();
        Shine();
    }
    else if (old)
        return old;
    if (vertices.empty())
    {
        delete old;
        return nullptr;
    }
    if (isPainted)
    {
        auto* node = old ? static_cast<PaintedLightNode*>(old) : new PaintedLightNode(window());
        node->Set(vertices);
        return node;
    }
    auto* node = old ? static_cast<LightNode*>(old) : new LightNode;
    node->Set(vertices);
    return node;
}
