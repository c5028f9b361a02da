/*
 * Runs the popup of one card: it builds four tab presenters once, binds all of them to the model
 * at each showing, and lets one at a time be active. OnInitialize binds and draws the header
 * before OnOpen selects the first tab, because a tab takes its cancellation from the showing that
 * Bind started. SelectTab is the one path for every change of tab, be it a click, a retry or the
 * opening, and it keeps the tab bar, the visible currencies and the badges in step. Closing makes
 * every tab leave and gives back the header and the currencies.
 */
#include "ui/cards/detail/PlayerCardDetailPopup.h"

#include "services/formation/FormationService.h"

const DeclaredScreen<PlayerCardDetailPopupPresenter> declared;

void PlayerCardDetailPopupPresenter::OnCreated()
{
    PlayerCardDetailPopupView& view = GetView();
    contractTab = std::make_unique<PlayerCardDetailContractTabPresenter>(*this, *view.contractTab, services.contract);
    statsTab = std::make_unique<PlayerCardDetailStatsTabPresenter>(*this, *view.statsTab);
    levelTab = std::make_unique<PlayerCardDetailUpgradeTabPresenter>(*this, *view.upgradeTab, *view.celebration,
                                                                     services.upgrade);
    statusTab = std::make_unique<PlayerCardDetailStatusTabPresenter>(*this, *view.statusTab, services.status);
    // Plain pointers for the loops below; the unique_ptr members own the presenters. A new tab has
    // to be added here too, or it is never bound, activated or left.
    tabs = {contractTab.get(), statsTab.get(), levelTab.get(), statusTab.get()};

    // Any tab may report that it has nothing to show. The retry reads currentTab when it is
    // pressed, and choosing that tab again restarts its work.
    for (PlayerCardDetailTabPresenterBase* tab : tabs)
        links += tab->Missing.Subscribe([this] {
            GetView().retry->Offer([this] {
                SelectTab(currentTab);
                return Done();
            });
        });
    links += view.CloseClicked.Subscribe([this] { Hide(); });
    links += view.TabClicked.Subscribe([this](PlayerCardDetailTab tab) { SelectTab(tab); });
    links += levelTab->ReadyToUpgradeChanged.Subscribe(
        [this](bool isReady) { GetView().tabBar->SetBadge(PlayerCardDetailTab::Level, isReady); });
    // The rating is computed afresh from the model, so the penalty for a wrong position stays in
    // the number that the header counts to.
    links += levelTab->Upgraded.Subscribe([this] { GetView().RaiseRating(EffectiveOverall()); });
    // The flag is stored because the badge also depends on the chosen tab, and has to be worked
    // out again when that changes.
    links += contractTab->ExpiringChanged.Subscribe([this](bool isExpiring) {
        isContractExpiring = isExpiring;
        RefreshContractBadge();
    });
    links += contractTab->Sold.Subscribe([this] { Q_EMIT GetView().sold(); });
    links += statusTab->SevereInjuryChanged.Subscribe([this](bool isSevere) { GetView().SetSevereInjury(isSevere); });
}

void PlayerCardDetailPopupPresenter::OnInitialize()
{
    for (PlayerCardDetailTabPresenterBase* tab : tabs)
        tab->Bind(Model().shared_from_this());
    // The popup is reused, so without this the previous card's warning would still count for the
    // next one.
    isContractExpiring = false;
    const PlayerCardDetailPopupDataModel& model = Model();
    // A ban or a severe injury blocks the card; a lighter injury does not.
    const bool isBlocked = model.Injury == PlayerInjuryLevel::Severe || model.IsBanned;
    if (model.Card)
        GetView().RenderHeader(*model.Card, IsOutOfPosition(), isBlocked, EffectiveOverall(), services.banners);
    GetView().SetOutOfPositionWarning(IsOutOfPosition(), model.PositionPenaltyPoints);
}

void PlayerCardDetailPopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    services.header.Set(true);
    // The first tab is chosen before the probe begins. The probe asks the contract tab directly,
    // whichever tab is in front, so its badge does not depend on that tab being opened.
    SelectTab(FirstTab());
    Forget(contractTab->ProbeExpiringAsync(UntilClosed()));
    Q_EMIT GetView().opened();
}

