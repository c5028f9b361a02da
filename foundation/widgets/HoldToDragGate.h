#pragma once

#include "engine/elements/PointerDrag.h"
#include "engine/elements/ScrollElement.h"
#include "engine/tasks/Task.h"

/// Decides by time: a finger that moves at once scrolls the list around a card, one that rests first picks the card up.
/// The operations that say `Try` answer whether the list got the event; the card then leaves it alone.
class HoldToDragGate
{
public:
    explicit HoldToDragGate(double holdBeforeDragMs) : holdBeforeDragMs(holdBeforeDragMs) {}
    ~HoldToDragGate() { CancelHold(); }

    /// The finger has rested long enough: from now on it drags the card.
    Event<const PointerDragPointer&> DragAutoStarted;

    /// Without a list every drag belongs to the card.
    void SetOwnerScrollRect(ScrollElement* scroll) { ownerScrollRect = scroll; }
    double HoldBeforeDragMs() const { return holdBeforeDragMs; }
    void OnInitializePotentialDrag(const PointerDragPointer& eventData);
    bool TryBeginDrag(const PointerDragPointer& eventData);
    bool TryDrag(const PointerDragPointer& eventData);
    bool TryEndDrag(const PointerDragPointer& eventData);
    /// The finger has gone, or the card.
    void CancelHold();
    void Cleanup();

private:
    Task<> HoldAsync(CancellationToken token);

    double holdBeforeDragMs;
    QPointer<ScrollElement> ownerScrollRect;
    std::unique_ptr<CancellationSource> holdCts;
    PointerDragPointer pendingEventData;
    bool forwardingScroll = false;
};
