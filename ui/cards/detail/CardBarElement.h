#pragma once

#include "ui/common/squad/EnergyBarElement.h"

/// A bar with what is about to be added to it: both ends, from 0 to 1.
class CardBarElement : public EnergyBarElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double gain READ Gain WRITE SetGain NOTIFY gainChanged)
public:
    explicit CardBarElement(QQuickItem* parent = nullptr) : EnergyBarElement(parent) {}

    double Gain() const { return gain; }
    void SetGain(double next)
    {
        gain = next;
        Q_EMIT gainChanged();
    }

Q_SIGNALS:
    void gainChanged();

private:
    double gain = 0;
};
