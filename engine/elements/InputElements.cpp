/*
 * Holds the state behind text fields, toggles and sliders. Each setter drops a value equal to the
 * held one, so a binding that writes back what it was told ends there. User changes take the same
 * setters as code does; the silent ones still emit the Qt signal, so bindings follow, but raise no
 * event.
 */
#include "engine/elements/InputElements.h"

#include <algorithm>

void InputElement::SetText(const QString& value)
{
    // A negative maximum cuts nothing: `left` then returns the whole string.
    QString cut = value.left(maximumLength);
    if (!cut.isEmpty() && cut.back().isHighSurrogate())
        cut.chop(1); // Half an emoji is none.
    if (text == cut)
        return;
    text = cut;
    Q_EMIT textChanged();
    Changed.Raise(text);
}

void InputElement::SetPlaceholder(const QString& value)
{
    if (placeholder == value)
        return;
    placeholder = value;
    Q_EMIT placeholderChanged();
}

// Text already held keeps its length; the new limit acts at the next SetText.
void InputElement::SetMaximumLength(int value)
{
    if (maximumLength == value)
        return;
    maximumLength = value;
    Q_EMIT maximumLengthChanged();
}

void InputElement::SetInteractable(bool value)
{
    if (interactable == value)
        return;
    interactable = value;
    Q_EMIT interactableChanged();
}

void InputElement::Focus()
{
    if (editor)
        editor->forceActiveFocus();
}

ToggleElement::ToggleElement(QQuickItem* parent)
    : ButtonElement(parent), clicked(Clicked.Subscribe([this] { SetOn(!on); }))
{
    setProperty("sound", QStringLiteral("none")); // Its change is heard instead.
}

void ToggleElement::SetOn(bool value)
{
    if (on == value)
        return;
    SetOnSilently(value);
    Notify();
}

void ToggleElement::Notify()
{
    AnyChanged.Raise(on);
    Changed.Raise(on);
}

void ToggleElement::SetOnSilently(bool value)
{
    if (on == value)
        return;
    on = value;
    Q_EMIT onChanged();
}

SliderElement::SliderElement(QQuickItem* parent) : VisualElement(parent)
{
    setAcceptedMouseButtons(Qt::LeftButton);
    setKeepMouseGrab(true); // Moving a slider must not scroll the list that it lies in.
}

void SliderElement::SetValue(double wanted)
{
    // Compared after clamping: at 1, a wanted 1.3 becomes 1 again and raises nothing.
    const double before = value;
    SetValueSilently(wanted);
    if (value != before)
        Changed.Raise(value);
}

void SliderElement::SetValueSilently(double wanted)
{
    wanted = std::clamp(wanted, 0.0, 1.0);
    if (value == wanted)
        return;
    value = wanted;
    Q_EMIT valueChanged();
}

void SliderElement::mousePressEvent(QMouseEvent* event)
{
    mouseMoveEvent(event);
}

void SliderElement::mouseMoveEvent(QMouseEvent* event)
{
    if (width() <= 0)
        return;
    // At width 200, x = 50 gives 0.25, or 0.75 mirrored. A drag past the edge, x = 230, gives
    // 1.15, which the setter clamps to 1.
    const double part = event->position().x() / width();
    SetValue(mirrored ? 1 - part : part);
}
