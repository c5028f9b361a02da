#include "services/quests/QuestsService.h"

#include "engine/container/Wire.h"

Task<Result<ChainStatus>> QuestsGameServerApi::GetChain(QString chainType, CancellationToken token)
{
    return caller.CallAsync<ChainStatus>(QStringLiteral("quests_get_chain"), Json{{"chainType", chainType}},
                                         std::move(token));
}

Task<Result<ClaimResponse>> QuestsGameServerApi::Claim(QString questCode, std::optional<QString> periodKey,
                                                       CancellationToken)
{
    Json request{{"questCode", questCode}};
    if (periodKey)
        request["periodKey"] = *periodKey;
    return paid.AskAsync<ClaimResponse>(caller, QStringLiteral("quests_claim"), request);
}

void QuestsInstaller::InstallBindings(Container& container)
{
    container.Single<QuestsGameServerApi>(&Wire<QuestsGameServerApi>).As<IQuestsApi>();
    container.Single<QuestsService>(&Wire<QuestsService>);
}
