/*
 * Claims a day's reward under one payment turn, with an advert first for the ad kind, and leaves
 * reporting and refreshing to RewardEffects.
 */
#include "flows/rewards/DailyLoginClaims.h"

Task<std::optional<DailyLoginClaims::Claim>> DailyLoginClaims::ClaimAsync(int day, DailyLoginRewardKind kind)
{
    // Held until the coroutine ends, through the advert and the claim alike.
    const std::optional<PaymentTurn> turn = services.paid.TryBegin({Fact::Wallet, Fact::Packs, Fact::LuckyBoxes});
    if (!turn)
        co_return std::nullopt; // Two taps are one.
    const bool isForAdvert = kind == DailyLoginRewardKind::Ad;
    if (isForAdvert && !co_await WatchAdAsync(day))
        co_return std::nullopt;
    const Task<Result<DailyLoginClaimResult>> claim = services.logins.ClaimAsync(day, kind, {});
    const std::function<RewardEffects::Bucket(const DailyLoginClaimResult&)> granted = &DailyLoginClaimResult::Granted;
    const QString itemId = QStringLiteral("day_%1_%2").arg(day).arg(isForAdvert ? "ad" : "free");
    const Claim claimed = co_await services.rewards.ClaimAsync(claim, granted, REWARD_SOURCE, itemId);
    // After a network error the day stays remembered, so that a second try for day 3 goes straight
    // to the claim.
    if (isForAdvert && !claimed.reply.Error().IsNetwork())
        watchedFor.reset();
    co_return claimed;
}

Task<bool> DailyLoginClaims::WatchAdAsync(int day)
{
    // An empty watchedFor equals no day, and a film for day 3 does not serve day 4.
    if (watchedFor == day)
        co_return true;
    const bool isWatched = services.adverts && co_await services.adverts->WatchAsync(DefaultAdUnitType::DailyLogin, {});
    if (isWatched)
        watchedFor = day;
    else
        services.logger.Info(QStringLiteral("[DailyLoginPopup] Ad not completed; claim skipped"));
    co_return isWatched;
}
