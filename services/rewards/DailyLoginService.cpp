#include "services/rewards/DailyLoginService.h"

DailyLoginRewardState DailyLoginSlot::RewardState() const
{
    return State == "claimable"   ? DailyLoginRewardState::Claimable
           : State == "claimed"   ? DailyLoginRewardState::Claimed
           : State == "forfeited" ? DailyLoginRewardState::Forfeited
                                  : DailyLoginRewardState::Locked;
}

Task<Result<DailyLoginStatus>> DailyLoginGameServerApi::GetStatus(CancellationToken token)
{
    return caller.CallAsync<DailyLoginStatus>(QStringLiteral("daily_login_get"), std::move(token));
}

Task<Result<DailyLoginClaimResult>> DailyLoginGameServerApi::Claim(int day, DailyLoginRewardKind kind,
                                                                   CancellationToken token)
{
    const char* const name = kind == DailyLoginRewardKind::Ad ? "ad" : "free";
    return caller.CallAsync<DailyLoginClaimResult>(QStringLiteral("daily_login_claim"),
                                                   Json{{"day", day}, {"kind", name}}, std::move(token));
}

Task<Result<DailyLoginStatus>> DailyLoginService::GetStatusAsync(CancellationToken token)
{
    const int order = ++issued;
    const Result<DailyLoginStatus> reply = co_await api.GetStatus(std::move(token));
    if (reply.IsSuccess())
        Publish(reply.Value(), order);
    co_return reply;
}

Task<Result<DailyLoginClaimResult>> DailyLoginService::ClaimAsync(int day, DailyLoginRewardKind kind,
                                                                  CancellationToken token)
{
    const int order = ++issued;
    const Result<DailyLoginClaimResult> reply = co_await api.Claim(day, kind, std::move(token));
    // Some servers tell only what was granted.
    if (reply.IsSuccess() && reply.Value().Status)
        Publish(*reply.Value().Status, order);
    co_return reply;
}

void DailyLoginService::Publish(DailyLoginStatus status, int order)
{
    // A calendar that was asked for before a claim would offer the same present again.
    if (order < published)
        return;
    published = order;
    latest = std::move(status);
    const DailyLoginStatus told = *latest; // A listener may bring a newer one.
    StatusChanged.Raise(told);
}

void DailyLoginInstaller::InstallBindings(Container& container)
{
    container.Single<DailyLoginGameServerApi, RpcServices>().As<IDailyLoginApi>();
    container.Single<DailyLoginService, IDailyLoginApi>();
}
