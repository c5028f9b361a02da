/*
 * Sets up the notification handler and, in a step of its own, fetches the server's reminders. Both
 * steps answer true at once. Since the second one hands reminders to the same handler that the
 * first one initializes, the first belongs earlier in the chain.
 */
#pragma once

#include "services/notifications/Notifications.h"
#include "startup/chain/StartupStep.h"

class NotificationStartupStep : public StartupStepBase
{
public:
    explicit NotificationStartupStep(Container& container)
        : handler(container.Get<INotificationHandler>()), config(container.Get<NotificationConfig>())
    {
    }

protected:
    Task<bool> ExecuteAsync() override
    {
        handler.Initialize(config);
        return Done(true);
    }

private:
    INotificationHandler& handler;
    const NotificationConfig& config;
};

/// Gives the phone the server's reminders in place of the earlier ones. Start-up doesn't wait for it.
class NotificationScheduleStartupStep : public StartupStepBase
{
public:
    explicit NotificationScheduleStartupStep(Container& container)
        : api(container.Get<INotificationScheduleApi>()),
          handler(container.Get<INotificationHandler>()),
          logger(container.Get<IRestLogger>())
    {
    }
    // Cancels the token that Life() hands out.
    ~NotificationScheduleStartupStep() override { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

protected:
    Task<bool> ExecuteAsync() override
    {
        // The fetch goes on after the step has reported success, so a failed reply shows in the
        // log and not in the step's answer.
        Forget(ScheduleAsync());
        return Done(true);
    }

private:
    Task<> ScheduleAsync();

    INotificationScheduleApi& api;
    INotificationHandler& handler;
    IRestLogger& logger;
    CancellationSource life;
};
