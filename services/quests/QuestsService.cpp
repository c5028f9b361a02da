#include "services/quests/QuestsService.h"

Task<Result<ChainStatus>> QuestsGameServerApi::GetChain(QString chainType, CancellationToken token)
{
    return caller.CallAsync<ChainStatus>(QStringLiteral("quests_get_chain"), Json{{"chainType", chainType}},
                                         std::move(token));
}

Task<Result<ClaimResponse>> QuestsGameServerApi::Claim(QString questCode, std::optional<QString> periodKey,
                                                       CancellationToken token)
{
    Json request{{"questCode", questCode}};
    if (periodKey)
        request["periodKey"] = *periodKey;
    return caller.CallAsync<ClaimResponse>(QStringLiteral("quests_claim"), request, std::move(token));
}

void QuestsInstaller::InstallBindings(Container& container)
{
    container.Single<QuestsGameServerApi, RpcServices>().As<IQuestsApi>();
    container.Single<QuestsService, IQuestsApi>();
}
