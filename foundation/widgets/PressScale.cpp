/*
 * Follows a button's press and release with a tween between the target's resting scale and a
 * smaller one.
 */
#include "foundation/widgets/PressScale.h"

#include "engine/log/EngineLog.h"

void PressScale::OnCreated()
{
    if (!selectable)
        selectable = FindAbove<ButtonElement>(this);
    if (!selectable || !Target())
        return EngineLog::Error(QStringLiteral("PressScale has no button."));
    restScale = Target()->scale();
    links += selectable->Pressed.Subscribe([this] { OnPointerDown(); });
    links += selectable->Released.Subscribe([this] { OnPointerUp(); });
}

void PressScale::OnPointerDown()
{
    isPressed = true;
    tween.Kill();
    // Measured from the resting scale, so quick presses do not add up: 1.2 sinks to 1.14 at 0.95.
    tween = Tween::Scale(Target(), *restScale * pressedScale, pressDuration).SetLink(this);
}

void PressScale::OnPointerUp()
{
    // A release after `OnDisabled` has cleared the flag starts no tween.
    if (!std::exchange(isPressed, false))
        return;
    tween.Kill();
    tween = Tween::Scale(Target(), *restScale, releaseDuration).SetEase(Ease::OutBack()).SetLink(this);
}

void PressScale::OnDisabled()
{
    tween.Kill();
    isPressed = false;
    // Empty if `OnCreated` found no button.
    if (restScale && Target())
        Target()->setScale(*restScale);
}
