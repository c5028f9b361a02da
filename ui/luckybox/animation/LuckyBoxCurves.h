#pragma once

/// How the parts of a lucky box move: quickly away, slowly away, or both.
enum class LuckyBoxEase
{
    Out = 0,
    In = 1,
    InOut = 2,
};

struct LuckyBoxSpring
{
    float Damping;
    float Stiffness;
    float Mass;
};

/// The shapes of all motions around a lucky box. A time line only says how much time has passed; these functions make a
/// motion of it, the same one on every machine.
class LuckyBoxCurves
{
public:
    static constexpr int NEWTON_STEPS = 8;
    static constexpr int BISECTION_STEPS = 30;
    static constexpr float EPSILON = 1e-6F;

    /// The inner control points of a curve from (0, 0) to (1, 1).
    struct Points
    {
        float X1, Y1, X2, Y2;
    };
    Points easeOut{0.16F, 1, 0.3F, 1};
    Points easeIn{0.6F, 0, 0.9F, 0.35F};
    Points easeInOut{0.65F, 0, 0.35F, 1};

    /// 0 before the way and 1 behind it, so that callers need not limit their progress.
    static float Bezier(const Points& curve, float x);
    float EaseOut(double x) const { return Bezier(easeOut, float(x)); }
    float EaseIn(double x) const { return Bezier(easeIn, float(x)); }
    float EaseInOut(double x) const { return Bezier(easeInOut, float(x)); }
    float Ease(LuckyBoxEase ease, double x) const;
    /// The part of the way between two moments that is done at `t`.
    float Prog(double t, double t0, double t1, LuckyBoxEase ease) const;

    /// From 0 to 1, beyond it and back, after that many seconds. For springs that swing.
    static float Spring(const LuckyBoxSpring& spring, double seconds);

    /// One coordinate of a curve, and how fast it changes.
    static float Cubic(float p1, float p2, float t);
    static float CubicSlope(float p1, float p2, float t);
    /// Where on the curve its x is reached.
    static float SolveT(float x1, float x2, float x);
};
