/*
 * Builds funnels from their definitions and reports how far the player gets in them. The table of
 * step kinds turns the type text of a definition into a step object, the factory fills that step
 * with its data and ids, and the manager owns the finished funnel and subscribes to its steps.
 * When a step completes, the manager finds the funnel through the id in the step's data and raises
 * its events, so the ids must be written before a step is loaded. Most steps compare a value left
 * in the trigger or profile state with a target from their data.
 */
#include "services/analytics/funnels/FunnelManager.h"

#include "services/analytics/Guarded.h"
#include "services/analytics/clients/AnalyticsClients.h"

namespace {
// The count stands on the left: MoreThan with a target of 5 passes at 6 but not at 5. A value
// outside the three named comparisons falls through the switch and does not pass.
bool IsPassed(ComparisonType comparison, int count, int target)
{
    switch (comparison)
    {
    case ComparisonType::Equal:
        return count == target;
    case ComparisonType::LessThan:
        return count < target;
    case ComparisonType::MoreThan:
        return count > target;
    }
    return false;
}
// An empty name matches nothing, not even an empty target. The names in the trigger state start
// out empty, so without this check a step with no target would pass before anything had happened.
bool IsSameName(const QString& name, const QString& target)
{
    return !name.isEmpty() && name.compare(target, Qt::CaseInsensitive) == 0;
}

/// A step that looks at what triggers and panels leave behind.
class TriggerStep : public FunnelStep
{
public:
    // Derived steps name the property that their Evaluate reads. The state goes to the base for
    // watching and is kept here a second time under its own type, which has the getters.
    TriggerStep(const FunnelSurroundings& s, const char* property)
        : FunnelStep(s.eventDispatcher, s.analyticsTriggerState, property), state(s.analyticsTriggerState)
    {
    }

protected:
    AnalyticsTriggerState& state;
};

class CustomMilestoneStep : public TriggerStep
{
public:
    explicit CustomMilestoneStep(const FunnelSurroundings& s) : TriggerStep(s, "LastCustomMilestoneName") {}
    bool Evaluate() override { return IsSameName(state.LastCustomMilestoneName(), Data().TargetMilestoneName); }
};
class NetworkStageStep : public TriggerStep
{
public:
    explicit NetworkStageStep(const FunnelSurroundings& s) : TriggerStep(s, "LastNetworkConnectionStage") {}
    // Plain equality, so upper and lower case count here, unlike in milestone and panel names.
    bool Evaluate() override { return state.LastNetworkConnectionStage() == Data().TargetNetworkConnectionStage; }
};
class StartupProgressMilestoneStep : public TriggerStep
{
public:
    explicit StartupProgressMilestoneStep(const FunnelSurroundings& s) : TriggerStep(s, "LastStartupProgressPercent") {}
    // Reaching or passing the target is enough, since progress may jump: with a target of 50, a
    // step from 40 to 60 still passes.
    bool Evaluate() override { return state.LastStartupProgressPercent() >= float(Data().TargetPercent); }
};
class PanelVisitStep : public TriggerStep
{
public:
    explicit PanelVisitStep(const FunnelSurroundings& s) : TriggerStep(s, "LastVisitedPanelName") {}
    bool Evaluate() override { return IsSameName(state.LastVisitedPanelName(), Data().TargetPanelName); }
};
class PanelVisitMatchCountStep : public PanelVisitStep
{
public:
    explicit PanelVisitMatchCountStep(const FunnelSurroundings& s) : PanelVisitStep(s), profile(s.userProfileState) {}
    bool Evaluate() override
    {
        // The panel has to match before the count is looked at. Only the panel property is handed
        // to the base for watching, so the count is the one that holds when a visit is told.
        return PanelVisitStep::Evaluate() &&
               IsPassed(Data().ComparisonType, profile.MatchCount(), Data().TargetMatchCount);
    }

private:
    UserProfileState& profile;
};

/// The match count, looked at when one of the states tells something.
class CountStep : public FunnelStep
{
public:
    // Two states play a part: the watched one with its property gives the moment, the profile
    // gives the number that is compared.
    CountStep(const FunnelSurroundings& s, FeatureState& watched, const char* property)
        : FunnelStep(s.eventDispatcher, watched, property), profile(s.userProfileState)
    {
    }
    bool Evaluate() override { return IsPassed(Data().ComparisonType, profile.MatchCount(), Data().TargetMatchCount); }

private:
    UserProfileState& profile;
};
class MatchCountStep : public CountStep
{
public:
    explicit MatchCountStep(const FunnelSurroundings& s) : CountStep(s, s.userProfileState, "MatchCount") {}
};
// The start time itself is not read; it only serves as the signal to compare the match count.
class GameStartTimeStep : public CountStep
{
public:
    explicit GameStartTimeStep(const FunnelSurroundings& s) : CountStep(s, s.userGameState, "LastGameStartTime") {}
};
class GameEndTimeStep : public CountStep
{
public:
    explicit GameEndTimeStep(const FunnelSurroundings& s) : CountStep(s, s.userGameState, "LastGameEndTime") {}
};

/// Passed by the first account type that is told, which the game-metrics service then counts by.
class UserAccountTypeDimensionStep : public FunnelStep
{
public:
    explicit UserAccountTypeDimensionStep(const FunnelSurroundings& s)
        : FunnelStep(s.eventDispatcher, s.userProfileState, "UserAccountType"),
          profile(s.userProfileState),
          gameMetrics(s.gameMetrics)
    {
    }
    bool Evaluate() override
    {
        // Evaluate has a side effect here: the account type goes to the metrics client before the
        // step reports itself passed. No target from the data is compared.
        gameMetrics.SetCustomDimension(3, NameOf(profile.UserAccountType()));
        return true;
    }

private:
    UserProfileState& profile;
    IGameMetricsClient& gameMetrics;
};

// A constructor has no address to put in a table, so this gives every kind of step a plain
// function of the same signature.
template <class Step>
std::unique_ptr<FunnelStep> Make(const FunnelSurroundings& surroundings)
{
    return std::make_unique<Step>(surroundings);
}
// Keys must equal the Type text of the definition exactly, including case. A new kind of step
// needs an entry here, or CreateFunnel leaves it out.
const std::map<QString, std::unique_ptr<FunnelStep> (*)(const FunnelSurroundings&)> stepKinds{
    {"CustomMilestoneStepData", Make<CustomMilestoneStep>},
    {"GameEndTimeStepData", Make<GameEndTimeStep>},
    {"GameStartTimeStepData", Make<GameStartTimeStep>},
    {"MatchCountStepData", Make<MatchCountStep>},
    {"NetworkStageStepData", Make<NetworkStageStep>},
    {"PanelVisitMatchCountStepData", Make<PanelVisitMatchCountStep>},
    {"PanelVisitStepData", Make<PanelVisitStep>},
    {"StartupProgressMilestoneStepData", Make<StartupProgressMilestoneStep>},
    {"UserAccountTypeDimensionStepData", Make<UserAccountTypeDimensionStep>},
};
}

