/*
 * Declares the presenter that stands between the running match and the squad board. It keeps the
 * edited line-up, the rule that limits it and two formations, the one shown and the one to go back
 * to. Three flags tell whether there are edits, whether an answer is awaited and whether the page
 * is being left, and the handlers check them before they act.
 */
#pragma once

#include "foundation/screens/BackKey.h"
#include "foundation/screens/Everyday.h"
#include "services/analytics/MatchAnalytics.h"
#include "services/cards/PlayerConditionService.h"
#include "services/lineup/LineupService.h"
#include "services/match/MatchService.h"
#include "simulation/match/MatchOrchestrator.h"
#include "ui/match/MatchPages.h"
#include "ui/match/squad/MatchSquadPageView.h"
#include "ui/match/squad/MatchSubstitutionRule.h"

/// Changes the line-up of a running match. It edits a copy of what the match has; who opened it hands that on.
class MatchSquadPagePresenter : public Presenter<MatchSquadPageView, MatchSquadPageDataModel>
{
public:
    static inline const QString TITLE = QStringLiteral("مدیریت تیم");
    static inline const QString FORCED_SUBSTITUTION_TITLE = QStringLiteral("تعویض اجباری");
    static inline const QString FORCED_SUBSTITUTION_SUBTITLE =
        QStringLiteral("یکی از بازیکنان شما شدیدا مصدوم شده و باید تعویض شود");

    // All of these are references, so the services must outlive the presenter.
    struct Services : Everyday
    {
        MatchService& match;
        PlayerConditionService& conditions;
        MatchOrchestrator& orchestrator;
        SquadSnapshotService& snapshots;
        FormationService& formations;
        LineupService& lineup;
        BannerAssetService& banners;
        BackKey& backKey;
        MatchAnalytics& analytics;
    };
    explicit MatchSquadPagePresenter(const Services& services) : services(services) {}

protected:
    void OnInitialize() override;
    void OnOpen() override;
    void OnClose() override;

private:
    void StartBindings(CancellationToken token);
    bool IsHalfTime() const { return Model().Mode == MatchSquadMode::HalfTime; }
    // A forced substitution counts as opened from the running match, like any mode but half time.
    SwitchSource Source() const { return IsHalfTime() ? SwitchSource::HalfTime : SwitchSource::Hud; }

    // The match's line-up, and what the player makes of it
    ClubLineup MatchLineup() const;
    // Needed whenever the match's count of substitutions may have changed, and before the editor
    // is used with it.
    void RenewRule();
    void HandleMatchLineupChanged(const QString& reason);
    void HandleSwapRequested(int cardA, int cardB);
    void HandleBenchFilterSelected(PositionCategory category);
    void HandleFormationSelected(int formationId);
    Task<> SelectFormationAsync(int formationId, Until closed);
    void SetDirty(bool value);

    // Drawing
    bool CanRender() const { return squad && editor.IsLoaded() && services.formations.Positions(); }
    void RenderAll();
    void RenderLineup();
    void RenderBench();
    std::vector<SquadPlayerModel> BuildBenchPlayers() const;
    // The result keeps the address of the map; a temporary must not be passed if the facts outlive
    // the call.
    LineupFacts Facts(const std::unordered_map<int, bool>& substituted) const;
    std::unordered_map<int, bool> BuildSubstitutionFlags() const;
    void UpdateRemainingSubstitutions();
    Task<> RefreshConditionAndRenderAsync(Until closed);

    // Leaving
    void HandleConfirmClicked();
    Task<> ConfirmAsync(Until closed);
    Task<bool> AskOpenerAsync(CancellationToken token);
    void HandleCancelClicked();
    void HandleBackClicked();
    Task<> LeaveAsync(CancellationToken token);

    Services services;
    LineupEditor editor;
    // The editor points to the rule in here, so the two belong together and a new rule has to be
    // set in the editor again.
    std::optional<MatchSubstitutionRule> rule;
    std::optional<FormationModel> formation;
    // Cancelling returns to this one. It follows the shown formation once a confirmation is
    // accepted.
    std::optional<FormationModel> savedFormation;
    // May be null if no snapshot was loaded; then nothing is drawn.
    SquadSnapshotPointer squad;
    SquadConditionLookup condition;
    // Not reset on opening, so the last choice holds for the life of the presenter.
    PositionCategory benchFilter = PositionCategory::Striker;
    bool isDirty = false;
    bool isConfirming = false;
    bool isLeaving = false; // One opening is left once.
};
