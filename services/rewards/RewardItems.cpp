/*
 * Turns reward buckets into a flat list to show, adds two buckets, and picks a chest picture for a
 * lucky-box level. Listing drops empty amounts and merges repeated pack codes and box levels.
 * Adding therefore only has to join the lists, and leaves the merging to a later `From`.
 */
#include "services/rewards/RewardItems.h"

#include "engine/assets/AssetCatalog.h"

#include <algorithm>

namespace {
struct Packs
{
    std::vector<RewardItem> items;

    // One item per code, in order of first appearance: code "a" with counts 1 and 2 gives one item
    // with Amount 3.
    void Add(const RewardPack& pack)
    {
        if (pack.Count < 1 || pack.Code.isEmpty())
            return;
        auto item = std::ranges::find(items, pack.Code, &RewardItem::PackCode);
        // `insert` may move the vector's storage, so the iterator has to be taken from its result.
        // Amount starts at 0 and the count is added below, for new and known codes alike.
        if (item == items.end())
            item = items.insert(item, {.Kind = RewardItemKind::Pack, .PackCode = pack.Code});
        item->Amount += pack.Count;
        // The first picture that is not empty wins.
        if (item->PackImageUrl.isEmpty())
            item->PackImageUrl = pack.ImageUrl;
    }
};

// Puts the bucket's single pack ahead of its list, as one pack when no count is given.
std::vector<RewardPack> AllPacks(const RewardBucket& bucket)
{
    std::vector<RewardPack> packs;
    if (!bucket.Pack.isEmpty())
        packs.push_back({bucket.Pack, bucket.PackCount.value_or(1), bucket.PackImageUrl});
    packs.insert(packs.end(), bucket.Packs.begin(), bucket.Packs.end());
    return packs;
}
}

std::vector<RewardItem> RewardItems::From(const RewardBucket& bucket) const
{
    std::vector<RewardItem> items;
    // The order here is the order on screen.
    const std::pair<CurrencyKey, std::optional<qint64>> currencies[] = {
        {CurrencyKey::Coin, bucket.Coin},
        {CurrencyKey::Money, bucket.Money},
        {CurrencyKey::Token, bucket.Token},
        {CurrencyKey::Energy, bucket.Energy},
        {CurrencyKey::Stamina, bucket.StaminaPoint},
        {CurrencyKey::Health, bucket.HealthPoint},
    };
    for (const auto& [key, amount] : currencies)
        if (amount.value_or(0) > 0)
            items.push_back({.Currency = key, .WalletKey = CurrencyCatalog::KeyString(key), .Amount = *amount});

    // A pack may come as a picture alone.
    if (bucket.Pack.isEmpty() && !bucket.PackImageUrl.isEmpty() && bucket.PackCount.value_or(1) > 0)
        items.push_back({.Kind = RewardItemKind::Pack,
                         .Amount = bucket.PackCount.value_or(1),
                         .PackImageUrl = bucket.PackImageUrl});
    Packs packs;
    // The picture without a code was added above, since `Add` refuses an empty code.
    for (const RewardPack& pack : AllPacks(bucket))
        packs.Add(pack);
    items.insert(items.end(), packs.items.begin(), packs.items.end());

    std::vector<RewardItem> boxes;
    for (const RewardLuckyBox& box : bucket.LuckyBoxes)
    {
        if (box.Level < 1 || box.Count < 1)
            continue;
        // Boxes keep the order of first appearance, not of level: level 2 once, level 1 three
        // times, level 2 twice gives level 2 with 3, then level 1 with 3.
        auto item = std::ranges::find(boxes, box.Level, &RewardItem::LuckyBoxLevel);
        if (item == boxes.end())
            item = boxes.insert(item, {.Kind = RewardItemKind::LuckyBox, .LuckyBoxLevel = box.Level});
        item->Amount += box.Count;
    }
    items.insert(items.end(), boxes.begin(), boxes.end());
    return items;
}

std::optional<qint64> RewardBuckets::Sum(std::optional<qint64> a, std::optional<qint64> b)
{
    // Two missing amounts stay missing instead of becoming 0; a missing one and 5 give 5.
    if (!a && !b)
        return {};
    return a.value_or(0) + b.value_or(0);
}

std::optional<RewardBucket> RewardBuckets::Combine(const std::optional<RewardBucket>& first,
                                                   const std::optional<RewardBucket>& second) const
{
    if (!first)
        return second;
    if (!second)
        return first;
    RewardBucket sum;
    // All members named here must have the same type, or the list does not compile.
    for (const auto amount : {&RewardBucket::Coin, &RewardBucket::Money, &RewardBucket::Token, &RewardBucket::Energy,
                              &RewardBucket::StaminaPoint, &RewardBucket::HealthPoint})
        sum.*amount = Sum((*first).*amount, (*second).*amount);
    // A single pack moves into the list, so the sum's own `Pack` stays empty and is not counted
    // twice.
    sum.Packs = AllPacks(*first);
    const std::vector<RewardPack> others = AllPacks(*second);
    sum.Packs.insert(sum.Packs.end(), others.begin(), others.end());
    sum.LuckyBoxes = first->LuckyBoxes;
    sum.LuckyBoxes.insert(sum.LuckyBoxes.end(), second->LuckyBoxes.begin(), second->LuckyBoxes.end());
    return sum;
}

LuckyBoxArt::LuckyBoxArt()
{
    if (const std::optional<Json> data = AssetCatalog::LoadData(QStringLiteral("LuckyBoxArt")))
        chests = data->at("chests").get<std::vector<QString>>();
}

QString LuckyBoxArt::ChestFor(int level) const
{
    // Must come before the clamp, whose upper bound would otherwise be 0 and lie below its lower
    // one. With three chests, level 7 takes index 2 and level 0 takes index 0.
    if (chests.empty())
        return {};
    return chests[std::size_t(std::clamp(level, 1, int(chests.size())) - 1)];
}

void RewardsInstaller::InstallBindings(Container& container)
{
    container.Single<RewardItems>();
    container.Single<RewardBuckets>();
    container.Single<LuckyBoxArt>();
}
