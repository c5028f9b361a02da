#pragma once

#include "engine/tasks/Task.h"
#include "foundation/screens/PresenterBase.h"
#include "services/cards/PlayerCardModel.h"
#include "services/cards/PlayerCondition.h"

/// One owned card with all that can be done to it. Who opens it says what he knows of the card, and is told of every
/// change: each function gets the card's instance id. One that is left out tells nobody. A payment outlives the popup,
/// and keeps its card until it is settled.
class PlayerCardDetailPopupDataModel : public DataModelBase,
                                       public std::enable_shared_from_this<PlayerCardDetailPopupDataModel>
{
public:
    static constexpr const char* ADDRESS = "Popup/PlayerCardDetail";
    PlayerCardDetailPopupDataModel() : DataModelBase(ADDRESS) {}

    using OnChange = std::function<Task<>(int instanceId)>;

    PlayerCardPointer Card;
    int InstanceId = 0;
    bool IsCaptain = false;
    bool IsInXI = false;
    PlayerInjuryLevel Injury = PlayerInjuryLevel::None;
    bool IsBanned = false;
    bool ReadyToUpgrade = false;
    ContractStatus Contract = ContractStatus::Ok;
    EnergyBand Energy = EnergyBand::High;
    bool PreferUpgradeTab = false;
    PositionCode CurrentPosition = PositionCode::GK; // in the line-up
    int AdditionalOverall = 0;                       // what his rank adds there, less what he loses
    int PositionPenaltyPoints = 0;
    std::optional<PlayerStats> Stats;
    std::function<Task<bool>(int instanceId)> OnCaptainChangedAsync; // true when he is the captain now
    OnChange OnCardUpgradedAsync;
    OnChange OnCardBecameReadyToUpgradeAsync;
    OnChange OnCardProgressChangedAsync;
    OnChange OnConditionChangedAsync;
    std::optional<int> SellPrice; // in money; none: nobody offers to buy him
    bool IsSellable = false;
    std::function<Task<std::optional<int>>(int instanceId)> OnSellRequestedAsync; // what he brought, if he was sold
};

class PlayerCardDetailPopupBuilder : public BuilderBase
{
public:
    using Popup = PlayerCardDetailPopupDataModel;
    using Self = PlayerCardDetailPopupBuilder;

    PlayerCardDetailPopupBuilder() : BuilderBase(std::make_shared<Popup>()) {}
    Popup& Model() const { return static_cast<Popup&>(*DataModel); }
    DataModelPointer Build() override { return DataModel; }

    Self& SetCard(PlayerCardPointer card) { return Set(&Popup::Card, std::move(card)); }
    Self& SetInstanceId(int id) { return Set(&Popup::InstanceId, id); }
    Self& SetIsCaptain(bool value) { return Set(&Popup::IsCaptain, value); }
    Self& SetIsInXI(bool value) { return Set(&Popup::IsInXI, value); }
    Self& SetInjury(PlayerInjuryLevel injury) { return Set(&Popup::Injury, injury); }
    Self& SetIsBanned(bool value) { return Set(&Popup::IsBanned, value); }
    Self& SetReadyToUpgrade(bool value) { return Set(&Popup::ReadyToUpgrade, value); }
    Self& SetContract(ContractStatus contract) { return Set(&Popup::Contract, contract); }
    Self& SetEnergy(EnergyBand energy) { return Set(&Popup::Energy, energy); }
    Self& SetPreferUpgradeTab(bool value) { return Set(&Popup::PreferUpgradeTab, value); }
    Self& SetCurrentPosition(PositionCode position) { return Set(&Popup::CurrentPosition, position); }
    Self& SetAdditionalOverall(int net) { return Set(&Popup::AdditionalOverall, net); }
    Self& SetPositionPenaltyPoints(int points) { return Set(&Popup::PositionPenaltyPoints, points); }
    Self& SetStats(std::optional<PlayerStats> stats) { return Set(&Popup::Stats, stats); }
    Self& SetOnCaptainChangedAsync(std::function<Task<bool>(int)> action)
    {
        return Set(&Popup::OnCaptainChangedAsync, std::move(action));
    }
    Self& SetOnCardUpgradedAsync(Popup::OnChange action) { return Set(&Popup::OnCardUpgradedAsync, std::move(action)); }
    Self& SetOnCardBecameReadyToUpgradeAsync(Popup::OnChange action)
    {
        return Set(&Popup::OnCardBecameReadyToUpgradeAsync, std::move(action));
    }
    Self& SetOnCardProgressChangedAsync(Popup::OnChange action)
    {
        return Set(&Popup::OnCardProgressChangedAsync, std::move(action));
    }
    Self& SetOnConditionChangedAsync(Popup::OnChange action)
    {
        return Set(&Popup::OnConditionChangedAsync, std::move(action));
    }
    Self& SetSellPrice(std::optional<int> price) { return Set(&Popup::SellPrice, price); }
    Self& SetIsSellable(bool value) { return Set(&Popup::IsSellable, value); }
    Self& SetOnSellRequestedAsync(std::function<Task<std::optional<int>>(int)> action)
    {
        return Set(&Popup::OnSellRequestedAsync, std::move(action));
    }

private:
    template <class Value>
    Self& Set(Value Popup::*field, Value value)
    {
        Model().*field = std::move(value);
        return *this;
    }
};
