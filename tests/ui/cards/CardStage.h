/*
 * Opens the popup of a player's card on the market stage, with the stage itself playing the server
 * for his condition, his level and the experiment group. Requests that go through Answer are noted
 * in `calls` and can be made to fail, to get lost or to wait, while `condition` and `level` hold
 * what the server knows. A test sets these fields, builds a man with Man, shows him with Open and
 * moves between tabs with Choose. What the popup tells its owner is gathered in `reports`.
 */
#pragma once

#include "services/cards/CardTiers.h"
#include "services/experiments/Experiments.h"
#include "tests/support/FakePictures.h"
#include "tests/support/MarketStage.h"
#include "tests/support/SomeCards.h"
#include "tests/support/TierBanners.h"
#include "ui/cards/detail/PlayerCardDetailPopup.h"

/// A card's popup over a server that keeps his condition and his level.
class CardStage : public MarketStage, public IPlayerConditionApi, public IProgressionApi, public IExperimentsApi
{
public:
    CardStage()
    {
        // The group is read at this moment, so a test that changes `group` has to fetch again.
        Forget(experiments.FetchAsync({}));
        Forget(bannerAssets.EnsureLoadedAsync({}));
        Container& c = world.container;
        // Ties the conditions to their fact, so that outdating the fact has them loaded again.
        fresh.facts.Keep(Fact::Conditions, conditions, &PlayerConditionService::RefreshAsync);
        c.Instance(conditions);
        c.Instance<IProgressionApi>(*this);
        c.Instance(rules);
        c.Instance(pricing);
        c.Instance(catalog);
        c.Instance(affinity);
        c.Instance(bannerAssets);
        c.Instance(energyStamina);
        c.Instance(watcher);
        c.Instance(world.pages);
        c.Instance(world.popups);
        c.Instance(world.sounds);
        c.Instance(errorSound);
        c.Instance<ICurrencyVisibility>(world.currencies);
        c.Instance<ICurrencyHeaderForeground>(world.headerForeground);
        c.Instance<IInsufficientCurrencyPrompt>(witness);
        c.Instance<ICurrencyResourceEventReporter>(witness);
        c.Instance<IAudioService>(world.audio);
        server.balances = {
            .Coin = 100, .Money = 500, .Token = 60, .Energy = EnergyState{1, 6}, .Stamina = 8, .Health = 12};
        Forget(wallet.RefreshAsync({}));
        Pass(0.1);
        // Loading the wallet for the set-up is forgotten, so tests find just the calls that they
        // cause themselves.
        server.calls.clear();
    }

    Task<Result<PlayerConditionState>> GetCondition(int id, CancellationToken) override
    {
        return Answer<PlayerConditionState>(QStringLiteral("condition %1").arg(id), [this] { return condition; });
    }
    Task<Result<PlayerConditionState>> Recover(ConditionRecoverRequest request, CancellationToken) override
    {
        // The line reads as man, steps, healing and source: "recover 7 4 0" is four steps for man
        // 7, and "recover 7 0+heal 1" heals him without any rest.
        const QString call = QStringLiteral("recover %1 %2%3 %4")
                                 .arg(request.InstanceId)
                                 .arg(request.StaminaSteps)
                                 .arg(request.HealInjury ? "+heal" : "")
                                 .arg(int(request.Source));
        return Answer<PlayerConditionState>(call, [this, request] {
            // A step is worth 20 and the rest is cut off at the maximum: 35 and four steps would
            // make 115, so he gets 100.
            condition.Stamina = std::min(condition.MaxStamina, condition.Stamina + 20 * request.StaminaSteps);
            if (request.HealInjury)
                condition.InjuryLevel = PlayerInjuryLevel::None;
            return condition;
        });
    }
    Task<Result<PlayerConditionState>> RenewContract(ContractRenewRequest request, CancellationToken) override
    {
        const QString call =
            QStringLiteral("renew %1 %2 %3").arg(request.InstanceId).arg(request.Steps).arg(int(request.Source));
        return Answer<PlayerConditionState>(call, [this, request] {
            // A step is three matches, so 8 and two steps make 14. No cap is applied here; the
            // popup is expected to stop earlier.
            condition.ContractMatchesRemaining += 3 * request.Steps;
            return condition;
        });
    }
    Task<Result<std::vector<PlayerConditionState>>> GetSquad(CancellationToken) override
    {
        std::vector<PlayerConditionState> squad;
        // Both men share one condition. This answer bypasses Answer, so it is neither noted nor
        // delayed and leaves a pending `error` for the next request.
        for (const int id : {7, 8})
        {
            squad.push_back(condition);
            squad.back().InstanceId = id;
        }
        return Done(Result<std::vector<PlayerConditionState>>::Ok(squad));
    }
    Task<Result<ProgressionState>> GetState(int id, CancellationToken) override
    {
        // Unlike `error`, this one is not used up, and a load refused by it does not appear in
        // `calls`.
        if (levelError)
            return Done(Result<ProgressionState>::Fail(*levelError));
        return Answer<ProgressionState>(QStringLiteral("level %1").arg(id), [this] { return level; });
    }
    Task<Result<ProgressionState>> AddXp(int id, int tokens, CancellationToken) override
    {
        return Answer<ProgressionState>(QStringLiteral("train %1 %2").arg(id).arg(tokens), [this, tokens] {
            // One token is one point, so 20 points and 10 tokens make 30.
            level.Xp += tokens;
            return level;
        });
    }
    Task<Result<ProgressionState>> RankUp(int id, CancellationToken) override
    {
        return Answer<ProgressionState>(QStringLiteral("raise %1").arg(id), [this] {
            // Points beyond the threshold are kept: 120 of 113 leaves 7. The threshold and the
            // cost stay as they are until the last rank, where both become empty.
            level.Xp -= level.NextXpThreshold.value_or(0);
            ++level.Rank;
            ++level.EffectiveOverall;
            if (level.IsMaxRank())
                level.NextXpThreshold = level.NextRankCost = {};
            return level;
        });
    }
    Task<Result<ExperimentAssignments>> GetAssignments(CancellationToken) override
    {
        return Done(Result<ExperimentAssignments>::Ok(
            {ExperimentAssignments::Map{{ExperimentKeys::ENERGY_VS_STAMINA, group}}}));
    }

