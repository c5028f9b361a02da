/*
 * Turns visibility into alternating OnEnabled and OnDisabled calls: completion and later
 * visibility changes lead to Follow, which passes on a state only when it differs from the last.
 */
#include "foundation/widgets/WidgetBehaviour.h"

#include <utility>

void WidgetBehaviour::componentComplete()
{
    if (!target)
        target = FindAbove<VisualElement>(this);
    // Tells a target that was destroyed from one never found.
    hadTarget = target;
    VisualElement::componentComplete();
    if (HasAllElements())
        Follow();
}

void WidgetBehaviour::itemChange(ItemChange change, const ItemChangeData& data)
{
    VisualElement::itemChange(change, data);
    if (change == ItemVisibleHasChanged && isComponentComplete())
        Follow();
}

void WidgetBehaviour::Follow()
{
    if (hadTarget && !target)
        return; // The screen is being taken down.
    if (std::exchange(enabled, isVisible()) == isVisible())
        return;
    if (enabled)
        OnEnabled();
    else
        OnDisabled();
}
