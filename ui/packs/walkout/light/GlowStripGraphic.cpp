/*
 * Draws light meshes as items: Shine has the subclass Build its mesh for the current state and
 * passes the triangles on corner by corner. The subclasses bring circuit traces, an outline with a
 * comet, and helix ribbons, the last two with a flare on the head. Meshes are reckoned with up as
 * positive, so y is turned over at height() before drawing; Flare expects a point that is already
 * turned.
 */
#include "ui/packs/walkout/light/GlowStripGraphic.h"

#include "engine/light/Lights.h"

#include <QPainterPath>
#include <QPolygonF>
#include <QVariantMap>

void GlowStripGraphic::Shine()
{
    Build(mesh, Place());
    const auto& vertices = mesh.Vertices();
    for (const auto& triangle : mesh.Triangles())
        for (const int corner : triangle)
        {
            const GlowMesh::Vertex& v = vertices[std::size_t(corner)];
            // The place across the strip goes from 0..1 to -1..1, so 0 is the middle of the light.
            Add({v.Position.x(), height() - v.Position.y()}, {2 * v.Texture.y() - 1, 0}, QColor::fromRgba(v.Color),
                cover);
        }
}

// A cross of two tapering arms, the upright one 0.6 as long, with two round glows in the middle;
// reach is half the length of the level arm.
void GlowStripGraphic::Flare(QPointF at, double reach, const QColor& color, double strength)
{
    const auto faded = [&](double share) { return QColor::fromRgba(GlowMesh::WithAlpha(color, strength * share)); };
    const auto arm = [&](QPointF way) {
        const double thin = reach / 14;
        Strip({{at - way, 0, faded(0)},
               {at - way * 0.35, thin * 0.5, faded(0.5)},
               {at, thin, faded(1)},
               {at + way * 0.35, thin * 0.5, faded(0.5)},
               {at + way, 0, faded(0)}});
    };
    arm({reach, 0});
    arm({0, reach * 0.6});
    Glow(at, {reach * 0.3, reach * 0.3}, faded(0.6));
    Glow(at, {reach * 0.1, reach * 0.1}, faded(1));
}

CircuitTraceGraphic::CircuitTraceGraphic(QQuickItem* parent) : GlowStripGraphic(parent)
{
    connect(this, &CircuitTraceGraphic::linesChanged, this, &CircuitTraceGraphic::ReadLines);
}

void CircuitTraceGraphic::geometryChange(const QRectF& now, const QRectF& before)
{
    GlowStripGraphic::geometryChange(now, before);
    // Corners are rounded in pixels, so a new size needs the lines read again; a mere move
    // doesn't.
    if (now.size() != before.size())
        ReadLines();
}

void CircuitTraceGraphic::ReadLines()
{
    traces.clear();
    // Also keeps the divisions by width and height below from zero.
    if (size().isEmpty())
        return;
    for (const QVariant& line : std::as_const(lines))
    {
        const QVariantMap given = line.toMap();
        std::vector<QPointF> corners;
        for (const QVariant& point : given["points"].toList())
        {
            const QPointF share = point.toPointF();
            corners.emplace_back(share.x() * width(), share.y() * height());
        }
        CircuitTrace trace;
        trace.GrowStart = given["from"].toDouble();
        trace.GrowEnd = given["to"].toDouble();
        // Rounding is done in pixels, so that bends aren't stretched in a place that isn't square,
        // and the result goes back to shares, as CircuitTraces expects. The fade times are left at
        // 0, so these lines stay once grown.
        trace.Points = LightStrip::Rounded(corners, bend).Points;
        for (QPointF& point : trace.Points)
            point = {point.x() / width(), point.y() / height()};
        traces.push_back(std::move(trace));
    }
    Redraw();
}

void CircuitTraceGraphic::Build(GlowMesh& mesh, const QRectF& place)
{
    CircuitTraces::Build(mesh, place, playhead, intensity);
}

namespace {
/// The shield that all cards are cut to, from its tip below to the left and around.
std::vector<QPointF> CardOutline()
{
    QPainterPath shield;
    shield.moveTo(210, 590);
    shield.quadTo(201, 590, 192, 582);
    shield.lineTo(64, 512);
    shield.quadTo(26, 492, 26, 448);
    shield.lineTo(26, 50);
    shield.quadTo(26, 37, 36, 38);
    shield.cubicTo(98, 46, 158, 40, 210, 14);
    shield.cubicTo(262, 40, 322, 46, 384, 38);
    shield.quadTo(394, 37, 394, 50);
    shield.lineTo(394, 448);
    shield.quadTo(394, 492, 356, 512);
    shield.lineTo(228, 582);
    shield.quadTo(219, 590, 210, 590);
    std::vector<QPointF> shares;
    // The shield is drawn in a field of 420 by 600 with y downwards; its tip at (210, 590) becomes
    // about (0.5, 0.017).
    for (const QPointF point : shield.toFillPolygon())
        shares.emplace_back(point.x() / 420, 1 - point.y() / 600);
    shares.pop_back(); // It closes by itself.
    return shares;
}
}

OutlineTraceGraphic::OutlineTraceGraphic(QQuickItem* parent) : GlowStripGraphic(parent)
{
    connect(this, &OutlineTraceGraphic::shapeChanged, this, [this] {
        normalizedPath = isCard ? CardOutline() : std::vector<QPointF>();
        Invalidate();
        Redraw();
    });
}

void OutlineTraceGraphic::Build(GlowMesh& mesh, const QRectF& place)
{
    OutlineTrace::Build(mesh, place, comet, loopIntensity);
}

void OutlineTraceGraphic::Shine()
{
    GlowStripGraphic::Shine();
    if (flare <= 0 || comet.Intensity <= 0 || Outline().empty())
        return;
    const QPointF head = Sample(comet.Head);
    Flare({head.x(), height() - head.y()}, flare, coreColor, comet.Intensity);
}

QPointF HelixRibbonGraphic::HeadPosition(int ribbon) const
{
    // The centre passed in is zero, so the result is relative to the ribbons' middle. The index is
    // not checked here.
    return HelixRibbons::HeadPosition(paths[std::size_t(ribbon)], {}, playhead);
}

double HelixRibbonGraphic::RibbonVisibility(int ribbon) const
{
    return HelixRibbons::RibbonVisibility(paths[std::size_t(ribbon)], playhead);
}

void HelixRibbonGraphic::Build(GlowMesh& mesh, const QRectF& place)
{
    HelixRibbons::Build(mesh, place.center(), playhead, intensity);
}

void HelixRibbonGraphic::Shine()
{
    GlowStripGraphic::Shine();
    for (int i = 0; flare > 0 && i < RibbonCount(); ++i)
    {
        double depth;
        const QPointF head = Evaluate(paths[std::size_t(i)], QPointF(width(), height()) / 2, playhead, depth);
        // A front and a back graphic hand the flare over while a head passes the side: at a depth
        // of 0.05 the front one has 0.7 of it and the back one 0.3, and from 0.125 on the front
        // one has it all.
        const double side = front ? depth : -depth;
        const double strength = RibbonVisibility(i) * intensity * std::clamp(side * 4 + 0.5, 0.0, 1.0);
        if (strength > 0)
            Flare({head.x(), height() - head.y()}, flare, strandColor, strength);
    }
}
