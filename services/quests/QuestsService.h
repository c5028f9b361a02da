#pragma once

#include "engine/container/Container.h"
#include "engine/json/JsonTime.h"
#include "engine/tasks/Newest.h"
#include "server/payments/PaidCalls.h"
#include "services/currency/RewardBucket.h"
#include "services/economy/WalletService.h"

/// One task of a chain. Its state follows from the two times alone: the counts are only shown.
struct QuestStatus
{
    QString QuestCode;
    QString Title;
    QString Description;
    int TargetCount = 0;
    int ProgressCount = 0;
    int OrderIndex = 0;
    std::optional<::RewardBucket> RewardBucket;
    std::optional<QString> CompletedAt;
    std::optional<QString> ClaimedAt;
    std::optional<QString> PeriodKey; // goes back with the claim

    bool IsClaimed() const { return ClaimedAt.has_value(); }
    bool IsClaimable() const { return CompletedAt && !ClaimedAt; }
    static constexpr auto Fields()
    {
        using Q = QuestStatus;
        return FieldList(Field("questCode", &Q::QuestCode), Field("title", &Q::Title),
                         Field("description", &Q::Description), Field("targetCount", &Q::TargetCount),
                         Field("progressCount", &Q::ProgressCount), Field("orderIndex", &Q::OrderIndex),
                         Field("rewardBucket", &Q::RewardBucket), Field("completedAt", &Q::CompletedAt),
                         Field("claimedAt", &Q::ClaimedAt), Field("periodKey", &Q::PeriodKey));
    }
};

struct ChainStatus
{
    QString ChainType;
    bool Locked = false;
    bool AllClaimed = false;
    std::vector<QuestStatus> Quests;
    std::optional<QDateTime> CycleEndsAt; // none for a chain that is there once

    /// As they are shown.
    std::vector<QuestStatus> InOrder() const
    {
        std::vector<QuestStatus> sorted = Quests;
        std::ranges::stable_sort(sorted, {}, &QuestStatus::OrderIndex);
        return sorted;
    }
    bool HasClaimable() const { return std::ranges::any_of(Quests, &QuestStatus::IsClaimable); }
    static constexpr auto Fields()
    {
        using C = ChainStatus;
        return FieldList(Field("chainType", &C::ChainType), Field("locked", &C::Locked),
                         Field("allClaimed", &C::AllClaimed), Field("quests", &C::Quests),
                         Field("cycleEndsAt", &C::CycleEndsAt));
    }
};

struct ClaimResponse
{
    QString QuestCode;
    QString ClaimedAt;
    std::optional<::RewardBucket> RewardBucket;
    std::optional<WalletResponse> Balances;
    static constexpr auto Fields()
    {
        using R = ClaimResponse;
        return FieldList(Field("questCode", &R::QuestCode), Field("claimedAt", &R::ClaimedAt),
                         Field("rewardBucket", &R::RewardBucket), Field("balances", &R::Balances));
    }
};

class IQuestsApi
{
public:
    virtual ~IQuestsApi() = default;
    virtual Task<Result<ChainStatus>> GetChain(QString chainType, CancellationToken token) = 0;
    virtual Task<Result<ClaimResponse>> Claim(QString questCode, std::optional<QString> periodKey,
                                              CancellationToken token) = 0;
};
class QuestsGameServerApi : public IQuestsApi
{
public:
    QuestsGameServerApi(const RpcServices& services, PaidCalls& paid) : caller(services), paid(paid) {}
    Task<Result<ChainStatus>> GetChain(QString chainType, CancellationToken token) override;
    Task<Result<ClaimResponse>> Claim(QString questCode, std::optional<QString> periodKey,
                                      CancellationToken token) override;

private:
    GameServerRpcCaller caller;
    PaidCalls& paid;
};

/// Tasks that the server counts. The chains are "daily", "monthly", "onboarding", and "daily_match", whose rewards come
/// with the matches. A chain that did not come is asked for until it does.
class QuestsService
{
public:
    QuestsService(IQuestsApi& api, FreshFacts& facts) : api(api), facts(facts)
    {
        facts.Keep(Fact::Quests, *this, &QuestsService::RefreshAsync);
    }
    ~QuestsService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// Each one that has come, with its type, whoever asked for it.
    Event<const QString&, const ChainStatus&> ChainChanged;

    Task<Result<ChainStatus>> GetChainAsync(QString chainType, CancellationToken token);
    /// All that were ever asked for.
    Task<Result<>> RefreshAsync(CancellationToken token);
    Task<Result<ClaimResponse>> ClaimAsync(QString questCode, std::optional<QString> periodKey, CancellationToken token)
    {
        return api.Claim(std::move(questCode), std::move(periodKey), std::move(token));
    }

private:
    IQuestsApi& api;
    FreshFacts& facts;
    std::map<QString, Newest> chains;
    CancellationSource life;
};

struct QuestsInstaller
{
    static void InstallBindings(Container& container);
};
