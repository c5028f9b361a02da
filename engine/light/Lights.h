#pragma once

#include "engine/light/LightElement.h"

#include <QVariantList>

#include <cmath>

/// A round light, as wide and high as the item. A hot one has a white heart and a deeper colour at its outskirts.
class SoftLight : public LightElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor color MEMBER color NOTIFY changed)
    Q_PROPERTY(bool hot MEMBER hot NOTIFY changed)
public:
    explicit SoftLight(QQuickItem* parent = nullptr) : LightElement(parent)
    {
        connect(this, &SoftLight::changed, this, &SoftLight::Redraw);
    }

Q_SIGNALS:
    void changed();

protected:
    void Shine() override;

private:
    QColor color = Qt::white;
    bool hot = false;
};

/// A fan of uneven rays out of the item's middle. `turning` lets them wander, in degrees a second.
class LightRays : public LightElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor color MEMBER color NOTIFY changed)
    Q_PROPERTY(QColor secondColor MEMBER secondColor NOTIFY changed)
    Q_PROPERTY(QColor halo MEMBER halo NOTIFY changed)
    Q_PROPERTY(int count MEMBER count NOTIFY changed)
    Q_PROPERTY(double thickness MEMBER thickness NOTIFY changed)
    Q_PROPERTY(double softness MEMBER softness NOTIFY changed)
    Q_PROPERTY(double hollow MEMBER hollow NOTIFY changed)
    Q_PROPERTY(double turning READ Turning WRITE SetTurning NOTIFY turningChanged)
public:
    explicit LightRays(QQuickItem* parent = nullptr) : LightElement(parent)
    {
        connect(this, &LightRays::changed, this, &LightRays::Redraw);
    }

    double Turning() const { return turning; }
    void SetTurning(double value);

Q_SIGNALS:
    void changed();
    void turningChanged();

protected:
    void Shine() override;
    void OnFrame(double seconds) override { setRotation(std::fmod(rotation() + turning * seconds, 360)); }

private:
    QColor color = Qt::white;
    QColor secondColor; // every third ray, if it is given
    QColor halo;        // a soft light in their middle, if it is given
    int count = 18;
    double thickness = 0.5; // how much of the circle they cover
    double softness = 0.4;
    double hollow = 0; // where they begin, as a share of their length
    double turning = 0;
};

/// A four-pointed glint.
class LightFlare : public LightElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor color MEMBER color NOTIFY changed)
public:
    explicit LightFlare(QQuickItem* parent = nullptr) : LightElement(parent)
    {
        connect(this, &LightFlare::changed, this, &LightFlare::Redraw);
    }

Q_SIGNALS:
    void changed();

protected:
    void Shine() override;

private:
    QColor color = Qt::white;
};

/// A glowing line through points of the item: a circuit that lights up, the track of a comet, a ring. `from` and `to`
/// say which part of it can be seen, so that it can grow or run.
class LightStrip : public LightElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariantList points MEMBER points NOTIFY changed)
    Q_PROPERTY(QColor color MEMBER color NOTIFY changed)
    Q_PROPERTY(QColor core MEMBER core NOTIFY changed)
    Q_PROPERTY(double thickness MEMBER thickness NOTIFY changed)
    Q_PROPERTY(double bend MEMBER bend NOTIFY changed)
    Q_PROPERTY(double from MEMBER from NOTIFY changed)
    Q_PROPERTY(double to MEMBER to NOTIFY changed)
    Q_PROPERTY(bool fading MEMBER fading NOTIFY changed)
public:
    explicit LightStrip(QQuickItem* parent = nullptr) : LightElement(parent)
    {
        connect(this, &LightStrip::changed, this, &LightStrip::Redraw);
    }

    /// The line with round corners, each point with its share of the whole way.
    struct Way
    {
        std::vector<QPointF> Points;
        std::vector<double> Shares;
        QPointF At(double share) const;
    };
    static Way Rounded(const std::vector<QPointF>& corners, double bend);

Q_SIGNALS:
    void changed();

protected:
    void Shine() override;

private:
    QVariantList points;
    QColor color = Qt::white;
    QColor core = Qt::white;
    double thickness = 60;
    double bend = 46; // how far before a corner it begins to turn
    double from = 0;
    double to = 1;
    bool fading = false; // towards `from`, as a comet's tail
};

/// A slanted streak of light that runs over a shape with round corners, and never beyond them. `place` is where it is:
/// 0 before the shape, 1 behind it. It runs by itself, with a pause, while `running`.
class RunningLight : public LightElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor color MEMBER color NOTIFY changed)
    Q_PROPERTY(double radius MEMBER radius NOTIFY changed)
    Q_PROPERTY(double thickness MEMBER thickness NOTIFY changed)
    Q_PROPERTY(double place MEMBER place NOTIFY changed)
    Q_PROPERTY(double pause MEMBER pause)
    Q_PROPERTY(bool running READ IsRunning WRITE SetRunning NOTIFY runningChanged)
public:
    explicit RunningLight(QQuickItem* parent = nullptr);

    bool IsRunning() const { return running; }
    void SetRunning(bool value);

Q_SIGNALS:
    void changed();
    void runningChanged();

protected:
    void Shine() override;
    void OnFrame(double seconds) override;

private:
    QColor color = QColor(255, 236, 190, 90);
    double radius = 0;
    double thickness = 0; // by itself as wide as the shape is high
    double place = 0;
    double pause = 2.6;
    double time = 0;
    bool running = false;
};
