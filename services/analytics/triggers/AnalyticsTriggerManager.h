#pragma once

#include "server/state/GameState.h"
#include "services/analytics/triggers/AnalyticsTrigger.h"

/// The latest of several things that happen in the game. Funnel steps watch it.
class AnalyticsTriggerState : public FeatureState
{
    STATE_VALUE(QString, LastClickedButtonName, {})
    STATE_VALUE(QString, LastVisitedPanelName, {})
    STATE_VALUE(QString, LastNetworkConnectionStage, {})
    STATE_VALUE(float, LastStartupProgressPercent, 0)
    STATE_VALUE(QString, LastCustomMilestoneName, {})
public:
    /// Null before the first, and when it is gone.
    const AnalyticsTrigger* LastTrigger() const { return lastTriggerLife.expired() ? nullptr : lastTrigger; }

protected:
    const AnalyticsTrigger* lastTrigger = nullptr;
    std::weak_ptr<const void> lastTriggerLife;
};

/// Tells of every setting, also to the same value.
class AnalyticsTriggerStateUpdater : public AnalyticsTriggerState
{
public:
    static constexpr const char* ButtonNameKey = "ButtonName";
    static constexpr const char* PanelNameKey = "PanelName";

    void UpdateStateWithTrigger(const AnalyticsTrigger& trigger);
    void SetNetworkConnectionStage(const QString& stage) { StoreLastNetworkConnectionStage(stage); }
    void SetStartupProgress(float percent) { StoreLastStartupProgressPercent(percent); }
    void SetCustomMilestone(const QString& name) { StoreLastCustomMilestoneName(name); }
    /// An empty name changes nothing.
    void SetVisitedPanel(const QString& name);
};

/// Listens to the triggers that exist when it is made and when a scene has been loaded.
class AnalyticsTriggerManager
{
public:
    explicit AnalyticsTriggerManager(GameLiveEventsState& liveEvents);

    Event<AnalyticsTrigger&> TriggerFired;
    AnalyticsTriggerStateUpdater& GetTriggerState() { return triggerState; }

    void RegisterExistingTriggers();
    /// Once, however often it is found.
    void RegisterTrigger(AnalyticsTrigger& trigger);

private:
    void OnTriggerFired(AnalyticsTrigger& trigger);

    AnalyticsTriggerStateUpdater triggerState;
    // By their lives, since a new trigger may stand where an old one was.
    std::map<std::weak_ptr<const void>, Subscription, std::owner_less<>> registeredTriggers;
    Subscription scenes;
};
