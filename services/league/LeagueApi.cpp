/*
 * Carries the league's questions to the game server. Plain reads and the start of a match go
 * through the RPC caller with the caller's token, while joining, leaving and claiming go through
 * PaidCalls. PlaySecondHalf remembers its last unanswered request, so that a repeat can be
 * recognised as the same one; PlayNext clears that memory.
 */
#include "services/league/LeagueApi.h"

#include "server/client/GameServerTransport.h"

Task<PaginatedResult<LeagueModel>> LeagueGameServerApi::ListLeagues(LeagueListFilter, CancellationToken)
{
    throw std::logic_error("ListLeagues has no GameServer impl yet — catalog reads use the dummy.");
}

Task<LeagueModel> LeagueGameServerApi::GetLeague(int, CancellationToken)
{
    throw std::logic_error("GetLeague has no GameServer impl yet — catalog reads use the dummy.");
}

Task<Result<FirstHalfPlayback>> LeagueGameServerApi::PlayNext(CancellationToken token)
{
    unanswered.reset(); // A match that begins anew is asked anew.
    return caller.CallAsync<FirstHalfPlayback>(QStringLiteral("league_play_next"), std::move(token));
}

Task<Result<AckMatchStartResult>> LeagueGameServerApi::AckMatchStart(int fixtureId, CancellationToken token)
{
    return caller.CallAsync<AckMatchStartResult>(QStringLiteral("league_ack_match_start"),
                                                 Json{{"fixtureId", fixtureId}}, std::move(token));
}

Task<Result<SecondHalfResult>> LeagueGameServerApi::PlaySecondHalf(int fixtureId, std::vector<SubstitutionRequest> subs,
                                                                   bool autoSubstituted, CancellationToken token)
{
    // Written out once, because these bytes are both what is sent and what is compared. The same
    // substitutions with another autoSubstituted flag make different words, and so a new request.
    const QByteArray words =
        WriteJson(Json{{"fixtureId", fixtureId}, {"substitutions", subs}, {"autoSubstituted", autoSubstituted}});
    // After a network failure, equal words keep the old id. Anything else gets a fresh one and
    // replaces what was remembered.
    if (!unanswered || unanswered->words != words)
        unanswered = Asked{words, NewRequestId()};
    // A copy, since PlayNext or another call may change unanswered during the wait. The check
    // after the reply compares against it, so a late answer can't clear a newer request.
    const QByteArray id = unanswered->id;
    const QString rpcId = QStringLiteral("league_play_second_half");
    Result<SecondHalfResult> reply =
        co_await caller.CallAsync<SecondHalfResult>(rpcId, words, rpcId, std::move(token), id);
    // A refusal is an answer too: the server would only repeat it.
    if (!reply.Error().IsNetwork() && unanswered && unanswered->id == id)
        unanswered.reset();
    co_return reply;
}

// A null reply becomes a success without a value, which callers must tell apart from a failure.
Task<Result<std::optional<ActiveLeagueStatus>>> LeagueGameServerApi::GetActiveLeague(CancellationToken token)
{
    const QString rpcId = QStringLiteral("league_get_active");
    return caller.CallNullableAsync<ActiveLeagueStatus>(rpcId, "{}", rpcId, std::move(token));
}

Task<Result<std::optional<NextMatch>>> LeagueGameServerApi::GetNextMatch(CancellationToken token)
{
    const QString rpcId = QStringLiteral("league_get_next_match");
    return caller.CallNullableAsync<NextMatch>(rpcId, "{}", rpcId, std::move(token));
}

Task<Result<TableView>> LeagueGameServerApi::GetTable(CancellationToken token)
{
    return caller.CallAsync<TableView>(QStringLiteral("league_get_table"), std::move(token));
}

// The caller's token goes unused, here and in JoinLeague and LeaveLeague: a caller that loses
// interest does not cancel a paid request through it.
Task<Result<RewardBucket>> LeagueGameServerApi::ClaimReward(CancellationToken)
{
    return paid.AskAsync<RewardBucket>(caller, QStringLiteral("league_claim_reward"), Json::object());
}

Task<Result<std::vector<LeagueEligibility>>> LeagueGameServerApi::ListEligibleLeagues(CancellationToken token)
{
    return caller.CallAsync<std::vector<LeagueEligibility>>(QStringLiteral("leagues_list"), std::move(token));
}

// Only a null QString counts as missing; an empty one is still sent as text.
Task<Result<LeagueJoinResult>> LeagueGameServerApi::JoinLeague(QString code, CancellationToken)
{
    // A missing code travels as null, for the server to refuse.
    return paid.AskAsync<LeagueJoinResult>(caller, QStringLiteral("league_join"),
                                           {{"code", code.isNull() ? Json() : Json(code)}});
}

Task<Result<LeaveLeagueResult>> LeagueGameServerApi::LeaveLeague(CancellationToken)
{
    return paid.AskAsync<LeaveLeagueResult>(caller, QStringLiteral("league_leave"), Json::object());
}
