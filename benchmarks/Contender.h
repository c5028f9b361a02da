#pragma once

#include "services/league/LeagueService.h"
#include "tests/startup/journeys/Player.h"

/// A player in a league, with a server of his own.
struct Contender
{
    Contender()
    {
        player.JoinsAsGuest();
        Awaits(player.Get<ILeagueApi>().JoinLeague("azadegan", {}));
        Awaits(player.Get<LeagueService>().RefreshAsync({}));
    }
    template <class Task>
    void Awaits(Task task)
    {
        EXPECT_TRUE(player.Waits([&] { return task.IsDone(); }));
    }
    ServerProcess server{TOLVAR_SERVER};
    Player player{server.Url(), "bench"};
};
