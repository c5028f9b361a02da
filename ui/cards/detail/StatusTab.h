#pragma once

#include "engine/tasks/Busy.h"
#include "flows/paying/Paying.h"
#include "foundation/popups/toast/IToastService.h"
#include "foundation/time/DueMoment.h"
#include "services/cards/PlayerConditionService.h"
#include "services/experiments/Experiments.h"
#include "ui/cards/detail/CardCareTab.h"
#include "ui/cards/detail/StatusTabView.h"

/// Helps a tired or injured man back on his feet: what is needed is put together first, then paid with kits or an
/// advert.
class PlayerCardDetailStatusTabPresenter : public CardCareTab
{
public:
    static constexpr int VERY_TIRED_PERCENT = 15;

    struct Services : Paying
    {
        PlayerConditionService& conditions;
        const ConditionConfigReader& rules;
        EnergyStaminaExperiment& energyStamina;
        ConfigService& config;
        const CurrencyCatalog& currencies;
        WalletService& wallet;
        RewardedAdWatcher& adverts;
        ILoadingService& loading;
        IToastService& toasts;
        IRestLogger& logger;
    };
    PlayerCardDetailStatusTabPresenter(PresenterBase& popup, PlayerCardDetailStatusTabView& view, Services services);

    /// He can't play: badly hurt, or banned.
    Event<bool> SevereInjuryChanged;

    PlayerCardDetailTab Tab() const override { return PlayerCardDetailTab::Status; }
    void Bind(PopupPointer value) override;
    void Activate() override;
    /// `now` and `target` in seconds since 1970; a target of 0 has nothing to wait for.
    static QString CountdownText(qint64 target, qint64 now);

protected:
    void OnEnded() override { view.StopRecoveryBursts(); }

private:
    /// What waits for payment.
    struct Queue
    {
        int StaminaSteps = 0;
        bool HealsInjury = false;
    };
    int StaminaCost() const { return queue.StaminaSteps * services.rules.StaminaCostPerStep(); }
    int HealUnits() const;
    int QueuedUnits() const { return queue.StaminaSteps + HealUnits(); }
    int StaminaPercent() const;
    EnergyBand Band() const { return services.rules.EnergyBandFor(StaminaPercent()); }
    QString StateText() const;
    StatusTabWarning Warning() const;

    Task<> LoadAsync(Until left);
    Task<> TickAsync(CancellationToken token);
    void Take(const PlayerConditionState& value);
    /// What became of a payment without an answer.
    void TakeNews();
    void Render();
    void RenderRecoveryLines();
    /// Nobody pays for what has healed by itself.
    void AskWhatHasHealed();
    void RefreshPrices();

    void HandleStaminaAction();
    void HandleHealthAction();
    void HandleCancel();
    Task<> SpendAsync();
    /// True when the kits for it are there, perhaps after a purchase.
    Task<bool> CanPayAsync(CurrencyKey currency, int cost, QString kits);
    Task<> WatchAdAsync();
    Task<> RecoverAsync(Showing began, ConditionRecoverSource source, Queue wanted, PaymentTurn turn, Busy::Hold hold);
    void PlayRecovery(const PlayerConditionState& before, const Queue& wanted);

    PlayerCardDetailStatusTabView& view;
    Services services;
    AffordabilityBinder binder;
    std::optional<PlayerConditionState> state;
    Queue queue;
    DueMoment fullStamina;
    DueMoment healing;
    Busy busy; // with this showing's card
    Subscriptions links;
};
