#pragma once

#include "engine/elements/ButtonElement.h"
#include "foundation/widgets/WidgetBehaviour.h"

/// Lets its target sink under the finger and spring back.
class PressScale : public WidgetBehaviour
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ButtonElement* selectable MEMBER selectable)
    Q_PROPERTY(double pressedScale MEMBER pressedScale)
    Q_PROPERTY(double pressDuration MEMBER pressDuration)
    Q_PROPERTY(double releaseDuration MEMBER releaseDuration)
public:
    explicit PressScale(QQuickItem* parent = nullptr) : WidgetBehaviour(parent) {}

    bool IsPressed() const { return isPressed; }

protected:
    void OnCreated() override;
    void OnDisabled() override;

private:
    void OnPointerDown();
    void OnPointerUp();

    ButtonElement* selectable = nullptr; // the button around it, unless the template names one
    double pressedScale = 0.95;
    double pressDuration = 0.08;
    double releaseDuration = 0.3;
    std::optional<double> restScale;
    bool isPressed = false;
    Tween tween;
    Subscriptions links;
};
