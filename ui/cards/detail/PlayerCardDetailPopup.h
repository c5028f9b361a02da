/*
 * Declares the presenter that joins the header of a card's popup to its four tab presenters. The
 * services come in through the constructor, the tabs are created in OnCreated, and the private
 * helpers derive the rating, the first tab and the badges from the model on each call, so little
 * state is kept between showings.
 */
#pragma once

#include "foundation/header/HeaderState.h"
#include "ui/cards/detail/ContractTab.h"
#include "ui/cards/detail/PlayerCardDetailPopupView.h"
#include "ui/cards/detail/StatsTab.h"
#include "ui/cards/detail/StatusTab.h"
#include "ui/cards/detail/UpgradeTab.h"

/// The popup of one owned card. Who opens it plays the card's sound.
class PlayerCardDetailPopupPresenter : public Presenter<PlayerCardDetailPopupView, PlayerCardDetailPopupDataModel>,
                                       public IPlaysOwnOpenSound
{
public:
    // Holds references only, so copying it is cheap, but everything it names has to outlive the
    // presenter.
    struct Services
    {
        const BannerAssetService& banners;
        const PositionAffinityCalculator& affinity;
        ICurrencyVisibility& currencies;
        ICurrencyHeaderForeground& header;
        EnergyStaminaExperiment& energyStamina;
        const PlayerCardDetailContractTabPresenter::Services& contract;
        const PlayerCardDetailUpgradeTabPresenter::Services& upgrade;
        const PlayerCardDetailStatusTabPresenter::Services& status;
    };
    explicit PlayerCardDetailPopupPresenter(Services services) : services(services) {}

protected:
    void OnCreated() override;
    void OnInitialize() override;
    void OnOpen() override;
    void OnClose() override;

private:
    bool IsOutOfPosition() const;
    int EffectiveOverall() const;
    PlayerCardDetailTab FirstTab() const;
    void SelectTab(PlayerCardDetailTab tab);
    std::set<QString> CurrenciesOf(PlayerCardDetailTab tab) const;
    void RefreshContractBadge();

    Services services;
    // Null until OnCreated, which needs the view for building the tabs. Once made, they serve
    // every card shown.
    std::unique_ptr<PlayerCardDetailContractTabPresenter> contractTab;
    std::unique_ptr<PlayerCardDetailStatsTabPresenter> statsTab;
    std::unique_ptr<PlayerCardDetailUpgradeTabPresenter> levelTab;
    std::unique_ptr<PlayerCardDetailStatusTabPresenter> statusTab;
    std::vector<PlayerCardDetailTabPresenterBase*> tabs;
    // Written by SelectTab alone; the retry and the contract badge read it.
    PlayerCardDetailTab currentTab = PlayerCardDetailTab::Status;
    bool isContractExpiring = false;
    // Declared last and so destroyed first, before the tab presenters whose events it is
    // subscribed to.
    Subscriptions links;
};
