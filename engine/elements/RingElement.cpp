/*
 * Draws a ring as two arcs: the whole track, and over it the part between `from` and `value`. Both
 * are fractions of the way round, which Drawing turns into angles. SetValue rounds to steps of
 * 1/200 before it compares, so a move that lands on the same step neither redraws nor signals.
 */
#include "engine/elements/RingElement.h"

#include "engine/elements/PicturePainter.h"

#include <algorithm>
#include <cmath>

RingElement::RingElement(QQuickItem* parent) : ImageElement(parent)
{
    connect(this, &RingElement::shapeChanged, this, &RingElement::Refresh);
}

void RingElement::SetValue(double wanted)
{
    // Steps too small to be seen would each be a drawing of their own.
    wanted = std::round(std::clamp(wanted, 0.0, 1.0) * 200) / 200;
    if (value == wanted)
        return;
    value = wanted;
    Refresh();
    Q_EMIT valueChanged();
}

QString RingElement::DrawingKey(QSize place) const
{
    return QStringLiteral("ring %1 %2 %3 %4 %5 %6 %7 %8")
        .arg(place.width())
        .arg(from)
        .arg(value)
        .arg(thickness * PixelsPerUnit())
        .arg(gap)
        .arg(tone.rgba())
        .arg(toneDeep.rgba())
        .arg(track.rgba());
}

std::function<QImage()> RingElement::Drawing(QSize place) const
{
    return [place, wide = thickness * PixelsPerUnit(), from = from, value = value, gap = gap, tone = tone,
            toneDeep = toneDeep, track = track] {
        QImage picture(place, QImage::Format_ARGB32_Premultiplied);
        picture.fill(Qt::transparent);
        PicturePainter painter(picture);
        painter.setRenderHint(QPainter::Antialiasing);
        const QRectF box = QRectF({}, place).adjusted(wide / 2, wide / 2, -wide / 2, -wide / 2);
        // Qt counts sixteenths of a degree against the clock.
        const double begin = gap > 0 ? 270 + gap / 2 : 90, way = gap > 0 ? 360 - gap : -360;
        // Without a gap, 0 to 0.25 runs clockwise from 90 degrees at the top to 0 at the right.
        // With a gap of 90 the ring begins at 315, lower right, and goes 270 degrees against the
        // clock, over the top to the lower left.
        const auto arc = [&](const QBrush& brush, double first, double last) {
            // A value at or below `from` leaves just the track.
            if (last <= first)
                return;
            painter.setPen(QPen(brush, wide, Qt::SolidLine, last - first < 1 || gap > 0 ? Qt::RoundCap : Qt::FlatCap));
            painter.drawArc(box, int((begin + way * first) * 16), int(way * (last - first) * 16));
        };
        arc(track, 0, 1);
        QLinearGradient light(box.topLeft(), box.bottomLeft());
        light.setColorAt(0, tone);
        light.setColorAt(1, toneDeep);
        arc(light, from, value);
        return picture;
    };
}
