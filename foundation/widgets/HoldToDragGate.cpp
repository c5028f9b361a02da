/*
 * Starts a timer on press and lets whichever comes first decide: a drag that begins cancels the
 * timer and goes to the list, a timer that runs out raises `DragAutoStarted`. `forwardingScroll`
 * remembers the first case until the drag ends. Without a list no timer starts and `TryBeginDrag`
 * leaves the drag to the card.
 */
#include "foundation/widgets/HoldToDragGate.h"

#include "engine/frames/FrameLoop.h"

#include <utility>

void HoldToDragGate::OnInitializePotentialDrag(const PointerDragPointer& eventData)
{
    if (!ownerScrollRect)
        return;
    Cleanup();
    pendingEventData = eventData;
    holdCts = std::make_unique<CancellationSource>();
    Forget(HoldAsync(holdCts->Token()));
}

Task<> HoldToDragGate::HoldAsync(CancellationToken token)
{
    // Milliseconds become seconds: 250 waits 0.25.
    co_await FrameLoop::Current().Delay(holdBeforeDragMs / 1000, token);
    token.ThrowIfCancelled();
    const PointerDragPointer pointer = std::exchange(pendingEventData, nullptr);
    if (!pointer || !pointer->IsPressing)
        co_return;
    pointer->IsDragging = true; // So that the card hears of every further move.
    DragAutoStarted.Raise(pointer);
}

bool HoldToDragGate::TryBeginDrag(const PointerDragPointer& eventData)
{
    if (!ownerScrollRect)
        return false;
    CancelHold();
    forwardingScroll = true;
    ownerScrollRect->BeginDrag(*eventData);
    return true;
}

bool HoldToDragGate::TryDrag(const PointerDragPointer& eventData)
{
    if (forwardingScroll && ownerScrollRect)
        ownerScrollRect->Drag(*eventData);
    // Stays true if the list goes away during a drag, so the card does not take over midway.
    return forwardingScroll;
}

bool HoldToDragGate::TryEndDrag(const PointerDragPointer& eventData)
{
    // Clears the flag on the way, so a second end answers false.
    if (!std::exchange(forwardingScroll, false))
        return false;
    if (eventData && ownerScrollRect)
        ownerScrollRect->EndDrag(*eventData);
    return true;
}

void HoldToDragGate::CancelHold()
{
    if (holdCts)
        holdCts->Cancel();
    holdCts.reset();
    pendingEventData.reset();
}

void HoldToDragGate::Cleanup()
{
    CancelHold();
    forwardingScroll = false;
}
