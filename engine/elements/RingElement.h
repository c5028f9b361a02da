#pragma once

#include "engine/elements/ImageElement.h"

/// A ring that fills like a gauge, clockwise from its top. Its colour is its tint.
class RingElement : public ImageElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double thickness MEMBER thickness NOTIFY shapeChanged)
    Q_PROPERTY(double amount READ Amount WRITE SetAmount NOTIFY shapeChanged)
public:
    explicit RingElement(QQuickItem* parent = nullptr);

    double Amount() const { return amount; }
    void SetAmount(double value);

Q_SIGNALS:
    void shapeChanged();

protected:
    bool IsEmpty() const override { return Steps() == 0; }
    QString DrawingKey(QSize place) const override;
    QImage Draw(QSize place) const override;

private:
    /// No eye sees smaller ones, and a ring that is filling reuses their drawings.
    int Steps() const;

    double thickness = 10;
    double amount = 1;
};
