#pragma once

#include <QImage>
#include <QPainter>
#include <QPainterPath>

#include <functional>

/// What all drawings share.
namespace Canvas {
/// A transparent picture. `units` is the size that `draw` thinks in, whatever the picture's own.
QImage Paint(QSize pixels, QSizeF units, const std::function<void(QPainter&)>& draw);

QColor Mix(const QColor& a, const QColor& b, double share);
/// From 0 to 1, as an eye sees it.
double Brightness(const QColor& colour);
/// Whichever of the two is easier to see on `ground`.
QColor Clearer(const QColor& ground, const QColor& a, const QColor& b);
QLinearGradient Down(const QRectF& area, const QColor& top, const QColor& bottom);
/// Polished metal, lit from the left.
QLinearGradient Metal(const QRectF& area, const QColor& colour);

void Shadow(QPainter& painter, const QPainterPath& shape, double softness, QPointF offset = {0, 8});
/// An icon in one colour, with a line around it that keeps it readable on any ground.
void Icon(QPainter& painter, const QString& file, const QRectF& place, const QBrush& fill,
          const QColor& edge = Qt::transparent, double edgeWidth = 0);
/// Words bent around a centre, from their middle; below it they run the other way. Persian letters stay joined.
QPainterPath WordsOnArc(const QString& words, double size, QPointF centre, double radius, bool isBelow);
/// Words set around a point.
QPainterPath Words(const QString& words, double size, QPointF middle, double longest = 1e9);
}
