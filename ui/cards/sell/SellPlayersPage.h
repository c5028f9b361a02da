/*
 * Declares the logic of a page where several cards outside the squad are picked and sold together.
 * The presenter holds the chosen filter, the pages of cards and the prices of the picked ones,
 * while the view draws them and raises the clicks. Confirming a sale and carrying it out are two
 * states with a flag each.
 */
#pragma once

#include "doors/SellPlayers.h"
#include "flows/paying/Paying.h"
#include "foundation/header/HeaderState.h"
#include "foundation/screens/BackKey.h"
#include "foundation/screens/Everyday.h"
#include "services/cards/CardTiers.h"
#include "services/cards/OutOfSquadPages.h"
#include "services/cards/OwnedCards.h"
#include "services/club/SquadSnapshot.h"
#include "simulation/positions/PositionAffinityCalculator.h"
#include "ui/cards/sell/SellPlayersPageView.h"

#include <map>

/// Sells several cards at once, of those outside the squad.
class SellPlayersPagePresenter : public Presenter<SellPlayersPageView, SellPlayersPageDataModel>, public IPrewarmable
{
public:
    static constexpr int CellsPerFrame = 5;

    // The members declared here are references, so the copy in the presenter shares these services
    // and they must outlive it.
    struct Services : Everyday, Paying
    {
        OutOfSquadService& outOfSquad;
        OwnedCardService& ownedCards;
        SquadSnapshotService& squad;
        FreshFacts& facts;
        const CardSellPricing& pricing;
        const CardCapReader& cap;
        ConfigService& config;
        const BannerAssetService& banners;
        const PositionAffinityCalculator& affinity;
        const CurrencyCatalog& currencies;
        ICurrencyVisibility& header;
        BackKey& backKey;
    };
    explicit SellPlayersPagePresenter(Services services) : services(services) {}

    // Hands the work to the view, which with its default of 20 cells asks its pool for 20 at 5 per
    // frame.
    Task<> PrewarmAsync(CancellationToken token) override { return GetView().PrewarmAsync(CellsPerFrame, token); }

protected:
    void OnOpen() override;
    void OnClose() override;

private:
    void HandleCategorySelected(PositionCategory value);
    void HandlePositionSelected(std::optional<PositionCode> value);
    void HandleSelectionToggled(int instanceId);
    void HandleReachedBottom();
    void HandleSellClicked();
    void HandleBackPressed();

    /// Who was picked and is no longer there has been sold, though nobody may have heard of it.
    void HandleSquadChanged();
    /// The first page of the filter, in place of all that was there.
    void StartLoad();
    Task<> FetchPageAsync(bool showLoading);
    void RenewPrices();
    void RenderGrid();
    void RefreshSellBar();
    // Wider than a single price because sums outgrow int: three cards at 1,000,000,000 already
    // pass 2,147,483,647.
    qint64 SelectedTotal() const;
    int PriceOf(const OutOfSquadCardModel& card) const;
    void SetConfirmingSell(bool value);
    Task<> SellAsync(CancellationToken open);

    Services services;
    PositionCategory category = PositionCategory::Striker;
    std::optional<PositionCode> position;
    // Built from services.outOfSquad, so it must stay declared below services: members are
    // initialized in order of declaration.
    OutOfSquadPages outside{services.outOfSquad};
    std::map<int, qint64> selectedPrices; // by instance id
    int ownedCount = 0;
    bool isOwnedCountLoaded = false;
    bool isConfirmingSell = false;
    bool isSelling = false;
};
