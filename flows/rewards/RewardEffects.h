#pragma once

#include "flows/paying/ICurrencyGainEffect.h"
#include "server/payments/FreshFacts.h"
#include "services/analytics/RevenueReporters.h"
#include "services/experiments/Experiments.h"
#include "services/luckybox/LuckyBoxService.h"
#include "services/rewards/RewardItems.h"

/// What happens after a claim: gains fly into the header, the analytics hear of them, and what the server changed is
/// fetched again.
class RewardEffects
{
public:
    /// Where a currency is shown; null for none.
    using SourceOf = std::function<QQuickItem*(CurrencyKey)>;

    RewardEffects(ICurrencyGainEffect& gains, ICurrencyResourceEventReporter& resources, FreshFacts& facts,
                  LuckyBoxAutoOpenQueue& autoOpen, EnergyStaminaExperiment& experiment, RewardItems& items,
                  IRestLogger& logger)
        : gains(gains),
          resources(resources),
          facts(facts),
          autoOpen(autoOpen),
          experiment(experiment),
          items(items),
          logger(logger)
    {
    }
    ~RewardEffects() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    using Bucket = std::optional<RewardBucket>;
    /// For who shows the gains later than the claim is answered: all balances of the reward in one hold.
    [[nodiscard]] BalanceHold BeginHolds(const Bucket& bucket);
    /// The wallet keys of all that will fly.
    std::vector<QString> GainKeys(const Bucket& bucket) const;
    void PlayGains(const Bucket& bucket, const SourceOf& sourceOf = {});
    void ReportSources(const Bucket& bucket, const QString& itemType, const QString& itemId);
    /// Lucky boxes then open by themselves.
    Task<> RefreshSourcesAsync(Bucket bucket);

    /// A claim's answer, and the end of the refresh that follows it.
    template <class Reply>
    struct Claim
    {
        Result<Reply> reply;
        Task<> refreshed;
    };
    /// Follows a claim to its end, also when its screen has gone: the reward that `rewardOf` finds in the answer is
    /// reported, and what it changed comes. All that is left for the screen is to play the gains.
    template <class Reply>
    Task<Claim<Reply>> ClaimAsync(Task<Result<Reply>> claim, std::function<Bucket(const Reply&)> rewardOf,
                                  QString itemType, QString itemId)
    {
        const Result<Reply> reply = co_await claim;
        if (!reply.IsSuccess())
            co_return Claim<Reply>{reply, Done()};
        const Bucket reward = rewardOf(reply.Value());
        ReportSources(reward, itemType, itemId);
        co_return Claim<Reply>{reply, RefreshSourcesAsync(reward)};
    }
    /// The same when the reward was known before.
    template <class Reply>
    Task<Result<Reply>> ClaimAsync(Task<Result<Reply>> claim, Bucket reward, QString itemType, QString itemId)
    {
        const std::function<Bucket(const Reply&)> known = [reward](const Reply&) { return reward; };
        const Claim<Reply> claimed = co_await ClaimAsync<Reply>(claim, known, itemType, itemId);
        co_return claimed.reply;
    }

private:
    /// Only what the player's group of the experiment sees in the header.
    std::vector<RewardItem> Flying(const Bucket& bucket) const;

    ICurrencyGainEffect& gains;
    ICurrencyResourceEventReporter& resources;
    FreshFacts& facts;
    LuckyBoxAutoOpenQueue& autoOpen;
    EnergyStaminaExperiment& experiment;
    RewardItems& items;
    IRestLogger& logger;
    CancellationSource life;
};
