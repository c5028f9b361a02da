#pragma once

#include "engine/container/Container.h"
#include "engine/log/IRestLogger.h"
#include "server/accounts/StoreTarget.h"
#include "server/state/GameState.h"
#include "startup/chain/StartupStep.h"

class IAppCloudClient;
class IGameMetricsClient;
struct AnalyticsSettings;

/// Brings the analytics to life before anything else can fail, and hands them what was told until now.
class AnalyticsCoreStartupStep : public StartupStepBase
{
public:
    explicit AnalyticsCoreStartupStep(Container& container);

protected:
    Task<bool> ExecuteAsync() override;

private:
    void StartGameMetrics();
    void ConfigureAvailableDimensions();
    void ApplyAccountTypeDimension();
    void StartAppStats(const AnalyticsSettings& settings);

    Container& container;
    IStoreTargetSelector& stores;
    UserProfileState& userProfile;
    IGameMetricsClient& gameMetrics;
    IRestLogger& logger;
    Subscription accountTypes;
};

class AppCloudStartupStep : public StartupStepBase
{
public:
    explicit AppCloudStartupStep(Container& container);

protected:
    Task<bool> ExecuteAsync() override;

private:
    IAppCloudClient& appCloud;
    IRestLogger& logger;
};

/// Tells the analytics services who plays and which variants he has.
class AnalyticsStartupStep : public StartupStepBase
{
public:
    explicit AnalyticsStartupStep(Container& container) : container(container) {}

protected:
    Task<bool> ExecuteAsync() override;

private:
    Container& container;
};
