#pragma once

#include "engine/container/Container.h"
#include "engine/events/Event.h"
#include "services/league/LeagueApi.h"

#include <functional>

/// What is known of the player's league.
class LeagueService
{
public:
    LeagueService(ILeagueApi& api, IRestLogger& logger) : api(api), logger(logger) {}
    ~LeagueService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    Event<> Changed; // The server has told anew.

    // All are empty when there is none, or when nothing was loaded yet. A refresh replaces them: copy what is needed
    // over a wait.
    const std::optional<ActiveLeagueStatus>& Current() const { return current; }
    LeagueDisplayState State() const { return state; }
    /// False while the last status or the next match could not be read, or may be another since: then the next match is
    /// that of before, and without a league there may be one.
    bool IsStateKnown() const { return stateKnown; }
    /// A match, a join or a leaving may have changed it.
    void Outdate()
    {
        ++changes;
        stateKnown = false;
    }
    const std::optional<::NextMatch>& NextMatch() const { return nextMatch; }
    const std::optional<TableView>& Table() const { return table; }
    const std::optional<std::vector<LeagueEligibility>>& Eligible() const { return eligible; }

    /// Once; a load that failed counts too.
    Task<> EnsureLoadedAsync(CancellationToken token);
    /// For after a match, a join or a claim. A success when all of it came; what the server fails to say stays as it
    /// was.
    Task<Result<>> RefreshAsync(CancellationToken token);
    /// Until it has succeeded once.
    Task<> EnsureEligibleLoadedAsync(CancellationToken token);
    Task<Result<std::vector<LeagueEligibility>>> RefreshEligibleAsync(CancellationToken token);

    /// Changes nothing here: refresh after it.
    Task<Result<LeagueJoinResult>> JoinLeagueAsync(QString code, CancellationToken token);
    /// The season's prize. Changes nothing here either.
    Task<Result<RewardBucket>> ClaimRewardAsync(CancellationToken token);
    Task<Result<LeaveLeagueResult>> LeaveLeagueAsync(CancellationToken token);

    void BindLeagues(LeagueListFilter filter, std::function<void(const PaginatedResult<LeagueModel>&)> onResult,
                     CancellationToken token);
    void BindLeague(int id, std::function<void(const LeagueModel&)> onResult, CancellationToken token);

private:
    template <class T, class Kept>
    void Keep(const Result<T>& reply, Kept& where, const char* call);

    ILeagueApi& api;
    IRestLogger& logger;
    std::optional<ActiveLeagueStatus> current;
    LeagueDisplayState state = LeagueDisplayState::NoLeague;
    bool loaded = false;
    bool stateKnown = false;
    int changes = 0; // An answer to an earlier question tells nothing of them.
    std::optional<::NextMatch> nextMatch;
    std::optional<TableView> table;
    std::optional<std::vector<LeagueEligibility>> eligible;
    CancellationSource life;
};

struct LeagueInstaller
{
    static void InstallBindings(Container& container);
};
