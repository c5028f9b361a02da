/*
 * Turns lines given as shares of a rectangle into glowing strips for one moment of the playhead.
 * Build clears the mesh, works out how far each line has grown and faded, leaves the grown piece
 * in path and adds a glow pass and then a core pass along it. path and strip are members reused
 * from line to line, so AddPass relies on BuildGrownPath having run just before.
 */
#include "ui/packs/walkout/light/CircuitTraces.h"

#include <algorithm>
#include <cmath>

namespace {
double Distance(QPointF a, QPointF b)
{
    return std::hypot(b.x() - a.x(), b.y() - a.y());
}
QPointF ToRect(QPointF share, const QRectF& place)
{
    return {place.x() + share.x() * place.width(), place.y() + share.y() * place.height()};
}
}

void CircuitTraces::Build(GlowMesh& mesh, const QRectF& place, double playhead, double intensity)
{
    mesh.Clear();
    if (intensity <= 0)
        return;
    for (const CircuitTrace& trace : traces)
    {
        const double growth =
            trace.GrowStart >= trace.GrowEnd ? 1 : (playhead - trace.GrowStart) / (trace.GrowEnd - trace.GrowStart);
        const double faded =
            trace.FadeStart >= trace.FadeEnd ? 0 : (playhead - trace.FadeStart) / (trace.FadeEnd - trace.FadeStart);
        const double alpha = (1 - std::clamp(faded, 0.0, 1.0)) * intensity;
        if (growth <= 0 || alpha <= 0)
            continue;
        // Fast at first and slow at the end: at half the growing time left is 0.5, and 1 - 0.25
        // shows three quarters of the line.
        const double left = 1 - std::min(growth, 1.0);
        BuildGrownPath(trace.Points, place, 1 - left * left, path);
        AddPass(mesh, glowWidth, glowColor, alpha);
        AddPass(mesh, coreWidth, coreColor, alpha);
    }
}

void CircuitTraces::BuildGrownPath(const std::vector<QPointF>& points, const QRectF& place, double progress,
                                   std::vector<QPointF>& path)
{
    path.clear();
    if (points.size() < 2)
        return;
    // For pieces of 30 and 10 at a progress of 0.875, 35 is to be drawn: the first piece is taken
    // whole, and the remaining 5 end halfway along the second.
    double length = 0;
    for (std::size_t i = 1; i < points.size(); ++i)
        length += Distance(ToRect(points[i - 1], place), ToRect(points[i], place));
    path.push_back(ToRect(points.front(), place));
    double left = length * progress;
    for (std::size_t i = 1; i < points.size() && left > 0; ++i)
    {
        const QPointF from = path.back(), to = ToRect(points[i], place);
        const double distance = Distance(from, to);
        if (left <= distance)
        {
            path.push_back(from + (to - from) * std::clamp(left / std::max(distance, 0.0001), 0.0, 1.0));
            return;
        }
        path.push_back(to);
        left -= distance;
    }
}

void CircuitTraces::AddPass(GlowMesh& mesh, double width, const QColor& color, double alpha)
{
    strip.clear();
    for (const QPointF point : path)
        strip.push_back({point, width, GlowMesh::WithAlpha(color, alpha)});
    mesh.AddStrip(strip, capLength);
}
