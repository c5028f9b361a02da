#pragma once

#include "flows/lineup/LineupSaving.h"
#include "foundation/screens/BackKey.h"
#include "foundation/screens/Everyday.h"
#include "services/cards/OutOfSquadPages.h"
#include "services/formation/FormationService.h"
#include "simulation/positions/PositionAffinityCalculator.h"
#include "ui/squad/UnsavedChanges.h"
#include "ui/squad/editor/SquadEditorLineup.h"
#include "ui/squad/editor/SquadEditorPageView.h"

#include <set>

class SquadEditorPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/SquadEditor";
    template <class T>
    using ByInstance = std::unordered_map<int, T>;
    using SavedAction = std::function<Task<>()>;

    /// `onSaved` runs after a save, and when the page is left after a card has grown.
    SquadEditorPageDataModel(const SquadSnapshot& squad, std::optional<FormationModel> formation,
                             SavedAction onSaved = {});

    const std::optional<FormationModel> Formation; // without it there is no eleven to see
    const ByInstance<PlayerCardPointer> SquadPool;
    const ByInstance<OwnedCardStats> StatsByInstanceId;
    const ByInstance<bool> ReadyToUpgradeByInstanceId;
    const ByInstance<bool> IsNewByInstanceId;
    const SquadEditorLineup Lineup;
    const SavedAction OnSaved;
};

/// Moves cards between the eleven, the bench and everybody else that the player owns. Nothing of it reaches the server
/// before he confirms.
class SquadEditorPagePresenter : public SquadChangingPresenter<SquadEditorPageView, SquadEditorPageDataModel>,
                                 public IPrewarmable
{
public:
    struct Services : Everyday
    {
        LineupSaving& saving;
        FormationService& formations;
        OutOfSquadService& outOfSquad;
        PositionAffinityCalculator& affinity;
        SquadSnapshotService& snapshots;
        BannerAssetService& banners;
        NavigationGuardRegistry& navigationGuards;
        BackKey& backKey;
    };
    explicit SquadEditorPagePresenter(Services services)
        : SquadChangingPresenter(services.popups), services(services), outside(services.outOfSquad)
    {
    }
    ~SquadEditorPagePresenter() override { services.navigationGuards.Unregister(this); }

    Task<> PrewarmAsync(CancellationToken token) override;

protected:
    void OnInitialize() override;
    void OnOpen() override;
    void OnClose() override;

private:
    SquadEditorPlayerCardModel BuildModel(int instanceId, const PlayerCardModel& card,
                                          std::optional<PositionCode> assigned);
    void RenderAll();
    void RenderXI();
    void RenderBench();
    void RenderOos();
    bool MatchesFilter(const PlayerCardModel& card) const;

    void StartOosLoad();
    Task<> FetchOosPageAsync();
    Task<> FetchUnseenByCategoryAsync(Until closed);
    void RefreshCategoryNotifs();

    void HandleSwapRequested(int sourceId, int targetId);
    void UpdateDirty();
    /// The saved copy is what the server has. What the player wants stays as it is.
    void TakeServerLineup();
    void DiscardChanges() override;
    Task<bool> SaveChangesAsync(CancellationToken token) override;
    LineupSaving::Change BuildChange() const;
    Task<> ConfirmAsync();
    Task<> BackAsync();
    void HandleBackPressed();

    PlayerCardPointer FindCard(int instanceId) const;
    int OverallOf(int instanceId) const;
    PositionCode ResolveCurrentPosition(int instanceId, const PlayerCardModel& card) const;
    Task<> ShowCardAsync(int instanceId);
    void MarkShownCardsSeen();
    Task<> MarkSeenAsync(std::vector<int> instanceIds);

    template <class T>
    using ByInstance = SquadEditorPageDataModel::ByInstance<T>;

    Services services;
    ByInstance<PlayerCardPointer> pool; // of everybody who is or was in the squad
    ByInstance<bool> readyToUpgrade;
    ByInstance<bool> isNew;
    SquadEditorLineup working;
    SquadEditorLineup saved;
    std::optional<SquadEditorLineup> sent; // and not known to have arrived
    bool progressionChanged = false;
    Busy showingCard;

    OutOfSquadPages outside;
    PositionCategory currentCategory = PositionCategory::Striker;
    std::optional<PositionCode> currentPosition;

    std::set<int> shownAsNewThisVisit;
    std::map<PositionCategory, int> unseenByCategory;
    std::map<PositionCategory, std::set<int>> viewedUnseenByCategory;
};
