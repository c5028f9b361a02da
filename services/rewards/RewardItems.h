#pragma once

#include "engine/container/Container.h"
#include "services/currency/Currency.h"
#include "services/currency/RewardBucket.h"

enum class RewardItemKind
{
    Currency = 0,
    Pack = 1,
    LuckyBox = 2,
};

/// One thing to show of a reward.
struct RewardItem
{
    RewardItemKind Kind = RewardItemKind::Currency;
    CurrencyKey Currency = CurrencyKey::Coin;
    QString WalletKey; // of a currency: "coin"
    qint64 Amount = 0;
    QString PackCode;
    QString PackImageUrl;
    int LuckyBoxLevel = 0;
    friend bool operator==(const RewardItem&, const RewardItem&) = default;
};

/// What a reward shows: currencies, then packs, then lucky boxes, without repetitions and without what counts nothing.
class RewardItems
{
public:
    std::vector<RewardItem> From(const RewardBucket& bucket) const;
    std::vector<RewardItem> From(const std::optional<RewardBucket>& bucket) const
    {
        return bucket ? From(*bucket) : std::vector<RewardItem>();
    }
};

/// Adds two rewards.
class RewardBuckets
{
public:
    std::optional<RewardBucket> Combine(const std::optional<RewardBucket>& first,
                                        const std::optional<RewardBucket>& second) const;
    static std::optional<qint64> Sum(std::optional<qint64> a, std::optional<qint64> b);
};

/// The chest of each lucky-box level, from the data asset "LuckyBoxArt".
class LuckyBoxArt
{
public:
    LuckyBoxArt();
    explicit LuckyBoxArt(std::vector<QString> chests) : chests(std::move(chests)) {}
    /// The nearest one for a level that has none.
    QString ChestFor(int level) const;

private:
    std::vector<QString> chests; // the first for level 1
};

struct RewardsInstaller
{
    static void InstallBindings(Container& container);
};
