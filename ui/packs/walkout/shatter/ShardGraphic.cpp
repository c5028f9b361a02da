/*
 * Cuts one polygon out of the pack's picture and shows it as an item whose origin is the polygon's
 * centroid, so that it turns around its own middle. SetShape fills two images of the same outline,
 * a lit one and a dark one over it; SetPose moves both through one transform, and SetColor mixes
 * them by opacity. Poses and cells count y upwards while items count it downwards, so y changes
 * its sign on the way in.
 */
#include "ui/packs/walkout/shatter/ShardGraphic.h"

#include "engine/elements/PicturePainter.h"

#include <QMatrix4x4>

class ShardTurn : public QQuickTransform
{
public:
    using QQuickTransform::QQuickTransform;
    void Set(const ShardGraphic::Pose& pose)
    {
        // Qt multiplies from the right, so a point is scaled first, then spun, then tumbled, and
        // moved last. If it were moved first, the shard would swing around the middle of the pack.
        matrix.setToIdentity();
        matrix.translate(float(pose.Position.x()), float(-pose.Position.y()));
        matrix.projectedRotate(float(pose.TumbleY), 0, 1, 0);
        matrix.projectedRotate(float(pose.TumbleX), 1, 0, 0);
        matrix.rotate(float(-pose.Spin), 0, 0, 1);
        matrix.scale(float(pose.Scale), float(pose.Scale));
        update();
    }
    void applyTo(QMatrix4x4* all) const override { *all *= matrix; }
    QPointF Map(QPointF point) const { return matrix.map(point); }

private:
    QMatrix4x4 matrix;
};

ShardGraphic::ShardGraphic(QQuickItem* parent)
    : VisualElement(parent), face(new ImageElement(this)), shadow(new ImageElement(this)), turn(new ShardTurn(this))
{
    turn->appendToItem(this);
}

void ShardGraphic::SetShape(const QImage& pack, const QRectF& area, const PackShards::Polygon& cell, QPointF centroid)
{
    const double pixels = pack.width() / area.width(), pixelsDown = pack.height() / area.height();
    QPolygonF shape;
    // With an area of 200 by 300 at the origin and a picture of 400 by 600, the corner (50, 250)
    // becomes the pixel (100, 100).
    for (const QPointF corner : cell)
        shape << QPointF((corner.x() - area.x()) * pixels, (area.bottom() - corner.y()) * pixelsDown);
    const QRect place = shape.boundingRect().toAlignedRect();
    // An empty outline leaves both images as they were.
    if (place.isEmpty())
        return;
    QImage cut(place.size(), QImage::Format_ARGB32_Premultiplied);
    cut.fill(0);
    PicturePainter painter(cut);
    painter.setRenderHint(QPainter::Antialiasing);
    // The brush moves along with the outline, so each pixel still comes from its own place in the
    // picture.
    painter.translate(-place.topLeft());
    painter.setPen(Qt::NoPen);
    painter.setBrush(QBrush(pack));
    painter.drawPolygon(shape);
    painter.end();
    // What lies in the shade keeps some of its blue.
    QImage dark = cut;
    for (int y = 0; y < dark.height(); ++y)
    {
        auto* line = reinterpret_cast<QRgb*>(dark.scanLine(y));
        // Alpha stays, so the outline is the same; a blue of 200 becomes 40.
        std::transform(line, line + dark.width(), line,
                       [](QRgb pixel) { return (pixel & 0xff000000) | qBlue(pixel) / 5; });
    }

    const QPointF corner(area.x() + place.x() / pixels - centroid.x(),
                         centroid.y() - (area.bottom() - place.y() / pixelsDown));
    for (const auto& [element, picture] : {std::pair(face, &cut), std::pair(shadow, &dark)})
    {
        element->SetSoftImage(*picture);
        element->setPosition(corner);
        element->setSize({place.width() / pixels, place.height() / pixelsDown});
    }
}

void ShardGraphic::SetPose(const Pose& value)
{
    pose = value;
    turn->Set(pose);
}

void ShardGraphic::SetColor(double shade, double alpha)
{
    setOpacity(alpha);
    shadow->setOpacity(1 - shade);
    // In full light the dark copy would be drawn without being seen.
    shadow->SetActive(shade < 0.999);
}

QPointF ShardGraphic::Map(QPointF fromCentroid) const
{
    return turn->Map({fromCentroid.x(), -fromCentroid.y()});
}
