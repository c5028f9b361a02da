#pragma once

#include "engine/container/Container.h"
#include "engine/tasks/Newest.h"
#include "server/payments/PaidCalls.h"
#include "services/currency/RewardBucket.h"

// The server sends these states as words; DailyLoginSlot::RewardState turns them into these
// values.
enum class DailyLoginRewardState
{
    Locked = 0,
    Claimable = 1,
    Claimed = 2,
    Forfeited = 3,
};
// Chooses which of a day's two presents is claimed. The server call sends it as "free" or "ad",
// not as a number.
enum class DailyLoginRewardKind
{
    Free = 0,
    Ad = 1, // for an advert
};

struct DailyLoginSlot
{
    std::optional<RewardBucket> Reward;
    // The server's own word, kept as it came. Compare through RewardState, which also covers words
    // that are not known here.
    QString State;
    /// Whatever the game does not know is locked.
    DailyLoginRewardState RewardState() const;
    static constexpr auto Fields()
    {
        return FieldList(Field("reward", &DailyLoginSlot::Reward), Field("state", &DailyLoginSlot::State));
    }
};

struct DailyLoginDay
{
    int Day = 0; // from 1
    DailyLoginSlot Free;
    DailyLoginSlot Ad;
    static constexpr auto Fields()
    {
        return FieldList(Field("day", &DailyLoginDay::Day), Field("free", &DailyLoginDay::Free),
                         Field("ad", &DailyLoginDay::Ad));
    }
};

/// The calendar of presents.
struct DailyLoginStatus
{
    bool Visible = false;
    int CycleNo = 0;
    int CurrentDay = 0;
    bool Completed = false;
    bool HasClaimable = false;
    qint64 DayKey = 0;    // another one each day
    qint64 RefreshAt = 0; // Unix seconds: from then on there is a newer calendar
    // Empty when the server names no next cycle, so check it before use.
    std::optional<qint64> NextCycleAt;
    std::vector<DailyLoginDay> Days;
    static constexpr auto Fields()
    {
        using S = DailyLoginStatus;
        return FieldList(
            Field("visible", &S::Visible), Field("cycleNo", &S::CycleNo), Field("currentDay", &S::CurrentDay),
            Field("completed", &S::Completed), Field("hasClaimable", &S::HasClaimable), Field("dayKey", &S::DayKey),
            Field("refreshAt", &S::RefreshAt), Field("nextCycleAt", &S::NextCycleAt), Field("days", &S::Days));
    }
};

// What a claim brings back. Both parts are optional, so a successful claim may still lack either
// of them.
struct DailyLoginClaimResult
{
    std::optional<RewardBucket> Granted;
    // Without it the service neither changes its calendar nor tells the listeners, and Latest goes
    // on showing the state before the claim.
    std::optional<DailyLoginStatus> Status; // after the claim
    static constexpr auto Fields()
    {
        return FieldList(Field("granted", &DailyLoginClaimResult::Granted),
                         Field("status", &DailyLoginClaimResult::Status));
    }
};

class IDailyLoginApi
{
public:
    virtual ~IDailyLoginApi() = default;
    virtual Task<Result<DailyLoginStatus>> GetStatus(CancellationToken token) = 0;
    virtual Task<Result<DailyLoginClaimResult>> Claim(int day, DailyLoginRewardKind kind, CancellationToken token) = 0;
};
// Status requests go straight through the caller, while claims go through PaidCalls, which is
// shared and has to outlive this object.
class DailyLoginGameServerApi : public IDailyLoginApi
{
public:
    DailyLoginGameServerApi(const RpcServices& services, PaidCalls& paid) : caller(services), paid(paid) {}
    Task<Result<DailyLoginStatus>> GetStatus(CancellationToken token) override;
    Task<Result<DailyLoginClaimResult>> Claim(int day, DailyLoginRewardKind kind, CancellationToken token) override;

private:
    GameServerRpcCaller caller;
    PaidCalls& paid;
};

/// Holds the latest calendar and tells who listens. One that did not come is asked for until it does. The server alone
/// decides what can be claimed.
class DailyLoginService
{
public:
    // Hands over GetStatusAsync as the way to renew the calendar. The registration refers to this
    // very object, so the service must stay at its address.
    DailyLoginService(IDailyLoginApi& api, FreshFacts& facts) : api(api), facts(facts)
    {
        facts.Keep(Fact::Calendar, *this, &DailyLoginService::GetStatusAsync);
    }
    // The body of a destructor runs before the members are destroyed, so the tasks are cancelled
    // while the members still exist.
    ~DailyLoginService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// None until the first one came.
    const std::optional<DailyLoginStatus>& Latest() const { return latest; }
    // Raised by Publish alone, after Latest has been updated. The argument is a copy that ends
    // with the call, so a listener that needs it longer must copy it.
    Event<const DailyLoginStatus&> StatusChanged;

    // The returned calendar may be older than Latest, since an outdated answer still goes to
    // whoever asked for it.
    Task<Result<DailyLoginStatus>> GetStatusAsync(CancellationToken token);
    Task<Result<DailyLoginClaimResult>> ClaimAsync(int day, DailyLoginRewardKind kind, CancellationToken token);

private:
    // The order must come from calendars.Ask(), called before the request went out. A number taken
    // on arrival would make an old answer look new.
    void Publish(DailyLoginStatus status, int order);

    IDailyLoginApi& api;
    FreshFacts& facts;
    std::optional<DailyLoginStatus> latest;
    // One counter for status requests and claims alike; with two, a calendar from before a claim
    // could replace the one from after it.
    Newest calendars;
    CancellationSource life;
};

struct DailyLoginInstaller
{
    static void InstallBindings(Container& container);
};
