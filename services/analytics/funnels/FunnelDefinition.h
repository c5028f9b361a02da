#pragma once

#include "engine/json/Json.h"
#include "services/analytics/AnalyticsEvent.h"

enum class ComparisonType
{
    Equal = 0,
    LessThan = 1,
    MoreThan = 2,
};
NLOHMANN_JSON_SERIALIZE_ENUM(ComparisonType, {{ComparisonType::Equal, "Equal"},
                                              {ComparisonType::LessThan, "LessThan"},
                                              {ComparisonType::MoreThan, "MoreThan"}})

/// One milestone as it is written down. Its `type` names the kind of step and says which targets count.
struct FunnelStepDataModel
{
    QString Type; // "PanelVisitStepData"
    QString FunnelId;
    int StepId = -1; // its place, from 1
    QString StepName;
    QString Description;
    std::optional<::AnalyticsEvent> AnalyticsEvent;

    QString TargetMilestoneName;
    QString TargetNetworkConnectionStage;
    QString TargetPanelName;
    int TargetPercent = 0;
    int TargetMatchCount = 0;
    ::ComparisonType ComparisonType = ::ComparisonType::Equal;

    static constexpr auto Fields()
    {
        using S = FunnelStepDataModel;
        return FieldList(Field("type", &S::Type), Field("stepName", &S::StepName),
                         Field("description", &S::Description), Field("analyticsEvent", &S::AnalyticsEvent),
                         Field("targetMilestoneName", &S::TargetMilestoneName),
                         Field("targetNetworkConnectionStage", &S::TargetNetworkConnectionStage),
                         Field("targetPanelName", &S::TargetPanelName), Field("targetPercent", &S::TargetPercent),
                         Field("targetMatchCount", &S::TargetMatchCount), Field("comparisonType", &S::ComparisonType));
    }
};

/// Milestones that a player passes one after the other.
struct FunnelDefinition
{
    QString FunnelId; // the stem of its preferences: changing it begins the funnel anew for everybody
    QString FunnelName;
    QString Description;
    bool ResetOnCompletion = false;
    bool EnablePersistence = false; // each step once for an install, not once for a launch
    std::vector<std::optional<FunnelStepDataModel>> Steps;

    static constexpr auto Fields()
    {
        using F = FunnelDefinition;
        return FieldList(Field("funnelId", &F::FunnelId), Field("funnelName", &F::FunnelName),
                         Field("description", &F::Description), Field("resetOnCompletion", &F::ResetOnCompletion),
                         Field("enablePersistence", &F::EnablePersistence), Field("steps", &F::Steps));
    }
};
