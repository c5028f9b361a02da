/*
 * An ILeagueApi whose whole state is a base address for pictures and two flags. The overrides
 * answer the interface call for call, each as a Task, while the private helpers are const and
 * return leagues and rewards by value. Picture addresses are put together from the base in one
 * place, Logo.
 */
#pragma once

#include "services/league/LeagueApi.h"

/// A league without a server, for trying out its screens and matches. Nothing binds it.
class LeagueApiDummy : public ILeagueApi
{
public:
    static constexpr qint64 DAILY_REWARD_BOX_ID = 1;
    static constexpr const char* MATCH_REWARD_PACK = "PKG_PERM_3";

    /// `contentUrl`: where the pictures are.
    explicit LeagueApiDummy(QString contentUrl) : contentUrl(std::move(contentUrl)) {}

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
    std::vector<LeagueModel> Leagues() const;
    // The id becomes a folder below the base: "cdn" and the id "7" give "cdn/leagues/7/logo.png".
    // The slash is added here, so the base is expected without one at its end.
    QString Logo(const QString& id) const { return contentUrl + "/leagues/" + id + "/logo.png"; }
    RewardBucket MatchReward() const;
    RewardBucket Prize() const;

    QString contentUrl;
    // Lives only as long as the object, as `left` does: a new instance starts with both false.
    bool claimed = false;
    bool left = false;
};
