#pragma once

#include "engine/elements/ImageElement.h"

/// A soft light, or a soft shadow, around a rounded shape: full up to the shape's edge, and gone `spread` further out,
/// at this item's own edge. Its colour is the tint. It is hollow, since the shape lies over it.
class GlowElement : public ImageElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double radius MEMBER radius NOTIFY shapeChanged)
    Q_PROPERTY(double spread MEMBER spread NOTIFY shapeChanged)
public:
    explicit GlowElement(QQuickItem* parent = nullptr);

Q_SIGNALS:
    void shapeChanged();

private:
    void Redraw();

    double radius = 0;
    double spread = 0;
};
