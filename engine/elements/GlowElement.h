#pragma once

#include "engine/elements/ImageElement.h"

/// A soft light, or a soft shadow, around a rounded shape: full up to the shape's edge, and gone `spread` further out,
/// at this item's own edge. Its colour is the tint. Under the shape, which stands `drop` higher than its shadow, it is
/// hollow, or it would shine through while both fade away.
class GlowElement : public ImageElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double radius MEMBER radius NOTIFY shapeChanged)
    Q_PROPERTY(double spread MEMBER spread NOTIFY shapeChanged)
    Q_PROPERTY(double drop MEMBER drop NOTIFY shapeChanged)
    Q_PROPERTY(bool hollow MEMBER hollow NOTIFY shapeChanged)
public:
    explicit GlowElement(QQuickItem* parent = nullptr);

Q_SIGNALS:
    void shapeChanged();

private:
    void Redraw();

    double radius = 0;
    double spread = 0;
    double drop = 0;
    bool hollow = true;
};
