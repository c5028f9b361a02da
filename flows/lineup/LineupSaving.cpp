/*
 * Reads an outdated squad again, asks the caller for its change only after that, sends it, and
 * shows a toast when either step fails. A failed read ends the save before `change` is called.
 */
#include "flows/lineup/LineupSaving.h"

#include "server/errors/ShowError.h"

Task<Result<bool>> LineupSaving::SaveAsync(std::function<std::optional<Change>()> change)
{
    if (services.snapshots.IsOutdated())
    {
        // One card that is gone would have the server refuse all rows.
        const Result<SquadSnapshotPointer> squad = co_await services.snapshots.RefreshAsync({});
        if (!squad.IsSuccess())
        {
            ShowError(services.toasts, squad.Error());
            co_return Result<bool>::Fail(squad.Error());
        }
    }
    std::optional<Change> wanted = change();
    // No change counts as a success with false, so a caller can tell it from a failure.
    if (!wanted)
        co_return Result<bool>::Ok(false);
    const Result<UserClubResponse> reply = co_await services.snapshots.FollowAsync(
        services.clubs.SaveLineupAsync(wanted->Formation, std::move(wanted->Rows), {}));
    if (reply.IsSuccess())
        co_return Result<bool>::Ok(true);
    ShowError(services.toasts, reply.Error());
    co_return Result<bool>::Fail(reply.Error());
}
