/*
 * Fetches the player's league from ILeagueApi and keeps the last good answers for the rest of the
 * game. RefreshAsync is the main path: it asks for the active league, then for the next match and
 * the table together, and raises Changed once they are kept. The `changes` count is compared
 * around those waits, so that an answer asked for before a change does not pass as current.
 * Joining and claiming go straight to the API and need a refresh afterwards, while leaving clears
 * the kept state itself.
 */
#include "services/league/LeagueService.h"

#include "engine/container/Wire.h"
#include "services/cards/Delivery.h"

// A first load that was cancelled leaves `loaded` unset, so the next call asks again.
Task<> LeagueService::EnsureLoadedAsync(CancellationToken token)
{
    if (!loaded)
        co_await RefreshAsync(std::move(token));
}

Task<Result<>> LeagueService::RefreshAsync(CancellationToken token)
{
    // Taken before the first wait. If Outdate runs while an answer is on its way and raises the
    // count from 3 to 4, the comparison at the end fails and the state stays unknown, though the
    // replies succeeded.
    const int changesBefore = changes;
    const Result<std::optional<ActiveLeagueStatus>> status = co_await api.GetActiveLeague(token);
    // Comes before Keep, so a refresh cancelled here changes no field.
    if (token.IsCancelled())
        co_return Result<>::Fail(status.Error());
    Keep(status, current, "GetActiveLeague");
    loaded = true;
    if (!status.IsSuccess())
    {
        // The old league and display state stay in place and Changed is not raised; only the trust
        // in them is withdrawn.
        stateKnown = false;
        co_return Result<>::Fail(status.Error());
    }
    // A success without a league: the match and table of an earlier one must not linger.
    if (!current)
    {
        state = LeagueDisplayState::NoLeague;
        nextMatch.reset();
        table.reset();
        stateKnown = changes == changesBefore;
        Changed.Raise();
        co_return Result<>::Ok();
    }
    const bool isFinished = current->Status == LeagueStatus::Finished;
    state = isFinished ? LeagueDisplayState::Finished : LeagueDisplayState::Active;
    // A finished season has no match to come. The old one goes at once, and a ready, empty success
    // takes the place of the call, so the code below can await and keep it in the same way.
    if (isFinished)
        nextMatch.reset();
    // Both are on their way at once.
    const auto match = isFinished ? Done(Result<std::optional<::NextMatch>>::Ok({})) : api.GetNextMatch(token);
    const auto standings = api.GetTable(token);
    const Result<std::optional<::NextMatch>> newMatch = co_await match;
    const Result<TableView> newTable = co_await standings;
    if (token.IsCancelled())
        co_return Result<>::Fail({});
    Keep(newMatch, nextMatch, "GetNextMatch");
    Keep(newTable, table, "GetTable");
    // The table has no say here: if only GetTable fails, the refresh fails but the state still
    // counts as known.
    stateKnown = newMatch.IsSuccess() && changes == changesBefore;
    Changed.Raise();
    if (newMatch.IsSuccess() && newTable.IsSuccess())
        co_return Result<>::Ok();
    // When both have failed, the next match's error is the one reported.
    co_return Result<>::Fail(newMatch.IsSuccess() ? newTable.Error() : newMatch.Error());
}

// Overwrites only on success, and an empty optional is a success too: that is how "no league" gets
// stored. A failure leaves the old value and is logged with the call's name and error key.
template <class T, class Kept>
void LeagueService::Keep(const Result<T>& reply, Kept& where, const char* call)
{
    if (reply.IsSuccess())
        where = reply.Value();
    else
        logger.Warn(QStringLiteral("[LeagueService] %1 failed (key=%2)").arg(QLatin1String(call), reply.Error().Key));
}

// Goes by the value and not by a flag: a failed load leaves it empty and the next call tries
// again, while an empty list counts as loaded.
Task<> LeagueService::EnsureEligibleLoadedAsync(CancellationToken token)
{
    if (!eligible)
        co_await RefreshEligibleAsync(std::move(token));
}

Task<Result<std::vector<LeagueEligibility>>> LeagueService::RefreshEligibleAsync(CancellationToken token)
{
    Result<std::vector<LeagueEligibility>> reply = co_await api.ListEligibleLeagues(token);
    // A cancelled caller still gets the reply, but it is not kept.
    if (!token.IsCancelled())
        Keep(reply, eligible, "ListEligibleLeagues");
    co_return reply;
}

Task<Result<LeagueJoinResult>> LeagueService::JoinLeagueAsync(QString code, CancellationToken token)
{
    return api.JoinLeague(std::move(code), std::move(token));
}

Task<Result<RewardBucket>> LeagueService::ClaimRewardAsync(CancellationToken token)
{
    return api.ClaimReward(std::move(token));
}

Task<Result<LeaveLeagueResult>> LeagueService::LeaveLeagueAsync(CancellationToken token)
{
    Result<LeaveLeagueResult> reply = co_await api.LeaveLeague(std::move(token));
    // On failure everything stays as it was. On success the fields are emptied here, without
    // another question to the server.
    if (reply.IsSuccess())
    {
        current.reset();
        nextMatch.reset();
        table.reset();
        state = LeagueDisplayState::NoLeague;
        stateKnown = true;
        Changed.Raise();
    }
    co_return reply;
}

void LeagueService::BindLeagues(LeagueListFilter filter,
                                std::function<void(const PaginatedResult<LeagueModel>&)> onResult,
                                CancellationToken token)
{
    // A port may throw before there is a task: inside one, the log hears of it.
    const auto read = [](ILeagueApi* api, LeagueListFilter filter,
                         CancellationToken token) -> Task<PaginatedResult<LeagueModel>> {
        // Takes everything as parameters and captures nothing: a coroutine's frame copies its
        // parameters, whereas captures stay in the lambda object, which is gone once BindLeagues
        // returns.
        co_return co_await api->ListLeagues(filter, token);
    };
    if (onResult)
        Forget(Deliver(read(&api, filter, token), std::move(onResult), token, life.Token(), logger,
                       QStringLiteral("Failed to fetch leagues")));
}

// Works as BindLeagues does, for one league: without a callback nothing is asked.
void LeagueService::BindLeague(int id, std::function<void(const LeagueModel&)> onResult, CancellationToken token)
{
    const auto read = [](ILeagueApi* api, int id, CancellationToken token) -> Task<LeagueModel> {
        co_return co_await api->GetLeague(id, token);
    };
    if (onResult)
        Forget(Deliver(read(&api, id, token), std::move(onResult), token, life.Token(), logger,
                       QStringLiteral("Failed to fetch league")));
}

void LeagueInstaller::InstallBindings(Container& container)
{
    container.Single<LeagueGameServerApi>(&Wire<LeagueGameServerApi>).As<ILeagueApi>();
    container.Single<LeagueService>([](Container& c) {
        auto leagues = std::make_unique<LeagueService>(c.Get<ILeagueApi>(), c.Get<IRestLogger>());
        // The reference stays good after the return, since moving the unique_ptr does not move the
        // service.
        c.Get<FreshFacts>().Keep(Fact::League, *leagues, &LeagueService::RefreshAsync, &LeagueService::Outdate);
        c.Get<FreshFacts>().Keep(Fact::LeagueOffers, *leagues, &LeagueService::RefreshEligibleAsync);
        return leagues;
    });
}
