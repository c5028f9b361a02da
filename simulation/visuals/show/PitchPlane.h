#pragma once

#include "simulation/visuals/PitchFrame.h"

#include <QRectF>
#include <QSizeF>

/// Where the pitch's metres lie in its picture, on the screen and in the texture alike: 6 m stay free beyond each goal
/// line, and a little more below than above, since the page's sheet covers some of it.
class PitchPlane
{
public:
    static constexpr QSizeF CanvasSize{1800, 1217};

    explicit PitchPlane(QSizeF size = CanvasSize)
        : metre(size.width() / 117),
          centre(size.width() / 2, size.height() / 2 - 13 * size.width() / CanvasSize.width())
    {
    }

    double Metre() const { return metre; }
    QPointF At(QPointF place) const { return {centre.x() + place.x() * metre, centre.y() - place.y() * metre}; }
    QPointF PlaceAt(QPointF point) const
    {
        return {(point.x() - centre.x()) / metre, (centre.y() - point.y()) / metre};
    }
    /// Something that wide and high in metres, around its middle.
    QRectF Around(QPointF place, QSizeF size) const
    {
        QRectF rect(QPointF(), size * metre);
        rect.moveCenter(At(place));
        return rect;
    }

private:
    double metre;
    QPointF centre;
};
