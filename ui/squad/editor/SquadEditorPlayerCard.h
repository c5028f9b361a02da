/*
 * Declares a squad card that can be tapped or dragged, and the ring that shows how long a finger
 * must still rest before the drag starts. Setup takes a plain model, and the card's accessors and
 * QML properties answer from the stored copy, with neutral values while there is none. The line
 * placement comes separately through SetLine. The scroll view, hold ring and drag area are handed
 * in from outside, and drags are announced through a pair of events.
 */
#pragma once

#include "engine/elements/DragElement.h"
#include "engine/elements/RingElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/pool/Pool.h"
#include "foundation/widgets/HoldToDragGate.h"
#include "ui/common/SquadPositionElement.h"
#include "ui/common/squad/CardDragArea.h"
#include "ui/common/squad/CardPicture.h"
#include "ui/common/squad/LiftedFace.h"

/// What one card of the editor shows.
struct SquadEditorPlayerCardModel
{
    int CardId = 0; // the owned card's instance id
    QString Name;
    QString PhotoUrl;
    // Empty means no banner id is given, which keeps that case distinct from an id of 0.
    std::optional<int> BannerAssetId;
    int Rating = 0; // where he stands now
    std::vector<PositionCode> AvailablePositions;
    std::optional<PositionCode> AssignedPosition; // of a starter
    bool IsCaptain = false;
    int PointsLoss = 0;
    int AdditionalActiveScore = 0;
    bool ReadyToUpgrade = false;
    bool IsNew = false;
    // Compares every field in turn, so a field added above takes part in equality without further
    // work.
    bool operator==(const SquadEditorPlayerCardModel&) const = default;
};

/// Fills under a finger that rests on a card, until the card can be taken.
class HoldIndicator : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(RingElement, ring)
public:
    explicit HoldIndicator(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    // Kills the tween along with the ring, so that no animation is left running for a destroyed
    // item.
    ~HoldIndicator() override { filling.Kill(); }

    /// Goes by itself when the finger does.
    void Follow(PointerDragPointer pointer, double seconds);
    void Dismiss();

protected:
    void OnCreated() override { SetActive(false); }

private:
    Tween filling;
};

/// A card of the squad editor. In a list that scrolls, a finger has to rest on it first.
class SquadEditorPlayerCardElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(DragElement, button)
    ELEMENT(QQuickItem, cardRoot)
    ELEMENT(VisualElement, placeholder)
    ELEMENT(VisualElement, draggingRoot)
    ELEMENT(BannerAssetView, bannerAssetView)
    ELEMENT(ImageElement, playerImage)
    ELEMENT(TextElement, ratingTxt)
    ELEMENT(TextElement, additionalOverallTxt)
    ELEMENT(TextElement, nameTxt)
    ELEMENT(VisualElement, assignedPositionRoot)
    ELEMENT(TextElement, assignedPositionTxt)
    ELEMENT(VisualElement, captainBadge)
    ELEMENT(VisualElement, upgradeIcon)
    ELEMENT(VisualElement, notifIndicator)
    ELEMENT(QQmlComponent, positionElement)
    ELEMENT(QQuickItem, positionIconsContainer)
    Q_PROPERTY(QColor ratingColor MEMBER ratingColor)
    Q_PROPERTY(QColor ratingOutOfPositionColor MEMBER ratingOutOfPositionColor)
    Q_PROPERTY(bool outOfPosition READ IsOutOfPosition NOTIFY looksChanged)
    Q_PROPERTY(int bonus READ Bonus NOTIFY looksChanged)
    // Where a starter stands: his line, from the goalkeeper's, and his place in it.
    Q_PROPERTY(int line READ Line NOTIFY looksChanged)
    Q_PROPERTY(int placeInLine READ PlaceInLine NOTIFY looksChanged)
    Q_PROPERTY(int lineSize READ LineSize NOTIFY looksChanged)
public:
    // In milliseconds, whereas HoldIndicator::Follow takes seconds: the same wait is 0.4 there.
    static constexpr double holdBeforeDragMs = 400;
    using OnClicked = std::function<void(int instanceId)>;

    explicit SquadEditorPlayerCardElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    ~SquadEditorPlayerCardElement() override { highlight.Kill(); }

    // The list is passed by reference, so a handler that needs it after the call should copy it.
    Event<const std::vector<PositionCode>&> DragBegan;
    Event<> DragEnded;

    void Setup(const SquadEditorPlayerCardModel& model, const BannerAssetService& banners, OnClicked onCardClicked);
    void SetLine(int value, int place, int size);
    void SetOwnerScrollRect(ScrollElement* scroll) { holdToDragGate.SetOwnerScrollRect(scroll); }
    void SetHoldIndicator(HoldIndicator* indicator) { holdIndicator = indicator; }
    void SetDragArea(ICardDragArea<SquadEditorPlayerCardElement>* area) { dragArea = area; }
    void SetDimmed(bool dimmed);
    /// While another card is above this one.
    void SetTargeted(bool value);
    void CancelActiveDrag();

    // Gives 0 while no model is held, which a model left at its default id gives too.
    int CardId() const { return shown ? shown->CardId : 0; }
    std::optional<PositionCode> AssignedPosition() const { return shown ? shown->AssignedPosition : std::nullopt; }

Q_SIGNALS:
    void looksChanged();

protected:
    void OnCreated() override;

private:
    bool IsOutOfPosition() const { return outOfPosition; }
    // Net of gain and loss, so it can be negative: a score of 5 with a loss of 2 gives 3, and 0
    // with a loss of 4 gives -4.
    int Bonus() const { return shown ? shown->AdditionalActiveScore - shown->PointsLoss : 0; }
    int Line() const { return line; }
    int PlaceInLine() const { return placeInLine; }
    int LineSize() const { return lineSize; }
    void OnDrag(const PointerDragPointer& pointer);
    void BeginCardDrag(const PointerDragPointer& pointer);
    void OnDragEnded(const PointerDragPointer& pointer);
    void BringFaceHome();

    QColor ratingColor = Qt::white;
    QColor ratingOutOfPositionColor = QColor::fromRgbF(0.957f, 0.529f, 0.482f);
    std::optional<SquadEditorPlayerCardModel> shown;
    OnClicked onClicked;
    // QML reads this stored flag through a property, so bindings see a new value only once
    // looksChanged is emitted.
    bool outOfPosition = false;
    int line = 0;
    int placeInLine = 0;
    // Starts at 1 to agree with place 0: a lone card in its line.
    int lineSize = 1;
    bool isDragging = false;
    HoldToDragGate holdToDragGate{holdBeforeDragMs};
    // Not owned. It turns null by itself if the ring is destroyed first, so test it before use.
    QPointer<HoldIndicator> holdIndicator;
    // Not owned either, but a plain pointer: it does not clear itself, so the area must outlive
    // its use here. Null until one is set.
    ICardDragArea<SquadEditorPlayerCardElement>* dragArea = nullptr;
    // Receives the card while that is still being constructed, when the members declared below do
    // not exist yet.
    LiftedFace liftedFace{*this};
    Tween highlight;
    // Empty at construction, so it has to be filled before it is dereferenced.
    std::optional<Pool<SquadPositionElement>> positions;
    CardPicture picture;
    // Declared last and therefore destroyed first, while the members above are still alive.
    Subscriptions links;
};
