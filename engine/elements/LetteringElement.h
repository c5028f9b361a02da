#pragma once

#include "engine/elements/ImageElement.h"

#include <QPainterPath>

/// A word as a picture: the game's heaviest type with a coloured face, a rim and a dark body that stands out of the
/// page. It is drawn once, and then grows, turns and fades for nothing. What is measured here counts in shares of the
/// type's size.
class LetteringElement : public ImageElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString text MEMBER text NOTIFY shapeChanged)
    Q_PROPERTY(double size MEMBER size NOTIFY shapeChanged)
    Q_PROPERTY(QList<QColor> face MEMBER face NOTIFY shapeChanged)
    Q_PROPERTY(QColor shine MEMBER shine NOTIFY shapeChanged)
    Q_PROPERTY(QColor rim MEMBER rim NOTIFY shapeChanged)
    Q_PROPERTY(double rimWidth MEMBER rimWidth NOTIFY shapeChanged)
    Q_PROPERTY(QColor edge MEMBER edge NOTIFY shapeChanged)
    Q_PROPERTY(double edgeWidth MEMBER edgeWidth NOTIFY shapeChanged)
    Q_PROPERTY(double depth MEMBER depth NOTIFY shapeChanged)
public:
    explicit LetteringElement(QQuickItem* parent = nullptr);

Q_SIGNALS:
    void shapeChanged();

protected:
    bool IsEmpty() const override { return text.isEmpty(); }
    QString DrawingKey(QSize place) const override;
    std::function<QImage()> Drawing(QSize place) const override;

private:
    void Measure();

    QString text;
    double size = 132;
    QList<QColor> face{Qt::white};  // from top to bottom; with four, the middle two meet in a sharp line
    QColor shine = Qt::transparent; // a light copy that looks out under the face
    QColor rim = Qt::transparent;
    double rimWidth = 0.05;
    QColor edge = Qt::transparent;
    double edgeWidth = 0.115;
    double depth = 0.065;
    QString measured;
    QPainterPath letters; // of the measured text, at a size of 400
    QRectF bounds;        // with all that surrounds them
};
