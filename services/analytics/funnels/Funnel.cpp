/*
 * Moves players through ordered milestones and remembers which ones are passed. A step hears that
 * its property changed, evaluates its condition and asks for completion; it does not complete
 * itself. The funnel answers by finalizing the open steps before it and then the step itself.
 * Finalizing stores the step, sends its event and raises StepCompleted, upon which the funnel
 * tells its own listeners and, after the last step, may reset. LoadData must be called on a step
 * before it watches anything.
 */
#include "services/analytics/funnels/Funnel.h"

#include "services/analytics/Guarded.h"

namespace {
// Step 3 of "intro" gives "Funnel_intro_Step_3_Completed". Stored progress is found by this text,
// so changing its form makes installs forget their steps.
QString BuildKey(const QString& funnelId, int stepId)
{
    return "Funnel_" + funnelId + "_Step_" + QString::number(stepId) + "_Completed";
}
}

bool FunnelStorage::IsStepCompleted(const QString& funnelId, int stepId) const
{
    return !funnelId.trimmed().isEmpty() && preferences.GetInt(BuildKey(funnelId, stepId)) == 1;
}

void FunnelStorage::SaveStepCompletion(const QString& funnelId, int stepId, bool isCompleted)
{
    if (funnelId.trimmed().isEmpty())
        return;
    // Stored as 1 or 0. A reset therefore writes 0 and does not remove the key.
    preferences.SetInt(BuildKey(funnelId, stepId), isCompleted);
    preferences.Save();
}

void FunnelStep::LoadData(FunnelStepDataModel step, bool enablePersistence, FunnelStorage& store)
{
    data = std::move(step);
    // Reads from `data`, since `step` has been moved from. The store is asked even without
    // persistence; that switch decides only whether this step writes.
    isCompleted = store.IsStepCompleted(data.FunnelId, data.StepId);
    storage = enablePersistence ? &store : nullptr;
    changes = watched.PropertyChanged.Subscribe(
        [this](FeatureState&, const QString& changed) { EvaluatePropertyChange(changed); });
}

void FunnelStep::EvaluatePropertyChange(const QString& changed)
{
    if (changed != property || isCompleted)
        return;
    // Stays false if Evaluate throws, so the step remains open and is evaluated again at the next
    // change.
    bool isPassed = false;
    Guarded([&] { isPassed = Evaluate(); },
            [&] { return '[' + ShortTypeName(typeid(*this)) + "] Error in '" + data.StepName + '\''; });
    if (isPassed)
        Guarded(
            [&] { StepCompletionRequested.Raise(*this); },
            [&] { return "[FunnelStepRuntime] Error invoking StepCompletionRequested for '" + data.StepName + '\''; });
}

void FunnelStep::FinalizeCompletion()
{
    // Set before anything is sent or raised: changes that those calls cause are then turned away,
    // and the funnel already counts this step in IsCompleted.
    isCompleted = true;
    Save();
    if (data.AnalyticsEvent)
        Guarded([&] { eventDispatcher.Process(*data.AnalyticsEvent); },
                [&] { return "[FunnelStepRuntime] Failed to send analytics for '" + data.StepName + '\''; });
    Guarded([&] { StepCompleted.Raise(*this); },
            [&] { return "[FunnelStepRuntime] Error invoking StepCompleted for '" + data.StepName + '\''; });
    changes.Detach();
}

void FunnelStep::Reset()
{
    isCompleted = false;
    changes.Detach();
    // Comes after the flag is cleared, so with persistence the store also forgets the completion.
    Save();
}

void FunnelStep::Save()
{
    if (storage)
        storage->SaveStepCompletion(data.FunnelId, data.StepId, isCompleted);
}

Funnel::Funnel(::FunnelDefinition funnelDefinition, std::vector<std::unique_ptr<FunnelStep>> steps)
    : FunnelDefinition(std::move(funnelDefinition)), Steps(std::move(steps))
{
    for (const auto& step : Steps)
    {
        links += step->StepCompletionRequested.Subscribe([this](FunnelStep& s) { OnStepCompletionRequested(s); });
        links += step->StepCompleted.Subscribe([this](FunnelStep& s) { OnStepCompleted(s); });
    }
}

bool Funnel::IsCompleted() const
{
    // True for a funnel without steps, but FunnelCompleted is raised only from a step's
    // completion, so such a funnel never announces itself.
    return std::ranges::all_of(Steps, [](const auto& step) { return step->IsCompleted(); });
}

void Funnel::Reset()
{
    for (const auto& step : Steps)
        step->Reset();
}

void Funnel::OnStepCompletionRequested(FunnelStep& requestingStep)
{
    // A step that is passed by what another one's completion sets off asks again at its next change.
    if (isCompletingPreviousSteps)
        return;
    // If step 3 passes while 1 and 2 are open, the events go out as 1, 2, 3.
    CompleteIncompletePreviousStepsInOrder(requestingStep);
    requestingStep.FinalizeCompletion();
}

void Funnel::CompleteIncompletePreviousStepsInOrder(FunnelStep& requestingStep)
{
    isCompletingPreviousSteps = true;
    for (const auto& step : Steps)
    {
        // Stopping here relies on Steps being sorted by ascending StepId; an earlier step placed
        // after a later one would be missed.
        if (step->Data().StepId >= requestingStep.Data().StepId)
            break;
        if (!step->IsCompleted())
            step->FinalizeCompletion();
    }
    isCompletingPreviousSteps = false;
}

void Funnel::OnStepCompleted(FunnelStep& step)
{
    Guarded(
        [&] {
            StepCompleted.Raise(*this, step);
            if (!IsCompleted())
                return;
            FunnelCompleted.Raise(*this);
            // Comes after FunnelCompleted, so its listeners still see the steps as completed.
            if (FunnelDefinition.ResetOnCompletion)
                Reset();
        },
        [] { return QStringLiteral("[Funnel] Error handling step completion"); });
}
