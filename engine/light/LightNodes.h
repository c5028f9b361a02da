#pragma once

#include "engine/light/LightElement.h"

#include <QImage>
#include <QMatrix4x4>
#include <QSGGeometryNode>
#include <QSGRenderNode>

/// Triangles that the graphics card fills, or a program that stands in for one.
class LightNode : public QSGGeometryNode
{
public:
    LightNode();
    void Set(const std::vector<LightVertex>& vertices);

private:
    QSGGeometry geometry;
};

/// The same triangles where Qt Quick only has a painter, as in tests: filled into a picture of half the window's size.
class PaintedLightNode : public QSGRenderNode
{
public:
    explicit PaintedLightNode(QQuickWindow* window) : window(window) {}
    ~PaintedLightNode() override;
    void Set(const std::vector<LightVertex>& value);
    /// While nobody sees it, its picture is kept only as long as there is room for it.
    void Hide();

    void render(const RenderState* state) override;
    RenderingFlags flags() const override { return BoundedRectRendering; }
    QRectF rect() const override { return bounds; }

private:
    /// Whether the picture, moved along, shows all there is to see.
    bool Suffices(const QMatrix4x4& now) const;
    void Fill(const QMatrix4x4& toPicture);
    void Fill(const LightVertex* corners, const QMatrix4x4& toPicture);

    QQuickWindow* window;
    std::vector<LightVertex> vertices;
    QRectF bounds;
    bool covers = false; // Light alone only adds.
    QImage picture;
    QMatrix4x4 drawnFor;
    QMatrix4x4 shownAt; // in the last frame
    QRectF place;       // of the picture, in the window
};
