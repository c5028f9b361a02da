#pragma once

#include "flows/paying/RewardedAdWatcher.h"
#include "flows/rewards/RewardEffects.h"
#include "services/rewards/DailyLoginService.h"

/// Takes the presents of the days. What was begun is carried through, also when its screen has gone: nobody watches an
/// advert for nothing.
class DailyLoginClaims
{
public:
    static inline const QString REWARD_SOURCE = QStringLiteral("daily_login");

    struct Services
    {
        DailyLoginService& logins;
        RewardedAdWatcher* adverts;
        PaidCalls& paid;
        RewardEffects& rewards;
        IRestLogger& logger;
    };
    explicit DailyLoginClaims(Services services) : services(services) {}
    ~DailyLoginClaims() { life.Cancel(); }
    CancellationToken Life() const { return life.Token(); }

    using Claim = RewardEffects::Claim<DailyLoginClaimResult>;
    /// Nothing when another payment is open, or when the advert was not watched to its end.
    Task<std::optional<Claim>> ClaimAsync(int day, DailyLoginRewardKind kind);

private:
    Task<bool> WatchAdAsync(int day);

    Services services;
    std::optional<int> watchedFor; // the day of a film whose claim has had no answer
    CancellationSource life;
};
