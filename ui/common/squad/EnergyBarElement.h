/*
 * Holds a value and a colour for QML to bind to; both share one signal, so setting either makes
 * the bindings of both evaluate again.
 */
#pragma once

#include "engine/elements/Element.h"

/// How much energy somebody has left, from 0 to 1, in the colour of its band.
class EnergyBarElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double value READ Value WRITE SetValue NOTIFY changed)
    Q_PROPERTY(QColor color READ Color WRITE SetColor NOTIFY changed)
public:
    explicit EnergyBarElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    double Value() const { return value; }
    void SetValue(double next)
    {
        // Stored as it comes: keeping it between 0 and 1 is up to the caller.
        value = next;
        Q_EMIT changed();
    }
    QColor Color() const { return color; }
    void SetColor(const QColor& next)
    {
        color = next;
        Q_EMIT changed();
    }

Q_SIGNALS:
    void changed();

private:
    double value = 1;
    QColor color = Qt::white;
};