std::unique_ptr<FunnelStep> FunnelFactory::CreateStep(const QString& type) const
{
    const auto kind = stepKinds.find(type);
    return kind == stepKinds.end() ? nullptr : kind->second(surroundings);
}

std::unique_ptr<Funnel> FunnelFactory::CreateFunnel(const FunnelDefinition& funnelDefinition)
{
    std::vector<std::unique_ptr<FunnelStep>> steps;
    for (std::size_t i = 0; i < funnelDefinition.Steps.size(); ++i)
    {
        // A copy, because the ids are written into it below and the definition is const.
        std::optional<FunnelStepDataModel> data = funnelDefinition.Steps[i];
        if (!data)
        {
            EngineLog::Warning(QStringLiteral("[FunnelFactory] Step at index %1 is null, skipping.").arg(i));
            continue;
        }
        // An unknown type gives null and the step is left out without a log line; the other steps
        // still make up the funnel.
        std::unique_ptr<FunnelStep> step = CreateStep(data->Type);
        if (!step)
            continue;
        data->FunnelId = funnelDefinition.FunnelId;
        // Numbered by place in the definition, not among the steps kept: if the second of three is
        // skipped, the others have ids 1 and 3. OnStepCompleted takes id 1 for the start.
        data->StepId = int(i) + 1;
        step->LoadData(std::move(*data), funnelDefinition.EnablePersistence, storage);
        steps.push_back(std::move(step));
    }
    return std::make_unique<Funnel>(funnelDefinition, std::move(steps));
}

void FunnelManager::RegisterFunnels(const std::vector<FunnelDefinition>& activeFunnels)
{
    for (const FunnelDefinition& funnelDefinition : activeFunnels)
        RegisterFunnel(funnelDefinition);
}

void FunnelManager::RegisterFunnel(const FunnelDefinition& funnelDefinition)
{
    // The vector owns the funnel as long as the manager lives, while the map only points to it.
    // Replacing a map entry for a repeated id therefore deletes nothing that a subscription may
    // still refer to.
    const std::unique_ptr<Funnel>& funnel = created.emplace_back(funnelFactory.CreateFunnel(funnelDefinition));
    // After the funnel's own listener, which comes first.
    for (const auto& step : funnel->Steps)
        links += step->StepCompleted.Subscribe([this](FunnelStep& completed) { OnStepCompleted(completed); });
    funnels[funnelDefinition.FunnelId] = funnel.get();
}

void FunnelManager::ResetFunnel(const QString& funnelId)
{
    const auto funnel = funnels.find(funnelId);
    if (funnel == funnels.end())
        return EngineLog::Warning("[FunnelManager] Funnel '" + funnelId + "' not found");
    funnel->second->Reset();
}

// Goes through the map, so a funnel whose id was registered again later is not reached.
void FunnelManager::ResetAllFunnels()
{
    for (const auto& [id, funnel] : funnels)
        funnel->Reset();
}

void FunnelManager::OnStepCompleted(FunnelStep& step)
{
    const auto found = funnels.find(step.Data().FunnelId);
    if (found == funnels.end())
        return;
    Funnel& funnel = *found->second;
    // Listeners hear of the step first, then of the start, then of the completion; a funnel with a
    // single step can raise all three in one call. An exception from a listener leaves the lambda
    // at that point, so the later events and the reset are skipped.
    Guarded(
        [&] {
            FunnelStepCompleted.Raise(funnel, step);
            if (step.Data().StepId == 1)
                FunnelStarted.Raise(funnel);
            if (!funnel.IsCompleted())
                return;
            // Raised before the reset, so that listeners still find the funnel in its completed
            // state.
            FunnelCompleted.Raise(funnel);
            if (funnel.FunnelDefinition.ResetOnCompletion)
                funnel.Reset();
        },
        [] { return QStringLiteral("[Funnel] Error handling step completion"); });
}
