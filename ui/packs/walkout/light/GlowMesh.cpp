/*
 * Builds strips of light from lines of points: each station gets two vertices, half the width to
 * either side of the line, and neighbouring stations are joined by two triangles. Strips are
 * appended to the same lists until Clear, so the indices of a new one start after the vertices
 * already there.
 */
#include "ui/packs/walkout/light/GlowMesh.h"

#include <algorithm>
#include <cmath>

void GlowMesh::Clear()
{
    vertices.clear();
    triangles.clear();
}

QRgb GlowMesh::WithAlpha(const QColor& color, double alpha)
{
    const QRgb plain = color.rgba();
    return qRgba(qRed(plain), qGreen(plain), qBlue(plain),
                 int(std::lround(qAlpha(plain) * std::clamp(alpha, 0.0, 1.0))));
}

// Taken between the neighbours on both sides, or from the point itself at an end; points that
// nearly coincide give (1, 0) instead of a division by zero.
QPointF GlowMesh::TangentAt(const std::vector<StripPoint>& points, int index)
{
    const int last = int(points.size()) - 1;
    const QPointF way =
        points[std::size_t(std::min(index + 1, last))].Position - points[std::size_t(std::max(index - 1, 0))].Position;
    const double square = QPointF::dotProduct(way, way);
    return square < 1e-6 ? QPointF(1, 0) : way / std::sqrt(square);
}

GlowMesh::StripPoint GlowMesh::PointAt(const std::vector<StripPoint>& points, int index, double capLength,
                                       QPointF& tangent)
{
    const int count = int(points.size());
    const int inner = capLength > 0 ? index - 1 : index;
    const int nearest = std::clamp(inner, 0, count - 1);
    tangent = TangentAt(points, nearest);
    StripPoint point = points[std::size_t(nearest)];
    // A cap station repeats the end point, moved outwards by capLength and with its alpha cleared,
    // so that the light fades out.
    if (inner != nearest)
    {
        point.Position += tangent * (inner < 0 ? -capLength : capLength);
        point.Color &= 0x00ffffff;
    }
    return point;
}

void GlowMesh::AddStrip(const std::vector<StripPoint>& points, double capLength)
{
    if (points.size() < 2)
        return;
    const int stations = int(points.size()) + (capLength > 0 ? 2 : 0);
    const int begin = int(vertices.size());
    for (int i = 0; i < stations; ++i)
    {
        QPointF tangent;
        const StripPoint point = PointAt(points, i, capLength, tangent);
        const QPointF side = QPointF(-tangent.y(), tangent.x()) * point.Width / 2;
        // By the count of stations, not by length. Three points with caps make 5 stations, 10
        // vertices and 8 triangles, with along in steps of 0.25.
        const double along = double(i) / (stations - 1);
        vertices.push_back({point.Position - side, {along, 0}, point.Color});
        vertices.push_back({point.Position + side, {along, 1}, point.Color});
        const int v = begin + 2 * i;
        if (i > 0)
        {
            triangles.push_back({v - 2, v - 1, v + 1});
            triangles.push_back({v - 2, v + 1, v});
        }
    }
}
