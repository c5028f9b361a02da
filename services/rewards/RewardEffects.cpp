/*
 * Carries out what follows a claimed reward: holds and gains on header balances, currency reports
 * to analytics, and new fetches of what changed. Holds, their cancelling and gains share one
 * filter, so the same bucket leads them to the same wallet keys; reports and refreshes use the
 * unfiltered items. A bucket without a value has no effect.
 */
#include "services/rewards/RewardEffects.h"

#include "foundation/text/TextUtility.h"

std::vector<RewardItem> RewardEffects::Flying(const Bucket& bucket) const
{
    std::vector<RewardItem> flying = items.From(bucket);
    // Packs and lucky boxes carry no wallet key, so there is no balance to hold or raise for them.
    std::erase_if(flying, [this](const RewardItem& item) {
        return item.Kind != RewardItemKind::Currency ||
               (item.Currency == CurrencyKey::Stamina && !experiment.IsStaminaEnabled());
    });
    return flying;
}

void RewardEffects::BeginHolds(const Bucket& bucket)
{
    for (const RewardItem& item : Flying(bucket))
        gains.BeginHold(item.WalletKey);
}

void RewardEffects::CancelHolds(const Bucket& bucket)
{
    for (const RewardItem& item : Flying(bucket))
        gains.CancelHold(item.WalletKey);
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
    // Calling an empty std::function would throw, so without `sourceOf` the source is null.
    for (const RewardItem& item : Flying(bucket))
        gains.Play(item.WalletKey, item.Amount, sourceOf ? sourceOf(item.Currency) : nullptr);
}

void RewardEffects::ReportSources(const Bucket& bucket, const QString& itemType, const QString& itemId)
{
    // Not `Flying`: stamina hidden from the header is still reported.
    for (const RewardItem& item : items.From(bucket))
        if (item.Kind == RewardItemKind::Currency)
            resources.ReportSource(item.Currency, item.Amount, itemType, itemId);
}

Task<> RewardEffects::RefreshSourcesAsync(Bucket bucket, CancellationToken token)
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

    // Copied into the coroutine before the first wait, because the destructor cancels `life`. Each
    // check after a wait stops the coroutine before it reaches for members of a destroyed object.
    const CancellationToken alive = life.Token();
    if (hasCurrency)
        co_await wallet.RefreshAsync(token);
    alive.ThrowIfCancelled();
    if (hasPack)
        co_await packs.RefreshInventoryAsync(token);
    alive.ThrowIfCancelled();
    if (!hasBox)
        co_return;
    const Result<LuckyBoxService::Boxes> boxes = co_await luckyBoxes.RefreshAsync(token);
    alive.ThrowIfCancelled();
    if (!boxes.IsSuccess())
        logger.Error("[RewardEffects] Lucky Box list refresh failed (key=" + boxes.Error().Key +
                     ", msg=" + boxes.Error().DebugMessage + ")");
    // Waits for the box list to be asked first; a failed list is logged and the request still goes
    // out.
    autoOpen.Request();
}

void RewardsInstaller::InstallBindings(Container& container)
{
    container.Single<RewardItems>();
    container.Single<RewardBuckets>();
    container.Single<LuckyBoxArt>();
    // The types after `RewardEffects` follow the order of its constructor's parameters.
    container.Single<RewardEffects, ICurrencyGainEffect, ICurrencyResourceEventReporter, WalletService, PacksService,
                     LuckyBoxService, LuckyBoxAutoOpenQueue, EnergyStaminaExperiment, RewardItems, IRestLogger>();
}
