#include "engine/elements/RingElement.h"

#include <QPainter>

#include <algorithm>
#include <cmath>

namespace {
constexpr int stepsAround = 120;
constexpr int wholeTurn = 360 * 16; // as QPainter counts
}

RingElement::RingElement(QQuickItem* parent) : ImageElement(parent)
{
    connect(this, &RingElement::shapeChanged, this, &RingElement::Refresh);
}

void RingElement::SetAmount(double value)
{
    value = std::clamp(value, 0.0, 1.0);
    if (amount == value)
        return;
    const int before = Steps();
    amount = value;
    if (Steps() != before)
        Q_EMIT shapeChanged();
}

int RingElement::Steps() const
{
    return int(std::lround(amount * stepsAround));
}

QString RingElement::DrawingKey(QSize place) const
{
    return QStringLiteral("ring %1 %2 %3 %4")
        .arg(place.width())
        .arg(thickness * PixelsPerUnit())
        .arg(Steps())
        .arg(Tint().rgba());
}

QImage RingElement::Draw(QSize place) const
{
    QImage picture(place, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    const double width = thickness * PixelsPerUnit();
    const bool isWhole = Steps() == stepsAround;
    painter.setPen(QPen(Tint(), width, Qt::SolidLine, isWhole ? Qt::FlatCap : Qt::RoundCap));
    const QRectF middle = QRectF(picture.rect()).adjusted(width / 2, width / 2, -width / 2, -width / 2);
    painter.drawArc(middle, wholeTurn / 4, -wholeTurn * Steps() / stepsAround);
    return picture;
}
