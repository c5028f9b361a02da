#pragma once

#include "doors/NextMatch.h"
#include "engine/tasks/Newest.h"
#include "flows/paying/CurrencyStoreNavigator.h"
#include "foundation/screens/BackKey.h"
#include "foundation/time/DueMoment.h"
#include "server/state/GameState.h"
#include "services/cards/PlayerConditionService.h"
#include "services/experiments/Experiments.h"
#include "services/league/LeagueService.h"
#include "services/match/MatchService.h"
#include "ui/prematch/nextmatch/TeamCare.h"

/// Between the menu and the match: whom we meet, whether we are ready, and the way on. The server judges the team; this
/// page shows its verdict and starts the match. `TeamCare` sells what mends the team.
class NextMatchPagePresenter : public Presenter<NextMatchPageView, NextMatchPageDataModel>, public IPrewarmable
{
public:
    static inline const QString INSUFFICIENT_FUNDS = QStringLiteral("economy.insufficient_funds");
    static inline const QString KICKOFF_GATE_PREFIX = QStringLiteral("leagues.xi_has_");
    static inline const QString CURRENCY_TAP_ENTRY = QStringLiteral("CurrencyHeaderTap");

    struct Services : Everyday
    {
        IPreMatchApi& preMatch;
        MatchService& match;
        LeagueService& league;
        LineupService& lineup;
        const PlayerConditionService& conditions;
        LogoService& logos;
        ClubProfileState& club;
        WalletService& wallet;
        PurchaseAffordability& affordability;
        ICurrencyResourceEventReporter& resources;
        CurrencyStoreNavigator& store;
        EnergyStaminaExperiment& experiment;
        EnergyVisibility& energy;
        UIFactory& screens;
        NavigationGuardRegistry& guards;
        BackKey& backKey;
        ICurrencyVisibility& currencies;
        IPanelVisitTracker& visits;
        const TeamCare::Services& care;
    };
    explicit NextMatchPagePresenter(Services services) : services(services) {}

    Task<> PrewarmAsync(CancellationToken token) override;

protected:
    void OnCreated() override;
    void OnOpen() override;
    void OnClose() override;

private:
    // The verdict.
    Task<> LoadAsync(Until closed);
    /// For another line-up, or another match: until the server has judged it, none is shown.
    void JudgeAnew();
    void RenderState(std::optional<PreMatchState> verdict);
    Task<> LoadPlayersAsync(Until closed);
    void SetCanStart(bool value);
    /// What the match costs, as the league has it now.
    void RenderPrice();
    void RenderRecoveryCountdown();

    // Whom we meet, and what we have.
    /// A match that was left may end on the server while the page is open.
    void FollowLeague();
    void MoveOnTo(const NextMatch& match);
    void RenderFixture();
    NextMatchTeamInfo TeamOf(const MatchTeam& team, bool isUser, const QColor& color) const;
    void HandleWalletChanged(const CurrencyState& balances);
    void RenderEnergyTimer();
    void RefreshWalletIfRegenElapsed();
    Task<> RunClockAsync(Until closed);
    bool ShowsEnergy() const;
    int MatchEnergyCost() const;
    void HandleCurrencyClicked(const QString& key);

    // Its two tabs.
    void OpenSquadTab(bool backReturnsToMatch);
    Task<> ReturnToMatchTabAsync(Until closed);
    void ShowMatchTab();
    void HandleBack();
    void ShowMenu();

    // The way to the match.
    void HandleStartClicked();
    Task<> CheckLineupThenStartAsync(CancellationToken token);
    void ProceedWithEnergyCheck();
    Task<> StartMatchAsync(int energyCost, CancellationToken token);
    void ShowMatchmaking();

    Services services;
    PreMatchVocabulary vocabulary;
    std::unique_ptr<PresenterBase> squadTab;
    std::optional<AffordabilityBinder> binder;
    std::optional<PreMatchState> state; // the verdict on screen
    Newest verdicts;
    Newest lineups;
    Busy busy; // Something runs that must not overlap with another tap.
    std::optional<TeamCare> care;
    bool canStart = false;
    bool squadBackReturnsToMatch = false;
    CurrencyAmount energy;
    DueMoment recovery;
    DueMoment nextEnergy;
};
