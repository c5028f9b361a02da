#pragma once

#include "engine/elements/ImageElement.h"
#include "ui/packs/walkout/shatter/PackShards.h"

class ShardTurn;

/// One piece of the pack. It turns in the air around its own middle.
class ShardGraphic : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit ShardGraphic(QQuickItem* parent = nullptr);

    /// Cut out of a picture of the whole pack, which lies on `area`.
    void SetShape(const QImage& pack, const QRectF& area, const PackShards::Polygon& cell, QPointF centroid);
    struct Pose
    {
        QPointF Position; // from the middle of the pack, upwards
        double TumbleX = 0;
        double TumbleY = 0;
        double Spin = 0;
        double Scale = 1;
    };
    void SetPose(const Pose& value);
    /// How much light it catches, and how much of it is left.
    void SetColor(double shade, double alpha);
    /// Where a place on the unmoved shard is now, in its parent.
    QPointF Map(QPointF fromCentroid) const;

private:
    Pose pose;
    ImageElement* face;
    ImageElement* shadow; // the same shape, dark: fading it in costs less than another colour
    ShardTurn* turn;
};
