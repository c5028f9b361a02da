#include "engine/elements/ButtonElement.h"

#include "engine/tasks/Task.h"

ButtonElement::ButtonElement(QQuickItem* parent) : VisualElement(parent)
{
    setAcceptedMouseButtons(Qt::LeftButton);
}

void ButtonElement::SetInteractable(bool value)
{
    if (interactable == value)
        return;
    interactable = value;
    if (!value)
        SetPressed(false);
    Q_EMIT interactableChanged();
}

void ButtonElement::Click()
{
    if (!interactable || !isEnabled())
        return;
    const QPointer<ButtonElement> self = this; // What listens may close the screen that holds this button.
    try
    {
        AnyClicked.Raise(*this);
        Clicked.Raise();
    }
    catch (...)
    {
        detail::ReportLostError(std::current_exception()); // Qt called us and cannot carry it any further.
    }
    if (self)
        Q_EMIT tapped();
}

void ButtonElement::SetPressed(bool value)
{
    if (pressed == value)
        return;
    pressed = value;
    const QPointer<ButtonElement> self = this;
    (value ? Pressed : Released).Raise();
    if (self)
        Q_EMIT pressedChanged();
}

void ButtonElement::mousePressEvent(QMouseEvent* event)
{
    event->accept(); // Also when switched off: a tap on a grey button must not reach what lies behind.
    if (interactable)
        SetPressed(true);
}

void ButtonElement::mouseMoveEvent(QMouseEvent* event)
{
    if (interactable && !contains(event->position()))
        SetPressed(false);
}

void ButtonElement::mouseReleaseEvent(QMouseEvent* event)
{
    if (!pressed)
        return;
    const QPointer<ButtonElement> self = this;
    SetPressed(false);
    if (self && contains(event->position()))
        Click();
}
