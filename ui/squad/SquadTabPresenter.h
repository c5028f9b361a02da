/*
 * Declares the presenter that holds the player's moves in its own editor and draws the board and
 * the bench. A swap goes from the view to the editor, and its outcome goes to React. The base
 * class owns the question asked on leaving and reaches this class through SaveChangesAsync and
 * DiscardChanges. Two conditions gate the work: IsFilled for the fetched data and CanRender for
 * the board. The coroutines that take a token or an Until can stop when the tab closes.
 */
#pragma once

#include "doors/SquadTab.h"
#include "engine/preferences/IPreferences.h"
#include "engine/tasks/Newest.h"
#include "flows/lineup/LineupOptimizer.h"
#include "flows/lineup/LineupSaving.h"
#include "flows/paying/Paying.h"
#include "foundation/screens/Everyday.h"
#include "foundation/time/DueMoment.h"
#include "services/cards/PlayerConditionService.h"
#include "services/experiments/Experiments.h"
#include "services/lineup/LineupEditor.h"
#include "services/lineup/RecoveryCountdownFormatter.h"
#include "ui/common/squad/CardDetailPopupFactory.h"
#include "ui/squad/SquadTabView.h"
#include "ui/squad/UnsavedChanges.h"

#include <set>

/// Where the eleven is put together. What the player moves stays here until he confirms it. The server's line-up comes
/// from the squad's snapshot; a change on the server runs to its end even when he has left.
class SquadTabPresenter : public SquadChangingPresenter<SquadTabView, SquadTabDataModel>, public IPrewarmable
{
public:
    static constexpr const char* DISPLAY_MODE_KEY = "squad.display_mode";

    // The members listed here are references, so copying the struct copies no service, and what
    // they refer to must outlive the presenter.
    struct Services : Everyday, Paying
    {
        ClubService& clubs;
        SquadSnapshotService& snapshots;
        FormationService& formations;
        LineupService& lineup;
        OwnedCardService& ownedCards;
        BannerAssetService& banners;
        NavigationGuardRegistry& navigationGuards;
        WalletService& wallet;
        const CardDetailPopupFactory& cardDetails;
        CardCapReader& cap;
        PlayerConditionService& conditions;
        ConditionConfigReader& conditionConfig;
        EnergyStaminaExperiment& energyStamina;
        ConfigService& config;
        LineupOptimizer& optimizer;
        LineupSaving& saving;
        IPreferences& preferences;
    };
    // In the initialiser list `services` means the parameter. The base therefore gets its popups
    // before the member of the same name has been built.
    explicit SquadTabPresenter(Services services) : SquadChangingPresenter(services.popups), services(services) {}
    // The registry works with plain pointers to its guards, so this one is taken out here too,
    // whatever state the screen ends in. An entry left behind would point to a destroyed
    // presenter.
    ~SquadTabPresenter() override { services.navigationGuards.Unregister(this); }

    Task<> PrewarmAsync(CancellationToken token) override;

protected:
    void OnCreated() override;
    void OnOpen() override;
    void OnClose() override;

private:
    void StartBindings(CancellationToken token);
    Task<> FillAsync(Until closed);
    // Both halves are needed: a snapshot without formations, or formations without a snapshot,
    // still counts as not filled.
    bool IsFilled() const { return services.snapshots.GetSnapshot() && services.formations.Formations(); }

    // The server's line-up and what the player makes of it
    void HandleSnapshotChanged();
    /// From now on the board shows what the server has, and nothing else.
    void TakeServerLineup();
    /// The same below what the player has changed.
    void Reconcile();
    // React is called with whatever the editor answers, so a swap that comes to nothing reaches it
    // as well.
    void HandleSwapRequested(int cardA, int cardB) { React(editor.TrySwap(cardA, cardB)); }
    void React(SwapOutcome outcome);
    void HandleFormationSelected(int formationId);
    void UpdateDirtyState();
    // Called by TryProceedAsync when the player answers No; after it the navigation goes ahead
    // without another question.
    void DiscardChanges() override;
    // The result decides in TryProceedAsync whether the player may leave: false keeps him on the
    // tab.
    Task<bool> SaveChangesAsync(CancellationToken token) override;
    LineupSaving::Change BuildChange() const;
    std::vector<SetSquadMemberRequest> BuildSquadMembersRequest() const;

    // Drawing
    bool CanRender() const { return editor.IsLoaded() && services.formations.Positions(); }
    LineupFacts Facts(const SquadSnapshot& squad) const;
    void TryRenderLineup();
    void TryRenderBench();
    void RenderCapacity();
    void RenderOptimizePrice();
    void HandleFormationsResult(const std::vector<FormationModel>& formations);
    void HandleBenchFilterSelected(PositionCategory category);
    void HandleDisplayModeSelected(SquadCardDisplayMode mode);
    SquadCardDisplayMode LoadDisplayMode() const;
    void ApplyDisplayMode(SquadCardDisplayMode filterMode);
    SquadCardDisplayMode CardModeFor(SquadCardDisplayMode filterMode) const;
    bool HasUpgradable(const std::vector<SquadPlayerModel>& bench, PositionCategory category) const;
    bool HasUnviewedNew(const std::vector<SquadPlayerModel>& bench, PositionCategory category) const;
    void RefreshCategoryMarks(const std::vector<SquadPlayerModel>& bench);
    void RenderRecoveryCountdown();
    Task<> RecoveryCountdownAsync(CancellationToken token);
    void MarkVisitedCardsSeen();
    // The ids come by value, so the coroutine has its own list and does not depend on the caller's
    // vector while it waits.
    Task<> MarkSeenAsync(std::vector<int> instanceIds);

    // Fetching
    Task<LoadingHandle> ShowFetchLoadingAsync();
    Task<> RefreshConditionAsync(Until closed, bool showLoading);
    void TakeCondition();
    Task<> RefreshProgressionAsync(CancellationToken token);
    Task<> RefreshRecommendationAsync(Until closed);

    // Cards
    Task<> ShowPlayerCardDetailAsync(int cardId);
    PositionCode ResolveCurrentPosition(int cardId, const PlayerCardModel& card) const;
    Task<bool> HandleCaptainChangedAsync(int cardId);
    Task<std::optional<int>> HandleSellRequestedAsync(int cardId);
    Task<> HandleCardUpgradedAsync(int cardId);
    Task<> HandleCardBecameReadyToUpgradeAsync(int cardId);
    Task<> HandleCardProgressChangedAsync(int cardId);
    Task<> HandleConditionChangedAsync(int cardId);
    Task<> OptimizeAsync(CancellationToken token);
    Task<> OpenEditorAsync();

    Services services;
    LineupEditor editor;
    SquadConditionLookup condition; // the last known one, also when the next one cannot be had
    Newest recommendationQuestions;
    PositionCategory benchFilter = PositionCategory::Striker;
    // A set, so coming back to a category leaves one entry for it.
    std::set<PositionCategory> visitedCategories;
    std::set<int> shownAsNew;
    RecoveryCountdownFormatter recoveryFormatter;
    qint64 recoveryAtUnix = 0;
    // Starts empty, and for an empty text the view's SetRecoveryCountdown hides the countdown.
    QString recoveryCountdown;
    DueMoment recovery;
    // These three stand apart from `changing` in the base class. HasUnsavedChanges looks at
    // `changing` and isDirty alone, so filling the tab or showing a card does not by itself hold
    // up navigation.
    Busy filling;
    Busy showingCard;
    Busy optimizing;
};
