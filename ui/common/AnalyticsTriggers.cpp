/*
 * Turns the life of a QML item into analytics triggers. Completion and becoming visible both ask
 * for a polish, updatePolish then calls OnStarted once, and from then on changes of visibility go
 * to OnShown.
 */
#include "ui/common/AnalyticsTriggers.h"

QVariantMap AnalyticsTriggerItem::Parameters() const
{
    QVariantMap parameters;
    for (const AnalyticsParameter& parameter : AnalyticsTriggerData.parameterList)
        parameters[parameter.Key] = parameter.Value;
    return parameters;
}

// Replaces the whole list. Values become text, so a 5 is read back as "5".
void AnalyticsTriggerItem::SetParameters(const QVariantMap& parameters)
{
    AnalyticsTriggerData.parameterList.clear();
    for (const auto& [key, value] : parameters.asKeyValueRange())
        AnalyticsTriggerData.parameterList.push_back({key, value.toString()});
}

void AnalyticsTriggerItem::componentComplete()
{
    QQuickItem::componentComplete();
    polish();
}

void AnalyticsTriggerItem::updatePolish()
{
    // Visibility is tested first, so a hidden item does not use up its one start.
    if (isVisible() && !std::exchange(hasStarted, true))
        OnStarted();
}

void AnalyticsTriggerItem::itemChange(ItemChange change, const ItemChangeData& data)
{
    if (change == ItemVisibleHasChanged)
    {
        if (hasStarted)
            OnShown(data.boolValue);
        else
            polish();
    }
    QQuickItem::itemChange(change, data);
}

void ButtonClickTrigger::OnStarted()
{
    auto* const button = FindAbove<ButtonElement>(this);
    // Without a button above it, or with autoSubscribe off, no tap is followed.
    if (autoSubscribe && button)
        clicks = button->Clicked.Subscribe([this] { FireTrigger(); });
}

void ButtonClickTrigger::OnShown(bool isShown)
{
    if (!isShown)
        clicks.Detach();
}

void ObjectLifecycleTrigger::componentComplete()
{
    AnalyticsTriggerItem::componentComplete();
    // Fires on completion, even for an item that is hidden.
    FireOn(Created);
}

void ObjectLifecycleTrigger::FireOn(LifecycleEvent event)
{
    if (triggerEvents.testFlag(event))
        FireTrigger();
}
