/*
 * `current` holds the goal, while the label may still be counting towards it. `Set` ends the
 * running tweens and starts the count, the nudge and the tint anew. `Calm` ends them and puts back
 * the colour in `rest`, so `Capture` has to come first.
 */
#include "foundation/widgets/NumberTicker.h"

#include "engine/text/Isolate.h"

#include <cmath>

void NumberTicker::Capture()
{
    // Taken once, or a tint under way could pass for the resting colour.
    if (!rest)
        rest = label->Color();
}

void NumberTicker::Calm()
{
    count.Kill();
    punch.Kill();
    tint.Kill();
    label->SetColor(*rest);
}

void NumberTicker::SetImmediate(int value)
{
    Capture();
    Calm();
    current = value;
    Show(value);
}

void NumberTicker::Set(int value)
{
    if (!current)
        return SetImmediate(value);
    if (value == *current)
        return;
    const int old = *current;
    current = value;
    count.Kill();
    punch.Kill();
    tint.Kill();
    // Rounded first, as `int` alone would show 9.9 as 9.
    count = Tween::Float(old, value, countDuration, [this](double now) { Show(int(std::nearbyint(now))); })
                .SetEase(QEasingCurve::OutCubic)
                .SetLink(this);
    punch = Tween::PunchScale(label, punchScale, punchDuration, {.vibration = 5, .elasticity = 0.6});
    tint = Sequence();
    tint.Append(Tween::Color(label, value > old ? increaseColor : decreaseColor, tintInDuration))
        .AppendInterval(tintHoldDuration)
        .Append(Tween::Color(label, *rest, tintOutDuration))
        .SetLink(this);
}

void NumberTicker::OnDisabled()
{
    Calm();
    // The count may have been cut short between two numbers.
    if (current)
        Show(*current);
}

void NumberTicker::Show(int value)
{
    // Without isolation a sign changes its side in a text that runs from right to left.
    const QString number = QString::number(value);
    label->SetText(value < 0 ? Isolate(number) : usePlusPrefix && value > 0 ? Isolate('+' + number) : number);
}
