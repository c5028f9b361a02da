#pragma once

#include "engine/light/LightElement.h"
#include "engine/random/Random.h"
#include "ui/luckybox/animation/LuckyBoxCurves.h"

/// Sparks that fly out of a point and fade. There is a fixed number of them: a burst that needs more cuts the oldest
/// flights short. All of them are one drawing.
class LuckyBoxSparks : public LightElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int particles MEMBER particles)
    Q_PROPERTY(double minSpeedFactor MEMBER minSpeedFactor)
    Q_PROPERTY(double minSize MEMBER minSize)
    Q_PROPERTY(double maxSize MEMBER maxSize)
    Q_PROPERTY(double gravity MEMBER gravity)
public:
    explicit LuckyBoxSparks(QQuickItem* parent = nullptr) : LightElement(parent) {}

    /// `sceneOrigin`: in the window's coordinates. `speed`: units a second of the quickest one, if it kept it.
    void Burst(QPointF sceneOrigin, int count, double speed, double life, const QColor& color);
    void Clear();
    int FlyingCount() const;

    /// Where a spark is after the share `k` of its life. It falls as far in a short life as in a long one.
    QPointF Move(QPointF origin, QPointF travel, double k) const;

protected:
    void Shine() override;
    void OnFrame(double) override;

private:
    struct Spark
    {
        QPointF Origin;
        QPointF Travel;
        double Size = 0;
        double Life = 0; // 0: it rests
        double Age = 0;
        QColor Color;
    };

    int particles = 120;
    double minSpeedFactor = 0.45;
    double minSize = 9;
    double maxSize = 24;
    double gravity = 244;
    LuckyBoxCurves curves;
    UnseededRandom random;
    std::vector<Spark> sparks;
    std::size_t next = 0;
};
