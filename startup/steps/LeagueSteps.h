#pragma once

#include "services/league/LeagueService.h"
#include "startup/chain/StartupStep.h"

/// Loads the player's league, or those he may join, so that the menu can show them at once.
class LeaguePrefetchStartupStep : public StartupStepBase
{
public:
    explicit LeaguePrefetchStartupStep(Container& container)
        : league(container.Get<LeagueService>()),
          store(container.Get<ISessionStore>()),
          logger(container.Get<IRestLogger>())
    {
    }

protected:
    Task<bool> ExecuteAsync() override;

private:
    LeagueService& league;
    ISessionStore& store;
    IRestLogger& logger;
};
