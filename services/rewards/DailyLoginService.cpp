/*
 * Fetches the login calendar, claims its presents and passes each accepted calendar to the
 * listeners. Status requests and claims draw their order numbers from the same counter before they
 * wait, and both hand their calendars to Publish. Publish drops one that is out of date, stores
 * the others and raises StatusChanged. The caller gets its own reply in either case.
 */
#include "services/rewards/DailyLoginService.h"

#include "engine/container/Wire.h"

// The words are compared with regard to case, so "Claimed" would come out as Locked.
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

// The cancellation token has no name and goes no further: a caller that cancels does not reach a
// claim through it.
Task<Result<DailyLoginClaimResult>> DailyLoginGameServerApi::Claim(int day, DailyLoginRewardKind kind,
                                                                   CancellationToken)
{
    const char* const name = kind == DailyLoginRewardKind::Ad ? "ad" : "free";
    return paid.AskAsync<DailyLoginClaimResult>(caller, QStringLiteral("daily_login_claim"),
                                                {{"day", day}, {"kind", name}});
}

Task<Result<DailyLoginStatus>> DailyLoginService::GetStatusAsync(CancellationToken token)
{
    const int order = calendars.Ask();
    const Result<DailyLoginStatus> reply = co_await api.GetStatus(std::move(token));
    // A failure leaves the last calendar in place and marks it as outdated, which is how it comes
    // to be asked for again.
    if (reply.IsSuccess())
        Publish(reply.Value(), order);
    else
        facts.Outdate({Fact::Calendar}, true);
    co_return reply;
}

Task<Result<DailyLoginClaimResult>> DailyLoginService::ClaimAsync(int day, DailyLoginRewardKind kind,
                                                                  CancellationToken token)
{
    // Taken before the wait, so that a status request made earlier but answered later counts as
    // older than this claim.
    const int order = calendars.Ask();
    const Result<DailyLoginClaimResult> reply = co_await api.Claim(day, kind, std::move(token));
    // Some servers tell only what was granted.
    if (reply.IsSuccess() && reply.Value().Status)
        Publish(*reply.Value().Status, order);
    co_return reply;
}

void DailyLoginService::Publish(DailyLoginStatus status, int order)
{
    // A calendar that was asked for before a claim would offer the same present again.
    if (!calendars.Take(order))
        return;
    latest = std::move(status);
    const DailyLoginStatus told = *latest; // A listener may bring a newer one.
    StatusChanged.Raise(told);
}

void DailyLoginInstaller::InstallBindings(Container& container)
{
    container.Single<DailyLoginGameServerApi>(&Wire<DailyLoginGameServerApi>).As<IDailyLoginApi>();
    container.Single<DailyLoginService>(&Wire<DailyLoginService>);
}