    /// A starter of the first eleven who tells what is reported of him.
    PlayerCardDetailPopupBuilder Man(int instanceId, int card = 6)
    {
        // Makes a callback that notes its name and the man's id, such as "progress 7", and is done
        // at once.
        const auto told = [this](const char* what) {
            return [this, what](int id) {
                reports << QStringLiteral("%1 %2").arg(what).arg(id);
                return Done();
            };
        };
        auto known = std::make_shared<PlayerCardModel>(*SomeCard(card));
        known->AgeAtRelease = 27;
        // Matches the ids of TierBanners, which start at 1, as long as the tiers count from 0 in
        // the same order.
        known->BannerAssetId = 1 + int(CardTiers::Of(known->BaseOverall));
        known->FlagUrl = ":/flags/ir.svg";
        known->ClubLogoUrl = ":/club/logos/3.svg";
        known->LeagueSmallLogoUrl = ":/icons/laurel.svg";
        PlayerCardDetailPopupBuilder builder;
        builder.SetCard(known)
            .SetInstanceId(instanceId)
            .SetIsInXI(true)
            .SetCurrentPosition(known->PreferredPositions().front())
            .SetStats(PlayerStats{1138, 24, 11, 52, 412, 7})
            .SetOnConditionChangedAsync(told("condition"))
            .SetOnCardProgressChangedAsync(told("progress"))
            .SetOnCardBecameReadyToUpgradeAsync(told("ready"))
            .SetOnCardUpgradedAsync(told("upgraded"));
        return builder;
    }
    PlayerCardDetailPopupView* Open(PlayerCardDetailPopupBuilder builder)
    {
        // The task of the popup is not awaited, since it is still open when the test goes on; the
        // pause lets it appear.
        Forget(world.popups.ShowAsync(builder.Build()));
        Pass(0.7);
        return Find<PlayerCardDetailPopupView>();
    }
    void Choose(const PlayerCardDetailPopupView* view, PlayerCardDetailTab tab)
    {
        // Tapping the tab that is already open counts too: tests use it to have the tab load again
        // after they have changed the server's state.
        for (const PlayerCardDetailTabEntry* entry : view->tabBar->Entries())
            if (entry->Tab() == tab)
                Tap(entry);
        Pass(0.5);
    }
    static bool HasBadge(const PlayerCardDetailPopupView* view, PlayerCardDetailTab tab)
    {
        // The icon is looked up by name, so the property of the template must keep the name
        // "badgeIcon".
        for (const PlayerCardDetailTabEntry* entry : view->tabBar->Entries())
            if (entry->Tab() == tab)
                return entry->property("badgeIcon").value<VisualElement*>()->IsActive();
        return false;
    }
    // Empties the list as it hands it over, so the next check sees only newer lines.
    QStringList Take(QStringList& lines) { return std::exchange(lines, {}); }

    PlayerConditionState condition{.Stamina = 100, .MaxStamina = 100, .ContractMatchesRemaining = 38};
    ProgressionState level{.Tier = "gold",
                           .Xp = 20,
                           .Rank = 2,
                           .MaxRank = 5,
                           .NextXpThreshold = 68,
                           .NextRankCost = 300,
                           .EffectiveOverall = 85};
    QString group = ExperimentVariants::TREATMENT_A; // Players tire.
    QStringList calls;                               // what this card's server was asked
    QStringList reports;
    // Refuses a single request: the next Answer takes it away.
    std::optional<GameServerError> error;
    std::optional<GameServerError> levelError; // as long as it stands there
    bool isLost = false;                       // The server has done what ends with that error.
    /// Answers wait for it.
    std::optional<CompletionSource<>> held;

    FakePictures pictures{true};
    // The order of these members counts where one is built from another: `energyStamina` needs
    // `experiments`, and `bannerAssets` needs `banners` and `preferences`.
    PlayerConditionService conditions{*this, fresh.facts};
    ExperimentsService experiments{*this, world.logger};
    EnergyStaminaExperiment energyStamina{experiments, world.logger};
    ConditionConfigReader rules{config.service};
    CardSellPricing pricing{config.service};
    PositionAffinityCalculator affinity;
    TierBanners banners;
    MemoryPreferences preferences;
    BannerAssetService bannerAssets{banners, preferences, world.logger};
    ErrorSoundPlayer errorSound{world.audio, world.sounds};

private:
    // Notes the call, settles its outcome and then waits if `held` is set. The server's state
    // therefore changes when the request is made, and just the news of it comes late. The
    // arguments are taken by value because the coroutine may outlive its caller's variables.
    template <class T>
    Task<Result<T>> Answer(QString call, std::function<T()> reply)
    {
        calls << call;
        // Taken before any waiting, so an error belongs to the request that came first, even if
        // others follow while that one is held.
        const std::optional<GameServerError> refusal = std::exchange(error, {});
        if (refusal && isLost)
            reply(); // It is done, and nobody hears of it.
        const Result<T> answer = refusal ? Result<T>::Fail(*refusal) : Result<T>::Ok(reply());
        if (held)
            co_await held->Task();
        co_return answer;
    }
};
