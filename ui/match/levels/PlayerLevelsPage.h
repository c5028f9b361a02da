#pragma once

#include "foundation/screens/Everyday.h"
#include "services/analytics/MatchAnalytics.h"
#include "services/cards/PlayerConditionService.h"
#include "services/experiments/Experiments.h"
#include "services/lineup/LineupService.h"
#include "services/match/MatchService.h"
#include "simulation/match/MatchOrchestrator.h"
#include "ui/match/MatchPages.h"
#include "ui/match/levels/PlayerLevelsEntries.h"
#include "ui/match/levels/PlayerLevelsPageView.h"

/// What the match did to the men who played it: their levels first, then, where players have stamina of their own, what
/// it cost them. It leads on to the table.
class PlayerLevelsPagePresenter : public Presenter<PlayerLevelsPageView, PlayerLevelsPageDataModel>
{
public:
    struct Services : Everyday
    {
        MatchService& match;
        MatchOrchestrator& orchestrator;
        SquadSnapshotService& snapshots;
        BannerAssetService& banners;
        PlayerConditionService& conditions;
        ConditionConfigReader& conditionConfig;
        LineupService& lineup;
        MatchAnalytics& analytics;
        EnergyStaminaExperiment& energyStamina;
    };
    explicit PlayerLevelsPagePresenter(const Services& services) : services(services) {}
    ~PlayerLevelsPagePresenter() override { fetching.Cancel(); }

protected:
    void OnInitialize() override;
    void OnOpen() override;

private:
    using Progression = std::unordered_map<int, CardProgressionSummary>;

    void Render();
    Progression ProgressionOf(const PlayerLevelsEntries& entries, const SquadSnapshot& squad) const;
    void AddPlayed(int cardId, const Progression& progression);
    void PlayLevels();
    Task<> RefreshConditionAndRenderAsync(Until renewed);
    void HandleContinue();
    void ShowEnergy();
    void PlayEnergyLosses();
    void ReportPanel(ResultPanelKind panel);

    Services services;
    std::vector<int> gainOrder;
    std::map<int, double> preMatchFillByCard;
    std::vector<int> energyOrder;
    std::map<int, int> kickoffStaminaByCard;
    std::map<int, EnergyBand> kickoffBandByCard;
    SquadConditionLookup condition; // as the match left it; empty until it has come
    CancellationSource fetching;
    bool showingEnergy = false;
    bool isLeaving = false;
};
