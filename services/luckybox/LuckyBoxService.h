#pragma once

#include "engine/container/Container.h"
#include "engine/tasks/Newest.h"
#include "server/payments/PaidCalls.h"
#include "services/currency/RewardBucket.h"

/// A chest that the player has not opened yet. What it holds and how it grows is settled.
struct LuckyBoxModel
{
    qint64 Id = 0;
    int StartLevel = 0;
    int FinalLevel = 0;
    std::vector<int> TapLevels; // after each tap
    std::optional<RewardBucket> Reward;
    qint64 CreatedAtMs = 0;
    static constexpr auto Fields()
    {
        using B = LuckyBoxModel;
        return FieldList(Field("id", &B::Id), Field("startLevel", &B::StartLevel), Field("finalLevel", &B::FinalLevel),
                         Field("tapLevels", &B::TapLevels), Field("reward", &B::Reward),
                         Field("createdAtMs", &B::CreatedAtMs));
    }
};
struct LuckyBoxList
{
    std::vector<LuckyBoxModel> Boxes;
    static constexpr auto Fields() { return FieldList(Field("boxes", &LuckyBoxList::Boxes)); }
};
struct LuckyBoxClaimResult
{
    qint64 BoxId = 0;
    std::optional<RewardBucket> Reward;
    bool AlreadyClaimed = false; // The player has the reward already.
    static constexpr auto Fields()
    {
        using R = LuckyBoxClaimResult;
        return FieldList(Field("boxId", &R::BoxId), Field("reward", &R::Reward),
                         Field("alreadyClaimed", &R::AlreadyClaimed));
    }
};

class ILuckyBoxApi
{
public:
    virtual ~ILuckyBoxApi() = default;
    virtual Task<Result<LuckyBoxList>> List(CancellationToken token) = 0;
    virtual Task<Result<LuckyBoxClaimResult>> Claim(qint64 boxId, CancellationToken token) = 0;
};
class LuckyBoxGameServerApi : public ILuckyBoxApi
{
public:
    LuckyBoxGameServerApi(const RpcServices& services, PaidCalls& paid) : caller(services), paid(paid) {}
    Task<Result<LuckyBoxList>> List(CancellationToken token) override;
    Task<Result<LuckyBoxClaimResult>> Claim(qint64 boxId, CancellationToken token) override;

private:
    GameServerRpcCaller caller;
    PaidCalls& paid;
};

/// The chests that wait to be opened.
class LuckyBoxService
{
public:
    using Boxes = std::vector<LuckyBoxModel>;
    static inline const QString NOT_FOUND = QStringLiteral("lucky_box.not_found");

    LuckyBoxService(ILuckyBoxApi& api, IRestLogger& logger) : api(api), logger(logger) {}
    ~LuckyBoxService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    const Boxes& Unopened() const { return unopened; }
    bool IsLoaded() const { return loaded; }
    Event<const Boxes&> UnopenedChanged;

    /// What is known; asks the server only the first time.
    Task<Result<Boxes>> GetUnopenedAsync(CancellationToken token);
    Task<Result<Boxes>> RefreshAsync(CancellationToken token);
    /// A box that was opened, or that the server does not know, leaves the list.
    Task<Result<LuckyBoxClaimResult>> ClaimAsync(qint64 boxId, CancellationToken token);

private:
    void Publish(Boxes boxes);
    void Remove(qint64 boxId);

    ILuckyBoxApi& api;
    IRestLogger& logger;
    Boxes unopened;
    bool loaded = false;
    Newest lists; // requests and removals
    CancellationSource life;
};

/// Asks whoever listens at this moment to open new boxes. Nobody else will hear of it.
class LuckyBoxAutoOpenQueue
{
public:
    Event<> Requested;
    void Request() { Requested.Raise(); }
};

struct LuckyBoxInstaller
{
    static void InstallBindings(Container& container);
};
