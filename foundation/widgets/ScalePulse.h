/*
 * Tweens the target's scale from `fromScale` to `toScale` and back for as long as it is enabled,
 * and leaves it at `fromScale` when disabled.
 */
#pragma once

#include "foundation/widgets/WidgetBehaviour.h"

/// Lets its target swell and shrink without end: here is something to collect.
class ScalePulse : public WidgetBehaviour
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double fromScale MEMBER fromScale)
    Q_PROPERTY(double toScale MEMBER toScale)
    Q_PROPERTY(double duration MEMBER duration)
    Q_PROPERTY(int ease MEMBER ease)
public:
    explicit ScalePulse(QQuickItem* parent = nullptr) : WidgetBehaviour(parent) {}

protected:
    void OnEnabled() override
    {
        pulse.Kill();
        // Sets the scale outright, so one the target had of its own is replaced.
        Target()->setScale(fromScale);
        pulse = Tween::Scale(Target(), toScale, duration)
                    .SetEase(QEasingCurve::Type(ease))
                    .SetLoops(0, LoopKind::BackAndForth)
                    .SetLink(this);
    }
    void OnDisabled() override
    {
        pulse.Kill();
        Target()->setScale(fromScale);
    }

private:
    double fromScale = 1;
    double toScale = 1.12;
    // Seconds for one way: 0.55 makes 1.1 there and back.
    double duration = 0.55;
    int ease = QEasingCurve::InOutSine;
    Tween pulse;
};
