/*
 * Turns mouse events into presses and taps, over an area that is widened for small buttons. A
 * press takes hold inside the button, or beside it when no other button is meant; moving out of
 * the widened area drops it for good, and a release that is still pressed becomes a Click.
 * Listeners may destroy the button, so after raising an event the code checks that it still lives.
 */
#include "engine/elements/ButtonElement.h"

#include "engine/tasks/Task.h"

#include <QLineF>

#include <algorithm>

ButtonElement::ButtonElement(QQuickItem* parent) : VisualElement(parent)
{
    setAcceptedMouseButtons(Qt::LeftButton);
}

bool ButtonElement::contains(const QPointF& point) const
{
    // A width of 100 gets 60 more on either side to reach 220; a width of 300 gets nothing.
    const double beside = std::max((leastTouch - width()) / 2, 0.0), above = std::max((leastTouch - height()) / 2, 0.0);
    return boundingRect().adjusted(-beside, -above, beside, above).contains(point);
}

namespace {
/// The screen that an item is part of: it stands on a layer of the window's canvas.
const QQuickItem* ScreenOf(const QQuickItem* item)
{
    const auto above = [](const QQuickItem* one, int steps) {
        for (; one && steps > 0; --steps)
            one = one->parentItem();
        return one;
    };
    // Climbs until fewer than four parents are left above, so it ends on the item with three.
    while (above(item, 4))
        item = item->parentItem();
    return item;
}

template <class Action>
void EachButton(const QQuickItem* item, Action action)
{
    // A hidden or disabled item is skipped with everything inside it.
    for (const QQuickItem* child : item->childItems())
        if (child->isVisible() && child->isEnabled())
        {
            if (const auto* button = qobject_cast<const ButtonElement*>(child))
                action(*button);
            EachButton(child, action);
        }
}
}

bool ButtonElement::IsForAnother(QPointF point) const
{
    const QPointF middle = boundingRect().center();
    const double distance = QLineF(middle, point).length();
    bool isForAnother = false;
    EachButton(ScreenOf(parentItem()), [&](const ButtonElement& other) {
        const QRectF there = mapRectFromItem(&other, other.boundingRect());
        if (&other == this || there.contains(middle) || !other.contains(mapToItem(&other, point)))
            return; // What lies behind this button is no neighbour.
        // A touch inside another button is that one's, however near this middle is; otherwise the
        // nearer middle wins.
        isForAnother |= there.contains(point) || QLineF(there.center(), point).length() < distance;
    });
    return isForAnother;
}

void ButtonElement::SetInteractable(bool value)
{
    if (interactable == value)
        return;
    interactable = value;
    // A finger that is still down can then no longer make a tap.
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
    // Inside its own bounds the button takes every press. In the margin it lets go of those that
    // it cannot use or that a neighbour should get.
    if (!boundingRect().contains(event->position()) && (!interactable || IsForAnother(event->position())))
    {
        event->ignore();
        return;
    }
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
    // Released is heard before Clicked, and its listeners may already have destroyed the button.
    SetPressed(false);
    if (self && contains(event->position()))
        Click();
}
