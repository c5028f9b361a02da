#include "engine/elements/LetteringElement.h"

#include <QFont>
#include <QPainter>
#include <QPainterPathStroker>

#include <cmath>

namespace {
constexpr double drawn = 400;
}

LetteringElement::LetteringElement(QQuickItem* parent) : ImageElement(parent)
{
    connect(this, &LetteringElement::shapeChanged, this, &LetteringElement::Measure);
}

void LetteringElement::Measure()
{
    QFont font(QStringLiteral("Vazirmatn"));
    font.setPixelSize(int(drawn));
    font.setWeight(QFont::Black);
    QPainterPath plain;
    plain.setFillRule(Qt::WindingFill);
    plain.addText(0, 0, font, text);
    // Joined Persian letters only touch; a seam would show between them.
    QPainterPathStroker seam;
    seam.setWidth(7);
    letters = plain.united(seam.createStroke(plain)).simplified();
    const double around = (edge.alpha() ? edgeWidth : rim.alpha() ? rimWidth : 0) * drawn / 2 + 2;
    bounds = letters.boundingRect().adjusted(-around, -around, around, around + (edge.alpha() ? depth * drawn : 0));
    setImplicitSize(bounds.width() * size / drawn, bounds.height() * size / drawn);
    Refresh();
}

QString LetteringElement::DrawingKey(QSize place) const
{
    QString key = QStringLiteral("lettering %1 %2 %3 %4 %5 %6 %7 %8 %9")
                      .arg(place.width())
                      .arg(place.height())
                      .arg(shine.rgba())
                      .arg(rim.rgba())
                      .arg(rimWidth)
                      .arg(edge.rgba())
                      .arg(edgeWidth)
                      .arg(depth)
                      .arg(text);
    for (const QColor& color : face)
        key += QStringLiteral(" %1").arg(color.rgba());
    return key;
}

QImage LetteringElement::Draw(QSize place) const
{
    QImage picture(place, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    const double scale = std::min(place.width() / bounds.width(), place.height() / bounds.height());
    const auto paint = [&](QImage& onto, auto work) {
        QPainter painter(&onto);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.translate(place.width() / 2.0, place.height() / 2.0);
        painter.scale(scale, scale);
        painter.translate(-bounds.center());
        work(painter);
    };
    const auto stroke = [this](const QColor& color, double width) {
        return [this, color, width](QPainter& painter) {
            painter.setPen(QPen(color, width * drawn, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
            painter.setBrush(color);
            painter.drawPath(letters);
        };
    };
    if (edge.alpha())
    {
        // The body is stroked once and copied down row by row: a stroke for each step would take four times as long.
        QImage body(place, QImage::Format_ARGB32_Premultiplied);
        body.fill(Qt::transparent);
        paint(body, stroke(edge, edgeWidth));
        QPainter painter(&picture);
        for (int y = int(std::lround(depth * drawn * scale)); y >= 0; --y)
            painter.drawImage(0, y, body);
    }
    paint(picture, [&](QPainter& painter) {
        if (rim.alpha())
            stroke(rim, rimWidth)(painter);
        painter.setPen(Qt::NoPen);
        if (shine.alpha())
            painter.fillPath(letters.translated(0, 0.0225 * drawn), shine);
        const QRectF box = letters.boundingRect();
        QLinearGradient gradient(box.topLeft(), box.bottomLeft());
        const double sharp[] = {0, 0.42, 0.5, 1};
        for (int i = 0; i < face.size(); ++i)
            gradient.setColorAt(face.size() == 4  ? sharp[i]
                                : face.size() > 1 ? double(i) / double(face.size() - 1)
                                                  : 0,
                                face[i]);
        painter.fillPath(letters, gradient);
        // Where letters join, their outlines can leave a slit.
        painter.strokePath(letters, QPen(gradient, 5, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    });
    return picture;
}
