/*
 * Adds a transform to an item that shifts it and scales it about the middle of its bottom edge.
 */
#pragma once

#include <QMatrix4x4>
#include <QQuickItem>

/// Moves an item and stretches it from the ground that it stands on.
class StretchFromFeet : public QQuickTransform
{
public:
    explicit StretchFromFeet(QQuickItem* item) : item(item) { appendToItem(item); }
    void Set(QPointF offset, double wide, double high)
    {
        by = offset;
        width = wide;
        height = high;
        update();
    }
    void applyTo(QMatrix4x4* matrix) const override
    {
        // The last call acts on a point first: feet to the origin, scale, then back with the
        // offset. At height 100 and `high` 0.9, the top moves to 10 and the feet stay.
        const auto x = float(item->width() / 2), y = float(item->height());
        matrix->translate(float(by.x()) + x, float(by.y()) + y);
        matrix->scale(float(width), float(height));
        matrix->translate(-x, -y);
    }

private:
    QQuickItem* item;
    QPointF by;
    double width = 1;
    double height = 1;
};
