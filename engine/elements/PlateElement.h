#pragma once

#include "engine/elements/ImageElement.h"

/// A rounded surface, lit from above: lighter at its top, with a rim that catches the light, and thick when it has a
/// depth. It is drawn once for its height and looks the same with and without a graphics card.
class PlateElement : public ImageElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double radius MEMBER radius NOTIFY shapeChanged)
    Q_PROPERTY(QColor tone MEMBER tone NOTIFY shapeChanged)
    Q_PROPERTY(QColor toneDeep MEMBER toneDeep NOTIFY shapeChanged)
    Q_PROPERTY(double rim MEMBER rim NOTIFY shapeChanged)
    Q_PROPERTY(double depth MEMBER depth NOTIFY shapeChanged)
    Q_PROPERTY(double sunk MEMBER sunk NOTIFY shapeChanged)
    Q_PROPERTY(double edge MEMBER edge NOTIFY shapeChanged)
    Q_PROPERTY(QColor edgeTone MEMBER edgeTone NOTIFY shapeChanged)
public:
    explicit PlateElement(QQuickItem* parent = nullptr);

Q_SIGNALS:
    void shapeChanged();

protected:
    bool IsEmpty() const override { return false; }
    QString DrawingKey(QSize place) const override;
    std::function<QImage()> Drawing(QSize place) const override;
    Borders NineParts(QSize place, double pixels) const override;

private:
    double radius = 0;
    QColor tone = Qt::white;
    QColor toneDeep = Qt::white;
    double rim = 0;   // how bright, 0 to 1
    double depth = 0; // how far its side shows below it
    double sunk = 0;  // how much of that is pressed in, 0 to 1
    double edge = 0;  // how wide a line runs around it
    QColor edgeTone = Qt::white;
};
