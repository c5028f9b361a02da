#pragma once

#include "server/payments/PaidCalls.h"
#include "services/cards/PaginatedResult.h"
#include "services/league/MatchRecords.h"

/// All that the league and its matches ask of the server. The catalogue's two reads give plain values and throw when
/// they fail; everything else gives a result.
class ILeagueApi
{
public:
    virtual ~ILeagueApi() = default;
    virtual Task<PaginatedResult<LeagueModel>> ListLeagues(LeagueListFilter filter, CancellationToken token) = 0;
    virtual Task<LeagueModel> GetLeague(int id, CancellationToken token) = 0;
    virtual Task<Result<FirstHalfPlayback>> PlayNext(CancellationToken token) = 0;
    virtual Task<Result<AckMatchStartResult>> AckMatchStart(int fixtureId, CancellationToken token) = 0;
    /// Goes on from whatever stop the match is at. `autoSubstituted`: the changes were planned for the player.
    virtual Task<Result<SecondHalfResult>> PlaySecondHalf(int fixtureId, std::vector<SubstitutionRequest> subs,
                                                          bool autoSubstituted, CancellationToken token) = 0;
    /// Without a value: the player is in no league.
    virtual Task<Result<std::optional<ActiveLeagueStatus>>> GetActiveLeague(CancellationToken token) = 0;
    virtual Task<Result<std::optional<NextMatch>>> GetNextMatch(CancellationToken token) = 0;
    virtual Task<Result<TableView>> GetTable(CancellationToken token) = 0;
    virtual Task<Result<RewardBucket>> ClaimReward(CancellationToken token) = 0;
    virtual Task<Result<std::vector<LeagueEligibility>>> ListEligibleLeagues(CancellationToken token) = 0;
    virtual Task<Result<LeagueJoinResult>> JoinLeague(QString code, CancellationToken token) = 0;
    virtual Task<Result<LeaveLeagueResult>> LeaveLeague(CancellationToken token) = 0;
};

class LeagueGameServerApi : public ILeagueApi
{
public:
    LeagueGameServerApi(const RpcServices& services, PaidCalls& paid) : caller(services), paid(paid) {}
    ~LeagueGameServerApi() override { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }
    Task<PaginatedResult<LeagueModel>> ListLeagues(LeagueListFilter filter, CancellationToken token) override;
    Task<LeagueModel> GetLeague(int id, CancellationToken token) override;
    Task<Result<FirstHalfPlayback>> PlayNext(CancellationToken token) override;
    Task<Result<AckMatchStartResult>> AckMatchStart(int fixtureId, CancellationToken token) override;
    Task<Result<SecondHalfResult>> PlaySecondHalf(int fixtureId, std::vector<SubstitutionRequest> subs,
                                                  bool autoSubstituted, CancellationToken token) override;
    Task<Result<std::optional<ActiveLeagueStatus>>> GetActiveLeague(CancellationToken token) override;
    Task<Result<std::optional<NextMatch>>> GetNextMatch(CancellationToken token) override;
    Task<Result<TableView>> GetTable(CancellationToken token) override;
    Task<Result<RewardBucket>> ClaimReward(CancellationToken token) override;
    Task<Result<std::vector<LeagueEligibility>>> ListEligibleLeagues(CancellationToken token) override;
    Task<Result<LeagueJoinResult>> JoinLeague(QString code, CancellationToken token) override;
    Task<Result<LeaveLeagueResult>> LeaveLeague(CancellationToken token) override;

private:
    struct Asked
    {
        QByteArray words;
        QByteArray id;
    };
    GameServerRpcCaller caller;
    PaidCalls& paid;
    /// How a match was to go on, as long as no answer has come. The same words then go out under the same id, and a
    /// server that has acted already repeats what it said: nothing is changed or played twice.
    std::optional<Asked> unanswered;
    CancellationSource life;
};
