#pragma once

#include "ui/common/CategoryFilters.h"
#include "ui/common/squad/SquadBoardModels.h"
#include "ui/common/squad/SquadPlayerElement.h"

/// A place that waits for somebody.
class EmptySlotElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(SquadPlayerHolder, holder)
    Q_PROPERTY(QPointF anchor READ Anchor NOTIFY anchorChanged)
public:
    explicit EmptySlotElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void Setup(const EmptySlotModel& model);
    int Slot() const { return slot; }
    QPointF Anchor() const { return anchor; }

Q_SIGNALS:
    void anchorChanged();

private:
    int slot = 0;
    QPointF anchor;
};

/// Eleven on the pitch and the bench below them. It draws what it is given and asks for changes: whoever owns it
/// decides and draws anew. While a card is in the player's hand, it holds back what it is told to draw.
class SquadBoardView : public VisualElement, public ICardDragArea<SquadPlayerElement>
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, formationTxt)
    ELEMENT(ButtonElement, prevFormationBtn)
    ELEMENT(ButtonElement, nextFormationBtn)
    ELEMENT(QQuickItem, fieldContainer)
    ELEMENT(QQmlComponent, playerElementTemplate)
    ELEMENT(QQmlComponent, emptySlotTemplate)
    ELEMENT(ScrollElement, benchScrollRect)
    ELEMENT(QQuickItem, benchContainer)
    ELEMENT(QQmlComponent, benchPlayerElementTemplate)
    ELEMENT(CategoryFilters, benchFilters)
    ELEMENT(QQuickItem, dragLayer) // above all of the board
    Q_PROPERTY(int benchCount READ BenchCount NOTIFY benchCountChanged)
public:
    explicit SquadBoardView(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    ~SquadBoardView() override { life.Cancel(); }

    Event<int> FormationSelected;
    Event<PositionCategory> BenchFilterSelected;
    Event<int> PlayerSelected;
    Event<int, int> SwapRequested; // the dragged card, then the one it was dropped on
    Event<int, int> FillRequested; // the dragged card, then the empty slot

    void RenderFormations(std::vector<FormationOptionModel> options);
    void RenderLineup(const SquadLineupModel& lineup, const BannerAssetService& banners);
    void RenderBenchPlayers(const std::vector<SquadPlayerModel>& players, const BannerAssetService& banners);
    void SetDisplayMode(SquadCardDisplayMode mode);
    /// Seen only while the cards show their levels.
    void SetCategoryUpgradeIcon(PositionCategory category, bool visible);
    void SetCategoryNotif(PositionCategory category, bool visible);
    /// Puts a card back that is in the player's hand.
    void CancelDrags();
    bool IsDragging() const { return dragged != nullptr; }
    /// Makes cards ahead, that many in a frame.
    Task<> PrewarmAsync(int perFrame, CancellationToken token);

    static bool IsValidDropTarget(PositionCode slotPosition, const std::vector<PositionCode>& preferredPositions);

    QQuickItem* DragRoot() override { return dragLayer; }
    void DragOver(SquadPlayerElement& card, QPointF scenePosition) override;
    bool TryDrop(SquadPlayerElement& card, QPointF scenePosition) override;

Q_SIGNALS:
    void benchCountChanged();

protected:
    void OnCreated() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    /// Listens to each card from its making on.
    class Cards : public Pool<SquadPlayerElement>
    {
    public:
        Cards(SquadBoardView& board, QQmlComponent* prefab, QQuickItem* parent) : Pool(prefab, 0, parent), board(board)
        {
        }

    protected:
        void OnItemCreated(SquadPlayerElement* card) override { board.ListenTo(*card); }

    private:
        SquadBoardView& board;
    };
    static constexpr int fieldWarmCount = 11;
    static constexpr int benchWarmCount = 8;

    int BenchCount() const { return benchCount; }
    void StepFormation(int by);
    void UpdateFormationButtons();
    void ApplyCategoryUpgradeIcons();

    void EnsurePools();
    /// The element of each player, the one that shows him already where there is one. Null where none can be made.
    std::vector<SquadPlayerElement*> Deal(Cards& pool, const std::vector<SquadPlayerModel>& players);
    void ListenTo(SquadPlayerElement& card);
    /// Where everybody is seen now, in the pitch's own measure.
    std::map<int, QPointF> Places();
    QPointF ToAnchor(QPointF scenePosition) const;
    VisualElement* FindTarget(SquadPlayerElement& card, QPointF scenePosition);
    void SetTarget(VisualElement* target);
    void Select(SquadPlayerElement& card);
    void HandleDragBegan(SquadPlayerElement& card, const std::vector<PositionCode>& preferredPositions);
    void HandleDragFinished();
    Task<> DrawPendingAsync();

    std::optional<Cards> playerPool;
    std::optional<Cards> benchPlayerPool;
    std::optional<Pool<EmptySlotElement>> emptySlots;
    std::vector<SquadPlayerElement*> buffer; // walking the cards allocates nothing
    std::vector<FormationOptionModel> formationOptions;
    std::size_t currentFormationIndex = 0;
    SquadCardDisplayMode displayMode = SquadCardDisplayMode::Energy;
    std::map<PositionCategory, bool> categoryUpgradeIcons;
    int selectedCard = 0;
    int benchCount = 0;
    bool fieldEntrancePending = false;
    bool benchEntrancePending = false;
    bool scrollBack = false;

    SquadPlayerElement* dragged = nullptr;
    QPointer<VisualElement> target;
    std::optional<std::pair<int, QPointF>> dropped; // who flies to his new place from where he was let go
    std::function<void()> pendingLineup;
    std::function<void()> pendingBench;
    int renders = 0;
    Subscriptions links;
    CancellationSource life;
};
