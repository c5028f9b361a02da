#pragma once

#include "engine/elements/ImageElement.h"

/// A ring that fills with a value, from its top around the side where reading starts. It may leave a gap below, as a
/// gauge does.
class RingElement : public ImageElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double value READ Value WRITE SetValue NOTIFY valueChanged)
    Q_PROPERTY(double from MEMBER from NOTIFY shapeChanged)
    Q_PROPERTY(double thickness MEMBER thickness NOTIFY shapeChanged)
    Q_PROPERTY(double gap MEMBER gap NOTIFY shapeChanged)
    Q_PROPERTY(QColor tone MEMBER tone NOTIFY shapeChanged)
    Q_PROPERTY(QColor toneDeep MEMBER toneDeep NOTIFY shapeChanged)
    Q_PROPERTY(QColor track MEMBER track NOTIFY shapeChanged)
public:
    explicit RingElement(QQuickItem* parent = nullptr);

    double Value() const { return value; }
    void SetValue(double wanted);

Q_SIGNALS:
    void shapeChanged();
    void valueChanged();

protected:
    bool IsEmpty() const override { return false; }
    QString DrawingKey(QSize place) const override;
    std::function<QImage()> Drawing(QSize place) const override;

private:
    double value = 0;
    double from = 0; // where the filled part begins
    double thickness = 20;
    double gap = 0; // degrees
    QColor tone = Qt::white;
    QColor toneDeep = Qt::white;
    QColor track = Qt::transparent;
};
