#pragma once

#include "engine/motion/Offset.h"
#include "foundation/widgets/WidgetBehaviour.h"

/// Lets its target bob gently up and down, wherever its layout puts it and whatever else moves it.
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
        floating.emplace(Target());
        floatTween = Tween::Float(0, -floatAmplitude, floatPeriod / 2,
                                  [this](double y) {
                                      floating->Set({0, y});
                                  })
                         .SetEase(QEasingCurve::InOutSine)
                         .SetLoops(0, LoopKind::BackAndForth)
                         .SetLink(this);
    }
    void OnDisabled() override
    {
        floatTween.Kill();
        floating.reset();
    }

private:
    double floatAmplitude = 6;
    double floatPeriod = 2.4; // seconds, up and down
    std::optional<ItemOffset> floating;
    Tween floatTween;
};
