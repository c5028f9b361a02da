#pragma once

#include "ui/packs/walkout/light/GlowMesh.h"

#include <QRectF>

/// One line, as shares of the place that it lies in, and when it grows and fades.
struct CircuitTrace
{
    std::vector<QPointF> Points;
    double GrowStart = 0;
    double GrowEnd = 0; // not later than the start: it is whole from the beginning
    double FadeStart = 0;
    double FadeEnd = 0; // not later than the start: it stays
};

/// Lines of light that grow over the pack, each a narrow core in a wide glow.
class CircuitTraces
{
public:
    std::vector<CircuitTrace> traces;
    QColor glowColor = QColor::fromRgbF(1, 0.58f, 0.22f, 0.9f);
    QColor coreColor = QColor::fromRgbF(1, 0.95f, 0.85f, 1);
    double glowWidth = 70;
    double coreWidth = 13;
    double capLength = 6;

    void Build(GlowMesh& mesh, const QRectF& place, double playhead, double intensity);
    /// What can be seen of a line when that share of its length has grown.
    static void BuildGrownPath(const std::vector<QPointF>& points, const QRectF& place, double progress,
                               std::vector<QPointF>& path);

private:
    void AddPass(GlowMesh& mesh, double width, const QColor& color, double alpha);

    std::vector<QPointF> path;
    std::vector<GlowMesh::StripPoint> strip;
};
