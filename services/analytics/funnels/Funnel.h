#pragma once

#include "engine/preferences/IPreferences.h"
#include "foundation/state/FeatureState.h"
#include "services/analytics/AnalyticsEventDispatcher.h"
#include "services/analytics/funnels/FunnelDefinition.h"

/// Which steps this install has passed.
class FunnelStorage
{
public:
    explicit FunnelStorage(IPreferences& preferences) : preferences(preferences) {}

    // Without a funnel's id nothing is read or written.
    bool IsStepCompleted(const QString& funnelId, int stepId) const;
    void SaveStepCompletion(const QString& funnelId, int stepId, bool isCompleted);

private:
    IPreferences& preferences;
};

/// Watches one property of one state. When the property is told and the condition holds, the step asks for its
/// completion; a completed or reset step watches no more.
class FunnelStep
{
public:
    virtual ~FunnelStep() = default;

    Event<FunnelStep&> StepCompletionRequested;
    Event<FunnelStep&> StepCompleted;

    const FunnelStepDataModel& Data() const { return data; }
    bool IsCompleted() const { return isCompleted; }

    /// Begins to watch. A step that was stored as completed stays so.
    void LoadData(FunnelStepDataModel step, bool enablePersistence, FunnelStorage& storage);
    /// Sends the step's event.
    void FinalizeCompletion();
    void Reset();

protected:
    FunnelStep(AnalyticsEventDispatcher& eventDispatcher, FeatureState& watched, const char* property)
        : eventDispatcher(eventDispatcher), watched(watched), property(QString::fromLatin1(property))
    {
    }
    virtual bool Evaluate() = 0;

private:
    void EvaluatePropertyChange(const QString& changed);
    void Save();

    AnalyticsEventDispatcher& eventDispatcher;
    FeatureState& watched;
    const QString property;
    FunnelStepDataModel data;
    FunnelStorage* storage = nullptr; // only with persistence
    bool isCompleted = false;
    Subscription changes;
};

/// Keeps its steps in order: when a later one is passed, the earlier ones are completed first.
class Funnel
{
public:
    Funnel(::FunnelDefinition funnelDefinition, std::vector<std::unique_ptr<FunnelStep>> steps);
    Funnel(const Funnel&) = delete;

    const ::FunnelDefinition FunnelDefinition;
    const std::vector<std::unique_ptr<FunnelStep>> Steps;
    Event<Funnel&> FunnelCompleted;
    Event<Funnel&, FunnelStep&> StepCompleted;

    bool IsCompleted() const;
    void Reset();

private:
    void OnStepCompletionRequested(FunnelStep& requestingStep);
    void CompleteIncompletePreviousStepsInOrder(FunnelStep& requestingStep);
    void OnStepCompleted(FunnelStep& step);

    bool isCompletingPreviousSteps = false;
    Subscriptions links;
};
