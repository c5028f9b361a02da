#pragma once

#include "foundation/popups/toast/IToastService.h"
#include "services/club/SquadSnapshot.h"

/// Brings a line-up to the server, and tells the player when that went wrong.
class LineupSaving
{
public:
    struct Change
    {
        std::optional<int> Formation; // only when it is another one
        std::vector<SetSquadMemberRequest> Rows;
    };
    struct Services
    {
        ClubService& clubs;
        SquadSnapshotService& snapshots;
        IToastService& toasts;
    };
    explicit LineupSaving(Services services) : services(services) {}
    ~LineupSaving() { life.Cancel(); }
    CancellationToken Life() const { return life.Token(); }

    /// An outdated squad is read first. Only then is `change` asked for; nothing when there is nothing left to save, or
    /// nobody left to say. It has to look whether its page is still there. The result says whether anything was saved.
    Task<Result<bool>> SaveAsync(std::function<std::optional<Change>()> change);

private:
    Services services;
    CancellationSource life;
};
