#pragma once

#include <QColor>
#include <QPointF>

#include <array>
#include <vector>

/// Strips of light as triangles. Up is up here, as for everything that is reckoned of the walkout; whoever draws it
/// turns it over.
class GlowMesh
{
public:
    struct StripPoint
    {
        QPointF Position;
        double Width = 0; // of the whole strip
        QRgb Color = 0;
    };
    struct Vertex
    {
        QPointF Position;
        QPointF Texture; // along the strip and across it, from 0 to 1
        QRgb Color = 0;
    };

    const std::vector<Vertex>& Vertices() const { return vertices; }
    const std::vector<std::array<int, 3>>& Triangles() const { return triangles; }
    void Clear();
    /// With caps both ends fade away over that length.
    void AddStrip(const std::vector<StripPoint>& points, double capLength = 0);

    /// The colour with a share of its own alpha.
    static QRgb WithAlpha(const QColor& color, double alpha);

private:
    static StripPoint PointAt(const std::vector<StripPoint>& points, int index, double capLength, QPointF& tangent);
    static QPointF TangentAt(const std::vector<StripPoint>& points, int index);

    std::vector<Vertex> vertices;
    std::vector<std::array<int, 3>> triangles;
};
