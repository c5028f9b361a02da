#pragma once

#include "server/state/GameState.h"
#include "services/analytics/funnels/Funnel.h"
#include "services/analytics/triggers/AnalyticsTriggerManager.h"

class IGameMetricsClient;

/// What funnel steps look at.
struct FunnelSurroundings
{
    AnalyticsEventDispatcher& eventDispatcher;
    UserGameState& userGameState;
    UserProfileState& userProfileState;
    AnalyticsTriggerState& analyticsTriggerState;
    IGameMetricsClient& gameMetrics;
};

/// Makes funnels out of their definitions.
class FunnelFactory
{
public:
    FunnelFactory(const FunnelSurroundings& surroundings, IPreferences& preferences)
        : surroundings(surroundings), storage(preferences)
    {
    }
    std::unique_ptr<Funnel> CreateFunnel(const FunnelDefinition& funnelDefinition);
    /// Null for a type that names no kind of step.
    std::unique_ptr<FunnelStep> CreateStep(const QString& type) const;

private:
    const FunnelSurroundings surroundings;
    FunnelStorage storage;
};

/// Holds the funnels of the settings.
class FunnelManager
{
public:
    FunnelManager(const FunnelSurroundings& surroundings, IPreferences& preferences)
        : funnelFactory(surroundings, preferences)
    {
    }

    Event<Funnel&> FunnelStarted;
    /// Not for a funnel that begins anew by itself: it has done so already.
    Event<Funnel&> FunnelCompleted;
    Event<Funnel&, FunnelStep&> FunnelStepCompleted;

    void RegisterFunnels(const std::vector<FunnelDefinition>& activeFunnels);
    /// Of two with one id, the later one counts.
    void RegisterFunnel(const FunnelDefinition& funnelDefinition);
    /// Its steps are forgotten, and watch again in the game's next life.
    void ResetFunnel(const QString& funnelId);
    void ResetAllFunnels();

private:
    void OnStepCompleted(FunnelStep& step);

    FunnelFactory funnelFactory;
    std::vector<std::unique_ptr<Funnel>> created;
    std::map<QString, Funnel*> funnels;
    Subscriptions links;
};
