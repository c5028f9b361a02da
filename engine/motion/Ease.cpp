/*
 * Builds easing curves and evaluates those without a short formula in At. `everyday` picks such a
 * formula; otherwise the keys are interpolated if they are set, and if not, Qt's curve is asked.
 */
#include "engine/motion/Ease.h"

#include <algorithm>
#include <utility>

Ease::Ease(QEasingCurve::Type type)
{
    switch (type)
    {
    case QEasingCurve::Linear:
        everyday = Everyday::Linear;
        break;
    case QEasingCurve::InQuad:
        everyday = Everyday::InQuad;
        break;
    case QEasingCurve::OutQuad:
        everyday = Everyday::OutQuad;
        break;
    default:
        curve = std::make_shared<QEasingCurve>(type);
    }
}

Ease::Ease(const QEasingCurve& given) : curve(std::make_shared<QEasingCurve>(given)) {}

Ease Ease::OutBack(double overshoot)
{
    QEasingCurve curve(QEasingCurve::OutBack);
    curve.setOvershoot(overshoot);
    return curve;
}

Ease Ease::InBack(double overshoot)
{
    QEasingCurve curve(QEasingCurve::InBack);
    curve.setOvershoot(overshoot);
    return curve;
}

Ease Ease::Bezier(QPointF first, QPointF second)
{
    QEasingCurve curve(QEasingCurve::BezierSpline);
    curve.addCubicBezierSegment(first, second, QPointF(1, 1));
    return curve;
}

Ease Ease::Keys(std::vector<Key> given)
{
    Ease ease;
    // The default constructor chose OutQuad, and At would compute that without looking at the
    // keys.
    ease.everyday = Everyday::No;
    ease.keys = std::make_shared<std::vector<Key>>(std::move(given));
    return ease;
}

double Ease::Slow(double time) const
{
    if (!keys)
        return curve->valueForProgress(time);
    if (keys->empty())
        return time;
    // The first key later than `time`. With keys in order, the two around it differ in time even
    // among duplicates, so `span` is above 0.
    const auto after = std::ranges::upper_bound(*keys, time, {}, &Key::time);
    if (after == keys->begin())
        return keys->front().value;
    if (after == keys->end())
        return keys->back().value;
    const Key& a = *(after - 1);
    const Key& b = *after;
    const double span = b.time - a.time;
    const double t = (time - a.time) / span;
    const double t2 = t * t;
    const double t3 = t2 * t;
    // Tangents are slopes over time while t runs from 0 to 1, hence the factor `span`. From 0 to 1
    // with flat tangents, t = 0.25 gives 0.15625.
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * a.outTangent * span + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * b.inTangent * span;
}
