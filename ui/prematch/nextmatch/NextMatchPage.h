#pragma once

#include "doors/NextMatch.h"
#include "engine/tasks/Newest.h"
#include "flows/lineup/LineupOptimizer.h"
#include "flows/paying/CurrencyStoreNavigator.h"
#include "flows/paying/Paying.h"
#include "foundation/screens/BackKey.h"
#include "foundation/screens/Everyday.h"
#include "server/state/GameState.h"
#include "services/cards/PlayerConditionService.h"
#include "services/experiments/Experiments.h"
#include "services/league/LeagueService.h"
#include "services/match/MatchService.h"
#include "ui/common/squad/CardDetailPopupFactory.h"
#include "ui/prematch/nextmatch/NextMatchPageView.h"

/// Between the menu and the match: whom we meet, whether we are ready, and the way on. The server judges the team; this
/// page shows its verdict, sells what mends it, and starts the match.
class NextMatchPagePresenter : public Presenter<NextMatchPageView, NextMatchPageDataModel>, public IPrewarmable
{
public:
    static inline const QString INSUFFICIENT_FUNDS = QStringLiteral("economy.insufficient_funds");
    static inline const QString KICKOFF_GATE_PREFIX = QStringLiteral("leagues.xi_has_");
    static inline const QString CURRENCY_TAP_ENTRY = QStringLiteral("CurrencyHeaderTap");

    struct Services : Everyday, Paying
    {
        IPreMatchApi& preMatch;
        MatchService& match;
        LeagueService& league;
        LineupService& lineup;
        const PlayerConditionService& conditions;
        FreshFacts& facts;
        LineupOptimizer& optimizer;
        CardDetailPopupFactory& cards;
        ClubService& clubs;
        SquadSnapshotService& squad;
        LogoService& logos;
        ClubProfileState& club;
        WalletService& wallet;
        CurrencyStoreNavigator& store;
        EnergyStaminaExperiment& experiment;
        EnergyVisibility& energy;
        UIFactory& screens;
        NavigationGuardRegistry& guards;
        BackKey& backKey;
        ICurrencyVisibility& currencies;
        IPanelVisitTracker& visits;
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
    /// After a payment without an answer: the fault may be mended all the same.
    Task<> LoadWhenSettledAsync(Until closed);
    void RenderState(std::optional<PreMatchState> verdict);
    Task<> LoadPlayersAsync(Until closed);
    void SetCanStart(bool value);
    /// What the match costs, as the league has it now.
    void RenderPrice();
    void RenderRecoveryCountdown();

    // Whom we meet, and what we have.
    /// The league did, while the page was open.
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

    // What mends the team.
    void HandleFixClicked(const IssueRowModel& row);
    void SetArmedFix(const QString& code);
    Task<> ArmFixAsync(IssueRowModel row, CancellationToken token);
    Task<> FixAsync(IssueRowModel row, CancellationToken token);
    Task<> OptimizeAsync(int cost, Until closed);
    Task<> ShowPlayerCardDetailAsync(NextMatchPlayerRowModel row, CancellationToken token);
    Task<bool> ChangeCaptainAsync(int cardId, CancellationToken token);
    Task<> ReloadAfterCardChangeAsync(CancellationToken token);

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
    bool busy = false; // Something runs that must not overlap with another tap.
    bool canStart = false;
    bool squadBackReturnsToMatch = false;
    QString armedFix; // the code of the check whose next tap mends it
    CurrencyAmount energy;
    // Moments that were dealt with, also by an earlier opening.
    std::optional<qint64> refetchedRecoveryAt;
    std::optional<qint64> refreshedRegenAt;
};
