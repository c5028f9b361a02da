#pragma once

#include "engine/tasks/Newest.h"
#include "services/club/KitService.h"
#include "services/lineup/LineupService.h"

/// Tells the club's profile how strong the saved line-up is. Every screen that shows the team's power reads it there.
class TeamPowerPublisher
{
public:
    TeamPowerPublisher(SquadSnapshotService& snapshot, LineupService& lineup, ClubProfileStateUpdater& profileState,
                       IRestLogger& logger);
    ~TeamPowerPublisher() { Dispose(); }
    void Dispose();

private:
    Task<> PublishAsync(CancellationToken token);

    SquadSnapshotService& snapshot;
    LineupService& lineup;
    ClubProfileStateUpdater& profileState;
    IRestLogger& logger;
    Newest questions;
    CancellationSource cts;
    Subscription changes;
};

/// Tells the club's profile the first colour of the kit that it has chosen.
class TeamColorPublisher
{
public:
    TeamColorPublisher(KitService& kitService, ClubProfileStateUpdater& profileState, IRestLogger& logger);
    ~TeamColorPublisher() { Dispose(); }
    void Dispose();

private:
    Task<> PublishAsync(CancellationToken token);

    KitService& kitService;
    ClubProfileStateUpdater& profileState;
    IRestLogger& logger;
    CancellationSource cts;
    Subscription changes;
};
