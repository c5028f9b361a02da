#pragma once

#include <QEasingCurve>
#include <QPointF>

#include <memory>
#include <vector>

/// How a tween runs through its way: from 0 at time 0 to 1 at time 1, perhaps swinging beyond both.
class Ease
{
public:
    /// A point of a curve drawn by hand; tangents are slopes.
    struct Key
    {
        double time;
        double value;
        double inTangent = 0;
        double outTangent = 0;
    };

    Ease(QEasingCurve::Type type = QEasingCurve::OutQuad);
    Ease(const QEasingCurve& curve);

    /// The larger the overshoot, the further it swings beyond its goal before it comes back; 1.70158 is a tenth.
    static Ease OutBack(double overshoot = 1.70158);
    static Ease InBack(double overshoot = 1.70158);
    static Ease Bezier(QPointF first, QPointF second);
    /// Hermite interpolation between keys in order of time; flat before the first and after the last.
    static Ease Keys(std::vector<Key> keys);

    double At(double time) const
    {
        switch (everyday)
        {
        case Everyday::OutQuad:
            return time * (2 - time);
        case Everyday::InQuad:
            return time * time;
        case Everyday::Linear:
            return time;
        default:
            return Slow(time);
        }
    }

private:
    /// The curves that need no detour.
    enum class Everyday
    {
        No,
        OutQuad,
        InQuad,
        Linear,
    };
    double Slow(double time) const;

    Everyday everyday = Everyday::No;
    std::shared_ptr<const QEasingCurve> curve;
    std::shared_ptr<const std::vector<Key>> keys;
};
