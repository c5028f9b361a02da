/*
 * Declares the presenter that links the league service, the payment services and the card view. It
 * keeps little state of its own: whether a join is running, what was last drawn, and the binding
 * that recolours fees.
 */
#pragma once

#include "doors/LeaguePages.h"
#include "flows/paying/Paying.h"
#include "foundation/screens/BackKey.h"
#include "foundation/screens/Everyday.h"
#include "services/league/LeagueService.h"
#include "ui/league/choice/LeaguePageView.h"

/// Where a player without a league chooses one and pays its entry fee.
class LeaguePagePresenter : public Presenter<LeaguePageView, LeaguePageDataModel>, public IPrewarmable
{
public:
    // The services are references, so copying this struct copies no service, and each must outlive
    // the presenter.
    struct Services : Everyday, Paying
    {
        LeagueService& leagues;
        FreshFacts& facts;
        BackKey& backKey;
        WalletService& wallet;
        ICurrencyVisibility& currencies;
        CurrencyCatalog& catalog;
        LuckyBoxArt& luckyBoxes;
    };
    explicit LeaguePagePresenter(const Services& services)
        : services(services), affordabilityBinder(services.affordability, services.wallet)
    {
    }

    Task<> PrewarmAsync(CancellationToken token) override;

protected:
    // The view reads the art for every card it binds, so it has to be set before the first list is
    // drawn.
    void OnCreated() override { GetView().SetArt({services.catalog, services.luckyBoxes}); }
    void OnOpen() override;
    void OnClose() override;

private:
    using Leagues = LeaguePageView::Leagues;
    Task<> FetchAsync(Until closed);
    void RenderFirst(const Leagues& leagues);
    Task<> RefreshInBackgroundAsync(Until closed);
    void FollowBalances();
    /// Of all that makes a difference to the player.
    static QString BuildSignature(const Leagues& leagues);
    /// The last league that the player may join and can pay.
    int ResolveLandingIndex(const Leagues& leagues) const;
    bool CanAfford(qint64 money) const { return services.affordability.CanAfford(CurrencyKey::Money, money); }
    void HandleSelect(const LeagueEligibility& league);
    // Ends quietly if the player cannot pay, another join is running or no payment turn is free.
    Task<> JoinAsync(LeagueEligibility league, CancellationToken token);
    Task<bool> CanPayAsync(qint64 fee);
    void ShowMenu();

    Services services;
    AffordabilityBinder affordabilityBinder;
    // True from winning the payment turn until the join has failed or its refresh is done; closing
    // the page also resets it.
    bool joining = false;
    // Empty while the page is closed.
    QString renderedSignature;
};
