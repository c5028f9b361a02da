#pragma once

#include "engine/elements/PointerDrag.h"
#include "engine/elements/ScrollElement.h"

/// Decides by direction whether a finger on a card picks it up or scrolls the list around it. What the list gets is
/// handed on to it here.
///
///     on press: Reset. On begin and on every move: Evaluate, then `Scroll`: Drag, `Card`: move the card.
///     At the end: look at Current, then EndDrag.
class DirectionalDragGate
{
public:
    enum class Verdict
    {
        Undecided = 0,
        Card = 1,
        Scroll = 2,
    };

    DirectionalDragGate(double decisionThresholdMultiplier, double verticalDominanceRatio)
        : decisionThresholdMultiplier(decisionThresholdMultiplier), verticalDominanceRatio(verticalDominanceRatio)
    {
    }

    /// Without a list every drag belongs to the card.
    void SetOwnerScrollRect(ScrollElement* scroll) { ownerScrollRect = scroll; }
    Verdict Current() const { return verdict; }
    void Reset() { verdict = Verdict::Undecided; }
    Verdict Evaluate(const PointerDragPointer& eventData);
    void Drag(const PointerDragPointer& eventData);
    void EndDrag(const PointerDragPointer& eventData);

private:
    double decisionThresholdMultiplier;
    double verticalDominanceRatio;
    QPointer<ScrollElement> ownerScrollRect;
    Verdict verdict = Verdict::Undecided;
};
