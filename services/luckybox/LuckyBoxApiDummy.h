#pragma once

#include "engine/frames/FrameLoop.h"
#include "services/luckybox/LuckyBoxService.h"

#include <map>

/// Three boxes without a server, for trying out their page.
class LuckyBoxApiDummy : public ILuckyBoxApi
{
public:
    LuckyBoxApiDummy()
    {
        Add({2, 2, 3, 4, 5}, {.Money = 300});
        Add({1, 1, 1, 2, 3}, {.Coin = 30, .Packs = {{.Code = "PKG_RWD_1", .Count = 1}}});
        Add({1, 1, 1, 2, 3}, {.Coin = 30, .Money = 300, .Token = 5, .Energy = 2, .StaminaPoint = 1, .HealthPoint = 1});
    }

    Task<Result<LuckyBoxList>> List(CancellationToken token) override
    {
        co_await FrameLoop::Current().Delay(0.3, token);
        co_return Result<LuckyBoxList>::Ok({unopened});
    }
    Task<Result<LuckyBoxClaimResult>> Claim(qint64 boxId, CancellationToken token) override
    {
        co_await FrameLoop::Current().Delay(0.3, token);
        if (const auto known = claimed.find(boxId); known != claimed.end())
            co_return Result<LuckyBoxClaimResult>::Ok({boxId, known->second, true});
        const auto box = std::ranges::find(unopened, boxId, &LuckyBoxModel::Id);
        if (box == unopened.end())
            co_return Result<LuckyBoxClaimResult>::Fail(GameServerError(
                LuckyBoxService::NOT_FOUND, "NOT_FOUND", QStringLiteral("Lucky box %1 not found.").arg(boxId)));
        const std::optional<RewardBucket> reward = claimed[boxId] = box->Reward;
        unopened.erase(box);
        co_return Result<LuckyBoxClaimResult>::Ok({boxId, reward, false});
    }

private:
    void Add(std::vector<int> levels, RewardBucket reward)
    {
        constexpr qint64 hourMs = 3'600'000;
        const qint64 id = qint64(unopened.size()) + 1;
        const int last = levels.back();
        unopened.push_back(
            {id, 1, last, std::move(levels), std::move(reward), FrameLoop::Current().WallTimeMs() - hourMs + id});
    }

    std::vector<LuckyBoxModel> unopened;
    std::map<qint64, std::optional<RewardBucket>> claimed;
};
