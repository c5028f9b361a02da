#pragma once

#include "engine/light/LightElement.h"
#include "ui/packs/walkout/light/CircuitTraces.h"
#include "ui/packs/walkout/light/HelixRibbons.h"
#include "ui/packs/walkout/light/OutlineTrace.h"

#include <QVariantList>

/// Draws strips of light that are reckoned anew whenever something about them changes. Light adds to what lies behind
/// it; with a `cover` up to 1 it keeps its own colour on a bright ground.
class GlowStripGraphic : public LightElement
{
    Q_OBJECT
    Q_PROPERTY(double cover MEMBER cover NOTIFY changed)
public:
    explicit GlowStripGraphic(QQuickItem* parent = nullptr) : LightElement(parent)
    {
        connect(this, &GlowStripGraphic::changed, this, &GlowStripGraphic::Redraw);
    }

Q_SIGNALS:
    void changed();

protected:
    virtual void Build(GlowMesh& mesh, const QRectF& place) = 0;
    void Shine() override;
    /// A four-pointed glint on top of the strips.
    void Flare(QPointF at, double reach, const QColor& color, double strength);
    QRectF Place() const { return {0, 0, width(), height()}; }
    void Change(double& value, double wanted)
    {
        value = wanted;
        Redraw();
    }

private:
    double cover = 0;
    GlowMesh mesh;
};

/// Circuits that light up on the pack. The template gives each as
/// `{points: [Qt.point(0.05, 0.69), …], from: 0.05, to: 0.6}`, in shares of the place, upwards.
class CircuitTraceGraphic : public GlowStripGraphic, public CircuitTraces
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariantList lines MEMBER lines NOTIFY linesChanged)
    Q_PROPERTY(double bend MEMBER bend NOTIFY linesChanged)
    Q_PROPERTY(QColor glowColor MEMBER glowColor NOTIFY changed)
    Q_PROPERTY(QColor coreColor MEMBER coreColor NOTIFY changed)
    Q_PROPERTY(double glowWidth MEMBER glowWidth NOTIFY changed)
    Q_PROPERTY(double coreWidth MEMBER coreWidth NOTIFY changed)
public:
    explicit CircuitTraceGraphic(QQuickItem* parent = nullptr);

    void SetPlayhead(double seconds) { Change(playhead, seconds); }
    void SetIntensity(double value) { Change(intensity, value); }

Q_SIGNALS:
    void linesChanged();

protected:
    void Build(GlowMesh& mesh, const QRectF& place) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;

private:
    void ReadLines();

    QVariantList lines;
    double bend = 46; // how far before a corner a line begins to turn
    double playhead = 0;
    double intensity = 1;
};

/// A comet on the rim of something, or the whole rim.
class OutlineTraceGraphic : public GlowStripGraphic, public OutlineTrace
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isCard MEMBER isCard NOTIFY shapeChanged)
    Q_PROPERTY(double cornerRadius MEMBER cornerRadius NOTIFY shapeChanged)
    Q_PROPERTY(double startOffset MEMBER startOffset NOTIFY changed)
    Q_PROPERTY(QColor glowColor MEMBER glowColor NOTIFY changed)
    Q_PROPERTY(QColor coreColor MEMBER coreColor NOTIFY changed)
    Q_PROPERTY(double glowWidth MEMBER glowWidth NOTIFY changed)
    Q_PROPERTY(double coreWidth MEMBER coreWidth NOTIFY changed)
    Q_PROPERTY(double loopIntensity MEMBER loopIntensity NOTIFY changed)
    Q_PROPERTY(double flare MEMBER flare NOTIFY changed)
public:
    explicit OutlineTraceGraphic(QQuickItem* parent = nullptr);

    void SetHead(double value) { Change(comet.Head, value); }
    void SetLength(double value) { Change(comet.Length, value); }
    void SetSegmentIntensity(double value) { Change(comet.Intensity, value); }
    void SetLoopIntensity(double value) { Change(loopIntensity, value); }

Q_SIGNALS:
    void shapeChanged();

protected:
    void Build(GlowMesh& mesh, const QRectF& place) override;
    void Shine() override;

private:
    bool isCard = false; // cut like a player's card
    double flare = 0;    // how far the glint on the comet's head reaches
    Comet comet;
    double loopIntensity = 0;
};

/// The half of the ribbons that passes in front of the card, or the other one.
class HelixRibbonGraphic : public GlowStripGraphic, public HelixRibbons
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool front MEMBER front NOTIFY changed)
    Q_PROPERTY(QColor hazeColor MEMBER hazeColor NOTIFY changed)
    Q_PROPERTY(QColor strandColor MEMBER strandColor NOTIFY changed)
    Q_PROPERTY(QColor strandGlowColor MEMBER strandGlowColor NOTIFY changed)
    Q_PROPERTY(double hazeWidth MEMBER hazeWidth NOTIFY changed)
    Q_PROPERTY(double strandWidth MEMBER strandWidth NOTIFY changed)
    Q_PROPERTY(double strandGlowWidth MEMBER strandGlowWidth NOTIFY changed)
    Q_PROPERTY(double flare MEMBER flare NOTIFY changed)
public:
    explicit HelixRibbonGraphic(QQuickItem* parent = nullptr) : GlowStripGraphic(parent) {}

    void SetPlayhead(double seconds) { Change(playhead, seconds); }
    void SetIntensity(double value) { Change(intensity, value); }
    int RibbonCount() const { return int(paths.size()); }
    /// From the middle of the item, upwards.
    QPointF HeadPosition(int ribbon) const;
    double RibbonVisibility(int ribbon) const;

protected:
    void Build(GlowMesh& mesh, const QRectF& place) override;
    void Shine() override;

private:
    double flare = 0; // how far the glint on each head reaches
    double playhead = 0;
    double intensity = 0;
};
