#pragma once

#include "ui/packs/walkout/light/GlowMesh.h"

/// One ribbon on its way up.
struct HelixRibbonPath
{
    double Delay = 0;
    double StartHeight = -900;
    double StartAngleDegrees = 0;
    bool Mirrored = false;
    double EndTime = 1.8;
};

/// Ribbons that wind upwards around the card, each woven of strands in a haze. One half of them passes in front of the
/// card, the other behind it.
class HelixRibbons
{
public:
    bool front = false;
    std::vector<HelixRibbonPath> paths{{.StartAngleDegrees = 340}, {.StartAngleDegrees = 340, .Mirrored = true}};
    double radius = 640;
    double entryRadius = 420; // more at the beginning, and soon gone
    double entryDecay = 0.18;
    double squash = 0.3;
    double tilt = 0.24;
    double turnsPerSecond = 1.25;
    double riseSpeed = 1570;
    double riseAcceleration = 0;
    double trailSeconds = 0.6;
    QPointF retractWindow{1.3, 1.65}; // when the trail grows shorter
    double retractedTrailSeconds = 0.3;
    double fadeSeconds = 0.35;
    int trailSamples = 72;
    double depthWidthScale = 0.45; // what is nearer is wider
    double hazeWidth = 150;
    QColor hazeColor = QColor::fromRgbF(1, 0.72f, 0.3f, 0.22f);
    int strandCount = 4;
    QPointF strandSpread{18, 46}; // at the head and at the tail
    double strandTwist = 9;
    double strandWidth = 7;
    QColor strandColor = QColor::fromRgbF(1, 0.96f, 0.86f, 1);
    double strandGlowWidth = 26;
    QColor strandGlowColor = QColor::fromRgbF(1, 0.74f, 0.32f, 0.45f);

    void Build(GlowMesh& mesh, QPointF centre, double playhead, double intensity);
    /// `seconds` since the ribbon began. The depth is -1 behind the card and 1 in front of it.
    QPointF Evaluate(const HelixRibbonPath& path, QPointF centre, double seconds, double& depth) const;
    double RibbonVisibility(const HelixRibbonPath& path, double playhead) const;
    QPointF HeadPosition(const HelixRibbonPath& path, QPointF centre, double playhead) const;

private:
    struct Band
    {
        double Phase;
        double Weave;
        double Width;
        const QColor& Color;
    };
    void SamplePath(const HelixRibbonPath& path, QPointF centre, double playhead);
    void AddBand(GlowMesh& mesh, double strength, const Band& band);

    struct Place
    {
        QPointF Centre;
        double Depth;
        double Along; // 0 at the tail, 1 at the head
        double Seconds;
    };
    std::vector<Place> places;
    std::vector<GlowMesh::StripPoint> strip;
};
