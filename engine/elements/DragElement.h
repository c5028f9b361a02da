#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/PointerDrag.h"

/// Something to tap that can be picked up as well. A list around it does not take the finger away by itself: whoever
/// listens hands the drag on to the list when it is not meant for the card (see `DirectionalDragGate`).
class DragElement : public ButtonElement
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit DragElement(QQuickItem* parent = nullptr) : ButtonElement(parent) { setKeepMouseGrab(true); }

    /// At the press; nothing has moved yet.
    Event<const PointerDragPointer&> DragPrepared;
    Event<const PointerDragPointer&> DragBegan;
    Event<const PointerDragPointer&> Dragged;
    /// Only after a drag, also when something took the finger away: see `PointerDrag::IsTaken`.
    Event<const PointerDragPointer&> DragEnded;

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseUngrabEvent() override;

private:
    void EndDrag();
    PointerDragPointer pointer;
};
