#pragma once

#include "engine/elements/Element.h"

#include <vector>

/// A corner of a triangle of light. Its colour is premultiplied: with an alpha of 0 it only adds to what lies behind.
struct LightVertex
{
    float X, Y; // in units of the item
    float U, V; // 0 in the middle of a light, 1 at its edge
    uchar Color[4];
};

/// Light as triangles: one call to the graphics card, and cheap without one. Whoever inherits it puts the light
/// together in `Shine` and calls `Redraw` when it has changed. Turning, growing, moving and fading the item costs
/// nothing.
class LightElement : public VisualElement
{
    Q_OBJECT
public:
    explicit LightElement(QQuickItem* parent = nullptr);

protected:
    struct Point
    {
        QPointF At;
        double Width;
        QColor Color;
    };

    virtual void Shine() = 0;
    void Redraw();
    /// Whether it moves by itself: `OnFrame` is then called for each frame in which it is seen.
    void SetMoving(bool value);
    virtual void OnFrame(double) {}

    /// Brightest in its middle, gone at its edge.
    void Glow(QPointF middle, QSizeF radius, const QColor& color);
    /// A ray, a ring, a ribbon: soft across, or nearly sharp with a `softness` of 0.
    void Strip(const std::vector<Point>& points, double softness = 1);
    /// A slanted band of light at one height: where its middle is, and between which places it can be seen.
    struct Cut
    {
        double Y, Middle, Left, Right;
    };
    void Band(const std::vector<Cut>& cuts, double width, const QColor& color);
    /// Four corners in one full colour, which covers what lies behind: confetti.
    void Piece(const QPointF (&corners)[4], const QColor& color);
    /// A corner of a triangle that was reckoned elsewhere. `place` is {0, 0} in the middle of the light and 1 away at its
    /// edge; what is `solid` covers.
    void Add(QPointF at, QPointF place, const QColor& color, double solid = 0);

    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    void Follow();

    std::vector<LightVertex> vertices;
    bool stale = true;
    bool moving = false;
    Subscription frames;
};