void PlayerCardDetailPopupPresenter::OnClose()
{
    // Leaving cancels both the active work and the showing, so continuations that check their
    // token no longer draw into a closed popup.
    for (PlayerCardDetailTabPresenterBase* tab : tabs)
        tab->Leave();
    services.header.Set(false);
    services.currencies.Set({});
    PresenterBase::OnClose();
}

// Only a man in the starting eleven can be out of position; on the bench, or without a card, the
// answer is false.
bool PlayerCardDetailPopupPresenter::IsOutOfPosition() const
{
    const PlayerCardDetailPopupDataModel& model = Model();
    return model.IsInXI && model.Card &&
           FormationService::IsOutOfPreferredPosition(model.CurrentPosition, model.Card->PreferredPositions());
}

int PlayerCardDetailPopupPresenter::EffectiveOverall() const
{
    const PlayerCardPointer& card = Model().Card;
    return card ? services.affinity.EffectiveOverall(card->BaseOverall, card->AdditionalActiveScore,
                                                     Model().PositionPenaltyPoints)
                : 0;
}

// The order is the priority. A wish for the upgrade tab beats everything, then a ban, any injury
// or tiredness leads to Status, and only then does the contract count. A banned man with an
// expired contract therefore opens on Status, a fit one with the same contract on Contract.
PlayerCardDetailTab PlayerCardDetailPopupPresenter::FirstTab() const
{
    const PlayerCardDetailPopupDataModel& model = Model();
    const bool isTired = model.Energy == EnergyBand::Low && services.energyStamina.IsStaminaEnabled();
    if (model.PreferUpgradeTab)
        return PlayerCardDetailTab::Level;
    if (model.IsBanned || model.Injury != PlayerInjuryLevel::None || isTired)
        return PlayerCardDetailTab::Status;
    return model.Contract == ContractStatus::Ok ? PlayerCardDetailTab::Status : PlayerCardDetailTab::Contract;
}

void PlayerCardDetailPopupPresenter::SelectTab(PlayerCardDetailTab tab)
{
    // Set before anything else, since RefreshContractBadge at the end compares against it.
    currentTab = tab;
    // Hidden before the tabs are activated: a tab that raises Missing while activating offers the
    // retry again, and hiding it afterwards would wipe that offer.
    GetView().retry->SetActive(false);
    GetView().tabBar->SetActiveTab(tab);
    // The chosen tab is activated even if it was active already, which ends its earlier work and
    // starts it anew. The others end theirs and hide their panels.
    for (PlayerCardDetailTabPresenterBase* one : tabs)
        if (one->Tab() == tab)
            one->Activate();
        else
            one->Deactivate();
    services.currencies.Set(CurrenciesOf(tab));
    GetView().tabBar->SetBadge(PlayerCardDetailTab::Level, levelTab->IsReadyToUpgrade());
    RefreshContractBadge();
}

// The currencies shown in the header for a tab. Info needs none and gets the empty set; stamina
// joins health only while the stamina experiment is on.
std::set<QString> PlayerCardDetailPopupPresenter::CurrenciesOf(PlayerCardDetailTab tab) const
{
    switch (tab)
    {
    case PlayerCardDetailTab::Contract:
        return {"money"};
    case PlayerCardDetailTab::Level:
        return {"token", "money"};
    case PlayerCardDetailTab::Status:
        return services.energyStamina.IsStaminaEnabled() ? std::set<QString>{"stamina", "health"}
                                                         : std::set<QString>{"health"};
    case PlayerCardDetailTab::Info:
        break;
    }
    return {};
}

void PlayerCardDetailPopupPresenter::RefreshContractBadge()
{
    // The badge calls the player to the contract tab, so it is off while he is there and returns
    // when he leaves with the contract still expiring.
    GetView().tabBar->SetBadge(PlayerCardDetailTab::Contract,
                               isContractExpiring && currentTab != PlayerCardDetailTab::Contract);
}
