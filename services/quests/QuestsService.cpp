/*
 * Fetches quest chains, tells listeners about them and sends claims. Each chain type has its own
 * Newest, which numbers the requests so that a late, outdated answer is not announced. A failed
 * fetch marks the quests as outdated, and RefreshAsync then goes through the types asked for so
 * far.
 */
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

Task<Result<ChainStatus>> QuestsService::GetChainAsync(QString chainType, CancellationToken token)
{
    // The lookup also enters the type for later refreshes, even if this request fails. The
    // reference outlasts the wait because a std::map does not move its elements when others are
    // added.
    Newest& answers = chains[chainType];
    const int order = answers.Ask();
    const Result<ChainStatus> chain = co_await api.GetChain(chainType, std::move(token));
    if (!chain.IsSuccess())
        facts.Outdate({Fact::Quests}, true);
    else if (answers.Take(order))
        ChainChanged.Raise(chainType, chain.Value());
    co_return chain;
}

Task<Result<>> QuestsService::RefreshAsync(CancellationToken token)
{
    for (const auto& [chainType, answers] : chains)
    {
        const Result<ChainStatus> chain = co_await GetChainAsync(chainType, token);
        // The first failure ends the round; the chains after it are not asked for in this pass.
        if (!chain.IsSuccess())
            co_return Result<>::Fail(chain.Error());
    }
    co_return Result<>::Ok();
}

void QuestsInstaller::InstallBindings(Container& container)
{
    container.Single<QuestsGameServerApi>(&Wire<QuestsGameServerApi>).As<IQuestsApi>();
    container.Single<QuestsService>(&Wire<QuestsService>);
}
