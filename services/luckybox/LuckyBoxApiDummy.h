/*
 * Answers the lucky box calls from memory, after a short delay on the frame loop. The constructor
 * fills the unopened list. A claim moves a box from there to the claimed map, which remembers its
 * reward, so a later List no longer shows it and a second claim gets the same reward, with the
 * last flag set to true.
 */
#pragma once

#include "engine/frames/FrameLoop.h"
#include "services/luckybox/LuckyBoxService.h"

#include <map>

/// Three chests without a server, for trying out a screen.
class LuckyBoxApiDummy : public ILuckyBoxApi
{
public:
    static constexpr double REPLY_SECONDS = 0.3;

    LuckyBoxApiDummy()
    {
        constexpr qint64 hourMs = 3600 * 1000;
        const std::pair<std::vector<int>, RewardBucket> boxes[] = {
            {{2, 2, 3, 4, 5}, {.Money = 300}},
            {{1, 1, 1, 2, 3}, {.Coin = 30, .Pack = "PKG_RWD_1", .PackCount = 1}},
            {{1, 1, 1, 2, 3},
             {.Coin = 30, .Money = 300, .Token = 5, .Energy = 2, .StaminaPoint = 1, .HealthPoint = 1}}};
        for (const auto& [taps, reward] : boxes)
        {
            const qint64 id = qint64(unopened.size()) + 1;
            // The ids run 1, 2, 3 as the list grows. The last entry of the taps is also passed by
            // itself, 5 for the first box, and adding the id to the time sets the boxes about a
            // millisecond apart.
            unopened.push_back({id, 1, taps.back(), taps, reward, FrameLoop::Current().WallTimeMs() - hourMs + id});
        }
    }
    Task<Result<LuckyBoxList>> List(CancellationToken token) override
    {
        co_await FrameLoop::Current().Delay(REPLY_SECONDS, token);
        co_return Result<LuckyBoxList>::Ok({unopened});
    }
    Task<Result<LuckyBoxClaimResult>> Claim(qint64 boxId, CancellationToken token) override
    {
        co_await FrameLoop::Current().Delay(REPLY_SECONDS, token);
        if (const auto known = claimed.find(boxId); known != claimed.end())
            co_return Result<LuckyBoxClaimResult>::Ok({boxId, known->second, true});
        const auto box = std::ranges::find(unopened, boxId, &LuckyBoxModel::Id);
        if (box == unopened.end())
            co_return Result<LuckyBoxClaimResult>::Fail(GameServerError(
                LuckyBoxService::NOT_FOUND, "NOT_FOUND", QStringLiteral("Lucky box %1 not found.").arg(boxId)));
        // The reward is copied out before the erase, which invalidates box.
        const std::optional<RewardBucket> reward = claimed[boxId] = box->Reward;
        unopened.erase(box);
        co_return Result<LuckyBoxClaimResult>::Ok({boxId, reward, false});
    }

private:
    LuckyBoxService::Boxes unopened;
    std::map<qint64, std::optional<RewardBucket>> claimed;
};
