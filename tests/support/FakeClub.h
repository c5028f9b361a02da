/*
 * Wires the real club, card, formation and lineup services to a fake server and, in FakeClub, to a
 * frame loop moved by hand. A test changes the server, then uses Load or Get to let the services
 * catch up.
 */
#pragma once

#include "services/club/SquadSnapshot.h"
#include "services/lineup/LineupService.h"
#include "tests/support/FakeClubServer.h"
#include "tests/support/FakeConfig.h"

/// The services of one club over a server that a test commands.
struct FakeClubServices
{
    // The order matters: each service takes references to ones above it.
    FakeLogger logger;
    FakeClubServer server;
    FakeConfig config;
    ClubService clubs{server, logger};
    OwnedCardService ownedCards{server};
    PlayerCardService playerCards{server, logger};
    FormationService formations{server, logger};
    SquadSnapshotService snapshots{clubs, ownedCards, playerCards, logger};
    PositionAffinityCalculator affinity;
    ConditionConfigReader conditionConfig{config.service};
    LineupService lineup{{snapshots, formations, playerCards, affinity, logger, conditionConfig, server}};
};

// A base and not a member, so that the loop exists before the services and outlives them.
struct SteppedClock
{
    FrameLoop frames;
};

/// The same in a clock of its own.
struct FakeClub : SteppedClock, FakeClubServices
{
    template <class T>
    T Get(Task<T> task, double seconds = 0.1)
    {
        frames.Advance(seconds);
        std::optional<T> result;
        Forget([](Task<T> task, std::optional<T>* result) -> Task<> { result->emplace(co_await task); }(task, &result));
        // Throws if the task hasn't finished by now. The clock moves before the task is awaited,
        // so a longer wait needs more seconds.
        return std::move(result).value();
    }
    SquadSnapshotPointer Load()
    {
        Forget(snapshots.EnsureLoadedAsync({}));
        Forget(formations.EnsureLoadedAsync({}));
        frames.Advance(0.1);
        return snapshots.GetSnapshot();
    }
};
