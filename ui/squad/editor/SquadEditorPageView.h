/*
 * Declares the view of the squad editor, which shows what it is given and decides nothing about
 * the lineup. Models come in through the render methods, and the player's wishes go out as events.
 * The nested pool class ties each card to the page, which in turn serves the cards as their drag
 * area. Properties such as `benchCount` and `longestLine` carry numbers to the QML layout.
 */
#pragma once

#include "foundation/screens/ViewBase.h"
#include "ui/common/CategoryFilters.h"
#include "ui/common/PositionFilters.h"
#include "ui/common/RetryOffer.h"
#include "ui/squad/editor/SquadEditorPlayerCard.h"

/// The eleven, the bench and everybody else, one below the other. Any card can be dropped on any other.
class SquadEditorPageView : public ViewBase, public ICardDragArea<SquadEditorPlayerCardElement>
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, clubNameTxt)
    ELEMENT(TextElement, formationNameTxt)
    ELEMENT(QQmlComponent, startingXITemplate)
    ELEMENT(QQuickItem, startingXIContainer)
    ELEMENT(QQmlComponent, benchTemplate)
    ELEMENT(QQuickItem, benchContainer)
    ELEMENT(QQmlComponent, outOfSquadTemplate)
    ELEMENT(QQuickItem, outOfSquadContainer)
    ELEMENT(ScrollElement, outOfSquadScrollRect)
    ELEMENT(VisualElement, outOfSquadLoadingIndicator)
    ELEMENT(TextElement, emptyHint)
    ELEMENT(RetryOffer, retry)
    ELEMENT(CategoryFilters, categoryFilters)
    ELEMENT(PositionFilters, positionFilters)
    ELEMENT(HoldIndicator, holdIndicator)
    ELEMENT(VisualElement, confirmCancelContainer)
    ELEMENT(ButtonElement, confirmButton)
    ELEMENT(ButtonElement, cancelButton)
    ELEMENT(ButtonElement, backButton)
    ELEMENT(QQuickItem, dragLayer)
    Q_PROPERTY(int benchCount READ BenchCount NOTIFY benchCountChanged)
    Q_PROPERTY(int othersCount MEMBER othersCount NOTIFY othersCountChanged)
    Q_PROPERTY(int longestLine MEMBER longestLine NOTIFY longestLineChanged) // men beside each other on the pitch
public:
    /// How near to its end, as a share of the way, the list counts as scrolled through.
    static constexpr double OOS_BOTTOM_THRESHOLD = 0.05;
    using Models = std::vector<SquadEditorPlayerCardModel>;
    using Element = SquadEditorPlayerCardElement;

    explicit SquadEditorPageView(QQuickItem* parent = nullptr) : ViewBase(parent) {}

    Event<PositionCategory> OutOfSquadFilterSelected;
    Event<std::optional<PositionCode>> PositionFilterSelected; // none: the whole line
    // Carries card ids. It is not raised for two cards of the list.
    Event<int, int> SwapRequested;                             // the dragged card, then the one it was dropped on
    Event<> ConfirmClicked;
    Event<> CancelClicked;
    Event<> BackClicked;
    // Can come many times in a row, with each scroll near the end, so a listener has to bear
    // repeats.
    Event<> OutOfSquadReachedBottom;

    /// Of all lines. Where they are few, the squad gets their room.
    void SetOthersCount(int count) { setProperty("othersCount", count); }
    void RenderHeader(const QString& clubName, const QString& formationName);
    void RenderStartingXI(const Models& cards, const BannerAssetService& banners, const Element::OnClicked& onClicked);
    void RenderBench(const Models& cards, const BannerAssetService& banners, const Element::OnClicked& onClicked);
    // An empty list shows the hint, unless the retry offer is visible.
    void RenderOutOfSquad(const Models& cards, const BannerAssetService& banners, const Element::OnClicked& onClicked);
    /// The cards go while others are on their way.
    void SetOutOfSquadLoading(bool isLoading);
    void SetOutOfSquadFilter(PositionCategory category) { categoryFilters->SetChosen(category); }
    void SetCategoryNotif(PositionCategory category, bool visible);
    void SetDirtyMode(bool dirty);
    // Brings lifted cards home without a swap. A cancelled drag still raises DragEnded, which
    // undoes the dimming and the highlight.
    void CancelDrags();
    // Optional, as the render methods build the pools themselves if need be.
    Task<> PrewarmAsync(int perFrame, CancellationToken token);

    // The lifted face of a dragged card goes onto this layer, while a placeholder stays in its
    // group.
    QQuickItem* DragRoot() override { return dragLayer; }
    void DragOver(Element& card, QPointF scenePosition) override;
    // True means that a swap was requested. On false the card flies back to its place.
    bool TryDrop(Element& card, QPointF scenePosition) override;

Q_SIGNALS:
    void benchCountChanged();
    void othersCountChanged();
    void longestLineChanged();

protected:
    void OnCreated() override;

private:
    // Holds a reference to the page, which is sound because the page owns its pools.
    class Cards : public Pool<Element>
    {
    public:
        Cards(SquadEditorPageView& page, QQmlComponent* prefab, QQuickItem* parent)
            : Pool(prefab, 0, parent), page(page)
        {
        }

    protected:
        void OnItemCreated(Element* card) override { page.ListenTo(*card); }
        // A card given back while in the hand would otherwise leave its face on the drag layer.
        void OnItemReleased(Element* card) override { card->CancelActiveDrag(); }

    private:
        SquadEditorPageView& page;
    };

    int BenchCount() const { return benchCount; }
    void EnsurePools();
    void ListenTo(Element& card);
    static void Render(Cards& pool, const Models& cards, const BannerAssetService& banners,
                       const Element::OnClicked& onClicked);
    void OnScrolled();
    void HandleDragBegan(const std::vector<PositionCode>& positions);
    void HandleDragEnded();
    // Null if there is no card under the pointer. The dragged card itself is never found.
    Element* FindTarget(const Element& card, QPointF scenePosition);
    void SetTarget(Element* next);

    // Optional because QML sets the templates and containers only after the page is constructed.
    std::optional<Cards> startingXIPool;
    std::optional<Cards> benchPool;
    std::optional<Cards> outOfSquadPool;
    // Has only a READ accessor, so whoever writes it must emit the signal. The two below are
    // MEMBER properties, for which setProperty emits it when the value changes.
    int benchCount = 0;
    int othersCount = 0;
    int longestLine = 0;
    // Becomes null by itself when the card is destroyed during a drag.
    QPointer<Element> target;
    // Declared last and so destroyed first, before the pools whose cards it is subscribed to.
    Subscriptions links;
};
