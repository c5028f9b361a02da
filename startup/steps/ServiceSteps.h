#pragma once

#include "engine/container/Container.h"
#include "services/device/DeviceFingerprint.h"
#include "services/push/PushService.h"
#include "startup/chain/StartupStep.h"

// They switch on the services outside the game.

class PushStartupStep : public StartupStepBase
{
public:
    explicit PushStartupStep(Container& container) : push(container.Get<PushService>()) {}

protected:
    Task<bool> ExecuteAsync() override;

private:
    PushService& push;
};

/// Only for who has a session: a new player tells it at his next start.
class DeviceFingerprintStartupStep : public StartupStepBase
{
public:
    explicit DeviceFingerprintStartupStep(Container& container)
        : sessions(container.Get<ISessionStore>()), device(container.Get<DeviceFingerprintService>())
    {
    }

protected:
    Task<bool> ExecuteAsync() override;

private:
    ISessionStore& sessions;
    DeviceFingerprintService& device;
};

/// Binds the adverts and starts them. Start-up doesn't wait for them.
class AdsStartupStep : public StartupStepBase
{
public:
    explicit AdsStartupStep(Container& container) : container(container) {}

protected:
    Task<bool> ExecuteAsync() override;

private:
    Container& container;
};
