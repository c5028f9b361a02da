/*
 * Paints a rounded plate into a picture that can be far narrower than the plate itself. NineParts
 * decides whether two corners and a strip between them will do. DrawingKey and Drawing both ask it
 * with the same size and scale, so the width in the key is the width that is drawn. Drawing then
 * lays the side, the lit face, the rim and the edge line over each other in that order.
 */
#include "engine/elements/PlateElement.h"

#include "engine/elements/PicturePainter.h"

#include <algorithm>
#include <cmath>

PlateElement::PlateElement(QQuickItem* parent) : ImageElement(parent)
{
    connect(this, &PlateElement::shapeChanged, this, &PlateElement::Refresh);
}

ImageElement::Borders PlateElement::NineParts(QSize place, double pixels) const
{
    // Two corners with a strip between them that stretches: the width costs nothing.
    const double corner = std::ceil(std::min(std::max(radius, edge) * pixels, place.height() / 2.0)) + 1;
    // With a radius of 20 at 2 pixels a unit and a height of 100, a corner is 41 and the picture
    // 84 wide. A place no wider than that gains nothing from stretching and is drawn whole.
    if (place.width() <= 2 * corner + 2)
        return {{0, 0}, {0, 0}};
    return {{corner, 0}, {corner, 0}};
}

QString PlateElement::DrawingKey(QSize place) const
{
    const double pixels = PixelsPerUnit();
    const int corner = int(NineParts(place, pixels).inPicture.width());
    return QStringLiteral("plate %1 %2 %3 %4 %5 %6 %7 %8 %9 %10")
        .arg(corner ? 2 * corner + 2 : place.width())
        .arg(place.height())
        .arg(radius * pixels)
        .arg(tone.rgba())
        .arg(toneDeep.rgba())
        .arg(rim)
        .arg(depth * pixels)
        .arg(sunk)
        .arg(edge * pixels)
        .arg(edgeTone.rgba());
}

std::function<QImage()> PlateElement::Drawing(QSize place) const
{
    const double pixels = PixelsPerUnit();
    const int corner = int(NineParts(place, pixels).inPicture.width());
    return [=, radius = radius, tone = tone, toneDeep = toneDeep, rim = rim, depth = depth, sunk = sunk, edge = edge,
            edgeTone = edgeTone] {
        QImage picture(corner ? 2 * corner + 2 : place.width(), place.height(), QImage::Format_ARGB32_Premultiplied);
        picture.fill(Qt::transparent);
        PicturePainter painter(picture);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(Qt::NoPen);

        QRectF top = picture.rect();
        const double side = depth * pixels;
        const double round = std::min({radius * pixels, top.width() / 2, (top.height() - side) / 2});
        if (side > 0)
        {
            painter.setBrush(toneDeep.darker(165));
            painter.drawRoundedRect(top.adjusted(0, side * sunk, 0, 0), round, round);
            // The face is shorter than the picture by the whole side, however far it is sunk: with
            // a side of 10 and sunk at 0.3 it starts 3 lower and ends 7 above the bottom.
            top.adjust(0, side * sunk, 0, side * (sunk - 1));
        }
        QLinearGradient light(top.topLeft(), top.bottomLeft());
        light.setColorAt(0, tone);
        light.setColorAt(1, toneDeep);
        painter.setBrush(light);
        painter.drawRoundedRect(top, round, round);
        const auto drawLine = [&](const QBrush& brush, double width) {
            // Drawn half its width further in, the line stays inside the plate, and the smaller
            // radius keeps it parallel to the corners.
            const double half = width / 2;
            painter.setPen(QPen(brush, width));
            painter.setBrush(Qt::NoBrush);
            painter.drawRoundedRect(top.adjusted(half, half, -half, -half), round - half, round - half);
        };
        if (rim > 0)
        {
            const double width = std::max(3 * pixels, 1.0);
            QLinearGradient shine(top.topLeft(), top.topLeft() + QPointF(0, std::max(round, 4 * width)));
            shine.setColorAt(0, QColor::fromRgbF(1, 1, 1, float(rim)));
            shine.setColorAt(1, QColor::fromRgbF(1, 1, 1, 0));
            drawLine(shine, width);
        }
        if (edge > 0)
            drawLine(edgeTone, std::max(std::round(edge * pixels), 1.0));
        return picture;
    };
}
