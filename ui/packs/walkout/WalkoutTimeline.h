#pragma once

#include "engine/elements/Element.h"
#include "engine/motion/Tween.h"

/// The target of a skip while it is on its way, so that the effects that lie before it don't all go off at once.
class WalkoutSkipGate
{
public:
    static constexpr double LIVE_WINDOW = 0.3;

    void Begin(double skipTarget) { target = skipTarget; }
    void End() { target = -1; }
    /// Whether an effect at that time is still worth seeing.
    bool IsLive(double at) const { return target < 0 || at >= target - LIVE_WINDOW - 1e-6; } // sums of times are uneven

private:
    double target = -1;
};

/// Where every beat of the walkout puts its motions on the one sequence of the show, all of them moved by the same
/// shift. A motion begins at its own start value, whatever it finds. Offsets count from where the template has put the
/// item.
class WalkoutTimeline
{
public:
    using Action = std::function<void()>;
    using Setter = std::function<void(double)>;

    /// The gate lives as long as the sequence.
    WalkoutTimeline(Sequence sequence, WalkoutSkipGate& gate, double shift)
        : sequence(std::move(sequence)), gate(&gate), shift(shift)
    {
    }
    WalkoutTimeline Shifted(double extra) const { return {sequence, *gate, shift + extra}; }
    double Position(double at) const { return std::max(0.0, shift + at); }

    /// Runs also when it is skipped.
    void Call(double at, Action callback) const;
    /// Dropped when a skip leads beyond it.
    void Effect(double at, Action action) const;
    void Insert(double at, const Tween& tween) const;
    void Float(double at, double duration, double from, double to, Setter setter, Ease ease) const;
    void Move(double at, double duration, QQuickItem* target, QPointF from, QPointF to, Ease ease) const;
    void Scale(double at, double duration, QQuickItem* target, double from, double to, Ease ease) const;
    void Turn(double at, double duration, QQuickItem* target, double from, double to, Ease ease) const;
    void Fade(double at, double duration, VisualElement* graphic, double from, double to, Ease ease) const;
    void Fade(double at, double duration, GroupElement* group, double from, double to, Ease ease) const;
    /// What can't be seen is not drawn.
    static void SetAlpha(VisualElement* graphic, double alpha);

private:
    Sequence sequence;
    WalkoutSkipGate* gate;
    double shift;
};
