#pragma once

#include "services/analytics/RevenueReporters.h"
#include "services/economy/ICurrencyGainEffect.h"
#include "services/economy/WalletService.h"
#include "services/experiments/Experiments.h"
#include "services/luckybox/LuckyBoxService.h"
#include "services/packs/PacksService.h"
#include "services/rewards/RewardItems.h"

/// What happens after a claim: gains fly into the header, the analytics hear of them, and what the server changed is
/// fetched again. A screen plays the gains before it refreshes, or holds the balances until it plays them.
class RewardEffects
{
public:
    /// Where a currency is shown; null for none.
    using SourceOf = std::function<QQuickItem*(CurrencyKey)>;

    RewardEffects(ICurrencyGainEffect& gains, ICurrencyResourceEventReporter& resources, WalletService& wallet,
                  PacksService& packs, LuckyBoxService& luckyBoxes, LuckyBoxAutoOpenQueue& autoOpen,
                  EnergyStaminaExperiment& experiment, RewardItems& items, IRestLogger& logger)
        : gains(gains),
          resources(resources),
          wallet(wallet),
          packs(packs),
          luckyBoxes(luckyBoxes),
          autoOpen(autoOpen),
          experiment(experiment),
          items(items),
          logger(logger)
    {
    }
    ~RewardEffects() { life.Cancel(); }

    using Bucket = std::optional<RewardBucket>;
    void BeginHolds(const Bucket& bucket);
    void CancelHolds(const Bucket& bucket);
    /// The wallet keys of all that will fly.
    std::vector<QString> GainKeys(const Bucket& bucket) const;
    void PlayGains(const Bucket& bucket, const SourceOf& sourceOf = {});
    void ReportSources(const Bucket& bucket, const QString& itemType, const QString& itemId);
    Task<> RefreshSourcesAsync(Bucket bucket, CancellationToken token);

private:
    /// Only what the player's group of the experiment sees in the header.
    std::vector<RewardItem> Flying(const Bucket& bucket) const;

    ICurrencyGainEffect& gains;
    ICurrencyResourceEventReporter& resources;
    WalletService& wallet;
    PacksService& packs;
    LuckyBoxService& luckyBoxes;
    LuckyBoxAutoOpenQueue& autoOpen;
    EnergyStaminaExperiment& experiment;
    RewardItems& items;
    IRestLogger& logger;
    CancellationSource life;
};

struct RewardsInstaller
{
    static void InstallBindings(Container& container);
};
