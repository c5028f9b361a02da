#pragma once

#include "ui/packs/walkout/light/GlowMesh.h"

#include <QRectF>

/// Light on a closed outline: a comet that runs around it, the whole line, or both.
class OutlineTrace
{
public:
    std::vector<QPointF> normalizedPath; // shares of the place; with fewer than three points it has round corners
    double cornerRadius = 28;
    int samples = 180;
    double startOffset = 0; // the share of the outline at which position 0 lies
    bool reverse = false;
    QColor glowColor = QColor::fromRgbF(1, 0.72f, 0.3f, 0.55f);
    QColor coreColor = QColor::fromRgbF(1, 0.95f, 0.82f, 1);
    double glowWidth = 48;
    double coreWidth = 10;

    /// `head` and `length` are shares of the outline.
    struct Comet
    {
        double Head = 0;
        double Length = 0.3;
        double Intensity = 0;
    };
    void Build(GlowMesh& mesh, const QRectF& place, const Comet& comet, double loopIntensity);
    /// Once it was built.
    QPointF Sample(double fraction) const;
    const std::vector<QPointF>& Outline() const { return outline; }
    /// For a new path or radius.
    void Invalidate() { builtFor = {}; }

private:
    void EnsureOutline(const QRectF& place);
    void BuildRoundedRect(const QRectF& place);
    void AddArc(QPointF centre, double radius, double fromDegrees, double toDegrees);
    void Resample();
    void AddLoop(GlowMesh& mesh, double width, const QColor& color, double alpha);
    void AddSegment(GlowMesh& mesh, double width, const QColor& color, const Comet& comet);

    QRectF builtFor;
    std::vector<QPointF> outline; // at even distances
    std::vector<QPointF> corners;
    std::vector<GlowMesh::StripPoint> strip;
};
