#pragma once

#include "foundation/widgets/WidgetBehaviour.h"

/// Lets its target bob gently up and down. Where it rests is settled at its first showing.
class IdleFloatAnimator : public WidgetBehaviour
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double floatAmplitude MEMBER floatAmplitude)
    Q_PROPERTY(double floatPeriod MEMBER floatPeriod)
public:
    explicit IdleFloatAnimator(QQuickItem* parent = nullptr) : WidgetBehaviour(parent) {}

protected:
    void OnEnabled() override
    {
        if (!restPosition)
            restPosition = Target()->y();
        StopFloating();
        floatTween = Tween::Y(Target(), *restPosition - floatAmplitude, floatPeriod / 2)
                         .SetEase(QEasingCurve::InOutSine)
                         .SetLoops(0, LoopKind::BackAndForth)
                         .SetLink(this);
    }
    void OnDisabled() override { StopFloating(); }

private:
    void StopFloating()
    {
        floatTween.Kill();
        Target()->setY(*restPosition);
    }

    double floatAmplitude = 6;
    double floatPeriod = 2.4; // seconds, up and down
    std::optional<double> restPosition;
    Tween floatTween;
};
