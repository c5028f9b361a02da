#pragma once

#include "services/league/LeagueService.h"
#include "startup/steps/PrefetchStep.h"

/// Loads the player's league, or those he may join, so that the menu can show them at once.
class LeaguePrefetchStartupStep : public PrefetchStartupStep
{
public:
    explicit LeaguePrefetchStartupStep(Container& container)
        : PrefetchStartupStep(container, {"[LeaguePrefetch]", "league", "PlayTab defaults to NoLeague"}),
          league(container.Get<LeagueService>())
    {
    }

protected:
    Task<> LoadAsync() override;

private:
    LeagueService& league;
};
