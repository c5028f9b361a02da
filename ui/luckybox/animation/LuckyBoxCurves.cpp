/*
 * Turns elapsed time into eased or springing values. `Bezier` asks `SolveT` for the parameter at
 * which the curve reaches x, then reads y there with `Cubic`; `Ease` and `Prog` pick a curve and
 * pass on to it. `Spring` uses a closed formula. Nothing is kept between calls.
 */
#include "ui/luckybox/animation/LuckyBoxCurves.h"

#include <algorithm>
#include <cmath>

float LuckyBoxCurves::Cubic(float p1, float p2, float t)
{
    const float rest = 1 - t;
    return 3 * rest * rest * t * p1 + 3 * rest * t * t * p2 + t * t * t;
}

float LuckyBoxCurves::CubicSlope(float p1, float p2, float t)
{
    const float rest = 1 - t;
    return 3 * rest * rest * p1 + 6 * rest * t * (p2 - p1) + 3 * t * t * (1 - p2);
}

float LuckyBoxCurves::SolveT(float x1, float x2, float x)
{
    float t = x;
    for (int step = 0; step < NEWTON_STEPS; ++step)
    {
        const float miss = Cubic(x1, x2, t) - x;
        if (std::abs(miss) < EPSILON)
            return t;
        const float slope = CubicSlope(x1, x2, t);
        // Dividing by a slope near 0 would throw t far outside 0 to 1, so the halving takes over.
        if (std::abs(slope) < EPSILON)
            break;
        t -= miss / slope;
    }
    // Where the curve is nearly level, Newton's steps lead astray: halves find it slowly and surely.
    t = x;
    float low = 0, high = 1;
    for (int step = 0; step < BISECTION_STEPS; ++step)
    {
        const float value = Cubic(x1, x2, t);
        if (std::abs(value - x) < EPSILON)
            break;
        (value < x ? low : high) = t;
        t = (low + high) / 2;
    }
    return t;
}

float LuckyBoxCurves::Bezier(const Points& curve, float x)
{
    if (x <= 0)
        return 0;
    if (x >= 1)
        return 1;
    return Cubic(curve.Y1, curve.Y2, SolveT(curve.X1, curve.X2, x));
}

float LuckyBoxCurves::Ease(LuckyBoxEase ease, double x) const
{
    return ease == LuckyBoxEase::InOut ? EaseInOut(x) : ease == LuckyBoxEase::In ? EaseIn(x) : EaseOut(x);
}

float LuckyBoxCurves::Prog(double t, double t0, double t1, LuckyBoxEase ease) const
{
    // `t0` and `t1` must differ. From 2 to 6, a `t` of 3 gives the share 0.25.
    return Ease(ease, std::clamp((t - t0) / (t1 - t0), 0.0, 1.0));
}

float LuckyBoxCurves::Spring(const LuckyBoxSpring& spring, double seconds)
{
    if (seconds <= 0)
        return 0;
    const auto t = float(seconds);
    const float omega = std::sqrt(spring.Stiffness / spring.Mass);
    const float zeta = spring.Damping / (2 * std::sqrt(spring.Stiffness * spring.Mass));
    // Needs a `zeta` below 1: at 1 `swing` is 0 and is divided by below, beyond 1 the root is not
    // a number.
    const float swing = omega * std::sqrt(1 - zeta * zeta);
    return 1 - std::exp(-zeta * omega * t) * (std::cos(swing * t) + zeta * omega / swing * std::sin(swing * t));
}
