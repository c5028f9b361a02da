/*
 * Carries what fired triggers say about themselves into the trigger state. The manager subscribes
 * to the existing triggers when it is made and again at each change of the scene name; a fired
 * trigger then passes through OnTriggerFired to outside listeners and on to the updater, which
 * stores its button and panel names.
 */
#include "services/analytics/triggers/AnalyticsTriggerManager.h"

#include "services/analytics/Guarded.h"

#include <stdexcept>

std::map<QString, QString> AnalyticsTriggerData::Parameters() const
{
    // Entries with an empty key are left out before the check for duplicates, so several of them
    // do no harm.
    std::map<QString, QString> parameters;
    for (const AnalyticsParameter& parameter : parameterList)
        if (!parameter.Key.isEmpty() && !parameters.emplace(parameter.Key, parameter.Value).second)
            throw std::invalid_argument("the parameter " + parameter.Key.toStdString() + " stands twice");
    return parameters;
}

void AnalyticsTrigger::FireTrigger()
{
    if (IsEnabled && Triggered.HasSubscribers())
        Guarded([&] { Triggered.Raise(*this); },
                [&] { return "[AnalyticsTrigger] Error firing trigger '" + TriggerId + "'"; });
}

void AnalyticsTriggerStateUpdater::UpdateStateWithTrigger(const AnalyticsTrigger& trigger)
{
    // The bare pointer is only good together with the life beside it: LastTrigger gives null once
    // that has expired. Both are set before the names, so whoever hears of a new name already
    // finds its trigger.
    lastTrigger = &trigger;
    lastTriggerLife = trigger.Life();
    const QString button = trigger.AnalyticsTriggerData.GetParam<QString>(QLatin1String(ButtonNameKey), {});
    const QString panel = trigger.AnalyticsTriggerData.GetParam<QString>(QLatin1String(PanelNameKey), {});
    if (!button.isEmpty())
        StoreLastClickedButtonName(button);
    SetVisitedPanel(panel);
}

void AnalyticsTriggerStateUpdater::SetVisitedPanel(const QString& name)
{
    if (!name.isEmpty())
        StoreLastVisitedPanelName(name);
}

AnalyticsTriggerManager::AnalyticsTriggerManager(GameLiveEventsState& liveEvents)
{
    RegisterExistingTriggers();
    scenes = liveEvents.PropertyChanged.Subscribe([this](FeatureState&, const QString& property) {
        if (property == QLatin1String("CurrentSceneName"))
            RegisterExistingTriggers();
    });
}

void AnalyticsTriggerManager::RegisterExistingTriggers()
{
    // Entries of triggers that are gone are dropped first, so the map does not grow with every
    // scene.
    std::erase_if(registeredTriggers, [](const auto& entry) { return entry.first.expired(); });
    for (AnalyticsTrigger* const trigger : AnalyticsTrigger::Existing())
        RegisterTrigger(*trigger);
}

void AnalyticsTriggerManager::RegisterTrigger(AnalyticsTrigger& trigger)
{
    if (!registeredTriggers.contains(trigger.Life()))
        registeredTriggers[trigger.Life()] =
            trigger.Triggered.Subscribe([this](AnalyticsTrigger& fired) { OnTriggerFired(fired); });
}

void AnalyticsTriggerManager::OnTriggerFired(AnalyticsTrigger& trigger)
{
    Guarded(
        [&] {
            // Listeners run before the state changes and still see the previous names; if one
            // throws, the state keeps them.
            TriggerFired.Raise(trigger);
            triggerState.UpdateStateWithTrigger(trigger);
        },
        [&] { return "[AnalyticsTriggerManager] Error handling trigger '" + trigger.TriggerId + "'"; });
}
