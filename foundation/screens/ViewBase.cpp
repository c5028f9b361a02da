/*
 * Shows, hides and places a view. Show and Hide switch input off and let the transition move the
 * view, or set its opacity at once when there is none. The rest waits for the finish callback:
 * Show gives input back there, Hide takes the view off the screen and raises Hidden.
 */
#include "foundation/screens/ViewBase.h"

#include "foundation/screens/Transitions.h"

#include <QQuickWindow>

ViewBase::ViewBase(QQuickItem* parent) : VisualElement(parent) {}

ViewBase::~ViewBase()
{
    moving.Kill();
}

void ViewBase::SetVisible(bool value)
{
    drawn = value;
    setVisible(IsShown());
}

void ViewBase::SetInteractable(bool value)
{
    interactable = value;
    // Were it simply switched off, a second tap of a fast finger would go through it and hit the screen behind.
    setFiltersChildMouseEvents(!value);
    // A press that began before the switch still holds the mouse; taking it away keeps the release
    // from becoming a click.
    QQuickItem* held = value || !window() ? nullptr : window()->mouseGrabberItem();
    if (held && isAncestorOf(held))
        held->ungrabMouse();
}

bool ViewBase::childMouseEventFilter(QQuickItem*, QEvent* event)
{
    event->accept();
    return !interactable;
}

void ViewBase::MoveInto(QQuickItem* container)
{
    // Cuts the size connections to the old container, or its later resizing would still change
    // this view.
    if (QQuickItem* former = parentItem())
        disconnect(former, nullptr, this, nullptr);
    setParentItem(container);
    if (!container)
        return;
    // The list cannot be empty, since this view has just joined it.
    if (QQuickItem* front = container->childItems().constLast(); front != this)
        stackAfter(front);
    const auto fill = [this, container] { setSize(container->size()); };
    fill();
    connect(container, &QQuickItem::widthChanged, this, fill);
    connect(container, &QQuickItem::heightChanged, this, fill);
}

void ViewBase::Move(const Tween& motion)
{
    moving.Kill();
    moving = motion;
}

void ViewBase::PrepareTransition()
{
    SetVisible(false);
    SetInteractable(false);
    if (transition)
        transition->Prepare(*this);
    else
        setOpacity(0);
}

void ViewBase::Show(std::function<void()> onComplete)
{
    SetActive(true);
    SetVisible(true);
    SetInteractable(false);
    const auto finish = [this, onComplete = std::move(onComplete)] {
        SetInteractable(true);
        if (onComplete)
            onComplete();
    };
    // The local copy keeps the transition alive through the call, even if a callback gives the
    // view another one.
    if (const auto kept = transition)
        return kept->PlayIn(*this, finish);
    moving.Kill();
    setOpacity(1);
    finish();
}

void ViewBase::Hide(std::function<void()> onComplete)
{
    SetInteractable(false);
    // A field that nobody can see must not go on taking letters.
    if (QQuickItem* writing = window() ? window()->activeFocusItem() : nullptr; isAncestorOf(writing))
        writing->setFocus(false);
    const auto finish = [this, onComplete = std::move(onComplete)] { FinishHiding(onComplete); };
    if (const auto kept = transition)
        return kept->PlayOut(*this, finish);
    moving.Kill();
    setOpacity(0);
    finish();
}

void ViewBase::FinishHiding(const std::function<void()>& onComplete)
{
    // Hiding the view or a listener of Hidden may destroy it, so it is checked again before each
    // further step.
    const QPointer<ViewBase> self = this;
    SetVisible(false);
    SetActive(false);
    if (self)
        Hidden.Raise();
    if (self && onComplete)
        onComplete();
}
