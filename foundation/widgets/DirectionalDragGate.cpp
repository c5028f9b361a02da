/*
 * Settles once per gesture who gets a drag and keeps that verdict until `Reset`, so a finger that
 * turns later changes nothing.
 */
#include "foundation/widgets/DirectionalDragGate.h"

#include <cmath>

DirectionalDragGate::Verdict DirectionalDragGate::Evaluate(const PointerDragPointer& eventData)
{
    if (verdict != Verdict::Undecided)
        return verdict;
    if (!ownerScrollRect)
        return verdict = Verdict::Card;
    const QPointF way = eventData->Way();
    if (std::hypot(way.x(), way.y()) < PointerDrag::Threshold() * decisionThresholdMultiplier)
        return verdict;
    // With a ratio of 1.5, a way of (10, 20) picks up the card, as 20 > 15; (10, 15) scrolls.
    if (std::abs(way.y()) > std::abs(way.x()) * verticalDominanceRatio)
        return verdict = Verdict::Card;
    verdict = Verdict::Scroll;
    // Runs once per gesture, as the verdict set above ends later calls early.
    ownerScrollRect->BeginDrag(*eventData);
    return verdict;
}

void DirectionalDragGate::Drag(const PointerDragPointer& eventData)
{
    if (verdict == Verdict::Scroll && ownerScrollRect)
        ownerScrollRect->Drag(*eventData);
}

void DirectionalDragGate::EndDrag(const PointerDragPointer& eventData)
{
    if (eventData && verdict == Verdict::Scroll && ownerScrollRect)
        ownerScrollRect->EndDrag(*eventData);
    Reset();
}
