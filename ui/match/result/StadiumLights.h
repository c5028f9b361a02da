#pragma once

#include "engine/light/LightElement.h"

/// A searchlight that falls from the top of the item, wider and weaker towards its end. It turns around its lamp.
class LightBeam : public LightElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor color MEMBER color NOTIFY changed)
public:
    explicit LightBeam(QQuickItem* parent = nullptr) : LightElement(parent)
    {
        setTransformOrigin(Top);
        connect(this, &LightBeam::changed, this, &LightBeam::Redraw);
    }

Q_SIGNALS:
    void changed();

protected:
    void Shine() override
    {
        const double middle = width() / 2;
        const auto at = [&](double way, double strength) {
            QColor light = color;
            light.setAlphaF(float(light.alphaF() * strength));
            return Point{{middle, way * height()}, width() * (0.12 + 0.88 * way), light};
        };
        Strip({at(0, 1), at(0.35, 0.62), at(0.7, 0.25), at(1, 0)});
    }

private:
    QColor color = Qt::white;
};

/// Thin rain, driven a little by the wind.
class RainFall : public LightElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor color MEMBER color NOTIFY changed)
    Q_PROPERTY(int count MEMBER count NOTIFY changed)
public:
    explicit RainFall(QQuickItem* parent = nullptr) : LightElement(parent)
    {
        connect(this, &RainFall::changed, this, [this] {
            drops.clear();
            Redraw();
        });
        SetMoving(true);
    }

Q_SIGNALS:
    void changed();

protected:
    void Shine() override;
    void OnFrame(double seconds) override
    {
        time += seconds;
        Redraw();
    }

private:
    struct Drop
    {
        double Across; // share of the width
        double Start;  // share of its way
        double Speed;  // ways in a second
        double Length;
        double Strength;
    };

    QColor color = Qt::white;
    int count = 70;
    double time = 0;
    std::vector<Drop> drops;
};
