/*
 * Lets a button be dragged as well as tapped. One PointerDrag is shared with the listeners from
 * the press until the release or the loss of the pointer; it becomes a drag once it has moved as
 * far as the threshold, and DragEnded follows only then.
 */
#include "engine/elements/DragElement.h"

#include <cmath>
#include <utility>

void DragElement::mousePressEvent(QMouseEvent* event)
{
    ButtonElement::mousePressEvent(event);
    if (!IsInteractable())
        return;
    pointer = std::make_shared<PointerDrag>();
    pointer->PressPosition = pointer->Position = event->scenePosition();
    DragPrepared.Raise(pointer);
}

void DragElement::mouseMoveEvent(QMouseEvent* event)
{
    ButtonElement::mouseMoveEvent(event);
    // A listener may end the drag, which empties the member; this copy keeps the object alive.
    const PointerDragPointer drag = pointer;
    if (!drag)
        return;
    drag->Position = event->scenePosition();
    if (!drag->IsDragging && std::hypot(drag->Way().x(), drag->Way().y()) >= PointerDrag::Threshold())
    {
        drag->IsDragging = true;
        DragBegan.Raise(drag);
    }
    if (drag->IsDragging)
        Dragged.Raise(drag);
}

void DragElement::mouseReleaseEvent(QMouseEvent* event)
{
    // Read before EndDrag, which clears it.
    const bool wasDragged = pointer && pointer->IsDragging;
    const QPointer<DragElement> self = this;
    EndDrag();
    if (!self)
        return;
    if (wasDragged)
        ButtonElement::mouseUngrabEvent(); // It was no tap.
    else
        ButtonElement::mouseReleaseEvent(event);
}

void DragElement::mouseUngrabEvent()
{
    const QPointer<DragElement> self = this;
    // Set before DragEnded is raised, so its listeners can tell a drag taken away from one let go.
    if (pointer)
        pointer->IsTaken = true;
    EndDrag();
    if (self)
        ButtonElement::mouseUngrabEvent();
}

void DragElement::EndDrag()
{
    // Emptied before the event, so that ending it again from a listener does nothing.
    const PointerDragPointer drag = std::exchange(pointer, nullptr);
    if (!drag)
        return;
    drag->IsPressing = false;
    if (std::exchange(drag->IsDragging, false))
        DragEnded.Raise(drag);
}
