/*
 * Turns a reward bucket into its after-effects: gains in the header, analytics and refreshed
 * facts. BeginHolds, GainKeys and PlayGains all go through Flying, so for the same bucket the
 * balances held are the ones that later move. ReportSources and RefreshSourcesAsync read the whole
 * bucket instead, since a reward counts whether or not the header shows it.
 */
#include "flows/rewards/RewardEffects.h"

#include "foundation/text/TextUtility.h"

std::vector<RewardItem> RewardEffects::Flying(const Bucket& bucket) const
{
    std::vector<RewardItem> flying = items.From(bucket);
    std::erase_if(flying, [this](const RewardItem& item) {
        return item.Kind != RewardItemKind::Currency ||
               (item.Currency == CurrencyKey::Stamina && !experiment.IsStaminaEnabled());
    });
    return flying;
}

BalanceHold RewardEffects::BeginHolds(const Bucket& bucket)
{
    const auto holds = std::make_shared<std::vector<BalanceHold>>();
    for (const RewardItem& item : Flying(bucket))
        holds->push_back(gains.BeginHold(item.WalletKey));
    return BalanceHold(holds);
}

std::vector<QString> RewardEffects::GainKeys(const Bucket& bucket) const
{
    std::vector<QString> keys;
    for (const RewardItem& item : Flying(bucket))
        keys.push_back(item.WalletKey);
    return keys;
}

void RewardEffects::PlayGains(const Bucket& bucket, const SourceOf& sourceOf)
{
    for (const RewardItem& item : Flying(bucket))
        gains.Play(item.WalletKey, item.Amount, sourceOf ? sourceOf(item.Currency) : nullptr);
}

void RewardEffects::ReportSources(const Bucket& bucket, const QString& itemType, const QString& itemId)
{
    // Stamina is reported here even when the experiment keeps it out of Flying.
    for (const RewardItem& item : items.From(bucket))
        if (item.Kind == RewardItemKind::Currency)
            resources.ReportSource(item.Currency, item.Amount, itemType, itemId);
}

// The bucket comes by value, because the coroutine may still run when the caller's own is gone.
Task<> RewardEffects::RefreshSourcesAsync(Bucket bucket)
{
    const std::vector<RewardItem> all = items.From(bucket);
    if (all.empty())
        co_return;
    const auto has = [&all](RewardItemKind kind) { return std::ranges::count(all, kind, &RewardItem::Kind) > 0; };
    const bool hasCurrency = has(RewardItemKind::Currency);
    const bool hasPack = has(RewardItemKind::Pack);
    const bool hasBox = has(RewardItemKind::LuckyBox);
    logger.Info(QStringLiteral("[RewardEffects] Refreshing after a reward (wallet=%1, packs=%2, luckyBoxes=%3)")
                    .arg(TrueOrFalse(hasCurrency), TrueOrFalse(hasPack), TrueOrFalse(hasBox)));
    // A currency and a pack give Wallet and Packs in one refresh, and LuckyBoxes is left alone.
    Facts changed;
    if (hasCurrency)
        changed.insert(Fact::Wallet);
    if (hasPack)
        changed.insert(Fact::Packs);
    if (hasBox)
        changed.insert(Fact::LuckyBoxes);

    co_await facts.RefreshAsync(changed);
    if (!hasBox)
        co_return;
    // A failed refresh is only logged. The opening is requested all the same, but after the wait,
    // so that it meets the new list when there is one.
    if (!facts.AreFresh({Fact::LuckyBoxes}))
        logger.Error(QStringLiteral("[RewardEffects] Lucky Box list refresh failed"));
    autoOpen.Request();
}
