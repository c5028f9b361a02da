/*
 * Describes a card's level as it travels in JSON, and the calls that read or raise it. Raising
 * returns the same type as reading, so a screen can replace its old copy instead of working out
 * the change. Reading uses the plain caller, and spending goes through a PaidCalls owned
 * elsewhere.
 */
#pragma once

#include "server/payments/PaidCalls.h"

/// A card's level: its rank rises with experience and money. The server computes everything.
struct ProgressionState
{
    QString Tier; // "bronze", "silver", "gold"
    int Xp = 0;
    int Rank = 0;
    int MaxRank = 0;
    std::optional<int> NextXpThreshold; // none at the top rank
    std::optional<int> NextRankCost;
    int EffectiveOverall = 0;
    int XpCap = 0;

    // Tests experience but not money: NextRankCost plays no part. At Rank 2 of 5 with a threshold
    // of 100, Xp 100 gives true and 99 gives false. A missing threshold gives false, and is tested
    // before it is read.
    bool ReadyToUpgrade() const { return Rank < MaxRank && NextXpThreshold && Xp >= *NextXpThreshold; }
    // Also true for a default state, where both numbers are 0.
    bool IsMaxRank() const { return Rank >= MaxRank; }

    static constexpr auto Fields()
    {
        using S = ProgressionState;
        // Ties each JSON key to its member; a new member needs its entry here too.
        return FieldList(Field("tier", &S::Tier), Field("xp", &S::Xp), Field("rank", &S::Rank),
                         Field("maxRank", &S::MaxRank), Field("nextXpThreshold", &S::NextXpThreshold),
                         Field("nextRankCost", &S::NextRankCost), Field("effectiveOverall", &S::EffectiveOverall),
                         Field("xpCap", &S::XpCap));
    }
};

struct AddXpRequest
{
    int InstanceId = 0;
    int TokenAmount = 0;
    static constexpr auto Fields()
    {
        return FieldList(Field("instanceId", &AddXpRequest::InstanceId),
                         Field("tokenAmount", &AddXpRequest::TokenAmount));
    }
};

/// Each answers with the card's level afterwards.
class IProgressionApi
{
public:
    virtual ~IProgressionApi() = default;
    virtual Task<Result<ProgressionState>> GetState(int instanceId, CancellationToken token) = 0;
    virtual Task<Result<ProgressionState>> AddXp(int instanceId, int tokenAmount, CancellationToken token) = 0;
    virtual Task<Result<ProgressionState>> RankUp(int instanceId, CancellationToken token) = 0;
};

class ProgressionGameServerApi : public IProgressionApi
{
public:
    ProgressionGameServerApi(const RpcServices& services, PaidCalls& paid) : caller(services), paid(paid) {}
    Task<Result<ProgressionState>> GetState(int instanceId, CancellationToken token) override;
    Task<Result<ProgressionState>> AddXp(int instanceId, int tokenAmount, CancellationToken token) override;
    Task<Result<ProgressionState>> RankUp(int instanceId, CancellationToken token) override;

private:
    GameServerRpcCaller caller;
    // Held by reference, so it must outlive this object.
    PaidCalls& paid;
};
