/*
 * Moves `streak` from one end of its way to the other, waits and begins again for as long as it is
 * enabled; when disabled, the streak is parked at the starting end.
 */
#pragma once

#include "foundation/widgets/WidgetBehaviour.h"

/// Sends a streak of light across itself every few seconds. `ShineStreak.qml` draws one.
class ShineSweep : public WidgetBehaviour
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* streak MEMBER streak REQUIRED)
    Q_PROPERTY(double travel MEMBER travel)
    Q_PROPERTY(double duration MEMBER duration)
    Q_PROPERTY(double interval MEMBER interval)
    Q_PROPERTY(int ease MEMBER ease)
public:
    explicit ShineSweep(QQuickItem* parent = nullptr) : WidgetBehaviour(parent) {}

protected:
    void OnEnabled() override
    {
        sweep.Kill();
        Place(-1);
        sweep = Sequence();
        // The wait is part of each round, so 0.6 and 2 seconds make one sweep every 2.6.
        sweep
            .Append(
                Tween::Float(-1, 1, duration, [this](double part) { Place(part); }).SetEase(QEasingCurve::Type(ease)))
            .AppendInterval(interval)
            .SetLoops(0)
            .SetLink(this);
    }
    void OnDisabled() override
    {
        sweep.Kill();
        Place(-1);
    }

private:
    /// -1 and 1 are the ends of its way, 0 is the middle.
    void Place(double part) { streak->setX((width() - streak->width()) / 2 + part * travel); }

    QQuickItem* streak = nullptr;
    // At a width of 200 and a streak of 40 the middle is x = 80, so 120 leads from -40 to 200,
    // just outside both edges.
    double travel = 120;
    double duration = 0.6;
    double interval = 2;
    int ease = QEasingCurve::InOutSine;
    Sequence sweep = Sequence::None();
};
