/*
 * Turns the progression calls into named server requests: reading goes straight through `caller`,
 * while the two that change a card go through `paid`, which is handed that same `caller`.
 */
#include "services/cards/Progression.h"

Task<Result<ProgressionState>> ProgressionGameServerApi::GetState(int instanceId, CancellationToken token)
{
    const Json request{{"instanceId", instanceId}};
    return caller.CallAsync<ProgressionState>(QStringLiteral("progression_get"), request, std::move(token));
}

// The token is not passed on, so cancelling it does not reach the paid call.
Task<Result<ProgressionState>> ProgressionGameServerApi::AddXp(int instanceId, int tokenAmount, CancellationToken)
{
    return paid.AskAsync<ProgressionState>(caller, QStringLiteral("progression_add_xp"),
                                           AddXpRequest{instanceId, tokenAmount});
}

Task<Result<ProgressionState>> ProgressionGameServerApi::RankUp(int instanceId, CancellationToken)
{
    return paid.AskAsync<ProgressionState>(caller, QStringLiteral("progression_rank_up"), {{"instanceId", instanceId}});
}
