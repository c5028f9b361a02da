/*
 * Plays the daily login server with a calendar of seven days that stands still on the third. Two
 * arrays remember which free and advert presents are taken, and Claim marks one of them. Calendar
 * builds the whole status from these arrays on each call, so a claim shows at once and lasts as
 * long as the object.
 */
#pragma once

#include "engine/frames/FrameLoop.h"
#include "services/rewards/DailyLoginService.h"

#include <array>

/// A calendar without a server, for trying out a screen: the third of seven days.
class DailyLoginApiDummy : public IDailyLoginApi
{
public:
    static constexpr int CYCLE_LENGTH = 7;
    static constexpr int CURRENT_DAY = 3;

    Task<Result<DailyLoginStatus>> GetStatus(CancellationToken token) override
    {
        co_await FrameLoop::Current().Delay(0.3, token);
        co_return Result<DailyLoginStatus>::Ok(Calendar());
    }
    Task<Result<DailyLoginClaimResult>> Claim(int day, DailyLoginRewardKind kind, CancellationToken token) override
    {
        co_await FrameLoop::Current().Delay(0.3, token);
        // The day must be 1 to 7. Day 7 marks index 6; day 0 or 8 makes at() throw
        // std::out_of_range.
        const bool isForAdvert = kind == DailyLoginRewardKind::Ad;
        (isForAdvert ? claimedAd : claimedFree).at(std::size_t(day - 1)) = true;
        // Calendar() runs after the mark is set, so the returned status already shows this present
        // as claimed.
        co_return Result<DailyLoginClaimResult>::Ok({isForAdvert ? AdReward(day) : FreeReward(day), Calendar()});
    }

private:
    using Claimed = std::array<bool, CYCLE_LENGTH>;

    static RewardBucket FreeReward(int day)
    {
        const QString code = day == CYCLE_LENGTH ? "PKG_RWD_3" : "PKG_RWD_1";
        return {.Pack = code,
                .PackCount = 1,
                .PackImageUrl = "http://127.0.0.1:7350/images/shopProducts/" + code.toLower() + ".png"};
    }
    static RewardBucket AdReward(int day) { return {.Coin = day == CYCLE_LENGTH ? 15 : 5}; }

    DailyLoginStatus Calendar() const
    {
        const qint64 now = FrameLoop::Current().WallTimeMs() / 1000;
        DailyLoginStatus status;
        status.Visible = true;
        status.CycleNo = 1;
        status.CurrentDay = CURRENT_DAY;
        // Whole days since the Unix epoch: second 86399 gives 0 and second 86400 gives 1, so the
        // key changes at midnight UTC.
        status.DayKey = now / 86400;
        status.RefreshAt = now + 6 * 3600;
        for (int day = 1; day <= CYCLE_LENGTH; ++day)
        {
            // Besides naming the state, this sets HasClaimable, and it has to run for both
            // presents of each day for that flag to be right. A taken present is "claimed" on
            // whatever day; an untaken one is "claimable" up to day 3 and "locked" from day 4.
            const auto state = [&](const Claimed& claimed) {
                const bool isOpen = day <= CURRENT_DAY && !claimed[std::size_t(day - 1)];
                status.HasClaimable |= isOpen;
                return claimed[std::size_t(day - 1)] ? "claimed" : isOpen ? "claimable" : "locked";
            };
            status.Days.push_back({day, {FreeReward(day), state(claimedFree)}, {AdReward(day), state(claimedAd)}});
        }
        return status;
    }

    // Entries not listed are false. The first calendar thus offers the free present of day 3 and
    // the advert presents of days 2 and 3.
    Claimed claimedFree{true, true};
    Claimed claimedAd{true};
};
