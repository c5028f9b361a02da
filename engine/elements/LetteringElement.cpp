/*
 * Turns a word into a picture in two stages. A changed property runs Measure, which rebuilds the
 * letter outlines if the text is new, works out the room they need with their surroundings and
 * sets the implicit size. DrawingKey then names the picture for a size in pixels, and Drawing
 * hands out a function that paints it from copies of the fields, without reaching back into the
 * element. Outlines, bounds and pens share one scale until then.
 */
#include "engine/elements/LetteringElement.h"

#include "engine/elements/PicturePainter.h"

#include <QFont>
#include <QPainterPathStroker>

#include <cmath>

namespace {
constexpr double drawn = 400;
// Joined Persian letters only touch: without a line of this width around each a slit would show between them.
constexpr double seam = 7;

/// Work on another thread may not share the path: it keeps notes in it.
QPainterPath Copy(const QPainterPath& path)
{
    // Assigning the path would share its data. Adding it to an empty one copies the elements but
    // not the fill rule, which has to follow by itself.
    QPainterPath copy;
    copy.addPath(path);
    copy.setFillRule(path.fillRule());
    return copy;
}
}

LetteringElement::LetteringElement(QQuickItem* parent) : ImageElement(parent)
{
    connect(this, &LetteringElement::shapeChanged, this, &LetteringElement::Measure);
}

void LetteringElement::Measure()
{
    if (text != measured)
    {
        measured = text;
        QFont font(QStringLiteral("Vazirmatn"));
        font.setPixelSize(int(drawn));
        font.setWeight(QFont::Black);
        letters = {};
        // The reset path is back at odd-even filling, which would leave holes where joined letters
        // overlap.
        letters.setFillRule(Qt::WindingFill);
        letters.addText(0, 0, font, text);
    }
    // Half the pen's width, since a stroke lies half outside its outline, and 2 to spare. With a
    // visible edge of 0.115 that is (7 + 46) / 2 + 2 = 28.5 on each side; a depth of 0.065 adds 26
    // below.
    const double around = (seam + (edge.alpha() ? edgeWidth : rim.alpha() ? rimWidth : 0) * drawn) / 2 + 2;
    bounds = letters.boundingRect().adjusted(-around, -around, around, around + (edge.alpha() ? depth * drawn : 0));
    setImplicitSize(bounds.width() * size / drawn, bounds.height() * size / drawn);
    Refresh();
}

QString LetteringElement::DrawingKey(QSize place) const
{
    // The text is filled in last, so that a %1 typed in it is not taken for a place to fill.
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

std::function<QImage()> LetteringElement::Drawing(QSize place) const
{
    return [place, letters = Copy(letters), bounds = bounds, face = face, shine = shine, rim = rim, rimWidth = rimWidth,
            edge = edge, edgeWidth = edgeWidth, depth = depth] {
        QImage picture(place, QImage::Format_ARGB32_Premultiplied);
        picture.fill(Qt::transparent);
        const double scale = std::min(place.width() / bounds.width(), place.height() / bounds.height());
        const auto paint = [&](QImage& onto, auto work) {
            PicturePainter painter(onto);
            painter.setRenderHint(QPainter::Antialiasing);
            painter.translate(place.width() / 2.0, place.height() / 2.0);
            painter.scale(scale, scale);
            painter.translate(-bounds.center());
            work(painter);
        };
        const auto draw = [&letters](QPainter& painter, const QBrush& brush, double around) {
            painter.setPen(QPen(brush, seam + around, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
            painter.setBrush(brush);
            painter.drawPath(letters);
        };
        if (edge.alpha())
        {
            // The body is drawn once and copied down row by row: to draw it for each step would take four times as
            // long.
            QImage body(place, QImage::Format_ARGB32_Premultiplied);
            body.fill(Qt::transparent);
            paint(body, [&](QPainter& painter) { draw(painter, edge, edgeWidth * drawn); });
            PicturePainter painter(picture);
            // At a scale of 0.33 a depth of 0.065 comes to 8.58 pixels, rounded to 9: ten copies,
            // from 9 up to 0.
            for (int y = int(std::lround(depth * drawn * scale)); y >= 0; --y)
                painter.drawImage(0, y, body);
        }
        paint(picture, [&](QPainter& painter) {
            if (rim.alpha())
                draw(painter, rim, rimWidth * drawn);
            if (shine.alpha())
            {
                // Moved 9 units down, the shine reaches 12.5 below the outline, and the face
                // painted over it reaches 6: a strip of 6.5 stays in sight.
                painter.translate(0, 0.0225 * drawn);
                draw(painter, shine, 0);
                painter.translate(0, -0.0225 * drawn);
            }
            const QRectF box = letters.boundingRect().adjusted(-seam / 2, -seam / 2, seam / 2, seam / 2);
            QLinearGradient gradient(box.topLeft(), box.bottomLeft());
            const double sharp[] = {0, 0.42, 0.5, 1};
            for (int i = 0; i < face.size(); ++i)
                gradient.setColorAt(face.size() == 4  ? sharp[i]
                                    : face.size() > 1 ? double(i) / double(face.size() - 1)
                                                      : 0,
                                    face[i]);
            draw(painter, gradient, 5);
        });
        return picture;
    };
}
