#pragma once

#include "engine/tasks/Task.h"

/// What the app-cloud platform needs on the phone, and why it may not be there.
enum class AppCloudDependencyStatus
{
    Available,
    Disabled,
    Missing,
    Outdated,
    Unavailable,
};

/// The platform under the app cloud's analytics and push messages.
class IAppCloudPlatform
{
public:
    virtual ~IAppCloudPlatform() = default;
    /// Also mends what it can.
    virtual Task<AppCloudDependencyStatus> CheckAndFixDependenciesAsync() = 0;
};

/// For a machine where nothing of it is to be installed.
class LocalAppCloudPlatform : public IAppCloudPlatform
{
public:
    Task<AppCloudDependencyStatus> CheckAndFixDependenciesAsync() override
    {
        return Done(AppCloudDependencyStatus::Available);
    }
};
