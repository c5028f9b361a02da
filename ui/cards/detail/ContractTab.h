#pragma once

#include "engine/tasks/Busy.h"
#include "flows/paying/Paying.h"
#include "foundation/screens/Everyday.h"
#include "services/cards/CardTiers.h"
#include "services/cards/PlayerConditionService.h"
#include "services/cards/Progression.h"
#include "ui/cards/detail/CardCareTab.h"
#include "ui/cards/detail/ContractTabView.h"

/// Renews a contract step by step, and sells the man.
class PlayerCardDetailContractTabPresenter : public CardCareTab
{
public:
    static inline const QString CONTRACT_CAP_MESSAGE = QStringLiteral("حداکثر میزان زمان قرارداد");
    /// The player sees his money fly before the popup goes.
    static constexpr double CLOSE_AFTER_SALE_SECONDS = 0.7;

    struct Services : Everyday, Paying
    {
        PlayerConditionService& conditions;
        IProgressionApi& progressions;
        const ConditionConfigReader& rules;
        const CardSellPricing& pricing;
        ConfigService& config;
        const CurrencyCatalog& currencies;
        WalletService& wallet;
        RewardedAdWatcher& adverts;
    };
    PlayerCardDetailContractTabPresenter(PresenterBase& popup, PlayerCardDetailContractTabView& view,
                                         Services services);

    /// The contract ends soon, or has ended.
    Event<bool> ExpiringChanged;
    /// His price has been paid, and the popup is about to close.
    Event<> Sold;

    PlayerCardDetailTab Tab() const override { return PlayerCardDetailTab::Contract; }
    void Bind(PopupPointer value) override;
    void Activate() override;
    /// Only says whether the contract ends soon.
    Task<> ProbeExpiringAsync(Until closed);

protected:
    void OnEnded() override { view.StopRenewed(); }

private:
    QString Tier() const { return progression ? progression->Tier : QString(); }
    int RenewalCost() const;
    ContractStatus StatusOf(const PlayerConditionState& state) const;
    Task<> LoadAsync(Until left);
    /// His level makes all prices.
    Task<Result<>> LoadLevelAsync(Until left);
    /// What became of a payment without an answer.
    void TakeNews();
    void RefreshSellPrice();
    void ShowSellPrice();
    void Render();
    void SetSteps(int value);
    Task<> AddStepAsync(Until left);
    Task<> SpendAsync();
    Task<> WatchAdAsync();
    Task<> RenewAsync(Showing began, ConditionRecoverSource source, int wanted, PaymentTurn turn, Busy::Hold hold);
    Task<> SellAsync();

    PlayerCardDetailContractTabView& view;
    Services services;
    AffordabilityBinder binder;
    std::optional<PlayerConditionState> condition;
    std::optional<ProgressionState> progression;
    int steps = 0;
    Busy busy; // with this showing's card
    Subscriptions links;
};
