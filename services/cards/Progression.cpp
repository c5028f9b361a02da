#include "services/cards/Progression.h"

Task<Result<ProgressionState>> ProgressionGameServerApi::GetState(int instanceId, CancellationToken token)
{
    const Json request{{"instanceId", instanceId}};
    return caller.CallAsync<ProgressionState>(QStringLiteral("progression_get"), request, std::move(token));
}

Task<Result<ProgressionState>> ProgressionGameServerApi::AddXp(int instanceId, int tokenAmount, CancellationToken token)
{
    return caller.CallAsync<ProgressionState>(QStringLiteral("progression_add_xp"),
                                              AddXpRequest{instanceId, tokenAmount}, std::move(token));
}

Task<Result<ProgressionState>> ProgressionGameServerApi::RankUp(int instanceId, CancellationToken token)
{
    const Json request{{"instanceId", instanceId}};
    return caller.CallAsync<ProgressionState>(QStringLiteral("progression_rank_up"), request, std::move(token));
}
