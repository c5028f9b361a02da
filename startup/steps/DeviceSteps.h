#pragma once

#include "engine/container/Container.h"
#include "engine/log/IRestLogger.h"
#include "foundation/device/Platform.h"
#include "foundation/screens/PageFlow.h"
#include "startup/chain/StartupStep.h"

// The first steps: they prepare the device and the screen before anything talks to the server.

class DeviceSettingsStartupStep : public StartupStepBase
{
public:
    explicit DeviceSettingsStartupStep(Container& container)
        : platform(container.Get<IPlatform>()), logger(container.Get<IRestLogger>())
    {
    }

protected:
    Task<bool> ExecuteAsync() override;

private:
    IPlatform& platform;
    IRestLogger& logger;
};

/// Keeps the console's place in the chain for developers who plug one in. The released game has none.
class DebugConsoleStartupStep : public StartupStepBase
{
public:
    explicit DebugConsoleStartupStep(Container&) {}

protected:
    Task<bool> ExecuteAsync() override { return Done(true); }
};

/// As above: the place where a console would learn to force the variant of an experiment.
class ExperimentConsoleActionsStartupStep : public StartupStepBase
{
public:
    explicit ExperimentConsoleActionsStartupStep(Container&) {}

protected:
    Task<bool> ExecuteAsync() override { return Done(true); }
};

class MainThreadDispatcherStartupStep : public StartupStepBase
{
public:
    explicit MainThreadDispatcherStartupStep(Container& container) : container(container) {}

protected:
    Task<bool> ExecuteAsync() override;

private:
    Container& container;
};

/// Gives pages, popups, the loading overlay and toasts their layers of the window.
class UIStartupStep : public StartupStepBase
{
public:
    explicit UIStartupStep(Container& container) : container(container) {}

protected:
    Task<bool> ExecuteAsync() override;

private:
    Container& container;
};

/// The splash page stays until the last step hides it.
class SplashPageStartupStep : public StartupStepBase
{
public:
    explicit SplashPageStartupStep(Container& container)
        : pageFlow(container.Get<PageFlow>()), logger(container.Get<IRestLogger>())
    {
    }

protected:
    Task<bool> ExecuteAsync() override;

private:
    PageFlow& pageFlow;
    IRestLogger& logger;
};
