/*
 * Serves unique attributes from a fixed list in memory and hands them to callbacks. The dummy
 * waits a moment, as a server would, then looks ids up in Catalogue. The service knows only the
 * interface: it starts a request and passes the resulting task to Deliver, together with the
 * callback, the caller's token and its own life token.
 */
#include "services/cards/UniqueAttributes.h"

#include "engine/frames/FrameLoop.h"
#include "services/cards/Delivery.h"

#include <stdexcept>

namespace {
constexpr double answerSeconds = 0.2;

// Stores the meta as JSON text, the form in which ParseMeta<TrainingMeta> reads it back.
UniqueAttributeModel Training(int id, const TrainingMeta& meta)
{
    return {id, QStringLiteral("Training"), QString::fromUtf8(WriteJson(Json(meta)))};
}

const std::vector<UniqueAttributeModel>& Catalogue()
{
    // Built on the first call and shared afterwards. Each list has MaxLevel entries and ends in 0,
    // as the last level leads to no further one: with MaxLevel 3, XpPerLevel is 100, 300, 0.
    // Adding a level means lengthening all five lists.
    static const std::vector<UniqueAttributeModel> catalogue{
        Training(1, {.MaxLevel = 5,
                     .XpPerLevel = {50, 100, 200, 500, 0},
                     .UpgradePricePerLevel = {10000, 15000, 20000, 30000, 0},
                     .XpBoostCostPerLevel = {.Coins = {50, 100, 150, 200, 0}, .Gems = {10, 20, 30, 40, 0}},
                     .DurationPerLevel = {30, 60, 120, 300, 0}}),
        Training(2, {.MaxLevel = 3,
                     .XpPerLevel = {100, 300, 0},
                     .UpgradePricePerLevel = {8000, 12000, 0},
                     .XpBoostCostPerLevel = {.Coins = {30, 60, 0}, .Gems = {8, 15, 0}},
                     .DurationPerLevel = {20, 45, 0}}),
        Training(3, {.MaxLevel = 4,
                     .XpPerLevel = {75, 200, 450, 0},
                     .UpgradePricePerLevel = {12000, 18000, 25000, 0},
                     .XpBoostCostPerLevel = {.Coins = {40, 80, 120, 0}, .Gems = {12, 25, 35, 0}},
                     .DurationPerLevel = {25, 50, 90, 0}}),
    };
    return catalogue;
}
}

Task<UniqueAttributeModel> UniqueAttributeApiDummy::GetUniqueAttribute(int id, CancellationToken token)
{
    co_await FrameLoop::Current().Delay(answerSeconds, token);
    const auto found = std::ranges::find(Catalogue(), id, &UniqueAttributeModel::Id);
    // The exception reaches whoever awaits the task, so a single unknown id is an error, not an
    // empty model.
    if (found == Catalogue().end())
        throw std::out_of_range("UniqueAttribute " + std::to_string(id) + " not found");
    co_return *found;
}

Task<std::vector<UniqueAttributeModel>> UniqueAttributeApiDummy::ListUniqueAttributes(std::vector<int> ids,
                                                                                      CancellationToken token)
{
    co_await FrameLoop::Current().Delay(answerSeconds, token);
    std::vector<UniqueAttributeModel> found;
    // The result follows the order of `ids`, not of the catalogue, and repeats duplicates: 3, 9, 3
    // gives attribute 3 twice and nothing for 9.
    for (const int id : ids)
        std::ranges::copy_if(Catalogue(), std::back_inserter(found),
                             [id](const auto& model) { return model.Id == id; });
    co_return found;
}

void UniqueAttributeService::BindUniqueAttribute(int id, OnAttribute onReady, CancellationToken token)
{
    // Without a callback no request is made. The token serves both the request and the delivery,
    // so it is copied, not moved.
    if (onReady)
        Forget(Deliver(api.GetUniqueAttribute(id, token), std::move(onReady), token, life.Token(), logger,
                       QStringLiteral("Failed to fetch unique attribute")));
}

void UniqueAttributeService::BindUniqueAttributes(std::vector<int> ids, OnAttributes onReady, CancellationToken token)
{
    if (onReady)
        Forget(Deliver(api.ListUniqueAttributes(std::move(ids), token), std::move(onReady), token, life.Token(), logger,
                       QStringLiteral("Failed to fetch unique attributes")));
}
